/*
 * Matches a player's tag against a small fixed table and hands out its word, its colour, rich-text
 * markup or a pill drawn beside a name label. The public functions share one lookup, whose
 * fallback entry has an empty word; markup() and mark() take that emptiness as the sign to add
 * nothing.
 */
#include "game/goods/staff_tag.h"
#include <algorithm>
#include <cmath>
#include "base/text.h"
#include "game/look/ui_fonts.h"

namespace staff_tag {
namespace {

struct Tag { const char *id, *word; Color color; };
constexpr Tag TAGS[] = {
    {"admin", "Admin", rgb(0xe0483e)},
    {"gm", "GM", rgb(0xef8a1f)},
    {"staff", "Staff", rgb(0x2f9e8f)},
    {"dev", "DEV", rgb(0x8a5cd6)},
};
constexpr Tag NONE{"", "", rgb(0x8a9296)};

// " [gm] " is GM as well.
const Tag& find(const Value& tag) {
  // Brackets go first and spaces after them, so "[ GM ]" also ends up as "gm"; ids in the table
  // must therefore be lower case.
  const std::string id = text::lower(text::trim(text::replace(text::replace(tag.text(), "[", ""), "]", "")));
  auto found = std::find_if(std::begin(TAGS), std::end(TAGS), [&id](const Tag& one) { return id == one.id; });
  return found == std::end(TAGS) ? NONE : *found;
}

}  // namespace

std::string word(const Value& tag) { return find(tag).word; }
Color color(const Value& tag) { return find(tag).color; }

std::string markup(const Value& tag) {
  const Tag& known = find(tag);
  return *known.word ? "[color=#" + known.color.hex() + "][b][lb]" + known.word + "][/b][/color] " : "";
}

void mark(Pages& game, Label& name, const Value& tag) {
  constexpr float GAP = 5, LEAST_ROOM = 24;
  constexpr int LARGEST = 14;
  const Tag& known = find(tag);
  if (!*known.word || !name.parent()) return;
  const int size = std::clamp(int(std::lround(float(name.text_size) * 0.62f)), game.is_small() ? LARGEST : 11, LARGEST);
  const Rect box = name.rect();
  const Vec2 pill{std::ceil(text_width(exact(known.word), ui_fonts::bold(), size)) + 12, float(size + 8)};
  const float room = std::max(LEAST_ROOM, box.width - pill.x - GAP);
  const float wide = std::min(room, std::ceil(text_width(name.text, name.font(), name.text_size)) + 2);
  // What pill and name leave over: a box 180 wide with a pill of 40 and a name of 60 leaves 75,
  // which moves a centred pair by 37.5 and a right-aligned one by 75.
  const float free = std::max(0.0f, box.width - pill.x - GAP - wide);
  float left = box.x;
  if (name.align == Across::CENTRE) left += free / 2;
  if (name.align == Across::RIGHT) left += free;

  Panel& body = named("StaffTag", name.parent()->add<Panel>(BoxStyle::flat(known.color, pill.y / 2)));
  body.place({Vec2(left, box.y + (box.height - pill.y) / 2), pill});
  named("StaffTagWord", game.heading(body, exact(known.word), {Vec2(), pill}, size, WHITE)).aligned(Across::CENTRE);
  // The offset above has already done the aligning, so the label turns left-aligned to stay
  // against its pill.
  name.align = Across::LEFT;
  name.ellipsis = true;
  name.place({left + pill.x + GAP, box.y, box.right() - left - pill.x - GAP, box.height});
}

}  // namespace staff_tag
