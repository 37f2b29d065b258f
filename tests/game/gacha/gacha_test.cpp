// Draws: what they cost and bring, and how the cards are turned.
#include "base/edition.h"
#include "base/files.h"
#include "base/format.h"
#include "base/json.h"
#include "base/package.h"
#include "game/gacha/card_ring.h"
#include "game/gacha/celebration.h"
#include "game/gacha/draw_page.h"
#include "game/gacha/reveal_card.h"
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/online/online_client.h"
#include "game/rules/card_rewards.h"
#include "game/rules/game_data.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/start/unsaved_note.h"
#include "server/loopback_server.h"
#include "stage/flashes.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

constexpr const char *SKIP = "RevealSkip", *NEXT = "CelebrationContinue", *SHOW = "GachaCelebration";

struct Hall {
  Hall() { camp::open(game); }

  // Cards as a draw answers them: "common", "ur"…
  void reveal(const std::vector<const char*>& tiers) {
    Value cards = Value::list();
    for (const char* tier : tiers) cards.push(dict_of("hero_id", "saki", "tier_id", tier));
    reveal_page::open(game, {.rewards = cards, .back = [this] { left++; }, .again = [this](int count) { asked = count; return Task(); }});
    stage.run();
  }
  void skip_pack() {
    stage.press(SKIP);
    stage.run(0.3);
  }
  RevealCard& card(int which) { return *game.modal->find<RevealCard>("RevealCard_" + std::to_string(which)); }
  size_t closed() {
    size_t count = 0;
    game.modal->each([&](Node& node) { if (auto* card = dynamic_cast<RevealCard*>(&node)) count += !card->opened(); });
    return count;
  }
  bool disabled(const char* name) { return stage.get<Button>(name).disabled; }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
  int left = 0, asked = 0;
};

int64_t cards_held(const Value& state) {
  int64_t count = int64_t(state["card_receipts"].size());
  for (const auto& [hero, tiers] : state["cards"].entries()) for (const auto& [tier, held] : tiers.entries()) count += held.whole();
  return count;
}

int asked(const LoopbackServer& server, const std::string& path) {
  return int(std::count_if(server.calls.begin(), server.calls.end(), [&path](const auto& call) { return call.path == path; }));
}

}  // namespace

TEST(Draws, the_odds_shown_are_the_odds_drawn) {
  const int DRAWS = scratch::often(1'000'000);
  const Value rules = package::document("data/gacha.json"), content = game_data::read_all();
  auto player = make<PlayerProfile>();
  player->state.set("tickets", 20);
  Random dice(11);
  player->draw_cards(content, rules, 10, dice);  // the record is complete from now on
  const Value before = player->state;
  std::map<std::string, int> tiers, heroes;
  for (int i = 0; i < DRAWS; i += 10) {
    player->state = before;
    const Value cards = player->draw_cards(content, rules, 10, dice);
    for (const Value& card : cards.items()) {
      tiers[card["tier_id"].text()]++;
      heroes[card["hero_id"].text()]++;
    }
  }
  auto expect = [=](const std::string& what, int count, double share) {
    EXPECT_NEAR(count, DRAWS * share, 5 * std::sqrt(DRAWS * share * (1 - share))) << what;
  };
  for (const Value& tier : rules["tiers"].items()) expect(tier["id"].text(), tiers[tier["id"].text()], std::stod(tier["rate_text"].text()) / 100);
  for (const Value& hero : rules["hero_ids"].items()) expect(hero.text(), heroes[hero.text()], 1.0 / double(rules["hero_ids"].size()));
}

