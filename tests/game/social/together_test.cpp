// Four players spend an evening together: one sits at the game, three ask the server by themselves.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "engine/controls/field.h"
#include "game/fight/fight.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/run/journey.h"
#include "game/social/chat.h"
#include "game/social/social_client.h"
#include "server/live.h"
#include "stage/town.h"

namespace {

struct Together : testing::Test {
  Town town;
  Stage& stage = town.stage;
  Game& game = town.game;
  const Caller me = town.caller(town.player()), ann = town.caller(), bea = town.caller(), cat = town.caller();

  Together() {
    clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00")));  // a Monday evening: the world boss has come
    town.give([](Value& state) { state.set("diamonds", 900); });
    town.client->renew();
    town.client->address.found = true;
    SocialClient::of(game);
    camp::open(game);
    stage.run(0.1);
  }

  bool comes(const std::function<bool()>& about) { return stage.wait_for(about); }
  void go(const char* place, const std::string& awaited, const Value& with = {}) {
    places::open(game, place, with);
    ASSERT_TRUE(comes([&] { return stage.has(awaited); })) << awaited;
    stage.run(0.5);                                    // the page has come in
  }
  void press(const std::string& what, const std::function<bool()>& then) {
    stage.press(what);
    ASSERT_TRUE(comes(then)) << what;
    stage.run(0.5);
  }
  void write(const std::string& words) {
    if (stage.has("ChatPreview")) stage.press("ChatPreview");
    stage.press("ChatInput");
    stage.type(words);
    stage.key(Key::ENTER);
  }
  int said(const std::string& words) {
    int count = 0;
    for (const chat::Line& line : chat::room().lines) count += line.text == words;
    return count;
  }
  Value guild(const Caller& who) { return who.social("/status")["guild"]; }
  std::string role(const Caller& who) { return guild(who)["my_role"].text("none"); }

  // ---- the evening ----

  void they_find_each_other() {
    ann.post("/chat/friend/add", dict_of("uid", ann.get("/chat/search", "name=" + me.name)["players"][0]["uid"]));
    go("friends", "chat_friend_accept_" + ann.uid);
    press("chat_friend_accept_" + ann.uid, [this] { return stage.has("Remove_" + ann.uid); });
    stage.press("FriendsQuery");
    stage.type(bea.name);
    stage.key(Key::ENTER);
    ASSERT_TRUE(comes([this] { return stage.has("chat_friend_add_" + bea.uid); }));
    press("chat_friend_add_" + bea.uid, [this] { return stage.has("chat_friend_remove_" + bea.uid); });
    bea.post("/chat/friend/accept", dict_of("uid", me.uid));
    EXPECT_EQ(me.get("/chat/friends")["friends"].size(), 2u);
    game.close_modal();
  }

  void they_talk() {
    write("who is up for the boss?");
    ASSERT_TRUE(comes([this] { return cat.read() == "who is up for the boss?|"; }));
    cat.say("me!");
    ann.say("only for you", "Whisper", me.name);
    ASSERT_TRUE(comes([this] { return said("me!") && said("only for you"); }));
    EXPECT_EQ(bea.read(), "who is up for the boss?|me!|");
  }

  void they_found_a_guild() {
    go("guild", "GuildCreate");
    stage.press("GuildCreate");
    stage.run(0.5);
    stage.press("GuildNameInput");
    stage.type("Sunny Foxes");
    press("GuildFound", [this] { return stage.has("GuildJoinMode_approval"); });
    const Value id = dict_of("guild", guild(me)["id"]);
    EXPECT_FALSE(ann.social("/guild/join", id).has("error"));
    press("GuildJoinMode_approval", [this] { return guild(me)["join_mode"].text() == "approval"; });
    bea.social("/guild/join", id);
    EXPECT_EQ(role(ann) + role(bea), "membernone");
  }

  void roles_are_given() {
    const Value wanted = dict_of("player", bea.id);
    EXPECT_TRUE(ann.social("/guild/request/accept", wanted).has("error")) << "no right yet";
    go("guild", "GuildVice_" + ann.id, dict_of("page", "guild_members"));
    press("GuildVice_" + ann.id, [this] { return role(ann) == "vice"; });
    EXPECT_FALSE(ann.social("/guild/request/accept", wanted).has("error"));
    EXPECT_TRUE(bea.social("/guild/kick", dict_of("player", ann.id)).has("error"));
    EXPECT_GT(guild(bea)["members"][0]["power"].whole(), 0);
    press("GuildMember_" + ann.id, [this] { return stage.has("PlayerCardName"); });
    EXPECT_EQ(stage.get<Label>("PlayerCardName").text->shown(), ann.name);
    stage.press("PlayerCardClose");
    game.close_modal();
    bea.say("soup for the guild", "Guild");
    ASSERT_TRUE(comes([this] { return said("soup for the guild"); }));
    EXPECT_EQ(cat.read().find("soup"), std::string::npos) << "it is not theirs";
    EXPECT_TRUE(cat.say("let me in", "Guild").has("error"));
  }

