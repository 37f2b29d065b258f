#include "game/rules/operations.h"

// Each of these modules lists what it offers, in its own .cpp:
//   operations::List offered() {
//     static const operations::Operation LIST[] = {
//       {"gear_forge.upgrade", "gear flag", [](const operations::Call& c) { return upgrade(c.profile, c.text(0), c.flag(1), c.random); }},
//     };
//     return LIST;
//   }
#define MODULES(X) \
  X(player_profile) X(inventory_rules) X(mail_rules) X(profile_progression) X(weekly_rules) X(talent_rules) X(pass_rules) \
  X(achievement_rules) X(gear_forge) X(gear_lock) X(gear_presets) X(card_rewards) X(fusion_rules) X(gem_rules) \
  X(collection_rules) X(monster_cards) X(farm_rules) X(outpost_shop) \
  X(player_look) X(hero_choice) X(gear_order) X(gear_salvage) X(endless_loot) X(world_boss_rewards) X(run_report) X(market_rules)

#define DECLARE(module) namespace module { operations::List offered(); }
MODULES(DECLARE)
#undef DECLARE

namespace operations {

int Call::count(int place) const {
  return int(std::clamp<int64_t>(whole(place), INT32_MIN, INT32_MAX));
}

const std::vector<Operation>& all() {
  static const std::vector<Operation> operations = [] {
    std::vector<Operation> found;
#define ADD(module) for (const auto& operation : module::offered()) found.push_back(operation);
    MODULES(ADD)
#undef ADD
    return found;
  }();
  return operations;
}

const Operation* find(std::string_view name) {
  for (const auto& operation : all()) if (name == operation.name) return &operation;
  return nullptr;
}

bool refuses(const Value& reply) { return !reply.flag() && reply.real() == 0 && reply.text().empty() && reply.empty(); }

Value run(PlayerProfile& profile, const Value& content, Random& random, std::string_view name, const Value& arguments, ServerSide* server) {
  const auto* operation = find(name);
  return operation ? operation->run({profile, content, random, arguments, server}) : Value();
}

}  // namespace operations
