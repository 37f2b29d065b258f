// Rose shoots thorns.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft ROSE{
    .id = "rose",
    .shot = "rose_shot", .headshot = "rose_headshot", .critical = "rose_critical", .combo = "rose_critical",
    .look = &bullet_looks::PLAIN,
};

}  // namespace heroes
