// Combining and digging, as a player does it: what is shown is what was done, and nothing is spent in vain.
#include <cmath>
#include <map>
#include "base/json.h"
#include "base/text.h"
#include "engine/system/window.h"
#include "game/gacha/combine_page.h"
#include "game/gacha/combine_waits.h"
#include "game/gacha/dig_page.h"
#include "game/gacha/receipts_page.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/card_rewards.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/operations.h"
#include "game/rules/stash_rules.h"
#include "game/rules/tiers.h"
#include "game/settings/user_settings.h"
#include "stage/stash.h"
#include "server/loopback_server.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

// A game on a stage with its profile at hand, and short ways to fill it, open the combining page
// and read its buttons. Animations are set to be skipped, so tests needn't sit through them unless
// they turn that off again.
struct Altar {
  Altar() { game.settings->auto_skip = true; }
  void give(const std::string& hero, const char* tier, int count) {
    state.set("cards", hero, tier, count);
    state.push("owned_heroes", hero);
  }
  void open(const combine_page::Look& look = {}) {
    combine_page::open(game, look);
    stage.run(0.3);
  }
  std::string words(const char* name) { return stage.get<Button>(name).text->shown(); }
  bool disabled(const char* name) { return stage.get<Button>(name).disabled; }
  // Counts copies over all heroes and tiers, so a test can compare totals without knowing which
  // hero a fusion gave.
  int64_t cards() const {
    int64_t count = 0;
    // Two levels deep: hero first, then tier with its number of copies.
    for (const auto& [hero, tiers] : state["cards"].entries()) for (const auto& [tier, have] : tiers.entries()) count += have.whole();
    return count;
  }
  void see_results() { see("FusionOpenAll"); }
  void see_gems() { see("GachaOpenAll"); }
  // All cards, and past the moment that each rare one has.
  void see(const char* open_all) {
    if (stage.has(open_all) && !disabled(open_all)) stage.press(open_all);  // who skips all of it sees them turn by themselves
    // At most 200 rounds of 0.1 seconds, so a reveal that never ends makes the test fail later on
    // but doesn't hang it. Both buttons are tried in each round because a rare card may have a
    // cutscene, a celebration or neither.
    for (int i = 0; i < 200 && game.gacha_animating; i++) {
      for (const char* name : {"CutsceneSkip", "CelebrationContinue"}) if (stage.has(name)) stage.get<Button>(name).press();
      stage.run(0.1);
    }
    stage.run(0.5);
  }

  // The order of these three counts: the game is made by the stage, and state refers into the
  // game's profile. The constructor body needs all of them.
  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

}  // namespace

TEST(Combine, what_is_picked_is_fused_and_its_results_wait_until_they_were_seen) {
  // Each way of leaving gets a game of its own. The first three are buttons on the results; "left"
  // stands for a game that ends before the results were seen.
  for (const char* way : {"FusionBack", "ModalClose", "MenuBack", "left"}) {
    Altar t;
    // A new profile may already hold cards, so the sums below are taken relative to this count.
    const int64_t others = t.cards();
    t.give("max", "common", 9);                        // one of them stays: it is his highest
    t.open();
    EXPECT_TRUE(t.disabled("FusionStart") && t.disabled("FusionLess"));
    t.stage.press("FusionMaterial_max");
    EXPECT_EQ(t.words("FusionStart"), "Fuse");
    t.stage.press("FusionMore");
    EXPECT_EQ(t.words("FusionStart"), "Fuse ×1");
    // Four were picked for "Fuse ×1". A right click takes one back, and three are too few to
    // start.
    t.stage.press("FusionMaterial_max", {.button = PointerButton::RIGHT});
    EXPECT_TRUE(t.disabled("FusionStart"));
    // Of the nine cards one must stay, which leaves eight, or two fusions.
    t.stage.press("FusionMax");
    EXPECT_EQ(t.words("FusionStart"), "Fuse ×2");
    EXPECT_TRUE(t.disabled("FusionMore") && t.disabled("FusionMax"));
    t.stage.press("FusionStart");
    EXPECT_EQ(t.state["fusion_pending"].size(), 2u);
    // Nine less eight spent plus two results makes three, whatever the dice said, because a miss
    // gives a card back too.
    EXPECT_EQ(t.cards(), others + 1 + 2) << "one of each four, better or not";
    if (way == std::string("left")) {                  // the game ends before anything was seen
      // Clearing the flag and closing the page stands in for a restart: the profile keeps its
      // pending results while everything on screen goes.
      t.game.gacha_animating = false;
      t.game.close_modal(false);
      t.open();
      EXPECT_TRUE(t.stage.has("FusionOpenAll"));
      continue;
    }
    t.see_results();
    t.stage.press(way);
    t.stage.run(0.3);
    EXPECT_TRUE(t.state["fusion_pending"].empty()) << way;
    EXPECT_TRUE(t.stage.has("FusionMaterialsScroll")) << way;
    // Leaving the results only marks them as seen. The cards were already counted when the fusion
    // was done.
    EXPECT_EQ(t.cards(), others + 3);
  }
}

