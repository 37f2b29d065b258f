#include "game/rules/inventory_rules.h"
#include <algorithm>
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

namespace inventory_rules {
namespace {

using state_rules::MOST;
constexpr int64_t MOST_UNITS = 1'000'000;

const Exchange* offer_of(const std::string& id) {
  const auto found = std::find_if(EXCHANGES.begin(), EXCHANGES.end(), [&](const Exchange& e) { return id == e.id; });
  return found == EXCHANGES.end() ? nullptr : &*found;
}

}  // namespace

Value catalog() { return package::document("data/inventory_items.json"); }

void initialize(Value& state) {
  state_rules::add_missing(state, "item_inventory", Value::dict());
  if (state["reward_boxes"].empty() && state.has("reward_boxes")) return;
  // Boxes were once counted apart. One that finds no room stays where it is.
  Value left = Value::dict();
  for (const auto& [box, count] : state["reward_boxes"].entries())
    if (count.whole() > 0 && !add(state, "card_box_" + box, count.whole())) left.set(box, count);
  state.set("reward_boxes", left);
}

int64_t count(const Value& state, const std::string& id) { return state["item_inventory"][id].whole(); }

bool add(Value& state, const std::string& id, int64_t amount) {
  if (amount < 1 || amount > MOST || !catalog().has(id)) return false;
  const int64_t held = count(state, id);
  if (held > MOST - amount) return false;
  state.set("item_inventory", id, held + amount);
  return true;
}

bool exchange(PlayerProfile& profile, const std::string& id, int64_t quantity) {
  if (auto reply = profile.server("inventory_rules.exchange", id, quantity)) return reply->flag();
  const Exchange* offer = offer_of(id);
  if (profile.loadout_locked || !offer || quantity < 1 || quantity > MOST_UNITS) return false;

  auto& state = profile.state;
  const int64_t cost = offer->cost * quantity, amount = offer->amount * quantity;
  if (state[offer->pays].whole() < cost || state[offer->receives].whole() > MOST - amount) return false;
  const Value previous = state;
  state_rules::gain(state, offer->pays, -cost);
  if (!offer->item) {
    state_rules::gain(state, offer->receives, amount);
  } else if (!add(state, offer->receives, amount)) {
    state = previous;
    return false;
  }
  return profile.commit(previous);
}

int64_t most_exchanged(const Value& state, const std::string& id) {
  const Exchange* offer = offer_of(id);
  if (!offer) return 0;
  const int64_t held = offer->item ? count(state, offer->receives) : state[offer->receives].whole();
  return std::max<int64_t>(0, std::min({MOST_UNITS, state[offer->pays].whole() / offer->cost, (MOST - held) / offer->amount}));
}

bool valid(const Value& state) {
  if (!state["item_inventory"].is_dict()) return false;
  const Value known = catalog();
  for (const auto& [id, count] : state["item_inventory"].entries())
    if (!known.has(id) || !maths::is_whole(count, 0, MOST)) return false;
  return true;
}

operations::List offered() {
  // Gold and Cash buy each other at a gain. A server sells only what its shop shows, or money would have no end.
  static const auto sell = [](const operations::Call& c) -> Value {
    return !(c.server && outpost_shop::hidden_offers().lists(c.text(0))) && exchange(c.profile, c.text(0), c.whole(1));
  };
  static const operations::Operation LIST[] = {
    {"inventory_rules.exchange", "exchange count", sell},
  };
  return LIST;
}

}  // namespace inventory_rules
