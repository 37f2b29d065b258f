// A guild from its founding to its leader's leaving, by what players press.
#include <gtest/gtest.h>
#include <algorithm>
#include "base/clocks.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/online/please_wait.h"
#include "game/rules/combat_power.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"
#include "game/social/social_client.h"
#include "stage/town.h"

namespace {

Task renew(OnlineClient& client) { co_await client.renew(); }

struct GuildLife : testing::Test {
  Town town;
  Stage& stage = town.stage;
  GuildLife() { camp::open(town.game); }

  bool appears(const std::string& control) { return stage.wait_for([this, control] { return stage.has(control); }); }
  void press(const std::string& control) {
    ASSERT_TRUE(appears(control)) << control;
    stage.run(0.6);
    stage.press(control);
  }
  void press_on(const std::string& card, const char* button) {
    ASSERT_TRUE(appears(card)) << card;
    stage.run(0.6);
    stage.press(*stage.get(card).find<Button>(button));
  }
  Value guild() { return town.caller(town.player()).social("/status")["guild"]; }
  int64_t cash() { return outpost_shop::cash_total(town.server.service.record(town.player())); }
};

}  // namespace

TEST_F(GuildLife, is_founded_once_joined_and_left) {
  town.give([](Value& state) {                         // both purses are full
    state.set("diamonds", state_rules::MOST);
    state.set("cash_market", state_rules::MOST);
  });
  town.client->renew();
  ASSERT_TRUE(stage.wait_for([this] { return outpost_shop::cash_total(town.game.profile->state) == 2 * state_rules::MOST; }));
  const int64_t before = cash();
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildCreate"));
  stage.run(0.5);
  stage.press("GuildCreate");
  stage.run(0.5);
  stage.type("Sunny Foxes\uFE0F");                    // as it comes from a phone: with a sign that nobody sees
  stage.press("GuildIcon_fox");
  town.server.fault({.op = "/guild/create", .kind = Fault::LOSE_REPLY});
  stage.press("GuildFound");
  ASSERT_TRUE(appears("GuildJoinMode_approval")) << "the guild stands, although its answer was lost";
  EXPECT_EQ(cash(), before - 500);
  stage.run(0.5);
  stage.press("GuildJoinMode_approval");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("GuildJoinMode_approval") && stage.get("GuildJoinMode_approval").pointer == Pointer::IGNORE; })) << "it is the chosen one now";

  const Caller bea = town.caller();
  const Value guilds = bea.social("/guild/list")["guilds"];
  ASSERT_EQ(guilds.size(), 1u);
  ASSERT_FALSE(bea.social("/guild/join", dict_of("guild", guilds[0]["id"])).has("error"));
  places::open(town.game, "guild", dict_of("page", "guild_requests"));
  const Value waits = town.caller(town.player()).social("/status")["guild"]["requests"];
  ASSERT_EQ(waits.size(), 1u);
  const std::string accept = "GuildRequestAccept_" + waits[0]["id"].id();
  ASSERT_TRUE(appears(accept));
  EXPECT_TRUE(stage.shows("Lv.1  ·  Thailand  ·  UID " + bea.uid)) << "one sees who asks";
  stage.run(0.5);
  stage.press(accept);
  ASSERT_TRUE(stage.wait_for([&] { return bea.social("/status")["guild"]["members"].size() == 2 && stage.shows("No join requests right now."); }));

  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildLeave"));
  stage.run(0.5);
  stage.press("GuildLeave");
  stage.run(0.5);
  stage.press("QuestionYes");
  ASSERT_TRUE(appears("GuildCreate"));
  EXPECT_TRUE(stage.get<Button>("GuildCreate").disabled) << "six hours until the next one";
  EXPECT_EQ(bea.social("/status")["guild"]["my_role"].text(), "leader");
}

