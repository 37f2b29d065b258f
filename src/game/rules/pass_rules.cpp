#include "game/rules/pass_rules.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/card_rewards.h"
#include "game/rules/dated_records.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"

namespace pass_rules {
namespace {

constexpr int SHOWN_AT_ONCE = 10;

const char* claimed_key(bool premium) { return premium ? "claimed_premium" : "claimed_free"; }
const char* endless_key(bool premium) { return premium ? "endless_premium" : "endless_free"; }
int endless_level_of(int64_t xp) { return int(maths::clamp<int64_t>(xp / EXP_PER_LEVEL - MAX_LEVEL, 0, ENDLESS_MAX_LEVELS)); }

// Tiers that a box may hold: others would make a record that cannot be loaded.
bool is_box_tier(const std::string& tier) { return tier == "rare" || tier == "sr" || tier == "ssr"; }

// Gives one level's reward. A box that finds no room leaves the level to be claimed later.
bool claim_level(Value& state, int level, bool premium) {
  if (!available(state, level, premium)) return false;
  const Reward prize = reward(level, premium);
  if (prize.id == "tickets") state_rules::gain(state, "tickets", prize.count);
  else if (!inventory_rules::add(state, "card_box_" + prize.id, prize.count)) return false;
  state.push("season_pass", claimed_key(premium), level);
  return true;
}

bool claim_endless(Value& state, bool premium) {
  const int waiting = endless_pending(state, premium);
  if (waiting == 0) return false;
  state_rules::gain(state, "tickets", int64_t(waiting) * endless_reward(premium).count);
  state.set("season_pass", endless_key(premium), endless_claimed(state["season_pass"], premium) + waiting);
  return true;
}

}  // namespace

void initialize(Value& state, const std::string& day) {
  const std::string now = progression_rules::or_today(day);
  state_rules::add_missing(state, "reward_boxes", dict_of("rare_sr", 0, "ssr", 0));
  state_rules::add_missing(state, "box_reveal", Value::list());
  state_rules::add_missing(state, "season_pass", dict_of("xp", 0, "premium", false, "claimed_free", Value::list(), "claimed_premium",
                                                         Value::list(), "day", now, "matches", 0));
  if (!dated_records::turn_to(state, dated_records::PASS, now, progression_rules::day())) return;
  state.set("season_pass", "day", now);
  state.set("season_pass", "matches", 0);
}

int level(const Value& state) { return int(std::min<int64_t>(state["season_pass"]["xp"].whole() / EXP_PER_LEVEL, MAX_LEVEL)); }
int endless_level(const Value& state) { return endless_level_of(state["season_pass"]["xp"].whole()); }
int max_xp() { return (MAX_LEVEL + ENDLESS_MAX_LEVELS) * EXP_PER_LEVEL; }
int endless_claimed(const Value& pass, bool premium) { return int(pass[endless_key(premium)].whole()); }
int endless_pending(const Value& state, bool premium) {
  const auto& pass = state["season_pass"];
  return premium && !pass["premium"].flag() ? 0 : std::max(0, endless_level(state) - endless_claimed(pass, premium));
}
int endless_items(const Value& state, bool premium) { return endless_claimed(state["season_pass"], premium) * endless_reward(premium).count; }
Reward endless_reward(bool premium) { return {"tickets", premium ? ENDLESS_TICKETS_PREMIUM : ENDLESS_TICKETS_FREE}; }

void add_exp(Value& state, int64_t amount) {
  initialize(state);
  const int64_t xp = state["season_pass"]["xp"].whole(), room = max_xp() - xp;
  state.set("season_pass", "xp", xp + maths::clamp<int64_t>(amount, 0, std::max<int64_t>(0, room)));
}

int mission_win(Value& state) {
  initialize(state);
  const int64_t matches = state["season_pass"]["matches"].whole();
  if (matches >= DAILY_LIMIT) return 0;
  state.set("season_pass", "matches", matches + 1);
  add_exp(state, MATCH_EXP);
  return MATCH_EXP;
}

Reward reward(int level, bool premium) {
  if (level == MAX_LEVEL) return {"ssr", 1};
  if (level % 10 == 0) return {"rare_sr", 1};
  return {"tickets", premium ? 3 : 1};
}

bool available(const Value& state, int wanted, bool premium) {
  const auto& pass = state["season_pass"];
  return wanted >= 1 && wanted <= level(state) && (!premium || pass["premium"].flag()) && !claimed(pass, wanted, premium);
}

bool claimed(const Value& pass, int level, bool premium) {
  for (const auto& done : pass[claimed_key(premium)].items()) if (done.whole() == level) return true;
  return false;
}

int64_t premium_cost() { return outpost_shop::cash_offer(PREMIUM_OFFER)["cost"].whole(3000); }
bool can_buy_premium(const Value& state) { return !state["season_pass"]["premium"].flag() && outpost_shop::cash_total(state) >= premium_cost(); }

bool buy_premium(PlayerProfile& profile) {
  if (auto reply = profile.server("pass_rules.buy_premium")) return reply->flag();
  if (profile.loadout_locked || !can_buy_premium(profile.state)) return false;
  const Value previous = profile.state;
  initialize(profile.state);
  outpost_shop::spend_cash(profile.state, premium_cost());
  profile.state.set("season_pass", "premium", true);
  return profile.commit(previous);
}

bool claim(PlayerProfile& profile, int level, bool premium) {
  if (auto reply = profile.server("pass_rules.claim", level, premium)) return reply->flag();
  if (profile.loadout_locked) return false;
  auto& state = profile.state;
  const Value previous = state;
  initialize(state);
  int done = 0;
  for (bool track : {false, true})
    for (int at = 1; at <= MAX_LEVEL; at++) if (level == 0 || (level == at && premium == track)) done += claim_level(state, at, track);
  if (level == 0 || level == ENDLESS_SLOT) for (bool track : {false, true}) done += claim_endless(state, track);
  return done > 0 && profile.commit(previous);
}

Value pack(const std::string& box_id) {
  const Value catalog = inventory_rules::catalog();
  for (const auto& [id, item] : catalog.entries()) {
    if (item["box_id"].text() != box_id || box_id.empty()) continue;
    Value found = item;
    found.set("inventory_id", id);
    return found;
  }
  return Value::dict();
}

Value open_box(PlayerProfile& profile, const Value& content, const std::string& box_id, Random& random, int quantity) {
  if (auto reply = profile.server("pass_rules.open_packs", box_id, quantity)) return *reply;
  auto& state = profile.state;
  if (profile.loadout_locked) return Value::list();
  if (box_id == "pending") return state["box_reveal"].is_list() ? state["box_reveal"] : Value::list();
  const Value box = pack(box_id);
  const std::string item = box["inventory_id"].text(), tier = box["tier"].text();
  const int64_t cards = quantity * std::max<int64_t>(0, box["cards_per_pack"].whole());
  if (quantity < 1 || quantity > MAX_PACKS || inventory_rules::count(state, item) < quantity) return Value::list();
  if (cards > MAX_REVEAL || !is_box_tier(tier)) return Value::list();

  std::vector<std::string> heroes;
  for (const auto& [id, hero] : content["heroes"].entries()) heroes.push_back(id);
  if (heroes.empty()) return Value::list();
  std::sort(heroes.begin(), heroes.end());
  const Value pool = Value::list({heroes.begin(), heroes.end()});

  const Value previous = state;
  const uint64_t dice = random.state();
  initialize(state);
  card_rewards::initialize(state);
  state.set("item_inventory", item, inventory_rules::count(state, item) - quantity);
  Value found = Value::list();
  for (int64_t i = 0; i < cards; i++) found.push(card_rewards::add(state, random.pick(heroes), tier, "box", pool));
  state.set("box_reveal", found);
  return profile.commit(previous, random, dice) ? found : Value::list();
}

bool acknowledge_box(PlayerProfile& profile) {
  if (auto reply = profile.server("pass_rules.acknowledge_box")) return reply->flag();
  const Value previous = profile.state;
  Value left = previous["box_reveal"].is_list() ? previous["box_reveal"] : Value::list();
  left.cut_front(left.size() - std::min<size_t>(left.size(), SHOWN_AT_ONCE));
  profile.state.set("box_reveal", left);
  return profile.commit(previous);
}

bool valid(const Value& pass) {
  if (pass["premium"].kind() != Value::FLAG || !pass["day"].is_text()) return false;
  if (!maths::is_whole(pass["xp"], 0, max_xp()) || !maths::is_whole(pass["matches"], 0, DAILY_LIMIT)) return false;
  for (bool premium : {false, true}) {
    if (pass.has(endless_key(premium)) && !maths::is_whole(pass[endless_key(premium)], 0, endless_level_of(pass["xp"].whole()))) return false;
    const auto& levels = pass[claimed_key(premium)];
    if (!levels.is_list()) return false;
    std::unordered_set<int64_t> seen;
    for (const auto& level : levels.items()) if (!maths::is_whole(level, 1, MAX_LEVEL) || !seen.insert(level.whole()).second) return false;
  }
  return true;
}

bool inventory_valid(const Value& state) {
  const auto& boxes = state["reward_boxes"];
  const auto& reveal = state["box_reveal"];
  if ((state.has("reward_boxes") && !boxes.is_dict()) || (state.has("box_reveal") && !reveal.is_list()) ||
      reveal.size() > size_t(MAX_REVEAL))
    return false;
  for (const auto& [box, count] : boxes.entries()) if ((box != "rare_sr" && box != "ssr") || !maths::is_whole(count)) return false;
  for (const auto& card : reveal.items()) if (!card["hero_id"].is_text() || !is_box_tier(card["tier_id"].text())) return false;
  return true;
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"pass_rules.buy_premium",     "",           [](const Call& c) -> Value { return buy_premium(c.profile); }},
    {"pass_rules.claim",           "level flag", [](const Call& c) -> Value { return claim(c.profile, c.count(0), c.flag(1)); }},
    {"pass_rules.open_packs",      "box count",  [](const Call& c) -> Value { return open_box(c.profile, c.content, c.text(0), c.random, c.count(1)); }},
    {"pass_rules.acknowledge_box", "",           [](const Call& c) -> Value { return acknowledge_box(c.profile); }},
  };
  return LIST;
}

}  // namespace pass_rules
