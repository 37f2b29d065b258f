// Lyn sends the wind.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft LIN{
    .id = "lin",
    .shot = "wind",
    .spell = "lin_autospell",
    .look = &bullet_looks::WIND,
    .skills_crit = true,
};

}  // namespace heroes
