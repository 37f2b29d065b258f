// The chat while the wall is defended, and things that are linked in it.
#include <gtest/gtest.h>
#include "engine/controls/field.h"
#include "stage/evening.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/social/chat.h"

namespace {

// It goes in through chat::take as a list with one message, the way a batch of messages would. The
// caller picks the id so that two whispers in one test stay two messages.
void whisper(Game& game, int id) { chat::take(game, dict_of("messages", list_of(dict_of("id", id, "channel", "Whisper", "who", "Ann", "text", "psst")))); }
bool dot(Game& game) { return game.find<Item>("WhisperDot")->visible; }

}  // namespace

TEST(RunChat, enter_opens_it_sends_and_closes_it_while_the_fight_goes_on) {
  Evening evening;
  Stage& stage = evening.stage;
  evening.deploy();
  stage.key(Key::ENTER);
  ASSERT_TRUE(stage.has("RunChatBox"));
  // The three keys are pressed first and typed afterwards. The line that is sent must be exactly
  // "qf1", so the presses alone may add nothing to the draft.
  for (Key key : {Key::Q, Key::F, Key::DIGIT_1}) stage.key(key);
  stage.type("qf1");
  stage.key(Key::ENTER);
  ASSERT_EQ(chat::room().lines.size(), 1u);
  EXPECT_EQ(chat::room().lines[0].text, "qf1");
  EXPECT_TRUE(stage.has("RunChatBox")) << "there may be more to say";
  stage.key(Key::ENTER);
  EXPECT_FALSE(stage.has("RunChatBox"));
  EXPECT_FALSE(chat::room().expanded) << "the camp's chat stays as it was";
  stage.key(Key::ENTER);
  stage.key(Key::ESCAPE);
  EXPECT_FALSE(stage.has("RunChatBox"));
  EXPECT_FALSE(evening.game.modal);
  EXPECT_TRUE(battle::on(evening.game));
}

TEST(RunChat, enter_opens_it_before_the_wall_is_taken_too) {
  Evening evening;
  evening.game.close_modal();
  evening.stage.run(0.1);
  evening.stage.key(Key::ENTER);
  EXPECT_TRUE(evening.stage.has("RunChatBox"));
  EXPECT_FALSE(evening.game.modal);
}

TEST(RunChat, a_whisper_lights_its_dot_until_it_was_seen) {
  Evening evening;
  Stage& stage = evening.stage;
  whisper(evening.game, 1);
  evening.deploy();
  whisper(evening.game, 2);
  // The player's own line is now the newest one in the channel, and it must not put out the dot
  // that the earlier whispers lit.
  chat::post("Whisper", "Me", "my own");
  stage.run(0.1);
  EXPECT_TRUE(dot(evening.game));
  // The dot has to be lit again on a newly built button, so what was seen can't be kept in the
  // item alone.
  locale::set("th");                                   // all is built anew
  stage.run(0.1);
  EXPECT_TRUE(dot(evening.game));
  locale::set("en");
  stage.run(0.1);
  stage.press("RunChatButton");
  EXPECT_EQ(chat::room().channel, "Whisper");
  EXPECT_FALSE(dot(evening.game));
  // Folding the chat and running on shows that the dot stays dark after the whispers were seen,
  // not just while they are open.
  stage.press("ChatFold");
  stage.run(0.1);
  EXPECT_FALSE(dot(evening.game));
}

TEST(RunChat, stands_in_the_way_of_no_choice) {
  Evening evening;
  Stage& stage = evening.stage;
  evening.deploy();
  stage.key(Key::ENTER);
  stage.type("wait");
  evening.game.gains.economy.held[size_t(Currency::WOOD)] = 1000;
  stage.run(1);
  stage.press("ChooseCardWithWood");
  stage.run(1);
  // An offer is an index into the table of cards, and the card's id makes up the name of its
  // button.
  const size_t card = evening.game.gains.cards.offers.at(1);
  stage.press("CardOffer_" + field_card_data::all().cards[card].id);
  EXPECT_EQ(evening.game.gains.cards.slots.size(), 1u);
  stage.run(1);
  stage.press("ChatInput");
  stage.type(" for me");
  EXPECT_EQ(chat::room().draft, "wait for me") << "and it goes on";
}

TEST(ChatLink, shift_and_a_press_name_a_thing_in_the_chat) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("item_inventory", dict_of("mithril", 3));
  game.profile->state.set("gear", dict_of("g1", dict_of("slot", "hat", "tier", "ur", "level", 4)));
  camp::open(game);
  places::open(game, "items", dict_of("tab", "things"));
  stage.run(0.5);
  const Control* page = game.modal;
  stage.press("InventoryItem_mithril", {.shift = true});
  EXPECT_EQ(chat::room().draft, "[Mithril] ");
  EXPECT_EQ(game.modal, page) << "it opens nothing";
  EXPECT_TRUE(stage.shows("Linked to chat"));
  // The link "[Mithril] " has 10 characters and would make 85 of the 75. It is refused whole: the
  // draft keeps its 75 and gets no piece of a name.
  chat::room().draft = std::string(75, 'x');
  stage.press("InventoryItem_mithril", {.shift = true});
  EXPECT_EQ(chat::room().draft, std::string(75, 'x')) << "there is no room for it";
}

TEST(ChatLink, tells_what_a_thing_is_in_whichever_language_it_was_named) {
  Stage stage;
  Game& game = stage.add<Game>();
  chat::room().expanded = true;
  camp::open(game);
  struct Case { const char *named, *shown; };
  // A Thai name is told in English, and a "+4" is dropped before the thing is looked up. Words
  // that name nothing, or a rank that doesn't exist, give no tip at all.
  for (const Case& one : {Case{"Mithril", "Mithril"}, {"มิธริล", "Mithril"}, {"Jane · SSR", "Jane · SSR"}, {"Field Cap +4", "Field Cap"}, {"Camp Bread", "Camp Bread"}, {"b", ""}, {"Jane · best", ""}}) {
    // With the old lines gone, the line just posted is the one in Row0.
    chat::room().lines.clear();
    chat::post("All", "Ann", "[" + std::string(one.named) + "]");
    stage.run(0.1);
    const RichLabel& line = *stage.get("Row0").find_kind<RichLabel>();
    std::string told;
    // The tip depends on the place within the line, so the whole width is searched in steps of 4.
    // If no place has a tip, told stays empty, which is what the last two cases expect.
    for (float x = 0; x < line.size.x; x += 4) if (const std::string tip = line.tip_text({x, 10}); !tip.empty()) told = tip;
    EXPECT_EQ(told, one.shown) << one.named;
  }
}
