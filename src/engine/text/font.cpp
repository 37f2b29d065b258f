#include "engine/text/font.h"
#include "engine/controls/control.h"
#include "engine/text/font_inside.h"
#include "engine/text/text_block.h"

namespace {
uint32_t last_version = 0;
}  // namespace

Font::Font(std::vector<std::string> faces, double bolder) : inside_(std::make_unique<Inside>()) { set_faces(std::move(faces), bolder); }
Font::~Font() = default;

void Font::set_faces(std::vector<std::string> paths, double bolder) {
  if (inside_->faces.version && paths == inside_->paths && bolder == inside_->bolder) return;
  inside_->paths = std::move(paths);
  inside_->bolder = bolder;
  const bool fresh = !inside_->faces.version;
  inside_->faces = {{}, ++last_version};  // the files are opened when something is written
  if (fresh) return;                      // nothing is written in it yet
  controls::restyle();
  changed.emit();
}

const std::vector<std::string>& Font::faces() const { return inside_->paths; }

Font::Inside& Font::inside() const {
  FontFaces& faces = inside_->faces;
  if (faces.numbers.empty()) {
    for (const std::string& path : inside_->paths) faces.numbers.push_back(faces::number(path, inside_->bolder));
    if (faces.numbers.empty()) faces.numbers.push_back(faces::number("assets/fonts/Itim-Regular.ttf", inside_->bolder));
  }
  return *inside_;
}

float Font::ascent(int size) const { return float(faces::of(inside().faces.numbers[0]).ascent * size); }
float Font::descent(int size) const { return float(faces::of(inside().faces.numbers[0]).descent * size); }
float Font::capitals(int size) const { return float(faces::of(inside().faces.numbers[0]).capitals * size); }

bool Font::has(uint32_t character) const {
  for (uint32_t number : inside().faces.numbers) if (faces::of(number).has(character)) return true;
  return false;
}

Font& default_font() {
  static Font& font = *new Font({"assets/fonts/Itim-Regular.ttf", "assets/fonts/Mitr-Regular.ttf"});
  return font;
}

float text_width(const Text& text, const Font& font, int size) { return set_text(text.shown(), font, size)->extent.x; }