TEST(Combine, gear_that_is_locked_worn_or_kept_is_never_used_up) {
  Altar t;
  fill_stash(t.game, 60);
  // The entries are walked through a Value of their own, since the loop writes to the same gear
  // entry in the state.
  for (const auto& [uid, piece] : Value(t.state["gear"]).entries()) {
    // With every piece rare and at level 0, tier and level no longer keep a piece out. What is
    // left to protect one is being worn or locked, or the single upgrade set below.
    t.state.set("gear", uid, "tier", "rare");
    t.state.set("gear", uid, "level", 0);
  }
  t.state.set("gear", stash_uid(20), "level", 4);
  const std::vector<std::string> kept = {stash_uid(0), stash_uid(5), stash_uid(7), stash_uid(30)};  // worn, worn, locked, locked
  // Guards the assumption about what fill_stash locks. If that changed, the checks on these two
  // pieces would prove nothing.
  ASSERT_TRUE(t.state["gear"][stash_uid(7)]["locked"].flag() && t.state["gear"][stash_uid(30)]["locked"].flag());
  for (const char* mode : {"gear", "gloves"}) {
    // Several rounds, because a piece that is spared once could still be taken when the better
    // choices have run out. The loop ends early when Auto Pick finds nothing more.
    for (int i = 0; i < 4; i++) {
      t.open({.mode = mode, .tier = "rare"});
      for (const std::string& uid : kept) EXPECT_FALSE(t.stage.has("FusionMaterial_" + uid));
      if (t.disabled("FusionAutoPick")) break;
      t.stage.press("FusionAutoPick");
      t.stage.press("FusionStart");
      ASSERT_FALSE(t.stage.shows("Fuse upgraded gear?")) << "Auto Pick leaves upgraded gear alone";
      t.see_results();
      t.stage.press("FusionBack");
      t.stage.run(0.3);
    }
  }
  for (const std::string& uid : kept) EXPECT_TRUE(t.state["gear"].has(uid)) << uid;
  // Piece 20 is neither worn nor locked, so its level alone must have kept Auto Pick away from it.
  EXPECT_EQ(t.state["gear"][stash_uid(20)]["level"].whole(), 4);
}

// Whoever plays with a finger sees what a piece is before it is used up.
TEST(Combine, a_finger_that_rests_reads_a_piece_and_takes_back_one_that_is_picked) {
  Altar t;
  fill_stash(t.game, 60);
  t.open({.mode = "gear"});
  const std::string piece = "FusionMaterial_" + fusion_rules::available(*t.game.profile, t.game.content, "gear", "common")[0].text();
  // Holds a finger on the piece for 0.8 seconds and tells whether the given words were on screen.
  // They are looked for before the finger lifts, since the reading belongs to the hold.
  auto rest = [&t, &piece](const char* reads) {
    InputEvent touch;
    touch.kind = InputEvent::TOUCH_DOWN;
    touch.at = t.stage.get(piece).on_screen().middle();
    t.stage.send(touch);
    t.stage.run(0.8);
    const bool shown = t.stage.shows(reads);
    touch.kind = InputEvent::TOUCH_UP;
    t.stage.send(touch);
    t.stage.run(0.3);
    return shown;
  };
  EXPECT_TRUE(rest("CP if equipped"));
  EXPECT_TRUE(t.disabled("FusionClear")) << "reading picks nothing";
  t.stage.press(piece);
  EXPECT_FALSE(t.disabled("FusionClear"));
  // The same gesture has the other meaning now: on a picked piece it takes the pick back and shows
  // no reading.
  EXPECT_FALSE(rest("CP if equipped"));
  EXPECT_TRUE(t.disabled("FusionClear"));
}

