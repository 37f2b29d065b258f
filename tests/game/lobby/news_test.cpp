// What the server tells in the camp: banners, event pages, calendars. Whatever is broken or missing in them, the rest is there.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "base/files.h"
#include "base/package.h"
#include "engine/controls/scroll.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/online/live_feed.h"
#include "game/online/published.h"
#include "game/online/server_pictures.h"
#include "game/social/chat.h"
#include "server/calendars.h"
#include "stage/town.h"

namespace {

// GOOD and BROKEN take the same route to the server and differ in the file they name, so a test
// can tell how a picture that cannot be had is treated.
constexpr const char *GOOD = "/picture?file=assets/ui/play_cards/farming_01.jpg", *BROKEN = "/picture?file=assets/nothing.jpg";

// Server, client and game run in one process here, so a test can write the server's records
// directly and then read what the stage shows. The references stage and game point into town,
// which therefore has to be declared before them.
struct News : testing::Test {
  Town town;
  Stage& stage = town.stage;
  Game& game = town.game;

  // Kept under "live", which the game fetches as /live. The tests publish before they enter the
  // camp, so the first answer already holds the news.
  void publish(const Value& news) { town.server.service.keep_shared("live", news); }
  // The address has to count as found before the camp opens, because without it the game asks for
  // nothing.
  void enter_camp() {
    town.client->address.found = true;
    camp::open(game);
  }
  // The event page's login_event names the calendar's id, and that tie puts the calendar on the
  // events page. The first day is worth 100 coins, the sum that the claiming tests look for.
  void publish_calendar(const char* mode = "total") {
    publish(dict_of("event_pages", list_of(dict_of("id", "days", "title", "Days", "login_event", "days")),
                    "calendars", list_of(dict_of("id", "days", "weeks", 4, "days", 7, "mode", mode, "rewards", list_of(dict_of("coins", 100), dict_of("coins", 200), dict_of("coins", 300))))));
  }
  // The path has to match as a whole, so "/login-events" does not count the calls to
  // "/login-events/claim".
  int asked(std::string_view path) {
    return int(std::count_if(town.server.wire.calls.begin(), town.server.wire.calls.end(), [path](auto& call) { return call.path == path; }));
  }
  // Read from the server's record and not from the game's profile. Comparing the two shows whether
  // the game has caught up after a claim.
  int64_t coins() { return town.server.service.record(town.player())["coins"].whole(); }
  std::string title() { return static_cast<Label&>(stage.get("Title")).text->shown(); }
  // The day counts as closed when the button is disabled and the text says so. The test for has
  // comes first, since get needs the button to be there while the wait is still going on.
  bool closed() { return stage.wait_for([this] { return stage.has("LoginCalendarClaim") && stage.get<Button>("LoginCalendarClaim").disabled && stage.shows("Claimed · next in"); }); }
};

// The title serves as the id too, so the title on screen is enough to tell which banner is in
// front.
Value banner(const char* title, int order, const char* image, const char* target = "none") {
  return dict_of("id", title, "title", title, "order", order, "image", image, "target", target);
}

}  // namespace

// A picture of one colour is small on its way, however large it is.
TEST_F(News, a_picture_larger_than_any_screen_is_left_out) {
  town.client->address.found = true;
  for (const Vec2 size : {Vec2(1600, 900), Vec2(4000, 3000)}) {
    // The width is in the path, /1600.png and /4000.png, so the second picture cannot be answered
    // from what was fetched for the first.
    const std::string file = files::user("picture.png"), path = "/" + std::to_string(int(size.x)) + ".png";
    ASSERT_TRUE(Image(int(size.x), int(size.y), WHITE).save_png(file));
    // The handler holds its own copy of the bytes, because the next round writes over the same
    // file.
    town.server.wire.on(path, [bytes = *files::read(file)](auto&) { return LoopbackServer::Answer{.body = bytes}; });
    const Later<Picture> picture = server_pictures::ask(game, path);
    ASSERT_TRUE(stage.wait_for([&] { return picture.ready(); }));
    // A picture that is refused still makes the request ready, but with no value. The 1600 wide
    // one arrives and the 4000 wide one does not.
    EXPECT_EQ(bool(picture.value()), size.x < 3840);
  }
}

TEST_F(News, banners_come_in_their_order_without_broken_ones_and_lead_somewhere) {
  // Five entries go in and two can be shown: "broken" has no picture to load, one entry names none
  // and the last is a bare number. "third" is listed before "first", so the order has to come from
  // the numbers.
  publish(dict_of("banner_seconds", 0.5, "banners", list_of(banner("third", 3, GOOD), banner("first", 1, GOOD, "settings"), banner("broken", 2, BROKEN), dict_of("title", "no picture"), 7)));
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("NewsBanner"); }));
  EXPECT_EQ(title(), "first");
  // The published 0.5 seconds are raised to two. At 1.8 seconds the first banner still stands, at
  // 2.2 the third has come, and at 4.2 the turn has gone round to the first.
  stage.run(1.8);
  EXPECT_EQ(title(), "first") << "each stays for two seconds at least";
  stage.run(0.4);
  EXPECT_EQ(title(), "third");
  stage.run(2);
  EXPECT_EQ(title(), "first");
  // Pressed while "first" is in front, because that banner leads to the settings and "third" has
  // the target "none".
  stage.press("Open");
  EXPECT_TRUE(game.modal);
  EXPECT_EQ(asked("/live"), 1) << "all who show something of it share one answer";
}

