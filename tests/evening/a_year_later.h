// As if somebody had played for a year: cards, gear, goods of all kinds, the first stages cleared. They find it when they sit down again.
#pragma once
#include "evening/player.h"

void a_year_later(Player& player);
