// What the player picks while the fight goes on: one of three gains of a level, one of three field cards.
#pragma once
#include "sketches/battle_hud.h"
#include "base/package.h"
#include "base/text.h"

namespace battle_hud {

struct Gain { const char *icon, *words, *tier; };

inline void stat_offer(Game& game, const Palette& p, int level, const std::array<Gain, 3>& gains) {
  Control& body = part(game, {16, 552 - 148 * SMALL});
  BoxStyle ground = box(p.glass.alpha(0.9), p.edge, 2, 16, p.shadow.alpha(0.34), 14, 5);
  ground.glass = true;
  panel(body, {0, 0, 326, 148}, ground);
  Panel& tag = panel(body, {12, -13, 82, 22}, box(rgb(0x5cc878), WHITE.alpha(0.9), 1.5f, 11, p.shadow.alpha(0.24), 5, 2));  // says why the panel has come
  middle(game.heading(tag, fill(exact("%s %d"), Text("Level").shown(), level), {2, 0, 78, 22}, 13, rgb(0x123d22)));
  for (int i = 0; i < 3; i++) {
    const Gain& gain = gains[size_t(i)];
    const Color tone = rarity_ui::color(gain.tier), ink = p.dark ? tone.lighter(0.42) : tone.darker(0.18);
    Button& button = game.button(body, exact(gain.words), {8, 8 + 46 * i, 310, 40}, {}, 16);
    BoxStyle face = box(p.card, tone, 2, 12, p.shadow.alpha(0.16), 4, 2);
    face.border_width = Sides(1, 1, 1, 7);  // the rarity is read from the edge, before the words
    face.margin = Sides(3, 14, 3, 50);
    warm_glass::color_button(button, face);
    button.align = Across::LEFT;
    for (Look look : ALL_LOOKS) button.set_ink(look, ink);
    game.picture(button, std::string("assets/ui/guild_v1014/skill_") + gain.icon + ".png", {14, 5, 30, 30});
  }
}

// Light runs around what would complete or advance a set.
class RunningBorder : public Control {
 public:
  RunningBorder(float radius, float width, double phase = 0.08) : radius_(radius), width_(width), phase_(phase) { cover_parent(); }

 protected:
  void draw(Canvas& canvas) override {
    BoxStyle frame = box(CLEAR, rgb(0xf5b93a), width_, radius_, rgb(0xffb52e, 0.85), 18);
    frame.filled = false;
    canvas.box(frame, {Vec2(), size});
    const geometry::Line way = geometry::evenly(geometry::rounded_outline(Rect(Vec2(), size).grown(-width_ / 2), radius_), 200);
    for (double start : {phase_, phase_ + 0.5}) {
      std::vector<Vec2> light;
      std::vector<Color> ink;
      for (int i = 0; i <= 36; i++) {
        light.push_back(way[size_t(int(start * 200) + i) % way.size()]);
        ink.push_back(rgb(0xfff6d0, std::pow(i / 36.0, 0.7)));
      }
      canvas.lines(light, width_ + 2, ink);
    }
  }

