// Noah throws water.
#include "game/fight/bullet_looks.h"
#include "game/fight/heroes/all.h"

namespace heroes {

const HeroCraft NOAH{
    .id = "noah",
    .shot = "noah_shot",
    .look = &bullet_looks::WATER,
};

}  // namespace heroes
