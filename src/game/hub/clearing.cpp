#include "game/hub/clearing.h"
#include "base/edition.h"
#include "game/look/day_cycle.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"

std::string Clearing::picture_now() { return "assets/art_v0827/" + std::string(day_cycle::phase_at(game_clock::now())) + ".png"; }

// Whoever the player fights with stands before the cabin, in the light of the hour.
void Clearing::add_hero() {
  std::string file = "assets/heroes/v0842/" + game_.content["active_hero_id"].text() + ".png";
  if (!pictures::has(file)) return;
  std::string_view phase = day_cycle::phase_at(game_clock::now());
  Drawing& shadow = add<Drawing>([](Canvas& canvas) { canvas.glow({0, 0}, 1, rgb(0x101c34, 0.85), rgb(0x101c34, 0)); });
  shadow.position = {428, 576};
  shadow.scale = {130, 18};
  PictureArea& hero = named("ClearingHero", add<PictureArea>());
  shadow.visible = false;
  pictures::request(file).then([hero = Handle(hero), shadow = Handle(shadow)](const Picture& picture) {
    if (hero) hero->picture = picture, shadow->visible = true;
  });
  hero.place({272, 126, 350, 484});
  hero.tint = phase == "night" || phase == "predawn" ? Color(0.8, 0.71, 0.88) : phase == "dusk" || phase == "evening" ? Color(1, 0.88, 0.86) : WHITE;
}

void Clearing::enter() {
  place({Vec2(), Game::CANVAS});
  PictureArea& background = named(day_cycle::BACKGROUND, add<PictureArea>(pictures::load(picture_now()), Canvas::COVER));
  background.cover_parent();
  warm_glass::look_through(*this);
  add<DayCycle>(game_, *this);
  if (auto* clock = find<Control>("ClockFrame")) clock->position = {20, 20};
  add_hero();

  Button& menu = named("LobbyMenu", game_.button(*this, Text(), {1202, 18, 58, 58}, [this] { game_.menu(); }));
  menu.tip = "Menu";
  game_.picture(menu, "assets/ui/imagegen_v0769/base/settings.png", {12, 12, 34, 34});
  Label& version = game_.label(*this, exact("v" + edition().version), {1100, 698, 162, 18}, 13, WHITE);
  version.align = Across::RIGHT;
  version.shadow = BLACK.alpha(0.5);
}