TEST(Combine, upgraded_gear_goes_only_after_a_warning) {
  Altar t;
  fill_stash(t.game, 60);
  combine_page::Look look{.mode = "gear"};
  const Value pool = fusion_rules::available(*t.game.profile, t.game.content, "gear", "common");
  // The loop below reads four entries, so a poorer stash must end the test here.
  ASSERT_GE(pool.size(), 4u);
  for (int i = 0; i < 4; i++) {
    // Three pieces get level 2 and the fourth stays at 0, so the warning has to count the upgraded
    // ones and not all four.
    t.state.set("gear", pool[i].text(), "level", i < 3 ? 2 : 0);
    look.selected.push(pool[i]);
  }
  t.open(look);
  t.stage.press("FusionStart");
  EXPECT_TRUE(t.stage.shows("3 of the picked items are +1 or higher."));
  t.stage.run(0.3);
  t.stage.press("QuestionNo");
  EXPECT_EQ(t.words("FusionStart"), "Fuse ×1") << "back to what was picked";
  // Saying no must leave both the pick and the pieces alone. That's why Start can be pressed again
  // below without picking anew.
  EXPECT_TRUE(t.state["gear"].has(pool[0].text()));
  t.stage.press("FusionStart");
  t.stage.run(0.3);
  t.stage.press("QuestionYes");
  EXPECT_EQ(t.state["fusion_pending"].size(), 1u);
}

TEST(Combine, a_full_guarantee_without_room_spends_nothing_and_says_why) {
  Altar t;
  fill_stash(t.game, stash_rules::MAX_ITEMS);
  ASSERT_EQ(stash_rules::room(t.state), 0);
  // 65 points pay for two guaranteed pieces at 30 each and leave 5. Both need a place in the
  // stash.
  t.state.set("fusion_pity", "gear:rare", 65);
  t.open({.mode = "gear", .tier = "rare"});
  // The question can be asked for everything, for one mode, or for one mode and tier. The points
  // lie under "gear:rare", so cards and the sr tier must answer no.
  EXPECT_TRUE(combine_waits::waits(t.state) && combine_waits::waits(t.state, "gear", "rare"));
  EXPECT_FALSE(combine_waits::waits(t.state, "cards") || combine_waits::waits(t.state, "gear", "sr"));
  t.stage.press("FusionClaimGuaranteeAll");
  EXPECT_TRUE(t.stage.shows("Not enough storage space"));
  // The points must be untouched after the refusal, or the player would have paid for pieces that
  // never came.
  EXPECT_EQ(t.state["fusion_pity"]["gear:rare"].whole(), 65);
  t.stage.run(0.3);
  t.stage.press("QuestionYes");
  // Two places are freed for the two pieces that are due, so the stash is exactly full again at
  // the end.
  for (int i = 100; i < 102; i++) t.state.erase("gear", stash_uid(i));
  t.stage.press("FusionClaimGuaranteeAll");
  EXPECT_EQ(t.state["fusion_pending"].size(), 2u);
  EXPECT_EQ(t.state["fusion_pity"]["gear:rare"].whole(), 5);
  EXPECT_EQ(t.state["gear"].size(), size_t(stash_rules::MAX_ITEMS));
}

TEST(Combine, a_disk_that_refuses_costs_no_card_and_no_result) {
  Altar t;
  PlayerProfile& player = *t.game.profile;
  // /dev/null is no directory, so a file below it can't be written, whoever runs the test.
  player.path = "/dev/null/player.json";
  // The sense is turned round: a disk that refuses means persistent is on and the write to the
  // impossible path fails. A disk that works means nothing is written at all.
  auto disk = [&player](bool works) { player.persistent = !works; };
  t.give("max", "common", 9);
  t.open();
  t.stage.press("FusionMax");
  // Taken after picking and before Start, to show below that a failed save puts back every card.
  const Value cards = t.state["cards"];
  disk(false);
  t.stage.press("FusionStart");
  EXPECT_TRUE(t.stage.shows("No materials were consumed."));
  EXPECT_EQ(t.state["cards"], cards);
  t.stage.run(0.3);
  t.stage.press("QuestionYes");
  disk(true);
  t.stage.press("FusionStart");                        // what was picked lies there still
  t.see_results();
  disk(false);
  // Whichever way the player leaves, the results must stay pending while the disk refuses, or they
  // would be gone without having been marked as seen on disk. A button that is disabled at that
  // moment is passed over.
  for (const char* way : {"FusionBack", "ModalClose", "FusionRevealAction"}) {
    if (t.disabled(way)) continue;
    t.stage.press(way);
    EXPECT_TRUE(t.stage.shows("Could not save. Your results are safe; try again.")) << way;
    EXPECT_EQ(t.state["fusion_pending"].size(), 2u) << way;
  }
  disk(true);
  t.stage.press("FusionBack");
  EXPECT_TRUE(t.state["fusion_pending"].empty() && t.stage.has("FusionMaterialsScroll"));
}

