#include "game/run/run_log.h"
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/settings/user_settings.h"

namespace run_log {
namespace {

ModuleState<std::string> account;

bool enabled(const Game& game) {
  return edition().developer && (game.settings->persistent || !account->empty()) && files::exists(package::home("CMakePresets.json"));
}

std::string time_words() {
  const clocks::Date now = clocks::local_date(int64_t(clocks::unix_time()));
  return format::fill("%04d-%02d-%02d %02d:%02d:%02d", now.year, now.month, now.day, now.hour, now.minute, now.second);
}

}  // namespace

std::string& test_account() { return *account; }

void record(const Game& game, bool won) {
  if (!enabled(game)) return;
  const RunState& run = game.run;
  const RunKind& kind = game.kind;
  const PlayerProfile& profile = *game.profile;
  const FieldCards& cards = game.gains.cards;
  const DamageTest& test = game.fight.test;
  const std::string& hero = game.hero_definition["id"].text();
  const int sector = int(progression_rules::sector_number(kind.stage_id));
  const int64_t wanted = kind.boss_mode ? 0 : combat_power::recommended(game.data, game.content["documents"]["stages"]["difficulty_floors"], sector, kind.difficulty_floor);
  Value line = dict_of("time", time_words(), "mode", run.endless ? "endless" : kind.boss_mode ? "boss_hunt" : "mission", "stage", kind.stage_id,
                       "difficulty", kind.difficulty_floor, "won", won, "hero", hero, "card_tier", profile.current_card_tier(hero),
                       "card_plus", profile.enhancement_level(hero), "cp", combat_power::hero(profile, game.content, hero, game.data), "cp_recommended", wanted);
  for (const auto& [key, value] : dict_of("mission_cleared", run.mission_cleared, "wave_reached", run.wave_index + 1, "seconds", maths::round(run.elapsed),
                                          "level", run.level, "kills", run.kills, "bosses", run.boss_kills,
                                          "hp_left_pct", maths::round(100 * run.hp / std::max(1.0, game.stats[Stat::MAX_HP])),
                                          "damage_taken", maths::round(run.damage_taken), "damage_dealt", maths::round(run.damage_dealt),
                                          "run_cards", int64_t(cards.slots.size() + cards.in_sets),
                                          "run_sets", int64_t(std::count(cards.complete.begin(), cards.complete.end(), 1)),
                                          "boss_test_damage", test.measured ? maths::round(test.score) : -1, "foods", int64_t(run.run_foods.size()), "test_account", *account).entries())
    line.set(key, value);
  const std::string folder = package::home("build/run-log");
  files::make_folder(folder);
  files::append(folder + "/runs.jsonl", json::write(line, json::Layout::LINE, json::Order::SORTED) + "\n");
}

}  // namespace run_log
