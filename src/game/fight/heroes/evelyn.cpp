// Evelyn's shots poison. Each dose runs by itself, and the dead pass theirs on to those around them.
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

void poison(Game& game, Enemy& enemy, const Blow& blow) {
  const Value& passive = game.fight.hero.skills[0].effect;
  if (enemy.poisons >= int(passive["max_stacks"].whole(5))) afflictions::end_oldest(game, enemy, Affliction::POISON);
  afflictions::add(game, enemy, Affliction::POISON, blow, passive["duration_seconds"].real(10)).spreads = true;
}

bool dose(Game& game, Bullet& bullet, Enemy& enemy) {
  Blow blow = hits::skill_blow(game, Source::OTHER);
  blow.raw *= game.fight.hero.skills[0].effect["poison_multiplier"].real(0.16);
  blow.magical = true;
  blow.rolls = false;
  blow.critical = bullet.blow.critical;
  poison(game, enemy, blow);
  return false;                 // the shot itself hits as usual
}

}  // namespace

const HeroCraft EVELYN{
    .id = "evelyn",
    .shot = "syringe",
    .look = &bullet_looks::SYRINGE,
    .skills_crit = true,
    .takes_hit = dose,
};

}  // namespace heroes
