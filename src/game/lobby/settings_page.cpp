// The settings page: tabs at the left, rows in a list that scrolls, and "Apply". What the player changes is seen and heard
// at once; the file is written when they say so, or when they leave and keep it.
// Still to join: the tab of the account, and the colours of the battle's display while a run is on.
#include "base/edition.h"
#include "base/maths.h"
#include "base/options.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/look/settings_stepper.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/sound/game_audio.h"
#include "game/settings/user_settings.h"

namespace {

constexpr const char *BODY = "SettingsModal", *SCROLL = "SettingsPageScroll", *ASK = "SettingsBackAsk";
constexpr Rect AREA{250, 86, 606, 386}, LIST{250, 146, 606, 322};
constexpr float LEFT = 294, WIDTH = 530, ROW = 46, SWITCH = 48;
constexpr double LEAVING = 0.15;  // seconds in which a page that is only built anew is back

struct Tab { const char* id; Text caption; };
const std::vector<Tab>& tabs() {
  static const std::vector<Tab> all = {{"display", "Display"}, {"sound", "Sound"}, {"gameplay", "Gameplay"}};
  return all;
}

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

}  // namespace

namespace settings_page {
places::List places_here() {
  static const places::Place LIST[] = {{"settings", [](Game& game, const Value& tab) { game.settings->open(game, tab.text()); }}};
  return LIST;
}
}  // namespace settings_page

Text UserSettings::say(const char* english, const char* thai) const { return exact(language == "th" ? thai : english); }

void UserSettings::open(Game& game, std::string page) {
  if (std::none_of(tabs().begin(), tabs().end(), [&](const Tab& tab) { return page == tab.id; })) page = tabs()[0].id;
  game.menu_route("settings", [this, &game, page] { open(game, page); });
  Panel& body = named(BODY, game.open_modal("SETTINGS", 560, 880));
  game.panel(body, {24, 86, 211, 386}, WHITE.alpha(0.65));
  game.panel(body, AREA, WHITE.alpha(0.9));
  float y = 104;
  for (const Tab& tab : tabs()) {
    std::string id = tab.id;
    Button& button = named("SettingsTab_" + id, game.button(body, tab.caption, {37, y, 185, 50}, [this, &game, id] { open(game, id); }, 21));
    button.icon = pictures::load("assets/ui/imagegen_v0769/settings/" + id + ".png");
    button.icon_width = 25;
    button.icon_gap = 12;
    if (id == page) {
      warm_glass::select_button(button);
      game.heading(body, tab.caption, {278, 104, 490, 38}, 25);
    }
    menu_icons::in_column(button, 24);
    y += 64;
  }

  Control& rows = list_on(body);
  if (page == "display") add_display(game, rows);
  else if (page == "sound") add_sound(game, rows);
  else add_gameplay(game, rows);

  named("SettingsBack", game.button(body, "Back", {674, 493, 150, 42}, [this, &game, body = Handle(body)] { if (body) settings_back(game, *body); }, 19));
  apply_button_ = named("SettingsApply", game.button(body, Text(), {508, 493, 150, 42}, [this] { apply_now(); }, 19));
  if (persistent && !hold_save_) {
    if (!files::exists(path)) write();
    hold_save_ = true;
    pending_ = false;
  }
  apply_button_state();
  body.left.connect(*this, [this, game = Handle(game)] { left_settings(game); });
}

// ---- rows ----

SettingsStepper& UserSettings::selector(Game& game, Control& page, std::string name, std::vector<Text> captions, int selected, Rect at, std::function<void(int)> changed) {
  auto made = make<SettingsStepper>(game, std::move(captions), selected);
  SettingsStepper& stepper = named(std::move(name), *made);
  stepper.place(at);
  stepper.item_selected.connect(*this, std::move(changed));
  page.adopt(Own<Node>(made.release()));
  return stepper;
}

Button& UserSettings::toggle(Game&, Control& page, std::string name, Text caption, Rect at, bool UserSettings::*setting) {
  Toggle& toggle = named(std::move(name), page.add<Toggle>(std::move(caption), this->*setting));
  toggle.place(at);
  toggle.text_size = 20;
  toggle.toggled.connect(*this, [this, setting](bool on) {
    this->*setting = on;
    save();
  });
  return toggle;
}

