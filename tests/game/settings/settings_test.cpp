#include "base/files.h"
#include "base/options.h"
#include "base/settings_file.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "engine/sound/sound.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/hub/pause_menu.h"
#include "game/lobby/settings_page.h"
#include "game/look/settings_stepper.h"
#include "game/look/ui_theme.h"
#include "game/settings/user_settings.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

// The settings as the next start of the game would have them.
std::shared_ptr<UserSettings> loaded(std::string_view file) {
  files::save(files::user("settings.cfg"), file);
  std::shared_ptr<UserSettings> settings = make<UserSettings>();
  settings->load_preferences();
  return settings;
}

SettingsFile saved() {
  SettingsFile file;
  file.load(files::user("settings.cfg"));
  return file;
}

// The main scene with the settings open, saving to the player's folder.
struct Page {
  Stage stage;
  Game& game = stage.add<Game>();
  UserSettings& settings = *game.settings;
  explicit Page(std::string tab = "display") {
    settings.persistent = true;
    settings.language = "en";
    settings_page::open(game, tab);
    stage.run();
  }
  void step(const std::string& name) {  // its right arrow
    stage.press(*stage.get<SettingsStepper>(name).find<Button>("Next"));
  }
};

}  // namespace

TEST(Settings, every_one_is_there_after_a_restart) {
  auto settings = loaded("");
  settings->persistent = true;
  settings->display = {false, true, {2560, 1440}};
  settings->auto_skip = settings->glow = settings->foot_shadows = true;
  settings->screen_shake = settings->ssr_announcements = settings->ur_announcements = false;
  settings->stage_lighting = settings->damage_numbers = settings->skill_effects = settings->monster_effects = false;
  settings->hero_quality = "saver", settings->font = "mitr", settings->ui_theme = "mint_dark", settings->hud_colour = "07";
  settings->language = "th", settings->tooltip_scale = 1.5;
  settings->master_volume = 0.1, settings->sfx_volume = 0.2, settings->music_volume = 0.3, settings->group_volumes = {0.4, 0.5, 0.6, 0.7, 0.8};
  settings->player_name = "มะลิ \"the = brave\"\n[x]", settings->profile_background = "sea";
  settings->inventory_notices = dict_of("a|b", dict_of("unread", dict_of("iron", true), "revision", -1));
  settings->save();

  std::string first = *files::read(files::user("settings.cfg"));
  auto again = loaded(first);
  again->persistent = true;
  again->save();
  EXPECT_EQ(*files::read(files::user("settings.cfg")), first);
  EXPECT_EQ(again->player_name, settings->player_name);
  EXPECT_EQ(again->display.resolution, (Resolution{2560, 1440}));
  EXPECT_EQ(again->group_volumes, settings->group_volumes);
  EXPECT_EQ(again->inventory_notices, settings->inventory_notices);
  EXPECT_EQ(again->ui_theme, "mint_dark");
  EXPECT_EQ(again->font, "mitr");
  EXPECT_EQ(options::get("hero_quality").text(), "saver");
}

TEST(Settings, a_profile_made_in_full_screen_stays_there) {
  Window::current().set_mode(Window::FULLSCREEN, {});
  auto settings = make<UserSettings>();
  settings->load_preferences();
  EXPECT_TRUE(settings->display.fullscreen);
}

// Also where an evening without that disk has left some of its own.
TEST(Settings, those_on_a_disk_that_came_late_are_not_lost) {
  const std::string path = files::user("settings.cfg"), older = "[gameplay]\nlanguage=\"th\"\n[sound]\nmaster=0.2\n[display]\nui_theme=\"mint_dark\"\n";
  for (const std::string left : {"", "[display]\nui_theme=\"sky_dark\"\nglow=true\n"}) {
    SCOPED_TRACE(left);
    for (const std::string& name : files::list(files::user())) files::remove(files::user(name));
    if (!left.empty()) files::save(path, left);
    auto settings = make<UserSettings>();
    settings->persistent = true;
    settings->load_preferences();
    int replaced = 0;
    settings->replaced.connect(*settings, [&replaced] { replaced++; });
    files::save(path, older);
    for (double volume : {0.5, 0.6}) settings->set_volume("SFX", volume);
    std::vector<std::string> kept;
    for (const std::string& name : files::list(files::user())) if (name.starts_with("settings.cfg.unread-")) kept.push_back(*files::read(files::user(name)));
    EXPECT_EQ(kept, std::vector<std::string>{older});
    EXPECT_EQ(saved().get("sound", "sfx").real(), 0.6);
    EXPECT_EQ(saved().get("gameplay", "language").text(), "th") << "what was not touched since is as it was";
    EXPECT_EQ(settings->volume("Master"), 0.2);
    EXPECT_EQ(settings->ui_theme, "mint_dark");
    EXPECT_EQ(settings->glow, !left.empty()) << "of what the late file does not say nothing changes";
    EXPECT_EQ(replaced, 1) << "whoever shows them looks again";
  }
}

