// What only the web build does, against a page that a test scripts.
#include <filesystem>
#include <unistd.h>
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/module_state.h"
#include "base/package.h"
#include "engine/controls/field.h"
#include "engine/controls/panel.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/start/startup_loading.h"
#include "game/start/status_chip.h"
#include "game/start/unsaved_note.h"
#include "game/start/web_extra.h"
#include "game/start/web_keyboard.h"
#include "stage/scripted_page.h"
#include "stage/stage.h"

namespace {

struct Browser {
  Browser() { edition().web = true; }
  ScriptedPage& page = ScriptedPage::open();
  Stage stage;
};

// Three packs; what the page says of them is the test's. Their folder is the same for all tests that run side by side, so
// their names are not.
struct Downloads : Browser {
  const std::string own = std::to_string(::getpid()), a = own + "a", b = own + "b", c = own + "c";
  Value status = Value::dict();
  Downloads() {
    package::pretend("web_extra.json", dict_of("parts", list_of(
        dict_of("part", "base", "file", a, "bytes", 100), dict_of("part", "cards", "file", b), dict_of("part", "gacha", "file", c, "bytes", 300),
        dict_of("part", "gacha", "file", a), dict_of("file", "nobody"), 7)));
    page.when("status()", [this] { return Value(json::write(status)); });
  }
  ~Downloads() { for (const std::string& pack : {a, b, c}) package::unmount(place(pack)), std::filesystem::remove_all(place(pack)); }
  static std::string place(const std::string& pack) { return "/tmp/trelvo-extra/" + pack; }
  void arrive(const std::string& pack) {
    files::make_folder(place(pack));  // a folder can be mounted like a pack
    status.set(pack, dict_of("loaded", 100, "state", "stored"));
  }
};

}  // namespace

TEST(Page, what_the_game_opens_cannot_lead_its_own_tab_elsewhere) {
  ScriptedPage& page = ScriptedPage::open();
  EXPECT_TRUE(machine::open_url("https://example.org/'+evil()+'"));
  EXPECT_EQ(page.scripts, (std::vector<std::string>{"window.open(\"https://example.org/'+evil()+'\", '_blank', 'noopener')"}));
}

TEST(WebExtra, parts_are_waited_for_by_their_bytes_and_mounted_when_they_have_come) {
  Downloads t;
  ASSERT_TRUE(web_extra::begin(t.stage.tree()));
  EXPECT_TRUE(t.page.ran(format::fill(R"(TrelvoExtra.start([{"name":"%s","bytes":100},{"name":"%s","bytes":0},{"name":"%s","bytes":300}], "/tmp/trelvo-extra/"))", t.a, t.b, t.c)));
  t.status.set(t.b, dict_of("loaded", 50));
  t.arrive(t.c);
  t.stage.run(0.25);
  const web_extra::Parts parts = {"cards", "gacha"};
  EXPECT_NEAR(web_extra::fraction(parts), 0.7, 1e-9);
  EXPECT_FALSE(web_extra::ready(parts));

  auto waiting = web_extra::wait(t.stage.tree().root(), parts);
  t.stage.run(0.1);
  EXPECT_TRUE(t.stage.shows("Downloading game data 70%"));
  t.arrive(t.b);
  t.stage.run(3);
  EXPECT_TRUE(waiting.done());
  EXPECT_FALSE(web_extra::ready());
  t.arrive(t.a);
  t.stage.run(0.25);
  EXPECT_TRUE(web_extra::ready());
}

TEST(WebExtra, what_sleeps_in_the_browser_is_woken_by_whoever_wants_it_and_asked_for_by_nobody_else) {
  Downloads t;
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "base", "file", t.a), dict_of("part", "kenny", "file", t.b, "bytes", 100, "sleeps", true))));
  web_extra::begin(t.stage.tree());
  EXPECT_TRUE(t.page.ran("\"bytes\":100,\"sleeps\":true}"));
  t.arrive(t.a);
  t.status.set(t.b, dict_of("loaded", 100, "state", "asleep"));
  t.stage.run(0.5);
  EXPECT_TRUE(web_extra::ready());
  EXPECT_FALSE(web_extra::ready({"kenny"}));
  t.page.scripts.clear();
  t.stage.run(1);
  EXPECT_TRUE(t.page.scripts.empty()) << "a page at rest costs nothing";

  t.page.when("TrelvoExtra.first", [&t] {
    t.status.set(t.b, dict_of("loaded", 100, "state", "waiting"));
    return Value();
  });
  web_extra::soon({"kenny"});
  t.stage.run(0.25);
  EXPECT_TRUE(t.page.ran("TrelvoExtra.first([\"" + t.b + "\"])"));
  t.arrive(t.b);
  t.stage.run(0.25);
  EXPECT_TRUE(web_extra::ready({"kenny"}));
}

