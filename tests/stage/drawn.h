// Small pictures, looked at in a few places. They need OpenGL in memory; where a machine has none they are left out.
#pragma once
#include <gtest/gtest.h>
#include "engine/canvas/canvas.h"
#include "engine/canvas/renderer.h"
#include "engine/system/sdl_window.h"

inline constexpr Color RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0, 0, 1}, YELLOW{1, 1, 0};

// A tree of 100 × 100 units and its picture.
class Drawn : public testing::Test {
 protected:
  void SetUp() override {
    if (!sdl_window::open(sdl_window::Place::MEMORY, "", {100, 100})) GTEST_SKIP() << "no OpenGL here";
    renderer = std::make_unique<Renderer>();
  }
  void TearDown() override {
    renderer.reset();
    sdl_window::close();
  }
  Item& root() { return tree.root(); }
  Image look(Vec2 size = {100, 100}) {
    tree.advance(0.01);
    return renderer->capture(tree, size);
  }
  Item& block(Item& parent, Rect rect, Color color) { return parent.add<Drawing>([=](Canvas& canvas) { canvas.rect(rect, color); }); }

  Tree tree{{100, 100}};
  std::unique_ptr<Renderer> renderer;
};

inline testing::AssertionResult shows(const Image& image, int x, int y, Color wanted, float off = 0.02f) {
  Color c = image.at(x, y);
  if (std::abs(c.r - wanted.r) <= off && std::abs(c.g - wanted.g) <= off && std::abs(c.b - wanted.b) <= off) return testing::AssertionSuccess();
  const auto words = [](Color c) { return c.hex() + " " + std::to_string(c.a); };
  return testing::AssertionFailure() << "at " << x << ", " << y << " stands " << words(c) << " in place of " << words(wanted);
}

// With bounds of its own, where it clips.
struct Opening : Item { Rect bounds() const override { return {10, 10, 40, 40}; } };
