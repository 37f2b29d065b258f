// The player's heroes and cards.
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// `heroes`: how many of them the player has. The cards of the last one are new.
Game& collector(Item& page, std::string_view theme, size_t heroes) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  Value owned = Value::list(), cards = Value::dict();
  // The cards start empty, so the first sync below knows just those given out in the loop.
  state.set("cards", cards);
  size_t i = 0;
  for (const auto& [hero, record] : game.content["heroes"].entries()) {
    if (i == heroes) break;
    // Everything given so far becomes known here, before the last hero's cards are added. The sync
    // after the loop then finds those as new.
    if (i + 1 == heroes) new_marks::sync(game);
    owned.push(hero);
    // Hero i gets i % 6 + 1 tiers, in differing numbers from 1 to 12. Hero 5 holds six tiers, and
    // of tier 2 it has (5 + 14) % 12 + 1 = 8 cards.
    for (size_t tier = 0; tier <= i % 6; tier++) cards.set(hero, std::string(tiers::ALL[tier]), (i + 7 * tier) % 12 + 1);
    state.set("enhancement", hero, int(i % 9));
    // Stored after each hero, because the sync before the last one reads the cards from the state.
    state.set("cards", cards);
    i++;
  }
  state.set("owned_heroes", owned);
  new_marks::sync(game);
  return game;
}

}  // namespace

SNAP_PAGE("heroes") { places::open(collector(page, ui_theme::DEFAULT, 11), "heroes", dict_of("hero", "lucas")); }
SNAP_PAGE("heroes_dark") { places::open(collector(page, "honey_dark", 15), "heroes"); }
SNAP_PAGE("heroes_first") { places::open(collector(page, ui_theme::DEFAULT, 1), "heroes"); }
SNAP_PAGE("heroes_none") { places::open(collector(page, ui_theme::DEFAULT, 0), "heroes"); }
SNAP_PAGE("owned_cards") { places::open(collector(page, ui_theme::DEFAULT, 15), "owned_cards"); }
SNAP_PAGE("owned_cards_dark") { places::open(collector(page, "honey_dark", 6), "owned_cards"); }
