#include "game/rules/gem_rules.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"
#include "game/rules/tiers.h"

namespace gem_rules {
namespace {

constexpr int UR = 5, SR = 3, MOST_PENDING = 10;

// What a kind raises, and what its highest tier does besides.
struct Kind { const char* name; std::vector<Stat> stats; bool percent, grows; };
const Kind& kind_at(int place) {
  static const Kind KINDS[] = {
    {"Ruby",         {Stat::STR}, false, true},
    {"Amber",        {Stat::STR}, true,  false},
    {"Emerald",      {Stat::DEX}, false, true},
    {"Jade",         {Stat::DEX}, true,  false},
    {"Sapphire",     {Stat::INT}, false, true},
    {"Lapis Lazuli", {Stat::INT}, true,  false},
    {"Diamonds",     {Stat::STR, Stat::DEX, Stat::INT}, true, true},
  };
  return KINDS[place];
}

struct Gem { int kind = -1, tier = -1; };  // places in TYPES and tiers::ALL
Gem gem_of(const std::string& id) {
  const size_t cut = id.find(':');
  if (cut == std::string::npos) return {};
  const auto it = std::find(TYPES.begin(), TYPES.end(), id.substr(0, cut));
  const int tier = tiers::place(id.substr(cut + 1));
  return it == TYPES.end() || tier < 0 ? Gem{} : Gem{int(it - TYPES.begin()), tier};
}

bool pending_valid(const Value& receipt, const std::unordered_set<std::string>& gems) {
  const auto& id = receipt["id"].text();
  const auto& fragments = receipt["fragments"];
  if (receipt["duplicate"].kind() != Value::FLAG) return false;
  const bool duplicate = receipt["duplicate"].flag();
  if (id == POTENTIAL_REWARD) return !duplicate && maths::is_whole(receipt["quantity"], 1, 1) && maths::is_whole(fragments, 0, 0);
  const Gem gem = gem_of(id);
  return gem.kind >= 0 && gems.count(id) && maths::is_whole(fragments) && fragments.whole() == (duplicate ? FRAGMENTS[size_t(gem.tier)] : 0);
}

}  // namespace

void initialize(Value& state) {
  for (const char* key : {"pick_axes", "gem_fragments", "gem_draws"}) state_rules::add_missing(state, key, 0);
  for (const char* key : {"gems", "gem_pending"}) state_rules::add_missing(state, key, Value::list());
}

std::string id_of(std::string_view kind, std::string_view tier) { return std::string(kind) + ":" + std::string(tier); }

Value definition(const std::string& id) {
  const auto [kind, tier] = gem_of(id);
  if (kind < 0) return Value::dict();
  Value stats = Value::list();
  for (Stat stat : kind_at(kind).stats) stats.push(name_of(stat));
  return dict_of("id", id, "kind", TYPES[size_t(kind)], "tier", tiers::ALL[size_t(tier)], "name", kind_at(kind).name, "base", BASE[size_t(tier)],
                 "fragments", FRAGMENTS[size_t(tier)], "price", EXCHANGE[size_t(tier)], "stats", stats);
}

Value reward_definition(const std::string& id) {
  if (id != POTENTIAL_REWARD) return definition(id);
  return dict_of("id", id, "kind", "aetherite", "tier", "sr", "name", inventory_rules::catalog()["aetherite"]["name"], "quantity", 1,
                 "material", "aetherite");
}

Value all() {
  Value found = Value::list();
  for (const auto& kind : TYPES) for (const auto& tier : tiers::ALL) found.push(definition(id_of(kind, tier)));
  return found;
}

bool valid(const Value& state) {
  for (const char* key : {"pick_axes", "gem_fragments", "gem_draws"}) if (!maths::is_whole(state[key])) return false;
  if (!state["gems"].is_list() || !state["gem_pending"].is_list() || state["gem_pending"].size() > MOST_PENDING) return false;
  std::unordered_set<std::string> gems;
  for (const auto& id : state["gems"].items()) if (gem_of(id.text()).kind < 0 || !gems.insert(id.text()).second) return false;
  for (const auto& receipt : state["gem_pending"].items()) if (!pending_valid(receipt, gems)) return false;
  return true;
}

Modifiers modifiers(const Value& state) {
  Modifiers found;
  for (const auto& id : state["gems"].items()) {
    const auto [kind, tier] = gem_of(id.text());
    if (kind < 0) continue;
    for (Stat stat : kind_at(kind).stats) {
      found.push_back({stat, Modifier::FLAT, double(BASE[size_t(tier)])});
      if (tier == UR && kind_at(kind).percent) found.push_back({stat, Modifier::PERCENT, UR_PERCENT});
    }
  }
  return found;
}

Modifiers growth(const Value& state, double seconds) {
  const double ticks = std::floor(maths::clamp(seconds, 0.0, double(GROWTH_CAP)));
  Modifiers found;
  for (const auto& id : state["gems"].items()) {
    const auto [kind, tier] = gem_of(id.text());
    if (kind < 0 || tier != UR || !kind_at(kind).grows) continue;
    for (Stat stat : kind_at(kind).stats) found.push_back({stat, Modifier::FLAT, ticks});
  }
  return found;
}

std::string roll_tier(Random& random) {
  int64_t left = random.whole(0, 99);
  size_t tier = 0;
  while (left >= WEIGHTS[tier]) left -= WEIGHTS[tier++];
  return std::string(tiers::ALL[tier]);
}

Value receive(Value& state, const std::string& id) {
  if (id == POTENTIAL_REWARD) {
    if (!inventory_rules::add(state, "aetherite", 1)) return Value::dict();
    return dict_of("id", id, "duplicate", false, "fragments", 0, "quantity", 1);
  }
  const Gem gem = gem_of(id);
  if (gem.kind < 0) return Value::dict();
  const bool duplicate = state["gems"].lists(id);
  const int fragments = duplicate ? FRAGMENTS[size_t(gem.tier)] : 0;
  if (duplicate) state_rules::gain(state, "gem_fragments", fragments); else state.push("gems", id);
  return dict_of("id", id, "duplicate", duplicate, "fragments", fragments);
}

Value draw(PlayerProfile& profile, int count, Random& random) {
  if (auto reply = profile.server("gem_rules.draw", count)) return *reply;
  auto& state = profile.state;
  if (profile.loadout_locked || (count != 1 && count != 10) || !state["gem_pending"].empty() || state["pick_axes"].whole() < count)
    return Value::list();
  const Value previous = state;
  const uint64_t dice = random.state();
  initialize(state);
  state_rules::gain(state, "pick_axes", -count);
  Value found = Value::list();
  for (int i = 0; i < count; i++) {
    const std::string tier = roll_tier(random);
    const auto kind = size_t(random.whole(0, tier == tiers::ALL[SR] ? int64_t(TYPES.size()) : int64_t(TYPES.size()) - 1));
    const Value receipt = receive(state, kind == TYPES.size() ? POTENTIAL_REWARD : id_of(TYPES[kind], tier));
    if (receipt.empty()) {  // no room for it: nothing was dug
      state = previous;
      random.set_state(dice);
      return Value::list();
    }
    found.push(receipt);
  }
  state_rules::gain(state, "gem_draws", count);
  state.set("gem_pending", found);
  return profile.commit(previous, random, dice) ? found : Value::list();
}

bool can_exchange(const Value& state, const std::string& id) {
  const Gem gem = gem_of(id);
  return gem.kind >= 0 && !state["gems"].lists(id) && state["gem_fragments"].whole() >= EXCHANGE[size_t(gem.tier)];
}

bool exchange(PlayerProfile& profile, const std::string& id) {
  if (auto reply = profile.server("gem_rules.exchange", id)) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !can_exchange(state, id)) return false;
  const Value previous = state;
  initialize(state);
  state_rules::gain(state, "gem_fragments", -EXCHANGE[size_t(gem_of(id).tier)]);
  state.push("gems", id);
  return profile.commit(previous);
}

bool acknowledge(PlayerProfile& profile) {
  if (auto reply = profile.server("gem_rules.acknowledge")) return reply->flag();
  const Value previous = profile.state;
  profile.state.set("gem_pending", Value::list());
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"gem_rules.draw",        "dig", [](const Call& c) -> Value { return draw(c.profile, c.count(0), c.random); }},
    {"gem_rules.exchange",    "gem", [](const Call& c) -> Value { return exchange(c.profile, c.text(0)); }},
    {"gem_rules.acknowledge", "",    [](const Call& c) -> Value { return acknowledge(c.profile); }},
  };
  return LIST;
}

}  // namespace gem_rules
