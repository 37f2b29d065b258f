#include "game/run/run_gains.h"
#include "game/hub/game.h"

void run_gains::reset(Game& game) {
  run_economy::reset(game);
  game.gains.level_up = {};
  game.gains.level_up.waiting.reserve(size_t(game.data["max_level"].whole()));
  run_items::reset(game);
  field_cards::reset(game);
  game.gains.perks = {};
}
