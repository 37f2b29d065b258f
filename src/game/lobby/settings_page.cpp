#include "game/lobby/settings_page.h"
#include "base/edition.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hud_colours.h"
#include "game/lobby/camp.h"
#include "game/look/chosen_look.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/settings_stepper.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/online/account_page.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace settings_page {
namespace {

constexpr const char *BODY = "SettingsModal", *SCROLL = "SettingsPageScroll", *ASK = "SettingsBackAsk";
constexpr Rect AREA{250, 86, 606, 386}, LIST{250, 146, 606, 322};
constexpr float LEFT = 294, WIDTH = 530, ROW = 46, SWITCH = 48;

// In other colours or words, when the press that asked for them is over.
void open_again(Game& game, std::string tab) {
  at_frame_end(game, [&game, tab] { open(game, tab); });
}

// ---- rows ----

// The list shows rows that are placed as if they stood on the page itself.
Control& list_on(Panel& body) {
  Scroll& scroll = named(SCROLL, body.add<Scroll>());
  scroll.place(LIST);
  Control& rows = scroll.content().add<Control>();
  rows.position = -LIST.place();
  return rows;
}

void set_bottom(Control& rows, float bottom) {
  constexpr float ROOM_BELOW = 14;
  rows.parent()->as_control()->size = {590, bottom - LIST.y + ROOM_BELOW};
}

template <class List, class T> int place_in(const List& list, const T& value) {
  auto found = std::find(list.begin(), list.end(), value);
  return found == list.end() ? 0 : int(found - list.begin());
}

// Whoever asks for a place that is not there gets the nearest.
template <class List> const auto& at(const List& list, int place) { return list[size_t(std::clamp(place, 0, int(list.size()) - 1))]; }

SettingsStepper& selector(Game& game, Control& rows, std::string name, std::vector<Text> captions, int selected, Rect at, std::function<void(int)> changed) {
  auto made = make<SettingsStepper>(game, std::move(captions), selected);
  made->name = std::move(name);
  made->place(at);
  made->item_selected.connect(std::move(changed));
  SettingsStepper& stepper = *made;
  rows.adopt(std::move(made));
  return stepper;
}

using Switch = bool UserSettings::*;

// A button that turns one setting on and off.
template <class Kind> void add_switch(Game& game, Control& rows, std::string name, Text caption, Rect at, Switch setting) {
  UserSettings& settings = *game.settings;
  Button& button = named(std::move(name), rows.add<Kind>(std::move(caption), settings.*setting));
  button.place(at);
  button.text_size = 20;
  for (Look on : {Look::PRESSED, Look::HOVER_PRESSED}) {  // a grey row looks as if it could not be pressed
    BoxStyle warm = warm_glass::honey_style(12);
    warm.margin = button.style(on).margin;
    button.set_style(on, warm);
  }
  button.toggled.connect([&settings, setting](bool on) {
    settings.*setting = on;
    settings.save();
  });
}

// ---- display ----

// What makes large fights heavy, folded away until somebody looks for it.
void add_extras(Game& game, Control& rows, float y) {
  struct Extra { const char* name; Text caption; Switch setting; };
  const Extra extras[] = {
      {"DisplayStageLighting", "Stage lighting", &UserSettings::stage_lighting},
      {"DisplayGlow", "Glow (bright effects)", &UserSettings::glow},
      {"DisplayFootShadows", "Monster foot shadows", &UserSettings::foot_shadows},
      {"AdvancedDamageNumbers", "Damage numbers", &UserSettings::damage_numbers},
      {"AdvancedSkillEffects", "Skill effects", &UserSettings::skill_effects},
      {"AdvancedMonsterEffects", "Monster effects", &UserSettings::monster_effects},
  };
  Control& more = rows.add<Control>();
  float at = y + 60;
  for (const Extra& extra : extras) {
    add_switch<Toggle>(game, more, extra.name, extra.caption, {LEFT, at, WIDTH, SWITCH}, extra.setting);
    at += 58;
  }
  Label& hint = game.label(more, "Switch extras off to make big fights lighter on your PC. Off: monsters vanish when they die, skills still hit but show no effects.", {LEFT, y + 410, WIDTH, 70}, 15, Game::INK_MUTED);
  hint.wrap = true;

  Button& button = named("DisplayAdvanced", game.button(rows, Text(), {LEFT, y, WIDTH, ROW}, {}, 19));
  button.icon = pictures::load("assets/ui/imagegen_v0769/base/settings.png");
  button.icon_width = 22;
  bool& open = game.settings->advanced_open;
  auto fold = [&open, &rows, &more, &button, y] {
    more.visible = open;
    set_bottom(rows, open ? y + 482 : y + ROW);
    std::string caption = locale::translate("Advanced +");
    if (open && text::ends(caption, "+")) caption.back() = '-';
    button.text = exact(caption);
  };
  fold();
  button.pressed.connect([&open, &button, fold, y] {
    open = !open;
    fold();
    if (open) after(button, 0.05, [&button, y] { button.above<Scroll>()->set_offset({0, y - 156}); });
  });
}

void add_display(Game& game, Control& rows) {
  UserSettings& settings = *game.settings;
  float y = 163;
  auto row = [&](Text caption, std::string name, std::vector<Text> choices, int selected, std::function<void(int)> changed) -> SettingsStepper& {
    game.label(rows, std::move(caption), {LEFT, y, 500, 30}, 19);
    SettingsStepper& stepper = selector(game, rows, std::move(name), std::move(choices), selected, {LEFT, y + 40, WIDTH, ROW}, std::move(changed));
    y += 114;
    return stepper;
  };

  row("UI Theme", "DisplayUiTheme", ui_theme::captions(), place_in(ui_theme::IDS, settings.ui_theme), [&game](int choice) { set_ui_theme(game, choice); });

  if (game.profile->loadout_locked || game.phase != Phase::SELECT) {
    row("HUD Colour", "DisplayHudColour", hud_colours::captions(), place_in(UserSettings::HUD_COLOURS, settings.hud_colour), [&game](int choice) { set_hud_colour(game, choice); });
  }

  std::vector<Text> modes = {"Windowed", "Fullscreen"};
  if (!edition().web) modes.push_back(both("Borderless", "ไร้ขอบ (Borderless)"));
  int mode = settings.display.fullscreen ? 1 : 0;
  if (settings.display.borderless) mode = 2;
  SettingsStepper& stepper = row("Window Mode", "DisplayMode", modes, mode, [&settings](int choice) { settings.set_window_mode(choice); });
  Window::current().mode_changed.connect(stepper, [&settings, &stepper] { stepper.select(settings.display.fullscreen); });

  if (DisplayMode::resolution_counts()) {
    std::vector<Text> sizes;
    for (Resolution size : DisplayMode::RESOLUTIONS) sizes.push_back(exact(format::fill("%d x %d", size.width, size.height)));  // no amounts, so without commas
    const Vec2 screen = Window::current().screen().size;
    row(exact(format::fill(Text("Resolution  (screen %d x %d)").shown(), int(screen.x), int(screen.y))), "DisplayResolution", sizes, place_in(DisplayMode::RESOLUTIONS, settings.display.resolution), [&settings](int choice) {
      settings.display.resolution = DisplayMode::RESOLUTIONS[size_t(choice)];
      settings.display.apply();
      settings.save();
    });
  }

  if (!edition().web && !edition().phone) {
    row("Hero image quality", "DisplayHeroQuality", {"High", "Saver"}, settings.hero_quality == "saver", [&settings](int choice) {
      settings.hero_quality = choice ? "saver" : "high";
      settings.save();
    });
  }
  add_extras(game, rows, y - 7);
}

// ---- sound ----

void add_volume(Game& game, Control& rows, std::string bus, Text caption, float y) {
  UserSettings& settings = *game.settings;
  auto percent = [](double share) { return fill(exact("%d%%"), maths::round(share * 100)); };
  game.label(rows, std::move(caption), {LEFT, y, 380, 28}, 19);
  Label& value = game.label(rows, percent(settings.volume(bus)), {726, y, 98, 28}, 18);
  value.align = Across::RIGHT;
  Slider& slider = named("Volume_" + bus, rows.add<Slider>(0, 100, std::round(settings.volume(bus) * 100)));
  slider.place({LEFT, y + 33, WIDTH, 25});
  slider.changed.connect([&settings, &value, bus, percent](double now) {
    settings.set_volume(bus, now / 100);
    value.text = percent(now / 100);
  });
}

void add_sound(Game& game, Control& rows) {
  struct Volume { const char* bus; Text caption; };
  const Volume volumes[] = {
      {"Master", "Master Volume"},
      {"SFX", "Sound Effects"},
      {"Music", "Music"},
      {"Ambient", "Ambient Sounds"},
      {"Gun", "Gun Sounds"},
      {"Skill", "Skill Sounds"},
      {"Monster", "Monster Sounds"},
      {"UI", "UI Sounds"},
  };
  float y = 160;
  for (const Volume& volume : volumes) {
    add_volume(game, rows, volume.bus, volume.caption, y);
    y += 60;
  }
  named("Sound_Test", game.button(rows, "Test Sound", {LEFT, 650, 196, 36}, [&game] { if (game.sfx) game.sfx->play("rifle"); }, 17));
  named("Sound_Music", game.button(rows, "Music Play / Pause", {507, 650, 317, 36}, [&game] { if (game.sfx) game.sfx->preview_music(); }, 17));
  set_bottom(rows, 686);
}

// ---- gameplay ----

void add_announcements(Game& game, Control& rows, float y) {
  constexpr float ROOM = 252;
  constexpr int SIZE = 19, SMALLEST = 14;
  Text caption = both("Rare pull announcements", "ประกาศได้การ์ด");
  Label& label = named("GameplayRareAnnouncements", game.label(rows, caption, {LEFT, y, 258, SWITCH}, SIZE));
  label.align_down = Down::MIDDLE;
  float width = text_width(caption, ui_fonts::bold(), SIZE);
  if (width > ROOM) label.text_size = std::max(SMALLEST, int(SIZE * ROOM / width));
  add_switch<CheckBox>(game, rows, "GameplaySsrAnnouncements", exact("SSR"), {558, y, 130, SWITCH}, &UserSettings::ssr_announcements);
  add_switch<CheckBox>(game, rows, "GameplayUrAnnouncements", exact("UR"), {694, y, 130, SWITCH}, &UserSettings::ur_announcements);
}

void add_gameplay(Game& game, Control& rows) {
  constexpr float HALF = 255, RIGHT = 569;
  UserSettings& settings = *game.settings;

  game.label(rows, "Language", {LEFT, 163, HALF, 30}, 19);
  selector(game, rows, "GameplayLanguage", {exact("English"), exact("ไทย")}, settings.language == "th", {LEFT, 203, HALF, ROW}, [&game](int choice) {
    game.settings->set_language(choice ? "th" : "en");
    camp::rebuild_lobby(game);
    open_again(game, "gameplay");
  });
  game.label(rows, "Font", {RIGHT, 163, HALF, 30}, 19);
  selector(game, rows, "GameplayFont", {exact("Mitr"), exact("Itim")}, place_in(UserSettings::FONTS, settings.font), {RIGHT, 203, HALF, ROW}, [&game](int choice) {
    game.settings->font = UserSettings::FONTS[size_t(choice)];
    game.settings->save();
    chosen_look::apply(game, *game.settings);
    open_again(game, "gameplay");
  });

  add_switch<Toggle>(game, rows, "GameplayAutoSkip", "Skip pack animation", {LEFT, 290, WIDTH, SWITCH}, &UserSettings::auto_skip);
  add_switch<Toggle>(game, rows, "GameplayScreenShake", "Critical screen shake", {LEFT, 360, WIDTH, SWITCH}, &UserSettings::screen_shake);

  game.label(rows, "Tooltip size", {LEFT, 416, HALF, 30}, 19);
  const std::vector<Text> scales = {exact("50%"), exact("100%"), exact("150%"), exact("200%")};
  selector(game, rows, "GameplayTooltipSize", scales, place_in(UserSettings::TOOLTIP_SCALES, settings.tooltip_scale), {LEFT, 448, HALF, ROW}, [&settings](int choice) {
    settings.tooltip_scale = UserSettings::TOOLTIP_SCALES[size_t(choice)];
    settings.save();
  });
  add_announcements(game, rows, 504);
  set_bottom(rows, 552);
}

// ---- keeping what was changed, or not ----

// Says whether the file is up to date. When the disk refused, it can be pressed again.
void show_unsaved(Button& apply, const UserSettings& settings) {
  apply.disabled = !settings.unsaved();
  apply.text = settings.unsaved() ? both("Apply", "ใช้งาน") : both("Saved", "บันทึกแล้ว");
}

void press_apply(Game& game, Button& apply) {
  bool written = game.settings->write();
  show_unsaved(apply, *game.settings);
  if (!written) apply.text = both("Not saved", "บันทึกไม่ได้");
}

void discard(Game& game) {
  UserSettings& settings = *game.settings;
  const std::string language = settings.language, theme = settings.ui_theme;
  settings.discard();
  chosen_look::apply(game, settings);
  if (settings.language != language || settings.ui_theme != theme) camp::rebuild_lobby(game);
}

// Two buttons side by side that answer whether the changes shall stay; then the page is left in its own way. Where the disk
// refuses them, the player reads that on the button and decides again.
void add_answers(Game& game, Node& parent, Rect left, float step, Action leave) {
  Button& apply = game.button(parent, both("Apply", "ใช้งาน"), left, {}, 19);
  apply.pressed.connect([&game, &apply, leave] {
    press_apply(game, apply);
    if (game.settings->unsaved()) return;
    game.settings->keep();
    leave();
  });
  left.x += step;
  game.button(parent, both("Discard", "ไม่ใช้"), left, [&game, leave] {
    discard(game);
    leave();
  }, 19);
}

void press_back(Game& game, Panel& body) {
  if (!game.settings->saving_held() || !game.settings->unsaved()) return game.menu_back();
  if (body.find(ASK)) return;
  if (auto* list = body.find<Scroll>(SCROLL)) list->visible = false;
  for (const char* below : {"SettingsApply", "SettingsBack"}) body.find<Button>(below)->visible = false;  // the question has its own
  Panel& ask = named(ASK, sheet(body, AREA));
  ask.pointer = Pointer::STOP;
  game.label(ask, both("Changes not applied. Save them?", "ยังไม่ได้กดใช้งาน จะบันทึกการตั้งค่าไหม?"), {30, 120, 546, 40}, 21).align = Across::CENTRE;
  add_answers(game, ask, {80, 200, 210, 46}, 236, [&game] { game.menu_back(); });
}

void ask_unapplied(Game& game) {
  Panel& body = named("SettingsUnapplied", game.open_modal(both("NOT APPLIED", "ยังไม่ได้กดใช้งาน"), 190, 520));
  add_answers(game, body, {42, 110, 202, 46}, 234, [&game] { game.close_modal(); });
  body.left.connect(game, [&game] { game.settings->keep(); });
}

// The page has gone: another tab or theme brings it back at once, another page keeps the changes, and a player who closed
// it is asked.
Task after_leaving(Game& game) {
  constexpr double BACK_BY_THEN = 0.15;
  co_await seconds(BACK_BY_THEN);
  UserSettings& settings = *game.settings;
  if (!settings.saving_held() || (game.modal && game.modal->find(BODY))) co_return;
  if (game.modal || !settings.unsaved()) settings.keep();
  else ask_unapplied(game);
}

// ---- the page ----

struct Tab { const char* id; Text caption; void (*add_rows)(Game& game, Control& rows); const char* icon; };
const std::vector<Tab>& tabs() {
  static const std::vector<Tab> all = {
      {"account", "Account", nullptr, "base/account"},  // a page of its own within this one
      {"display", "Display", add_display, "settings/display"},
      {"sound", "Sound", add_sound, "settings/sound"},
      {"gameplay", "Gameplay", add_gameplay, "settings/gameplay"},
  };
  return all;
}

void add_tabs(Game& game, Panel& body, const Tab& open_tab) {
  float y = 104;
  for (const Tab& tab : tabs()) {
    std::string id = tab.id;
    Button& button = named("SettingsTab_" + id, game.button(body, tab.caption, {37, y, 185, 50}, [&game, id] {
      game.turn_page();
      open(game, id);
    }, 21));
    button.icon = pictures::load("assets/ui/imagegen_v0769/" + std::string(tab.icon) + ".png");
    button.icon_width = 25;
    button.icon_gap = 12;
    if (&tab == &open_tab) warm_glass::select_button(button);
    menu_icons::in_column(button, 24);
    y += 64;
  }
  places::button(game, body, both("Credits", "เครดิต"), {37, 416, 185, 44}, "credits").name = "SettingsCredits";
}

void add_ways_out(Game& game, Panel& body) {
  named("SettingsBack", as(Means::BACK, game.button(body, "Back", {674, 493, 150, 42}, [&game, body = Handle(body)] { if (body) press_back(game, *body); }, 19)));
  Button& apply = game.button(body, Text(), {508, 493, 150, 42}, {}, 19);
  apply.name = "SettingsApply";
  apply.pressed.connect([&game, &apply] { press_apply(game, apply); });
  game.settings->changed.connect(apply, [&game, &apply] { show_unsaved(apply, *game.settings); });
  game.settings->hold_saving();
  show_unsaved(apply, *game.settings);
}

}  // namespace

