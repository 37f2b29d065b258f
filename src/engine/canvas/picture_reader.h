// Reads and unpacks pictures while the game goes on: by threads on the desktop, beside the page's own work in a browser.
// One of two implementations is built: engine/desktop/picture_reader.cpp or engine/web/picture_reader.cpp.
#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>
#include "engine/canvas/picture.h"

namespace picture_reader {

void ask(const std::string& path);
void ask_first(const std::string& path);         // to be seen now: it goes before all that is only loaded ahead

using Done = std::pair<std::string, std::optional<Image>>;
std::vector<Done> take();                        // what has been read since the last call; no image: it is missing or damaged

}  // namespace picture_reader