TEST(Draws, every_hero_comes_from_a_pack_as_often_as_another) {
  const int PACKS = 100, ROUNDS = scratch::often(10'000);
  const Value content = game_data::read_all();
  auto player = make<PlayerProfile>();
  player->state.set("item_inventory", "card_box_ssr", PACKS);
  const Value before = player->state;
  Random dice(5);
  std::map<std::string, int> heroes;
  for (int round = 0; round < ROUNDS; round++) {
    player->state = before;
    for (const Value& card : pass_rules::open_box(*player, content, "ssr", dice, PACKS).items()) {
      EXPECT_EQ(card["tier_id"].text(), "ssr");
      heroes[card["hero_id"].text()]++;
    }
  }
  const double expected = double(PACKS * ROUNDS) / double(content["heroes"].size());
  for (const auto& [id, hero] : content["heroes"].entries()) EXPECT_NEAR(heroes[id], expected, 5 * std::sqrt(expected)) << id;
}

TEST(Draws, all_is_on_the_disk_before_the_pack_opens) {
  Hall t;
  t.game.profile->persistent = true;
  t.game.profile->path = files::user("player.json");
  t.state.set("tickets", 13);
  const int64_t held = cards_held(t.state);
  draw_page::open(t.game);
  t.stage.run(0.3);
  t.stage.press("GachaDraw10");
  EXPECT_EQ(t.closed(), 10u);
  const auto saved = PlayerProfile::parse_file(t.game.profile->path);  // as if the game ended now
  ASSERT_TRUE(saved);
  EXPECT_EQ((*saved)["tickets"].whole(), 3);
  EXPECT_EQ(cards_held(*saved), held + 10);
}

TEST(Draws, buttons_offer_what_the_tickets_pay_for) {
  struct Case { int cost, tickets; const char* ten; bool can; };
  for (const auto& [cost, tickets, ten, can] : {Case{1, 24, "x10", true}, {1, 3, "x3", true}, {1, 0, "x0", false}, {2, 5, "x2", true}, {2, 1, "x0", false}}) {
    Value rules = package::document("data/gacha.json");
    rules.set("ticket_cost_per_draw", cost);
    package::pretend("data/gacha.json", rules);
    Hall t;
    t.state.set("tickets", tickets);
    draw_page::open(t.game);
    t.stage.run(0.3);
    EXPECT_EQ(t.stage.get<Button>("GachaDraw10").text->shown(), ten);
    EXPECT_EQ(t.disabled("GachaDraw10"), !can);
    EXPECT_EQ(t.disabled("GachaDraw1"), !can) << cost << " each, " << tickets;
    if (!can) continue;
    t.stage.press("GachaDraw10");
    EXPECT_EQ(t.state["tickets"].whole(), tickets - std::atoi(ten + 1) * cost);
  }
}

TEST(Draws, the_pack_waits_for_the_server_and_may_be_skipped_meanwhile) {
  for (bool skips : {false, true}) {
    Hall t;
    LoopbackServer server;
    Value record = t.state;
    record.set("tickets", 10);
    int64_t revision = 1;
    server.on("/transaction", [&](const LoopbackServer::Call& call) {
      const Value asked = json::read_object(call.body);
      EXPECT_EQ(asked["op"].text(), "player_profile.draw_cards");
      auto player = make<PlayerProfile>();
      player->state = record;
      Random dice(3);
      const Value cards = player->draw_cards(t.game.content, package::document("data/gacha.json"), int(asked["args"][0].whole()), dice);
      record = player->state;
      return LoopbackServer::Answer{.body = json::write(dict_of("result", cards, "state", record, "revision", ++revision)), .delay = 1.5};
    });
    t.game.online_client->address.base = server.url();
    t.game.online_client->sign_in("token", "1", dict_of("state", record, "revision", revision));
    draw_page::open(t.game);
    t.stage.run(0.3);
    t.stage.press("GachaDraw10");
    t.stage.run(0.8);
    EXPECT_TRUE(reveal_page::preroll(t.game));
    EXPECT_TRUE(reveal_page::waiting(t.game, "player_profile.draw_cards"));
    EXPECT_FALSE(reveal_page::waiting(t.game, "gem_rules.draw"));
    if (skips) t.stage.press(SKIP);
    ASSERT_TRUE(t.stage.wait_for([&] { return !reveal_page::preroll(t.game); }));
    t.stage.run(0.2);
    EXPECT_EQ(t.closed(), 10u);
    EXPECT_EQ(t.card(0).ready_to_open, skips) << "who has skipped sees the cards at once";
    t.stage.run(2);
    EXPECT_TRUE(t.card(0).ready_to_open);
    EXPECT_EQ(t.game.profile->state["tickets"].whole(), 0);
    EXPECT_EQ(asked(server, "/transaction"), 1);
  }
}

TEST(Draws, their_pictures_are_read_in_the_camp_and_their_light_only_when_a_draw_is_near) {
  Hall t;
  const auto there = [](const char* file) { return [file] { return pictures::in_memory(file); }; };
  const auto pack = there("assets/gacha/pack.png"), light = there("assets/vfx/gacha/burst/f32.jpg");
  t.stage.run(1);
  EXPECT_FALSE(pack()) << "the camp's own pictures come first";
  EXPECT_TRUE(t.stage.wait_for(pack));
  EXPECT_FALSE(light()) << "nobody may ever draw";
  draw_page::open(t.game);
  EXPECT_TRUE(t.stage.wait_for(light));
  t.game.close_modal();
  EXPECT_TRUE(t.stage.wait_for([&light] { return !light(); }));
}

TEST(Reveal, goes_on_by_key_after_a_card_was_opened_by_hand) {
  Hall t;
  t.reveal({"common", "common", "common"});
  t.skip_pack();
  t.stage.press(t.card(0));                            // it has the keyboard now
  for (const size_t left : {2u, 0u}) {
    t.stage.key(Key::ENTER);
    t.stage.run(1.5);
    EXPECT_EQ(t.closed(), left);
  }
}

TEST(Reveal, others_hear_of_the_rarest_cards_once_they_were_seen) {
  Hall t;
  LoopbackServer server;
  server.on("/chat/rare/reveal", [](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = "{}"}; });
  t.game.online_client->address.base = server.url();
  t.game.online_client->sign_in("token", "1", dict_of("state", t.state, "revision", 1));
  t.reveal({"sr", "rare", "ssr"});
  t.skip_pack();
  t.stage.press("GachaOpenAll");
  for (size_t told : {0u, 1u}) {
    t.stage.run(0.5);
    t.stage.press("CutsceneSkip");
    t.stage.run(0.5);
    EXPECT_EQ(asked(server, "/chat/rare/reveal"), 0);
    t.stage.press(NEXT);
    if (told) EXPECT_TRUE(t.stage.wait_for([&] { return asked(server, "/chat/rare/reveal") > 0; }));
  }
  t.stage.run(0.5);
  EXPECT_EQ(asked(server, "/chat/rare/reveal"), 1);
}

