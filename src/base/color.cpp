#include "base/color.h"
#include "base/maths.h"

Color Color::hsv(double hue, double saturation, double value, double opacity) {
  double h = maths::fract(hue) * 6;
  auto channel = [&](double shift) {
    double k = std::fmod(shift + h, 6.0);
    return value - value * saturation * maths::clamp(std::min(k, 4 - k), 0.0, 1.0);
  };
  return {channel(5), channel(3), channel(1), opacity};
}

// Yellow and green are far lighter to the eye than blue: they are darkened, blue is lightened.
Color Color::even_hue(double hue, double saturation, double luminance, double opacity) {
  Color pure = hsv(hue, saturation, 1, opacity);
  double by = std::sqrt(luminance / pure.luminance()), own = std::sqrt(pure.luminance());
  return by <= 1 ? pure.darker(1 - by) : pure.lighter((std::sqrt(luminance) - own) / (1 - own));
}

Color Color::from_text(std::string_view s, Color otherwise) {
  if (!s.empty() && s[0] == '#') s.remove_prefix(1);
  if (s.size() != 6 && s.size() != 8) return otherwise;
  uint64_t n = 0;
  for (char c : s) {
    int digit = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1;
    if (digit < 0) return otherwise;
    n = n << 4 | uint64_t(digit);
  }
  return s.size() == 6 ? rgb(uint32_t(n)) : rgb(uint32_t(n >> 8), double(n & 255) / 255);
}

std::string Color::hex() const {
  static constexpr char HEX[] = "0123456789abcdef";
  std::string s;
  for (float channel : {r, g, b}) {
    auto n = unsigned(maths::clamp(std::round(double(channel) * 255), 0.0, 255.0));
    s += HEX[n >> 4];
    s += HEX[n & 15];
  }
  return s;
}
