#include "game/look/shout.h"
#include <algorithm>
#include "game/look/ui_fonts.h"

Label& shout(Node& parent, Text words, Vec2 middle, int size, const ShoutLook& look) {
  Label& label = parent.add<Label>(std::move(words), size);
  label.set_font(ui_fonts::loud());
  label.aligned(Across::CENTRE);
  label.shades = look.shades;
  label.outline = look.rim;
  label.outline_width = look.rim_width > 0 ? look.rim_width : std::max(3.0f, float(size) * 0.11f);
  label.shadow = look.rim.alpha(0.5);
  label.shadow_offset = {0, size * 0.09};
  label.shrink();
  label.pivot = label.size / 2;
  label.position = middle - label.pivot;
  return label;
}
