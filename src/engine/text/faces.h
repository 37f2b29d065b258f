// Font files as they are loaded: one face for each packaged file, shared by all fonts that use it. Private to text/.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

struct Face {
  std::string path;
  double bolder = 0;
  bool opened = false;
  std::shared_ptr<const std::string> file;  // the libraries read from it as long as the face lives
  FT_Face shapes = nullptr;   // none: the file is missing, and every sign is blank
  hb_font_t* shaper = nullptr;
  double unit = 1;            // one design unit, as a share of the size
  double ascent = 0.8, descent = 0.2, capitals = 0.7;

  bool has(uint32_t character) const { return shapes && FT_Get_Char_Index(shapes, character); }
};

namespace faces {
uint32_t number(const std::string& path, double bolder);  // from 1
const Face& of(uint32_t number);                          // read on first use: what only fills gaps may never be needed
}  // namespace faces

struct FontFaces {
  std::vector<uint32_t> numbers;  // the face, then what fills its gaps
  uint32_t version = 0;           // another one after every change, never used twice
};
