#include "game/look/card_textures.h"
#include <deque>
#include <unordered_map>
#include "base/maths.h"
#include "base/module_state.h"
#include "engine/system/window.h"
#include "game/rules/card_art.h"

namespace card_textures {
namespace {

constexpr size_t MOST_FULL = 90, MOST_FITTED = 240;
constexpr int COMES_FIRST = 208;  // to a browser, which fetches the cards in all other widths much later (tools/web_packs.js)
constexpr double BADGE_SIDE = 0.205, BADGE_LEFT = 0.045, BADGE_TOP = 0.115;  // shares of the card's width, width and height

// Keeps so many pictures; the one that came first goes first.
class Shelf {
 public:
  const Picture* find(const std::string& key) const {
    auto it = pictures_.find(key);
    return it == pictures_.end() ? nullptr : &it->second;
  }
  const Picture& keep(const std::string& key, const Picture& picture, size_t most) {
    if (!pictures_.count(key)) {
      if (order_.size() >= most) {
        pictures_.erase(order_.front());
        order_.pop_front();
      }
      order_.push_back(key);
    }
    return pictures_[key] = picture;
  }

 private:
  std::unordered_map<std::string, Picture> pictures_;
  std::deque<std::string> order_;
};

struct Shelves {
  Shelf small, full, fitted;
  bool near = false;  // all that is larger than what comes first
};
ModuleState<Shelves> kept;

int width_for(double logical_width) {
  const Vec2 window = Window::current().size();
  return card_art::fit_width(logical_width, window.x, window.y);
}

}  // namespace

std::string fit_path(const std::string& path, double logical_width) {
  const std::string copy = card_art::fit_path(path, width_for(logical_width));
  return copy.empty() || pictures::here(copy) ? copy : card_art::fit_path(path, COMES_FIRST);
}
std::string fit_key(const std::string& path, double logical_width) { return path + "@" + std::to_string(width_for(logical_width)); }
void keep_fitted(const std::string& key, const Picture& picture) { kept->fitted.keep(key, picture, MOST_FITTED); }
void forget() { *kept = {}; }
void large_are_near() { *kept = {}, kept->near = true; }

Picture fit(const std::string& path, double logical_width) {
  const std::string key = fit_key(path, logical_width);
  if (const Picture* known = kept->fitted.find(key)) return *known;
  const int width = width_for(logical_width);
  const std::string copy = kept->near && width > COMES_FIRST ? card_art::fit_path(path, width) : fit_path(path, logical_width);
  return copy.empty() ? full(path) : kept->fitted.keep(key, pictures::load(copy), MOST_FITTED);
}

Picture refit(const Picture& picture, double logical_width) {
  const std::string card = card_art::source_path(picture.path());
  return card.empty() ? picture : fit(card, logical_width);
}

Picture full(const std::string& path) {
  if (const Picture* known = kept->full.find(path)) return *known;
  const std::string copy = card_art::full_path(path);
  return kept->full.keep(path, copy.empty() ? decorate(pictures::load(path), path) : pictures::load(copy), MOST_FULL);
}

Picture small(const std::string& path) {
  if (const Picture* known = kept->small.find(path)) return *known;
  const std::string copy = card_art::small_path(path);
  return kept->small.keep(path, copy.empty() ? decorate(pictures::load(path), path) : pictures::load(copy), SIZE_MAX);
}

Picture decorate(const Picture& picture, const std::string& path) {
  const std::string category = card_art::category(path);
  if (category.empty()) return picture;  // before any pixel is read
  Image card = picture.image();
  const auto badge = card.empty() ? std::nullopt : Image::load("assets/gems/v080/attribute_" + category + ".png");
  if (!badge) return picture;
  const int side = int(maths::round(card.width() * BADGE_SIDE));
  card.blend(badge->resized(side, side), int(maths::round(card.width() * BADGE_LEFT)), int(maths::round(card.height() * BADGE_TOP)));
  return Picture(card);
}

Picture sharp_mipmaps(const Image& card) { return pictures::sharp(card); }

}  // namespace card_textures
