#include "game/hud/run_band.h"
#include "game/hub/game.h"
#include "game/hud/bag_box.h"
#include "game/hud/buff_bar.h"
#include "game/hud/card_draw.h"
#include "game/hud/card_strip.h"
#include "game/hud/endless_bag.h"
#include "game/hud/hero_plate.h"
#include "game/hud/hud_room.h"
#include "game/hud/income_popups.h"
#include "game/hud/level_choice.h"
#include "game/hud/perk_button.h"
#include "game/hud/purse.h"
#include "game/hud/shop_box.h"
#include "game/hud/skill_slots.h"
#include "game/run/mission_layout.h"

namespace {

constexpr hud_room::Two<Vec2> PERK{{717, 31}, {1076, 94}};
constexpr hud_room::Two<float> PERK_SIDE{hud_room::MIDDLE, hud_room::RIGHT};
constexpr hud_room::Two<double> PERK_SCALE{Game::UI_SCALE, 1.84};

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
  using namespace hud_room;
  const bool small = game_.hud.room.small;
  if (!small) {
    hud_look::block(foot(LEFT), {12, 560, 340, 150}, colours).name = "HudBlockL";
    hud_look::block(foot(MIDDLE), {364, 640, 456, 70}, colours).name = "HudRail";
  }
  hud_look::block(foot(RIGHT), small ? Rect(784, 546, 492, 172) : Rect(832, 560, 436, 150), colours).name = "HudBlockR";
  foot(LEFT).add<HeroPlate>(game_, colours);
  foot(SKILLS[game_]).add<Purse>(game_, colours);
  foot(LEFT).add<IncomePopups>(game_);                 // what rises from a counter passes behind the skills
  foot(SKILLS[game_]).add<SkillSlots>(game_, colours);
  foot(SKILLS[game_]).add<BuffBar>(game_);
  foot(RIGHT).add<BagBox>(game_, colours);
  foot(RIGHT).add<ShopBox>(game_, colours);
  foot(RIGHT).add<EndlessBag>(game_, colours);
  hud_look::smaller(foot(RIGHT), CardStrip::LOWER_RIGHT[game_], small ? 1 : Game::UI_SCALE).add<CardStrip>(game_, colours);
  foot(MIDDLE).add<ChooseCard>(game_);
  hud_look::smaller(foot(LEFT), LevelChoice::LOWER_LEFT[game_], small ? 1 : Game::UI_SCALE).add<LevelChoice>(game_, colours);
  foot(LEFT).add<CandyChoice>(game_, colours);
  top(MIDDLE).add<CardDraw>(game_, colours);
  PerkButton& perk = top(PERK_SIDE[game_]).add<PerkButton>(game_, colours);
  perk.scale = Vec2(PERK_SCALE[game_], PERK_SCALE[game_]);
  perk.position = PERK[game_];
  hud_look::smaller(top(MIDDLE), {Game::CANVAS.x / 2, 0}, small ? 1.3 : 1).add<PerkChoice>(game_, colours);
  hud_look::by_pointer_only(*this);
}

Control& RunBand::moved(Vec2 by) {
  Control& holder = add<Control>();
  holder.position = by;
  return holder;
}
Control& RunBand::top(float side) { return moved(hud_room::along_the_top(game_, side)); }
Control& RunBand::foot(float side) { return moved(hud_room::along_the_foot(game_, side)); }

void RunBand::update(double) {
  if (hero_ == game_.hero_definition["id"].text() && colours_ == hud_colours::id(game_) && choosing_ == (game_.phase == Phase::SELECT)) return;
  build();
  mission_layout::arrange(game_);
}
