// All that the hero gains within a run and loses with it, as game.gains: currencies, level-ups, items, field cards and perks. The
// fight advances them (battle.cpp); pages and the controls around the field read them.
#pragma once
#include "game/fight/gains/field_cards.h"
#include "game/fight/gains/level_up.h"
#include "game/fight/gains/perks.h"
#include "game/fight/gains/run_economy.h"
#include "game/fight/gains/run_items.h"

struct RunGains {
  RunEconomy economy;
  LevelUp level_up;
  RunItems items;
  FieldCards cards;
  Perks perks;
};

namespace run_gains {

void reset(Game& game);                         // as a run begins
Value report(const Game& game);                 // for the server's books: cards, upgrades, what came in and went out

}  // namespace run_gains
