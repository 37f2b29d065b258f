/*
 * Gives an offer's control a hover card. attach() hangs a Shows on it, which looks up the offer in
 * its place only when a tip is built, works out why it can't be bought, and makes a Card from
 * both. The Card lays itself out once, from top to bottom, and doesn't change afterwards, so a new
 * state needs a new card. The free functions turn a ShopItem into its words: a chip for the
 * effect, the detail below, and the tags.
 */
#include "game/hud/shop_offer_card.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "game/hud/hud_look.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace shop_offer_card {
namespace {

constexpr Color INK = rgb(0x2e3538), MUTED = rgb(0x6b7378), GOOD = rgb(0xe4f3e6), GOOD_RIM = rgb(0x9fd3aa);
constexpr Color DEAR = rgb(0xfde3e1), DEAR_INK = rgb(0xc63d3d), CREAM = rgb(0xfdf6e6), HONEY = rgb(0xe7c98c), HONEY_INK = rgb(0x8a6a2c), PAPER = rgb(0xfffdf9);
constexpr float WIDTH = 330, EDGE = 14;

// What an item does at a glance, and in a line below. The numbers are the data's.
struct Words { const char *id, *chip, *thai_chip, *detail, *thai_detail; };
// Looked up by id; an item that isn't here gets its chip from its modifiers and its detail from
// its own description. An empty chip leaves the pill out. Placeholders must suit filled(): two
// whole numbers for wood, otherwise at most one text.
constexpr Words WORDS[] = {
    {"exp_book", "", "", "EXP right away", "ได้ EXP ทันทีที่ซื้อ"},
    {"wood_bundle", "Wood +%d~%d", "ไม้ +%d~%d", "%d–%d Wood right away", "สุ่มได้ไม้ %d–%d ทันที"},
    {"red_potion", "Damage +%s%%", "ดาเมจ +%s%%", "Use it from the bag", "กดใช้จากกระเป๋า"},
    {"purple_potion", "Cooldown -%s%%", "คูลดาวน์ -%s%%", "Use it from the bag", "กดใช้จากกระเป๋า"},
    {"green_potion", "HP +%s%%", "HP +%s%%", "then %s%% per second", "แล้วฟื้นต่อ %s%%/วิ"},
    {"tri_candy", "Move stat %s%%", "ย้ายสเตตัส %s%%", "Pick 1 of 3: move %s%% of one base stat to another", "เลือก 1 ใน 3: ย้าย %s%% ของสเตตัสหลักหนึ่งไปอีกอัน"},
    {"choice_card", "Pick 1 card", "เลือกการ์ด 1 ใบ", "Choose a card without Wood", "เลือกการ์ดได้เลยโดยไม่ใช้ไม้"},
    {"lucky_bag", "Store 1 card", "เก็บการ์ด 1 ใบ", "Moves one random equipped non-Stack card into the Card Inventory. Its stats stay and a card slot frees up.",
     "สุ่มเก็บการ์ดที่ใส่อยู่ (ไม่ใช่ Stack) 1 ใบลงกระเป๋าการ์ด ค่าสเตตัสยังอยู่ และได้ช่องว่างเพิ่ม 1 ช่อง"},
};

const Words* words_of(const ShopItem& item) {
  for (const Words& words : WORDS) if (item.id == words.id) return &words;
  return nullptr;
}

// share is a fraction: 0.125 becomes 12.5. For wood it is ignored, and the least and the most fill
// the pattern.
Text filled(const Text& pattern, const ShopItem& item, double share) {
  return item.wood_most > 0 ? fill(pattern, item.wood_least, item.wood_most) : fill(pattern, format::trimmed(100 * share, 1));
}

Text chip(const ShopItem& item) {
  if (item.xp) return fill(exact("EXP +%d"), levels::counted(item.xp));
  if (const Words* words = words_of(item)) return filled(both(words->chip, words->thai_chip), item, item.modifiers.empty() ? item.value : item.modifiers[0].value);
  std::vector<std::string> all;
  for (const Modifier& one : item.modifiers) all.push_back(format::fill("%s +%s%%", locale::translate(stat_table::in_run(one.stat)), format::trimmed(one.value * 100, 1)));
  return exact(text::join(all, " / "));
}

Text detail(const ShopItem& item) {
  const Words* words = words_of(item);
  if (!words) return item.description.text();
  // What comes later is spread over the item's seconds: 0.3 over 10 seconds gives 0.03, shown as
  // 3% per second. The divisor is at least 1, so an item without a duration doesn't divide by
  // zero.
  return filled(both(words->detail, words->thai_detail), item, item.later > 0 ? item.later / std::max(1.0, item.seconds) : item.value);
}

std::vector<Text> tags(const ShopItem& item) {
  std::vector<Text> all;
  if (item.use == ShopItem::BOOK) {
    all.push_back(both("This run", "เฉพาะรอบนี้"));
    all.push_back(both("Stacks", "ซ้อนทับได้"));
  }
  // Cut to whole seconds, so 7.5 reads 7; the test keeps out what would read 0.
  if (item.seconds >= 1) all.push_back(fill(both("%ds", "นาน %d วิ"), int(item.seconds)));
  if (item.rest >= 1) all.push_back(fill(both("Cooldown %ds", "คูลดาวน์ %d วิ"), int(item.rest)));
  if (item.most_uses > 0) all.push_back(fill(both("Max %d per run", "สูงสุด %d ครั้ง/รอบ"), item.most_uses));
  return all;
}

// Why it can't be bought now.
enum class Refused { NOT, SOLD, FULL, TOO_DEAR };

Text words_of(Refused refused, const ShopItem& item) {
  switch (refused) {
    case Refused::SOLD: return both("Bought", "ซื้อแล้ว");
    case Refused::FULL: return run_limit(item);
    case Refused::TOO_DEAR: return both("Not enough Silver", "เงินไม่พอ");
    case Refused::NOT: break;
  }
  return {};
}

class Card : public Control {
 public:
  // y_ is the upper edge of the next row, and each add_ method moves it on, so their order is the
  // order on the card. The sheet must exist first, as they fill it, but gets its height last: with
  // a pill, one line of detail and a row of tags, y_ goes 14, 72, 112, 138, 162, and the card is
  // 162 + 14 = 176 high.
  Card(Game& game, const ShopItem& item, Refused refused) : game_(game), item_(item) {
    name = "ShopItemTip_" + item.id;
    sheet_ = &add<Panel>(BoxStyle::flat(PAPER, 18));
    add_head(refused == Refused::TOO_DEAR);
    add_effect();
    add_tags(refused);
    BoxStyle paper = BoxStyle::flat(PAPER, 18);
    warm_glass::cast_shadow(paper, warm_glass::Height::CARD);
    sheet_->style = paper;
    sheet_->place({0, 0, WIDTH, y_ + EDGE});
    least = {WIDTH, y_ + EDGE};
  }

