#include "engine/controls/label.h"
#include "base/frame.h"
#include "engine/canvas/beat.h"

Label::Label(Text text, int size, Color ink) {
  this->text = std::move(text);
  text_size = size;
  this->ink = ink;
}

TextBlockPtr Label::block() const {
  TextSetting setting;
  setting.wrap = wrap;
  setting.most_lines = most_lines;
  setting.ellipsis = ellipsis;
  setting.align = align;
  setting.line_gap = line_gap;
  // Only what breaks, cuts or aligns needs the width; all others share one block wherever they stand.
  if (wrap || ellipsis) setting.width = size.x;
  return set_text(text->shown(), font(), text_size, setting);
}

int Label::lines() const { return int(block()->lines.size()); }

Vec2 Label::content_size() const {
  if (!wrap) return set_text(text->shown(), font(), text_size)->extent;
  return {0, size.x > 0 ? block()->extent.y : font().line_height(text_size)};
}

void Label::update(double seconds) {
  if (in_all_hues() && hues_go_on(seconds) && shown()) redraw();
}

void Label::draw(Canvas& canvas) {
  if (text->empty()) return;
  TextBlockPtr lines = block();
  float free_x = size.x - lines->extent.x, free_y = size.y - lines->extent.y;
  bool set_wide = wrap || ellipsis;  // its lines are aligned within the width already
  float x = set_wide || align == Across::LEFT ? 0 : align == Across::CENTRE ? free_x / 2 : free_x;
  float y = align_down == Down::TOP ? 0 : align_down == Down::MIDDLE ? free_y / 2 : free_y;
  TextLook look;
  look.ink = ink;
  look.outline = outline, look.outline_width = outline_width;
  look.shadow = shadow, look.shadow_offset = shadow_offset, look.shadow_outline = shadow_outline;
  look.rainbow = in_all_hues();
  look.shades = shades;
  if (clipped) canvas.push_clip({Vec2(), size});
  canvas.text(*lines, {x, y}, look);
  if (clipped) canvas.pop_clip();
}