TEST_F(News, banners_take_their_turn_however_often_the_server_is_asked) {
  constexpr double EACH = 12;
  publish(dict_of("banner_seconds", EACH, "banners", list_of(banner("first", 1, GOOD), banner("second", 2, GOOD))));
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("NewsBanner"); }));
  // A fresh answer comes after about ten seconds, in the middle of the first banner's twelve. If
  // it began the turn again, "first" would still be in front at 12.5 seconds.
  stage.run(EACH + 0.5);
  EXPECT_GT(asked("/live"), 1) << "the staff's notices are asked for every ten seconds";
  EXPECT_EQ(title(), "second");
}

TEST_F(News, without_a_server_nothing_is_asked_and_nothing_shown) {
  town.client->address.found = false;
  camp::open(game);
  stage.run(2);
  // Neither count can be negative, so a sum of zero means that both paths were left alone.
  EXPECT_EQ(asked("/live") + asked("/login-events"), 0);
  EXPECT_FALSE(stage.has("NewsBanner"));
  places::open(game, "events");
  stage.run(0.5);
  EXPECT_TRUE(stage.shows("No events right now"));
}

TEST_F(News, every_event_page_can_be_used_whatever_is_missing_or_too_long) {
  std::string endless;
  // Sixteen characters 400 times make 6400, far more than a title, a text or a button can hold.
  for (int i = 0; i < 400; i++) endless += "word after word ";
  // The two empty entries have no id, so their rows are named after their places in the list, #1
  // and #2. "odd" names a calendar that is not published and an end that is no date.
  Value pages = list_of(dict_of("id", "long", "title", endless, "desc", endless, "button", endless, "target", "settings", "image", BROKEN, "ends", 1e300, "updated", 3),
                        Value::dict(), Value::dict(), 5, dict_of("id", "odd", "login_event", "nobody's", "ends", "tomorrow"),
                        dict_of("id", "away", "button", "Go", "target", "url", "url", "http://example.org"));
  // These ids are numbers, not texts. The row EventPage_5 pressed below is the last of these
  // pages, not the bare 5 in the list above.
  for (int i = 0; i < 6; i++) pages.push(dict_of("id", i, "title", "More " + std::to_string(i)));
  publish(dict_of("event_pages", pages));
  enter_camp();
  places::open(game, "events");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("EventPage_long"); }));
  EXPECT_TRUE(stage.shows("NEW"));
  EXPECT_TRUE(places::waits(game, "events"));
  // None of these four pages has a target, so no button may be offered on them.
  for (const char* row : {"EventPage_#1", "EventPage_#2", "EventPage_odd", "EventPage_5"}) {
    stage.press(row);
    stage.run(0.5);
    EXPECT_FALSE(stage.has("EventPageGo")) << row;
  }
  EXPECT_GT(stage.get<Scroll>("EventPageList").offset().y, 0) << "the list stays at what was pressed";
  stage.press("EventPage_away");
  stage.run(0.5);
  EXPECT_TRUE(stage.get<Button>("EventPageGo").disabled) << "no browser opens such an address";
  stage.press("EventPage_long");
  stage.run(0.5);
  // The 6400 characters are cut to seven lines at most, which leaves room for the button pressed
  // next.
  EXPECT_LE(stage.get<Label>("EventPageText").lines(), 7);
  stage.press("EventPageGo");
  stage.run(0.5);
  EXPECT_FALSE(stage.has("EventPage_long"));
  EXPECT_TRUE(game.modal) << "it leads to the menu";
}

TEST_F(News, a_calendar_opens_once_a_day_and_gives_each_day_once) {
  publish_calendar();
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarClaim"); })) << "it opens by itself";
  stage.run(0.5);
  const int64_t before = coins();
  Button& claim = stage.get<Button>("LoginCalendarClaim");
  // No frame runs between the two presses, so the second comes before any reply to the first. One
  // call to the server and one reward of 100 must come of it.
  claim.press();
  claim.press();
  ASSERT_TRUE(closed());
  EXPECT_EQ(coins(), before + 100);
  EXPECT_EQ(game.profile->state["coins"].whole(), coins());
  EXPECT_EQ(asked("/login-events/claim"), 1);
  stage.run(0.4);
  stage.press("LoginCalendarGot");
  EXPECT_FALSE(stage.has("LoginCalendarGot"));
  // The camp is opened a second time on the same day, now with the day claimed, and the calendar
  // has a second in which it must not come up.
  game.close_modal();
  camp::open(game);
  stage.run(1);
  EXPECT_FALSE(game.modal) << "once a day";
}