  void they_play_for_it() {
    for (const Caller* one : {&ann, &bea}) {
      town.server.service.change(one->id, [](Value& state) { state.set("tickets", 100); });
      ASSERT_EQ(one->transact("player_profile.draw_cards", list_of(6))["result"].size(), 6u);
      one->social("/status");
    }
    go("guild", "GuildQuest_draws", dict_of("page", "guild_quests"));
    auto claim = [this] { return stage.has("GuildQuest_draws") ? stage.get("GuildQuest_draws").find<Button>("Claim") : nullptr; };
    stage.press(*claim());
    ASSERT_TRUE(comes([&] { return claim() && claim()->disabled; }));
    EXPECT_EQ(guild(bea)["level_xp"].whole(), 40);
    EXPECT_FALSE(cat.social("/guild/quest/claim", dict_of("quest", "draws")).empty());
    EXPECT_EQ(guild(bea)["level_xp"].whole(), 40) << "once for all";
  }

  // The chat says that the world boss is there, and goes on during the fight.
  void they_fight() {
    town.server.service.change(ann.id, [](Value& state) { state.set("active_hero_id", "jane"); });
    const Value run = ann.social("/raid/start", dict_of("kind", "world", "hero", "jane"))["run_id"];
    EXPECT_FALSE(ann.social("/raid/finish", dict_of("run_id", run, "damage", 5e6, "elapsed", 60.0, "defeated", false)).has("error"));
    game.close_modal();
    ASSERT_TRUE(comes([this] { return stage.shows("World Boss is open · 3 tries left"); }));
    press("ChatPin", [this] { return stage.has("WorldBossChallenge"); });
    press("WorldBossChallenge", [this] { return stage.has("Next"); });
    press("Next", [this] { return stage.has("ConfirmLoadoutDeploy"); });
    stage.press("ConfirmLoadoutDeploy");
    ASSERT_TRUE(comes([this] { return game.fight.raid.on() && !game.stage_loading; }));
    stage.run(raid::INTRO_SECONDS + 1);
    bea.say("go go go", "Whisper", me.name);
    ASSERT_TRUE(comes([this] { return game.find<Item>("WhisperDot")->visible; }));
    stage.key(Key::ENTER);
    stage.press("ChatTabAll");
    stage.press("ChatInput");
    stage.type("it is huge");
    stage.key(Key::ENTER);
    ASSERT_TRUE(comes([this] { return cat.read().ends_with("it is huge|"); }));
    stage.key(Key::ESCAPE);
    EXPECT_FALSE(game.modal) << "the fight goes on";
    stage.run(raid::SECONDS);
    ASSERT_TRUE(comes([this] { return stage.shows("Score saved"); }));
    const Value status = bea.social("/status");
    EXPECT_GT(status["world_damage"].real(), 5e6);
    EXPECT_EQ(status["world_players"].whole(), 2);
    journey::show_base(game);
  }

  void one_leaves() {
    go("guild", "GuildLeave");
    stage.press("GuildLeave");
    stage.run(0.5);
    press("QuestionYes", [this] { return stage.has("GuildCreate"); });
    EXPECT_EQ(role(me) + role(ann) + role(bea), "noneleadermember");
    game.close_modal();
  }
};

}  // namespace

TEST_F(Together, four_players_spend_an_evening) {
  ASSERT_NO_FATAL_FAILURE(they_find_each_other());
  ASSERT_NO_FATAL_FAILURE(they_talk());
  ASSERT_NO_FATAL_FAILURE(they_found_a_guild());
  ASSERT_NO_FATAL_FAILURE(roles_are_given());
  ASSERT_NO_FATAL_FAILURE(they_play_for_it());
  ASSERT_NO_FATAL_FAILURE(they_fight());
  ASSERT_NO_FATAL_FAILURE(one_leaves());
}

TEST_F(Together, the_server_may_go_away_at_any_moment_and_come_back) {
  constexpr int FOR_LONG = 100'000;
  ann.say("still here");
  ASSERT_TRUE(comes([this] { return said("still here"); }));
  for (Fault::Kind away : {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::PAGE}) {
    auto complaints = [] {
      const auto& lines = chat::room().lines;
      return std::count_if(lines.begin(), lines.end(), [](const chat::Line& line) { return line.channel == "System"; });
    };
    const auto before = complaints();
    const std::string words = "can you hear me " + std::to_string(int(away));
    town.server.fault({.path = "/chat/send", .kind = away, .status = 502});
    town.server.fault({.path = "/chat/poll", .kind = away, .times = FOR_LONG, .status = 502});
    town.server.fault({.path = "/social", .kind = away, .times = FOR_LONG, .status = 502});
    town.server.fault({.path = "/chat/ws", .kind = away, .times = FOR_LONG, .status = 502});
    town.server.wire.hang_up();
    write(words);
    ASSERT_TRUE(comes([&] { return chat::room().draft == words; })) << "what was not said is there again";
    places::open(game, "guild");
    ASSERT_TRUE(comes([this] { return stage.has("Retry"); }));
    stage.run(20);
    EXPECT_TRUE(comes([this] { return !SocialClient::of(game).busy(); }));
    EXPECT_EQ(complaints(), before + 1) << "told once";

    town.server.heal();
    ann.say("back again " + words);
    stage.press("Retry");
    ASSERT_TRUE(comes([this] { return stage.has("GuildCreate"); }));
    game.close_modal();
    stage.run(0.5);
    if (!chat::room().draft.empty()) {                 // it had arrived, when only the answer was lost
      stage.press("ChatInput");
      stage.key(Key::ENTER);
    }
    ASSERT_TRUE(comes([&] { return said(words) == 1 && said("back again " + words) == 1; }));
    stage.run(3);
    EXPECT_EQ(said(words), 1);
    EXPECT_EQ(chat::room().draft, "");
    const std::string all = "|" + ann.read(), once = "|" + words + "|";
    EXPECT_NE(all.find(once), std::string::npos);
    EXPECT_EQ(all.find(once), all.rfind(once)) << "others read it once";
  }
}

