#include "game/fight/casting.h"
#include "game/fight/aiming.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace casting {
namespace {

constexpr const char* CLIPS[] = {"skill0", "skill1", "skill2"};
constexpr Source SOURCES_OF[] = {Source::SKILL_1, Source::SKILL_2, Source::SKILL_3};

}  // namespace

bool use(Game& game, size_t skill, By by) {
  Fight& fight = game.fight;
  if (!battle::on(game) || skill >= fight.hero.skills.size()) return false;
  const Skill& one = fight.hero.skills[skill];
  double& cooldown = fight.weapon.cooldowns[skill];
  if (!one.active || !one.craft || (cooldown > 0 && by != By::TALENT)) return false;
  if (one.craft->waits && by != By::TALENT && one.craft->waits(game)) return false;
  Enemy* target = aiming::next_target(game);
  if (one.craft->needs_target && !target) return false;
  if (by != By::TALENT) cooldown = game.stats[Stat::COOLDOWN_REDUCE] < 1 ? one.cooldown : 0;

  Pose& pose = fight.hero.pose;
  pose.clip = CLIPS[skill];
  pose.cast_at = game.run.elapsed;
  one.craft->cast(game, {one.effect, target, hits::skill_blow(game, SOURCES_OF[skill]), by != By::HAND});
  return true;
}

void advance(Game& game, double) {
  const std::array<bool, 3>& by_itself = game.fight.casts_itself;
  if (by_itself == std::array<bool, 3>{} || !aiming::next_target(game)) return;
  for (size_t i = 0; i < by_itself.size(); i++) if (by_itself[i]) use(game, i, By::ITSELF);
}

}  // namespace casting