TEST(Combine, a_rare_card_waits_as_a_reward_and_is_new_only_to_who_had_none) {
  // With a success chance of 1 the single fusion is sure to give an sr card. In the first round
  // nobody has one, so it must be marked new; in the second every hero has one, so it must not.
  for (bool had : {false, true}) {
    package::pretend("data/fusion.json", dict_of("success_chance", 1, "pity_limits", fusion_rules::config()["pity_limits"]));
    Altar t;
    // Which hero comes out is up to the dice, so all of them get the same tier and the outcome
    // doesn't matter.
    for (const auto& [hero, known] : t.game.content["heroes"].entries()) t.give(hero, had ? "sr" : "common", 1);
    t.state.set("cards", "max", "rare", 5);
    t.open({.tier = "rare"});
    t.stage.press("FusionAutoPick");
    t.stage.press("FusionStart");
    t.see_results();
    EXPECT_EQ(t.stage.has("FusionNew"), !had);
    t.stage.press("FusionBack");
    t.stage.run(0.3);
    EXPECT_EQ(t.words("FusionReceipts"), "Rewards (1)");
    // The card lies among the rewards, so something waits as a whole, but nothing is left to do on
    // the cards page itself.
    EXPECT_TRUE(combine_waits::waits(t.state) && !combine_waits::waits(t.state, "cards"));
  }
}

TEST(Combine, on_a_phone_each_result_says_in_readable_print_who_it_is) {
  // Two results fit with room to spare, while 30 fill the first page with 27 and so make the
  // smallest print.
  for (int fuses : {2, 30}) {
    Altar t;
    // The stage runs for a moment after the change of size, so the page is opened on the small
    // window and not on the old one.
    Window::current().set_size({667, 375});
    t.stage.run(0.1);
    // Just enough points for the wanted number of guaranteed cards, so neither materials nor luck
    // are needed.
    t.state.set("fusion_pity", "cards:common", fuses * fusion_rules::config()["pity_limits"]["common"].whole());
    t.open();
    t.stage.press("FusionClaimGuaranteeAll");
    t.see_results();
    int names = 0;
    t.game.modal->each([&](Node& node) {
      auto* label = dynamic_cast<Label*>(&node);
      // A name is either a label called FusionName or one directly below a CardName node. Other
      // labels may be smaller and aren't counted.
      if (!label || (label->name != "FusionName" && label->parent()->name != "CardName")) return;
      names++;
      // The size that counts is the one on screen, so the label's own size is multiplied by the
      // scale it gets from the nodes above it.
      EXPECT_GE(float(label->text_size) * label->global().scale().y, 9.5) << label->text->shown();
    });
    EXPECT_EQ(names, std::min(fuses, 27));
  }
}

TEST(Combine, many_results_come_on_several_pages_and_are_seen_when_the_last_has_been) {
  Altar t;
  const int64_t limit = fusion_rules::config()["pity_limits"]["common"].whole();
  // 30 cards make two pages: 27 on the first, numbered 0 to 26, and three on the second, numbered
  // 0 to 2.
  t.state.set("fusion_pity", "cards:common", 30 * limit);
  t.open();
  t.stage.press("FusionClaimGuaranteeAll");
  t.see_results();
  EXPECT_TRUE(t.stage.has("FusionReveal_26") && !t.stage.has("FusionReveal_27"));
  EXPECT_EQ(t.words("FusionRevealAction"), "Opened");
  t.game.menu_back();
  EXPECT_TRUE(t.stage.has("FusionReveal_26")) << "there are more to be seen";
  // On the first page this button only turns to the next. All 30 stay pending until the last page
  // is left, so a game that ends in between loses none.
  t.stage.press("FusionBack");
  t.stage.run(0.3);
  EXPECT_EQ(t.state["fusion_pending"].size(), 30u);
  t.see_results();
  EXPECT_TRUE(t.stage.has("FusionReveal_2") && !t.stage.has("FusionReveal_3"));
  t.stage.press("FusionBack");
  EXPECT_TRUE(t.state["fusion_pending"].empty());
}

TEST(Combine, monsters_go_stage_by_stage_and_one_of_each_stays) {
  Altar t;
  // Replaces whatever monster cards the profile had, so mantis is the only one that can be picked.
  t.state.set("monster_cards", dict_of("mantis", dict_of("common", 6)));
  t.open({.mode = "monsters"});
  EXPECT_EQ(t.stage.get<Button>("FusionAutoPick").text->shown(), "Auto Pick (up to 100)");
  t.stage.press("FusionAutoPick");
  t.stage.press("FusionStart");
  // Of six cards one must stay, so only four can go and two are left. A result may add one more,
  // hence at least two and not exactly two.
  EXPECT_GE(t.state["monster_cards"]["mantis"]["common"].whole(), 2);
  t.see_results();
  t.stage.press("FusionBack");
  t.stage.run(0.3);
  const std::string first = t.words("FusionStageName");
  t.stage.press("FusionStagePrev");
  EXPECT_NE(t.words("FusionStageName"), first);
  // The stage before this one holds no cards, so there is nothing to pick there even though mantis
  // cards are left.
  EXPECT_TRUE(t.disabled("FusionAutoPick"));
  t.stage.press("FusionStageNext");
  EXPECT_EQ(t.words("FusionStageName"), first);
}