// The player presses Enter again whenever the words have come back.
TEST_F(Together, every_line_is_said_once_whatever_the_connection_does) {
  constexpr Fault::Kind KINDS[] = {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::CUT, Fault::SLOW, Fault::SILENT, Fault::HOLD, Fault::REFUSE, Fault::PAGE, Fault::EMPTY, Fault::LARGE};
  Random dice(11);
  town.client->patience = 0.4;
  std::string expected;
  for (int line = 0; line < 60; line++) {
    for (const char* path : {"/chat/send", "/chat/send", "/chat/poll"})
      if (dice.chance(0.5)) town.server.fault({.path = path, .kind = dice.pick(std::vector<Fault::Kind>(std::begin(KINDS), std::end(KINDS))), .seconds = 0.2, .status = 503});
    if (dice.chance(0.2)) town.server.wire.hang_up();
    const std::string words = "line " + std::to_string(line);
    expected += words + "|";
    stage.run(1.2);                                    // nobody writes faster than that
    chat::room().draft = words;
    chat::write(game);
    ASSERT_TRUE(comes([&] {
      if (!chat::room().draft.empty()) chat::write(game);
      return said(words) > 0;
    })) << words;
  }
  town.server.heal();
  stage.run(3);
  const std::string heard = ann.read();                // the newest of them
  EXPECT_TRUE(expected.ends_with(heard)) << heard;
  for (int line = 0; line < 60; line++) EXPECT_LE(said("line " + std::to_string(line)), 1) << line;
  EXPECT_EQ(chat::room().draft, "");
}

TEST_F(Together, what_the_staff_say_is_told_once_and_the_closing_server_counts_down) {
  auto bar = [this] { return stage.has("GmShutdownText") ? stage.get<Label>("GmShutdownText").text->shown() : ""; };
  live::say(town.server.service, "  Soup for everybody!  ", 90);
  live::close_in(town.server.service, 300, "New heroes");
  ASSERT_TRUE(comes([this] { return stage.has("GmNotice") && stage.has("GmShutdownBar"); }));
  EXPECT_EQ(said("Soup for everybody!"), 1);
  EXPECT_TRUE(bar().starts_with("Server closes in 0")) << bar();
  EXPECT_TRUE(bar().ends_with("  ·  New heroes"));
  stage.run(0.5);
  stage.press("GmNotice");
  stage.run(25);                                       // it is said again and again
  EXPECT_FALSE(stage.has("GmNotice"));
  EXPECT_EQ(said("Soup for everybody!"), 1);

  const std::string before = bar();
  town.server.fault({.path = "/live", .kind = Fault::LOSE_REQUEST, .times = 1000});
  stage.run(30);
  EXPECT_LT(bar(), before) << "it goes on without answers";
  town.server.heal();
  live::close_in(town.server.service, 0);
  ASSERT_TRUE(comes([this] { return !stage.has("GmShutdownBar"); }));
}

TEST_F(Together, a_rare_card_is_told_to_others_once_its_player_has_seen_it) {
  town.server.service.change(ann.id, [](Value& state) { state.set("tickets", 100'000); });
  Value rare;
  for (int draws = 0; draws < 400 && rare.is_none(); draws++) {
    const Value drawn = ann.transact("player_profile.draw_cards", list_of(10))["result"];
    for (const Value& card : drawn.items()) if (card["tier_id"].text() == "ssr" || card["tier_id"].text() == "ur") rare = card;
  }
  ASSERT_FALSE(rare.is_none());
  EXPECT_EQ(bea.read(), "");
  ann.post("/chat/rare/reveal");
  const std::string told = bea.read();
  EXPECT_NE(told, "");
  ann.post("/chat/rare/reveal");
  EXPECT_EQ(bea.read(), told);
  const std::string hero = game.content["heroes"][rare["hero_id"].text()]["display_name"].text();
  auto heard = [&] {
    for (const chat::Line& line : chat::room().lines) if (line.who == ann.name && line.text.starts_with("[" + hero + " · ") && line.text.ends_with("] from pack x10")) return true;
    return false;
  };
  ASSERT_TRUE(comes(heard));
  EXPECT_FALSE(ann.say("lucky me").has("error")) << "it was not the player who spoke";
}
