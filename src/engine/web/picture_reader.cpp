// The page's workers unpack pictures (page/reader.js): what a thread would do, without the headers that a browser wants to see
// from a server before it gives a program threads. Each of them runs unpack_picture() in a copy of this program.
#include "engine/canvas/picture_reader.h"
#include <emscripten.h>
#include <deque>
#include <memory>
#include "base/package.h"

// clang-format off
EM_JS(void, reader_ask, (const char* path, const char* bytes, int size), { Module.readers.ask(UTF8ToString(path), HEAPU8.slice(bytes, bytes + size)); });
// The path of the next picture that is ready, its size in `size`; none when there is none.
EM_JS(char*, reader_next, (int* size), {
  var next = Module.readers.next();
  if (!next) return 0;
  HEAP32[size >> 2] = next.width;
  HEAP32[(size >> 2) + 1] = next.height;
  var length = lengthBytesUTF8(next.path) + 1, text = _malloc(length);
  stringToUTF8(next.path, text, length);
  return text;
});
EM_JS(void, reader_take, (uint8_t* pixels), { HEAPU8.set(Module.readers.take(), pixels); });
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE const uint8_t* unpack_picture(const char* bytes, int length, int* size) {
  static Image image;
  image = Image::decode({bytes, size_t(length)}).value_or(Image());
  size[0] = image.width();
  size[1] = image.height();
  return image.empty() ? nullptr : image.row(0);
}

namespace picture_reader {
namespace {

constexpr int AT_ONCE = 4;  // given to the workers: enough to keep them busy until the next frame

std::deque<std::string> first, ahead;
int under_way = 0;

void take_ready(std::vector<Done>& done) {
  int size[2] = {};
  while (std::unique_ptr<char, decltype(&std::free)> path{reader_next(size), std::free}) {
    under_way--;
    std::optional<Image> image;
    if (size[0] > 0) reader_take(image.emplace(size[0], size[1]).row(0));
    done.emplace_back(path.get(), std::move(image));
  }
}

void give_next(std::vector<Done>& done) {
  while (under_way < AT_ONCE && !(first.empty() && ahead.empty())) {
    auto& line = first.empty() ? ahead : first;
    const std::string path = std::move(line.front());
    line.pop_front();
    const auto bytes = package::read(path);
    if (!bytes) {
      done.emplace_back(path, std::nullopt);
      continue;
    }
    reader_ask(path.c_str(), bytes->data(), int(bytes->size()));
    under_way++;
  }
}

}  // namespace

void ask(const std::string& path) { ahead.push_back(path); }
void ask_first(const std::string& path) { first.push_back(path); }

std::vector<Done> take() {
  std::vector<Done> done;
  take_ready(done);
  give_next(done);
  return done;
}

}  // namespace picture_reader