TEST(Draws, which_a_full_disk_refuses_cost_nothing_and_the_player_reads_why) {
  Hall t;
  unsaved_note::ensure(t.stage.tree());
  t.game.profile->persistent = true;
  t.game.profile->path = files::user("file") + "/save.json";
  files::jot(files::user("file"), "no folder");
  t.state.set("tickets", 30);
  draw_page::open(t.game);
  t.stage.run(0.5);
  EXPECT_FALSE(t.stage.shows("Not saved"));
  t.stage.press("GachaDraw1");
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("Not saved: your disk is full"));
  EXPECT_EQ(t.state["tickets"].whole(), 30);
}

// However often one draws, the way back from the hall leads out of it.
TEST(Reveal, leads_back_to_the_hall_and_leaves_no_trace_in_the_way_back) {
  Hall t;
  t.state.set("tickets", 30);
  t.game.settings->auto_skip = true;
  places::open(t.game, "settings");
  draw_page::open(t.game);
  for (const char* way : {"GachaBack", "ModalClose", "MenuBack"}) {
    t.stage.run(0.3);
    t.stage.press("GachaDraw1");
    t.stage.run(0.2);
    t.stage.press("GachaOpenAll");
    t.stage.run(0.5);
    while (t.game.gacha_animating) {
      for (const char* name : {"CutsceneSkip", NEXT}) if (t.stage.has(name)) t.stage.get<Button>(name).press();
      t.stage.run();
    }
    t.stage.press(way);
    EXPECT_TRUE(t.stage.has("GachaDraw1")) << way;
  }
  t.stage.run(0.3);
  t.stage.press("MenuBack");
  EXPECT_TRUE(t.stage.shows("SETTINGS"));
}

