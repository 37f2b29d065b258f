#include "game/hud/field_card_face.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/text/markup.h"
#include "game/fight/fight.h"
#include "game/fight/gains/level_up.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hud/hud_room.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace field_card_face {
namespace {

constexpr Color HELD = rgb(0x8cc79a), MISSING = rgb(0xc9d0d4), TICK = rgb(0x2fb150);

Text kind_of(const FieldCard& card) { return card.kills ? fill("Stack / %d kills", card.kills) : Text("Field Card"); }

// Why it only fills its set, where that is so: it brings nothing but experience, and nobody can learn more, or what this hero has no use for.
Text in_vain(const Game& game, const FieldCard& card) {
  const auto teaches = [](const CardEffect& effect) { return effect.stat == Stat::XP_INCOME; };
  const auto suits = [&game](const CardEffect& effect) { return level_up::suits_hero(game, effect.stat); };
  if (levels::all_reached(game) && std::all_of(card.effects.begin(), card.effects.end(), teaches)) return both("No effect at the highest level", "ไม่มีผลเมื่อเลเวลสูงสุด");
  if (std::none_of(card.effects.begin(), card.effects.end(), suits)) return fill(both("No effect for %s", "ไม่มีผลกับ %s"), names::hero(game, game.hero_id));
  return {};
}

// As large as it can be written within its height.
void fit_high(Label& label, int largest, int smallest) {
  constexpr float LINE = 1.3f;
  label.text_size = largest;
  while (label.text_size > smallest && float(label.lines() * label.text_size) * LINE > label.size.y) label.text_size = label.text_size - 1;
}

void held_mark(Canvas& canvas, Rect tile) {
  const float edge = tile.width * 0.78f, pen = std::max(4.0f, 0.17f * edge);
  const Vec2 corner = tile.middle() - Vec2(edge, edge) / 2;
  const Vec2 way[] = {corner + Vec2(0.14, 0.52) * edge, corner + Vec2(0.40, 0.78) * edge, corner + Vec2(0.88, 0.22) * edge};
  canvas.lines(way, pen + 4, WHITE);
  canvas.lines(way, pen, TICK);
}

// What is told of it, with the names of other cards in their rarities' colours.
std::string tale(const FieldCard& card, bool dark) {
  std::string words = markup::escape(card.description.text().shown());
  for (const FieldCard& one : field_card_data::all().cards) {
    const std::string name = markup::escape(english(one.name).shown());
    words = text::replace(words, name, format::fill("[color=#%s]%s[/color]", tone(one, dark).hex(), name));
  }
  return words;
}

// The cards of a set beside each other: those that are held are ticked, the one that is shown has its colour. One that still has to see
// kills says how many.
void members(Game& game, Node& parent, Vec2 at, float side, const FieldCard& shown, const Color& card_ground) {
  for (size_t one : field_card_data::all().sets[shown.set].cards) {
    const bool held = field_cards::holds(game, one), self = one == shown.place;
    const Rect tile{at, {side, side}};
    at.x += side + 6;
    hud_look::panel(parent, tile, hud_look::box(card_ground, self ? rarity_ui::color(shown.tier) : held ? HELD : MISSING, 2, 10));
    PictureArea& picture = game.picture(parent, field_card_data::all().cards[one].art, tile.grown(-5));
    picture.tint = WHITE.alpha(held ? 0.55 : self ? 1 : 0.3);
    if (held && !field_cards::works(game, one)) {
      const Text seen = fill(exact("%d/%d"), game.gains.cards.seen[one], field_card_data::all().cards[one].kills);
      ui_fonts::item_count(game.label(parent, seen, {tile.x, tile.y + side / 2 - 8, side, 16}, 11).aligned(Across::CENTRE));
    } else if (held) {
      parent.add<Drawing>([tile](Canvas& canvas) { held_mark(canvas, tile); });
    }
  }
}

// ---- large, on its own ----

constexpr float FOOT = 74;                             // what it is and does: two lines have room there

void add_words(Game& game, Panel& face, const FieldCard& card) {
  const Vec2 size = face.size;
  hud_look::panel(face, {7, 7, size.x - 14, 28}, hud_look::box(warm_glass::PANEL, CLEAR, 0, 8));
  Label& name = game.heading(face, english(card.name), {12, 7, size.x - 24, 28}, 19, tone(card, warm_glass::DARK)).aligned(Across::CENTRE);
  hud_look::fit(name, 19, 15);
  Panel& foot = hud_look::panel(face, {7, size.y - FOOT, size.x - 14, FOOT - 7}, hud_look::box(warm_glass::PANEL, CLEAR, 0, 8));
  hud_look::fit(game.label(foot, kind_of(card), {4, 2, size.x - 22, 20}, 17, Game::INK_MUTED).aligned(Across::CENTRE), 17, 11);
  Label& bonus = game.label(foot, Text(), {4, 21, size.x - 22, FOOT - 30}, card.effects.size() > 1 ? 16 : 18, rgb(warm_glass::DARK ? 0x7fd197 : 0x327348)).aligned(Across::CENTRE);
  bonus.text = exact(bonus_lines(field_card_data::bonus(card), bonus.font(), bonus.text_size, bonus.size.x));
  bonus.wrap = true;
  fit_high(bonus, bonus.text_size, 10);
}

void add_details(Game& game, Node& parent, Rect at, const FieldCard& card) {
  const CardSet& set = field_card_data::all().sets[card.set];
  const int held = field_cards::held_of(game, card.set), whole = int(set.cards.size());
  Panel& sheet = named("SquareCardDetails", hud_look::panel(parent, at, hud_look::box(warm_glass::PANEL, CLEAR, 0, 10)));
  const std::string head = format::fill("[center]%s [color=#%s][b]%d/%d[/b][/color]", markup::escape(english(set.name).shown()), progress_tone(held, whole, warm_glass::DARK).hex(), held, whole);
  RichLabel& words = game.rich_label(sheet, exact(head + "\n" + tale(card, warm_glass::DARK) + "[/center]"), Rect(Vec2(), at.size()).grown(-8), 18);
  while (words.text_size > 11 && words.height_at(words.size.x) > words.size.y) words.text_size = words.text_size - 1;
}

// ---- in a draw ----

// On a small window a card is as low as the field between clock and thumbs: its set is named and counted, without pictures and tale.
struct Offer { float edge, art, kind_at, bonus_at, bonus_high, set_at; };
constexpr hud_room::Two<Offer> OFFER{{12, 96, 74, 118, 60, 188}, {8, 70, 56, 82, 46, 134}};

// The upper third is the rarity's own light: three cards are told apart before a word is read.
void add_light(Button& button, Color tone, bool dark) {
  const float wide = button.size.x - 6;
  button.add<Drawing>([tone, wide, dark](Canvas& canvas) {
    const Color top = tone.alpha(dark ? 0.42 : 0.34), foot = tone.alpha(0);
    canvas.box(hud_look::box(top, CLEAR, 0, Corners(11, 11, 0, 0)), {3, 3, wide, 8});
    canvas.gradient({3, 11, wide, 110}, top, top, foot, foot);
  });
}

void add_set(Game& game, Button& button, const FieldCard& card, const HudColours& colours, Color ground) {
  const CardSet& set = field_card_data::all().sets[card.set];
  const int held = field_cards::held_of(game, card.set), whole = int(set.cards.size());
  const bool small = game.hud.room.small;
  const Offer& look = OFFER[game];
  const Vec2 size = button.size;
  const float from = look.edge + 10, wide = size.x - 2 * from, top = look.set_at + (small ? 1 : 6);
  hud_look::panel(button, {look.edge, look.set_at, size.x - 2 * look.edge, size.y - look.set_at - look.edge}, hud_look::box(ground, CLEAR, 0, 12));
  Label& name = game.heading(button, english(set.name), {from, top, wide - 40, 26}, small ? 17 : 16, colours.body_ink);
  name.align_down = Down::MIDDLE;
  hud_look::fit(name, name.text_size, small ? 15 : 11);
  game.heading(button, fill(exact("%d/%d"), held, whole), {size.x - from - 38, top, 38, 26}, 17, progress_tone(held, whole, colours.dark)).aligned(Across::RIGHT);
  if (!small) {
    members(game, button, {from, 224}, std::min(44.0f, (wide - 6 * float(whole - 1)) / float(whole)), card, colours.dark ? colours.card : WHITE.alpha(0.85));
    RichLabel& words = game.rich_label(button, exact(tale(card, colours.dark)), {from, 272, wide, size.y - 340}, 16);
    words.ink = colours.body_ink;
    while (words.text_size > 12 && words.height_at(words.size.x) > words.size.y) words.text_size = words.text_size - 1;
  }
  const float bonus_at = small ? top + 29 : size.y - 60;
  const int text = small ? 17 : 13;
  hud_look::panel(button, {from, bonus_at - 3, wide, 1}, hud_look::box(colours.body_muted.alpha(0.3)));
  Label& bonus = game.label(button, set_bonus(set, false), {from, bonus_at, wide, size.y - bonus_at - look.edge - (small ? 1.0f : 4.0f)}, text, held ? colours.body_ink : colours.body_muted);
  if (!small) bonus.text = exact(bonus_lines(bonus.text, bonus.font(), text, bonus.size.x));
  bonus.wrap = true;
  bonus.align_down = Down::MIDDLE;
  fit_high(bonus, text, small ? 15 : 10);
  if (held > 0 && held < whole) button.add<RunningBorder>(14.0f, 4.0f);
}

// ---- the hover card ----

std::vector<Text> notes(const Game& game, const FieldCard& card) {
  std::vector<Text> all;
  if (const Text why = in_vain(game, card); !why.empty()) all.push_back(why);
  if (card.kills) all.push_back(fill("Defeat %d non-boss enemies with this card equipped to activate it.", card.kills));
  const auto frozen = [](const CardEffect& effect) { return effect.kind == CardEffect::SNAPSHOT; };
  if (std::any_of(card.effects.begin(), card.effects.end(), frozen)) all.push_back("Base gains use only white stats at pickup; green bonuses are excluded.");
  all.push_back("Set bonuses activate when every required card is active.");
  all.push_back("Run only; resets next run.");
  return all;
}

constexpr float TILE = 52, MEMBER = 96, CAPTION = 13;   // of a set's card, with its name beneath
constexpr Color WORKS = rgb(0x299d49), COUNTS = rgb(0xbd881d), ABSENT = rgb(0x9aa3a6);

// Green and ticked: it works. Amber: it still has to see kills. Grey: nobody has it yet.
void add_badge(Node& parent, Vec2 middle, bool held, bool works) {
  parent.add<Drawing>([=](Canvas& canvas) {
    canvas.disc(middle, 11.5f, WHITE);
    canvas.disc(middle, 10, works ? WORKS : held ? COUNTS : ABSENT);
    const Vec2 corner = middle - Vec2(10, 10), tick[] = {corner + Vec2(5, 10), corner + Vec2(9, 14), corner + Vec2(15, 6)};
    if (works) canvas.lines(tick, 2.5f, WHITE);
    else if (held) for (float x : {-4.5f, 0.0f, 4.5f}) canvas.disc(middle + Vec2(x, 0), 1.6f, WHITE);  // on its way
  });
}

class Preview : public Control {
 public:
  Preview(Game& game, const FieldCard& card) : game_(game) {
    constexpr float WIDTH = 470, EDGE = 14;
    name = "FieldCardPreview_" + card.id;
    const double larger = game.is_small() ? 1.1 : 0.9;
    scale = Vec2(larger, larger);
    const CardSet& set = field_card_data::all().sets[card.set];
    const int held = field_cards::held_of(game, card.set), whole = int(set.cards.size());
    Panel& paper = add<Panel>();
    game.picture(paper, card.art, {EDGE, EDGE, 74, 74});
    game.heading(paper, english(card.name), {EDGE + 88, EDGE, WIDTH - EDGE * 2 - 88, 36}, 22, tone(card, false)).align_down = Down::MIDDLE;
    float y = EDGE + 36 + lines({EDGE + 88, EDGE + 36, WIDTH - EDGE * 2 - 88}, field_card_data::bonus(card), 17, paper);
    y = std::max(y, EDGE + 74) + 10;
    const Text title = fill(exact("%s %s  %d/%d"), both("Set", "เซ็ต"), english(set.name), held, whole);
    game.heading(paper, title, {EDGE, y, WIDTH - 2 * EDGE, 26}, 17, progress_tone(held, whole, false)).aligned(Across::CENTRE);
    y += 32;
    float high = 0, x = (WIDTH - MEMBER * float(whole)) / 2;
    for (size_t one : set.cards) {
      high = std::max(high, member({x, y + 6}, field_card_data::all().cards[one], one == card.place, paper));
      x += MEMBER;
    }
    y += 6 + high + 12;
    const bool active = game.gains.cards.complete[card.set];
    y += lines({EDGE, y, WIDTH - 2 * EDGE}, set_bonus(set, active), 16, paper, active ? rgb(0x299d49) : warm_glass::TIP_INK) + 4;
    for (const Text& note : notes(game, card)) y += lines({EDGE, y, WIDTH - 2 * EDGE}, note, 13, paper, warm_glass::TIP_MUTED);
    y += EDGE - 4;
    BoxStyle style = warm_glass::tooltip_style();
    style.fill = WHITE.alpha(0.97);
    paper.style = style;
    paper.place({0, 0, WIDTH, y});
    least = {WIDTH, y};
  }

