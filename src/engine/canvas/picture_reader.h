// Reads and unpacks pictures while the game goes on: by threads on the desktop, beside the page's own work in a browser.
// One of two implementations is built: engine/desktop/picture_reader.cpp or engine/web/picture_reader.cpp.
#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>
#include "engine/canvas/picture.h"

namespace picture_reader {

// A packaged picture by its path; or `bytes` that came from elsewhere, which are kept to `most` pixels each way.
struct Wanted {
  std::string name;
  std::optional<std::string> bytes = {};
  int most = 0;
};
void ask(Wanted picture);
void ask_first(Wanted picture);                  // to be seen now: it goes before all that is only loaded ahead

using Done = std::pair<std::string, std::optional<Image>>;
std::vector<Done> take();                        // what has been read since the last call; no image: it is missing or damaged

}  // namespace picture_reader