TEST(WebExtra, the_hero_of_the_camp_is_woken_before_anybody_has_seen_them) {
  Downloads t;
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "kenny", "file", t.b, "bytes", 100, "sleeps", true))));
  t.stage.tree().change_scene([]() -> Own<Item> {
    auto game = make<Game>();
    game->hero_id = "kenny";
    return game;
  });
  web_extra::begin(t.stage.tree());
  t.status.set(t.b, dict_of("loaded", 100, "state", "asleep"));
  t.stage.run(0.5);
  EXPECT_TRUE(t.page.ran("TrelvoExtra.first([\"" + t.b + "\"])"));
}

TEST(WebExtra, a_pack_that_cannot_be_read_is_tried_again_and_nobody_waits_for_ever) {
  Downloads t;
  web_extra::begin(t.stage.tree());
  t.status.set(t.a, dict_of("loaded", 100, "state", "stored"));  // but it is not there
  auto waiting = web_extra::wait(t.stage.tree().root(), {"base"});
  t.stage.run(1);
  EXPECT_EQ(web_extra::trouble(), "mount " + t.a);
  EXPECT_TRUE(t.stage.shows("Download interrupted"));
  t.stage.run(61);
  t.stage.press("ExtraBack");
  t.stage.run(3);
  EXPECT_TRUE(waiting.done());
  t.arrive(t.a);
  t.stage.run(0.3);
  EXPECT_TRUE(web_extra::ready({"base"}));
}

// What is to be read and pressed is as large as in a phone that lies, also when it is turned meanwhile.
TEST(WebExtra, can_be_gone_back_from_on_a_phone_that_was_turned) {
  Downloads t;
  web_extra::begin(t.stage.tree());
  Window::current().set_size({844, 390});
  auto waiting = web_extra::wait(t.stage.tree().root(), {"gacha"});
  t.stage.run(25);
  const Vec2 lying = t.stage.get("ExtraBack").on_screen().size();
  Window::current().set_size({390, 844});
  t.stage.run(0.1);
  const Rect note = t.stage.get("ExtraLoadingNote").on_screen(), again = t.stage.get("ExtraRetry").on_screen();
  EXPECT_NEAR(t.stage.get("ExtraBack").on_screen().width, lying.x, 1);
  EXPECT_NEAR(again.width, lying.x, 1);
  EXPECT_TRUE(again.x > 0 && again.right() < 390 && note.bottom() < 844 - 60) << "above the story";
  t.stage.press("ExtraBack");
}

TEST(WebExtra, while_the_game_starts_there_is_nothing_to_go_back_to) {
  Downloads t;
  web_extra::begin(t.stage.tree());
  Handle<StartupLoading> start = t.stage.add<StartupLoading>(StartupLoading::START, 0.0);
  auto waiting = web_extra::wait(t.stage.tree().root(), {"base"}, start);
  t.stage.run(61);
  EXPECT_TRUE(t.stage.has("ExtraRetry"));
  EXPECT_FALSE(t.stage.has("ExtraBack"));
  t.stage.key(Key::ESCAPE);
  t.stage.run(1);
  EXPECT_FALSE(waiting.done());
}

TEST(WebExtra, what_somebody_waits_for_comes_first_and_they_can_go_back_at_once) {
  Downloads t;
  web_extra::begin(t.stage.tree());
  for (const char* way : {"button", "key"}) {
    auto waiting = web_extra::wait(t.stage.tree().root(), {"gacha"});
    t.stage.run(0.5);
    EXPECT_TRUE(t.page.ran("TrelvoExtra.first([\"" + t.c + "\"])"));
    if (way == std::string("button")) t.stage.press("ExtraBack");
    else t.stage.key(Key::ESCAPE);
    t.stage.run(3);
    EXPECT_TRUE(waiting.done()) << way;
  }
}

TEST(WebExtra, who_waits_after_the_start_sees_why_and_can_leave) {
  Downloads t;
  web_extra::begin(t.stage.tree());
  Handle<StartupLoading> start = t.stage.add<StartupLoading>(StartupLoading::START, 0.0);
  t.stage.run(2);
  auto waiting = web_extra::wait(t.stage.tree().root());
  t.stage.run(3);
  EXPECT_FALSE(start);
  EXPECT_TRUE(t.stage.shows("Downloading game data"));
  t.stage.run(61);
  t.stage.press("ExtraBack");
  t.stage.run(3);
  EXPECT_TRUE(waiting.done());
}

TEST(WebExtra, knows_who_has_played_here_before) {
  EXPECT_FALSE(web_extra::returning());
  files::make_folder(files::user());
  files::save(files::user("online_session.cfg"), "");
  EXPECT_TRUE(web_extra::returning());
}

