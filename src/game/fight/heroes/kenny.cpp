// Kenny's shots go through everybody on their line.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft KENNY{
    .id = "kenny",
    .shot = "kenny_shot", .headshot = "kenny_headshot", .critical = "kenny_critical", .combo = "kenny_combo",
    .look = &bullet_looks::PLAIN,
};

}  // namespace heroes