TEST_F(GuildLife, grows_by_what_is_pressed_and_counts_a_lost_answer_once) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  const std::string id = town.caller(town.player()).social("/guild/create", form)["guild"]["id"].id();
  const Caller bea = town.caller(), cat = town.caller();
  EXPECT_EQ(cash(), 0);
  for (const Caller& other : {bea, cat}) ASSERT_FALSE(other.social("/guild/join", dict_of("guild", id)).has("error"));

  town.give([](Value& state) { state.set("daily", "kills", 20'000); });
  places::open(town.game, "guild");
  town.server.fault({.op = "/guild/quest/claim", .kind = Fault::LOSE_REPLY});
  press("GuildQuestClaim_kills");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("GuildLeave") && !stage.has("GuildQuestClaim_kills"); })) << "nobody is told that it has failed";
  EXPECT_EQ(guild()["level_xp"].whole(), 200);

  places::open(town.game, "guild", dict_of("page", "guild_skills"));
  town.server.fault({.op = "/guild/talent/upgrade", .kind = Fault::LOSE_REPLY});
  press_on("GuildTalent_crit", "Upgrade");
  ASSERT_TRUE(stage.wait_for([this] { return guild()["talents"]["crit"].whole() == 1 && !town.client->busy(); }));
  press_on("GuildTalent_crit", "Select");
  ASSERT_TRUE(stage.wait_for([this] { return !town.game.stat_ledger.source("guild").empty(); })) << "every member's heroes have it at once";
  EXPECT_EQ(guild()["talents"]["crit"].whole(), 1);
  EXPECT_EQ(guild()["talent_points"].whole(), 4);

  places::open(town.game, "guild", dict_of("page", "guild_members"));
  press("GuildKick_" + cat.id);
  ASSERT_TRUE(stage.wait_for([this] { return guild()["members"].size() == 2; }));
  press("GuildLead_" + bea.id);
  ASSERT_TRUE(stage.wait_for([&] { return guild()["leader"].text() == bea.id; }));
  ASSERT_TRUE(stage.wait_for([&] { return stage.has("GuildMember_" + bea.id) && !stage.has("GuildKick_" + bea.id); })) << "the new leader decides from now on";
}

// The line breaks once under each press, before the wish has arrived or after it was granted: either way it is granted once, and
// nobody is told that it has failed.
TEST_F(GuildLife, has_what_was_pressed_wherever_the_line_has_broken) {
  for (const Fault::Kind kind : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::CUT, Fault::PAGE}) {
    SCOPED_TRACE(int(kind));
    auto broken = [&](const char* route) { town.server.fault({.op = route, .kind = kind, .status = 502}); };
    const Caller ann = town.caller();
    town.server.service.change(ann.id, [](Value& state) { state.set("diamonds", 500); });
    const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", std::string(32, char('0' + int(kind))));
    const std::string id = ann.social("/guild/create", form)["guild"]["id"].id();
    places::open(town.game, "guild", dict_of("page", "guild_list"));
    press("GuildRow_" + id);
    broken("/guild/join");
    press("GuildJoin_" + id);
    ASSERT_TRUE(appears("GuildLeave"));
    ann.social("/guild/promote", dict_of("player", town.player()));
    places::open(town.game, "guild");
    broken("/guild/settings");
    press("GuildJoinMode_closed");
    ASSERT_TRUE(stage.wait_for([this] { return guild()["join_mode"].text() == "closed" && !town.client->busy(); }));
    broken("/guild/notice");
    press("GuildNoticeEdit");
    stage.type("Soup at eight");
    press("GuildNoticeSave");
    ASSERT_TRUE(appears("GuildNoticeWords"));
    EXPECT_EQ(guild()["notice"].text(), "Soup at eight");
    places::open(town.game, "guild", dict_of("page", "guild_members"));
    broken("/guild/kick");
    press("GuildKick_" + ann.id);
    ASSERT_TRUE(stage.wait_for([&] { return stage.has("GuildMembers") && !stage.has("GuildMember_" + ann.id); }));
    places::open(town.game, "guild");
    broken("/guild/leave");
    press("GuildLeave");
    press("QuestionYes");
    ASSERT_TRUE(appears("GuildCreate"));
    EXPECT_TRUE(guild().is_none());
    clocks::advance(7 * 3600);
  }
}

