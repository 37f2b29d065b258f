// Lucas has a bow, and arrows without end.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft LUCAS{
    .id = "lucas",
    .shot = "arrow", .headshot = "lucas_headshot", .critical = "lucas_critical", .combo = "lucas_combo",
    .look = &bullet_looks::ARROW,
};

}  // namespace heroes
