// Jane throws a grenade into the crowd. Her sure headshots are the weapon's.
#include "game/fight/bullet_looks.h"
#include "game/fight/charges.h"
#include "game/fight/crafts.h"
#include "game/fight/fires.h"
#include "game/fight/sparks.h"

namespace heroes {
namespace {

constexpr double FLIGHT = 0.65;

const DeployedKind GRENADE{
    .advance = [](Game& game, Deployed& grenade, double) { if (grenade.age >= FLIGHT) fires::burst(game, grenade); },
    .draw = [](Canvas& canvas, const Deployed& grenade) { sparks::draw_thrown(canvas, grenade.from, grenade.at, grenade.age / FLIGHT, rgb(0x6f8a4c)); },
    .depth = Depth::AIR,
};

void throw_grenade(Game& game, const Casting& casting) {
  show::sound(game, "throw", casting.release);
  deployed::throw_out(game, GRENADE, casting);
}

}  // namespace

const SkillCraft FRAG_GRENADE{"area_damage", throw_grenade, true};

extern const HeroCraft JANE{
    .id = "jane",
    .skills = {&FRAG_GRENADE, &charges::SURE_HEADSHOTS},
    .shot = "jane_shot", .headshot = "jane_headshot", .critical = "jane_critical", .combo = "jane_critical",
    .look = &bullet_looks::RIFLE,
    .goes_on = true,
};

}  // namespace heroes
