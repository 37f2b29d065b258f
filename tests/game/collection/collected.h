// A player who has collected for a while, for tests and pictures of the book.
#pragma once
#include "game/hub/game.h"
#include "game/rules/boss_parts.h"
#include "game/rules/collection_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"

// `found`: the share of cards that they ever had, `kept`: the share of those that are in the book.
inline void fill_collection(Game& game, double found, double kept, uint64_t seed = 5) {
  Random dice(seed);
  Value& state = game.profile->state;
  Value book = Value::list(), heroes = Value::list(), monsters = Value::list();
  for (const Value& card : collection_rules::entries().items()) {
    if (dice.unit() >= found) continue;
    (card.has("monster_id") ? monsters : heroes).push(card["id"]);
    if (dice.unit() < kept && !card.has("material")) book.push(card["id"]);
  }
  state.set("collections", book);
  state.set("card_history", heroes);
  state.set("monster_card_history", monsters);
  for (const std::string& boss : boss_parts::boss_ids())
    for (const Value& part : boss_parts::parts().items()) if (dice.unit() < found) boss_parts::add(state, boss, part.text(), dice.whole(1, 4));
  Value gems = Value::list();
  for (const Value& gem : gem_rules::all().items()) if (dice.unit() < found) gems.push(gem["id"]);
  state.set("gems", gems);
  state.set("gem_fragments", 86);
  for (const char* bucket : {"produce", "foods"}) {
    Value known = Value::list();
    for (const auto& [id, one] : farm_rules::config()[std::string_view(bucket) == "foods" ? "foods" : "crops"].entries()) if (dice.unit() < found) known.push(id);
    state.set("farm", "discovered", bucket, known);
  }
}
