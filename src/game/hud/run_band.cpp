#include "game/hud/run_band.h"
#include "game/hub/game.h"
#include "game/hud/bag_box.h"
#include "game/hud/buff_bar.h"
#include "game/hud/card_draw.h"
#include "game/hud/card_strip.h"
#include "game/hud/endless_bag.h"
#include "game/hud/hero_plate.h"
#include "game/hud/income_popups.h"
#include "game/hud/level_choice.h"
#include "game/hud/perk_button.h"
#include "game/hud/purse.h"
#include "game/hud/shop_box.h"
#include "game/hud/skill_slots.h"
#include "game/run/mission_layout.h"

namespace {

constexpr Vec2 PERK{717, 31};

}  // namespace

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
  hud_look::block(*this, {832, 560, 436, 150}, colours).name = "HudBlockR";
  add<HeroPlate>(game_, colours);
  add<Purse>(game_, colours);
  add<IncomePopups>(game_);                            // what rises from a counter passes behind the skills
  add<SkillSlots>(game_, colours);
  add<BuffBar>(game_);
  add<BagBox>(game_, colours);
  add<ShopBox>(game_, colours);
  add<EndlessBag>(game_, colours);
  hud_look::smaller(*this, CardStrip::LOWER_RIGHT).add<CardStrip>(game_, colours);
  add<ChooseCard>(game_);
  hud_look::smaller(*this, LevelChoice::LOWER_LEFT).add<LevelChoice>(game_, colours);
  add<CandyChoice>(game_, colours);
  add<CardDraw>(game_, colours);
  PerkButton& perk = add<PerkButton>(game_, colours);
  perk.scale = Vec2(Game::UI_SCALE, Game::UI_SCALE);
  perk.position = PERK;
  add<PerkChoice>(game_, colours);
  hud_look::by_pointer_only(*this);
}

void RunBand::update(double) {
  if (hero_ == game_.hero_definition["id"].text() && colours_ == hud_colours::id(game_) && choosing_ == (game_.phase == Phase::SELECT)) return;
  build();
  mission_layout::arrange(game_);
}
