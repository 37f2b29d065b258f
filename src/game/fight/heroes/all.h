// All heroes and skills that the fight knows, each from a file of its own.
#pragma once
#include "game/fight/crafts.h"

namespace heroes {

extern const BulletLook PLAIN_BULLET;

extern const HeroCraft JANE, JOHN, STEVE, EMILY, EVELYN;
inline constexpr const HeroCraft* ALL[] = {&JANE, &JOHN, &STEVE, &EMILY, &EVELYN};

extern const SkillCraft SURE_HEADSHOTS, OVERDRIVE, TRACERS, SPREAD;
extern const SkillCraft FRAG_GRENADE, TURRET, FIELD_CARE, EMILYS_RAGE;
inline constexpr const SkillCraft* SKILLS[] = {&SURE_HEADSHOTS, &OVERDRIVE, &TRACERS, &SPREAD, &FRAG_GRENADE, &TURRET, &FIELD_CARE, &EMILYS_RAGE};

}  // namespace heroes