TEST(Settings, are_discarded_without_a_file_too) {
  auto settings = make<UserSettings>();
  settings->persistent = true;
  files::jot(files::user("file"), "no folder");
  settings->path = files::user("file") + "/settings.cfg";
  settings->load_preferences();
  settings->hold_saving();
  settings->screen_shake = false;
  settings->set_volume("Music", 0.2);
  settings->discard();
  EXPECT_TRUE(settings->screen_shake);
  EXPECT_EQ(settings->volume("Music"), 0.6);
}

TEST(Settings, that_the_disk_refused_are_not_called_saved_at_the_next_look) {
  Page t("sound");
  const std::string path = std::exchange(t.settings.path, files::user("file") + "/settings.cfg");
  files::jot(files::user("file"), "no folder");
  t.settings.set_volume("Music", 0.3);
  t.game.close_modal();
  t.stage.run(1);
  if (t.stage.has("SettingsUnapplied")) t.game.close_modal();
  t.stage.run(1);
  settings_page::open(t.game, "sound");
  t.stage.run();
  EXPECT_FALSE(t.stage.shows("Saved"));
  t.settings.path = path;
  t.stage.press("SettingsApply");
  EXPECT_TRUE(t.stage.shows("Saved"));
  EXPECT_EQ(saved().get("sound", "music").real(), 0.3);
}

TEST(Settings, a_damaged_or_older_file_gives_what_makes_sense_and_keeps_the_rest) {
  auto s = loaded(R"([gameplay]
tooltip_scale=1.25
language="fr"
screen_shake="no"
[display]
fullscreen=true
borderless=true
resolution=[1366, 768]
font="mitr"
ui_theme="neon"
hud_colour=7
hero_quality="ultra"
[sound]
master=7.5
music=-1
gun=0.25
half a li)");
  EXPECT_EQ(s->tooltip_scale, 1);
  EXPECT_EQ(s->language, "en");
  EXPECT_TRUE(s->screen_shake);
  EXPECT_TRUE(s->display.fullscreen);
  EXPECT_FALSE(s->display.borderless);
  EXPECT_EQ(s->display.resolution, Resolution());
  EXPECT_EQ(s->font, "itim") << "from before the fonts changed";
  EXPECT_EQ(s->ui_theme, "honey_light");
  EXPECT_EQ(s->hud_colour, "default");
  EXPECT_EQ(s->hero_quality, "high");
  EXPECT_EQ(s->master_volume, 1);
  EXPECT_EQ(s->music_volume, 0);
  EXPECT_EQ(s->group_volumes[1], 0.25);
}

TEST(Settings, the_first_start_speaks_the_language_of_the_machine) {
  machine::pretend().on = true;
  machine::pretend().locale = "th_TH";
  EXPECT_EQ(make<UserSettings>()->language, "th");
  machine::pretend().locale = "de_DE";
  EXPECT_EQ(make<UserSettings>()->language, "en");
}

TEST(Settings, volumes_are_heard_in_decibels_and_nothing_at_zero) {
  auto s = make<UserSettings>();
  s->set_volume("SFX", 0.5);
  s->set_volume("Gun", 0.5);
  s->set_volume("Music", 0);
  EXPECT_NEAR(Bus::named("SFX").level(), -9.02, 0.01);
  EXPECT_NEAR(Bus::named("Gun").level(), -6.02, 0.01);
  EXPECT_TRUE(Bus::named("Music").muted());
  EXPECT_FALSE(Bus::named("SFX").muted());
}

