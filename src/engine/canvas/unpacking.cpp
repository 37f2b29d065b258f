#include "engine/canvas/unpacking.h"
#include <unordered_map>
#include "base/edition.h"
#include "base/module_state.h"
#include "engine/canvas/picture_reader.h"
#include "engine/canvas/picture_source.h"

namespace unpacking {
namespace {

constexpr int MOST = 2048;                        // pixels each way, for the largest screen

ModuleState<std::unordered_map<std::string, Later<Picture>>> under_way;

}  // namespace

Later<Picture> begin(std::string bytes) {
  static int64_t count = 0;                       // of all there ever were: one may be ready when nobody waits for it any more
  if (!edition().threads) return Later<Picture>(pictures::decode(bytes).value_or(Picture()));
  const std::string name = "from the network: " + std::to_string(++count);
  const Later<Picture> picture;
  under_way->emplace(name, picture);
  picture_reader::ask({name, std::move(bytes), MOST});
  return picture;
}

std::optional<Image> read(std::string_view bytes, int most) {
  std::optional<Image> image = Image::decode(bytes);
  while (image && most && std::max(image->width(), image->height()) > most) image = halved(*image);
  return image;
}

bool take(const std::string& name, std::optional<Image>& image) {
  const auto found = under_way->find(name);
  if (found == under_way->end()) return false;
  Later<Picture> picture = found->second;
  under_way->erase(found);
  picture.resolve(Picture(image.value_or(Image())));
  return true;
}

}  // namespace unpacking