TEST_F(GuildLife, says_that_nobody_answers_once_it_has_waited_for_one_answer) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  town.caller(town.player()).social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"));
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildJoinMode_closed"));
  town.client->patience = 0.3;
  town.server.fault({.path = "/social", .kind = Fault::SILENT, .times = 100});
  press("GuildJoinMode_closed");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Connection interrupted. Retry safely with the same request."); }));
  const auto& calls = town.server.wire.calls;
  EXPECT_EQ(std::count_if(calls.begin(), calls.end(), [](const auto& call) { return text::contains(call.body, "/guild/settings"); }), 1);
}

TEST_F(GuildLife, who_is_refused_sees_how_things_stand_now) {
  const Caller ann = town.caller();
  town.server.service.change(ann.id, [](Value& state) { state.set("diamonds", 500); });
  const std::string id = ann.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"].id();
  places::open(town.game, "guild", dict_of("page", "guild_list"));
  press("GuildSearch");
  stage.type("night");
  ann.social("/guild/settings", dict_of("join_mode", "closed"));
  press("GuildJoin_" + id);
  press("QuestionYes");                                // "Back"
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Not taking members"); }));
}

TEST_F(GuildLife, a_newer_notice_is_read_before_an_old_draft_takes_its_place) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Caller me = town.caller(town.player()), ann = town.caller();
  const std::string id = me.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"].id();
  ann.social("/guild/join", dict_of("guild", id));
  me.social("/guild/vice", dict_of("player", ann.id, "on", true));
  places::open(town.game, "guild");
  press("GuildNoticeEdit");
  stage.type("Soup at eight");
  press("ModalClose");
  ann.social("/guild/notice", dict_of("text", "The boss is open"));
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildNoticeWords"));
  EXPECT_TRUE(stage.shows("The boss is open"));
  press("GuildNoticeEdit");
  EXPECT_EQ(stage.get<TextArea>("GuildNoticeText").text(), "Soup at eight") << "what was written is still there";
  ann.social("/guild/notice", dict_of("text", "The boss has fallen"));
  ASSERT_TRUE(stage.wait_for([this] { return SocialClient::status(town.game)["guild"]["notice"].text() == "The boss has fallen"; }));
  press("GuildNoticeSave");
  stage.run(0.5);
  EXPECT_TRUE(stage.shows("The boss has fallen"));
  EXPECT_EQ(guild()["notice"].text(), "The boss has fallen");
  press("QuestionYes");
  ASSERT_TRUE(stage.wait_for([this] { return guild()["notice"].text() == "Soup at eight"; }));
}

TEST_F(GuildLife, who_is_taken_in_and_sent_away_sees_it_on_the_open_page) {
  const Caller ann = town.caller();
  town.server.service.change(ann.id, [](Value& state) { state.set("diamonds", 500); });
  const std::string id = ann.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"].id();
  ann.social("/guild/settings", dict_of("join_mode", "approval"));
  places::open(town.game, "guild");
  press("GuildJoin_" + id);
  const Value me = dict_of("player", town.player());
  ASSERT_TRUE(stage.wait_for([&] { return !ann.social("/status")["guild"]["requests"].empty(); }));
  ann.social("/guild/request/accept", me);
  ASSERT_TRUE(appears("GuildLeave"));
  EXPECT_FALSE(stage.has("GuildNoticeEdit"));
  ann.social("/guild/vice", dict_of("player", town.player(), "on", true));
  ASSERT_TRUE(appears("GuildNoticeEdit"));
  ann.social("/guild/kick", me);
  ASSERT_TRUE(appears("GuildCreate"));
}

