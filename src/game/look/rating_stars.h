// A row of stars in a rich label.
#pragma once
#include <string>

namespace rating_stars {

inline constexpr const char *IMAGE = "assets/ui/v0842/star.png", *SMALL_IMAGE = "assets/ui/v0842/star_small.png";
std::string bbcode(int count, int pixels = 18);  // at most six

}  // namespace rating_stars