 private:
  float radius_, width_;
  double phase_;
};

inline void held_mark(Canvas& canvas, Rect tile) {
  const float edge = tile.width * 0.78f;
  const Vec2 corner = tile.middle() - Vec2(edge, edge) / 2;
  const Vec2 tick[] = {corner + Vec2(0.14, 0.52) * edge, corner + Vec2(0.40, 0.78) * edge, corner + Vec2(0.88, 0.22) * edge};
  canvas.lines(tick, std::max(4.0f, 0.17f * edge) + 4, WHITE);
  canvas.lines(tick, std::max(4.0f, 0.17f * edge), rgb(0x2fb150));
}

inline void card_offer(Game& game, const Palette& p, const Run& run, Node& parent, Rect at, const std::string& id) {
  const Value all = package::document("data/field_cards.json");
  auto find = [&](const Value& list, const std::string& wanted) {
    for (const Value& one : list.items()) if (one["id"].text() == wanted) return one;
    return Value();
  };
  auto held = [&](const std::string& card) {
    for (const auto& [own, tier] : run.cards) if (card == own) return true;
    return false;
  };
  const Value card = find(all["cards"], id), set = find(all["sets"], card["set_id"].text());
  const std::string tier = card["tier"].text();
  const Color tone = rarity_ui::color(tier), bright = p.dark ? tone.lighter(0.3) : tone.darker(0.15);
  int count = 0;
  for (const Value& member : set["required"].items()) count += held(member.text());

  Button& button = game.button(parent, Text(), at, {});
  BoxStyle face = box((p.dark ? p.card : rgb(0xfbfaf6)).alpha(0.98), tone, 3, 14);
  warm_glass::cast_shadow(face, warm_glass::Height::CARD);
  warm_glass::color_button(button, face, 0.5, 0.04);

  // The upper third is the rarity's own light: three cards are told apart before a word is read.
  Panel& light = panel(button, {3, 3, at.width - 6, 118}, box(CLEAR, CLEAR, 0, Corners(11, 11, 0, 0)));
  light.drawn.connect(light, [tone, w = at.width - 6, dark = p.dark](Canvas& canvas) {
    const Color top = tone.alpha(dark ? 0.42 : 0.34), foot = tone.alpha(0);
    canvas.gradient({0, 8, w, 110}, top, top, foot, foot);
    canvas.box(box(top, CLEAR, 0, Corners(11, 11, 0, 0)), {0, 0, w, 8});
  });
  BoxStyle art = rarity_ui::tile(tier, 16);
  panel(button, {12, 12, 96, 96}, art);
  game.picture(button, card["art"].text(), {20, 20, 80, 80});
  Label& name = game.heading(button, english(card["name"].text()), {116, 14, at.width - 126, 58}, 19, bright);
  name.wrap = true, name.align_down = Down::MIDDLE;
  const Text kind = card["stack"].flag() ? fill("Stack / %d kills", card["stack_target"].whole()) : Text("Field Card");
  game.label(button, kind, {116, 74, at.width - 126, 22}, 14, p.body_muted);

  const Color well = p.dark ? rgb(0x1d2328, 0.7) : rgb(0xe9ebe8);
  panel(button, {12, 118, at.width - 24, 60}, box(well, CLEAR, 0, 12));
  Label& bonus = game.heading(button, english(card["bonus_text"].text()), {16, 118, at.width - 32, 60}, 21, p.dark ? tone.lighter(0.4) : tone.darker(0.2));
  bonus.set_font(ui_fonts::bold());
  bonus.wrap = true;
  middle(bonus);
  if (text_width(bonus.text, bonus.font(), 21) > 1.7f * (at.width - 40)) bonus.text_size = 17;

  panel(button, {12, 188, at.width - 24, at.height - 200}, box(well, CLEAR, 0, 12));
  const int whole = int(set["required"].size());
  const Color progress = count ? rgb(p.dark ? 0xe8bd5c : 0xbd881d) : p.body_muted;
  game.heading(button, english(set["name"].text()), {22, 194, at.width - 76, 26}, 16, p.body_ink).align_down = Down::MIDDLE;
  game.heading(button, fill(exact("%d/%d"), count, whole), {at.width - 60, 194, 38, 26}, 17, progress).aligned(Across::RIGHT);
  float x = 22;
  for (const Value& member : set["required"].items()) {
    const bool own = held(member.text()), self = member.text() == id;
    const Rect tile{x, 224, 44, 44};
    x += 50;
    panel(button, tile, box(p.dark ? p.card : WHITE.alpha(0.85), self ? tone : own ? rgb(0x8cc79a) : rgb(0xc9d0d4), 2, 10));
    PictureArea& picture = game.picture(button, find(all["cards"], member.text())["art"].text(), tile.grown(-5));
    if (own) picture.tint = WHITE.alpha(0.55);
    else if (!self) picture.tint = WHITE.alpha(0.3);
    if (own) button.add<Drawing>([tile](Canvas& canvas) { held_mark(canvas, tile); });
  }
  Label& words = game.label(button, english(card["description"].text()), {22, 276, at.width - 44, at.height - 292}, 17, p.body_ink);
  words.wrap = true;
  words.align_down = Down::TOP;
  if (count > 0 && count < whole) button.add<RunningBorder>(14, 4);
}

inline void card_draw(Game& game, const Palette& p, const Run& run, const std::array<const char*, 3>& cards) {
  // The fight goes on: the row stands 64 further right than the middle, so that wall, hero and whoever strikes them stay
  // in sight, and only the far field behind it steps back.
  constexpr float MIDDLE = 640 + 64;
  game.add<Drawing>([](Canvas& canvas) {
    soft_spot(canvas, {MIDDLE, 306}, {510, 300}, rgb(0x2b1238, 0.62));
  });
  const float wide = 226, gap = 22, row = 3 * wide + 2 * gap;
  Control& body = part(game, {MIDDLE - row * SMALL / 2, 128});
  for (int i = 0; i < 3; i++) card_offer(game, p, run, body, {float(i) * (wide + gap), 0, wide, 392}, cards[size_t(i)]);
  struct Press { Text words; float x, width; };
  for (const Press& one : {Press{fill("REFRESH: %d", 3), 232 - 225 + 166, 134}, Press{"CANCEL", 382 - 225 + 166, 100}, Press{"HIDE", 498 - 225 + 166, 100}}) {
    Button& button = game.button(body, one.words, {one.x + (row - 712) / 2, 404, one.width, 36}, {}, 14);
    if (p.dark) warm_glass::color_button(button, box(p.card, p.rim, 1, 14));
  }
}

}  // namespace battle_hud
