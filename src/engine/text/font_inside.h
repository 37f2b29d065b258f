// What a font holds; private to text/.
#pragma once
#include "engine/text/faces.h"
#include "engine/text/font.h"

struct Font::Inside {
  std::vector<std::string> paths;
  double bolder = 0;
  mutable FontFaces faces;
};
