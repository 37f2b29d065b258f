// The part of a page that the server fills: it waits, says what went wrong, and never shows what is no longer asked for.
#include <gtest/gtest.h>
#include "base/package.h"
#include "engine/controls/label.h"
#include "engine/system/window.h"
#include "game/online/server_area.h"
#include "game/rules/inventory_rules.h"
#include "stage/town.h"

namespace {

// Each request for /news reads delay and broken when it is answered, so a test may change them
// between two requests. drawn grows with each reply put on the page, while asked() counts what
// reached the server; the two differ when a reply is dropped.
struct ServerArea : testing::Test {
  Town town;
  Game& game = town.game;
  Control& area = game.add<Control>();
  std::vector<std::string> drawn;

  ServerArea() {
    area.place({300, 100, 600, 400});
    town.server.wire.on("/news", [this](auto&) { return LoopbackServer::Answer{.body = R"({"words": "Harvest"})", .delay = delay, .hang_up = broken}; });
  }
  double delay = 0;
  bool broken = false;

  void open() {
    // The first function may run more than once for one opening, since a retry or a change of
    // account asks again; the second draws the reply into the area.
    server_area(game, area, [this] { return game.online_client->get("/news"); }, [this](Control& area, const Value& reply) {
      drawn.push_back(reply["words"].text());
      named("News", game.label(area, exact(drawn.back()), {0, 0, 200, 40}, 12));
    });
  }
  bool shows(const char* words) { return town.stage.wait_for([&] { return town.stage.shows(words); }); }
  int asked() { return int(std::count_if(town.server.wire.calls.begin(), town.server.wire.calls.end(), [](auto& call) { return call.path == "/news"; })); }
};

}  // namespace

TEST_F(ServerArea, waits_with_a_ring_and_then_shows_what_came) {
  delay = 1;
  open();
  town.stage.run(0.6);
  EXPECT_TRUE(town.stage.has("LoadSpinner"));
  EXPECT_TRUE(shows("Harvest"));
  EXPECT_FALSE(town.stage.has("LoadSpinner"));
}

TEST_F(ServerArea, shows_what_came_as_large_as_the_page_on_a_phone) {
  // The size is set before the page opens. The label is asked for at 12, so a larger text_size
  // shows that the area enlarged it.
  Window::current().set_size({844, 390});
  town.stage.run();
  open();
  EXPECT_TRUE(shows("Harvest"));
  EXPECT_GT(static_cast<Label&>(town.stage.get("News")).text_size, 12);
}

TEST_F(ServerArea, says_what_went_wrong_until_a_retry_succeeds) {
  broken = true;
  open();
  EXPECT_TRUE(shows("Connection interrupted. Retry safely with the same request."));
  broken = false;
  town.stage.press("Retry");
  EXPECT_TRUE(shows("Harvest"));
  EXPECT_FALSE(town.stage.has("Retry"));
}

TEST_F(ServerArea, only_the_newest_request_counts_and_none_for_a_page_that_has_gone) {
  delay = 0.5;
  open();
  open();
  EXPECT_TRUE(shows("Harvest"));
  // Both answers are due after 0.5 seconds; the further second lets the overtaken one come in, and
  // it must draw nothing.
  town.stage.run(1);
  EXPECT_EQ(drawn.size(), 1u);

  open();
  town.stage.run(0.1);
  area.remove();
  town.stage.run(1);
  EXPECT_EQ(drawn.size(), 1u);
}

TEST_F(ServerArea, what_was_asked_for_another_account_is_asked_anew) {
  delay = 0.5;
  open();
  town.stage.run(0.1);
  // The token changes 0.1 seconds into a wait of 0.5, so the first reply is dropped: two requests,
  // one drawing.
  game.online_client->token = "somebody else's";
  EXPECT_TRUE(shows("Harvest"));
  EXPECT_EQ(drawn.size(), 1u);
  EXPECT_EQ(asked(), 2);
}

// The press runs again with the server's answer, and opens the page twice.
TEST_F(ServerArea, a_page_may_be_opened_by_a_press_that_asks_rules) {
  package::pretend("data/shop.json", Value::dict());  // the shop hides none of its exchanges
  town.give([](Value& state) { state.set("coins", 1000); });
  Button& button = game.button(game, "Open", {20, 20, 160, 50}, [this] {
    inventory_rules::exchange(*game.profile, "tickets", 1);
    open();
  });
  town.stage.press(button);
  EXPECT_TRUE(town.settled());
  EXPECT_TRUE(shows("Harvest"));
  // 1000 less 1: the press ran twice, yet the exchange was paid for once.
  EXPECT_EQ(game.profile->state["coins"].whole(), 999);
}
