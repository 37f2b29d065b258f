#include "game/look/help_card.h"
#include <algorithm>
#include "game/look/dusk.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"

namespace {

constexpr float WIDTH = 700, HIGHEST = 592, EDGE = 28, TOP = 76, FOOT = 96, LINE = 70, NARROW_LINE = 62;
constexpr size_t WIDE_LINES = 6;  // more of them move closer together

void add_line(Pages& game, Panel& card, int number, const Text& words, Rect at) {
  constexpr float CHIP = 32;
  pill(game, card, {at.x, at.y + (at.height - CHIP) / 2, CHIP, CHIP}, exact(number), rgb(0xffe7a8), rgb(0x7a4f0a), 17);
  Label& label = game.label(card, words, {at.x + CHIP + 14, at.y, at.width - CHIP - 14, at.height}, 18).aligned(Across::LEFT);
  label.wrap = true;
  thai_wrap::fit(label, 18, 12, 3);
}

}  // namespace

void help_card(Pages& game, Panel& page, const char* name, const Text& title, const std::vector<Text>& lines) {
  if (page.find<Control>(name)) return;
  const Vec2 size{WIDTH, std::min(HIGHEST, TOP + LINE * float(lines.size()) + FOOT)};
  Control& shade = wait_behind(page, name);
  Panel& card = card_before_dusk(shade, {(page.size - size) / 2, size});

  const Action close = [shade = Handle(shade)] { if (shade) motion::go(*shade); };
  game.heading(card, title, {EDGE, 18, size.x - 120, 42}, 26).aligned(Across::LEFT);
  game.button(card, "X", {size.x - 66, 18, 44, 40}, close);
  const float high = lines.size() <= WIDE_LINES ? LINE : NARROW_LINE;
  for (size_t i = 0; i < lines.size(); i++) add_line(game, card, int(i) + 1, lines[i], {EDGE, TOP + high * float(i), size.x - 2 * EDGE, high});
  Button& done = game.button(card, both("Got it", "เข้าใจแล้ว"), {size.x / 2 - 130, size.y - 70, 260, 52}, close, 21);
  warm_glass::gold_button(done);
  done.take_focus();
  enlarge_on_phone(card, page.size);
  motion::come(shade, card);
}
