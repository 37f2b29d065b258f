// A colour: red, green, blue and opacity from 0 to 1. Channels above 1 brighten what they multiply.
#pragma once
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

struct Color {
  float r = 0, g = 0, b = 0, a = 1;

  constexpr Color() = default;
  template <class R, class G, class B> constexpr Color(R red, G green, B blue) : r(float(red)), g(float(green)), b(float(blue)) {}
  template <class R, class G, class B, class A> constexpr Color(R red, G green, B blue, A opacity) : r(float(red)), g(float(green)), b(float(blue)), a(float(opacity)) {}

  constexpr Color alpha(double opacity) const { return {r, g, b, float(opacity)}; }
  constexpr Color faded(double by) const { return {r, g, b, a * float(by)}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Color&) const = default;
  constexpr Color mix(Color to, double weight) const {
    float w = float(weight);
    return {r + (to.r - r) * w, g + (to.g - g) * w, b + (to.b - b) * w, a + (to.a - a) * w};
  }
  constexpr Color lighter(double by) const { return mix({1, 1, 1, a}, by); }  // toward white
  constexpr Color darker(double by) const { float k = 1 - float(by); return {r * k, g * k, b * k, a}; }
  constexpr float light() const { return 0.299f * r + 0.587f * g + 0.114f * b; }
  constexpr float luminance() const { return 0.2126f * r * r + 0.7152f * g * g + 0.0722f * b * b; }  // what contrast is made of
  // The same to the eye: each channel within 0.002.
  bool near(Color o) const {
    auto close = [](float x, float y) { return std::abs(x - y) <= 0.002f; };
    return close(r, o.r) && close(g, o.g) && close(b, o.b) && close(a, o.a);
  }

  static Color hsv(double hue, double saturation, double value, double opacity = 1);  // any hue, taken modulo 1
  static Color even_hue(double hue, double saturation, double luminance, double opacity = 1);  // all of them as easy to read as each other
  static Color from_text(std::string_view hex, Color otherwise = {1, 1, 1});  // "rrggbb", "#rrggbb", both with an opacity byte
  std::string hex() const;                                              // "rrggbb", for markup
};

// rgb(0x299d49): as colours stand in design notes.
constexpr Color rgb(uint32_t hex, double opacity = 1) {
  return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, float(opacity)};
}
constexpr Color WHITE{1, 1, 1, 1}, BLACK{0, 0, 0, 1}, CLEAR{1, 1, 1, 0};
