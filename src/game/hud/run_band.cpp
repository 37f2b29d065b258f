#include "game/hud/run_band.h"
#include "game/hub/game.h"
#include "game/hud/hero_plate.h"
#include "game/hud/skill_slots.h"

RunBand::RunBand(Game& game) : game_(game) {
  name = "RunHud";
  size = Game::CANVAS;
  build();
}

void RunBand::build() {
  std::erase_if(game_.hud.layout_targets, [this](const auto& target) { return target.second.node->is_below(*this); });
  remove_children();
  hero_ = game_.hero_definition["id"].text();
  colours_ = hud_colours::id(game_);
  choosing_ = game_.phase == Phase::SELECT;
  const HudColours& colours = hud_colours::of(game_);
  hud_look::block(*this, {12, 560, 340, 150}, colours).name = "HudBlockL";
  hud_look::block(*this, {364, 640, 456, 70}, colours).name = "HudRail";
  add<HeroPlate>(game_, colours);
  add<SkillSlots>(game_, colours);
}

void RunBand::update(double) {
  if (hero_ != game_.hero_definition["id"].text() || colours_ != hud_colours::id(game_) || choosing_ != (game_.phase == Phase::SELECT)) build();
}
