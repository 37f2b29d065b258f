#include "engine/canvas/picture_reader.h"
#include <deque>

namespace picture_reader {
namespace {

std::deque<std::string> asked;

}  // namespace

void ask(const std::string& path) { asked.push_back(path); }
void ask_first(const std::string& path) { asked.push_front(path); }

// One in each frame.
std::vector<Done> take() {
  if (asked.empty()) return {};
  const std::string path = std::move(asked.front());
  asked.pop_front();
  return {{path, Image::load(path)}};
}

}  // namespace picture_reader