 private:
  // One card of the set, and how high it stands with its name.
  float member(Vec2 at, const FieldCard& one, bool self, Node& paper) {
    const bool held = field_cards::holds(game_, one.place), works = field_cards::works(game_, one.place);
    const Color rarity = rarity_ui::color(one.tier);
    const Rect tile{at.x + (MEMBER - TILE) / 2, at.y, TILE, TILE};
    hud_look::panel(paper, tile, hud_look::box(held ? rarity.alpha(0.14) : rgb(0xeceeee), self ? rgb(0x2588c7) : held ? rarity : rgb(0xb7bec0), self ? 3 : 2, 9));
    PictureArea& picture = game_.picture(paper, one.art, tile.grown(-6));
    if (!held) picture.material = materials::grey(0.6);
    const Vec2 badge = tile.place() + Vec2(TILE - 4, 4);
    add_badge(paper, badge, held, works);
    if (!held) game_.heading(paper, exact("?"), {badge - Vec2(10, 10), {20, 20}}, 14, WHITE).aligned(Across::CENTRE);
    float high = TILE + 5;
    auto write = [&](const Text& words, Color ink) {
      Label& label = game_.label(paper, words, {at.x + 3, at.y + high, MEMBER - 6, 0}, int(CAPTION), ink);
      label.align = Across::CENTRE;
      label.wrap = true;
      high += float(label.lines()) * CAPTION * 1.3f;
    };
    write(english(one.name), held ? tone(one, false) : rgb(0x77797d));
    if (held && !works) write(fill(exact("%d/%d"), game_.gains.cards.seen[one.place], one.kills), COUNTS);
    return high;
  }