TEST(Reveal, the_caption_of_a_card_that_waits_leads_to_where_it_is_claimed) {
  Hall t;
  for (int i = 0; i < 7; i++) card_rewards::receive(t.state, "saki", "sr", "gacha", list_of("saki"));
  const Value waits = dict_of("hero_id", "saki", "tier_id", "common", "receipt_id", "card_7"), other = dict_of("hero_id", "saki", "tier_id", "common");
  reveal_page::open(t.game, {.rewards = list_of(other, waits), .back = [] {}});
  t.stage.run();
  t.skip_pack();
  t.card(1).reveal();
  t.stage.run(0.8);
  t.stage.press("RevealClaim");                  // the other one still lies face down
  EXPECT_TRUE(t.stage.has("CardsReceived"));
  t.card(0).reveal();
  t.stage.run(0.8);
  t.stage.press("RevealClaim");
  EXPECT_TRUE(t.stage.has("Receipt_card_7")) << "on the second page of REWARDS";
}

TEST(Reveal, skip_works_at_every_moment) {
  for (double at = 0; at < 2.6; at += 0.13) {
    Hall t;
    t.reveal({"common", "ur"});
    t.stage.run(at);
    t.skip_pack();
    EXPECT_TRUE(t.card(0).ready_to_open && t.card(1).ready_to_open) << at;
    EXPECT_FALSE(t.stage.has("RecruitPack")) << at;
    t.stage.press("GachaOpenAll");
    t.stage.run(0.3 + at);
    t.stage.press("CutsceneSkip");
    t.stage.run(0.4 + at / 4);
    t.stage.press(NEXT);
    EXPECT_FALSE(t.game.gacha_animating) << at;
  }
}

TEST(Reveal, the_page_opens_its_ways_out_when_the_last_rare_card_was_seen) {
  Hall t;
  t.state.set("tickets", 3);
  t.reveal({"sr", "common", "ssr", "rare", "ur"});
  t.stage.run(3);                                // the pack opens by itself
  EXPECT_TRUE(t.disabled(SKIP));
  t.stage.press("GachaOpenAll");
  t.stage.run(0.5);
  EXPECT_EQ(t.closed(), 0u);
  for (int i = 0; i < 3; i++) {
    EXPECT_TRUE(t.game.gacha_animating && t.disabled("ModalClose") && t.disabled("GachaBack"));
    t.stage.press("CutsceneSkip");
    t.stage.run(0.5);
    t.stage.press(NEXT);
  }
  EXPECT_FALSE(t.stage.has(SHOW) || t.stage.has("GachaOpenAll"));
  t.stage.press(t.stage.get("GachaRoll1").on_screen().middle() + Vec2(150, 0));  // the second half of a double click on "Open all"
  EXPECT_EQ(t.asked, 0);
  t.stage.run(1);
  t.stage.press("x3");
  EXPECT_EQ(t.asked, 3);
  t.stage.key(Key::ESCAPE);
  t.stage.press("GachaBack");
  EXPECT_EQ(t.left, 2);
}

TEST(Reveal, the_orb_gathers_as_much_light_as_the_card_is_rare) {
  struct Case { const char* tier; double seconds; };
  std::vector<Later<Picture>> clip;              // it would wait for them: a test's seconds pass faster than pictures can be read
  auto file = [](const char* part, int i) { return format::fill("assets/vfx/gacha/cutscene/orb/%s/f%02d.jpg", part, i); };
  for (const char* part : {"sr", "ssr", "ur"}) for (int i = 0; pictures::has(file(part, i)); i++) clip.push_back(pictures::request(file(part, i)));
  ASSERT_TRUE(Stage().wait_for([&clip] { return std::all_of(clip.begin(), clip.end(), [](const auto& frame) { return frame.ready(); }); }));
  for (const auto& [tier, seconds] : {Case{"sr", 1.58}, {"ssr", 2.67}, {"ur", 4.0}}) {
    Hall t;
    t.reveal({tier});
    t.skip_pack();
    t.stage.press("GachaOpenAll");
    t.stage.run(0.15 + seconds - 0.1);
    EXPECT_FALSE(t.stage.has(NEXT)) << tier;
    t.stage.run(0.3);
    EXPECT_TRUE(t.stage.has(NEXT)) << tier;
  }
}

