// What a fallen monster has paid, as a small picture that rises from where it stood.
#pragma once
#include "game/fight/gains/run_economy.h"
#include "game/fight/show.h"

namespace gains_rising {

extern const SightKind SILVER, BLOOD, WOOD, EXPERIENCE, STATS;
inline const SightKind& of(Currency currency) { return currency == Currency::SILVER ? SILVER : currency == Currency::BLOOD ? BLOOD : WOOD; }

void show(Game& game, const SightKind& what, Vec2 at);

}  // namespace gains_rising
