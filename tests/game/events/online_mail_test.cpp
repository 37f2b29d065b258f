// Mail between players, the game and its server: nothing arrives twice, and nobody sees another's.
#include <gtest/gtest.h>
#include "engine/controls/field.h"
#include "engine/controls/scroll.h"
#include "game/hub/places.h"
#include "server/accounts.h"
#include "server/records.h"
#include "stage/scripted_page.h"
#include "stage/town.h"

namespace {

Value gift(const char* id, const char* subject) {
  return dict_of("id", id, "kind", "system", "title", subject, "body", "", "rewards", dict_of("coins", 500), "attachments", Value::list(), "claimed", false, "read", false);
}

struct Post : Town {
  void deliver(const std::string& to, const Value& mail) { records::deliver(server.service, to, mail); }
  Value mails(const std::string& of) { return server.service.record(of)["mail"]; }
  bool comes(const char* name) { return stage.wait_for([&] { return stage.has(name); }); }
  void press(const char* name) {
    stage.press(name);
    ASSERT_TRUE(settled());
    stage.run(0.1);
  }
  void write(const char* field, const std::string& words) {
    stage.press(field);
    stage.type(words);
  }
};

}  // namespace

TEST(OnlineMail, is_claimed_once_however_often_it_is_pressed_and_though_the_answer_was_lost) {
  Post post;
  post.deliver(post.player(), gift("a", "For the harvest"));
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailClaim_a"));
  const int64_t before = post.server.service.record(post.player())["coins"].whole();
  post.server.fault({.path = "/transaction", .op = "mail_rules.claim", .kind = Fault::LOSE_REPLY});
  Button& claim = post.stage.get<Button>("MailClaim_a");
  claim.press();
  claim.press();
  ASSERT_TRUE(post.settled());
  post.press("Retry");
  post.stage.run(3.5);
  EXPECT_EQ(post.server.service.record(post.player())["coins"].whole(), before + 500);
  EXPECT_EQ(post.game.profile->state["coins"].whole(), before + 500);
  EXPECT_TRUE(post.stage.wait_for([&] { return !post.stage.has("MailRow_a"); })) << "it lies in the old box";
  post.press("MailTab_Oldbox");
  EXPECT_TRUE(post.stage.get<Button>("MailClaim_a").disabled);
}

TEST(OnlineMail, of_a_whole_summer_is_taken_with_one_press) {
  Post post;
  constexpr int MAILS = 90;
  for (int i = 0; i < MAILS; i++) post.deliver(post.player(), gift(("mail" + std::to_string(i)).c_str(), "For the harvest"));
  const int64_t before = post.server.service.record(post.player())["coins"].whole();
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailClaimAll"));
  post.stage.press("MailClaimAll");
  ASSERT_TRUE(post.stage.wait_for([&] { return post.client->transactions().at_rest(); }));
  EXPECT_EQ(post.server.service.record(post.player())["coins"].whole(), before + 500 * MAILS);
  EXPECT_EQ(post.game.profile->state["coins"].whole(), before + 500 * MAILS);
  EXPECT_TRUE(post.stage.shows("×45,000")) << "what they brought is told at once";
  EXPECT_FALSE(post.stage.has("MailClaimAll"));
}

TEST(OnlineMail, is_claimed_by_key_also_when_its_list_has_come_meanwhile) {
  Post post;
  post.deliver(post.player(), gift("a", "For the harvest"));
  const int64_t before = post.server.service.record(post.player())["coins"].whole();
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailClaim_a"));
  post.deliver(post.player(), gift("b", "And for the feast"));
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailRow_b"));
  post.stage.run(0.5);
  post.stage.key(Key::ENTER);
  ASSERT_TRUE(post.settled());
  EXPECT_EQ(post.server.service.record(post.player())["coins"].whole(), before + 500);
}

TEST(OnlineMail, that_somebody_has_sent_is_there_when_the_box_is_opened) {
  Post post;
  const Caller bea = post.caller();
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailWrite"));
  post.stage.run(0.5);
  post.stage.press("MailWrite");
  post.stage.type("Ada");                              // without a press on the field
  EXPECT_EQ(post.stage.get<TextField>("MailTo").text(), "Ada");
  post.stage.press("MailCancel");
  EXPECT_FALSE(bea.post("/mail/send", dict_of("to", post.caller(post.player()).uid, "subject", "Soup?", "body", "Come!")).has("error"));
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailTab_General"));
  post.press("MailTab_General");
  EXPECT_TRUE(post.stage.wait_for([&] { return post.stage.shows("Soup?"); }));
}

TEST(OnlineMail, whose_list_comes_late_leaves_a_reader_where_they_are) {
  Post post;
  Value letter = gift("long", "All the news");
  std::string news;
  for (int i = 0; i < 40; i++) news += "Page " + std::to_string(i) + "\n";
  letter.set("body", news);
  post.deliver(post.player(), letter);
  places::open(post.game, "mail");
  ASSERT_TRUE(post.comes("MailRow_long"));
  post.deliver(post.player(), gift("next", "One more"));
  post.server.fault({.path = "/mail/list", .kind = Fault::SLOW, .seconds = 1});
  places::open(post.game, "mail");
  post.stage.run(0.3);
  post.stage.press("MailRow_long");
  post.stage.get<Scroll>("MailBody").set_offset({0, 150});
  ASSERT_FALSE(post.stage.has("MailRow_next"));
  ASSERT_TRUE(post.comes("MailRow_next"));
  EXPECT_EQ(post.stage.get<Scroll>("MailBody").offset().y, 150);
}

