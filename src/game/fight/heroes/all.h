// All heroes and skills that the fight knows, each from a file of its own.
#pragma once
#include "game/fight/crafts.h"

namespace heroes {

extern const HeroCraft JANE, KENNY, MAX, CHARLOTTE, MARRY, EMILY, JOHN, LUCAS, SAKI, ROSE, EVELYN, STEVE, JOY, LIN, NOAH;
inline constexpr const HeroCraft* ALL[] = {&JANE, &KENNY, &MAX, &CHARLOTTE, &MARRY, &EMILY, &JOHN, &LUCAS, &SAKI, &ROSE, &EVELYN, &STEVE, &JOY, &LIN, &NOAH};

extern const SkillCraft SURE_HEADSHOTS, OVERDRIVE, TRACERS, FLOW, GOLDEN_ROUNDS;  // charges of the weapon
extern const SkillCraft FRAG_GRENADE;
extern const SkillCraft BLINDING;
extern const SkillCraft TURRET, FIRE_ZONE;
extern const SkillCraft BIG_GRENADE, FIRE_BOTTLE;
extern const SkillCraft TORNADO, FIRE_GUST;
extern const SkillCraft WHIRLING_BLADE;
extern const SkillCraft FIELD_CARE, EMILYS_RAGE;
extern const SkillCraft DOUBLE_BELT, AIRSTRIKE;
extern const SkillCraft GAS_RAID, OUTBREAK_OF_POISON;
extern const SkillCraft SHIELD;
extern const SkillCraft TIDAL_WAVE, WHIRLPOOL;
extern const SkillCraft GRAVITY_GRENADE;
extern const SkillCraft METEOR_CALL, CHAIN_LIGHTNING;
extern const SkillCraft ARROW_RAIN, QUICK_DRAW;
extern const SkillCraft SECRET_GARDEN, THORN_BED;
inline constexpr const SkillCraft* SKILLS[] = {
    &SURE_HEADSHOTS, &OVERDRIVE, &TRACERS, &FLOW, &GOLDEN_ROUNDS,
    &FRAG_GRENADE,
    &BLINDING,
    &TURRET, &FIRE_ZONE,
    &BIG_GRENADE, &FIRE_BOTTLE,
    &TORNADO, &FIRE_GUST,
    &WHIRLING_BLADE,
    &FIELD_CARE, &EMILYS_RAGE,
    &DOUBLE_BELT, &AIRSTRIKE,
    &GAS_RAID, &OUTBREAK_OF_POISON,
    &SHIELD,
    &TIDAL_WAVE, &WHIRLPOOL,
    &GRAVITY_GRENADE,
    &METEOR_CALL, &CHAIN_LIGHTNING,
    &ARROW_RAIN, &QUICK_DRAW,
    &SECRET_GARDEN, &THORN_BED,
};

}  // namespace heroes
