/*
 * Ranks the player's heroes and cards and builds the frame that the hero and card pages share. The
 * chosen order and hero are kept as marks on the camp, or on the game when no camp is open, so
 * they outlast a single page. Both sorting functions build tuples that compare from left to right,
 * with worth() negated so that the best comes first. The sort button stores the next order and
 * opens the same page again.
 */
#include "game/lobby/roster.h"
#include <algorithm>
#include <tuple>
#include "base/maths.h"
#include "game/collection/hero_portrait.h"
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/look/paper.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace roster {
namespace {

constexpr const char *ORDER = "roster_order", *HERO = "roster_hero";  // marks on the camp
// Indexed by the value of Order, so the two must keep the same sequence. The length of this list
// also sets where the sort button wraps around.
const Text CAPTIONS[] = {"Sort: Rarity", "Sort: Name", "Sort: STR", "Sort: DEX", "Sort: INT", "Sort: CP"};

const Value& remembered(const Game& game) { return game.base_menu ? game.base_menu->marks : game.marks; }
void remember(Game& game, const char* what, const Value& value) { (game.base_menu ? game.base_menu->marks : game.marks).set(what, value); }

// By what a card is ranked. Stats that differ by rounding alone are the same.
int64_t worth(const Game& game, const Card& card, Order order) {
  // All cards are worth the same here, which leaves the decision to the name in the next field of
  // the tuple.
  if (order == Order::NAME) return 0;
  if (order == Order::RARITY) return tiers::place(card.tier);
  if (order == Order::CP) return combat_power::card_cp(*game.profile, game.content, card.hero, card.tier, game.data);
  // Counts from STR, so KEYS must list the stats in the same sequence as Order does.
  const Stat stat = attribute_rules::KEYS[size_t(order) - size_t(Order::STR)];
  // Kept to three decimals as a whole number: 12.3456 becomes 12346, and so does 12.34561.
  return maths::round(game.profile->card_only_stats(game.content, card.hero, card.tier)[stat] * 1000);
}

const std::string& name_of_hero(const Game& game, const std::string& hero) { return game.content["heroes"][hero]["display_name"].text(); }

}  // namespace

Order order(const Game& game) { return Order(remembered(game)[ORDER].whole()); }

std::vector<std::string> sorted_heroes(const Game& game, Order order) {
  std::vector<std::tuple<int64_t, std::string, std::string>> ranked;  // the least comes first
  for (const Value& one : game.profile->state["owned_heroes"].items()) {
    const std::string hero = one.id();
    if (!game.content["heroes"].has(hero)) continue;
    // Worths of 30 and 20 become -30 and -20, so 30 sorts first. The name is filled in only for
    // the order by name; otherwise equal heroes are settled by their id, which keeps the result
    // steady.
    ranked.emplace_back(-worth(game, {hero, game.profile->current_card_tier(hero)}, order), order == Order::NAME ? name_of_hero(game, hero) : "", hero);
  }
  std::sort(ranked.begin(), ranked.end());
  std::vector<std::string> heroes;
  for (const auto& [rank, name, hero] : ranked) heroes.push_back(hero);
  return heroes;
}

std::vector<Card> sorted_owned_cards(const Game& game, Order order) {
  std::vector<std::tuple<int64_t, std::string, int, std::string>> ranked;
  for (const auto& [hero, counts] : game.profile->state["cards"].entries()) {
    if (!game.content["heroes"].has(hero)) continue;
    for (std::string_view tier : tiers::ALL) {
      const Card card{hero, std::string(tier)};
      // Each tier held at least once gives one entry, however many copies there are. Equal worth
      // is settled by name, then by the higher tier through the negated place.
      if (game.profile->card_count(hero, card.tier) > 0) ranked.emplace_back(-worth(game, card, order), name_of_hero(game, hero), -tiers::place(tier), hero);
    }
  }
  std::sort(ranked.begin(), ranked.end());
  std::vector<Card> cards;
  // Turns the negated place back into a tier: -4 reads ALL[4]. This relies on tiers::place being
  // the index in tiers::ALL.
  for (const auto& [rank, name, tier, hero] : ranked) cards.push_back({hero, std::string(tiers::ALL[size_t(-tier)])});
  return cards;
}

std::string shown_hero(const Game& game, const std::vector<std::string>& heroes) {
  const std::string& chosen = remembered(game)[HERO].text();
  // A remembered hero counts only while it is in the given list. Otherwise the first one is shown,
  // or an empty id when there is none, for which open_page() draws an empty well.
  if (std::find(heroes.begin(), heroes.end(), chosen) != heroes.end()) return chosen;
  return heroes.empty() ? "" : heroes.front();
}
// Only stores the choice; the page has to be opened again to show it.
void show_hero(Game& game, const std::string& hero) { remember(game, HERO, hero); }

Panel& open_page(Game& game, Tab tab, const std::string& hero) {
  const bool cards = tab == Tab::CARDS;
  Panel& page = game.open_modal(cards ? Text("CHARACTER / CARDS") : Text("CHARACTER / HEROES"), 650, 1200);
  if (hero.empty()) well(page, SHOWCASE, 18);
  else hero_portrait::add(game, page, SHOWCASE, hero, game.profile->current_card_tier(hero));

  // The tabs stand on the upper edge of the sheets, so taller ones for small screens grow upwards.
  const float high = game.is_small() ? 54 : 45, top = SHEETS.y - high;
  game.folder_tab(page, "Heroes", {SHEETS.x + 12, top, 150, high}, [&game] { places::open(game, "heroes"); }, !cards);
  Button& other = game.folder_tab(page, "Cards", {SHEETS.x + 168, top, 150, high}, [&game] { places::open(game, "owned_cards"); }, cards);
  if (!cards) new_marks::dot(game, other, "heroes");

  const size_t now = size_t(order(game));
  named("CharacterSort", game.button(page, CAPTIONS[now], {SHEETS.right() - 184, top - 1, 184, high - 5}, [&game, now, cards] {
    // After the last caption the order returns to the first: (5 + 1) % 6 is 0. It is stored before
    // the page opens, because the new page reads it for its caption and its sorting.
    remember(game, ORDER, (now + 1) % std::size(CAPTIONS));
    game.turn_page();
    places::open(game, cards ? "owned_cards" : "heroes");
  }, 17));
  return page;
}

}  // namespace roster
