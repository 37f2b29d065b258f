#include "engine/canvas/surface.h"
#include "engine/canvas/surface_inside.h"

Surface::Surface(Vec2 size, Refresh refresh) : size(size), inside_(std::make_shared<Inside>()) {
  inside_->refresh = refresh;
  inside_->source = std::make_shared<Picture::Source>();
  inside_->source->size = size;
  inside_->source->live = std::make_shared<GpuTexture>();
}

Picture Surface::picture() const { return PictureMaker::make(inside_->source); }
void Surface::refresh() { inside_->asked = true; }

Later<Image> Surface::read() {
  if (!GpuTexture::alive()) return Later<Image>(Image());
  refresh();
  return inside_->readers.emplace_back();
}
