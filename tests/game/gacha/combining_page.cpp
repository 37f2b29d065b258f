// Combining, its results, the rewards that wait, and the mine.
#include "game/gacha/combine_page.h"
#include "game/gacha/combine_results.h"
#include "game/gacha/dig_page.h"
#include "game/gacha/receipts_page.h"
#include "game/rules/card_rewards.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gem_rules.h"
#include "game/settings/user_settings.h"
#include "stage/stash.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// Fills a profile with enough of everything for the pages to look lived in. The card count runs 3,
// 5, 7 and round again, since 2 + 3 × 7 % 6 is 5, then 7, then 3. The rewards are received in a
// fixed order because pages below open them by number: "card_1" is the ssr rose and "card_2" the
// ur saki.
Game& with_cards(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  fill_stash(game, 320);
  int count = 3;
  for (const char* hero : {"emily", "kenny", "lucas", "marry", "noah", "joy", "steve", "john", "charlotte", "rose", "max", "evelyn"}) {
    for (const char* tier : {"common", "uncommon", "rare", "sr", "ssr"}) state.set("cards", hero, tier, count);
    state.push("owned_heroes", hero);
    count = 2 + count * 7 % 6;
  }
  for (const char* monster : {"rat", "mantis"}) state.set("monster_cards", monster, dict_of("common", 14, "rare", 6, "sr", 5));
  state.set("fusion_pity", dict_of("cards:sr", 26, "cards:common", 65, "gear:common", 30));
  const Value pool = list_of("emily", "rose", "saki", "jane", "kenny");
  state.set("diamonds", 4250);
  card_rewards::receive(state, "rose", "ssr", "gacha", pool);
  card_rewards::receive(state, "saki", "ur", "fusion", pool);
  card_rewards::receive(state, "kenny", "sr", "box", pool);
  return game;
}

void press(Item& page, double at, const char* name) {
  // The button is looked up when the time comes, not when the press is planned, so it may belong
  // to a page that opens later. One that isn't there is passed over quietly. Only the pointer to
  // the name is kept, so pass a literal or something else that outlives the wait.
  after(page, at, [&page, name] { if (Button* button = page.find<Button>(name)) button->press(); });
}

// An id stands for one copy, so the same hero may be named several times. The eight ids of the
// "combine" page hold emily three times and make two fusions of four.
combine_page::Look chosen(const char* mode, const char* tier, std::initializer_list<const char*> ids) {
  combine_page::Look look{.mode = mode, .tier = tier};
  for (const char* id : ids) look.selected.push(id);
  return look;
}

// So many attempts, of which every third succeeds.
Value results(Game& game, const char* mode, const char* source, const char* next, int count) {
  // A fixed seed gives the same gear at each run, so pictures can be compared.
  Random dice(4);
  const char* const heroes[] = {"emily", "saki", "rose", "kenny", "john"};
  Value all = Value::list();
  for (int i = 0; i < count; i++) {
    // Indexes 1, 4, 7 and so on succeed: three of ten, eight of 25, the second of two, and none
    // when there is only one.
    const bool good = i % 3 == 1;
    Value one = dict_of("success", good, "guaranteed", false, "mode", mode, "source_tier", source, "tier_id", good ? next : source, "points", i, "limit", 30);
    if (!good) one.set("returned", true);
    // The mode is compared as a std::string because two char pointers would compare addresses, not
    // letters. Any mode other than cards and monsters, "gloves" included, gets a piece of gear.
    if (mode == std::string("cards")) one.set("hero_id", heroes[i % 5]);
    else if (mode == std::string("monsters")) one.set("monster_id", i % 2 ? "rat" : "mantis");
    else one.set("item", gear::generate(i % 2 ? "hat" : "boots", good ? next : source, dice, gear::config()));
    all.push(one);
  }
  game.settings->auto_skip = false;
  return all;
}

void opened(Item& page, const char* mode, const char* source, const char* next, int count, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = with_cards(page, theme);
  const Value all = results(game, mode, source, next, count);
  // This has to come after results(), which leaves auto_skip off.
  game.settings->auto_skip = true;
  combine_results::open(game, all);
  press(page, 0.1, "FusionOpenAll");
}

Game& at_the_mine(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  game.profile->state.set("pick_axes", 37);
  game.profile->state.set("gem_fragments", 86);
  game.profile->state.set("fusion_pity", "gear:common", 30);
  return game;
}

}  // namespace

