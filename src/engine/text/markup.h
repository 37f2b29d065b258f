// Texts with tags, for rich labels:
//   [b] [i] [u] [color=#rrggbb] [bgcolor=#rrggbb] [font_size=12] [center] [right] [url=value] [img=WxH]path[/img]
//   [rainbow freq=0.3 sat=0.8 val=0.7]  and [lb] for a "[".
// Only rich labels read them. What a player typed enters through escape().
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "base/color.h"

namespace markup {

struct Run {  // a stretch of text that looks the same
  std::string text;
  bool bold = false, italic = false, underline = false, break_after = false;
  bool has_color = false, has_background = false;
  Color color, background;
  int size = 0;               // 0: the label's
  enum { LEFT, CENTRE, RIGHT } align = LEFT;
  std::string link, image;
  float image_width = 0, image_height = 0;
  struct { double frequency = 0, saturation = 0, value = 0; } rainbow;
};

std::vector<Run> read(std::string_view text);   // unknown tags stay as text
std::string escape(std::string_view typed);

}  // namespace markup
