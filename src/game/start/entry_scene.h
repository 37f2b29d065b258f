// The first scene of every start. It sets up the window as the player left it, shows the logo, lets the patch check run,
// and puts up the loading screen under which the main scene is fetched and takes its place.
#pragma once
#include "base/settings_file.h"
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"
#include "game/start/startup_loading.h"

class EntryScene : public Item {
 public:
  EntryScene() { name = "EntryScene"; }
  static void read_ahead();         // before the window opens, so that the logo is there with it
  double patch_seconds = 3.5;       // the patch check, once built, is seen at least until then

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  Task start();
  void show_logo();
  void apply_preferences();         // font and language, once
  void preload_game();              // as soon as patched files are in place

  SettingsFile saved_;
  bool has_saved_ = false, preferences_applied_ = false, waits_for_content_ = false;
  std::vector<Later<Picture>> pictures_;
  Handle<StartupLoading> screen_;
};
