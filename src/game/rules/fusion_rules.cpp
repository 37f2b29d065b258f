#include "game/rules/fusion_rules.h"
#include <algorithm>
#include <unordered_map>
#include "base/package.h"
#include "game/rules/card_rewards.h"
#include "game/rules/gear.h"
#include "game/rules/gear_lock.h"
#include "game/rules/monster_cards.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/refusals.h"
#include "game/rules/stash_rules.h"
#include "game/rules/state_rules.h"

namespace fusion_rules {
namespace {

constexpr int64_t MOST_LISTED = 1000;  // copies of one card, or results of one claim, however many a record says
constexpr const char* MADE_SLOTS[] = {"glasses", "shirt", "vest", "hat", "boots"};

bool is_mode(const std::string& mode) { return std::find(MODES.begin(), MODES.end(), mode) != MODES.end(); }
bool is_source(const std::string& tier) { return tiers::known(tier) && tier != tiers::ALL.back(); }
std::string next_tier(const std::string& tier) { return std::string(tiers::ALL[size_t(tiers::place(tier)) + 1]); }

// Gear may be switched off in the data; then nothing is used up for it.
bool can_make(const std::string& mode, const std::string& tier) {
  if (mode == "cards" || mode == "monsters") return true;
  Random scratch(1);
  return !gear::generate("hat", tier, scratch, gear::config()).empty();
}

Value make_gear(Value& state, const std::string& mode, const std::string& tier, Random& random) {
  const std::string slot = mode == "gloves" ? "gloves" : MADE_SLOTS[random.whole(0, 4)];
  Value piece = gear::generate(slot, tier, random, gear::config());
  Value weights = Value::dict();
  for (const auto& each : tiers::ALL) if (tiers::place(each) <= tiers::place(tier)) weights.set(each, each == tier ? 4 : 1);
  const Value multipliers = progression_rules::drops()["option_multipliers"];
  for (size_t i = 0; i < piece["options"].size(); i++) {
    const std::string option_tier = progression_rules::weighted(weights, random);
    piece.set("options", i, "tier", option_tier);
    piece.set("options", i, "value", piece["options"][i]["value"].real() * multipliers[option_tier].real(1));
  }
  int64_t serial = state["fusion_serial"].whole() + 1;
  while (state["gear"].has("fusion_" + std::to_string(serial))) serial++;
  const std::string uid = "fusion_" + std::to_string(serial);
  state.set("fusion_serial", serial);
  state.set("gear", uid, piece);
  return dict_of("uid", uid, "item", piece);
}

void merge(Value& result, const Value& fields) {
  for (const auto& [name, value] : fields.entries()) result.set(name, value);
}

void use_up(Value& state, const std::string& mode, const std::string& tier, const std::string& id) {
  if (mode == "monsters") monster_cards::add(state, id, tier, -1);
  else if (mode == "cards") state.set("cards", id, tier, state["cards"][id][tier].whole() - 1);
  else state.erase("gear", id);
}

// One of the four goes back to the player.
Value give_back(Value& state, const Value& previous, const std::string& mode, const std::string& tier, const std::string& id) {
  if (mode == "monsters") {
    monster_cards::add(state, id, tier, 1);
    return dict_of("monster_id", id, "returned", true);
  }
  if (mode == "cards") {
    state.set("cards", id, tier, state["cards"][id][tier].whole() + 1);
    return dict_of("hero_id", id, "returned", true);
  }
  state.set("gear", id, previous["gear"][id]);
  return dict_of("uid", id, "item", previous["gear"][id], "returned", true);
}

// So many more results find a place. Cards and monster cards always do.
int64_t room_for(const Value& state, const std::string& mode) {
  return mode == "gear" || mode == "gloves" ? stash_rules::room(state) : MOST_LISTED;
}

Value guaranteed(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random, int64_t most) {
  auto& state = profile.state;
  if (profile.loadout_locked || !is_mode(mode) || !is_source(tier) || !state["fusion_pending"].empty()) return Value::list();
  const std::string target = next_tier(tier);
  const int64_t limit = std::max<int64_t>(1, config()["pity_limits"][tier].whole());
  int64_t points = state["fusion_pity"][key(mode, tier)].whole();
  if (points < limit || !can_make(mode, target)) return Value::list();
  const int64_t count = std::min({points / limit, most, room_for(state, mode)});
  if (count == 0) {
    profile.error = refusals::NO_ROOM;
    return Value::list();
  }

  const Value previous = state;
  const uint64_t dice = random.state();
  Value results = Value::list();
  for (int64_t i = 0; i < count; i++) {
    points -= limit;
    Value result = dict_of("success", true, "guaranteed", true, "mode", mode, "source_tier", tier, "tier_id", target, "points", points,
                           "limit", limit);
    merge(result, grant_result(profile, content, mode, target, random, "guarantee"));
    results.push(result);
  }
  state.set("fusion_pity", key(mode, tier), points);
  state.set("fusion_pending", results);
  return profile.commit(previous, random, dice) ? results : Value::list();
}

}  // namespace

Value config() { return package::document("data/fusion.json"); }
std::string key(const std::string& mode, const std::string& tier) { return mode + ":" + tier; }
int max_per_fuse(const std::string& mode) { return mode == "monsters" ? 100 : 40; }
double chance() { return config()["success_chance"].real(); }

Value pick_max(const Value& pool, const std::string& mode) {
  const size_t count = std::min(pool.size(), size_t(max_per_fuse(mode))) / FUSE * FUSE;
  Value picked = Value::list();
  for (size_t i = 0; i < count; i++) picked.push(pool[i]);
  return picked;
}

Value available(const PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier) {
  const auto& state = profile.state;
  Value pool = Value::list();
  if (mode == "cards") {
    for (const auto& [id, hero] : content["heroes"].entries())
      for (int64_t i = std::min(MOST_LISTED, profile.spendable_card_count(id, tier)); i > 0; i--) pool.push(id);
  } else if (mode == "monsters") {
    for (const auto& monster : monster_cards::catalog().items())
      for (int64_t i = std::min(MOST_LISTED, monster_cards::count(state, monster["id"].text(), tier)); i > 0; i--) pool.push(monster["id"]);
  } else {
    const auto kept = gear_lock::protected_uids(state);
    for (const auto& [uid, piece] : state["gear"].entries())
      if (piece["tier"].text() == tier && (piece["slot"].text() == "gloves") == (mode == "gloves") && !kept.count(uid)) pool.push(uid);
  }
  return pool;
}

Value quote(const PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, const Value& selected) {
  if (profile.loadout_locked || !is_mode(mode) || !is_source(tier) || !selected.is_list()) return Value::dict();
  if (selected.size() < FUSE || selected.size() > size_t(max_per_fuse(mode)) || selected.size() % FUSE) return Value::dict();
  std::unordered_map<std::string, int> left;
  const Value pool = available(profile, content, mode, tier);
  for (const auto& id : pool.items()) left[id.text()]++;
  const std::string stage = monster_cards::stage_of(selected[0].text());
  int upgraded = 0;
  for (const auto& id : selected.items()) {
    if (left[id.text()]-- <= 0) return Value::dict();
    if (mode == "monsters" && monster_cards::stage_of(id.text()) != stage) return Value::dict();
    if (mode == "gear" || mode == "gloves") upgraded += profile.state["gear"][id.text()]["level"].whole() > 0;
  }
  return dict_of("mode", mode, "tier", tier, "selected", selected, "attempts", selected.size() / FUSE, "upgraded", upgraded);
}

Value grant_result(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random, const char* source) {
  Value& state = profile.state;
  if (mode == "gear" || mode == "gloves") return make_gear(state, mode, tier, random);
  if (mode == "cards") {
    Value heroes = Value::list();
    for (const auto& [id, hero] : content["heroes"].entries()) heroes.push(id);
    const std::string hero = heroes[random.whole(0, int64_t(heroes.size()) - 1)].text();
    return card_rewards::receive(state, hero, tier, source, heroes);
  }
  std::vector<std::string> known;
  for (const auto& monster : monster_cards::catalog().items()) {
    const auto& id = monster["id"].text();
    if (std::any_of(tiers::ALL.begin(), tiers::ALL.end(),
                    [&](auto each) { return monster_cards::discovered(state, id, std::string(each)); }))
      known.push_back(id);
  }
  if (known.empty()) known.push_back(monster_cards::catalog()[0]["id"].text());
  const std::string monster = random.pick(known);
  monster_cards::add(state, monster, tier, 1);
  return dict_of("monster_id", monster);
}

Value execute(PlayerProfile& profile, const Value& content, const Value& expected, Random& random, bool allow_upgraded) {
  if (auto reply = profile.server("fusion_rules.execute", expected, allow_upgraded)) return *reply;
  auto& state = profile.state;
  const std::string mode = expected["mode"].text(), tier = expected["tier"].text();
  const Value now = quote(profile, content, mode, tier, expected["selected"]);
  if (!state["fusion_pending"].empty() || now.empty() || !(now == expected)) return Value::list();
  if ((now["upgraded"].whole() > 0 && !allow_upgraded) || !can_make(mode, next_tier(tier))) return Value::list();

  const Value previous = state, rules = config();
  const uint64_t dice = random.state();
  state_rules::initialize(state);
  const std::string target = next_tier(tier);
  int64_t points = state["fusion_pity"][key(mode, tier)].whole();
  std::vector<std::string> used;
  for (const auto& id : expected["selected"].items()) used.push_back(id.text());
  random.shuffle(used);
  for (const auto& id : used) use_up(state, mode, tier, id);

  Value results = Value::list();
  for (size_t first = 0; first < used.size(); first += FUSE) {
    const bool success = random.chance(chance());
    Value result = dict_of("success", success, "guaranteed", false, "mode", mode, "source_tier", tier, "tier_id", success ? target : tier);
    if (success && mode != "monsters") {
      merge(result, grant_result(profile, content, mode, target, random));
    } else {
      const std::string& chosen = used[first + size_t(random.whole(0, FUSE - 1))];
      if (success) {
        monster_cards::add(state, chosen, target, 1);
        result.set("monster_id", chosen);
      } else {
        points = state_rules::sum(points, 1);
        merge(result, give_back(state, previous, mode, tier, chosen));
      }
    }
    result.set("points", points);
    result.set("limit", rules["pity_limits"][tier].whole());
    results.push(result);
  }
  state.set("fusion_pity", key(mode, tier), points);
  state.set("fusion_pending", results);
  return profile.commit(previous, random, dice) ? results : Value::list();
}

Value claim_guarantee_all(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random) {
  if (auto reply = profile.server("fusion_rules.claim_guarantee_all", mode, tier)) return *reply;
  return guaranteed(profile, content, mode, tier, random, MOST_LISTED);
}
Value claim_guarantee(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random) {
  if (auto reply = profile.server("fusion_rules.claim_guarantee", mode, tier)) return *reply;
  return guaranteed(profile, content, mode, tier, random, 1);
}

bool acknowledge(PlayerProfile& profile) {
  if (auto reply = profile.server("fusion_rules.acknowledge")) return reply->flag();
  const Value previous = profile.state;
  profile.state.set("fusion_pending", Value::list());
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"fusion_rules.execute",             "quote flag", [](const Call& c) { return execute(c.profile, c.content, c[0], c.random, c.flag(1)); }},
    {"fusion_rules.claim_guarantee_all", "mode tier",  [](const Call& c) { return claim_guarantee_all(c.profile, c.content, c.text(0), c.text(1), c.random); }},
    {"fusion_rules.claim_guarantee",     "mode tier",  [](const Call& c) { return claim_guarantee(c.profile, c.content, c.text(0), c.text(1), c.random); }},
    {"fusion_rules.acknowledge",         "",           [](const Call& c) -> Value { return acknowledge(c.profile); }},
  };
  return LIST;
}

}  // namespace fusion_rules