void open(Game& game, std::string id) {
  if (id == "social") id = "account";                  // its former name
  auto named_so = [](const std::string& wanted) { return std::find_if(tabs().begin(), tabs().end(), [&wanted](const Tab& tab) { return wanted == tab.id; }); };
  const Tab& tab = *(named_so(id) == tabs().end() ? named_so("display") : named_so(id));
  game.menu_route("settings", [&game, id] { open(game, id); });
  Panel& body = named(BODY, game.open_modal("SETTINGS", 560, 880));
  well(body, {24, 86, 211, 386}, 16, 0.04);
  sheet(body, AREA);
  add_tabs(game, body, tab);
  game.heading(body, tab.caption, {278, 104, 490, 38}, 25);
  if (tab.add_rows) tab.add_rows(game, list_on(body));
  else account_page::draw(game, body);
  add_ways_out(game, body);
  game.settings->replaced.connect(body, [&game, id] { open_again(game, id); });
  body.left.connect(game, [&game] { after_leaving(game); });
}

void set_ui_theme(Game& game, int place) {
  game.settings->ui_theme = at(ui_theme::IDS, place);
  game.settings->save();
  chosen_look::apply(game, *game.settings);
  camp::rebuild_lobby(game);
  open_again(game, "display");
}

void set_hud_colour(Game& game, int place) {
  game.settings->hud_colour = at(UserSettings::HUD_COLOURS, place);
  game.settings->save();
}

places::List places_here() {
  static const places::Place LIST[] = {{"settings", [](Game& game, const Value& tab) { open(game, tab.text()); }}};
  return LIST;
}

}  // namespace settings_page