TEST(Rewards, wait_are_rolled_for_cash_and_claimed) {
  Altar t;
  const Value pool = list_of("emily", "rose", "saki");
  // The order gives the numbers: the ssr card comes second and is "card_2". Besides it there are
  // five sr cards and one ur.
  for (const char* tier : {"sr", "ssr", "ur", "sr", "sr", "sr", "sr"}) card_rewards::receive(t.state, "rose", tier, "gacha", pool);
  // Enough for the first reroll at 500 but, with 900 left, not for the second at 1,000.
  t.state.set("diamonds", 1400);
  receipts_page::open(t.game, "card_2");
  t.stage.run(0.3);
  EXPECT_EQ(t.words("RerollReceipt"), "500");
  t.stage.press("RerollReceipt");
  EXPECT_EQ(t.state["diamonds"].whole(), 1400) << "it is asked about";
  t.stage.run(0.5);
  // Enter answers the question that the press brought up. Only then is the price taken.
  t.stage.key(Key::ENTER);
  EXPECT_EQ(t.state["diamonds"].whole(), 900);
  EXPECT_TRUE(t.disabled("RerollReceipt")) << "the next costs 1,000";
  t.stage.press("RewardChoice_0");
  t.stage.press("ClaimReceipt");
  EXPECT_EQ(t.game.profile->card_count("rose", "ssr"), 1);
  // Seven rewards less the one just claimed.
  EXPECT_EQ(card_rewards::pending(t.state).size(), 6u);
  t.stage.press("ClaimAllReceipts");
  t.stage.run(0.3);
  t.stage.press("QuestionYes");
  // The six that remained were one ur and five sr cards of the same hero, and cards of one tier
  // are added up in the list.
  EXPECT_TRUE(t.stage.shows("Rose ×5")) << "what came in";
  t.stage.press("RewardReceiptClose");
  EXPECT_TRUE(t.stage.shows("No pending rewards"));
  EXPECT_EQ(t.game.profile->card_count("rose", "sr"), 5);
}

TEST(Rewards, a_double_click_claims_one_of_them_and_a_doubled_key_too) {
  Altar t;
  for (int i = 0; i < 4; i++) card_rewards::receive(t.state, "rose", "sr", "gacha", list_of("rose", "saki"));
  receipts_page::open(t.game);
  t.stage.run(0.3);
  // The place is measured once, so both clicks land on the same spot as a real double click does,
  // even if the page has changed under it after the first.
  const Vec2 claim = t.stage.get("ClaimReceipt").on_screen().middle();
  for (int i = 0; i < 2; i++) t.stage.press(claim);
  EXPECT_EQ(card_rewards::pending(t.state).size(), 3u);
  // After half a second a press counts as a new one, so the doubled key takes the next reward:
  // four, three, two, and then one after the last click.
  t.stage.run(0.5);
  for (int i = 0; i < 2; i++) t.stage.key(Key::ENTER);
  EXPECT_EQ(card_rewards::pending(t.state).size(), 2u);
  t.stage.run(0.5);
  t.stage.press("ClaimReceipt");
  EXPECT_EQ(card_rewards::pending(t.state).size(), 1u);
}

TEST(Mine, gems_are_safe_before_the_pickaxe_comes_down) {
  Altar t;
  t.state.set("pick_axes", 20);
  dig_page::open(t.game);
  t.stage.run(0.3);
  t.stage.press("GemDraw10");
  // Checked right after the press, before the stage runs on: gems and price are booked together,
  // and the swing is only for show.
  EXPECT_EQ(t.state["gem_pending"].size(), 10u);
  EXPECT_EQ(t.state["pick_axes"].whole(), 10);
  // Far enough for the swing to have begun but not for the gems to be shown.
  t.stage.run(0.2);
  t.game.gacha_animating = false;                      // the game ends here, and begins again
  t.game.close_modal(false);
  dig_page::open(t.game);
  t.stage.run(0.5);
  // The tenth card shows that the page brought back all ten gems without a new draw.
  EXPECT_TRUE(t.stage.has("RevealCard_9"));
  t.see_gems();
  t.stage.run(1);
  t.stage.press("GachaRoll10");
  // Rolling again from the results marks the first ten as seen and spends the last ten pickaxes.
  EXPECT_EQ(t.state["pick_axes"].whole(), 0);
  t.stage.run(1.5);
  EXPECT_TRUE(t.stage.has("RevealCard_9"));
  EXPECT_EQ(t.state["gem_draws"].whole(), 20);
}