TEST(Settings, the_window_stands_as_the_player_wants_it) {
  struct Case { DisplayMode mode; Rect usable; Vec2 size, place, frame; };
  const Case cases[] = {
      {{false, false, {1280, 720}}, {0, 0, 1920, 1040}, {1280, 720}, {320, 160}},
      {{false, false, {2560, 1440}}, {0, 25, 1920, 1040}, {1920, 1040}, {0, 25}},
      {{false, false, {1920, 1080}}, {0, 25, 1920, 1040}, {1910, 1003}, {0, 25}, {10, 37}},  // its title bar is seen as well
      {{false, true, {1280, 720}}, {0, 0, 1920, 1040}, {1920, 1080}, {1920, 0}, {10, 37}},
  };
  for (const Case& c : cases) {
    machine::pretend().screen = {{1920, 1080}, c.usable, {c.mode.borderless ? 1920 : 0, 0}};
    machine::pretend().window_frame = c.frame;
    c.mode.apply();
    EXPECT_EQ(Window::current().size(), c.size);
    EXPECT_EQ(Window::current().position(), c.place);
    EXPECT_EQ(Window::current().mode(), c.mode.borderless ? Window::BORDERLESS : Window::WINDOWED);
  }
  auto settings = make<UserSettings>();
  settings->set_window_mode(2);
  settings->set_fullscreen(true);
  EXPECT_EQ(Window::current().mode(), Window::FULLSCREEN);
  settings->set_fullscreen(false);
  EXPECT_EQ(Window::current().mode(), Window::WINDOWED) << "it was without a frame before, and is no more";
}

// ---- the page ----

TEST(SettingsPage, changes_are_seen_at_once_and_written_when_the_player_says_so) {
  Page t;
  EXPECT_TRUE(files::exists(files::user("settings.cfg")));
  t.step("DisplayUiTheme");
  EXPECT_TRUE(ui_theme::is_dark());
  EXPECT_EQ(saved().get("display", "ui_theme").text(), "honey_light");
  t.stage.press("SettingsTab_sound");                   // another tab keeps what was changed
  t.stage.run(0.3);
  t.stage.press("SettingsApply");
  EXPECT_EQ(saved().get("display", "ui_theme").text(), "honey_dark");
  EXPECT_TRUE(t.stage.shows("Saved"));
  t.stage.press("Back");
  t.stage.run(0.3);
  EXPECT_FALSE(t.game.modal);
}

TEST(SettingsPage, going_back_asks_and_discarding_restores_what_the_page_changed) {
  Page t("gameplay");
  t.step("GameplayLanguage");
  EXPECT_EQ(locale::current(), "th");
  t.settings.player_name = "Mali";                      // meanwhile, from elsewhere
  t.settings.save();
  t.stage.press("กลับ");
  EXPECT_TRUE(t.stage.has("SettingsBackAsk"));
  EXPECT_FALSE(t.stage.has("SettingsApply")) << "there is one Apply at a time";
  t.stage.press("ไม่ใช้");
  EXPECT_EQ(locale::current(), "en");
  EXPECT_EQ(saved().get("gameplay", "language").text(), "en");
  EXPECT_EQ(saved().get("profile", "name").text(), "Mali");
}

TEST(SettingsPage, closing_it_with_changes_asks_and_opening_another_page_keeps_them) {
  Page t("gameplay");
  t.stage.press("GameplayScreenShake");
  t.stage.press("ModalClose");
  t.stage.run(0.3);
  ASSERT_TRUE(t.stage.has("SettingsUnapplied"));
  t.stage.press("Discard");
  t.stage.run(0.3);
  EXPECT_TRUE(t.settings.screen_shake);

  settings_page::open(t.game, "gameplay");
  t.stage.run();
  t.stage.press("GameplayAutoSkip");
  pause_menu::menu(t.game);
  t.stage.run(0.3);
  EXPECT_TRUE(saved().get("cards", "auto_skip").flag());
}

