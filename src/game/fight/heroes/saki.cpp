// Saki's light is there at once.
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

void shine(Game& game, Bullet& bullet) {
  if (const Enemy* target = bullet.target.get()) show::sight(game, bullet_looks::BEAM_OF_LIGHT, bullet.at, aim(*target, bullet.at_head));
}

}  // namespace

const HeroCraft SAKI{
    .id = "saki",
    .shot = "laser",
    .look = &bullet_looks::BEAM,
    .fired = shine,
};

}  // namespace heroes