TEST(Mine, gems_whose_sight_cannot_be_saved_are_shown_again) {
  Altar t;
  t.state.set("pick_axes", 10);
  dig_page::open(t.game);
  t.stage.run(0.3);
  t.stage.press("GemDraw10");
  t.stage.run(2);
  t.see_gems();
  // Keeps the real path for later and puts one in its place that can't be written. With persistent
  // on, the next save fails.
  const std::string path = std::exchange(t.game.profile->path, "/proc/nowhere/save.json");
  t.game.profile->persistent = true;
  t.stage.press("GachaBack");
  EXPECT_TRUE(t.stage.shows("Could not save. Your results are safe; try again."));
  // Marking the gems as seen must be undone when it can't be saved, or they would vanish from the
  // screen while the disk still has them waiting.
  EXPECT_EQ(t.state["gem_pending"].size(), 10u);
  t.game.profile->path = path;
  t.game.profile->persistent = false;
  t.stage.press("OK");
  t.stage.run(1);
  // After the message the gems are shown once more, and only leaving them with a working disk
  // clears the list.
  t.see_gems();
  t.stage.press("GachaBack");
  EXPECT_TRUE(t.state["gem_pending"].empty());
  EXPECT_TRUE(t.stage.has("GemDraw10"));
}

// ---- signed in: the press runs again with the server's answer ----

namespace {

// A server that keeps one record and does what the rules say.
struct Signed : Altar {
  // Lets the test fill the player's state first and copies it to the server's record, so both
  // sides start out equal. Then it points the client at the loopback server and signs in. Nothing
  // may be pressed before that.
  explicit Signed(const std::function<void(Value& record)>& give) {
    give(state);
    record = state;
    server.on("/transaction", [this](const LoopbackServer::Call& call) {
      const Value asked = json::read_object(call.body);
      // Taken back as it is read, so one lost answer is lost once and the retry gets through.
      const bool lost = std::exchange(loses_next, false);
      // Asking the map for an unknown request makes an empty entry, which is how a new request is
      // told from a repeated one. The reference is filled in below once the operation is done.
      std::string& answer = answers[asked["request_id"].text()];
      // A repeated request gets the stored answer word for word. It neither runs the rules again
      // nor appears in asked_for, so the lists in the tests count operations done and not calls
      // received.
      if (!answer.empty()) return LoopbackServer::Answer{.body = answer};
      asked_for.push_back(asked["op"].text());
      // The rules work on a player made for this call, with the server's record in it. The
      // client's own profile is not touched from here.
      auto player = make<PlayerProfile>();
      player->state = record;
      const Value result = operations::run(*player, game.content, dice, asked["op"].text(), asked["args"]);
      record = player->state;
      answer = json::write(dict_of("result", result, "state", record, "revision", ++revision));
      // The connection is dropped only after the operation was done and its answer stored. That's
      // the hard case: the client can't tell whether its press counted, and asking again must not
      // do it twice.
      return LoopbackServer::Answer{.body = answer, .delay = 0.1, .hang_up = lost};
    });
    game.online_client->address.base = server.url();
    game.online_client->sign_in("token", "1", dict_of("state", record, "revision", revision));
  }
  // Waits until the client has nothing more to send or receive, then gives the page 0.4 seconds to
  // show it. A failed ASSERT here ends only this helper, so the test itself goes on.
  void settle() {
    ASSERT_TRUE(stage.wait_for([this] { return !game.online_client->busy() && !game.online_client->transactions().under_way(); }));
    stage.run(0.4);
  }

  LoopbackServer server;
  Value record;
  // The server rolls its own dice, so a client that showed its own results would differ from the
  // record.
  Random dice{5};
  int64_t revision = 1;
  std::vector<std::string> asked_for;
  std::map<std::string, std::string> answers;          // by request: asked again, it says the same
  bool loses_next = false;
};

}  // namespace

