// What a Material holds: the recipe it shares with others, and the values of its own inputs.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>
#include "engine/canvas/material.h"
#include "engine/canvas/picture.h"

struct MaterialRecipe {
  struct Input {
    enum Kind { NUMBER = 1, TWO, THREE, FOUR, PICTURE };
    std::string name;
    Kind kind;
    std::array<float, 4> otherwise{};
  };
  std::string name, declarations, program;
  std::vector<Input> inputs;
  bool moves = false;         // reads the time: it looks different in every frame
  bool reads_screen = false, reads_far = false;  // reads_far: not only where it is itself
};

struct Material::Inside {
  struct Set { std::array<float, 4> numbers{}; Picture picture; };
  std::shared_ptr<const MaterialRecipe> recipe;
  std::vector<Set> inputs;
  uint64_t changed = 0;       // the number of its last change
};

// Counts every input that was set, so that the renderer knows when it has to draw again.
extern uint64_t material_changes;