 private:
  // A rounded word; answers how wide it is.
  float pill(float x, const Text& words, int size, Color fill, Color rim, Color ink, float high = 24) {
    // Leaves 10 free on each side of the words. y_ stays as it is, so that several pills can share
    // a row; the caller moves it.
    const float wide = text_width(words, ui_fonts::bold(), size) + 20;
    BoxStyle style = BoxStyle::flat(fill, high / 2);
    style.border = rim;
    style.border_width = rim.a > 0 ? 2 : 0;
    Panel& made = sheet_->add<Panel>(style);
    made.place({x, y_, wide, high});
    game_.heading(made, words, {0, 0, wide, high}, size, ink).aligned(Across::CENTRE);
    return wide;
  }

  void add_head(bool too_dear) {
    Panel& frame = sheet_->add<Panel>(BoxStyle::flat(rgb(0xf8efdc), 12));
    frame.place({EDGE, y_, 48, 48});
    game_.picture(frame, item_.icon, {5, 5, 38, 38});
    const Text price = exact(format::grouped(item_.silver));
    // Measured before the title, which gets what is left. With a price text 30 wide this is 74,
    // and the price starts at 242; the title runs from 74 to 234, 8 short of it.
    const float wide = text_width(price, ui_fonts::bold(), 17) + 44;
    Label& title = game_.heading(*sheet_, english(item_.label), {EDGE + 60, y_, WIDTH - 2 * EDGE - 68 - wide, 48}, 19, INK);
    title.align_down = Down::MIDDLE;
    hud_look::fit_lines(title, 14, 2);
    Panel& cost = sheet_->add<Panel>(BoxStyle::flat(too_dear ? DEAR : rgb(0xf4ede0), 14));
    cost.place({WIDTH - EDGE - wide, y_ + 10, wide, 28});
    game_.picture(cost, "assets/ui/imagegen_v0769/hud/silver.png", {9, 6, 16, 16});
    game_.heading(cost, price, {29, 0, wide - 36, 28}, 17, too_dear ? DEAR_INK : INK).align_down = Down::MIDDLE;
    y_ += 58;
  }