TEST_F(GuildLife, a_leader_is_not_disturbed_by_who_asks_to_join) {
  const std::string words = "Boss night is Friday at eight.";
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Caller me = town.caller(town.player());
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  const std::string id = me.social("/guild/create", form)["guild"]["id"].id();
  me.social("/guild/settings", dict_of("join_mode", "approval"));
  places::open(town.game, "guild");
  press("GuildNoticeEdit");
  stage.type(words);
  const Caller ann = town.caller();
  ann.social("/guild/join", dict_of("guild", id));
  const auto heard = [this] { return !SocialClient::status(town.game)["guild"]["requests"].empty(); };
  ASSERT_TRUE(stage.wait_for(heard));
  stage.run(0.5);
  town.server.fault({.op = "/guild/notice", .kind = Fault::REFUSE});
  press("GuildNoticeSave");
  press("QuestionNo");
  stage.run(0.5);
  EXPECT_EQ(stage.get<TextArea>("GuildNoticeText").text(), words) << "a refusal costs none of them";
  town.server.fault({.op = "/guild/notice", .kind = Fault::LOSE_REQUEST});
  press("GuildNoticeSave");
  ASSERT_TRUE(stage.wait_for([&] { return guild()["notice"].text() == words; }));

  press("GuildLeave");
  ann.social("/guild/leave");
  me.social("/guild/request/reject", dict_of("player", ann.id));
  ASSERT_TRUE(stage.wait_for([&] { return !heard(); }));
  stage.run(0.5);
  EXPECT_TRUE(stage.has("GuildLeaveConfirm"));
  press("QuestionNo");
  ASSERT_TRUE(stage.wait_for([this] { return !stage.get("TabRequests").find<Control>("NotificationDot") || !stage.get("TabRequests").find<Control>("NotificationDot")->visible; })) << "then the page shows it";
}

TEST_F(GuildLife, a_notice_that_is_half_written_outlasts_what_else_is_pressed) {
  const std::string words = "Boss night is";
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  town.caller(town.player()).social("/guild/create", form);
  places::open(town.game, "guild");
  press("GuildNoticeEdit");
  stage.type(words);
  press("GuildJoinMode_approval");
  ASSERT_TRUE(stage.wait_for([this] { return guild()["join_mode"].text() == "approval" && !town.client->busy(); }));
  stage.run(0.5);
  ASSERT_TRUE(stage.has("GuildNoticeText"));
  EXPECT_EQ(stage.get<TextArea>("GuildNoticeText").text(), words);
  press("GuildNoticeSave");
  ASSERT_TRUE(appears("GuildNoticeWords"));
  EXPECT_EQ(guild()["notice"].text(), words);
  press("TabMembers");
  press("TabGuild info");
  EXPECT_TRUE(appears("GuildNoticeWords"));
}

TEST_F(GuildLife, everybody_sees_one_face_and_one_power_of_a_player) {
  town.give([](Value& state) {
    state.set("diamonds", 500);
    state.set("owned_heroes", list_of("jane", "saki"));
    state.set("cards", "jane", "ur", 1);               // the strongest of the two,
    state.set("active_hero_id", "saki");               // and the one who fights
  });
  const Caller me = town.caller(town.player()), ann = town.caller();
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  const std::string id = me.social("/guild/create", form)["guild"]["id"].id();
  ann.social("/guild/join", dict_of("guild", id));
  auto as_member = [&]() -> Value {
    for (const Value& one : ann.social("/status")["guild"]["members"].items()) if (one["id"].id() == me.id) return one;
    return {};
  };
  const int64_t alone = as_member()["power"].whole();
  me.social("/guild/talent/upgrade", dict_of("skill", "max_hp", "request_id", "1"));
  me.social("/guild/talent/select", dict_of("skill", "max_hp"));
  const Value seen = as_member(), card = ann.get("/chat/player", "uid=" + me.uid);
  EXPECT_GT(seen["power"].whole(), alone) << "a guild makes its members stronger";
  EXPECT_EQ(seen["power"].whole(), card["cp"].whole());
  EXPECT_EQ(seen["hero"].text(), "jane");
  EXPECT_EQ(card["hero"].text(), "jane");
  Task renewed = renew(*town.client);
  ASSERT_TRUE(stage.wait_for([&] { return renewed.done(); }));
  EXPECT_EQ(combat_power::best(*town.game.profile, town.game.content, town.game.data), card["cp"].whole()) << "and so do they themselves";
}

