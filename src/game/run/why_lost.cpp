#include "game/run/why_lost.h"
#include <algorithm>
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/rules/combat_power.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/progression_rules.h"

namespace why_lost {
namespace {

using Reason = std::optional<Text>;
constexpr double MUCH = 0.4;                     // of all that the wall lost, to one kind of monster
constexpr double NEARLY = 0.9;                   // of what is recommended: then it was not for want of power

int64_t recommended(const Game& game) {
  const RunKind& kind = game.kind;
  if (kind.boss_mode) return expedition_rules::boss(kind.stage_id)["power"].whole();
  return combat_power::recommended(game.data, game.content["documents"]["stages"]["difficulty_floors"], progression_rules::sector_number(kind.stage_id), kind.difficulty_floor);
}

// Of the hero who stood there, not of the strongest one.
Reason compare(const Game& game, std::string_view rating) {
  const int64_t wanted = recommended(game), mine = combat_power::hero(*game.profile, game.content, game.hero_id, game.data);
  if (combat_power::rating(game.data, mine, wanted) != rating || double(mine) >= NEARLY * double(wanted)) return {};
  return fill(both("%s CP are recommended here. We came with %s.", "ด่านนี้แนะนำ CP %s แต่เรามาด้วย %s"), combat_power::text(wanted), combat_power::text(mine));
}

Reason too_weak(const Game& game) { return compare(game, "low"); }
Reason rather_weak(const Game& game) { return compare(game, "close"); }

Reason struck_hardest(const Game& game) {
  const std::vector<Struck>& all = game.fight.struck;
  const auto worst = std::max_element(all.begin(), all.end(), [](const Struck& one, const Struck& other) { return one.health < other.health; });
  if (worst == all.end() || worst->health < MUCH * game.run.damage_taken || monster_cards::monster(worst->monster).is_none()) return {};
  return fill(both("%s struck us hardest. Save a skill for it!", "%s ตีเราหนักที่สุด เก็บสกิลไว้ใช้กับมันนะ"), monster_card::name(worst->monster));
}

// Whoever plays for the first time may not have seen what a new level gives. The last ones may have come too late.
Reason levels_left(const Game& game) {
  constexpr size_t MANY = 3;
  const LevelUp& levels = game.gains.level_up;
  const size_t left = levels.waiting.size() + !levels.offers.empty();
  if (left < MANY) return {};
  return fill(both("%d level bonuses were never chosen. Take them next time!", "ยังมีโบนัสเลเวลที่ไม่ได้เลือกอีก %d\u00a0อย่าง คราวหน้าอย่าลืมเลือกนะ"), int64_t(left));
}

constexpr Reason (*REASONS[])(const Game&) = {levels_left, too_weak, struck_hardest, rather_weak};  // the first that is true

}  // namespace

std::optional<Text> reason(const Game& game) {
  if (game.run.endless) return {};
  for (const auto& holds : REASONS) if (Reason found = holds(game)) return found;
  return {};
}

}  // namespace why_lost
