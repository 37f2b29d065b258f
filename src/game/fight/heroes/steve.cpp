// Steve's shots explode instead of hitting one, and set on fire whoever they leave standing.
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

constexpr double RADIUS = 150, BURN_SECONDS = 4;

void burn(Game& game, Enemy& enemy, const Blow& blow) {
  if (Affliction* fire = enemy.fire.get()) fire->left = BURN_SECONDS;
  else enemy.fire = afflictions::add(game, enemy, Affliction::BURN, blow, BURN_SECONDS);
}

bool explode(Game& game, Bullet& bullet, Enemy&) {
  Blow fire = hits::skill_blow(game, Source::OTHER);
  fire.raw *= game.fight.hero.skills[0].effect["burn_multiplier"].real(0.1);
  sparks::explosion(game, bullet.hit_at, RADIUS);
  show::sound(game, "jane_grenade");
  for (Enemy& enemy : game.fight.enemies) {
    if (aim(enemy).distance(bullet.hit_at) > RADIUS) continue;
    hits::deal(game, enemy, bullet.blow);
    if (enemy.alive()) burn(game, enemy, fire);
  }
  return true;
}

}  // namespace

const HeroCraft STEVE{
    .id = "steve",
    .shot = "steve_shot", .headshot = "steve_headshot", .critical = "steve_critical", .combo = "steve_critical",
    .look = &bullet_looks::ROCKET,
    .takes_hit = explode,
};

}  // namespace heroes