TEST_F(GuildLife, who_presses_again_in_haste_has_pressed_once) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Value form = dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef");
  const std::string id = town.caller(town.player()).social("/guild/create", form)["guild"]["id"].id();
  std::vector<Caller> others;
  for (int i = 0; i < 4; i++) {
    others.push_back(town.caller());
    others.back().social("/guild/join", dict_of("guild", id));
  }
  places::open(town.game, "guild", dict_of("page", "guild_members"));
  const std::string kick = "GuildKick_" + others[0].id;
  ASSERT_TRUE(appears(kick));
  stage.run(0.6);
  const Vec2 at = stage.get(kick).on_screen().middle();
  stage.press(at);
  ASSERT_TRUE(stage.wait_for([&] { return stage.has("GuildMembers") && !stage.has(kick); }));
  stage.press(at, {.twice = true});                    // by now somebody else sits there
  stage.run(1);
  EXPECT_EQ(guild()["members"].size(), 4u);
}

// A second and a half for each answer. Nobody waits for it, and each press does what it was made for.
TEST_F(GuildLife, on_a_slow_line_each_press_counts_and_the_way_out_is_free) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Caller me = town.caller(town.player());
  const std::string id = me.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"].id();
  me.social("/guild/settings", dict_of("join_mode", "approval"));
  std::vector<Caller> others;
  for (int i = 0; i < 3; i++) {
    others.push_back(town.caller());
    others.back().social("/guild/join", dict_of("guild", id));
  }
  auto answers_after = [this](double seconds) {
    town.server.heal();
    town.server.fault({.path = "/social", .kind = Fault::SLOW, .times = 1000, .seconds = seconds});
  };
  auto asked = [this](const char* route) {
    const auto& calls = town.server.wire.calls;
    return std::count_if(calls.begin(), calls.end(), [route](const auto& call) { return text::contains(call.body, route); });
  };

  places::open(town.game, "guild", dict_of("page", "guild_requests"));
  ASSERT_TRUE(appears("GuildRequestAccept_" + others[2].id));
  stage.run(0.6);
  answers_after(1.5);
  for (const Caller& other : others)
    for (int hasty = 0; hasty < 2; hasty++) stage.press("GuildRequestAccept_" + other.id);
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("No join requests right now."); }));
  EXPECT_EQ(guild()["members"].size(), 4u);
  EXPECT_EQ(asked("/guild/request/accept"), 3) << "pressed again it is the same wish";

  answers_after(0);
  places::open(town.game, "guild", dict_of("page", "guild_skills"));
  ASSERT_TRUE(appears("GuildTalent_crit"));
  stage.run(0.6);
  answers_after(0.4);
  const Vec2 upgrade = stage.get("GuildTalent_crit").find<Button>("Upgrade")->on_screen().middle();
  for (int i = 0; i < 7; i++) stage.press(upgrade);    // there are five points
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Talent points: 0"); }));
  EXPECT_EQ(guild()["talents"]["crit"].whole(), 5);
  EXPECT_FALSE(stage.shows("REQUEST NOT COMPLETED"));

  answers_after(0);
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildJoinMode_closed"));
  stage.run(0.6);
  answers_after(1);
  for (const char* mode : {"closed", "open", "closed"}) stage.press(std::string("GuildJoinMode_") + mode);
  stage.run(4);
  EXPECT_EQ(guild()["join_mode"].text(), "closed") << "the last word counts";

  for (const char* way : {"ModalClose", "Escape"}) {
    answers_after(0);
    places::open(town.game, "guild");
    ASSERT_TRUE(appears("GuildJoinMode_closed"));
    stage.run(0.6);
    const std::string mode = guild()["join_mode"].text() == "closed" ? "open" : "closed";
    answers_after(1.5);
    stage.press("GuildJoinMode_" + mode);
    stage.run(0.5);                                    // a ring turns by now
    if (way == std::string("Escape")) stage.key(Key::ESCAPE);
    else stage.press(way);
    EXPECT_FALSE(town.game.modal) << way;
    EXPECT_FALSE(stage.has(PleaseWait::NAME));
    stage.run(3);
    EXPECT_FALSE(town.game.modal) << "nobody is called back";
    EXPECT_EQ(guild()["join_mode"].text(), mode);
  }
}

