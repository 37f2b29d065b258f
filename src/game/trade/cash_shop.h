// The Cash tab of the shop. Signed in, the server says what is for sale, how much of it is left and how often one may buy it;
// else there are the offers that come with the game.
//
// Nothing is paid twice: while the shop is asked, nothing else can be pressed, and an order that got no answer keeps its
// number. Given again, it is the same order.
#pragma once

class Control;
class Game;

namespace cash_shop {

void show(Game& game, Control& tab);      // fills it

}  // namespace cash_shop
