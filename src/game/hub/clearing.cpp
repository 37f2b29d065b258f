#include "game/hub/clearing.h"
#include "base/edition.h"
#include "game/look/day_cycle.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"

std::string Clearing::picture_now() { return "assets/art_v0827/" + std::string(day_cycle::phase_at(game_clock::now())) + ".png"; }

void Clearing::enter() {
  place({Vec2(), Game::CANVAS});
  PictureArea& background = named(day_cycle::BACKGROUND, add<PictureArea>(pictures::load(picture_now()), Canvas::COVER));
  background.cover_parent();
  warm_glass::look_through(*this);
  add<DayCycle>(game_, *this);

  Button& menu = named("LobbyMenu", game_.button(*this, Text(), {1202, 18, 58, 58}, [this] { game_.menu(); }));
  menu.tip = "Menu";
  game_.picture(menu, "assets/ui/imagegen_v0769/base/settings.png", {12, 12, 34, 34});
  Label& version = game_.label(*this, exact("v" + edition().version), {1100, 698, 162, 18}, 13, WHITE);
  version.align = Across::RIGHT;
  version.shadow = BLACK.alpha(0.5);
}
