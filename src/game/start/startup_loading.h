// The one loading screen of the game: a picture of heroes on their way with a line about them, a ring that fills, and what
// is being loaded. On the way to a stage they stand before its place and its boss. It comes as a whole over what was seen
// before, so nothing beneath it may change until it covers().
// Whoever makes one says how far the work is, and when it is done:
//
//   Handle<StartupLoading> screen = tree().root().add<StartupLoading>(StartupLoading::STAGE, 0.0);
//   if (screen) screen->progress = 0.4;  …  screen->game_ready = true;
//   co_await over;                    // a copy of screen->over, only where nothing may go on beneath it
//
// It then fills to the end, fades and removes itself. Without any progress it fills by the clock.
// While the game starts there is one screen for everybody: any other that is made then only tells it that all is ready.
#pragma once
#include <string>
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/start/window_sheet.h"

class StartupLoading : public WindowSheet {
 public:
  // Its name says what is loaded.
  static constexpr const char *START = "StartupLoading", *STAGE = "StageLoading", *DEPLOY = "DeployLoading", *RAID = "RaidLoading", *EXTRA = "ExtraLoading";
  static constexpr const char* TIP = "LoadingTip";
  static constexpr int LAYER = 128;
  static constexpr double LEAST_TIME = 1.4;    // before it leaves

  explicit StartupLoading(std::string name = "", double progress = -1, std::string stage = "");

  double progress;                             // 0 to 1; below 0: by the clock
  bool game_ready = false;
  bool creeps = true;                          // forward by itself, until more is known than the progress tells
  Later<bool> over;                            // it fades, or is no more

  bool prepared() const { return prepared_; }  // what it shows has been drawn once
  bool covers() const;                         // nothing shines through any more
  Control& beside_ring() const { return *beside_ring_; }  // places there count from the window's lower right corner
  const Value& scene() const { return scene_; }  // {art, who, who_th, lore}; the sign-in page goes on with its picture
  void tell(Text words);                       // a tip, once it is in the tree
  static void stroke(Label& label, int size, float outline);  // the lettering of loading screens

 protected:
  void enter() override;
  void update(double seconds) override;
  void fitted() override;
  void leave() override { over.resolve(true); }

 private:
  void build();
  Task prepare();
  void add_art(Control& page);
  void add_heroes(Control& page, Color light);
  void show(PictureArea& area, const std::string& file);
  void add_lore();
  void add_progress();
  void draw_ring(Canvas& canvas) const;
  void draw_dots(Canvas& canvas) const;
  bool fill(double seconds);                   // true when the ring is full and it may go

  std::string stage_;
  Value scene_;
  Control *beside_ring_ = nullptr, *ring_ = nullptr, *dots_ = nullptr, *heroes_ = nullptr;
  float lore_high_ = 0;
  int art_awaited_ = 0;                        // pictures that are neither loaded nor known to fail
  bool prepared_ = false;                      // drawn once
  double clock_ = 0, shown_ = 0;
};
