// The core content: heroes, weapons, skills, card tiers, attachments and stages, read from data/core/, indexed by id
// and checked against each other. The answer is one catalogue that the whole game shares (the hub's `content`).
//
// Reading never stops at a problem: every one becomes a line in the catalogue's `errors`, and `ok` says if there is none.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"
#include "game/rules/tiers.h"

namespace game_data {

constexpr int SCHEMA_VERSION = 1;

// {ok, errors, warnings, documents, active_hero_id, heroes, weapons, weapon_categories, skills, card_tiers,
//  card_tier_ids, attachments, drop_pools, stages, campaigns}
Value read_all();

// {hero, weapon, skills}: the skills as strong as the card tier makes them. Empty for an unknown hero.
Value hero_loadout(const Value& content, const std::string& hero_id, const std::string& tier = "uncommon");

// The hero's stats with its weapon, before any bonus.
Stats combat_stats(const Value& hero, const Value& weapon);
Stats apply_card_tier(Stats stats, const Value& content, const std::string& tier);

}  // namespace game_data