void UserSettings::add_display(Game& game, Control& page) {
  float y = 163;
  auto row = [&](Text caption, std::string name, std::vector<Text> choices, int selected, std::function<void(int)> changed) {
    game.label(page, std::move(caption), {LEFT, y, 500, 30}, 19);
    selector(game, page, std::move(name), std::move(choices), selected, {LEFT, y + 40, WIDTH, ROW}, std::move(changed));
    y += 114;
  };

  int theme = int(std::find(ui_theme::IDS.begin(), ui_theme::IDS.end(), ui_theme) - ui_theme::IDS.begin());
  row("UI Theme", "DisplayUiTheme", ui_theme::captions(), theme, [this, &game](int choice) {
    set_ui_theme(game, choice);
    at_frame_end(game, [this, &game] { open(game, "display"); });
  });

  std::vector<Text> modes = {"Windowed", "Fullscreen"};
  if (!edition().web) modes.push_back(both("Borderless", "ไร้ขอบ (Borderless)"));
  row("Window Mode", "DisplayMode", modes, display.fullscreen ? 1 : display.borderless ? 2 : 0, [this](int choice) { set_window_mode(choice); });

  std::vector<Text> sizes;
  for (Resolution size : DisplayMode::RESOLUTIONS) sizes.push_back(fill(exact("%d x %d"), size.width, size.height));
  int chosen = int(std::find(DisplayMode::RESOLUTIONS.begin(), DisplayMode::RESOLUTIONS.end(), display.resolution) - DisplayMode::RESOLUTIONS.begin());
  Vec2 screen = Window::current().screen().size;
  row(fill("Resolution  (screen %d x %d)", int(screen.x), int(screen.y)), "DisplayResolution", sizes, chosen, [this](int choice) {
    display.resolution = DisplayMode::RESOLUTIONS[size_t(choice)];
    display.apply();
    save();
  });

  if (!edition().web && !edition().phone) {
    row("Hero image quality", "DisplayHeroQuality", {"High", "Saver"}, hero_quality == "saver", [this, &game](int choice) {
      hero_quality = choice ? "saver" : "high";
      game.hero_frames_pending = true;
      save();
    });
  }
  add_extras(game, page, y - 7);
}

// What makes large fights heavy, folded away until somebody looks for it.
void UserSettings::add_extras(Game& game, Control& page, float y) {
  struct Extra { const char* name; Text caption; bool UserSettings::*setting; };
  const Extra extras[] = {
      {"DisplayStageLighting", "Stage lighting", &UserSettings::stage_lighting},
      {"DisplayGlow", "Glow (bright effects)", &UserSettings::glow},
      {"DisplayFootShadows", "Monster foot shadows", &UserSettings::foot_shadows},
      {"AdvancedDamageNumbers", "Damage numbers", &UserSettings::damage_numbers},
      {"AdvancedSkillEffects", "Skill effects", &UserSettings::skill_effects},
      {"AdvancedMonsterEffects", "Monster effects", &UserSettings::monster_effects},
  };
  Control& more = page.add<Control>();
  float at = y + 60;
  for (const Extra& extra : extras) {
    toggle(game, more, extra.name, extra.caption, {LEFT, at, WIDTH, SWITCH}, extra.setting);
    at += 58;
  }
  Label& hint = game.label(more, "Switch extras off to make big fights lighter on your PC. Off: monsters vanish when they die, skills still hit but show no effects.", {LEFT, y + 410, WIDTH, 70}, 15, Game::INK_MUTED);
  hint.wrap = true;

  Button& button = named("DisplayAdvanced", game.button(page, Text(), {LEFT, y, WIDTH, ROW}, {}, 19));
  button.icon = pictures::load("assets/ui/imagegen_v0769/base/settings.png");
  button.icon_width = 22;
  auto fold = [this, y, &page, &more, &button] {
    more.visible = advanced_open_;
    set_bottom(page, advanced_open_ ? y + 482 : y + ROW);
    std::string caption = locale::translate("Advanced +");
    if (advanced_open_ && text::ends(caption, "+")) caption.back() = '-';
    button.text = exact(caption);
  };
  fold();
  button.pressed.connect([this, fold, y, &button] {
    advanced_open_ = !advanced_open_;
    fold();
    if (advanced_open_) after(button, 0.05, [&button, y] { button.above<Scroll>()->set_offset({0, y - 156}); });
  });
}