TEST(Reveal, a_rare_card_tells_nothing_before_the_orb_covers_it) {
  Hall t;
  t.reveal({"ur"});
  t.skip_pack();
  t.stage.press("GachaOpenAll");
  const Item &white = *t.card(0).find<Panel>("OpenFlash"), &orb = *t.stage.tree().root().find<Cutscene>("GachaCutscene");
  int opened = 0;
  for (int i = 0; i < 60 && (!orb.visible || orb.tint.a < 1); i++) {
    t.stage.run(1.0 / 60);
    if (!t.card(0).opened()) continue;
    opened++;
    EXPECT_TRUE(white.visible && white.tint.a >= 1) << opened;
  }
  EXPECT_GT(opened, 0);
  EXPECT_GE(orb.tint.a, 1);
}

// On a slow device it would else come piece by piece.
TEST(Reveal, all_that_comes_with_a_card_has_been_read_while_the_orb_plays) {
  edition().threads = false;
  Hall t;
  t.reveal({"ur"});
  t.skip_pack();
  t.stage.run(30);                               // the player takes their time
  t.stage.press("GachaOpenAll");
  for (int i = 0; i < 600 && !t.stage.has(NEXT); i++) t.stage.run();
  const std::string face = t.stage.get<PictureArea>("CelebrationCard").picture->path(), sky = Cutscene::last_frame(Cutscene::ORB, "ur");
  for (const std::string& file : {face, sky, std::string("assets/cards/reveal/saki_card.webp"), std::string("assets/cards/reveal/saki.webp")})
    EXPECT_TRUE(pictures::in_memory(file)) << file;
  EXPECT_FALSE(pictures::in_memory("assets/vfx/gacha/cutscene/orb/sr/f20.jpg")) << "that was seen";
}

// As quickly as a hand can hammer on a key, and at the speeds at which more of the light is seen.
TEST(Reveal, no_light_hurts_however_quickly_one_goes_through_the_cards) {
  edition().threads = false;
  for (const double apart : {0.1, 0.2, 0.3, 0.5}) {
    Hall t;
    Flashes flashes;
    double at = 0;
    int frames = 0;
    t.reveal({"sr", "common", "sr", "rare", "ssr", "common", "sr", "ur", "common", "sr"});
    t.skip_pack();
    if (t.stage.picture(Flashes::STAMP).empty()) GTEST_SKIP() << "this machine cannot draw";
    t.stage.frame = [&](double seconds) {
      t.stage.app.frame(seconds);
      at += seconds;
      if (++frames % 2) flashes.see(t.stage.picture(Flashes::STAMP), at);
    };
    t.stage.press("GachaOpenAll");
    while (t.game.gacha_animating && at < 30) {
      t.stage.key(Key::ENTER);
      t.stage.run(apart);
    }
    EXPECT_FALSE(t.game.gacha_animating);
    EXPECT_LT(flashes.worst(), Flashes::HARMFUL) << apart;
    EXPECT_LT(flashes.worst_near(), Flashes::HARMFUL) << apart;
  }
}

TEST(RevealCard, its_back_is_pulled_away) {
  struct Case { const char* what; float heights; bool ready, opens; };
  for (const auto& [what, heights, ready, opens] : {Case{"a tap", 0, true, false}, {"a little less than enough", 0.47f, true, false}, {"enough", 0.49f, true, true}, {"not ready yet", 0.7f, false, false}}) {
    for (double scale : {1.0, 0.5}) {
      Stage stage;
      Game& game = stage.add<Game>();
      RevealCard& card = game.add<RevealCard>(Rect(400, 300, 120, 180), "sr", Picture());
      card.scale = Vec2(scale, scale);
      card.ready_to_open = ready;
      int told = 0;
      card.revealed.connect([&told] { told++; });
      stage.run();
      const Vec2 from = card.on_screen().middle();
      stage.drag(from, from + Vec2(0, -heights * 180 * scale));
      stage.run(0.5);
      EXPECT_EQ(card.opened(), opens) << what;
      card.reveal_instant();
      card.reveal_instant();
      card.reveal();
      stage.run(0.3);
      EXPECT_EQ(told, 1) << what;
    }
  }
}