TEST(SettingsPage, opens_on_the_tab_that_is_asked_for) {
  for (const auto& [asked, shows, rows] : {std::tuple("social", "ModalClose", false), std::tuple("sound", "Volume_Master", true), std::tuple("", "DisplayUiTheme", true)}) {
    Page t(asked);
    EXPECT_TRUE(t.stage.has(shows)) << asked;
    EXPECT_EQ(t.stage.has("SettingsPageScroll"), rows) << "the account has a page of its own";
    EXPECT_LT(t.stage.get("SettingsTab_account").position.y, t.stage.get("SettingsTab_display").position.y);
  }
}

TEST(SettingsPage, a_tab_begins_at_its_top) {
  Page t;
  t.stage.get<Scroll>("SettingsPageScroll").set_offset({0, 150});
  t.stage.press("SettingsTab_sound");
  EXPECT_EQ(t.stage.get<Scroll>("SettingsPageScroll").offset().y, 0);
}

TEST(SettingsPage, a_slider_sets_its_volume) {
  Page t("sound");
  Slider& slider = t.stage.get<Slider>("Volume_Monster");
  t.stage.press(slider);
  EXPECT_NEAR(t.settings.group_volumes[3], 0.5, 0.02);
  EXPECT_TRUE(t.stage.shows("50%"));
}

TEST(SettingsPage, a_disk_that_refuses_is_not_called_saved) {
  Page t;
  t.game.close_modal();
  t.stage.run(0.3);
  files::save(files::user("in_the_way"), "");
  t.settings.path = files::user("in_the_way/settings.cfg");
  settings_page::open(t.game, "gameplay");
  t.stage.run();
  t.stage.press("GameplayScreenShake");
  t.stage.press("SettingsApply");
  EXPECT_TRUE(t.stage.shows("Not saved"));
  t.stage.press("Back");
  t.stage.press("Apply");
  ASSERT_TRUE(t.stage.has("SettingsBackAsk")) << "left although nothing was saved";
  t.settings.path = files::user("settings.cfg");
  t.stage.press(*t.stage.get<Panel>("SettingsBackAsk").find<Button>(""));
  t.stage.run(0.3);
  EXPECT_FALSE(t.game.modal);
  EXPECT_FALSE(saved().get("gameplay", "screen_shake").flag(true));
}

TEST(SettingsPage, nothing_is_held_or_written_while_settings_do_not_last) {
  Page t;
  t.game.close_modal();
  t.stage.run(0.3);
  files::remove(files::user("settings.cfg"));
  t.settings.persistent = false;
  settings_page::open(t.game, "gameplay");
  t.stage.run();
  t.stage.press("GameplayScreenShake");
  EXPECT_TRUE(t.stage.get<Button>("SettingsApply").disabled);
  EXPECT_FALSE(files::exists(files::user("settings.cfg")));
}

// Escape does that in Firefox.
TEST(SettingsPage, follows_a_browser_that_ends_full_screen_and_asks_for_nothing_to_be_applied) {
  for (const char* pressed : {"SettingsApply", "DisplayMode", "DisplayUiTheme"}) {
    Page t;
    t.step("DisplayMode");
    EXPECT_TRUE(t.stage.shows("Fullscreen"));
    if (std::string_view(pressed) != "DisplayMode") t.stage.press("SettingsApply");
    const bool waits = std::string_view(pressed) == "DisplayUiTheme";
    if (waits) t.step(pressed);
    t.stage.run(0.3);
    Window::current().set_mode(Window::WINDOWED, {1280, 720});
    Window::current().mode_changed.emit();
    t.stage.run();
    EXPECT_TRUE(t.stage.shows("Windowed"));
    EXPECT_EQ(t.stage.get<Button>("SettingsApply").disabled, !waits) << pressed;
    EXPECT_FALSE(saved().get("display", "fullscreen").flag(true));
    EXPECT_EQ(saved().get("display", "ui_theme").text(), "honey_light") << "the colours still wait";
  }
}

TEST(Settings, full_screen_comes_and_goes_with_the_same_call) {
  Page page;
  for (const bool full : {true, false}) {
    pause_menu::toggle_fullscreen(page.game);
    EXPECT_EQ(Window::current().mode(), full ? Window::FULLSCREEN : Window::WINDOWED);
    EXPECT_EQ(page.settings.display.fullscreen, full);
  }
}
