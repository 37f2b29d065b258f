#include "game/rules/talent_rules.h"
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/account_progression.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"

namespace talent_rules {
namespace {
int64_t points_of_level(int64_t level) { return account_progression::POINTS_PER_LEVEL * (level - 1); }
}

Value config() { return package::document("data/talents.json"); }
int rank(const Value& state, const std::string& id) { return int(state["account"]["talents"][id].whole()); }

Modifiers modifiers(const Value& state) {
  Modifiers all;
  const Value nodes = config()["nodes"];
  for (const auto& [id, rank] : state["account"]["talents"].entries()) append(all, modifiers_of(nodes[id]["modifiers"], rank.real()));
  return all;
}

bool can_unlock(const Value& state, const std::string& id) {
  const Value node = config()["nodes"][id];
  const int now = rank(state, id);
  if (node.is_none() || state["account"]["talent_points"].whole() < node["cost"].whole(1) || now >= node["max_rank"].whole()) return false;
  for (const auto& parent : node["parents"].items()) if (now == 0 && rank(state, parent.text()) < PARENT_RANK) return false;
  return true;
}

bool unlock(PlayerProfile& profile, const std::string& id) {
  if (auto reply = profile.server("talent_rules.unlock", id)) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !can_unlock(state, id)) return false;
  const Value previous = state;
  state.set("account", "talent_points", state["account"]["talent_points"].whole() - config()["nodes"][id]["cost"].whole(1));
  state.set("account", "talents", id, rank(state, id) + 1);
  return profile.commit(previous);
}

bool reset(PlayerProfile& profile) {
  if (auto reply = profile.server("talent_rules.reset")) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || state["account"]["talents"].empty()) return false;
  const Value previous = state;
  state.set("account", "talents", Value::dict());
  state.set("account", "talent_points", points_of_level(account_progression::level(state)));
  return profile.commit(previous);
}

bool valid(const Value& account) {
  const Value nodes = config()["nodes"];
  const auto& talents = account["talents"];
  if (!talents.is_dict()) return false;
  int64_t spent = 0;
  for (const auto& [id, rank] : talents.entries()) {
    const auto& node = nodes[id];
    if (node.is_none() || !maths::is_whole(rank, 1, node["max_rank"].whole())) return false;
    for (const auto& parent : node["parents"].items()) if (talents[parent.text()].whole() < 1) return false;
    spent += rank.whole() * node["cost"].whole(1);
  }
  return spent + account["talent_points"].whole() == points_of_level(account["level"].whole());
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"talent_rules.unlock", "talent", [](const Call& c) -> Value { return unlock(c.profile, c.text(0)); }},
    {"talent_rules.reset",  "",       [](const Call& c) -> Value { return reset(c.profile); }},
  };
  return LIST;
}

}  // namespace talent_rules
