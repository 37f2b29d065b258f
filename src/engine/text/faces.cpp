#include "engine/text/faces.h"
#include <deque>
#include <hb-ot.h>
#include "base/journal.h"
#include "base/must.h"
#include "base/package.h"

namespace faces {
namespace {

struct Store {
  std::deque<Face> faces;
  FT_Library library = nullptr;
  Store() { must(FT_Init_FreeType(&library) == 0, "the font library starts"); }
};

// Never taken down: texts may be measured until the program's last moment.
Store& store() {
  static Store& kept = *new Store;
  return kept;
}

void load(Face& face) {
  auto bytes = package::read(face.path);
  if (!bytes) return journal::warn("Missing font: " + face.path);
  face.file = std::make_shared<const std::string>(std::move(*bytes));
  auto data = reinterpret_cast<const FT_Byte*>(face.file->data());
  if (FT_New_Memory_Face(store().library, data, FT_Long(face.file->size()), 0, &face.shapes) != 0) {
    face.shapes = nullptr;
    return journal::warn("Not a font: " + face.path);
  }
  hb_blob_t* blob = hb_blob_create(face.file->data(), unsigned(face.file->size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* file = hb_face_create(blob, 0);
  face.shaper = hb_font_create(file);
  hb_ot_font_set_funcs(face.shaper);
  hb_face_destroy(file);
  hb_blob_destroy(blob);
  face.unit = 1.0 / face.shapes->units_per_EM;
  face.ascent = face.shapes->ascender * face.unit;
  face.descent = -face.shapes->descender * face.unit;
  hb_position_t capitals = 0;
  if (hb_ot_metrics_get_position(face.shaper, HB_OT_METRICS_TAG_CAP_HEIGHT, &capitals) && capitals > 0) face.capitals = capitals * face.unit;
}

// The same file, with strokes of another strength, need not be read twice.
void open(Face& face) {
  for (const Face& other : store().faces) {
    if (!other.opened || other.path != face.path) continue;
    const double bolder = face.bolder;
    face = other;
    face.bolder = bolder;
    return;
  }
  face.opened = true;
  load(face);
}

}  // namespace

uint32_t number(const std::string& path, double bolder) {
  auto& all = store().faces;
  for (size_t i = 0; i < all.size(); i++) if (all[i].path == path && all[i].bolder == bolder) return uint32_t(i + 1);
  Face& face = all.emplace_back();
  face.path = path;
  face.bolder = bolder;
  return uint32_t(all.size());
}

const Face& of(uint32_t number) {
  Face& face = store().faces[number - 1];
  if (!face.opened) open(face);
  return face;
}

}  // namespace faces
