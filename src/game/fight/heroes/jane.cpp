// Jane throws a grenade into the crowd. Her sure headshots are the weapon's.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

constexpr double FLIGHT = 0.65;

void fly(Game& game, Deployed& grenade, double) {
  if (grenade.age < FLIGHT) return;
  game.fight.deployed.remove(grenade);
  sparks::explosion(game, grenade.to, grenade.radius);
  show::sound(game, "jane_grenade");
  show::shake(game, 0.35, 7);
  hits::area(game, grenade.to, grenade.radius, grenade.blow, grenade.share);
}

void draw(Canvas& canvas, const Deployed& grenade) { sparks::draw_thrown(canvas, grenade.from, grenade.to, grenade.age / FLIGHT, rgb(0x596647)); }

const DeployedKind GRENADE{fly, draw, Depth::AIR};

void throw_grenade(Game& game, const Casting& casting) {
  show::sound(game, "throw");
  deployed::add(game, GRENADE, casting, casting.from, casting.at);
}

}  // namespace

const SkillCraft FRAG_GRENADE{"area_damage", throw_grenade, true};

const HeroCraft JANE{
    .id = "jane",
    .shot = "jane_shot", .headshot = "jane_headshot", .critical = "jane_critical", .combo = "jane_critical",
    .look = &bullet_looks::RIFLE,
    .goes_on = true,
};

}  // namespace heroes