  struct At { float x, y, width; };
  float lines(At at, const Text& words, int text_size, Node& parent, Color ink = warm_glass::TIP_INK) {
    Label& label = game_.label(parent, words, {at.x, at.y, at.width, 0}, text_size, ink);
    label.wrap = true;
    return float(label.lines()) * text_size * 1.35f + 4;
  }
  Game& game_;
};

class Shows : public Behaviour {
 public:
  Shows(Game& game, const FieldCard& card) : game_(game), card_(card) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override { return locale::translate(card_.name); }
  Own<Control> build_tip() override { return make<Preview>(game_, card_); }

 private:
  Game& game_;
  const FieldCard& card_;
};

}  // namespace

Color tone(const FieldCard& card, bool dark) {
  const Color plain = rarity_ui::color(card.tier);
  return dark ? plain.lighter(0.42) : plain.darker(0.15);
}

Color progress_tone(int held, int whole, bool dark) {
  if (held >= whole) return rgb(dark ? 0x6fd18c : 0x299d49);
  if (held > 0) return rgb(dark ? 0xe8bd5c : 0xbd881d);
  return rgb(dark ? 0xb3bbb8 : 0x808985);
}

Text set_bonus(const CardSet& set, bool active) {
  const Text lead = active ? both("Set bonus active:", "โบนัสเซ็ตทำงานแล้ว:") : fill(both("All %d cards:", "ครบ %d ใบ:"), int64_t(set.cards.size()));
  return fill(exact("%s %s"), lead, field_card_data::bonus(set));
}

