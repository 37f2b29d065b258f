// Pictures that come over the network. They are unpacked while the game goes on, and kept no larger than a page can show them.
#pragma once
#include <string>
#include "engine/canvas/picture.h"

namespace unpacking {

Later<Picture> begin(std::string bytes);          // PNG, JPEG, WebP; an empty one when it is damaged or too large to hold

// ---- for those who do it ----
std::optional<Image> read(std::string_view bytes, int most);  // one with a longer side is halved until it fits; 0: it may be as large as it is
bool take(const std::string& name, std::optional<Image>& image);  // hands it over; false: it is none of these

}  // namespace unpacking
