// The shader programs. One draws nearly everything: it is compiled in a few variants that leave out what a batch does
// not need. Each material adds one of its own, made when it is first seen.
#pragma once
#include <GLES3/gl3.h>
#include <array>
#include <map>
#include <string>
#include <unordered_map>
#include "engine/canvas/material_inside.h"

// One corner of a quad. `word`: kind (2 bits), whether it adds light (1), atlas layer (5), slot of its shape (24).
struct Vertex {
  enum Kind : uint32_t { PICTURE, DISC, SHAPE };
  static constexpr uint32_t ADDS = 4;
  float x, y, u, v;         // u, v: place in the texture, or in the shape's own units
  uint16_t color[4];        // from 0 to 4, so that tints can brighten
  uint32_t word;
};
constexpr float COLOR_RANGE = 4;

class Programs {
 public:
  // INSIDE: of shapes only what lies well within them, where no edge has to be reckoned.
  enum Feature : uint8_t { SHAPES = 1, GLASS = 2, CLIP = 4, OWN_TEXTURE = 8, INSIDE = 16 };
  enum Unit { ATLAS, PICTURE, SHAPE_TABLE, SCREEN, FIRST_INPUT };
  struct Program {
    bool made = false;   // also when it turned out faulty: nobody compiles it again in every frame
    GLuint id = 0;       // 0: nothing can be drawn with it
    GLint view = -1, time = -1, clip_axes = -1, clip_box = -1, fade_sides = -1, fade_slopes = -1, screen_size = -1, screen_step = -1;
    std::vector<GLint> inputs;
  };

  Programs() = default;
  Programs(const Programs&) = delete;
  ~Programs();
  const Program& plain(uint8_t features);
  void prepare_next();  // once a frame: one more of those that the first pages will need
  const Program& material(const std::shared_ptr<const MaterialRecipe>& recipe, uint8_t features);

  // For whole pictures: one triangle over the target.
  struct Blur { bool made = false; GLuint id = 0; GLint step = -1, saturation = -1, wash = -1, taps = -1, count = -1; };
  const Blur& blur();

 private:
  void expect(uint8_t features);

  std::array<Program, 32> plain_;
  std::array<GLuint, 32> begun_{};  // by the driver, which may take a while
  size_t prepared_ = 0;
  std::unordered_map<const MaterialRecipe*, std::array<Program, 32>> materials_;
  std::vector<std::shared_ptr<const MaterialRecipe>> kept_;
  Blur blur_;
};
