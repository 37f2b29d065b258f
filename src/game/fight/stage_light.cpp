#include "game/fight/stage_light.h"
#include <algorithm>
#include "base/maths.h"
#include "base/options.h"
#include "base/package.h"
#include "engine/canvas/picture.h"

namespace stage_light {
namespace {

constexpr int WIDE = 160, HIGH = 90, SHRUNK = 8;     // looked at as small as this
constexpr int AROUND_X = 34, AROUND_Y = 26;          // the hero, in those pixels
constexpr double BRIGHTEST = 0.97, NIGHT_BELOW = 0.42, NIGHT_DEPTH = 0.25, DARKER = 0.2;

// Of light and shadow on a figure: by day, and in the darkest night.
struct Strength { double day, night; };
constexpr Strength LIT{0.26, 0.18}, SHADED{0.22, 0.32};
constexpr double PALER = 0.25;                        // than where it comes from
constexpr double ACROSS = 0.6;                        // so far beside the figure it stands for each step above

double luminance(Color c) { return 0.2126 * c.r + 0.7152 * c.g + 0.0722 * c.b; }
bool wanted() { return options::get("stage_lighting").flag(true); }

struct Average {
  double r = 0, g = 0, b = 0, x = 0;
  int count = 0;
  void add(Color color, int at) {
    r += color.r;
    g += color.g;
    b += color.b;
    x += at;
    count++;
  }
  Color color() const { return Color(r / std::max(1, count), g / std::max(1, count), b / std::max(1, count)); }
};

void replace(StageLight& light, const Value& told) {
  const Value &air = told["tint"], &key = told["rim"];
  if (air.is_list()) light.air = {air[0].real(), air[1].real(), air[2].real()};
  if (key.is_list()) light.key = {key[0].real(), key[1].real(), key[2].real(), 0};
  light.brightness = told["brightness"].real(light.brightness);
  light.strength = told["strength"].real(light.strength);
  if (told.has("side")) light.from_left = told["side"].text() == "left";
}

}  // namespace

StageLight read(const Image& backdrop, Vec2 hero) {
  if (backdrop.empty()) return {};
  const Image small = backdrop.resized(WIDE, HIGH);
  const Vec2 place = hero / SHRUNK;
  std::vector<double> bright;
  for (int y = 0; y < HIGH; y++) for (int x = 0; x < WIDE; x++) bright.push_back(luminance(small.at(x, y)));
  const auto cut = bright.begin() + int(double(bright.size()) * BRIGHTEST);
  std::nth_element(bright.begin(), cut, bright.end());
  Average air, key;
  for (int y = 0; y < HIGH; y++) {
    for (int x = 0; x < WIDE; x++) {
      const Color color = small.at(x, y);
      if (std::abs(x - place.x) < AROUND_X && std::abs(y - place.y) < AROUND_Y) air.add(color, x);
      if (luminance(color) >= *cut) key.add(color, x);
    }
  }
  StageLight light;
  light.air = air.color();
  light.brightness = 1 - DARKER * maths::clamp((NIGHT_BELOW - luminance(light.air)) / NIGHT_DEPTH, 0.0, 1.0);
  light.key = key.color().alpha(0);
  light.from_left = key.x / std::max(1, key.count) < place.x;
  return light;
}

void warm_up(const Picture& backdrop) { backdrop.shrunk(WIDE, HIGH); }

StageLight of(const Picture& backdrop, Vec2 hero) {
  StageLight light = read(backdrop.shrunk(WIDE, HIGH), hero);
  const std::string& file = backdrop.path();
  const std::string name = file.substr(file.rfind('/') + 1);
  const Value told = package::document("data/stage_lighting.json");
  replace(light, told[name.substr(0, name.rfind('.'))]);
  return light;
}

}  // namespace stage_light

Color StageLight::tint(double share) const {
  if (!stage_light::wanted()) return WHITE;
  const float most = std::max({air.r, air.g, air.b});
  const Color hue = most > 0 ? Color(air.r / most, air.g / most, air.b / most) : air;
  const Color mixed = WHITE.mix(hue, strength * share);
  return {mixed.r * brightness, mixed.g * brightness, mixed.b * brightness};
}

// Its corners lie on a slope from shadow to light, so what is between them does, too.
std::array<Color, 4> StageLight::corners() const {
  using namespace stage_light;
  if (!wanted() || luminance(key) <= 0) return {WHITE, WHITE, WHITE, WHITE};
  const double night = 1 - maths::clamp((brightness - (1 - DARKER)) / DARKER, 0.0, 1.0);
  const double lit = maths::mix(LIT.day, LIT.night, night), shaded = maths::mix(SHADED.day, SHADED.night, night);
  const Color light = key.mix(WHITE, PALER), bright(1 + lit * light.r, 1 + lit * light.g, 1 + lit * light.b), dark = WHITE.darker(shaded);
  const Vec2 toward = Vec2(from_left ? -ACROSS : ACROSS, -1) / (1 + ACROSS);
  auto at = [&](double x, double y) { return dark.mix(bright, (1 + Vec2(x, y).dot(toward)) / 2); };
  return {at(-1, -1), at(1, -1), at(1, 1), at(-1, 1)};
}