TEST(WebExtra, a_silent_page_is_loaded_anew_once) {
  Downloads t;
  t.page.when("status()", [] { return Value(); });
  web_extra::begin(t.stage.tree());
  t.stage.run(4);
  EXPECT_FALSE(t.page.ran("location.reload"));
  t.stage.run(6);
  EXPECT_EQ(std::count_if(t.page.scripts.begin(), t.page.scripts.end(), [](auto& s) { return s.find("location.reload") != s.npos; }), 1);
}

TEST(WebExtra, an_account_waits_for_its_own_hero_alone) {
  Downloads t;
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "kenny", "file", t.a), dict_of("part", "cards", "file", t.b))));
  web_extra::begin(t.stage.tree());
  auto starts_at_once = [&](Value state) { return web_extra::wait_for_profile(t.stage.tree().root(), state).done(); };
  EXPECT_TRUE(starts_at_once(dict_of("owned_heroes", list_of("jane"), "cards", dict_of("jane", dict_of("common", 1)))));
  EXPECT_TRUE(starts_at_once(dict_of("owned_heroes", list_of("jane", "kenny"), "active_hero_id", "jane")));
  EXPECT_FALSE(starts_at_once(dict_of("active_hero_id", "kenny")));
}

TEST(WebExtra, what_is_on_its_way_has_its_place_and_shows_once_it_has_come) {
  Downloads t;
  const std::string folder = Downloads::place(t.b), leaf = "assets/leaf.png";
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "cards", "file", t.b)), "files", dict_of(leaf, list_of(30, 20))));
  web_extra::begin(t.stage.tree());
  Later<Picture> asked = pictures::request(leaf);
  PictureArea& shown = t.stage.add<PictureArea>(pictures::load(leaf));
  shown.place({0, 0, 30, 20});
  EXPECT_TRUE(pictures::has(leaf));
  EXPECT_EQ((*shown.picture).size(), Vec2(30, 20));
  EXPECT_EQ((*shown.picture).shrunk(6, 4).at(3, 2).a, 0);
  t.stage.run(1);
  EXPECT_FALSE(asked.ready());

  files::make_folder(folder + "/assets");
  Image(30, 20, {0, 1, 0, 1}).save_png(folder + "/" + leaf);
  t.arrive(t.b);
  t.stage.run(0.3);
  ASSERT_TRUE(t.stage.wait_for([&asked] { return asked.ready(); }));
  EXPECT_EQ(asked.value().image().at(5, 5).g, 1);
  EXPECT_EQ((*shown.picture).image().at(5, 5).g, 1);
  EXPECT_EQ((*shown.picture).shrunk(6, 4).at(3, 2).g, 1);
}

TEST(UnsavedNote, is_there_as_long_as_the_browser_has_not_stored_the_save) {
  Browser t;
  t.page.objects = {"TrelvoSaves"};
  unsaved_note::ensure(t.stage.tree());
  EXPECT_FALSE(t.stage.shows("saved"));
  t.page.call("TrelvoSaves", "told", list_of("full"));
  EXPECT_TRUE(t.stage.shows("Not saved yet: your browser has no room left"));
  t.stage.run(60);
  EXPECT_TRUE(t.stage.shows("Not saved yet"));
  locale::set("th");
  EXPECT_TRUE(t.stage.shows("ยังไม่ได้บันทึก: เบราว์เซอร์ไม่มีที่ว่างแล้ว"));
  locale::set("en");
  t.page.call("TrelvoSaves", "told", list_of(""));
  EXPECT_FALSE(t.stage.shows("saved"));

  t.page.call("TrelvoSaves", "told", list_of("unreadable"));
  EXPECT_TRUE(t.stage.shows("nothing will be kept"));
  t.stage.run(20);
  EXPECT_FALSE(t.stage.shows("nothing will be kept")) << "nobody can change it, and it covers what one has";
}

TEST(UnsavedNote, leaves_title_and_way_back_in_sight_on_a_phone) {
  edition().web = true;
  ScriptedPage& page = ScriptedPage::open();
  page.objects = {"TrelvoSaves"};
  Stage stage({667, 375});
  unsaved_note::ensure(stage.tree());
  page.call("TrelvoSaves", "told", list_of("full"));
  stage.run(1);
  const Rect long_one = stage.get("UnsavedWords").on_screen();
  EXPECT_GT(long_one.x, 150);
  EXPECT_LT(long_one.x + long_one.width, 517);
  stage.run(20);
  EXPECT_TRUE(stage.shows("Not saved") && !stage.shows("free some space"));
  page.call("TrelvoSaves", "told", list_of(""));
  page.call("TrelvoSaves", "told", list_of("full"));
  EXPECT_TRUE(stage.shows("free some space")) << "another time it is told whole";
  stage.run(10);
  page.call("TrelvoSaves", "told", list_of(""));
  page.call("TrelvoSaves", "told", list_of("full"));
  stage.run(10);
  EXPECT_TRUE(stage.shows("free some space")) << "and for as long";
}

