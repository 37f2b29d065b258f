// How much: what the player has of something, as a chip at the head of a page, and what something costs, on the button that
// buys it or on a chip above it. All show the thing's picture and say its name in their tooltip.
#pragma once
#include "game/look/pages.h"

Button& amount_chip(Pages& game, Node& parent, Rect at, const std::string& id, int64_t amount);

// `owned`: what the player has of it. Too little greys the button and reddens the price.
Button& price_button(Pages& game, Node& parent, Rect at, const std::string& id, int64_t price, int64_t owned, Action buy, int size = 20);

// "2,318 / 100": red while the player has too little. Named "UpgradeCost_" and the id.
Panel& cost_chip(Pages& game, Node& parent, Rect at, const std::string& id, int64_t owned, int64_t price);

// The tooltip of a button that uses up one of something: its picture, and how many there are.
void count_tip(Control& button, const std::string& id, int64_t owned);
