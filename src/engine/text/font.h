// Fonts that many controls share. A font's face can be changed while the game runs: everything written in it is laid
// out again. Signs that the face lacks come from its fallbacks.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "base/locale.h"
#include "base/signal.h"

class Font {
 public:
  // Packaged font files: the first is the face, the others fill its gaps. `bolder` thickens the strokes by a share of the size.
  explicit Font(std::vector<std::string> faces = {}, double bolder = 0);
  ~Font();
  Font(const Font&) = delete;

  void set_faces(std::vector<std::string> faces, double bolder = 0);
  const std::vector<std::string>& faces() const;
  Signal<> changed;

  float ascent(int size) const;     // above the baseline
  float descent(int size) const;    // below it, positive
  float capitals(int size) const;   // how high they stand on it
  float line_height(int size) const { return ascent(size) + descent(size); }
  bool has(uint32_t character) const;

  struct Inside;
  Inside& inside() const;

 private:
  std::unique_ptr<Inside> inside_;
};

// What controls write in when neither they nor their theme name another.
Font& default_font();

// The width of a text on one line, as it is shown. Needs no window; remembered, so asking again is cheap.
float text_width(const Text& text, const Font& font, int size);
