// What the profile knows of heroes: their cards, the draw that wins new ones, and their stats.
#include "base/format.h"
#include "game/rules/card_rewards.h"
#include "game/rules/collection_rules.h"
#include "game/rules/game_data.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/talent_rules.h"
#include "game/rules/ultimate_talents.h"

namespace {

constexpr int MOST_DRAWS = 10;

// The sum of the weights, or 0 when the draw's configuration cannot be played with.
int64_t total_weight(const Value& content, const Value& config) {
  int64_t total = 0;
  for (const auto& tier : config["tiers"].items()) {
    if (!content["card_tiers"].has(tier["id"].text()) || tier["weight"].whole() < 0) return 0;
    total += tier["weight"].whole();
  }
  for (const auto& hero : config["hero_ids"].items()) if (!content["heroes"].has(hero.text())) return 0;
  return config["hero_ids"].empty() || total != config["roll_total"].whole() ? 0 : total;
}

const Value& rolled_tier(const Value& tiers, int64_t roll) {
  size_t place = 0;
  while (place + 1 < tiers.size() && (roll -= tiers[place]["weight"].whole()) > 0) place++;
  return tiers[place]["id"];
}

}  // namespace

Value PlayerProfile::draw_cards(const Value& content, const Value& config, int count, Random& random) {
  if (auto reply = server("player_profile.draw_cards", count)) return *reply;
  const int64_t total = total_weight(content, config), cost = count * config["ticket_cost_per_draw"].whole();
  if (loadout_locked || count < 1 || count > MOST_DRAWS || total <= 0 || cost < 0 || state["tickets"].whole() < cost) return Value::list();

  const uint64_t dice = random.state();
  Value drawn = Value::list();
  for (int i = 0; i < count; i++) {
    const Value& tier = rolled_tier(config["tiers"], random.whole(1, total));
    const Value& hero = config["hero_ids"][random.whole(0, int64_t(config["hero_ids"].size()) - 1)];
    drawn.push(dict_of("hero_id", hero, "tier_id", tier));
  }

  const Value previous = state;
  state_rules::initialize(state);
  progression_rules::add_daily(state, "draws", count);
  state_rules::gain(state, "tickets", -cost);
  for (size_t i = 0; i < drawn.size(); i++) {
    const Value given = card_rewards::add(state, drawn[i]["hero_id"].text(), drawn[i]["tier_id"].text(), "gacha", config["hero_ids"]);
    for (const auto& [name, value] : given.entries()) drawn.set(i, name, value);
  }
  return commit(previous, random, dice) ? drawn : Value::list();
}

int64_t PlayerProfile::card_count(const std::string& hero_id, const std::string& tier) const { return state["cards"][hero_id][tier].whole(); }

int64_t PlayerProfile::spendable_card_count(const std::string& hero_id, const std::string& tier) const {
  return std::max<int64_t>(0, card_count(hero_id, tier) - (current_card_tier(hero_id) == tier));
}

std::string PlayerProfile::current_card_tier(const std::string& hero_id) const {
  for (size_t i = tiers::ALL.size(); i-- > 0;) if (card_count(hero_id, std::string(tiers::ALL[i])) > 0) return std::string(tiers::ALL[i]);
  return "common";
}

int PlayerProfile::enhancement_level(const std::string& hero_id) const { return int(state["enhancement"][hero_id].whole()); }

Value PlayerProfile::hero_loadout(const Value& content, const std::string& hero_id) const {
  return game_data::hero_loadout(content, hero_id, current_card_tier(hero_id));
}

Stats PlayerProfile::base_stats(const Value& content, const Value& loadout, const std::string& tier, int enhancement) const {
  const Stats bare = game_data::combat_stats(loadout["hero"], loadout["weapon"]);
  return progression_rules::enhanced_base(game_data::apply_card_tier(bare, content, tier), enhancement);
}

StatLedger PlayerProfile::hero_stat_ledger(const Value& content, const std::string& hero_id) const {
  return ledger_with(content, hero_id, equipped_items(content, hero_id), state);
}

Stats PlayerProfile::preview_gear_stats(const Value& content, const std::string& hero_id, const std::string& uid) const {
  const Value worn = wearing(uid);
  return ledger_with(content, hero_id, gear::worn_modifiers(worn), worn).values();
}

// Everything that the account adds to the hero; the gear sets are those that `worn` wears.
StatLedger PlayerProfile::ledger_with(const Value& content, const std::string& hero_id, const std::vector<ItemStat>& items, const Value& worn) const {
  StatLedger ledger;
  const Value loadout = hero_loadout(content, hero_id);
  if (loadout.empty()) return ledger;
  ledger.setup(base_stats(content, loadout, current_card_tier(hero_id), enhancement_level(hero_id)),
               int(loadout["weapon"]["magazine_limit"].whole()));
  ledger.set_source("loadout", StatLedger::loadout_modifiers(loadout["skills"], items));
  ledger.set_source("collection", collection_rules::modifiers(state));
  ledger.set_source("gems", gem_rules::modifiers(state));
  ledger.set_source("talents", talent_rules::modifiers(state));
  ledger.set_source("gear_sets", gear_sets::modifiers(worn));
  apply_hero_rules(ledger);
  ledger.set_source("multi_target", ultimate_talents::multi_target_modifiers(state, loadout["hero"]));
  return ledger;
}

Stats PlayerProfile::hero_combat_stats(const Value& content, const std::string& hero_id) const {
  return hero_stat_ledger(content, hero_id).values();
}

void PlayerProfile::apply_hero_rules(StatLedger& ledger, bool include_guild) const {
  ledger.set_source("guild", include_guild ? guild_bonuses : Modifiers());
  ledger.critical_floor = 0;
}

StatLedger PlayerProfile::card_only_ledger(const Value& content, const std::string& hero_id, const std::string& tier, int enhancement) const {
  StatLedger ledger;
  const Value loadout = game_data::hero_loadout(content, hero_id, tier);
  const int level = enhancement < 0 ? enhancement_level(hero_id) : enhancement;
  ledger.setup(base_stats(content, loadout, tier, level), int(loadout["weapon"]["magazine_limit"].whole()));
  ledger.set_source("passive", StatLedger::loadout_modifiers(loadout["skills"]));
  apply_hero_rules(ledger, false);
  return ledger;
}

Stats PlayerProfile::card_only_stats(const Value& content, const std::string& hero_id, const std::string& tier, int enhancement) const {
  return card_only_ledger(content, hero_id, tier, enhancement).values();
}

bool PlayerProfile::sector_unlocked(const std::string& stage_id) const {
  const int sector = progression_rules::sector_number(stage_id);
  return sector == 1 || state["cleared"][format::fill("stage_%02d", sector - 1)].whole() >= progression_rules::FLOORS;
}

bool PlayerProfile::floor_unlocked(const std::string& stage_id, int floor) const {
  return sector_unlocked(stage_id) && floor >= 1 && floor <= std::min<int64_t>(progression_rules::FLOORS, state["cleared"][stage_id].whole() + 1);
}
