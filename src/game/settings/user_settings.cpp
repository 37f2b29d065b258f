#include "game/settings/user_settings.h"
#include <algorithm>
#include "base/edition.h"
#include "base/game_locale.h"
#include "base/journal.h"
#include "base/maths.h"
#include "base/options.h"
#include "base/text.h"
#include "engine/sound/sound.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/sound/game_audio.h"
#include "game/sound/sound_cues.h"

namespace {

template <class List, class T> bool is_one_of(const List& list, const T& value) { return std::find(list.begin(), list.end(), value) != list.end(); }

// A field as the file says, or as it is when the file says nothing of use.
struct Read {
  const SettingsFile& file;
  void operator()(const char* section, const char* name, bool& field, bool otherwise) const { field = file.get(section, name).flag(otherwise); }
  void operator()(const char* section, const char* name, double& field, double otherwise) const { field = file.get(section, name).real(otherwise); }
  void operator()(const char* section, const char* name, std::string& field, const char* otherwise) const { field = file.get(section, name).text(otherwise); }
  void operator()(const char*, const char*, Resolution&) const {}  // display modes are read as a whole
  void operator()(const char*, const char*, const int&) const {}
  void operator()(const char* section, const char* name, Value& field) const {
    const Value& kept = file.get(section, name);
    field = kept.is_dict() ? kept : Value::dict();
  }
};

struct Write {
  SettingsFile& file;
  void operator()(const char* section, const char* name, Resolution size) const { file.set(section, name, list_of(size.width, size.height)); }
  template <class T, class... Otherwise> void operator()(const char* section, const char* name, const T& field, Otherwise...) const { file.set(section, name, Value(field)); }
};

}  // namespace

// Every setting once, in the order of the file, with what holds when it is not there.
template <class Settings, class Each> void UserSettings::each(Settings& s, Each&& f) {
  f("cards", "auto_skip", s.auto_skip, false);
  f("cards", "pulled", s.pulled_a_card, false);
  f("gameplay", "screen_shake", s.screen_shake, true);
  f("gameplay", "ssr_announcements", s.ssr_announcements, true);
  f("gameplay", "ur_announcements", s.ur_announcements, true);
  f("gameplay", "tooltip_scale", s.tooltip_scale, 1.0);
  f("gameplay", "language", s.language, "en");
  f("profile", "name", s.player_name, "");
  f("profile", "background", s.profile_background, "default");
  f("inventory", "notices", s.inventory_notices);
  f("display", "fullscreen", s.display.fullscreen, false);
  f("display", "borderless", s.display.borderless, false);
  f("display", "resolution", s.display.resolution);
  f("display", "stage_lighting", s.stage_lighting, true);
  f("display", "glow", s.glow, false);
  f("display", "foot_shadows", s.foot_shadows, false);
  f("display", "damage_numbers", s.damage_numbers, true);
  f("display", "skill_effects", s.skill_effects, true);
  f("display", "monster_effects", s.monster_effects, true);
  f("display", "hero_quality", s.hero_quality, "high");
  f("display", "font", s.font, "itim");
  f("display", "font_version", FONT_VERSION);
  f("display", "ui_theme", s.ui_theme, "honey_light");
  f("display", "hud_colour", s.hud_colour, "default");
  f("sound", "master", s.master_volume, 1.0);
  f("sound", "sfx", s.sfx_volume, 1.0);
  f("sound", "music", s.music_volume, 0.6);
  for (size_t i = 0; i < s.group_volumes.size(); i++) f("sound", text::lower(sound_cues::GROUP_BUSES[i]).c_str(), s.group_volumes[i], 1.0);
}

UserSettings::UserSettings() : path(files::user("settings.cfg")), language(text::begins(machine::locale(), "th") ? "th" : "en") {
  Window::current().mode_changed.connect(*this, [this] { follow_window(); });
}

// ---- the file ----

void UserSettings::load_preferences() {
  SettingsFile file;
  bool saved = file.load(path);
  known_ = saved ? files::read(path).value_or("") : "";
  if (saved) take(file);
  // Also for a new profile: what is in force may be another's. Only the window stays as it stands.
  publish();
  apply_sound();
  if (saved) {
    display.apply();
  } else {
    display.fullscreen = Window::current().mode() == Window::FULLSCREEN;
    display.borderless = Window::current().mode() == Window::BORDERLESS;
  }
  first_ = before_ = written();
}

void UserSettings::take(const SettingsFile& file) {
  each(*this, Read{file});
  display = DisplayMode::read(file);
  if (file.get("display", "font_version").whole() < FONT_VERSION) font = "itim";
  correct();
}

// Another file has come to the place of this game's own: its disk came late, or another device shares it. What the player has
// changed since the start stays, and all else is as that file says.
void UserSettings::take_late_file() {
  const std::string late = files::read(path).value_or("");
  if (late.empty() || late == known_) return;
  SettingsFile file, now, first;
  file.read(late);
  now.read(written());
  first.read(first_);
  each(*this, [&](const char* section, const char* name, const auto&...) {
    const bool untouched = now.get(section, name) == first.get(section, name);
    if (untouched && file.has(section, name)) now.set(section, name, file.get(section, name));
  });
  take(now);
  publish();
  apply_sound();
  display.apply();
  game_locale::apply(language);
  first_ = written();
  replaced.emit();
}