TEST(CardRing, turns_the_shorter_way_to_the_card_that_is_pressed) {
  Stage stage;
  Game& game = stage.add<Game>();
  CardRing& ring = game.add<CardRing>();
  ring.place({300, 150, 534, 333});
  ring.configure(game, package::document("data/gacha.json")["hero_ids"]);
  stage.run();
  const Vec2 middle = ring.on_screen().middle();
  auto turned = [&] { stage.run(1.5); return std::round(ring.position()); };
  stage.press(middle - Vec2(125, 0));
  EXPECT_EQ(turned(), -1);
  stage.drag(middle + Vec2(90, 0), middle - Vec2(90, 0));
  EXPECT_EQ(turned(), 1);
  stage.key(Key::RIGHT);
  EXPECT_EQ(turned(), 2);
  stage.press("GachaPoolPrevious");
  EXPECT_EQ(turned(), 1);
  stage.run(2.5);
  EXPECT_EQ(turned(), 2) << "it goes on by itself";
}

// Whoever leaves them for three days loses them. By keys alone: Enter is the golden button, and a doubled press counts once.
TEST(Reveal, rare_cards_are_claimed_where_they_were_drawn) {
  Hall t;
  int draws = 0;
  t.state.set("tickets", 10);
  Value drawn = list_of(dict_of("hero_id", "saki", "tier_id", "common"));
  for (const char* tier : {"ssr", "sr"}) drawn.push(card_rewards::receive(t.state, "saki", tier, "gacha", list_of("saki", "rose")));
  reveal_page::open(t.game, {.rewards = drawn, .back = [] {}, .again = [&draws](int) { return draws++, Task(); }});
  t.stage.run();
  t.skip_pack();
  t.stage.press("GachaOpenAll");
  while (t.game.gacha_animating) {
    for (const char* name : {"CutsceneSkip", NEXT}) if (t.stage.has(name)) t.stage.get<Button>(name).press();
    t.stage.run();
  }
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("Claim (2)") && t.stage.shows("2 d 23 h left"));
  for (int press = 0; press < 2; press++) t.stage.key(Key::ENTER);
  EXPECT_TRUE(card_rewards::pending(t.state).empty());
  EXPECT_EQ(t.game.profile->card_count("saki", "ssr") + t.game.profile->card_count("saki", "sr"), 2);
  EXPECT_FALSE(t.stage.has("ClaimRareCards") || t.stage.shows("Pending"));
  EXPECT_TRUE(t.stage.has("RevealCard_1") && draws == 0) << "and are still to be seen";
  t.stage.run(0.5);
  t.stage.key(Key::ENTER);
  EXPECT_EQ(draws, 1) << "what is golden now";
}

TEST(Reveal, who_ticks_skip_before_the_closed_cards_sees_them_open) {
  Hall t;
  t.reveal({"common", "common"});
  t.skip_pack();
  t.stage.press("AutoSkip");
  t.stage.run(1.5);
  EXPECT_EQ(t.closed(), 0u);
  EXPECT_FALSE(t.game.gacha_animating || t.stage.get("AutoSkip").focused());
}

TEST(Reveal, who_skips_all_of_it_draws_again_and_again_with_enter) {
  Hall t;
  t.game.settings->auto_skip = true;
  t.state.set("tickets", 30);
  draw_page::open(t.game);
  t.stage.run(0.3);
  t.stage.press("GachaDraw10");
  for (int left : {20, 10, 0}) {
    EXPECT_EQ(t.state["tickets"].whole(), left);
    t.stage.run(1.5);
    EXPECT_FALSE(t.game.gacha_animating) << "whatever rare cards there are";
    if (t.stage.has("ClaimRareCards")) t.stage.key(Key::ENTER), t.stage.run(0.5);
    EXPECT_TRUE(card_rewards::pending(t.state).empty());
    t.stage.key(Key::ENTER);
  }
}

TEST(Reveal, says_how_a_card_is_opened_until_somebody_has_done_it) {
  constexpr const char* HINT = "Pull a card to open it";
  Hall t;
  t.reveal({"common", "common"});
  t.skip_pack();
  EXPECT_TRUE(t.stage.shows(HINT));
  const Vec2 from = t.card(0).on_screen().middle();
  t.stage.drag(from, from - Vec2(0, 150));
  t.stage.run(0.3);
  EXPECT_FALSE(t.stage.shows(HINT));
  t.game.gacha_animating = false;
  t.reveal({"common"});
  t.skip_pack();
  EXPECT_FALSE(t.stage.shows(HINT));
}
