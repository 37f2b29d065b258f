// What a fallen monster has paid, as a small picture that rises from where it stood.
#pragma once
#include "game/fight/show.h"
#include "game/run/run_economy.h"

namespace gains_rising {

extern const SightKind SILVER, BLOOD, WOOD, EXPERIENCE, STATS;
inline const SightKind& of(Currency currency) { return currency == Currency::SILVER ? SILVER : currency == Currency::BLOOD ? BLOOD : WOOD; }

void show(Game& game, const SightKind& what, Vec2 at);

}  // namespace gains_rising