TEST(OnlineMail, of_one_player_is_never_shown_to_the_next) {
  Post post;
  const std::string bea = post.add_player();
  post.deliver(post.player(), gift("news", "For Ada"));
  post.deliver(bea, gift("news", "For Bea"));
  places::open(post.game, "mail");
  ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("For Ada"); }));
  post.press("MailRow_news");
  EXPECT_FALSE(post.stage.has("UnreadDot"));
  post.sign_in(bea);
  places::open(post.game, "mail");
  EXPECT_FALSE(post.stage.shows("For Ada"));
  ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("For Bea"); }));
  EXPECT_TRUE(post.stage.has("UnreadDot")) << "only Ada has read hers";
}

TEST(OnlineMail, a_letter_whose_answer_was_lost_is_kept_and_arrives_once) {
  Post post;
  const std::string bea = post.add_player();
  places::open(post.game, "mail");
  post.stage.run(0.5);
  post.press("MailWrite");
  post.write("MailTo", "nobody here");
  post.write("MailSubjectInput", "Hello");
  post.write("MailBodyInput", "Soup?");
  post.press("MailSend");
  ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("Player not found"); }));
  auto& to = post.stage.get<TextField>("MailTo");
  to.take_focus();
  to.select_all();
  post.stage.type(accounts::of(post.server.service, bea)["uid"].text());
  for (const Fault::Kind lost : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY}) {
    post.server.fault({.path = "/mail/send", .kind = lost});
    post.press("MailSend");
    ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.get<Label>("MailSendNote").text->shown().starts_with("Connection interrupted"); })) << lost;
  }
  post.press("MailSend");
  ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("Mail sent."); }));
  ASSERT_EQ(post.mails(bea).size(), 1u);
  EXPECT_EQ(post.mails(bea)[0]["body"].text(), "Soup?");
}

TEST(OnlineMail, what_is_written_while_a_letter_is_on_its_way_stays) {
  Post post;
  const std::string bea = post.add_player();
  places::open(post.game, "mail");
  post.stage.run(0.5);
  post.press("MailWrite");
  post.write("MailTo", accounts::of(post.server.service, bea)["uid"].text());
  post.write("MailSubjectInput", "Hello");
  post.write("MailBodyInput", "Soup?");
  post.server.fault({.path = "/mail/send", .kind = Fault::SLOW, .seconds = 2});
  post.press("MailSend");
  post.write("MailBodyInput", " And bread?");
  ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("Mail sent."); }));
  ASSERT_TRUE(post.stage.has("MailBodyInput"));
  EXPECT_EQ(post.stage.get<TextArea>("MailBodyInput").text(), "Soup? And bread?");
  EXPECT_EQ(post.mails(bea)[0]["body"].text(), "Soup?");
}

TEST(OnlineMail, a_letter_that_was_not_sent_is_not_read_by_the_next_player) {
  Post post;
  const std::string bea = post.add_player();
  auto letter = [&post] {
    places::open(post.game, "mail");
    post.stage.run(0.5);
    if (!post.stage.has("MailBodyInput")) post.press("MailWrite");
    return post.stage.get<TextArea>("MailBodyInput").text();
  };
  letter();
  post.write("MailBodyInput", "Dear diary");
  EXPECT_EQ(letter(), "Dear diary");
  post.sign_in(bea);
  places::open(post.game, "mail");
  post.stage.run(0.5);
  EXPECT_FALSE(post.stage.has("MailBodyInput")) << "she finds her mails, not the writer that Ada left open";
  EXPECT_EQ(letter(), "");
}

TEST(OnlineMail, a_gift_code_brings_one_mail_though_the_line_broke) {
  for (const Fault::Kind lost : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY}) {
    SCOPED_TRACE(lost);
    Post post;
    places::open(post.game, "gift_code");
    post.stage.run(0.3);
    post.stage.type("trelvo");
    post.server.fault({.path = "/code/redeem", .kind = lost});
    post.press("RedeemCodeGo");
    ASSERT_TRUE(post.comes("RedeemCodeResult"));
    post.press("RedeemCodeGo");
    ASSERT_TRUE(post.stage.wait_for([&] { return post.stage.shows("Rewards sent to your mailbox"); }));
    EXPECT_EQ(post.mails(post.player()).size(), 1u);
    EXPECT_TRUE(post.stage.shows("Rewards in your mail"));
    post.press("RedeemCodeMail");
    EXPECT_FALSE(post.stage.has("RedeemCodeCard"));
    EXPECT_TRUE(post.comes("MailClaim_code_TRELVO"));
  }
}

TEST(OnlineMail, a_gift_code_is_pasted_once_the_browser_hands_it_over) {
  Post post;
  ScriptedPage& page = ScriptedPage::open();
  for (const char* copied : {"", " trelvo 7\n"}) {        // the player had refused at first
    places::open(post.game, "gift_code");
    post.stage.run(0.3);
    post.stage.press("RedeemCodePaste");
    ASSERT_TRUE(page.ran("TrelvoWindow.paste()"));
    page.call("TrelvoWindow", "pasted", list_of(copied));
    EXPECT_EQ(post.stage.get<TextField>("RedeemCodeInput").text(), *copied ? "TRELVO7" : "");
  }
}

TEST(OnlineMail, a_ticket_that_is_closing_takes_no_code_any_more) {
  Post post;
  places::open(post.game, "gift_code");
  post.stage.run(0.3);
  post.stage.type("trelvo");
  const Vec2 redeem = post.stage.get<Button>("RedeemCodeGo").on_screen().middle();
  post.stage.press("RedeemCodeX");
  post.stage.press(redeem);
  post.stage.key(Key::ENTER);
  post.stage.run(1);
  EXPECT_EQ(post.mails(post.player()).size(), 0u);
}