// What an older game wrote, or somebody by hand, must not reach those who read the settings.
void UserSettings::correct() {
  if (!is_one_of(TOOLTIP_SCALES, tooltip_scale)) tooltip_scale = 1;
  if (language != "th") language = "en";
  if (hero_quality != "saver") hero_quality = "high";
  if (!is_one_of(FONTS, font)) font = "itim";
  if (!is_one_of(UI_THEMES, ui_theme)) ui_theme = UI_THEMES[0];
  if (!is_one_of(HUD_COLOURS, hud_colour)) hud_colour = "default";
  for (double* volume : {&master_volume, &sfx_volume, &music_volume}) *volume = maths::clamp(*volume, 0.0, 1.0);
  for (double& volume : group_volumes) volume = maths::clamp(volume, 0.0, 1.0);
}

void UserSettings::publish() const {
  options::set("tooltip_scale", tooltip_scale);
  options::set("stage_lighting", stage_lighting);
  options::set("glow", glow);
  options::set("foot_shadows", foot_shadows);
  options::set("damage_numbers", damage_numbers);
  options::set("skill_effects", skill_effects);
  options::set("monster_effects", monster_effects);
  options::set("hero_quality", hero_quality);
}

void UserSettings::save() {
  publish();
  if (persistent) {
    unsaved_ = true;
    if (!held_) write();
  }
  changed.emit();
}

std::string UserSettings::written() const {
  SettingsFile file;
  each(*this, Write{file});
  return file.written();
}

bool UserSettings::write() {
  take_late_file();
  const std::string now = written();
  const bool kept = files::spare_stranger(path, known_) == 0 && files::save(path, now) == 0;  // such as one on a disk that came late
  if (kept) unsaved_ = false, known_ = now;
  else journal::warn("Unable to save settings.");
  return kept;
}

void UserSettings::hold_saving() {
  if (held_) return;
  before_ = written();
  if (!persistent) return;
  unsaved_ = (written() != known_ || !files::exists(path)) && !write();  // what the disk has refused before is still owed
  held_ = true;
}

bool UserSettings::keep() {
  held_ = false;
  return !unsaved_ || write();
}

// What other parts of the game have kept here meanwhile was not changed by the player's hand, so it stays.
void UserSettings::discard() {
  const std::string name = player_name, background = profile_background;
  const Value notices = inventory_notices;
  const std::string before = before_;
  load_preferences();
  if (known_.empty()) {
    SettingsFile file;
    file.read(before);
    take(file);
    publish();
    apply_sound();
    display.apply();
  }
  bool others_changed = name != player_name || background != profile_background || !(notices == inventory_notices);
  player_name = name;
  profile_background = background;
  inventory_notices = notices;
  held_ = false;
  if (unsaved_ && others_changed) write();
  unsaved_ = false;
  game_locale::apply(language);
}

bool UserSettings::shows_rare(std::string_view tier) const {
  if (tier == "ssr") return ssr_announcements;
  return tier != "ur" || ur_announcements;
}

// ---- changing ----

void UserSettings::set_window_mode(int index) {
  display.fullscreen = index == 1;
  display.borderless = index == 2 && !edition().web;
  display.apply();
  save();
}

void UserSettings::set_fullscreen(bool on) {
  display.fullscreen = on;
  display.borderless = display.borderless && !on;
  display.apply();
  save();
}

void UserSettings::follow_window() {
  const bool covers = Window::current().mode() != Window::WINDOWED;
  const bool chosen = display.fullscreen == covers;
  display.fullscreen = covers;
  display.apply();
  if (chosen) return;
  if (!held_) return save();
  SettingsFile file;  // the player has nothing to apply or discard here: the file hears of this alone, whatever else waits
  file.read(known_);
  file.set("display", "fullscreen", covers);
  if (file.save(path)) known_ = file.written();
  unsaved_ = written() != known_;
  changed.emit();
}

void UserSettings::set_volume(std::string_view bus, double volume) {
  volume = maths::clamp(volume, 0.0, 1.0);
  size_t group = size_t(std::find(sound_cues::GROUP_BUSES.begin(), sound_cues::GROUP_BUSES.end(), bus) - sound_cues::GROUP_BUSES.begin());
  if (bus == "Master") master_volume = volume;
  else if (bus == "Music") music_volume = volume;
  else if (group < group_volumes.size()) group_volumes[group] = volume;
  else sfx_volume = volume;
  apply_sound();
  save();
}

double UserSettings::volume(std::string_view bus) const {
  for (size_t i = 0; i < group_volumes.size(); i++) if (bus == sound_cues::GROUP_BUSES[i]) return group_volumes[i];
  if (bus == "Master") return master_volume;
  return bus == "Music" ? music_volume : sfx_volume;
}

void UserSettings::apply_sound() const {
  constexpr double EFFECTS_LOWER = -3;  // effects leave room for the music
  GameAudio::ensure_buses();
  auto apply = [this](std::string_view name) {
    Bus& bus = Bus::named(name);
    double share = volume(name);
    bus.set_muted(share <= 0);
    bus.set_level(sound::from_share(share) + (name == "SFX" ? EFFECTS_LOWER : 0));
  };
  for (std::string_view name : {"Master", "SFX", "Music"}) apply(name);
  for (std::string_view name : sound_cues::GROUP_BUSES) apply(name);
}

void UserSettings::set_language(std::string_view value) {
  language = value == "th" ? "th" : "en";
  game_locale::apply(language);
  save();
}