TEST(Combine, signed_in_each_press_is_done_once_and_shown_as_the_server_has_done_it) {
  // 90 cards allow two presses in a row. Each uses 40 at most, which makes ten results, the last
  // of them FusionReveal_9.
  Signed t([](Value& record) { record.set("cards", "max", dict_of("common", 90)); });
  t.open();
  t.stage.press("FusionMax");
  t.stage.press("FusionStart");
  t.settle();
  EXPECT_TRUE(t.stage.has("FusionReveal_9"));
  t.see_results();
  t.stage.run(1);
  // A single press asks for two operations: the ten results are acknowledged and the next fusion
  // is executed. Hence the four entries below for three presses.
  t.stage.press("FusionRevealAction");                 // seen, and the next forty
  t.settle();
  EXPECT_TRUE(t.stage.has("FusionReveal_9"));
  t.see_results();
  t.stage.press("FusionBack");
  t.settle();
  EXPECT_TRUE(t.stage.has("FusionMaterialsScroll"));
  const std::vector<std::string> once = {"fusion_rules.execute", "fusion_rules.acknowledge", "fusion_rules.execute", "fusion_rules.acknowledge"};
  EXPECT_EQ(t.asked_for, once);
  // After the last answer the client must hold exactly what the server holds, with nothing added
  // by its own reckoning.
  EXPECT_EQ(t.game.profile->state, t.record);
}

TEST(Combine, signed_in_a_lost_answer_is_asked_for_again_and_then_shown) {
  Signed t([](Value& record) {
    record.set("cards", "max", dict_of("common", 9));
    record.set("pick_axes", 10);
  });
  // The first settle() ends with the question whether to try again. Retry then sends the same
  // request, and the second settle() waits for the stored answer.
  auto press_without_answer = [&t](const char* name) {
    t.loses_next = true;
    t.stage.press(name);
    t.settle();
    t.stage.run(0.3);
    t.stage.press("Retry");
    t.settle();
  };
  t.open();
  t.stage.press("FusionMax");
  press_without_answer("FusionStart");
  ASSERT_TRUE(t.stage.has("FusionReveal_1"));
  t.see_results();
  press_without_answer("FusionBack");
  EXPECT_TRUE(t.stage.has("FusionMaterialsScroll"));
  dig_page::open(t.game);
  t.stage.run(0.3);
  press_without_answer("GemDraw10");
  t.stage.run(1);
  EXPECT_TRUE(t.stage.has("RevealCard_9"));
  // Six requests reached the server, but each operation was done once.
  const std::vector<std::string> once = {"fusion_rules.execute", "fusion_rules.acknowledge", "gem_rules.draw"};
  EXPECT_EQ(t.asked_for, once);
  EXPECT_EQ(t.game.profile->state, t.record);
}

TEST(Combine, signed_in_a_full_stash_is_named_as_well) {
  Value full;
  {
    // A game of its own fills the stash, because Signed needs the finished record when it is made.
    // It ends with the block, before the second stage is set up.
    Altar t;
    fill_stash(t.game, stash_rules::MAX_ITEMS);
    full = t.state;
  }
  full.set("fusion_pity", "gear:rare", 65);
  Signed t([&full](Value& record) { record = full; });
  t.open({.mode = "gear", .tier = "rare"});
  t.stage.press("FusionClaimGuaranteeAll");
  t.settle();
  EXPECT_TRUE(t.stage.shows("Not enough storage space"));
  // The server's record is looked at and not the client's state, since a refusal must leave the
  // points where they are really kept.
  EXPECT_EQ(t.record["fusion_pity"]["gear:rare"].whole(), 65);
}

TEST(Mine, signed_in_the_pickaxe_swings_while_the_server_digs) {
  Signed t([](Value& record) { record.set("pick_axes", 20); });
  // With skipping on there would be no swing to look for. It is turned on again below so that
  // see_gems() can hurry through the rest.
  t.game.settings->auto_skip = false;
  dig_page::open(t.game);
  t.stage.run(0.3);
  t.stage.press("GemDraw10");
  // Nothing has run since the press, so the answer can't have been shown yet. The swing fills that
  // wait.
  EXPECT_TRUE(t.stage.has("GemSwing"));
  t.settle();
  t.game.settings->auto_skip = true;
  t.stage.run(1.6);
  ASSERT_TRUE(t.stage.has("RevealCard_9"));
  t.see_gems();
  t.stage.run(1);
  t.stage.press("GachaRoll10");
  t.settle();
  t.stage.run(1);
  ASSERT_TRUE(t.stage.has("RevealCard_9"));
  t.see_gems();
  t.stage.press("GachaBack");
  t.settle();
  EXPECT_TRUE(t.stage.has("GemDraw10"));
  const std::vector<std::string> once = {"gem_rules.draw", "gem_rules.acknowledge", "gem_rules.draw", "gem_rules.acknowledge"};
  EXPECT_EQ(t.asked_for, once);
  EXPECT_EQ(t.game.profile->state, t.record);
}