TEST_F(News, a_calendar_can_still_be_claimed_when_the_press_came_while_something_else_was_being_saved) {
  publish_calendar();
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarClaim"); }));
  // The slow transaction keeps the client busy for half a second, and the first press on the
  // button falls into that time. It must not leave the button dead for the press that follows once
  // all is settled.
  town.server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 0.5});
  town.client->perform([this] { game.profile->server("monster_cards.grant", "mantis", "common", 1); }, true);
  stage.get<Button>("LoginCalendarClaim").press();
  ASSERT_TRUE(town.settled());
  stage.get<Button>("LoginCalendarClaim").press();
  EXPECT_TRUE(closed());
}

TEST_F(News, a_calendar_gives_no_day_twice_when_the_clock_goes_back) {
  publish_calendar();
  // The last number counts days back, so -1 lies one day ahead of the server's clock.
  calendars::remember(town.server.service, town.player(), "days", 1, -1);  // taken on what is tomorrow by now
  enter_camp();
  places::open(game, "events");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarClaim"); }));
  EXPECT_TRUE(stage.get<Button>("LoginCalendarClaim").disabled);
}

TEST_F(News, a_calendar_does_not_open_by_itself_over_somebody_who_writes) {
  publish_calendar();
  town.client->address.found = true;
  // The chat has to be open before the camp is built, so that its input is there to be pressed.
  chat::room().expanded = true;
  camp::open(game);
  stage.run();
  stage.press("ChatInput");
  // Without this wait the test would prove nothing, since a calendar that was not asked for yet
  // could not open anyway.
  EXPECT_TRUE(stage.wait_for([this] { return asked("/login-events") > 0; }));
  stage.run(0.5);
  stage.type("Hello");
  EXPECT_FALSE(game.modal);
}

TEST_F(News, a_claim_whose_reply_is_lost_is_told_as_what_it_was) {
  publish_calendar();
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarClaim"); }));
  stage.run(0.5);
  const int64_t before = coins();
  // The server carries out the claim and only its answer is lost. The player must see the reward,
  // not an error, and get the 100 coins once.
  town.server.fault({.path = "/login-events/claim", .kind = Fault::LOSE_REPLY});
  stage.press("LoginCalendarClaim");
  ASSERT_TRUE(closed());
  EXPECT_TRUE(stage.has("LoginCalendarGot"));
  EXPECT_FALSE(stage.shows("Connection interrupted"));
  EXPECT_EQ(coins(), before + 100);
  EXPECT_EQ(game.profile->state["coins"].whole(), coins());
}

TEST_F(News, a_claim_that_never_arrived_is_no_claim) {
  publish_calendar();
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarClaim"); }));
  stage.run(0.5);
  const int64_t before = coins();
  // Here the request itself is lost, so the server has paid nothing and the message is right. The
  // second press then brings exactly 100.
  town.server.fault({.path = "/login-events/claim", .kind = Fault::LOSE_REQUEST});
  stage.press("LoginCalendarClaim");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Connection interrupted. Retry safely with the same request."); }));
  EXPECT_EQ(coins(), before);
  stage.run(0.5);
  stage.press("LoginCalendarClaim");
  ASSERT_TRUE(closed());
  EXPECT_EQ(coins(), before + 100);
}

TEST_F(News, a_streak_begins_anew_after_a_missed_day) {
  publish_calendar("streak");
  // Two days were taken, the last of them two days ago, so yesterday is missing. In the "streak"
  // mode that sets the count back to 0 of 7.
  calendars::remember(town.server.service, town.player(), "days", 2, 2);
  enter_camp();
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("LoginCalendarNote"); }));
  EXPECT_TRUE(stage.shows("You missed a day"));
  EXPECT_TRUE(stage.shows("Claimed 0 / 7"));
}

TEST(Published, moments_are_read_however_they_are_written) {
  // Three o'clock here stands for ten o'clock in the cases below: written times are read as seven
  // hours ahead of unix_time, and a Z at the end changes nothing.
  const double first_of_march = double(clocks::unix_time(std::string_view("2026-03-01T03:00:00")));
  struct Case { Value written; double moment; };
  // Seconds may come as a number or as text with spaces around it. What cannot be read, a negative
  // number and a missing value all give 0.
  for (const Case& one : {Case{"2026-03-01 10:00:00", first_of_march}, {"2026-03-01T10:00:00Z", first_of_march}, {" 1700000000 ", 1.7e9}, {1.7e9, 1.7e9}, {"soon", 0}, {"", 0}, {-5, 0}, {Value(), 0}})
    EXPECT_EQ(published::moment(one.written), one.moment) << json::write(one.written);
}

TEST(Published, the_news_of_a_developers_server_have_their_pictures) {
  const Value news = json::read_object(files::read(package::home("src/server/news.json")).value_or(""));
  // The exact count also stops the test when the file cannot be read, because the loops below
  // would pass over empty lists without a complaint.
  ASSERT_EQ(news["banners"].size(), 6u);
  // What follows the prefix is the path in the package. An image text shorter than the prefix
  // makes substr throw, which fails the test as well.
  for (const char* list : {"banners", "event_pages"})
    for (const Value& entry : news[list].items()) EXPECT_TRUE(package::has(entry["image"].text().substr(std::string("/picture?file=").size()))) << entry["id"].text();
}
