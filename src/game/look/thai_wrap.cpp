#include "game/look/thai_wrap.h"
#include "base/text.h"
#include "engine/text/breaks.h"

namespace thai_wrap {

namespace {

TextBlockPtr wrapped(const Text& text, const Font& font, int size, float width) {
  TextSetting setting;
  setting.wrap = true;
  setting.width = width;
  return set_text(text.shown(), font, size, setting);
}

// Thai may be broken within a name. Where all lines end at blanks, none is.
bool ends_at_blanks(const TextBlock& block) {
  for (size_t i = 0; i + 1 < block.lines.size(); i++) {
    const std::string_view line = block.lines[i].text;
    const size_t end = size_t(line.data() + line.size() - block.text.data());
    if (!text::ends(line, " ") && (end >= block.text.size() || (block.text[end] != ' ' && block.text[end] != '\n'))) return false;
  }
  return true;
}

}  // namespace

bool can_break(std::string_view text, size_t character) {
  constexpr char32_t FIRST_THAI = 0xe00;
  const std::u32string signs = text::characters(text);
  if (character == 0 || character >= signs.size()) return false;
  const char32_t before = signs[character - 1], behind = signs[character];
  if (breaks::is_mark(behind) || breaks::leads(before)) return false;
  return before >= FIRST_THAI || behind >= FIRST_THAI || before == ' ' || behind == ' ';
}

std::string lines(const Text& text, const Font& font, int size, float width, int most_lines) {
  TextBlockPtr block = wrapped(text, font, size, width);
  const size_t count = std::min(block->lines.size(), size_t(std::max(most_lines, 1)));
  std::string out;
  for (size_t i = 0; i + 1 < count; i++) out += std::string(block->lines[i].text) + '\n';
  if (count == 0) return out;
  const std::string_view last = block->lines[count - 1].text;
  if (count == block->lines.size()) return out + std::string(last);
  return out + text::trim(std::string_view(block->text).substr(size_t(last.data() - block->text.data())));
}

void fit(Label& label, int largest, int smallest, int most_lines, Vec2 box) {
  if (box == Vec2()) box = label.size;
  label.size = box;
  label.wrap = most_lines > 1;
  auto fits = [&](int size) {
    TextBlockPtr block = wrapped(label.text, label.font(), size, box.x);
    return int(block->lines.size()) <= most_lines && block->extent.x <= box.x && block->extent.y <= box.y + 2 && !cuts_words(*block);
  };
  int size = largest;
  while (size > smallest && !fits(size)) size--;
  label.text_size = size;
}

void balance(Label& label) {
  constexpr float STEP = 8, UNEVEN = 1.25f;              // so much longer a line may be for that
  const float room = label.size.x;
  const size_t lines = wrapped(label.text, label.font(), label.text_size, room)->lines.size();
  label.wrap = true;
  if (lines < 2) return;
  float width = room, at_blanks = 0;
  while (width > room / 2) {
    TextBlockPtr narrower = wrapped(label.text, label.font(), label.text_size, width - STEP);
    if (narrower->lines.size() > lines || cuts_words(*narrower)) break;
    width -= STEP;
    if (ends_at_blanks(*narrower)) at_blanks = width;
  }
  if (at_blanks > 0 && at_blanks <= width * UNEVEN) width = at_blanks;
  label.size.x = width;
  label.position.x += (room - width) / 2;
}

}  // namespace thai_wrap