std::string bonus_lines(const Text& bonus, const Font& font, int size, float width) {
  return text_width(bonus, font, size) <= width ? bonus.shown() : text::replace(bonus.shown(), " / ", "\n");
}

Panel& add(Game& game, Node& parent, Rect at, const FieldCard& card, bool details) {
  BoxStyle frame = rarity_ui::tile(card.tier, 10);
  frame.border_width = field_cards::held_of(game, card.set) ? 3 : 1;  // a set that has been begun stands out
  Panel& face = named("SquareCard", hud_look::panel(parent, at, frame));
  const bool large = at.width >= LARGE;
  game.picture(face, card.art, large ? Rect(8, 38, at.width - 16, at.height - 38 - FOOT - 6) : Rect(Vec2(), at.size()).grown(-at.width * 0.09));
  if (large) add_words(game, face, card);
  if (details) add_details(game, parent, {at.x, at.bottom() + 6, at.width, 126}, card);
  return face;
}

void offer(Game& game, Button& button, const FieldCard& card, const HudColours& colours) {
  const Color plain = rarity_ui::color(card.tier), bright = tone(card, colours.dark), ground = colours.dark ? rgb(0x1d2328, 0.7) : rgb(0xe9ebe8);
  const float wide = button.size.x;
  const bool small = game.hud.room.small;
  BoxStyle face = hud_look::box((colours.dark ? colours.card : rgb(0xfbfaf6)).alpha(0.98), plain, 3, 14);
  warm_glass::cast_shadow(face, warm_glass::Height::CARD);
  warm_glass::color_button(button, face, colours.dark ? 0.07 : 0.5, 0.04);
  add_light(button, plain, colours.dark);
  const Offer& look = OFFER[game];
  const float words = look.edge + look.art + 8, words_wide = wide - words - 10;
  hud_look::panel(button, {look.edge, look.edge, look.art, look.art}, rarity_ui::tile(card.tier, 16));
  game.picture(button, card.art, Rect(look.edge, look.edge, look.art, look.art).grown(-8));
  Label& name = game.heading(button, english(card.name), {words, look.edge + 2, words_wide, look.kind_at - look.edge - 2}, 19, bright);
  name.align_down = Down::MIDDLE;
  hud_look::fit_lines(name, 12, 2);
  if (small) fit_high(name, name.text_size, 15);
  Label& kind = game.label(button, kind_of(card), {words, look.kind_at, words_wide, 22}, 14, colours.body_muted);
  hud_look::fit(kind, small ? 17 : 14, small ? 15 : 10);

  hud_look::panel(button, {look.edge, look.bonus_at, wide - 2 * look.edge, look.bonus_high}, hud_look::box(ground, CLEAR, 0, 12));
  Label& bonus = game.heading(button, Text(), {look.edge + 4, look.bonus_at, wide - 2 * look.edge - 8, look.bonus_high}, 21, bright).aligned(Across::CENTRE);
  bonus.text = exact(bonus_lines(field_card_data::bonus(card), bonus.font(), 21, bonus.size.x));
  if (const Text why = in_vain(game, card); !why.empty()) {
    bonus.text = fill(exact("%s\n%s"), field_card_data::bonus(card), why);
    bonus.ink = colours.body_muted;
  }
  hud_look::fit_lines(bonus, 12, 2);
  if (small) fit_high(bonus, bonus.text_size, 15);
  add_set(game, button, card, colours, ground);
}

