/*
 * Builds a card of wrapped text from a hero's entry in data/lore.json: title, subtitle and the
 * first chapters, one below the other. build() makes the panel and its column, and line() adds
 * each label in the given width. The caller owns the card and with it all the labels.
 */
#include "game/collection/lore_card.h"
#include "base/package.h"
#include "engine/controls/boxes.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace lore_card {
namespace {

constexpr size_t CHAPTERS = 2;

// Cards at the pointer are light in every theme, so their ink is that of the day.
Label& line(Column& rows, float wide, const Value& words, int size, Color ink, bool bold) {
  Label& label = rows.add<Label>(english(words.text()), size, ink);
  label.wrap = true;
  // The width is fixed as both least and current size, so that long words wrap at `wide`; the
  // height is left at 0.
  label.least = {wide, 0};
  label.size = {wide, 0};
  if (bold) label.set_font(ui_fonts::bold());
  return label;
}

BoxStyle paper() {
  BoxStyle style = BoxStyle::flat(WHITE.alpha(0.95), 16);
  style.border = Color(0.91, 0.73, 0.29, 0.95);
  style.border_width = 2;
  style.shadow = rgb(0x202428, 0.25);
  style.shadow_size = 8;
  style.margin = {14, 20, 16, 20};
  return style;
}

}  // namespace

Own<Control> build(const std::string& hero, float wide) {
  const Value entry = package::document("data/lore.json")["entries"][hero];
  if (entry.empty()) return nullptr;
  Own<FittedPanel> card = make<FittedPanel>(paper());
  card->name = "HeroLoreTooltip";
  Column& rows = card->add<Column>(6);
  line(rows, wide, entry["title"], 25, warm_glass::TIP_INK, true);
  line(rows, wide, entry["subtitle"], 17, rgb(0xc9861c), false);
  // An entry with one section shows one, and an entry with five shows CHAPTERS of them.
  for (size_t i = 0; i < std::min(CHAPTERS, entry["sections"].size()); i++) {
    const Value& chapter = entry["sections"][i];
    line(rows, wide, chapter["title"], 20, warm_glass::TIP_INK, true);
    // Only running text gets the extra gap between its lines, set on the label that line()
    // returns.
    line(rows, wide, chapter["text"], 17, warm_glass::TIP_INK, false).line_gap = 3;
  }
  return card;
}

}  // namespace lore_card
