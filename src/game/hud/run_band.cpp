/*
 * Fills the band with its background blocks and then the controls upon them, each hung from the
 * left, middle or right foot of the window. The blocks go in first so that they lie behind.
 */
#include "game/hud/run_band.h"
#include "game/hub/game.h"
#include "game/hud/bag_box.h"
#include "game/hud/endless_bag.h"
#include "game/hud/hero_plate.h"
#include "game/hud/hud_room.h"
#include "game/hud/income_popups.h"
#include "game/hud/purse.h"
#include "game/hud/shop_box.h"
#include "game/hud/skill_slots.h"

RunBand::RunBand(Game& game) : RunPart(game, "RunHud") { build(); }

void RunBand::fill(const HudColours& colours) {
  using namespace hud_room;
  // A small window has no left or middle block, and the right one is larger, 492 by 172 instead of
  // 436 by 150.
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
  foot(RIGHT).add<BagBox>(game_, colours);
  foot(RIGHT).add<ShopBox>(game_, colours);
  foot(RIGHT).add<EndlessBag>(game_, colours);
}
