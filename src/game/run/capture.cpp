#include "game/run/capture.h"
#include <cstdio>
#include "base/edition.h"
#include "base/files.h"
#include "base/journal.h"
#include "engine/canvas/surface.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/firing.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/game_canvas.h"
#include "game/look/motion.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"

namespace capture {
namespace {

void set_the_scene(Game& game) {
  for (int i = 0; i < 7; i++) waves::spawn(game).at = {560 + 86 * float(i), 340 + 75 * float(i % 3)};
  waves::spawn(game, {.boss = true}).at = {1100, 360};
  firing::pattern(game, *game.fight.enemies.first());
  for (int i = 0; i < 10; i++) battle::step(game, 1.0 / 30);
}

bool save(const Image& image, const char* kind) {
  const std::string file = files::user(std::string(kind) + "-v" + edition().version + ".png");
  const bool saved = !image.empty() && image.save_png(file);
  if (saved) std::printf("CAPTURE: %s\n", file.c_str());
  else journal::warn("No picture could be made for " + file);
  return saved;
}

}  // namespace

Task take(Game& game) {
  if (journey::start_stage(game, "stage_01", 1, false)) {
    machine::quit(1);
    co_return;
  }
  co_await run_life::deploy(game);
  while (!battle::on(game)) co_await next_frame();
  set_the_scene(game);
  motion::set_on(false);                               // what a page lists is there at once
  const Vec2 window = game.tree().size() / game_canvas::unit(game.tree());  // as wide as the HUD is laid out
  bool saved = true;
  for (const char* kind : {"game", "stats"}) {
    if (kind == std::string_view("stats")) places::open(game, "hero_stats");
    co_await next_frame();                             // the battlefield sees what has come, a page finds its places
    Node& home = *game.parent();
    Surface& picture = home.add<Surface>(window);
    const Vec2 place = std::exchange(game.position, (window - Game::CANVAS) / 2), scale = std::exchange(game.scale, {1, 1});
    game.move_to(picture);
    const Later<Image> reading = picture.read();
    const Image image = co_await reading;
    saved &= save(image, kind);
    game.move_to(home);
    game.position = place;
    game.scale = scale;
    picture.remove();
  }
  machine::quit(saved ? 0 : 1);
}

}  // namespace capture
