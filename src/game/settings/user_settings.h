// What the player has chosen on this device: display, effects, sound, language, font, colours, and a few facts that other
// pages keep here. Every change is saved at once, but for the settings page: while that is open the file is only written
// when the player says so. Window, sound and language follow the record by themselves; chosen_look puts font and colours in
// force.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "base/object.h"
#include "base/signal.h"
#include "game/settings/display_mode.h"

class UserSettings : public Object {
 public:
  static constexpr std::array<double, 4> TOOLTIP_SCALES = {0.5, 1, 1.5, 2};
  static constexpr std::array<std::string_view, 2> FONTS = {"mitr", "itim"};
  static constexpr std::array<std::string_view, 10> UI_THEMES = {"honey_light", "honey_dark", "lavender_light", "lavender_dark", "mint_light",
      "mint_dark", "sakura_light", "sakura_dark", "sky_light", "sky_dark"};
  static constexpr std::array<std::string_view, 13> HUD_COLOURS = {"default", "theme", "hero", "01", "02", "03", "04", "05", "06", "07", "08", "09", "10"};
  static constexpr int FONT_VERSION = 3;        // files from before it chose among other fonts

  UserSettings();

  std::string path;                             // of the active profile's settings
  bool persistent = false;                      // off: nothing is read or written

  // ---- display ----
  DisplayMode display;
  bool stage_lighting = true, glow = false, foot_shadows = false;
  bool damage_numbers = true, skill_effects = true, monster_effects = true;
  std::string hero_quality = "high";            // or "saver"
  std::string font = "itim", ui_theme = "honey_light", hud_colour = "default";

  // ---- gameplay ----
  std::string language;                         // "en" or "th"; at first as the device speaks
  bool auto_skip = false;                       // the opening of card packs
  bool screen_shake = true, ssr_announcements = true, ur_announcements = true;
  double tooltip_scale = 1;

  // ---- sound: 0 to 1 ----
  double master_volume = 1, sfx_volume = 1, music_volume = 0.6;
  std::array<double, 5> group_volumes = {1, 1, 1, 1, 1};  // in the order of sound_cues::GROUP_BUSES

  // ---- kept here for others ----
  std::string player_name, profile_background = "default";
  bool pulled_a_card = false;                   // somebody knows how drawn cards are opened
  Value inventory_notices = Value::dict();

  bool advanced_open = false;                   // the folded part of the settings page; until the game ends

  void load_preferences();                      // and applies window and sound
  void save();
  bool write();                                 // false: the disk refuses, and the old file is still there
  bool shows_rare(std::string_view tier) const;
  Signal<> changed;                             // with every save()
  Signal<> replaced;                            // by a file that came late: whatever shows them is to look again

  void set_window_mode(int index);              // windowed, full screen, borderless
  void set_fullscreen(bool on);                 // off: as it was besides
  void follow_window();                         // when it covers the screen by itself, or no longer does
  void set_volume(std::string_view bus, double volume);
  double volume(std::string_view bus) const;
  void apply_sound() const;
  void set_language(std::string_view value);

  // ---- while saving is held, save() only notes that the file is out of date ----
  void hold_saving();                           // writes first when the file is not up to date: discard() goes back to it
  bool saving_held() const { return held_; }
  bool unsaved() const { return unsaved_; }
  bool keep();                                  // what has changed is written, and saving goes on as usual
  void discard();                               // back to what the file says

 private:
  template <class Settings, class Each> static void each(Settings& settings, Each&& f);
  void correct();
  void take(const SettingsFile& file);          // what it says
  void take_late_file();
  std::string written() const;                  // as the file should be
  void publish() const;                         // to those who read options without knowing this object
  std::string known_;                           // the file as this game last read or wrote it
  std::string first_;                           // as they were when the game began
  std::string before_;                          // the player's hand: what discard() goes back to without a file
  bool held_ = false, unsaved_ = false;
};
