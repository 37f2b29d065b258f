// The look of a box: fill, rim, rounded corners, shadow, and the room it leaves inside. A plain value that a control
// owns; drawn smooth at every scale.
#pragma once
#include "base/color.h"
#include "base/geometry.h"

struct Sides {
  float top = 0, right = 0, bottom = 0, left = 0;
  constexpr Sides() = default;
  template <class N> constexpr Sides(N all) : top(float(all)), right(top), bottom(top), left(top) {}
  template <class A, class B, class C, class D> constexpr Sides(A t, B r, C b, D l) : top(float(t)), right(float(r)), bottom(float(b)), left(float(l)) {}
  constexpr bool operator==(const Sides&) const = default;
};

struct Corners {
  float top_left = 0, top_right = 0, bottom_right = 0, bottom_left = 0;
  constexpr Corners() = default;
  template <class N> constexpr Corners(N all) : top_left(float(all)), top_right(top_left), bottom_right(top_left), bottom_left(top_left) {}
  template <class A, class B, class C, class D> constexpr Corners(A tl, B tr, C br, D bl) : top_left(float(tl)), top_right(float(tr)), bottom_right(float(br)), bottom_left(float(bl)) {}
  constexpr bool operator==(const Corners&) const = default;
};

struct BoxStyle {
  bool drawn = true;          // false: nothing at all, no margins either
  bool filled = true;         // false: only the rim and the shadow
  Color fill = CLEAR;
  Color border = CLEAR;
  Sides border_width;
  Corners radius;
  Color shadow = CLEAR;       // around the box only: it is cut out beneath, so that glass stays clear
  float shadow_size = 0;
  Vec2 shadow_offset;
  bool glass = false;         // the nearest ScreenCopy shines softly through the fill
  float sheen = 0;            // light from above on its upper half: how much white at the top
  bool rainbow = false;       // the rim runs through all hues (the highest rarity)

  static constexpr float BORDER = -1;
  Sides margin{BORDER};       // room inside each side; BORDER: as wide as its rim

  Sides room() const {
    if (!drawn) return {};
    auto side = [](float margin, float rim) { return margin < 0 ? rim : margin; };
    return {side(margin.top, border_width.top), side(margin.right, border_width.right), side(margin.bottom, border_width.bottom), side(margin.left, border_width.left)};
  }
  BoxStyle rimmed(Sides width) const { BoxStyle s = *this; s.border_width = width; return s; }
  static BoxStyle none() { BoxStyle s; s.drawn = false; return s; }
  static BoxStyle flat(Color fill, float radius = 0) { BoxStyle s; s.fill = fill; s.radius = radius; return s; }
  bool operator==(const BoxStyle&) const = default;
};