  void add_effect() {
    const Text words = chip(item_);
    if (!words.empty()) {
      pill(EDGE, words, 17, GOOD, GOOD_RIM, warm_glass::GOOD_INK, 32);
      y_ += 40;
    }
    Label& below = game_.label(*sheet_, detail(item_), {EDGE, y_, WIDTH - 2 * EDGE, 0}, 14, MUTED);
    // Has to be set before lines() is asked, since the height of this row follows from the wrapped
    // lines.
    below.wrap = true;
    y_ += 20 * float(std::max(1, below.lines())) + 6;
  }

  void add_tags(Refused refused) {
    const std::vector<Text> all = tags(item_);
    float x = EDGE;
    for (const Text& tag : all) x += pill(x, tag, 13, CREAM, HONEY, HONEY_INK) + 6;
    if (refused != Refused::NOT) {
      const bool sold = refused == Refused::SOLD;
      const Text state = words_of(refused, item_);
      const float wide = text_width(state, ui_fonts::bold(), 13) + 20;
      // x already includes the gap after the last tag. The state ends at 316, the right edge: one
      // 110 wide still fits beside the tags at x = 200, but at x = 212 it would need 322 and moves
      // down a row.
      if (x + wide > WIDTH - EDGE) y_ += 30;
      pill(WIDTH - EDGE - wide, state, 13, sold ? GOOD : DEAR, CLEAR, sold ? warm_glass::GOOD_INK : DEAR_INK);
    } else if (all.empty()) {
      return;
    }
    y_ += 24;
  }

  Game& game_;
  const ShopItem& item_;
  Panel* sheet_;
  float y_ = EDGE;
};

class Shows : public Behaviour {
 public:
  Shows(Game& game, size_t place) : game_(game), place_(place) {}

 protected:
  Own<Control> build_tip() override {
    const RunEconomy::Offer& offer = game_.gains.economy.offers[place_];
    return offer.item ? make<Card>(game_, *offer.item, refused(offer)) : nullptr;
  }

 private:
  Refused refused(const RunEconomy::Offer& offer) const {
    // Sold goes before full, and full before the price, so that the card doesn't blame the silver
    // where more of it wouldn't help.
    if (offer.sold) return Refused::SOLD;
    if (run_economy::is_used_up(game_, *offer.item)) return Refused::FULL;
    return game_.gains.economy[Currency::SILVER] < offer.item->silver ? Refused::TOO_DEAR : Refused::NOT;
  }
  Game& game_;
  size_t place_;
};

}  // namespace

Text run_limit(const ShopItem& item) {
  return item.xp ? Text("MAX LEVEL") : fill(both("Run limit reached (%d)", "ใช้ครบ %d ลูกต่อรอบแล้ว"), run_items::most_sweets());
}

void attach(Game& game, Control& offer, size_t place) { offer.attach<Shows>(game, place); }

}  // namespace shop_offer_card
