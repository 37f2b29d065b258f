#include "game/trade/shop_card.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/item_names.h"
#include "game/look/glass_tooltips.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"

namespace shop_card {
namespace {

constexpr size_t ACROSS = 4;
constexpr Vec2 BETWEEN{14, 24};
constexpr float TOP = 14;                 // the name stands out above its card
constexpr float AROUND = 8;               // for the shadows of the outer ones

struct Look { const char *key, *note; Color soft, deep; const char* about = ""; };
constexpr Look LOOKS[] = {
    {"stash",            "+1 stash page",          rgb(0xd6ecdc), rgb(0x93c7a2)},
    {"diamonds",         "Spend in the Cash Shop", rgb(0xd6ecdc), rgb(0x93c7a2), "Receive 1,000 Cash."},
    {"gold",             "Buy and upgrade",        rgb(0xf5e6ae), rgb(0xe2c15a), "Receive 1,000 Gold."},
    {"tickets",          "Draw hero cards",        rgb(0xf6e2c8), rgb(0xe9b98a), "Use tickets to draw hero cards."},
    {"iron",             "Upgrade equipment",      rgb(0xd9e4ee), rgb(0x9fb6c9), "Receive 1,000 Iron."},
    {"pick_axes",        "Mine GEMs",              rgb(0xd9e4ee), rgb(0x9fb6c9), "Receive 100 Pick Axes. Use them to mine GEMs."},
    {"card_box_rare_sr", "Open for a hero card",   rgb(0xe5dcf3), rgb(0xb39fd8)},
    {"card_box_ssr",     "Open for a hero card",   rgb(0xe5dcf3), rgb(0xb39fd8)},
    {"premium_pass",     "Unlock pass rewards",    rgb(0xf5e6ae), rgb(0xe2c15a)},
    {"market_license",   "Sell on the market",     rgb(0xe5dcf3), rgb(0xb39fd8)},
};

const Look& look_of(std::string_view key) {
  static constexpr Look OTHER{"", "", rgb(0xe6eaed), rgb(0xaebbc8)};
  for (const Look& look : LOOKS) if (look.key == key) return look;
  return OTHER;
}

size_t across(const Pages& game) { return game.is_small() ? FEW : ACROSS; }

Vec2 place_of(size_t card, size_t across, float below) {
  return {AROUND + (SIZE.x + BETWEEN.x) * float(card % across), TOP + (SIZE.y + BETWEEN.y + below) * float(card / across)};
}

void add_price(Pages& game, Button& card, const Goods& goods) {
  BoxStyle style = goods.closed ? paper::well(13) : paper::slip(rgb(0xfff3d0), 13, rgb(0xecc66a), 1);
  Panel& bar = named("CardPrice", card.add<Panel>(style));
  bar.place({12, 136, SIZE.x - 24, 30});
  const Color open = warm_glass::DARK ? Pages::INK : warm_glass::HONEY_INK, ink = goods.closed ? Pages::INK_MUTED : open;
  const Text words = goods.instead.empty() ? exact(format::grouped(goods.cost)) : goods.instead;
  Label& price = named("CardPriceText", game.heading(bar, words, {0, 0, bar.size.x, 30}, 17, ink)).aligned(Across::CENTRE);
  if (!goods.instead.empty()) return;
  const float wide = text_width(words, price.font(), 17), left = (bar.size.x - wide - 30) / 2;
  game.picture(bar, item_names::icon(goods.pays), {left, 3, 24, 24});
  price.place({left + 30, 0, wide + 4, 30});
}

// Who rests on a card sees all of it: a card has room for a few words only.
void add_tip(Button& card, const Goods& goods) {
  constexpr float PICTURE_SIDE = 76, WIDE = 265;
  glass_tooltips::card(card, goods.title, [goods](Column& rows) {
    Row& row = rows.add<Row>(12);
    row.name = "ShopItemTooltip";
    PictureArea& picture = row.add<PictureArea>(pictures::load(goods.picture));
    picture.least = Vec2(PICTURE_SIDE, PICTURE_SIDE);
    Column& words = row.add<Column>(4);
    words.add<Label>(goods.title, 21, warm_glass::TIP_INK).set_font(ui_fonts::bold());
    if (goods.about.empty()) return;
    Label& about = words.add<Label>(goods.about, 18, warm_glass::TIP_INK);
    about.wrap = true;
    about.least = {WIDE, 0};
    about.size = {WIDE, 0};
  });
}

// However much the server has to say, it stays on its card.
void keep_within(Label& label, int lines) {
  label.most_lines = lines;
  label.ellipsis = label.clipped = true;
}

}  // namespace

Text about(std::string_view key) { return english(look_of(key).about); }
Text note(std::string_view key, Text otherwise) {
  const std::string_view known = look_of(key).note;
  return known.empty() ? otherwise : english(std::string(known));
}

Node& shelf(const Pages& game, Node& parent, Rect at, size_t cards, float below) {
  constexpr float LARGER = 1.34f;            // three are as wide as four
  Scroll& scroll = named("ShopShelf", parent.add<Scroll>());
  scroll.place({at.x - AROUND, at.y, at.width + AROUND, at.height});
  const size_t in_row = across(game), rows = (cards + in_row - 1) / in_row;
  const bool large = cards <= FEW || in_row == FEW;
  scroll.content().size = Vec2((SIZE.x + BETWEEN.x) * float(in_row), place_of(rows * in_row, in_row, below).y) * (in_row == FEW ? LARGER : 1);
  if (!large) return scroll.content();
  Control& enlarged = scroll.content().add<Control>();
  enlarged.scale = Vec2(LARGER, LARGER);
  return enlarged;
}

Button& add(Pages& game, Node& shelf, size_t place, const Goods& goods, float below) {
  const Look& look = look_of(goods.key);
  Button& card = named(goods.name, game.button(shelf, Text(), {place_of(place, across(game), below), SIZE}, goods.choose));
  card.disabled = goods.closed;
  add_tip(card, goods);
  Panel& well = slip(card, {12, 24, 84, 84}, look.soft.lighter(0.4), 14, WHITE, 2);
  icon_visual::shadow(named(PICTURE, game.picture(well, goods.picture, {9, 9, 66, 66})));
  Panel& tab = slip(card, {14, -13, SIZE.x - 28, 29}, WHITE, 14.5f, look.deep, 2);
  Label& title = named("CardName", game.heading(tab, goods.title, {8, 0, tab.size.x - 16, 29}, 15)).aligned(Across::CENTRE);
  thai_wrap::fit(title, 15, 11, 1);
  keep_within(title, 1);
  const bool counted = !goods.amount.empty();
  const int lines = counted ? 3 : 4;
  if (counted) {
    Label& amount = named("CardAmount", game.heading(card, exact(goods.amount), {102, 28, 72, 30}, 19)).aligned(Across::LEFT);
    thai_wrap::fit(amount, 19, 10, 1);
  }
  Label& note = named("CardNote", game.label(card, goods.note.empty() ? shop_card::note(goods.key, {}) : goods.note,
      {102, counted ? 58.0f : 30.0f, 72, counted ? 56.0f : 84.0f}, 13, Pages::INK_MUTED));
  thai_wrap::fit(note, 13, 10, lines);
  keep_within(note, lines);
  if (!goods.bought.empty()) named("StashBought", game.label(card, goods.bought, {14, 111, SIZE.x - 28, 22}, 13, Pages::INK_MUTED)).aligned(Across::RIGHT);
  add_price(game, card, goods);
  return card;
}

}  // namespace shop_card
