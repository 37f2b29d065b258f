// John's headshots burst: whoever stands near is hit, too.
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

void burst(Game& game, Bullet& bullet) {
  if (!bullet.at_head) return;
  const Value& passive = game.fight.hero.skills[0].effect;
  const double emphasis = bullet.head_multiplier * (bullet.blow.critical ? bullet.blow.crit_multiplier : 1);
  hits::area(game, bullet.hit_at, passive["radius"].real(), hits::skill_blow(game, Source::OTHER), emphasis * passive["damage_multiplier"].real());
  show::shake(game, 0.15, 4);
}

}  // namespace

const HeroCraft JOHN{
    .id = "john",
    .shot = "john_shot", .headshot = "john_headshot", .critical = "john_critical", .combo = "john_critical",
    .look = &bullet_looks::PLAIN,
    .hit = burst,
};

}  // namespace heroes
