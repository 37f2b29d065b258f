// The mailbox without a server: whatever stands in the record, the page stays usable.
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/rules/first_letters.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/rules/state_rules.h"
#include "stage/stage.h"

TEST(Mail, broken_and_endless_mails_leave_the_page_usable) {
  Stage stage;
  Game& game = stage.add<Game>();
  std::string endless = "[b]";
  for (int i = 0; i < 3000; i++) endless += "soup ";
  const Value broken = dict_of("id", "broken", "title", 7, "body", list_of(1), "rewards", "none", "attachments", list_of(3, dict_of("kind", "comet"), dict_of("kind", "gear", "gear", 5)),
                               "market", 4, "created", 1e300, "expires", -5);
  const Value receipt = dict_of("id", "receipt", "title", "", "market", dict_of("kind", "eaten", "qty", -3, "item", "what"));
  const Value sound = dict_of("id", "sound", "title", "Hello", "body", "", "claimed", false, "rewards", dict_of("coins", 5));
  game.profile->state.set("mail", list_of(sound, 4, receipt, dict_of("id", "long", "title", endless, "sender", endless, "body", endless), broken));
  const int64_t before = game.profile->state["coins"].whole();
  places::open(game, "mail");
  stage.run(0.5);
  for (const char* id : {"long", "receipt", "broken", "sound"}) stage.press(std::string("MailRow_") + id);
  stage.press("MailClaim_sound");
  EXPECT_EQ(game.profile->state["coins"].whole(), before + 5);
  stage.run(3.5);
  stage.press("MailTab_Oldbox");
  EXPECT_TRUE(stage.has("MailRow_sound"));
}

TEST(Mail, read_with_one_profile_is_new_to_the_next) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("mail", list_of(dict_of("id", "news", "title", "Hello", "body", "", "claimed", false, "rewards", Value::dict())));
  auto look = [&] {
    places::open(game, "mail");
    stage.run(0.5);
    return stage.has("UnreadDot");
  };
  EXPECT_TRUE(look());
  stage.press("MailRow_news");
  EXPECT_FALSE(look());
  game.profile_slots->active = "test_2";
  EXPECT_TRUE(look());
}

TEST(Mail, a_letter_has_twelve_lines_and_waits_until_it_is_sent) {
  Stage stage;
  Game& game = stage.add<Game>();
  places::open(game, "mail");
  stage.run(0.5);
  stage.press("MailWrite");
  stage.press("MailBodyInput");
  stage.type("1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12\n");
  stage.press("MailCancel");
  stage.press("MailWrite");
  EXPECT_EQ(stage.get<TextField>("MailBodyInput").text(), "1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12");
  stage.press("MailSend");
  EXPECT_TRUE(stage.shows("Enter a UID or a player name"));
}

TEST(Mail, says_why_nothing_could_be_claimed) {
  Stage stage;
  Game& game = stage.add<Game>();
  auto gift = [](const char* id) { return dict_of("id", id, "title", "Gift", "body", "", "claimed", false, "rewards", dict_of("coins", 5)); };
  game.profile->state.set("mail", list_of(gift("gone"), gift("large")));
  places::open(game, "mail");
  stage.run(0.5);
  stage.press("MailRow_gone");
  game.profile->state.set("mail", 0, "claimed", true);  // on another device
  stage.press("MailClaim_gone");
  EXPECT_TRUE(stage.shows("This mail was claimed already, or its time is over."));
  stage.press("MailRow_large");
  game.profile->state.set("coins", state_rules::MOST);
  stage.press("MailClaim_large");
  EXPECT_TRUE(stage.shows("Not enough storage space"));
}

TEST(Mail, is_claimed_letter_after_letter_as_fast_as_one_presses) {
  Stage stage;
  Game& game = stage.add<Game>();
  Value mails = Value::list();
  for (const char* id : {"a", "b", "c", "d"}) mails.push(dict_of("id", id, "kind", "system", "title", "Harvest", "body", "", "rewards", dict_of("coins", 100), "attachments", Value::list(), "claimed", false));
  game.profile->state.set("mail", mails);
  game.profile->state.set("coins", 0);
  places::open(game, "mail");
  stage.run(0.5);
  for (const std::string id : {"a", "b", "c", "d"}) {
    for (const char* button : {"MailRow_", "MailClaim_"}) {
      stage.press(stage.get(button + id).on_screen().middle(), {.seconds = 0.09});
      stage.run(0.26);
    }
  }
  EXPECT_EQ(game.profile->state["coins"].whole(), 400);
}

TEST(Mail, one_that_finds_no_room_holds_back_no_other) {
  Stage stage;
  Game& game = stage.add<Game>();
  auto mail = [](const char* id, Value attachments) {
    return dict_of("id", id, "kind", "system", "title", "Harvest", "body", "", "rewards", dict_of("coins", 100), "attachments", attachments, "claimed", false);
  };
  game.profile->state.set("mail", list_of(mail("a", Value::list()), mail("b", list_of(dict_of("kind", "parcel of the future"))), mail("c", Value::list())));
  game.profile->state.set("coins", 0);
  places::open(game, "mail");
  stage.press("MailClaimAll");
  EXPECT_EQ(game.profile->state["coins"].whole(), 200);
  EXPECT_FALSE(stage.get<Label>("MailStatus").text->shown().empty());
  EXPECT_TRUE(stage.has("MailClaim_b"));
}

TEST(Mail, a_letter_of_the_camp_leads_to_what_it_speaks_of_and_is_done_then) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("pick_axes", 86);
  game.profile->state.push("claimed_runs", "first");
  ASSERT_TRUE(first_letters::deliver(*game.profile, game.content, game.data));
  places::open(game, "mail");
  stage.run(0.5);
  EXPECT_TRUE(stage.shows("Your pick axes"));
  stage.press("MailWay");
  stage.run(0.5);
  EXPECT_TRUE(stage.has("GemDraw10"));
  EXPECT_FALSE(places::waits(game, "mail"));
}
