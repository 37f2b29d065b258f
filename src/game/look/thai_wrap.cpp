#include "game/look/thai_wrap.h"
#include "base/text.h"

namespace thai_wrap {

std::string lines(const Text& text, const Font& font, int size, float width, int most_lines) {
  TextSetting setting;
  setting.wrap = true, setting.width = width;
  std::string out, rest = text.shown();
  TextBlockPtr block = set_text(rest, font, size, setting);
  for (size_t i = 0; i < block->lines.size(); i++) {
    if (i) out += '\n';
    if (int(i) + 1 < most_lines || i + 1 == block->lines.size()) { out += block->lines[i].text; continue; }
    out += text::trim(std::string_view(block->text).substr(size_t(block->lines[i].text.data() - block->text.data())));
    break;
  }
  return out;
}

void fit(Label& label, int largest, int smallest, int most_lines, Vec2 box) {
  if (box == Vec2()) box = label.size;
  label.size = box;
  label.wrap = most_lines > 1;
  auto fits = [&](int size) {
    TextSetting setting;
    setting.wrap = true, setting.width = box.x;
    TextBlockPtr block = set_text(label.text->shown(), label.font(), size, setting);
    return int(block->lines.size()) <= most_lines && block->extent.x <= box.x && block->extent.y <= box.y + 2 && !cuts_words(*block);
  };
  int size = largest;
  while (size > smallest && !fits(size)) size--;
  label.text_size = size;
}

}  // namespace thai_wrap