TEST(UnsavedNote, of_a_trial_is_there_for_as_long_as_it_takes_to_read_once_it_can_be_seen) {
  Browser t;
  edition().test_mode = true;
  t.page.objects = {"TrelvoSaves"};
  Handle<StartupLoading> screen = t.stage.tree().root().add<StartupLoading>(StartupLoading::START, 0.0);
  unsaved_note::ensure(t.stage.tree());
  t.stage.run(30);
  screen->game_ready = true;
  t.stage.run(10);
  EXPECT_FALSE(screen);
  EXPECT_TRUE(t.stage.shows("This is a trial version of the game"));
  t.stage.run(10);
  EXPECT_FALSE(t.stage.shows("This is a trial version of the game"));
}

TEST(UnsavedNote, says_on_every_page_that_the_disk_takes_nothing) {
  Stage stage;
  unsaved_note::ensure(stage.tree());
  auto profile = make<PlayerProfile>();
  profile->persistent = true;
  const std::string path = std::exchange(profile->path, files::user("file") + "/save.json");
  files::jot(files::user("file"), "no folder");
  EXPECT_FALSE(profile->save_profile());
  EXPECT_TRUE(stage.shows("your disk is full or write-protected"));
  stage.run(6);
  EXPECT_TRUE(stage.shows("your disk is full")) << "it is still so";
  files::remove(files::user("file"));
  stage.run(6);
  EXPECT_FALSE(stage.shows("your disk is full"));
}

TEST(WebKeyboard, a_field_is_written_in_the_page_and_cancelling_takes_it_back) {
  Browser t;
  edition().phone = true;
  t.page.objects = {"TrelvoKeyboard"};
  web_keyboard::ensure(t.stage.tree());
  TextField& field = t.stage.add<TextField>(exact("  Player \"name\" "), 20);
  field.place({100, 100, 300, 40});
  field.set_text("Mali");
  std::vector<std::string> edited, submitted;
  field.edited.connect([&](std::string text) { edited.push_back(text); });
  field.submitted.connect([&](std::string text) { submitted.push_back(text); });
  t.stage.run();

  t.stage.press(field);
  EXPECT_TRUE(t.page.ran(R"(TrelvoKeyboard.show("Mali", 20, false, "Player \"name\"", "OK", "Cancel", false, "Tap the box to type"))"));
  t.page.call("TrelvoKeyboard", "cb", list_of("input", "Malinda"));
  EXPECT_EQ(field.text(), "Malinda");
  t.page.call("TrelvoKeyboard", "cb", list_of("cancel", "Malinda"));
  EXPECT_EQ(field.text(), "Mali");
  EXPECT_EQ(edited, (std::vector<std::string>{"Malinda", "Mali"}));
  EXPECT_FALSE(field.focused());

  t.stage.press(field);
  t.page.call("TrelvoKeyboard", "cb", list_of("ok", "Mali"));
  EXPECT_EQ(submitted, std::vector<std::string>{"Mali"});
  t.page.call("TrelvoKeyboard", "cb", list_of("input", "late"));
  EXPECT_EQ(field.text(), "Mali");

  TextField& pad = t.stage.add<TextField>();    // it has digits of its own beside it
  pad.place({100, 200, 300, 40});
  pad.calls_keyboard = false;
  t.stage.press(pad);
  EXPECT_TRUE(pad.focused());
  t.page.call("TrelvoKeyboard", "cb", list_of("input", "1234"));
  EXPECT_EQ(pad.text(), "");
}

TEST(StatusChip, is_wider_for_what_a_phone_knows_and_there_once) {
  auto width = [](const char* answer) {
    AnyModuleState::reset_all();
    Browser t;
    edition().phone = true;
    t.page.when("JSON.stringify", [answer] { return Value(answer); });
    status_chip::ensure(t.stage.tree());
    status_chip::ensure(t.stage.tree());
    t.stage.run(0.6);
    EXPECT_EQ(t.stage.tree().root().children().size(), 1u);
    return t.stage.tree().root().find_kind<Control>()->size.x;
  };
  float alone = width("no answer"), battery = width(R"({"level": 0.5})"), all = width(R"({"level": 0.5, "rtt": 50, "online": true})");
  EXPECT_LT(alone, battery);
  EXPECT_LT(battery, all);
  EXPECT_GT(width(R"({"online": false})"), alone);
}
