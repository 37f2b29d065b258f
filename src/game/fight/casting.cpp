#include "game/fight/casting.h"
#include <utility>
#include "game/fight/aiming.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/fight/magic_circle.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"

namespace casting {
namespace {

constexpr Source SOURCES_OF[] = {Source::SKILL_1, Source::SKILL_2, Source::SKILL_3};
constexpr double CIRCLE_OPENS = 0.15;
constexpr Vec2 AHEAD{250, 0}, BENEATH{0, 60};

const Gesture& gesture_of(Game& game, const Skill& skill, By by) {
  if (skill.craft->loads) return game.fight.hero.loading;
  return by != By::SHOT && skill.other.clip && game.art_rng.chance(0.5) ? skill.other : skill.gesture;
}

// The hero's hands show the cast, unless they are busy with the one before: then a mage opens a circle, and others make do with
// a small throw.
void begin(Game& game, const Skill& skill, By by, Casting& casting) {
  Fighter& hero = game.fight.hero;
  Pose& pose = hero.pose;
  const double now = game.run.elapsed;
  const Gesture& own = gesture_of(game, skill, by);
  const bool rests = own.rest > 0 && (pose.casts(now) || now - pose.cast_at < own.rest);
  const bool free = by == By::SHOT ? own.with_shots && !pose.casts(now) : !rests;
  casting.overhead = own.overhead && skill.craft->circle && (by == By::SHOT || (rests && !skill.craft->circle_for_shots));
  const Gesture& shown = free ? own : hero.casting;
  if (free || !casting.overhead) {
    pose.clip = shown.clip;
    pose.cast_at = now;
    pose.cast_seconds = shown.seconds;
  }
  casting.from = casting.overhead ? magic_circle::open(game, *skill.craft->circle) : shown.hand;
  casting.release = casting.overhead ? CIRCLE_OPENS : shown.release;
}

void cast(Game& game, size_t index, Enemy* target, By by) {
  const Skill& skill = game.fight.hero.skills[index];
  Casting casting{.effect = skill.effect, .target = target, .blow = hits::skill_blow(game, SOURCES_OF[index]), .with_shot = by == By::SHOT};
  casting.at = target ? aim(*target) : game.fight.hero.muzzle + AHEAD;
  casting.ground = target ? Vec2(casting.at.x, target->at.y) : casting.at + BENEATH;
  begin(game, skill, by, casting);
  skill.craft->cast(game, casting);
}

// Beneath a page nobody casts by hand; what casts itself goes on as long as the fight does.
bool is_covered(const Game& game, By by) { return game.base_menu || (!battle::in_reach(game) && (by == By::HAND || game.modal_pauses_combat)); }

Enemy* target_of(Game& game, const SkillCraft& craft) { return craft.target ? craft.target(game) : aiming::next_target(game); }

}  // namespace

bool finds_somebody(Game& game, size_t index) {
  const SkillCraft* craft = game.fight.hero.skills[index].craft;
  return !craft || !(craft->needs_target || craft->wants_target) || target_of(game, *craft);
}

bool use(Game& game, size_t index, By by) {
  Fight& fight = game.fight;
  if (!battle::on(game) || is_covered(game, by) || authoring::at_work(game) || index >= fight.hero.skills.size()) return false;
  const Skill& skill = fight.hero.skills[index];
  if (!skill.active || !skill.craft) return false;
  const bool again = by == By::TALENT;
  double& cooldown = fight.weapon.cooldowns[index];
  if (!again && (cooldown > 0 || (skill.craft->waits && skill.craft->waits(game)))) return false;
  Enemy* target = target_of(game, *skill.craft);
  if (skill.craft->needs_target && !target) return false;
  if (!again) {
    cooldown = game.stats[Stat::COOLDOWN_REDUCE] < 1 ? skill.cooldown * fight.talents.waiting : 0;
    talents::cast(game);
    fight.encores[index] = fight.talents.encore > 0 && game.rng.chance(fight.talents.encore);
  }
  cast(game, index, target, by);
  return true;
}

void with_shot(Game& game, Enemy& target) {
  Fighter& hero = game.fight.hero;
  if (hero.spells <= 0 || !game.rng.chance(hero.spells)) return;
  const size_t index = size_t(game.rng.whole(1, 2));
  const Skill& skill = hero.skills[index];
  if (!skill.active || !skill.craft) return;
  if (skill.craft->circle && skill.gesture.overhead) show::sound(game, hero.craft->spell);
  cast(game, index, &target, By::SHOT);
}

bool can_cast_itself(const Game& game, size_t index) {
  const Fight& fight = game.fight;
  return battle::on(game) && index < fight.hero.skills.size() && fight.hero.skills[index].active;
}

bool toggle(Game& game, size_t index) {
  if (!can_cast_itself(game, index) || is_covered(game, By::HAND)) return false;
  game.fight.casts_itself[index] = !game.fight.casts_itself[index];
  return true;
}

void advance(Game& game, double) {
  Fight& fight = game.fight;
  const std::array<bool, 3> encores = std::exchange(fight.encores, {});
  for (size_t i = 0; i < encores.size(); i++) if (encores[i]) use(game, i, By::TALENT);
  if (fight.casts_itself == std::array<bool, 3>{} || !aiming::next_target(game)) return;
  for (size_t i = 0; i < fight.casts_itself.size(); i++) if (fight.casts_itself[i]) use(game, i, By::ITSELF);
}

}  // namespace casting
