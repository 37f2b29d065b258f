#include "game/gacha/combine_altar.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/gacha/combine_things.h"
#include "game/gacha/gate.h"
#include "game/goods/framed_card.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/shout.h"
#include "game/look/ui_fonts.h"
#include "game/rules/fusion_picks.h"
#include "game/rules/fusion_rules.h"

namespace combine_altar {
namespace {

constexpr Vec2 GATE{287, 168}, SLOT{108, 140};
constexpr std::array<Vec2, 4> SLOTS = {{{14, 26}, {14, 184}, {452, 26}, {452, 184}}};
constexpr Color VIOLET = rgb(0xb77cff);

// Three strands of light from a filled place into the gate.
void draw_stream(Canvas& canvas, Vec2 slot) {
  constexpr int POINTS = 30, STARS = 9;
  const Vec2 from = slot + SLOT / 2;
  const double bend = slot.y < 100 ? -34 : 34;
  for (int strand = 0; strand < 3; strand++) {
    const bool core = strand == 1;
    std::vector<Vec2> way;
    std::vector<Color> inks;
    for (int i = 0; i <= POINTS; i++) {
      const double share = double(i) / POINTS;
      way.push_back(from.mix(GATE, share) + Vec2(0, (bend + 9 * (strand - 1)) * std::sin(maths::PI * share)));
      inks.push_back((core ? WHITE : rgb(0xd9a8ff)).alpha((core ? 0.95 : 0.6) * std::sin(maths::PI * (0.12 + 0.86 * share))));
    }
    canvas.lines(way, core ? 3.5f : 7, inks);
  }
  for (int i = 0; i < STARS; i++) {
    const double share = 0.25 + 0.7 * maths::sine_hash(i + slot.x + slot.y), off = bend * std::sin(maths::PI * share);
    star(canvas, from.mix(GATE, share) + Vec2(14 * (maths::sine_hash(i + 3) - 0.5), off + 20 * (maths::sine_hash(i + 8) - 0.5)), 3 + 5 * maths::sine_hash(i + 5), rgb(0xf6e6ff));
  }
}

void add_streams(Node& room, const std::array<fusion_picks::Stack, 4>& stacks) {
  Drawing& streams = room.add<Drawing>([stacks](Canvas& canvas) {
    for (size_t i = 0; i < SLOTS.size(); i++) if (stacks[i].count) draw_stream(canvas, SLOTS[i]);
  });
  if (motion::on()) tween(streams).fade(streams, 0.7, 0.9, Ease::SINE_BOTH).fade(streams, 1, 0.9, Ease::SINE_BOTH).loop();
}

// Its frame is known; who stands in it is not, nor whether it comes at all.
void add_prize(Game& game, Node& room, const std::string& mode, const std::string& tier, bool ready) {
  const std::string next = combine_things::next_tier(tier);
  Control& prize = room.add<Control>();
  prize.place({GATE - Vec2(50, 75), {100, 150}});
  if (combine_things::mode(mode).cards) {
    framed_card::empty(prize, next, {0, 0, 100, 150});
  } else {
    prize.add<Panel>(rarity_ui::tile(next, 18)).place({2, 27, 96, 96});
  }
  const Color tone = rarity_ui::color(next);
  shout(prize, exact("?"), {50, 72}, 64, {tone.darker(0.5), {WHITE, tone.lighter(0.82), tone.lighter(0.55)}, 6});
  pill(game, prize, {15, 116, 70, 25}, exact(format::trimmed(100 * fusion_rules::chance(), 1) + "%"), rgb(0x2d1d4e, 0.85), WHITE, 17, WHITE.alpha(0.6));
  if (!ready) prize.tint = WHITE.alpha(0.62);
}

void draw_plus(Canvas& canvas) {
  const Vec2 heart = SLOT / 2;
  for (Vec2 arm : {Vec2(13, 0), Vec2(0, 13)}) canvas.line(heart - arm, heart + arm, 5, WHITE.alpha(0.6));
}

BoxStyle slot_style(bool filled) {
  BoxStyle style = BoxStyle::flat(filled ? rgb(0xfff6e8, 0.94) : rgb(0x2a1a52, 0.5), 18);
  style.border = filled ? rgb(0xf3c98a) : WHITE.alpha(0.45);
  style.border_width = filled ? 3.0f : 2.0f;
  style.shadow = VIOLET.alpha(filled ? 0.8 : 0.25);
  style.shadow_size = filled ? 18.0f : 8.0f;
  return style;
}

void add_slot(Game& game, Node& room, size_t which, const std::string& mode, const std::string& tier, const fusion_picks::Stack& stack, bool changed) {
  constexpr size_t MOST_SEEN = 3;
  Panel& slot = named("FusionSlot" + std::to_string(which), room.add<Panel>(slot_style(stack.count > 0)));
  slot.place({SLOTS[which], SLOT});
  if (!stack.count) {
    slot.add<Drawing>(draw_plus);
    return;
  }
  const bool cards = combine_things::mode(mode).cards;
  for (size_t copy = std::min(stack.count, MOST_SEEN); copy-- > 0;) {
    Control& card = slot.add<Control>();
    card.place({12 + 4 * float(copy), 8 - 3 * float(copy), 80, 120});
    combine_things::add_picture(game, card, mode, tier, stack.id, cards ? Rect(0, 0, 80, 120) : Rect(0, 20, 84, 84));
    if (copy) card.tint = Color(0.86, 0.82, 0.92);
  }
  if (stack.count > 1) ui_fonts::item_count(named("SlotCount", game.label(slot, fill(exact("×%d"), stack.count), {0, 108, 102, 28}, 24).aligned(Across::RIGHT)));
  if (!changed || !motion::on()) return;
  slot.pivot = SLOT / 2;
  slot.scale = {1.12, 1.12};
  tween(slot).scale(slot, {1, 1}, 0.2, Ease::BACK_OUT);
}

}  // namespace

void add(Game& game, Node& parent, const std::string& mode, const std::string& tier, const Value& selected, const Value& before) {
  const auto stacks = fusion_picks::altar(selected), old = fusion_picks::altar(before);
  Gate& room = named("FusionAltar", parent.add<Gate>(Rect(Vec2(), SIZE), GATE));
  add_streams(room, stacks);
  add_prize(game, room, mode, tier, selected.size() >= SLOTS.size());
  for (size_t i = 0; i < SLOTS.size(); i++) add_slot(game, room, i, mode, tier, stacks[i], stacks[i].count > old[i].count);
}

}  // namespace combine_altar