void UserSettings::add_sound(Game& game, Control& page) {
  struct Row { const char* bus; Text caption; };
  const Row rows[] = {{"Master", "Master Volume"}, {"SFX", "Sound Effects"}, {"Music", "Music"}, {"Ambient", "Ambient Sounds"}, {"Gun", "Gun Sounds"}, {"Skill", "Skill Sounds"}, {"Monster", "Monster Sounds"}, {"UI", "UI Sounds"}};
  float y = 160;
  for (const Row& row : rows) {
    auto percent = [](double share) { return fill(exact("%d%%"), maths::round(share * 100)); };
    std::string bus = row.bus;
    game.label(page, row.caption, {LEFT, y, 380, 28}, 19);
    Label& value = game.label(page, percent(volume(bus)), {726, y, 98, 28}, 18);
    value.align = Across::RIGHT;
    Slider& slider = named("Volume_" + bus, page.add<Slider>(0, 100, std::round(volume(bus) * 100)));
    slider.place({LEFT, y + 33, WIDTH, 25});
    slider.changed.connect(*this, [this, bus, percent, &value](double now) {
      set_volume(bus, now / 100);
      value.text = percent(now / 100);
    });
    y += 60;
  }
  game.button(page, "Test Sound", {LEFT, 650, 196, 36}, [&game] { if (game.sfx) game.sfx->play("rifle"); }, 17);
  game.button(page, "Music Play / Pause", {507, 650, 317, 36}, [&game] { if (game.sfx) game.sfx->preview_music(); }, 17);
  set_bottom(page, 686);
}

void UserSettings::add_gameplay(Game& game, Control& page) {
  constexpr float HALF = 255, RIGHT = 569;
  auto again = [this, &game] { at_frame_end(game, [this, &game] { open(game, "gameplay"); }); };

  game.label(page, "Language", {LEFT, 163, HALF, 30}, 19);
  selector(game, page, "GameplayLanguage", {exact("English"), exact("ไทย")}, language == "th", {LEFT, 203, HALF, ROW}, [this, &game, again](int choice) {
    set_language(choice ? "th" : "en");
    game.rebuild_base();
    again();
  });
  game.label(page, "Font", {RIGHT, 163, HALF, 30}, 19);
  selector(game, page, "GameplayFont", {exact("Mitr"), exact("Itim")}, font == "itim", {RIGHT, 203, HALF, ROW}, [this, again](int choice) {
    font = ui_fonts::CHOICES[size_t(choice)];
    ui_fonts::apply(font);
    save();
    again();
  });

  toggle(game, page, "GameplayAutoSkip", "Skip pack animation", {LEFT, 290, WIDTH, SWITCH}, &UserSettings::auto_skip);
  toggle(game, page, "GameplayScreenShake", "Critical screen shake", {LEFT, 360, WIDTH, SWITCH}, &UserSettings::screen_shake);

  game.label(page, "Tooltip size", {LEFT, 416, HALF, 30}, 19);
  int scale = int(std::find(TOOLTIP_SCALES.begin(), TOOLTIP_SCALES.end(), tooltip_scale) - TOOLTIP_SCALES.begin());
  selector(game, page, "GameplayTooltipSize", {exact("50%"), exact("100%"), exact("150%"), exact("200%")}, scale, {LEFT, 448, HALF, ROW}, [this](int choice) {
    tooltip_scale = TOOLTIP_SCALES[size_t(choice)];
    save();
  });
  add_announcements(game, page, 504);
  set_bottom(page, 552);
}

