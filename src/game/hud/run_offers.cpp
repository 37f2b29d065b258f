/*
 * Puts the pieces over the battlefield into a run part, each in a holder of its own from top() or
 * foot() for its side of the window, and keeps no pointer to them, since a rebuild removes them
 * and calls fill() again.
 */
#include "game/hud/run_offers.h"
#include "game/hub/game.h"
#include "game/hud/buff_bar.h"
#include "game/hud/card_draw.h"
#include "game/hud/card_strip.h"
#include "game/hud/hud_room.h"
#include "game/hud/level_choice.h"
#include "game/hud/perk_button.h"

namespace {

// In a Two the first value is for the ordinary window, the second for the small one, and indexing
// by game picks between them.
constexpr hud_room::Two<Vec2> PERK{{717, 31}, {1076, 94}};
constexpr hud_room::Two<float> PERK_SIDE{hud_room::MIDDLE, hud_room::RIGHT};
constexpr hud_room::Two<double> PERK_SCALE{Game::UI_SCALE, 1.84};

}  // namespace

RunOffers::RunOffers(Game& game) : RunPart(game, "RunOffers") { build(); }

void RunOffers::fill(const HudColours& colours) {
  using namespace hud_room;
  const double size = game_.hud.room.small ? 1 : Game::UI_SCALE;
  foot(SKILLS[game_]).add<BuffBar>(game_);
  hud_look::smaller(foot(RIGHT), CardStrip::LOWER_RIGHT[game_], size).add<CardStrip>(game_, colours);
  foot(MIDDLE).add<ChooseCard>(game_);
  hud_look::smaller(foot(LEFT), LevelChoice::LOWER_LEFT[game_], size).add<LevelChoice>(game_, colours);
  foot(LEFT).add<CandyChoice>(game_, colours);
  top(MIDDLE).add<CardDraw>(game_, colours);
  PerkButton& perk = top(PERK_SIDE[game_]).add<PerkButton>(game_, colours);
  perk.scale = Vec2(PERK_SCALE[game_], PERK_SCALE[game_]);
  perk.position = PERK[game_];
  hud_look::smaller(top(MIDDLE), {Game::CANVAS.x / 2, 0}, game_.hud.room.small ? 1.3 : 1).add<PerkChoice>(game_, colours);
}