void attach_tip(Game& game, Control& slot, const FieldCard& card) {
  slot.pointer = Pointer::STOP;
  slot.attach<Shows>(game, card);
}

}  // namespace field_card_face

void RunningBorder::update(double seconds) {
  phase_ = std::fmod(phase_ + 0.45 * seconds, 1);
  redraw();
}

void RunningBorder::draw(Canvas& canvas) {
  constexpr int POINTS = 200, LONG = 36;
  BoxStyle frame = hud_look::box(CLEAR, rgb(0xf5b93a), width_, radius_, {rgb(0xffb52e, 0.85), 18});
  frame.filled = false;
  canvas.box(frame, {Vec2(), size});
  if (std::exchange(way_size_, size) != size) way_ = geometry::evenly(geometry::rounded_outline(Rect(Vec2(), size).grown(-width_ / 2), radius_), POINTS);
  for (double start : {phase_, phase_ + 0.5}) {
    Vec2 light[LONG + 1];
    Color ink[LONG + 1];
    for (int i = 0; i <= LONG; i++) {
      light[i] = way_[size_t(int(start * POINTS) + i) % way_.size()];
      ink[i] = rgb(0xfff6d0, std::pow(i / double(LONG), 0.7));
    }
    canvas.lines(light, width_ + 2, ink);
  }
}
