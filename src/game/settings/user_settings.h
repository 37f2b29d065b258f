// What the player has chosen on this device: display, effects, sound, language, font, colours, and a few facts that other
// pages keep here. Every change takes effect at once and is saved at once, but for the settings page: while that is open
// the file is only written when the player says so.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "base/object.h"
#include "engine/controls/button.h"
#include "game/start/display_mode.h"

class Game;
class Panel;
class SettingsStepper;

class UserSettings : public Object {
 public:
  static constexpr std::array<double, 4> TOOLTIP_SCALES = {0.5, 1, 1.5, 2};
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
  Value inventory_notices = Value::dict();

  void load_preferences();                      // and applies them, but for the language
  void save();
  void write();
  bool shows_rare(std::string_view tier) const;

  void set_fullscreen(bool on);
  void set_window_mode(int index);              // windowed, full screen, borderless
  void set_volume(std::string_view bus, double volume);
  double volume(std::string_view bus) const;
  void apply_sound() const;
  void set_ui_theme(Game& game, int index);
  void set_language(std::string_view value);

  // ---- the settings page (settings_page.cpp) ----
  void open(Game& game, std::string page = "display");

 private:
  template <class Settings, class Each> static void each(Settings& settings, Each&& f);
  void correct();
  void publish() const;                         // to those who read options without knowing this object

  void add_display(Game& game, Control& page);
  void add_extras(Game& game, Control& page, float y);
  void add_sound(Game& game, Control& page);
  void add_gameplay(Game& game, Control& page);
  void add_announcements(Game& game, Control& page, float y);
  SettingsStepper& selector(Game& game, Control& page, std::string name, std::vector<Text> captions, int selected, Rect at, std::function<void(int)> changed);
  Button& toggle(Game& game, Control& page, std::string name, Text caption, Rect at, bool UserSettings::*setting);
  Text say(const char* english, const char* thai) const;  // by the chosen language, not the one that still shows

  // While the page is open, saving is held and only marked.
  void apply_button_state();
  void apply_now();
  void settings_back(Game& game, Panel& body);
  Task left_settings(Handle<Game> game);
  void ask_unapplied(Game& game);
  void keep_settings();
  void discard(Game& game);

  bool hold_save_ = false, pending_ = false, advanced_open_ = false;
  Handle<Button> apply_button_;
};