void UserSettings::add_announcements(Game& game, Control& page, float y) {
  constexpr float ROOM = 252;
  constexpr int SIZE = 19, SMALLEST = 14;
  Text caption = say("Rare pull announcements", "ประกาศได้การ์ด");
  Label& label = named("GameplayRareAnnouncements", game.label(page, caption, {LEFT, y, 258, SWITCH}, SIZE));
  label.align_down = Down::MIDDLE;
  float width = text_width(caption, ui_fonts::bold(), SIZE);
  if (width > ROOM) label.text_size = std::max(SMALLEST, int(SIZE * ROOM / width));

  auto tick = [&](std::string tier, const char* shown, float x, bool UserSettings::*setting) {
    CheckBox& box = named("Gameplay" + tier + "Announcements", page.add<CheckBox>(exact(shown), this->*setting));
    box.place({x, y, 130, SWITCH});
    box.text_size = 20;
    box.toggled.connect(*this, [this, setting](bool on) {
      this->*setting = on;
      save();
    });
  };
  tick("Ssr", "SSR", 558, &UserSettings::ssr_announcements);
  tick("Ur", "UR", 694, &UserSettings::ur_announcements);
}

// ---- saving is held while the page is open ----

void UserSettings::apply_button_state() {
  if (!apply_button_) return;
  apply_button_->disabled = !pending_;
  apply_button_->text = pending_ ? say("Apply", "ใช้งาน") : say("Saved", "บันทึกแล้ว");
}

void UserSettings::apply_now() {
  pending_ = false;
  write();
  apply_button_state();
}

void UserSettings::keep_settings() {
  if (std::exchange(hold_save_, false)) apply_now();
}

// Back to what the file says. What other parts of the game keep here was not changed on the page, so it stays.
void UserSettings::discard(Game& game) {
  bool was_pending = std::exchange(pending_, false);
  hold_save_ = false;
  std::string name = player_name, background = profile_background, old_language = language, old_theme = ui_theme;
  Value notices = inventory_notices;
  load_preferences();
  bool others_saved = name != player_name || background != profile_background || !(notices == inventory_notices);
  player_name = name, profile_background = background, inventory_notices = notices;
  if (was_pending && others_saved) write();
  if (language != old_language) set_language(language);
  if (ui_theme != old_theme) ui_theme::refresh(game);
  if (language != old_language || ui_theme != old_theme) game.rebuild_base();
}

void UserSettings::settings_back(Game& game, Panel& body) {
  if (!pending_ || !hold_save_) return game.menu_back();
  if (body.find(ASK)) return;
  if (auto* list = body.find<Scroll>(SCROLL)) list->visible = false;
  Panel& ask = named(ASK, game.panel(body, AREA, Game::GLASS_SOLID));
  ask.pointer = Pointer::STOP;
  game.label(ask, say("Changes not applied. Save them?", "ยังไม่ได้กดใช้งาน จะบันทึกการตั้งค่าไหม?"), {30, 120, 546, 40}, 21).align = Across::CENTRE;
  game.button(ask, say("Apply", "ใช้งาน"), {80, 200, 210, 46}, [this, &game] { keep_settings(), game.menu_back(); }, 19);
  game.button(ask, say("Discard", "ไม่ใช้"), {316, 200, 210, 46}, [this, &game] { discard(game), game.menu_back(); }, 19);
}

// The page has gone: another tab or theme brings it back at once, another page keeps the changes, and a player who closed
// it is asked.
Task UserSettings::left_settings(Handle<Game> game) {
  co_await seconds(LEAVING);
  if (!game || !hold_save_ || (game->modal && game->modal->find(BODY))) co_return;
  if (!pending_) hold_save_ = false;
  else if (game->modal) keep_settings();
  else ask_unapplied(*game);
}

void UserSettings::ask_unapplied(Game& game) {
  Panel& body = named("SettingsUnapplied", game.open_modal(say("NOT APPLIED", "ยังไม่ได้กดใช้งาน"), 190, 520));
  game.button(body, say("Apply", "ใช้งาน"), {42, 110, 202, 46}, [this, &game] { keep_settings(), game.close_modal(); }, 19);
  game.button(body, say("Discard", "ไม่ใช้"), {276, 110, 202, 46}, [this, &game] { discard(game), game.close_modal(); }, 19);
  body.left.connect(*this, [this] { keep_settings(); });
}
