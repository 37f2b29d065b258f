#include "stage/redrawn.h"
#include <algorithm>
#include <cstdlib>
#include "base/format.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/draw_list.h"
#include "engine/canvas/painter.h"
#include "engine/canvas/surface.h"
#include "engine/system/sdl_window.h"
#include "engine/tree/tree.h"

namespace {

constexpr int ROUNDED = 4;                         // of 255: two ways to the same colour may round apart

int apart(const uint8_t* a, const uint8_t* b) { return std::max({std::abs(a[0] - b[0]), std::abs(a[1] - b[1]), std::abs(a[2] - b[2])}); }

}  // namespace

Redrawn::Redrawn(Vec2 largest) {
  if (sdl_window::open(sdl_window::Place::MEMORY, "", largest)) renderer_ = std::make_unique<Renderer>();
}

Redrawn::~Redrawn() {
  renderer_.reset();
  sdl_window::close();
}

void Redrawn::draw(Tree& tree) {
  renderer_->draw(tree, tree.size());
  in_parts_ += !renderer_->costs().resting && renderer_->costs().drawn < 1;
}

// What has moved becomes sharp once it rests, a little of it in each frame.
void Redrawn::settle(Tree& tree) {
  constexpr int MOST = 100;
  for (int frames = 0, resting = 0; frames < MOST && resting <= DrawList::REST; frames++) {
    renderer_->draw(tree, tree.size());
    resting = renderer_->costs().resting ? resting + 1 : 0;
  }
}

// Black light, which nobody sees, makes a change wherever it falls. At first that is a single pixel: if it is time, a page looks at what it
// hides. Then it is everything, and also what lies beneath copies of the screen, unless a page hides that.
std::string Redrawn::difference(Tree& tree) {
  Rect lit{0, 0, 1, 1};
  const auto add_light = [&](int layer) -> Drawing& {
    Drawing& light = tree.root().add<Layer>(layer).add<Drawing>([&lit](Canvas& canvas) { canvas.rect(lit, BLACK.alpha(0.01)); });
    light.blend = Blend::ADD;
    return light;
  };
  constexpr int FOREMOST = 1'000'000;
  settle(tree);
  Drawing& before = add_light(FOREMOST);
  renderer_->draw(tree, tree.size());
  const double fine = renderer_->costs().fine;
  parts_ = Painter::read(0, tree.size());

  lit = {Vec2(), tree.size()};
  before.redraw();
  bool hidden = false;
  tree.root().each([&hidden](Node& node) {
    const auto* copy = dynamic_cast<ScreenCopy*>(&node);
    hidden |= copy && copy->covered && copy->shown();
  });
  Drawing* const behind = hidden ? nullptr : &add_light(0);
  if (behind) behind->z = -FOREMOST;
  renderer_->draw(tree, tree.size());
  const Renderer::Costs costs = renderer_->costs();
  all_ = Painter::read(0, tree.size());
  for (Drawing* light : {&before, behind}) if (light) light->above<Layer>()->remove_now();
  if (costs.resting) return "";                    // held back until its pictures have been read
  if (costs.drawn < 1) return "only parts were drawn where all was to be";
  return costs.fine == fine ? compare() : "";      // else a scene has got other pixels just now
}

std::string Redrawn::compare() const {
  int count = 0, worst = 0, left = all_.width(), top = all_.height(), right = 0, bottom = 0;
  for (int y = 0; y < all_.height(); y++) {
    for (int x = 0; x < all_.width(); x++) {
      const int off = apart(parts_.row(y) + x * 4, all_.row(y) + x * 4);
      if (off <= ROUNDED) continue;
      count++;
      worst = std::max(worst, off);
      left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), bottom = std::max(bottom, y);
    }
  }
  const int height = all_.height();                // its first row is the lowest one
  return count ? format::fill("%d pixels differ by up to %d of 255, from %d, %d to %d, %d", count, worst, left, height - 1 - bottom, right, height - 1 - top) : "";
}

void Redrawn::keep(const std::string& file) const {
  const int width = all_.width(), height = all_.height();
  Image sheet(width, height * 2);
  for (int y = 0; y < height; y++) {
    std::copy_n(parts_.row(y), width * 4, sheet.row(height - 1 - y));
    std::copy_n(all_.row(y), width * 4, sheet.row(2 * height - 1 - y));
  }
  sheet.save_png(file);
}
