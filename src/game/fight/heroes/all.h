// All heroes and skills that the fight knows, each from a file of its own.
#pragma once
#include "game/fight/crafts.h"

namespace heroes {

extern const HeroCraft JANE, KENNY, MAX, CHARLOTTE, MARRY, EMILY, JOHN, LUCAS, SAKI, ROSE, EVELYN, STEVE, JOY, LIN, NOAH;
inline constexpr const HeroCraft* ALL[] = {&JANE, &KENNY, &MAX, &CHARLOTTE, &MARRY, &EMILY, &JOHN, &LUCAS, &SAKI, &ROSE, &EVELYN, &STEVE, &JOY, &LIN, &NOAH};

extern const SkillCraft SURE_HEADSHOTS, OVERDRIVE, TRACERS, SPREAD;
extern const SkillCraft FRAG_GRENADE, TURRET, FIELD_CARE, EMILYS_RAGE;
inline constexpr const SkillCraft* SKILLS[] = {&SURE_HEADSHOTS, &OVERDRIVE, &TRACERS, &SPREAD, &FRAG_GRENADE, &TURRET, &FIELD_CARE, &EMILYS_RAGE};

}  // namespace heroes
