// What the renderer keeps of a surface: all that is drawn on it, and the texture that others show.
#pragma once
#include "engine/canvas/pass.h"
#include "engine/canvas/surface.h"

struct Surface::Inside {
  std::shared_ptr<Picture::Source> source;
  Pass pass;
  Painter::Pool pool;
  Refresh refresh;
  bool asked = true;                  // to be drawn in the next frame
  std::vector<Later<Image>> readers;

  ~Inside();
};
