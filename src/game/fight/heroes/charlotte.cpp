// Charlotte throws kunai.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft CHARLOTTE{
    .id = "charlotte",
    .shot = "charlotte_shot", .headshot = "charlotte_headshot", .critical = "charlotte_critical", .combo = "charlotte_combo",
    .look = &bullet_looks::KUNAI,
};

}  // namespace heroes
