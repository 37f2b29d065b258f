#include "game/rules/ultimate_talents.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/collection_rules.h"
#include "game/rules/talent_rules.h"

namespace ultimate_talents {

Modifiers multi_target_modifiers(const Value& state, const Value& hero) {
  Modifiers found;
  auto add = [&](Stat stat, double value) { found.push_back({stat, Modifier::FLAT, value}); };
  const std::string id = hero["id"].id();
  const Value sets = collection_rules::set_config();
  const auto bonus = collection_rules::combat_bonus(state, id);
  if (bonus.kind == "projectiles" && bonus.value > 0) {
    add(Stat::MULTISHOT, bonus.value);
    add(Stat::MULTISHOT_DAMAGE, sets["hero_combat_bonuses"][id]["damage_bonus"].real());
  }
  const auto& ar_pro = sets["ar_pro"];
  if (id == "jane" && ar_pro.has("ricochet") && collection_rules::jane_count(state) >= ar_pro["unlock_count"].whole()) {
    add(Stat::RICOCHET, ar_pro["ricochet"].real());
    add(Stat::RICOCHET_DAMAGE, ar_pro["ricochet_damage"].real());
  }
  if (talent_rules::rank(state, "dex_ultimate_left") > 0 && attribute_rules::primary(hero) == "dex") add(Stat::MULTISHOT, 1);
  if (talent_rules::rank(state, "dex_ultimate_right") > 0) add(Stat::RICOCHET, 1);
  return found;
}

}  // namespace ultimate_talents