// ---- what the pages say about chances is what the dice do ----

TEST(Odds, combining_succeeds_as_often_as_it_says_and_each_miss_counts_for_the_guarantee) {
  // 25 attempts in each press make 25,000 in all.
  constexpr int PRESSES = 1000, ATTEMPTS = 25;
  Altar t;
  const double chance = fusion_rules::config()["success_chance"].real();
  const int64_t limit = fusion_rules::config()["pity_limits"]["common"].whole();
  Random random(11);
  Value hundred = Value::list();
  // A hundred times the same id stands for a hundred copies of one card, four for each attempt.
  for (int i = 0; i < 4 * ATTEMPTS; i++) hundred.push("rat");
  int64_t wins = 0;
  for (int i = 0; i < PRESSES; i++) {
    // The count is set back to 100 before every press, so cards that came back from the last one
    // don't add up.
    t.state.set("monster_cards", "rat", "common", 4 * ATTEMPTS);
    const Value results = fusion_rules::execute(*t.game.profile, t.game.content, fusion_rules::quote(*t.game.profile, t.game.content, "monsters", "common", hundred), random);
    ASSERT_EQ(results.size(), size_t(ATTEMPTS));
    for (const auto& one : results.items()) wins += one["success"].flag();
    ASSERT_TRUE(fusion_rules::acknowledge(*t.game.profile));
  }
  // With 25,000 attempts the share strays by about 0.003 at most for one standard deviation, so
  // 0.01 is some three of them.
  EXPECT_NEAR(double(wins) / (PRESSES * ATTEMPTS), chance, 0.01);
  const int64_t misses = PRESSES * ATTEMPTS - wins;
  EXPECT_EQ(t.state["fusion_pity"]["monsters:common"].whole(), misses);
  int64_t sure = 0;
  // One claim may not pay out everything that is due, so it is repeated until nothing comes. The
  // results are acknowledged in between to clear them away.
  while (true) {
    const size_t more = fusion_rules::claim_guarantee_all(*t.game.profile, t.game.content, "monsters", "common", random).size();
    if (!more) break;
    sure += int64_t(more);
    fusion_rules::acknowledge(*t.game.profile);
  }
  // Whole guarantees are paid and the rest is kept: with 65 misses and a limit of 30 that would be
  // two cards and 5 points.
  EXPECT_EQ(sure, misses / limit);
  EXPECT_EQ(t.state["fusion_pity"]["monsters:common"].whole(), misses % limit);
}

TEST(Odds, the_mine_gives_every_rarity_and_kind_as_often_as_its_sheet_says) {
  const int DIGS = scratch::often(100'000), EACH = 10;
  Altar t;
  Random random(12);
  std::map<std::string, int> rarities, kinds;
  int shards = 0;
  for (int i = 0; i < DIGS; i++) {
    // Filled up for each dig, so the pickaxes never run out.
    t.state.set("pick_axes", EACH);
    const Value found = gem_rules::draw(*t.game.profile, EACH, random);
    ASSERT_EQ(found.size(), size_t(EACH));
    for (const auto& one : found.items()) {
      const Value gem = gem_rules::reward_definition(one["id"].text());
      // Shards are counted by rarity like any gem, but not by kind, because they have none of the
      // seven. The shares below are reckoned the same way.
      rarities[gem["tier"].text()]++;
      if (one["id"].text() == gem_rules::POTENTIAL_REWARD) shards++;
      else kinds[gem["kind"].text()]++;
    }
    t.state.set("item_inventory", "aetherite", 0);
    ASSERT_TRUE(gem_rules::acknowledge(*t.game.profile));
  }
  // An eighth of 0.05 is 0.00625 for the shards. The other 0.99375 is split evenly over seven
  // kinds, about 0.142 for each.
  const double ALL = DIGS * EACH, SR = 0.05, SHARDS = SR / 8;  // in SR a shard is as likely as each of the seven kinds
  // The band is five standard deviations of a count with that share, so it fits rare and common
  // things alike, and chance alone will hardly ever break it.
  auto expect = [=](std::string_view what, int count, double share) { EXPECT_NEAR(count, ALL * share, 5 * std::sqrt(ALL * share * (1 - share))) << what; };
  for (size_t i = 0; i < tiers::ALL.size(); i++) expect(tiers::ALL[i], rarities[std::string(tiers::ALL[i])], gem_rules::WEIGHTS[i] / 100.0);
  for (std::string_view kind : gem_rules::TYPES) expect(kind, kinds[std::string(kind)], (1 - SHARDS) / 7);
  expect("shards", shards, SHARDS);
}
