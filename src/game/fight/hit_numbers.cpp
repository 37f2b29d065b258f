#include "game/fight/hit_numbers.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/text/font.h"

namespace hit_numbers {
namespace {

constexpr float LIFE = 0.95f, FADE = 0.35f;
constexpr int PLAIN_SIZE = 22, STRONG_SIZE = 30, SUM_SIZE = 40;
constexpr Color PLUM = rgb(0x3a1236), CREAM = rgb(0xfff8e6), ORANGE = rgb(0xffa01f), PALE = rgb(0xffe98a);

const Font& font() {
  static const Font made({"assets/fonts/LilitaOne-Regular.ttf", "assets/fonts/Itim-Regular.ttf"});
  return made;
}

bool strong(const HitNumber& number) { return number.emphasis.critical || number.emphasis.headshot; }
int size(const HitNumber& number) { return number.total ? SUM_SIZE : strong(number) ? STRONG_SIZE : PLAIN_SIZE; }
double seen(const HitNumber& number) { return maths::clamp(number.life / FADE, 0.0f, 1.0f); }
// In few sizes: letters are made anew for each, and then kept.
double pop(double age) {
  const double grown = age < 0.16 ? 1.2 - 0.65 * std::pow(1 - age / 0.16, 3) : std::max(1.0, 1.2 - 0.2 * (age - 0.16) / 0.12);
  return maths::snap(grown, 0.1);
}

void draw_burst(Canvas& canvas, const HitNumber& number) {
  static const Picture critical = pictures::load("assets/fx/hit/dmgbg_crit.png"), headshot = pictures::load("assets/fx/hit/dmgbg_headshot.png");
  static const Picture both = pictures::load("assets/fx/hit/dmgbg_both.png"), magic = pictures::load("assets/fx/hit/dmgbg_magic.png");
  const show::Emphasis& emphasis = number.emphasis;
  const Picture& picture = emphasis.critical && emphasis.headshot ? both : emphasis.headshot ? headshot : emphasis.magical ? magic : critical;
  const float width = text_width(exact(std::string(number.text)), font(), size(number)) * 1.2f + 30;
  const Vec2 extent = Vec2(width, width * 0.62) * pop(LIFE - number.life);
  canvas.sprite(picture, Transform::of(number.at() - Vec2(0, 10), 0.06, extent / picture.size()), WHITE.alpha(0.85 * seen(number)));
}

// Gold needs two passes: the digits in orange, and again in pale yellow with everything below their middle cut off.
void write(Canvas& canvas, const HitNumber& number) {
  const int high = size(number);
  const bool golden = number.total || strong(number);
  const float width = text_width(exact(std::string(number.text)), font(), high);
  const double visible = seen(number);
  canvas.push(Transform::of(number.at(), 0, Vec2(1, 1) * (number.total ? 1 : pop(LIFE - number.life))));
  TextLook look;
  look.ink = (golden ? ORANGE : number.digits ? CREAM : number.color).alpha(visible);
  look.outline = PLUM.alpha(visible);
  look.outline_width = golden ? 3.5f : 2.5f;
  look.shadow = PLUM.alpha(0.45 * visible);
  look.shadow_offset = {1, 3};
  canvas.text(number.text, font(), high, {-width / 2, 0}, look);
  if (golden) {
    TextLook shine;
    shine.ink = PALE.alpha(visible);
    canvas.push_clip({-width, -float(high), 2 * width, float(high) * 0.66f});
    canvas.text(number.text, font(), high, {-width / 2, 0}, shine);
    canvas.pop_clip();
  }
  canvas.pop();
}

}  // namespace

void draw(Canvas& canvas, std::span<const HitNumber> numbers) {
  for (const HitNumber& number : numbers) if (strong(number) && !number.total) draw_burst(canvas, number);
  for (const HitNumber& number : numbers) write(canvas, number);
}

}  // namespace hit_numbers
