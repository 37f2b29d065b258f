// The page's workers unpack pictures (page/readers.js): what a thread would do, without the headers that a browser wants to see
// from a server before it gives a program threads. Each of them runs unpack_picture() in a copy of this program.
#include "engine/canvas/picture_reader.h"
#include <emscripten.h>
#include <deque>
#include <memory>
#include "base/clocks.h"
#include "base/package.h"
#include "engine/canvas/unpacking.h"

// clang-format off
EM_JS(void, reader_ask, (const char* path, const char* bytes, int size, int most), { Module.readers.ask(UTF8ToString(path), HEAPU8.slice(bytes, bytes + size), most); });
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
EM_JS(void, reader_take, (uint8_t* to, size_t from, size_t count), { HEAPU8.set(Module.readers.taken.pixels.subarray(from, from + count), to); });
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE const uint8_t* unpack_picture(const char* bytes, int length, int most, int* size) {
  static Image image;
  image = unpacking::read({bytes, size_t(length)}, most).value_or(Image());
  size[0] = image.width();
  size[1] = image.height();
  return image.empty() ? nullptr : image.row(0);
}

namespace picture_reader {
namespace {

constexpr size_t FEWEST = 4;                  // given to the workers at once
constexpr double TAKING = 0.003;              // seconds of a frame: a large picture moves in over several, so that none of them takes long
constexpr size_t PIECE = 1 << 20;             // bytes, between two looks at the clock

std::deque<Wanted> first, ahead;
size_t under_way = 0;

struct Arriving {
  std::string path;
  Image image;
  size_t bytes, taken = 0;
};
std::optional<Arriving> arriving;

bool next_arrives() {
  int size[2] = {};
  const std::unique_ptr<char, decltype(&std::free)> path{reader_next(size), std::free};
  if (!path) return false;
  arriving = Arriving{path.get(), Image::unwritten(size[0], size[1]), size_t(size[0]) * size_t(size[1]) * 4};
  return true;
}

void take_ready(std::vector<Done>& done) {
  for (const double begun = clocks::running(); arriving || next_arrives();) {
    const size_t count = std::min(PIECE, arriving->bytes - arriving->taken);
    if (count > 0) reader_take(arriving->image.row(0) + arriving->taken, arriving->taken, count);
    arriving->taken += count;
    if (arriving->taken == arriving->bytes) {
      done.emplace_back(std::move(arriving->path), arriving->bytes ? std::optional(std::move(arriving->image)) : std::nullopt);
      arriving.reset();
      under_way--;
    }
    if (clocks::running() - begun >= TAKING) return;
  }
}

// Twice as many as became ready since the last frame keep the workers busy until the next one, however long that takes. The others wait
// here, where what is to be seen now goes before them.
void give_next(std::vector<Done>& done) {
  const size_t most = std::max(FEWEST, 2 * done.size());
  while (under_way < most && !(first.empty() && ahead.empty())) {
    auto& line = first.empty() ? ahead : first;
    Wanted picture = std::move(line.front());
    line.pop_front();
    if (!picture.bytes) picture.bytes = package::read(picture.name);
    if (!picture.bytes) {
      done.emplace_back(picture.name, std::nullopt);
      continue;
    }
    reader_ask(picture.name.c_str(), picture.bytes->data(), int(picture.bytes->size()), picture.most);
    under_way++;
  }
}

}  // namespace

void ask(Wanted picture) { ahead.push_back(std::move(picture)); }
void ask_first(Wanted picture) { first.push_back(std::move(picture)); }

std::vector<Done> take() {
  std::vector<Done> done;
  take_ready(done);
  give_next(done);
  return done;
}

}  // namespace picture_reader