TEST_F(GuildLife, who_has_gone_on_still_reads_what_was_refused_and_stays_there) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Caller me = town.caller(town.player()), bea = town.caller();
  const std::string id = me.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"))["guild"]["id"].id();
  bea.social("/guild/join", dict_of("guild", id));
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildJoinMode_closed"));
  stage.run(0.6);
  me.social("/guild/promote", dict_of("player", bea.id));  // on another device
  town.server.fault({.op = "/guild/settings", .kind = Fault::SLOW, .seconds = 1.5});
  stage.press("GuildJoinMode_closed");
  stage.press("ModalClose");
  places::open(town.game, "menu");
  stage.run(0.5);
  stage.press("MenuQuit");
  stage.run(4);
  EXPECT_TRUE(stage.has("QuitGameDialog")) << "no question is taken away";
  stage.press("CancelQuit");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("REQUEST NOT COMPLETED"); }));
  stage.run(0.6);
  stage.press("QuestionYes");
  stage.run(0.5);
  EXPECT_TRUE(stage.has("MenuQuit"));
}

TEST_F(GuildLife, no_answer_takes_away_a_question_or_the_pen) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  town.caller(town.player()).social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"));
  places::open(town.game, "guild");
  for (const char* then : {"GuildLeave", "GuildNoticeEdit"}) {
    const std::string mode = then == std::string("GuildLeave") ? "closed" : "open";
    ASSERT_TRUE(appears("GuildJoinMode_" + mode));
    stage.run(0.6);
    town.server.fault({.op = "/guild/settings", .kind = Fault::SLOW, .seconds = 1});
    stage.press("GuildJoinMode_" + mode);
    stage.press(then);
    stage.run(0.5);
    if (then == std::string("GuildNoticeEdit")) stage.type("Soup");
    ASSERT_TRUE(stage.wait_for([&] { return guild()["join_mode"].text() == mode; }));
    stage.run(2);
    if (then == std::string("GuildNoticeEdit")) {
      stage.type(" at eight");
      EXPECT_EQ(stage.get<TextArea>("GuildNoticeText").text(), "Soup at eight");
    } else {
      stage.press("QuestionNo");
    }
  }
}

TEST_F(GuildLife, an_upgrade_that_is_held_goes_on) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  town.caller(town.player()).social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"));
  places::open(town.game, "guild", dict_of("page", "guild_skills"));
  ASSERT_TRUE(appears("GuildTalent_crit"));
  stage.run(0.6);
  InputEvent hand{.kind = InputEvent::PRESS, .at = stage.get("GuildTalent_crit").find<Button>("Upgrade")->on_screen().middle(), .button = PointerButton::LEFT};
  stage.send(hand);
  EXPECT_TRUE(stage.wait_for([this] { return guild()["talent_points"].whole() == 0; }));
  hand.kind = InputEvent::RELEASE;
  stage.send(hand);
  stage.run(0.5);
  EXPECT_EQ(guild()["talents"]["crit"].whole(), 5);
}
