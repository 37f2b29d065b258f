// Max has a shotgun: six pellets, each for whoever is in its way.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft MAX{
    .id = "max",
    .shot = "max_shot", .headshot = "max_headshot", .critical = "max_critical", .combo = "max_critical",
    .look = &bullet_looks::PELLET,
};

}  // namespace heroes
