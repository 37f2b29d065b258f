#include "game/hub/places.h"
#include <algorithm>
#include "base/must.h"
#include "game/hub/game.h"
#include "game/look/notification_dot.h"

// Each of these pages lists the names under which it can be opened, in its own .cpp:
//   places::List places_here() {
//     static const places::Place LIST[] = {{"profiles", [](Game& game, const Value&) { open(game); }}};
//     return LIST;
//   }
#define PAGES(X)        \
  X(achievements_page)  \
  X(book)               \
  X(boss_page)          \
  X(card_guide_page)    \
  X(cards_page)         \
  X(combine_page)       \
  X(credits_page)       \
  X(defender_page)      \
  X(dig_page)           \
  X(draw_page)          \
  X(enhance_page)       \
  X(food_slots)         \
  X(friends_page)       \
  X(garden)             \
  X(gift_code)          \
  X(guild_page)         \
  X(hero_stats_page)    \
  X(heroes_page)        \
  X(items_page)         \
  X(kitchen_page)       \
  X(leaderboard_page)   \
  X(lore_page)          \
  X(mailbox)            \
  X(market_page)        \
  X(mission_page)       \
  X(pack_page)          \
  X(pass_page)          \
  X(pause_menu)         \
  X(player_card)        \
  X(profile_page)       \
  X(profile_slots_page) \
  X(quests)             \
  X(raid_hero_page)     \
  X(receipts_page)      \
  X(rename_dialog)      \
  X(reroll_page)        \
  X(run_cards_page)     \
  X(seed_shop)          \
  X(server_events)      \
  X(settings_page)      \
  X(shop_page)          \
  X(storage_page)       \
  X(talents_page)       \
  X(upgrade_page)       \
  X(world_boss_page)

#define DECLARE(page) namespace page { places::List places_here(); }
PAGES(DECLARE)
#undef DECLARE

namespace places {
namespace {

const Place* find(std::string_view name) {
  static const std::vector<Place> all = [] {
    std::vector<Place> found;
#define ADD(page) for (const Place& place : page::places_here()) found.push_back(place);
    PAGES(ADD)
#undef ADD
    return found;
  }();
  auto place = std::find_if(all.begin(), all.end(), [name](const Place& one) { return name == one.name; });
  if (place != all.end()) return &*place;
  if (!name.empty()) must(false, "a module named in hub/places.cpp has a page called " + std::string(name));
  return nullptr;
}

}  // namespace

void open(Game& game, std::string_view name, const Value& with) {
  if (const Place* place = find(name)) place->open(game, with);
}

bool waits(const Game& game, std::string_view name) {
  const Place* place = find(name);
  return place && place->waits && place->waits(game);
}

Button& button(Game& game, Node& parent, Text caption, Rect at, std::string name, int size) {
  Button& made = game.button(parent, std::move(caption), at, [&game, name] { open(game, name); }, size);
  const Place* place = find(name);
  made.disabled = !place;
  if (place && place->waits) notification_dot(made, [&game, name] { return waits(game, name); });
  return made;
}

}  // namespace places
