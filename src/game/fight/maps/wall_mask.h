// The part of a battlefield's picture that is drawn again before the hero: the wall they stand behind. A map gives it as an
// outline, or paints it with a round brush that adds and erases.
#pragma once
#include "base/value.h"
#include "engine/canvas/material.h"
#include "engine/canvas/picture.h"

namespace wall_mask {

constexpr int WIDTH = 1280, HEIGHT = 720;
constexpr size_t MOST_STROKES = 512, MOST_POINTS = 16000;

bool valid(const Value& strokes);
bool has_area(const Value& map);       // something is painted, or has an outline
Image paint(const Value& map);         // white where the wall is, clear where not; the map is valid

// For whoever paints while they look on: one stroke more, and what the wall (game.scene.parapet) is drawn with from then on.
void segment(Image& mask, Vec2 from, Vec2 to, double radius, bool erase);
Material upload(const Image& mask);

}  // namespace wall_mask
