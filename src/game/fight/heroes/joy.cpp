// Joy fires in bursts, golden ones while a skill has loaded them, and holds up a shield that nothing gets through.
#include "game/fight/bullet_looks.h"
#include "game/fight/charges.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

void gild(Game& game, Bullet& bullet) {
  if (game.fight.weapon.spread > 0) bullet.look = &bullet_looks::GOLDEN_BURST;
}

const DeployedKind GUARD{.advance = deployed::last, .guards = true};

void guard(Game& game, const Casting& casting) {
  show::sound(game, "joy_guard");
  deployed::renew(game, GUARD, casting);
}

}  // namespace

const SkillCraft SHIELD{.type = "joy_guard", .cast = guard, .loads = true};

extern const HeroCraft JOY{
    .id = "joy",
    .skills = {&SHIELD, &charges::GOLDEN_ROUNDS},
    .shot = "ak47",
    .look = &bullet_looks::BURST,
    .fired = gild,
};

}  // namespace heroes
