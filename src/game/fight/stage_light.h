// The light of a stage, read from its picture: the colour of the air around the hero, how dark the night is, and where the
// brightest light stands. The hero and the monsters are tinted with it, and monsters are brighter on the side where it stands, so
// that they belong to the place. What data/stage_lighting.json says about a picture holds instead of what was read.
#pragma once
#include <array>
#include "base/color.h"
#include "base/geometry.h"
#include "base/value.h"

class Image;
class Picture;

struct StageLight {
  Color air = WHITE;
  double brightness = 1;        // 0.8 in the darkest night
  Color key{0, 0, 0, 0};        // of the brightest light; black: there is none
  bool from_left = false;
  double strength = 1;

  // What a thing is multiplied with: all of it, when it takes so much of the air's colour; and its corners, clockwise from the upper
  // left, since light falls on it from one side. White while the player wants none.
  Color tint(double share) const;
  std::array<Color, 4> corners() const;
};

namespace stage_light {

constexpr double ON_HERO = 0.32, ON_MONSTERS = 0.22;

StageLight of(const Picture& backdrop, Vec2 hero);  // hero: on the canvas of 1280 × 720
StageLight read(const Image& backdrop, Vec2 hero);  // from its pixels alone
void warm_up(const Picture& backdrop);              // makes the smaller copies that it is read from

}  // namespace stage_light
