#include "game/start/pill_note.h"
#include "game/look/ui_fonts.h"

namespace {
constexpr int SIZE = 25;
constexpr float ROUND = 27, BESIDE = 30;
}  // namespace

PillNote::PillNote(int layer, const char* name, const Colors& colors)
  : WindowSheet(layer), box_(named(name, page().add<Panel>())), label_(box_.add<Label>(Text(), SIZE, colors.ink)) {
  BoxStyle style = BoxStyle::flat(colors.fill, ROUND);
  style.border = colors.edge;
  style.border_width = 2;
  style.shadow = BLACK.alpha(0.25);
  style.shadow_size = 8;
  style.shadow_offset = {0, 3};
  box_.style = style;
  label_.aligned(Across::CENTRE).cover_parent();
  hide();
}

void PillNote::say(const Text& words, const Print& print) {
  const std::string lines = words.shown();
  label_.text = words;
  label_.text_size = print.words;
  const float width = text_width(words, ui_fonts::regular(), print.words) + 2 * BESIDE;
  const float high = print.line * float(1 + std::count(lines.begin(), lines.end(), '\n')) + 2 * print.margin;
  box_.hold_point(print.anchor, {-width / 2, print.top, width, high});
  box_.visible = true;
}
