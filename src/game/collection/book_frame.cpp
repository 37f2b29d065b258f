#include "game/collection/book_frame.h"
#include "game/collection/bonus_page.h"
#include "game/collection/book_marks.h"
#include "game/goods/card_light.h"
#include "game/hub/places.h"
#include "game/look/light.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"

namespace book_frame {
namespace {

constexpr float LIST_WIDTH = 753, CHOSEN_WIDTH = 335, NOTE = 40;
constexpr Color PAPER = rgb(0xfffaf0);

void add_tabs(Game& game, Panel& body, std::string_view open) {
  constexpr float WIDE = 174, GAP = 6, FOOT = 122;
  const float high = game.is_small() ? 53 : 44;        // as a fingertip
  float x = 26;
  for (const char* caption : TABS) {
    auto turn = [&game, caption] { places::open(game, "collection", dict_of("category", caption)); };
    Button& tab = game.folder_tab(body, english(caption), {x, FOOT - high, WIDE, high}, turn, open == caption);
    tab.name = std::string("CollectionTab_") + caption;
    book_marks::dot(game, tab, caption);
    x += WIDE + GAP;
  }
}

void add_rings(Panel& body) {
  constexpr int RINGS = 6;
  const float left = PAGE.x + LIST_WIDTH - 10;
  body.add<Drawing>([left](Canvas& canvas) {
    BoxStyle ring = BoxStyle::flat(rgb(0xf0c667), 4.5f);
    ring.border = rgb(0xb98426);
    ring.border_width = 1;
    ring.sheen = 0.8f;
    ring.shadow = rgb(0x4a3414, 0.35);
    ring.shadow_size = 4;
    ring.shadow_offset = {0, 2};
    for (int i = 0; i < RINGS; i++) {
      const float y = 166 + 84 * float(i);
      for (float hole : {left + 1, left + 31}) canvas.disc({hole, y}, 4.5f, rgb(0x6b5431, 0.35));
      canvas.box(ring, {left, y - 4.5f, 32, 9});
    }
  });
}

}  // namespace

Panel& open(Game& game, std::string_view tab, Text title) {
  Panel& body = game.open_modal(std::move(title), 660, 1140);
  const Rect at = game.is_small() ? Rect(770, 11, 240, 54) : Rect(770, 18, 240, 42);  // beside the ways out, which are as high there
  Button& total = named("CollectionTotalStats", game.button(body, "Total Stats", at, [&game] { bonus_page::open(game); }, 19));
  total.icon_width = 26;
  add_tabs(game, body, tab);
  return body;
}

Leaves add_leaves(Game& game, Panel& body, Text note) {
  Panel& left = sheet(body, {PAGE.x, PAGE.y, LIST_WIDTH, PAGE.height}, 18);
  if (!warm_glass::DARK) {
    BoxStyle paper = left.style;
    paper.fill = PAPER.alpha(0.85);                      // a little warmer than the other leaf
    left.style = paper;
  }
  float top = 3;
  if (!note.empty()) {
    Panel& strip = slip(left, {12, 8, LIST_WIDTH - 24, NOTE - 6}, rgb(0xfff0c0), 12);
    Label& words = named("CollectionNote", game.label(strip, std::move(note), {14, 0, LIST_WIDTH - 52, NOTE - 6}, 16, lit(rgb(0x7a4f0a)))).aligned(Across::CENTRE);
    thai_wrap::fit(words, 16, 11, 1);
    top += NOTE;
  }
  SeenRows& list = named("CollectionScroll", left.add<SeenRows>());
  list.place({4, top, LIST_WIDTH - 14, PAGE.height - top - 3});  // its bar stands beside the rings
  list.clip_radius = 14;
  Panel& right = named("CollectionChosen", sheet(body, {PAGE.right() - CHOSEN_WIDTH, PAGE.y, CHOSEN_WIDTH, PAGE.height}, 18));
  add_rings(body);
  return {list, right};
}

Button& add_tile(Game& game, Node& row, int column, Standing standing, bool chosen, Action choose) {
  Button& tile = game.button(row, Text(), {Vec2(LEFT + PITCH * float(column), TOP), TILE}, std::move(choose));
  BoxStyle style = BoxStyle::flat(standing == Standing::MISSING ? rgb(0x7a5a26, 0.06) : WHITE.alpha(0), 12);
  if (standing == Standing::READY) {
    style = paper::slip(rgb(0xfff3c8), 12);             // the rim is for the chosen one
    style.shadow = warm_glass::AMBER.alpha(0.6);
    style.shadow_size = 14;
  }
  if (chosen) {
    style.fill = dyed(rgb(0xffe9a8));
    style.border = rgb(0xf09a1e);
    style.border_width = 4;
    style.shadow = rgb(0xffa01e, 0.75);
    style.shadow_size = 16;
  }
  warm_glass::color_button(tile, style);
  return tile;
}

void add_light(Panel& chosen, Rect card, std::string_view tier) {
  constexpr float REACH = 190;
  const Rect at{2, 2, chosen.size.x - 4, card.middle().y + REACH};
  const Vec2 heart = card.middle() - at.place();
  const Color tone = rarity_ui::color(tier);
  Control& room = chosen.add<Control>();
  room.place(at);
  room.clips = true;
  room.clip_radius = 16;
  room.add<Drawing>([at, heart, tone](Canvas& canvas) {
    const Color high = warm_glass::DARK ? tone.darker(0.45).alpha(0.65) : tone.lighter(0.8), low = high.alpha(0);
    canvas.gradient({Vec2(), at.size()}, high, high, low, low);
    canvas.glow(heart, REACH, WHITE.alpha(warm_glass::DARK ? 0.25 : 0.95), WHITE.alpha(0));
  });
  if (!card_shines(tier)) return;
  sunlight(room, {Vec2(), at.size()}, heart, tone.lighter(0.35).alpha(0.5), {.count = 20, .reach = REACH, .width = 0.55f, .prism = tier == "ur" ? 0.8f : 0}, Blend::NORMAL);
  room.add<Drawing>([card = Rect(card.place() - at.place(), card.size()).grown(-3), tier = std::string(tier)](Canvas& canvas) { card_light(canvas, card, tier, 0.8); });
}

}  // namespace book_frame
