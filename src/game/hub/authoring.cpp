#include "game/hub/authoring.h"
#include "game/hub/game.h"

namespace authoring {

void (*bring_tools)(Game& game) = nullptr;

bool lays_out(const Game& game) { return game.layout_tools && game.layout_tools->editing; }
bool at_work(const Game& game) { return lays_out(game) || (game.map_tools && game.map_tools->editing); }

void stop(Game& game) {
  for (const Handle<MapTools>& tools : {Handle<MapTools>(game.layout_tools), game.map_tools}) if (tools && tools->editing) tools->set_editing(false);
}

void show_layout(Game& game, const Value& layout) {
  if (!game.layout_tools) return;
  game.layout_tools->change_map(layout);
  game.layout_tools->apply_state(layout);
}

}  // namespace authoring
