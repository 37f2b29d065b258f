// How a thing is shaded beyond its colours: a small program with named inputs. The program is shared by all who use
// it; each material has inputs of its own.
//
// A program is the body of `vec4 shade(vec2 uv, vec4 color)`: uv runs from 0 to 1 over what is drawn, color is the
// picture's colour times the tints. Known there: `time` (seconds), `texel` (one picture pixel in uv), `pixel` (one screen
// pixel in uv), `picture(vec2 uv)`, `screen(vec2 offset)` when the item holds a copy of the screen, and its inputs; and how far a point
// lies outside a box with round corners, below 0 within: `beyond_box(vec2 from_its_middle, vec2 size, float radius)`.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include "base/color.h"
#include "base/geometry.h"
#include "base/value.h"

enum class Blend { NORMAL, ADD };

class Picture;

class Material {
 public:
  Material() = default;
  // `inputs` declares them with what holds until they are set: "float radius = 18.0; vec2 rect_size = vec2(100.0); sampler2D mask;"
  static Material of(std::string_view name, std::string_view inputs, std::string_view program);

  explicit operator bool() const { return bool(inside_); }
  bool operator==(const Material& other) const { return inside_ == other.inside_; }
  const std::string& name() const;      // of its program
  Material copy() const;                // the same program and inputs, set apart from now on

  // What can be set is declared by the program; other names are a developer's mistake.
  Material& set(std::string_view input, double value);
  Material& set(std::string_view input, Vec2 value);
  Material& set(std::string_view input, Color value);
  Material& set(std::string_view input, Rect value);
  Material& set(std::string_view input, const Picture& value);

  struct Inside;
  const Inside* inside() const { return inside_.get(); }

 private:
  std::shared_ptr<Inside> inside_;
};

namespace materials {
Material grey(double opacity = 1);                       // 0.299 red, 0.587 green, 0.114 blue, after the tints
Material rounded(Vec2 size, float radius);               // a picture cut to rounded corners, or a circle
}  // namespace materials
