// A page that follows what happens elsewhere is built anew while it is open, but never under the player's hands.
#include <gtest/gtest.h>
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "game/look/glass_select.h"
#include "game/look/question.h"
#include "game/look/renewal.h"
#include "stage/stage.h"

namespace {

struct OpenPage : testing::Test {
  Stage stage;
  Game& game = stage.add<Game>();
  // How often build() ran, be it called by a test or by the renewal.
  int built = 0;

  void build() {
    built++;
    Panel& page = named("Page", game.open_modal("GUILD", 600, 900));
    named("Text", page.add<TextField>()).place({40, 100, 300, 40});
    game.button(page, "Ask", {40, 160, 200, 50}, [this] { ask_over(game, stage.get<Panel>("Page"), {.title = "Leave Guild"}, [] {}); });
    game.button(page, "Save", {40, 230, 200, 50}, {});
    GlassSelect& select = named("List", page.add<GlassSelect>(game));
    select.place({400, 100, 200, 44});
    for (const char* item : {"All", "Common"}) select.add_item(exact(item));
  }
  // Hands over the page that stands now and the way to build it anew; when that happens is left to
  // the renewal.
  void news() { renewal::when_free(stage.get("Page"), [this] { build(); }); }
  // Lifts the button where the pointer is, to end a press that a case has left held.
  void let_go() {
    InputEvent up;
    up.kind = InputEvent::RELEASE, up.button = PointerButton::LEFT, up.at = stage.tree().pointer();
    stage.send(up);
  }
};

}  // namespace

TEST_F(OpenPage, shows_news_at_once_but_not_under_the_players_hands) {
  // A case puts the player's hands on the page with begins and takes them off with ends. Words
  // left in a field hold the news back even when the focus is gone, until the field is empty.
  struct Case { const char* what; std::function<void()> begins, ends; };
  const Case CASES[] = {
      {"nothing", [] {}, [] {}},
      {"a text", [this] { stage.press("Text"), stage.type("Boss night is Fri"); }, [this] { stage.get<TextField>("Text").set_text(""), stage.get("Text").give_up_focus(); }},
      {"a text that is left", [this] { stage.press("Text"), stage.type("Boss"), stage.get("Text").give_up_focus(); }, [this] { stage.get<TextField>("Text").set_text(""); }},
      {"a question", [this] { stage.press("Ask"), stage.run(0.5); }, [this] { stage.press("QuestionNo"), stage.run(1); }},
      {"a list", [this] { stage.press("List"); }, [this] { stage.key(Key::ESCAPE); }},
      {"a button", [this] {
         // The press is sent without its release, so Save is still held down when the news comes;
         // let_go() ends it.
         InputEvent down;
         down.kind = InputEvent::PRESS, down.button = PointerButton::LEFT, down.at = stage.get("Save").on_screen().middle();
         stage.send(down);
       }, [this] { let_go(); }},
  };
  for (const Case& one : CASES) {
    build();
    stage.run(0.5);
    // The page opened by hand does not count, so from here on 1 means one renewal.
    built = 0;
    one.begins();
    news();
    stage.run(2);
    // The name is a plain pointer; the std::string makes this compare letters and not addresses.
    EXPECT_EQ(built, one.what == std::string("nothing") ? 1 : 0) << one.what;
    one.ends();
    stage.run(0.1);
    EXPECT_EQ(built, 1) << one.what;
  }
}

// build() makes 1. Two pieces of news wait for the text and become one page when it is left, which
// makes 2. The last news waits for a page that is then closed, so it stays at 2.
TEST_F(OpenPage, shows_the_newest_of_several_news_once_and_nothing_when_it_has_gone) {
  build();
  stage.press("Text");
  news();
  news();
  stage.get("Text").give_up_focus();
  stage.run(0.1);
  EXPECT_EQ(built, 2);
  stage.press("Text");
  news();
  game.close_modal();
  stage.run(0.5);
  EXPECT_EQ(built, 2);
}