SNAP_PAGE("combine") { combine_page::open(with_cards(page), chosen("cards", "sr", {"emily", "kenny", "lucas", "marry", "emily", "kenny", "lucas", "emily"})); }
SNAP_PAGE("combine_dark") { combine_page::open(with_cards(page, "honey_dark"), chosen("cards", "sr", {"emily", "kenny", "lucas", "marry", "emily", "kenny", "lucas", "emily"})); }
// No stash or cards are filled in here, unlike the pages around it.
SNAP_PAGE("combine_none") { combine_page::open(over_clearing(page)); }  // a player's first evening
SNAP_PAGE("combine_gear") {
  combine_page::open(with_cards(page), {.mode = "gear"});
  press(page, 0.3, "FusionAutoPick");
}
SNAP_PAGE("combine_monsters") {
  combine_page::open(with_cards(page), {.mode = "monsters"});
  // One step of FusionMore fills the altar up to a whole fusion.
  press(page, 0.3, "FusionMore");
}
SNAP_PAGE("combine_stages") {
  combine_page::open(with_cards(page), {.mode = "monsters"});
  press(page, 0.3, "FusionStageFilter");
}
SNAP_PAGE("combine_help") {
  combine_page::open(with_cards(page), {.mode = "gear"});
  press(page, 0.3, "FusionHelp");
}
SNAP_PAGE("combine_upgraded") {
  Game& game = with_cards(page);
  Value& state = game.profile->state;
  const Value pool = fusion_rules::available(*game.profile, game.content, "gear", "rare");
  combine_page::Look look{.mode = "gear", .tier = "rare"};
  // The pool must hold at least four rare pieces. Each is raised to level 3 before the question
  // opens, because the question is about upgraded gear.
  for (int i = 0; i < 4; i++) {
    state.set("gear", pool[i].text(), "level", 3);
    look.selected.push(pool[i]);
  }
  // Opens the question directly, without the page's Start button being pressed.
  combine_page::confirm(game, look);
}
// How it moves: snap combine_press --film 5 --out /tmp/film
SNAP_PAGE("combine_press") {
  Game& game = with_cards(page);
  // With auto_skip off the fusion plays out in full, which is what the film is for. The times
  // below all count from the opening, so Open All at 3.6 leaves 2.9 seconds after Start.
  game.settings->auto_skip = false;
  combine_page::open(game, {.tier = "uncommon"});
  press(page, 0.2, "FusionAutoPick");
  press(page, 0.7, "FusionStart");
  press(page, 3.6, "FusionOpenAll");
}
SNAP_PAGE("combined") { opened(page, "cards", "common", "uncommon", 10); }
SNAP_PAGE("combined_dark") { opened(page, "gear", "uncommon", "rare", 10, "lavender_dark"); }
SNAP_PAGE("combined_many") { opened(page, "monsters", "common", "uncommon", 25); }
SNAP_PAGE("combined_two") { opened(page, "cards", "common", "uncommon", 2); }
// A single result has index 0, so this page shows a miss.
SNAP_PAGE("combined_one") { opened(page, "gloves", "common", "uncommon", 1); }
SNAP_PAGE("receipts") { receipts_page::open(with_cards(page), "card_2"); }
SNAP_PAGE("receipts_reroll") {
  Game& game = with_cards(page);
  // Replaces the 4,250 from with_cards() before the page opens. The press below spends nothing
  // yet, as a reroll is asked about first.
  game.profile->state.set("diamonds", 12'000);
  receipts_page::open(game, "card_2");
  press(page, 0.3, "RerollReceipt");
}
SNAP_PAGE("receipts_dark") {
  Game& game = with_cards(page, "honey_dark");
  // Rerolls through the rules and not through the page, so no question comes up. They must be done
  // before the page opens to be in the picture.
  for (int i = 0; i < 3; i++) card_rewards::reroll(*game.profile, "card_1", game.rng);
  receipts_page::open(game, "card_1");
}
SNAP_PAGE("receipts_claimed") {                        // the last of them: the card stays in sight
  Game& game = over_clearing(page);
  card_rewards::receive(game.profile->state, "rose", "ssr", "gacha", list_of("rose", "saki"));
  receipts_page::open(game);
  press(page, 0.3, "ClaimReceipt");
}
SNAP_PAGE("receipts_none") { receipts_page::open(over_clearing(page)); }
SNAP_PAGE("gems") { dig_page::open(at_the_mine(page)); }
SNAP_PAGE("gems_dark") { dig_page::open(at_the_mine(page, "honey_dark")); }
// How it moves: snap gems_dug --film 6 --out /tmp/film
SNAP_PAGE("gems_dug") {
  dig_page::open(at_the_mine(page));
  // The draw starts at 1.3 seconds and the cards are opened at 4, both counted from the start of
  // the page.
  press(page, 1.3, "GemDraw10");
  press(page, 4, "GachaOpenAll");
}
SNAP_PAGE("gems_found") {
  Game& game = at_the_mine(page);
  game.settings->auto_skip = true;
  // The player already has one common gem of four kinds before the draw.
  for (const char* gem : {"ruby:common", "jade:common", "amber:common", "diamonds:common"}) game.profile->state.push("gems", gem);
  Random dice(3);
  // The draw is made before the page opens, and the page then shows the gems that wait. So the
  // picture needs no press on the draw button, and the seed above fixes which ten come.
  gem_rules::draw(*game.profile, 10, dice);
  dig_page::open(game);
  press(page, 1, "GachaOpenAll");
  // Eight presses, from 2.0 to 3.4 seconds, alternate between the two buttons that end a rare
  // gem's moment. How many moments there are needn't be known, since press() passes over a button
  // that isn't there.
  for (int i = 0; i < 8; i++) press(page, 2 + 0.2 * i, i % 2 ? "CelebrationContinue" : "CutsceneSkip");
}
