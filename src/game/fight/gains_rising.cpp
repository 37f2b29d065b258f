#include "game/fight/gains_rising.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace gains_rising {
namespace {

constexpr double SECONDS = 1.1;
constexpr float RISES = 50;

void draw(Canvas& canvas, const Sight& sight, const Picture& picture) {
  const float side = 30 + 14 * float(std::sin(maths::PI * sight.progress()));
  const Vec2 at = sight.at - Vec2(0, RISES * sight.progress());
  canvas.picture(picture, {at - Vec2(side, side) / 2, Vec2(side, side)}, WHITE.alpha(std::min(1.0, 3 * (1 - sight.progress()))), Canvas::CONTAIN);
}

template <const char* file> const SightKind RISING{Depth::TOP, SECONDS, [](Canvas& canvas, const Sight& sight) {
  static const Picture picture = pictures::load(file);
  draw(canvas, sight, picture);
}};

constexpr char COIN[] = "assets/ui/imagegen_v0769/hud/silver.png", DROP[] = "assets/ui/imagegen_v0769/hud/blood.png", LOG[] = "assets/ui/imagegen_v0769/hud/wood.png";
constexpr char TOME[] = "assets/items/materials/exp_tome.png", BOOK[] = "assets/items/run/red_book.png";

}  // namespace

const SightKind SILVER = RISING<COIN>, BLOOD = RISING<DROP>, WOOD = RISING<LOG>, EXPERIENCE = RISING<TOME>, STATS = RISING<BOOK>;

void show(Game& game, const SightKind& what, Vec2 at) { ::show::sight(game, what, at); }

}  // namespace gains_rising
