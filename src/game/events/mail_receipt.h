// What the market writes: what was sold, bought or came back, and for how much.
#pragma once
#include "base/value.h"

class Game;
class Panel;

namespace mail_receipt {

void show(Game& game, Panel& paper, const Value& receipt);  // on 628 × 176

}  // namespace mail_receipt
