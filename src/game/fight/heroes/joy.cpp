// Joy fires in bursts, golden ones while a skill has loaded them.
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

void gild(Game& game, Bullet& bullet) {
  if (game.fight.weapon.spread > 0) bullet.look = &bullet_looks::GOLDEN_BURST;
}

}  // namespace

const HeroCraft JOY{
    .id = "joy",
    .shot = "ak47",
    .look = &bullet_looks::BURST,
    .fired = gild,
};

}  // namespace heroes
