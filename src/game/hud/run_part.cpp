/*
 * Rebuilds a group of controls whole when the hero, the colours or the SELECT phase no longer
 * match what it was built for; the deriving constructor must call build(), since fill() is still
 * pure virtual while RunPart's own runs.
 */
#include "game/hud/run_part.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hub/game.h"
#include "game/hud/hud_colours.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"

RunPart::RunPart(Game& game, std::string name) : game_(game) {
  this->name = std::move(name);
  size = Game::CANVAS;
}

void RunPart::build() {
  // Before remove_children(), while the controls whose layouts are to be forgotten still exist.
  runtime_layout::forget_layouts(game_, *this);
  remove_children();
  hero_ = game_.hero_definition["id"].text();
  colours_ = hud_colours::id(game_);
  choosing_ = game_.phase == Phase::SELECT;
  fill(hud_colours::of(game_));
  hud_look::by_pointer_only(*this);
}

Control& RunPart::moved(Vec2 by) {
  Control& holder = add<Control>();
  holder.position = by;
  return holder;
}
Control& RunPart::top(float side) { return moved(hud_room::along_the_top(game_, side)); }
Control& RunPart::foot(float side) { return moved(hud_room::along_the_foot(game_, side)); }

void RunPart::update(double) {
  if (hero_ == game_.hero_definition["id"].text() && colours_ == hud_colours::id(game_) && choosing_ == (game_.phase == Phase::SELECT)) return;
  build();
  mission_layout::arrange(game_);
}
