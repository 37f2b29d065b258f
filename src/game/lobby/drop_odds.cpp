#include "game/lobby/drop_odds.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/goods/names.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/gear.h"
#include "game/rules/tiers.h"

namespace drop_odds {
namespace {

constexpr float WIDTH = 300, EDGE = 16, ROW = 21;
constexpr Color INK = warm_glass::HONEY_INK, SOFT = rgb(0x8a7a55), ABOUT = rgb(0x6d6045), HEAD = rgb(0x8a6414), NUMBER = rgb(0x394247);

struct Slot { const char *id, *english, *thai; };
constexpr Slot SLOTS[] = {{"glasses", "Glasses", "แว่น"}, {"shirt", "Shirt", "เสื้อ"}, {"vest", "Vest", "เสื้อกั๊ก"}, {"gloves", "Gloves", "ถุงมือ"},
    {"hat", "Hat", "หมวก"}, {"boots", "Boots", "รองเท้า"}};

Text slot_words(const std::string& slot) {
  for (const Slot& one : SLOTS) if (slot == one.id) return both(one.english, one.thai);
  return both(text::first_upper(slot).c_str(), slot.c_str());
}

std::string percent(double share) {
  const double whole = std::round(share);
  return std::abs(share - whole) < 0.05 ? format::fill("%d%%", int64_t(whole)) : format::fill("%.1f%%", share);
}

class Card : public Panel {
 public:
  Card(Game& game, const Drop& drop) : game_(game) {
    name = "DropOdds";
    BoxStyle paper = BoxStyle::flat(rgb(0xfcf4e1), 20);
    paper.border = rgb(0xfff3c4);
    paper.border_width = 2;
    warm_glass::cast_shadow(paper, warm_glass::Height::CARD);
    style = paper;
    add_head(drop);
    add_odds(both("Item rarity", "ระดับแรร์ของไอเทม"), drop.rarities);
    add_odds(both("Option tiers", "ระดับออปชัน"), drop.options);
    least = {WIDTH + 2 * EDGE, y_ + 14};
  }

 private:
  Label& line(Text words, Rect at, int size, Color ink, bool bold = false) {
    Label& label = game_.label(*this, std::move(words), at, size, ink).aligned(Across::LEFT);
    if (bold) label.set_font(ui_fonts::bold());
    return label;
  }

  void add_head(const Drop& drop) {
    BoxStyle round = BoxStyle::flat(rgb(0xf2d29a), 30);
    round.border = WHITE;
    round.border_width = 3;
    Panel& badge = add<Panel>(round);
    badge.place({EDGE, 14, 60, 60});
    if (!drop.icon.empty()) game_.picture(badge, drop.icon, {8, 8, 44, 44});
    line(english(gear::slot_name(drop.slot)), {EDGE + 72, 18, WIDTH - 72, 28}, 20, INK, true);
    line(fill(both("Slot: %s · Difficulty %d", "ช่อง %s · ความยาก %d"), slot_words(drop.slot), drop.floor), {EDGE + 72, 46, WIDTH - 72, 18}, 12, SOFT);
    const Text about = english(gear::slot_description(drop.slot));
    y_ = 80;
    if (about.empty()) return;
    Label& words = line(about, {EDGE, y_, WIDTH, 36}, 12, ABOUT);
    thai_wrap::fit(words, 12, 10, 2);
    y_ += 40;
  }

  void add_odds(Text caption, const Value& weights) {
    line(std::move(caption), {EDGE, y_, WIDTH, 26}, 13, HEAD, true);
    y_ += 26;
    double total = 0;
    for (const auto& [tier, weight] : weights.entries()) total += weight.real();
    for (const auto& [tier, weight] : weights.entries()) {
      const double share = weight.real() / std::max(1.0, total);
      const Color tone = rarity_ui::color(tier);
      add<Panel>(BoxStyle::flat(tone, 5)).place({EDGE, y_ + 6, 9, 9});
      line(tiers::known(tier) ? names::tier(game_, tier) : exact(text::first_upper(tier)), {EDGE + 17, y_, 92, ROW}, 13, INK);
      add<Panel>(BoxStyle::flat(BLACK.alpha(0.07), 4)).place({EDGE + 112, y_ + 7, 132, 8});
      if (share > 0) add<Panel>(BoxStyle::flat(tone, 4)).place({EDGE + 112, y_ + 7, std::max(8.0f, float(132 * std::min(1.0, share))), 8});
      line(exact(percent(100 * share)), {EDGE + 248, y_, 52, ROW}, 13, NUMBER, true).aligned(Across::RIGHT);
      y_ += ROW;
    }
  }

  Game& game_;
  float y_ = 0;
};

class Shows : public Behaviour {
 public:
  Shows(Game& game, Drop drop) : game_(game), drop_(std::move(drop)) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override { return english(gear::slot_name(drop_.slot)).shown(); }
  Own<Control> build_tip() override { return make<Card>(game_, drop_); }

 private:
  Game& game_;
  const Drop drop_;
};

}  // namespace

void attach(Game& game, Control& tile, Drop drop) {
  tile.pointer = Pointer::STOP;
  tile.attach<Shows>(game, std::move(drop));
}

}  // namespace drop_odds
