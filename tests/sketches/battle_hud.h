// The battle's HUD as it should look: every piece at its place, filled with made-up numbers.
// Colours come from one palette; "loud" and "quiet" are decided here and nowhere else.
#pragma once
#include "base/maths.h"
#include "engine/controls/boxes.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/menu_icons.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"

namespace battle_hud {

constexpr double SMALL = Game::UI_SCALE;  // all but the bottom HUD is drawn at this size
constexpr const char *HUD = "assets/ui/imagegen_v0769/hud/", *BASE = "assets/ui/imagegen_v0769/base/", *RUN = "assets/items/run/", *FIELD = "assets/items/field825/";

struct Palette {
  Color fill, rim, head_ink, text, soft, pale, pip, muted, ammo, glass, shadow;
  Color card = WHITE, edge = WHITE, sheet = WHITE.alpha(0.7), value_ink = rgb(0x33302a), body_ink = rgb(0x394247), body_muted = rgb(0x5d666b);
  Color bonus = rgb(0x3f9a5e), pip_empty = rgb(0xe3e3df), sold_fill = rgb(0xc9cecf), sold_rim = rgb(0xaeb6b8);
  bool dark = false;
};
// 09 "Silver", the default. Its glass is a little darker than its cards, so that what can be pressed is the bright thing.
inline Palette silver() {
  return {.fill = rgb(0xc9d0d6), .rim = rgb(0xb9c1c8), .head_ink = rgb(0x2e3538), .text = rgb(0x2e3538), .soft = rgb(0xd8dde1), .pale = rgb(0xf0f1f3),
          .pip = rgb(0xe0952f), .muted = rgb(0x6b7378), .ammo = rgb(0x5d666b), .glass = rgb(0xd6d9d9), .shadow = rgb(0x202628)};
}
// All other light palettes come from their key colour.
inline Palette tinted(Color fill) {
  Palette p = silver();
  const float grey = fill.light();
  p.fill = fill, p.rim = fill.darker(0.1), p.soft = fill.lighter(0.35), p.pale = fill.lighter(0.75);
  p.glass = fill.mix({grey, grey, grey}, 0.5).lighter(0.3);
  return p;
}
inline Palette dark() {
  Palette p{.fill = rgb(0x3b4650), .rim = rgb(0x56626c), .head_ink = rgb(0xeef2f4), .text = rgb(0xe4e9eb), .soft = rgb(0x46515b), .pale = rgb(0x36414a),
            .pip = rgb(0xf0b45a), .muted = rgb(0xa3aeb5), .ammo = rgb(0xc3ccd1), .glass = rgb(0x1d2328), .shadow = BLACK};
  p.card = rgb(0x2a3239), p.edge = rgb(0x4b5761), p.sheet = rgb(0x232a30, 0.9), p.value_ink = rgb(0xf1f4f5), p.body_ink = rgb(0xe4e9eb), p.body_muted = rgb(0xa3aeb5);
  p.bonus = rgb(0x6cc98d), p.pip_empty = rgb(0x46515b), p.sold_fill = rgb(0x2f363b), p.sold_rim = rgb(0x46515b), p.dark = true;
  return p;
}

// ---- what it is made of ----

inline BoxStyle box(Color fill, Color border = CLEAR, float width = 0, Corners radius = 10, Color shadow = CLEAR, float size = 0, float down = 0) {
  BoxStyle style = BoxStyle::flat(fill);
  style.border = border, style.border_width = width, style.radius = radius, style.shadow = shadow, style.shadow_size = size, style.shadow_offset = {0, down};
  return style;
}
inline Panel& panel(Node& parent, Rect at, const BoxStyle& style) {
  Panel& made = parent.add<Panel>(style);
  made.place(at);
  return made;
}
// A part that is drawn at nine tenths, its corner where the layout wants it.
inline Control& part(Game& game, Vec2 at, Vec2 size = {}) {
  Control& made = game.add<Control>();
  made.place({at, size});
  made.scale = Vec2(SMALL, SMALL);
  return made;
}
inline Label& middle(Label& label) { return label.aligned(Across::CENTRE, Down::MIDDLE); }
inline void fit(Label& label, int largest, int smallest) {
  int size = largest;
  while (size > smallest && text_width(label.text, label.font(), size) > label.size.x - 2) size--;
  label.text_size = size;
}
class Ring : public Control {  // a skill's round face
 public:
  Ring(const Palette& p, bool active, bool ready) : p_(p), active_(active), ready_(ready) { cover_parent(); }

 protected:
  void draw(Canvas& canvas) override {
    const Vec2 c = size / 2;
    const float r = std::min(size.x, size.y) / 2 - 1;  // one less than half: at a step of 92 the rims then don't touch
    if (active_ && ready_) canvas.glow(c, r + 14, rgb(0x7df09a, 0.8), rgb(0x5ad07a, 0));  // green says "now", here and on every tile
    for (float grow : {1.0f, 2.5f, 4.0f, 5.5f}) canvas.disc(c + Vec2(0, 5), r + grow, p_.shadow.alpha(0.07));
    if (active_) canvas.disc(c, r + 4.5f, p_.card), canvas.disc(c, r + 3, ready_ ? rgb(0x5cc878) : p_.fill);
    else canvas.disc(c, r + 2, p_.rim);
    canvas.disc(c, r, p_.card);
    BoxStyle face = box(p_.dark ? p_.card.lighter(active_ ? 0.12 : 0) : active_ ? WHITE : p_.pale, CLEAR, 0, r - 3);
    face.sheen = p_.dark ? 0.1f : 0;
    canvas.box(face, {c - Vec2(r - 3, r - 3), Vec2(r - 3, r - 3) * 2});
  }

 private:
  Palette p_;
  bool active_, ready_;
};

class CooldownPie : public Control {
 public:
  explicit CooldownPie(double fraction) : fraction_(fraction) { cover_parent(); }

 protected:
  void draw(Canvas& canvas) override {
    constexpr double TOP = -maths::TURN / 4;
    const float r = std::min(size.x, size.y) / 2 - 2;
    if (fraction_ <= 0) return;
    canvas.pie(size / 2, r, TOP + maths::TURN * (1 - fraction_), TOP + maths::TURN, rgb(0x1d1230, 0.66));
    canvas.line(size / 2, size / 2 + Vec2::at_angle(TOP + maths::TURN * (1 - fraction_), r), 2, WHITE.alpha(0.75));  // the hand that wipes it clear
  }

 private:
  double fraction_;
};

class Pips : public Control {  // rounds in the magazine
 public:
  Pips(const Palette& p, int ammo, int capacity) : p_(p), ammo_(ammo), capacity_(capacity) {}

 protected:
  void draw(Canvas& canvas) override {
    const float y = (size.y - 11) / 2;
    if (capacity_ > 20) {
      canvas.box(box(p_.pip_empty, CLEAR, 0, 3.5), {0, y + 2, size.x, 7});
      BoxStyle full = box(p_.pip, CLEAR, 0, 3.5);
      full.sheen = 0.35f;
      canvas.box(full, {0, y + 2, size.x * float(ammo_) / float(capacity_), 7});
      return;
    }
    const float step = std::min(6.0f, size.x / float(capacity_)), wide = std::max(2.0f, step - 2), left = (size.x - step * float(capacity_) + 2) / 2;
    for (int i = 0; i < capacity_; i++) canvas.box(box(i < ammo_ ? p_.pip : p_.pip_empty, CLEAR, 0, 2), {left + step * float(i), y, wide, 11});
  }

 private:
  Palette p_;
  int ammo_, capacity_;
};

inline void clock(Canvas& canvas, Vec2 corner, float side, Color color) {
  canvas.push(Transform::of(corner, 0, Vec2(1, 1) * side / 24));
  canvas.ring({12, 12}, 8.6f, 2.4f, color);
  const Vec2 hands[] = {{12, 7.5}, {12, 12}, {15, 14}};
  canvas.lines(hands, 2.4f, color);
  canvas.pop();
}

// Three layers of five tongues, the middle one tallest.
inline void flames(Canvas& canvas, Rect at, bool bright) {
  struct Layer { Color color; float base, high[5], wide; };
  constexpr Layer LAYERS[] = {{rgb(0xff7a4d), 96, {18, 22, 28, 22, 18}, 27}, {rgb(0xffb547), 70, {12, 16, 18, 16, 12}, 20}, {rgb(0xfff1b0), 44, {7, 9, 10, 9, 7}, 13}};
  canvas.push(Transform::of(at.place(), 0, at.size() / Vec2(96, 30)));
  for (const Layer& layer : LAYERS) {
    for (int i = 0; i < 5; i++) {
      const float x = 48 + layer.base * (float(i) - 2) / 5.4f, w = layer.wide / 2, h = layer.high[i];
      std::vector<Vec2> shape;
      auto curve = [&](Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
        for (int k = 0; k <= 12; k++) {
          const double t = k / 12.0, u = 1 - t;
          shape.push_back(a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t));
        }
      };
      curve({x - w, 31}, {x - w * 1.15f, 31 - h * 0.5f}, {x - w * 0.1f, 31 - h * 0.6f}, {x + w * 0.25f, 31 - h});
      curve({x + w * 0.25f, 31 - h}, {x + w * 0.5f, 31 - h * 0.6f}, {x + w * 1.15f, 31 - h * 0.5f}, {x + w, 31});
      canvas.polygon(shape, layer.color.alpha(bright ? 1 : 0.85));
    }
  }
  canvas.pop();
}

// ---- the band along the lower edge ----

struct Skill { const char *icon, *name; bool active; double left, total; bool automatic; int charges; };
struct Offer { const char* item; int price; bool sold; };
struct Run {
  std::string hero = "jane";
  const char* title = "Jane";
  int level = 12;
  double xp = 0.62, hp = 0.78, max_hp = 4860;
  std::array<std::string, 5> stats = {"1,284", "212", "318", "642", "240"}, bonus = {"+386", "+48", "+63", "+154", "+37"};
  int ammo = 19, capacity = 30;
  std::vector<Skill> skills;
  std::array<int, 3> money = {264, 118, 212};
  int upgrade_level = 3, upgrade_cost = 90;
  std::array<const char*, 6> bag = {"red_potion", "green_potion", "tri_candy", "", "", ""};
  std::array<int, 6> counts = {2, 1, 1, 0, 0, 0};
  std::array<Offer, 3> shop = {Offer{"exp_book", 90, false}, Offer{"wood_bundle", 110, true}, Offer{"gold_book", 180, false}};
  std::vector<std::pair<const char*, const char*>> cards = {{"courier_motor", "common"}, {"courier_satchel", "uncommon"}, {"eagle_scope", "rare"}, {"oath_chalice", "sr"}};
  double wave_left = 0.55;
  int wave = 1;  // from 0
  Text stage = exact("1-2"), timer = exact("01:48");
  int kills = 214;
  bool perk_ready = false, boss = false, wood_level = true, drawing = false;
  struct Source { Text name; std::string amount, share; double part; bool magical; };
  std::string damage = "148k", dps = "1,142";
  std::string physical = "131k", magical = "17k";
  double physical_part = 0.88;
  std::vector<Source> sources;
  bool sources_open = false, choose_card = true;
};

inline void hero_plate(Game& game, const Palette& p, const Run& run) {
  constexpr Color TONES[] = {rgb(0xe8835f), rgb(0x6f92b8), rgb(0xde6b6b), rgb(0x4cae76), rgb(0x8e72d6)};
  constexpr const char* KEYS[] = {"ATK", "DEF", "STR", "DEX", "INT"};

  // The portrait stands before a light of the hero's own colour.
  Panel& frame = panel(game, {24, 572, 100, 126}, box(p.dark ? rgb(0x5a4a35) : rgb(0xffdf9f), CLEAR, 0, 14));
  frame.clips = true, frame.clip_radius = 14;
  frame.add<Drawing>([](Canvas& canvas) { canvas.glow({62, 34}, 74, rgb(0xfff7d8, 0.95), rgb(0xffe9b0, 0)); });
  game.picture(frame, "assets/heroes/" + run.hero + "/portrait.png", {-32, -14, 164, 164}, true);
  BoxStyle border = box(CLEAR, p.edge, 3, 14, p.rim.alpha(0.9), 2);
  border.filled = false;
  panel(game, {24, 572, 100, 126}, border);

  Panel& plate = panel(game, {30, 578, 0, 17}, box(p.fill.alpha(0.94), CLEAR, 0, 7));
  Label& title = game.heading(plate, exact(run.title), {7, 0, 84, 17}, 12, p.head_ink);
  title.align_down = Down::MIDDLE;
  plate.size.x = text_width(title.text, title.font(), 12) + 14;

  LevelRing& ring = game.add<LevelRing>();
  ring.place({90, 664, 38, 38});
  ring.progress = run.xp, ring.progress_color = rgb(0x5cc06f);
  middle(game.heading(ring, exact(run.level), {0, 0, 38, 38}, 16, rgb(0x394247)));

  for (int i = 0; i < 5; i++) {
    BoxStyle card = box(p.card, TONES[i], 0, 10);
    card.border_width = Sides(3, 0, 0, 0);
    Panel& tile = panel(game, {140 + 69 * (i % 3), 572 + 50 * (i / 3), 64, 46}, card);
    middle(game.heading(tile, exact(KEYS[i]), {0, 4, 64, 13}, 10, p.dark ? TONES[i].lighter(0.25) : TONES[i].darker(0.12)));
    fit(middle(game.heading(tile, exact(run.stats[size_t(i)]), {0, 16, 64, 17}, 14, p.value_ink)), 15, 9);
    middle(game.label(tile, exact(run.bonus[size_t(i)]), {0, 32, 64, 12}, 10, p.bonus));
  }
  Button& stats = game.button(game, "Stats", {278, 622, 64, 46}, {}, 13);
  warm_glass::color_button(stats, box(p.fill, p.rim, 1, 10));
  stats.icon = Picture();
  for (Look look : ALL_LOOKS) stats.set_ink(look, p.head_ink);

  panel(game, {140, 674, 202, 26}, box(p.card, p.soft, 1, 9));
  game.label(game, "Ammo", {149, 674, 48, 26}, 11, p.ammo).align_down = Down::MIDDLE;
  game.add<Pips>(p, run.ammo, run.capacity).place({198, 674, 88, 26});
  game.heading(game, fill(exact("%d/%d"), run.ammo, run.capacity), {290, 674, 46, 26}, 12, p.value_ink).aligned(Across::RIGHT);
}

inline void hotkey(Game& game, Node& parent, const Palette& p, const char* key, Rect at, float radius, int size, bool edge) {
  Panel& chip = panel(parent, at, box(p.fill, edge ? p.edge : CLEAR, edge ? 2 : 0, radius));
  middle(game.heading(chip, exact(key), {Vec2(), at.size()}, size, p.head_ink));
}

inline void skills(Game& game, const Palette& p, const Run& run) {
  constexpr const char* KEYS[] = {"Q", "W", "E"};
  for (size_t d = 0; d < run.skills.size(); d++) {
    const Skill& skill = run.skills[d];
    const bool ready = skill.active && skill.left <= 0;
    Button& slot = game.add<Button>();
    slot.place({380 + 92 * d, 584, 84, 84});
    for (Look look : ALL_LOOKS) slot.set_style(look, BoxStyle::none());
    slot.add<Ring>(p, skill.active, ready);
    PictureArea& icon = game.picture(slot, skill.icon, {23, 8, 38, 38});
    if (!skill.active) icon.tint = WHITE.alpha(0.85);
    if (!ready && skill.active) slot.add<CooldownPie>(skill.left / skill.total);
    Label& name = game.heading(slot, english(skill.name), {3, 46, 78, 16}, 11, p.body_ink);
    fit(middle(name), 11, 7);
    Text words = !skill.active ? Text("PASSIVE") : skill.charges ? fill("%d SHOTS", skill.charges) : ready ? Text("READY") : fill(exact("%.1fs"), skill.left);
    Label& status = game.heading(slot, words, {12, 61, 60, 13}, 10, ready ? p.bonus : p.body_muted);
    fit(middle(status), 10, 7);
    if (!ready && skill.active) {  // seconds are what matters now: large, white, over the icon
      name.visible = false;
      status.place({7, 22, 70, 40});
      status.text_size = 24;
      status.ink = WHITE;
      on_art::ink(status);
    }
    if (skill.automatic) slot.add<AutoSkillBorder>().set_active(true);
    if (skill.active) hotkey(game, slot, p, KEYS[d], {60, 60, 24, 24}, 12, 12, true);
  }
}

inline void tiles(Game& game, const Palette& p, const Run& run) {
  const bool ready = run.money[1] >= run.upgrade_cost;
  const Color ink = ready && !p.dark ? rgb(0x24452c) : ready ? rgb(0xc9f0d2) : p.text;
  Button& upgrade = game.add<Button>();
  upgrade.place({660, 596, 74, 82});
  BoxStyle green = p.dark ? box(rgb(0x2c4a37), rgb(0x5fae78), 2, 14) : box(rgb(0xe4f3e6), rgb(0x8cc79a), 2, 14);
  warm_glass::color_button(upgrade, ready ? green : box(p.card, p.rim, 2, 14));
  if (ready) upgrade.add<UpgradePulse>().set_enabled(true);
  game.picture(upgrade, std::string(HUD) + "equipment.png", {20, 8, 34, 34});
  Panel& badge = panel(upgrade, {51, 4, 19, 17}, box(ready ? rgb(0xa9d8b0) : p.fill, CLEAR, 0, 8.5));
  middle(game.heading(badge, exact(run.upgrade_level), {0, 0, 19, 17}, 10, ready ? rgb(0x24452c) : p.head_ink));
  fit(middle(game.label(upgrade, "UPGRADE", {2, 44, 70, 16}, 12, ink)), 12, 8);
  fit(middle(game.heading(upgrade, fill(exact("%d %s"), run.upgrade_cost, Text("Blood").shown()), {2, 60, 70, 15}, 11, ink)), 11, 8);

  Button& cards = game.add<Button>();
  cards.place({740, 596, 74, 82});
  warm_glass::color_button(cards, box(p.card, p.rim, 2, 14));
  game.picture(cards, std::string(BASE) + "lucky_draw.png", {19, 7, 36, 36});  // not the rucksack again: that one is "Loadout"
  Label& caption = middle(game.label(cards, "Card\nInventory", {0, 43, 74, 34}, 11, p.text));
  caption.line_gap = -3;

  constexpr const char* MONEY[] = {"silver", "blood", "wood"};
  for (int i = 0; i < 3; i++) {
    panel(game, {380 + 92 * i, 676, 88, 28}, box(p.card, p.rim, 1, 14));
    game.picture(game, std::string(HUD) + MONEY[i] + ".png", {388 + 92 * i, 679, 22, 22});
    game.heading(game, exact(run.money[size_t(i)]), {412 + 92 * i, 676, 46, 28}, 15, p.body_ink).aligned(Across::RIGHT);
  }
}

inline Panel& sheet(Game& game, const Palette& p, Rect at, Text title) {
  Panel& made = panel(game, at, box(p.sheet, p.rim, 1, 14));
  Panel& head = panel(made, {1, 1, at.width - 2, 18}, box(p.fill, CLEAR, 0, Corners(13, 13, 0, 0)));
  game.heading(head, title, {10, 0, at.width - 22, 18}, 11, p.head_ink).align_down = Down::MIDDLE;
  return made;
}

inline void bag(Game& game, const Palette& p, const Run& run) {
  Panel& body = sheet(game, p, {842, 568, 172, 136}, "Bag");
  for (int i = 0; i < 6; i++) {
    const bool full = *run.bag[size_t(i)];
    Button& slot = body.add<Button>();
    slot.place({11 + 53 * (i % 3), 25 + 54 * (i / 3), 46, 46});
    BoxStyle style = full ? box(p.card, p.soft, 1, 10, p.shadow.alpha(0.14), 3, 2) : box(p.card.alpha(0.28), p.soft, 1, 10);  // empty: a sunken well
    warm_glass::color_button(slot, style);
    if (full) {
      game.picture(slot, std::string(RUN) + run.bag[size_t(i)] + ".png", {6, 5, 34, 34});
      Label& count = game.heading(slot, exact(run.counts[size_t(i)]), {22, 1, 20, 15}, 12, WHITE).aligned(Across::RIGHT);
      ui_fonts::item_count(count);
    }
    Panel& key = panel(slot, {32, 32, 17, 17}, box(full ? p.fill : p.fill.alpha(0.45), CLEAR, 0, 6));
    middle(game.heading(key, exact(i + 1), {0, 0, 17, 17}, 10, p.head_ink.alpha(full ? 1 : 0.5)));
  }
}

inline void shop(Game& game, const Palette& p, const Run& run) {
  Panel& body = sheet(game, p, {1022, 568, 238, 136}, "Shop");
  for (int i = 0; i < 6; i++) {
    Button& slot = body.add<Button>();
    slot.place({8 + 54 * (i % 3), 24 + 52 * (i / 3), 48, 48});
    if (i >= 3) {
      warm_glass::color_button(slot, box(p.rim.alpha(0.18), p.rim.alpha(0.45), 1, 10));
      game.picture(slot, std::string(BASE) + "lock_grey.png", {15, 15, 18, 18}).tint = WHITE.alpha(0.55);
      continue;
    }
    const Offer& offer = run.shop[size_t(i)];
    const bool short_of = !offer.sold && offer.price > run.money[0];
    warm_glass::color_button(slot, offer.sold ? box(p.sold_fill, p.sold_rim, 1, 10) : box(p.card, p.soft, 1, 10, p.shadow.alpha(0.14), 3, 2));
    PictureArea& icon = game.picture(slot, std::string(RUN) + offer.item + ".png", {9, 2, 30, 30});
    PictureArea& coin = game.picture(slot, std::string(HUD) + "silver.png", {7, 34, 12, 12});
    Label& price = game.heading(slot, exact(offer.price), {20, 33, 27, 14}, 12, short_of ? rgb(p.dark ? 0xff9a90 : 0xc63d3d) : p.text);
    price.align_down = Down::MIDDLE;
    if (!offer.sold) continue;
    for (PictureArea* picture : {&icon, &coin}) picture->material = materials::grey(0.45), picture->shadow = CLEAR;
    price.tint = WHITE.alpha(0.45);
    tick(slot, {43, 5}, 8.6f);
  }
  ShopRing& ring = body.add<ShopRing>();
  ring.place({171, 23, 60, 60});
  ring.set_progress(0.7);
  Button& reroll = body.add<Button>();
  reroll.place({178, 30, 46, 46});
  warm_glass::color_button(reroll, box(p.card, p.rim, 1, 23, p.shadow.alpha(0.12), 2, 1));
  game.picture(reroll, "assets/ui/v0827/refresh.png", {13, 4, 20, 20});
  game.heading(reroll, exact("100"), {7, 25, 22, 13}, 10, p.text).aligned(Across::RIGHT);
  game.picture(reroll, std::string(HUD) + "silver.png", {30, 26, 11, 11});
  body.add<Drawing>([p](Canvas& canvas) { clock(canvas, {174, 94}, 14, p.text); });
  game.heading(body, exact("00:42"), {190, 88, 46, 26}, 14, p.text).align_down = Down::MIDDLE;
}

inline void bottom(Game& game, const Palette& p, const Run& run) {
  BoxStyle block = box(p.glass.alpha(0.9), p.edge.alpha(p.dark ? 1 : 0.92), 2, 20, p.shadow.alpha(0.3), 14, 5);
  block.glass = true;
  panel(game, {12, 560, 340, 150}, block);
  panel(game, {364, 640, 456, 70}, block);
  panel(game, {832, 560, 436, 150}, block);
  hero_plate(game, p, run);
  tiles(game, p, run);
  skills(game, p, run);
  bag(game, p, run);
  shop(game, p, run);
}

// ---- above the band ----

struct Buff { const char* icon; double part; const char *time, *count; };

inline void buffs(Game& game, const Palette& p, const std::vector<Buff>& all) {
  Control& row = part(game, {385, 538});
  float x = (484 - 43 * float(all.size()) + 7) / 2;
  for (const Buff& buff : all) {
    Control& icon = row.add<Control>();
    icon.place({x, 0, 36, 36});
    x += 43;
    icon.drawn.connect(icon, [p, buff](Canvas& canvas) {
      canvas.disc({18, 19.5}, 16.5f, p.shadow.alpha(0.25));
      canvas.disc({18, 18}, 16, p.dark ? rgb(0x2a3239, 0.94) : rgb(0xf4f5f3, 0.94));
      if (buff.part < 1) canvas.ring({18, 18}, 14.5f, 2.5f, p.dark ? rgb(0x46515b) : rgb(0xd5dad8));
      constexpr double TOP = -maths::TURN / 4;
      if (buff.part < 1) canvas.arc({18, 18}, 14.5f, TOP, TOP + maths::TURN * buff.part, 2.5f, rgb(0x43b565));
    });
    game.picture(icon, buff.icon, {7, 6, 22, 22});
    if (*buff.time) ui_fonts::item_count(middle(game.label(icon, exact(buff.time), {0, 23, 36, 14}, 12)));
    if (*buff.count) ui_fonts::item_count(game.label(icon, exact(buff.count), {18, *buff.time ? -3 : 21, 18, 15}, 12).aligned(Across::RIGHT));
  }
}

inline void card_strip(Game& game, const Palette& p, const Run& run, int slots = 5) {
  const float width = float(slots * 56 + (slots - 1) * 7 + 14);
  Control& body = part(game, {1268 - width * SMALL, 552 - 70 * SMALL});
  BoxStyle glass = box(p.dark ? rgb(0x1d2328, 0.5) : rgb(0xffffff, 0.3), WHITE.alpha(p.dark ? 0.25 : 0.7), 1, 16);
  panel(body, {0, 0, width, 70}, glass);
  for (int i = 0; i < slots; i++) {
    const Rect at{7 + 63 * i, 7, 56, 56};
    if (size_t(i) >= run.cards.size()) {
      const bool next = run.drawing && size_t(i) == run.cards.size();  // where the drawn card will go
      panel(body, at, box(p.dark ? rgb(0x1d2328, 0.35) : WHITE.alpha(0.22), next ? rgb(0xffd45e) : WHITE.alpha(0.55), next ? 3 : 1, 10, next ? rgb(0xffb52e, 0.8) : CLEAR, next ? 12 : 0));
      continue;
    }
    BoxStyle tile = rarity_ui::tile(run.cards[size_t(i)].second, 10);
    panel(body, at, tile);
    game.picture(body, std::string(FIELD) + run.cards[size_t(i)].first + ".png", {at.x + 5, at.y + 5, 46, 46});
  }
}

inline void chat_button(Game& game, const Palette& p) {
  Control& body = part(game, {312, 511});
  Button& button = game.button(body, Text(), {0, 0, 44, 44}, {}, 14);
  if (p.dark) warm_glass::color_button(button, box(p.card, p.rim, 2, 16));
  button.drawn.connect(button, [](Canvas& canvas) { for (int i = -1; i <= 1; i++) canvas.disc({22 + 9 * i, 22}, 3.2f, Game::INK); });
}

// The button that draws field cards: two cards with a light behind them, no box. It shows only when a draw can be paid.
inline void choose_card(Game& game) {
  Control& body = part(game, {589, 437});
  body.add<Drawing>([](Canvas& canvas) {
    canvas.glow({57, 36}, 74, rgb(0x6a2340, 0.62), rgb(0x6a2340, 0));  // a dark ground first: on sand a pale light alone is lost
    canvas.glow({57, 36}, 52, rgb(0xffd45e, 1), rgb(0xffb02e, 0));
    for (int i = 0; i < 12; i++) {
      const double a = maths::TURN * i / 12 + 0.1;
      const Vec2 ray[] = {Vec2(57, 36), Vec2(57, 36) + Vec2::at_angle(a - 0.09, 58), Vec2(57, 36) + Vec2::at_angle(a + 0.09, 58)};
      const Color ink[] = {rgb(0xfff3c4, 0.75), rgb(0xfff3c4, 0), rgb(0xfff3c4, 0)};
      canvas.polygon(ray, ink);
    }
  });
  for (double turn : {-0.22, 0.1}) {
    PictureArea& card = game.picture(body, "assets/ui/glass_ink_v085/actions/choose_card.png", {turn < 0 ? 19 : 31, 2, 64, 64});
    card.pivot = {32, 60}, card.rotation = turn;
  }
  Label& caption = game.heading(body, "Choose Card", {-6, 68, 126, 24}, 17, rgb(0xfff5c9));
  middle(caption);
  caption.outline = rgb(0x553a2a), caption.outline_width = 3;
}

// ---- along the upper edge ----

inline void health(Game& game, const Palette& p, const Run& run) {
  Control& body = part(game, {8, 40});
  const bool used = !run.damage.empty();
  const size_t rows = run.sources_open ? std::min<size_t>(5, run.sources.size()) : 0;
  const float high = !used ? 30 : rows ? 102 + 24 * float(rows) : 96;
  BoxStyle ground = box(p.dark ? rgb(0x1d2328, 0.9) : rgb(0xedf2f2, 0.92), p.dark ? rgb(0x4b5761) : WHITE.alpha(0.92), 2, 14, BLACK.alpha(0.24), 8, 3);
  if (used) {
    Panel& tab = panel(body, {96, high - 2, 44, 16}, ground);
    BoxStyle style = ground;
    style.radius = Corners(0, 0, 9, 9), style.shadow = CLEAR;
    tab.style = style;
  }
  panel(body, {0, 0, 236, high}, ground);
  // Health is the one strong green of the upper edge; below a third it turns red and breathes.
  const bool low = run.hp < 0.34;
  panel(body, {4, 4, 228, 22}, box(rgb(0xdfe5e3), rgb(0x21352a, 0.25), 1, 11));
  BoxStyle fill_style = box(low ? rgb(0xff6a5c) : rgb(0x47d06e), CLEAR, 0, 11);
  fill_style.sheen = 0.5f;
  panel(body, {4, 4, 228 * float(run.hp), 22}, fill_style);
  game.picture(body, "assets/ui/guild_v1014/skill_max_hp.png", {-5, -4, 38, 38});
  Label& points = game.heading(body, fill(exact("%s / %s"), format::grouped(maths::ceil(run.hp * run.max_hp)), format::grouped(int64_t(run.max_hp))), {24, 0, 202, 30}, 18, rgb(0x17301f));
  middle(points);
  if (!used) return;

  const Color physical = rgb(0xe8735a), magical = rgb(0x4f9fe8);
  game.heading(body, "Damage", {12, 36, 110, 22}, 14, p.body_ink).align_down = Down::MIDDLE;
  game.label(body, fill(exact("%s  ·  DPS %s"), run.damage, run.dps), {84, 37, 140, 22}, 12, p.body_muted).aligned(Across::RIGHT);
  panel(body, {12, 62, 212, 8}, box(magical, CLEAR, 0, 4));
  panel(body, {12, 62, 212 * float(run.physical_part), 8}, box(physical, CLEAR, 0, Corners(4, 0, 0, 4)));
  game.label(body, fill(exact("%s %s"), Text("Physical").shown(), run.physical), {12, 73, 104, 20}, 11, p.dark ? physical.lighter(0.2) : physical.darker(0.25)).align_down = Down::MIDDLE;
  game.label(body, fill(exact("%s %s"), Text("Magical").shown(), run.magical), {120, 73, 104, 20}, 11, p.dark ? magical.lighter(0.25) : magical.darker(0.25)).aligned(Across::RIGHT);
  for (size_t i = 0; i < rows; i++) {
    const Run::Source& source = run.sources[i];
    const float y = 94 + 24 * float(i);
    game.label(body, source.name, {12, y, 112, 20}, 12, p.body_ink).align_down = Down::MIDDLE;
    game.label(body, exact(source.amount), {112, y, 70, 20}, 12, p.body_ink).aligned(Across::RIGHT);
    game.label(body, exact(source.share), {186, y, 38, 20}, 12, p.body_muted).aligned(Across::RIGHT);
    panel(body, {12, y + 20, 212, 4}, box(p.dark ? WHITE.alpha(0.14) : BLACK.alpha(0.09), CLEAR, 0, 2));
    panel(body, {12, y + 20, 212 * float(source.part), 4}, box(source.magical ? magical : physical, CLEAR, 0, 2));
  }
  const float d = rows ? -1 : 1;
  const Vec2 tip{118, high + 6};
  body.add<Drawing>([=, ink = p.body_muted](Canvas& canvas) {
    const Vec2 arrow[] = {tip + Vec2(-6, -3 * d), tip + Vec2(0, 3 * d), tip + Vec2(6, -3 * d)};
    canvas.lines(arrow, 2.5f, ink);
  });
}

inline void wave(Game& game, const Run& run) {
  Control& body = part(game, {586, 14});
  PortalRing& ring = body.add<PortalRing>();
  ring.place({0, 0, 120, 120});
  ring.progress = run.boss ? 0 : run.wave_left;
  ring.gem_count = 5, ring.gem_lit = run.wave + 1;
  middle(game.label(ring, run.stage, {5, 23, 110, 20}, 14, PortalRing::LAVENDER));
  middle(game.heading(ring, run.timer, {5, 42, 110, 34}, 25, WHITE));
}

inline void perk(Game& game, const Palette& p, const Run& run) {
  Control& body = part(game, {717, 31});
  body.add<Drawing>([run](Canvas& canvas) {
    if (run.perk_ready) canvas.box(box(Color(1, 0.45, 0.1, 0.35), Color(1, 0.72, 0.2, 0.95), 4, 28, Color(1, 0.4, 0.05, 0.75), 16), {-7, -7, 121, 56});
    if (run.perk_ready) flames(canvas, {0, -24, 107, 33}, true);
  });
  panel(body, {-2, -2, 111, 46}, box(p.card, CLEAR, 0, 23, p.shadow.alpha(0.3), 8, 3));
  Panel& slot = panel(body, {0, 0, 107, 42}, box(p.card, p.rim, 2, 21));
  panel(slot, {2, 2, 40, 38}, box(p.fill, CLEAR, 0, Corners(19, 0, 0, 19)));
  game.picture(slot, "assets/ui/run_hud/skull.png", {8, 7, 28, 28});
  Label& count = game.heading(slot, exact(format::grouped(run.kills)), {46, 0, 57, 42}, 22, run.perk_ready ? rgb(0xc9771f) : p.text);
  fit(middle(count), 22, 12);
}

inline void challenges(Game& game, const Palette& p, const Run& run) {
  struct One { const char *icon, *count; double shade; bool off; };
  const One all[] = {{"assets/items/materials/exp_tome.png", "2/2", 0, false}, {"assets/ui/imagegen_v0769/hud/blood.png", "1/2", 0.45, false},
                     {"assets/ui/imagegen_v0769/hud/silver.png", "0/2", 0.8, true}, {"assets/ui/imagegen_v0769/hud/wood.png", "3", 0, false}};
  Control& body = part(game, {846, 22});
  float x = 0;
  for (const One& one : all) {
    Control& button = body.add<Control>();
    button.place({x, 0, 62, 62});
    x += 72;
    button.drawn.connect(button, [p, one](Canvas& canvas) {
      canvas.disc({31, 34}, 31, p.shadow.alpha(0.16));
      canvas.disc({31, 31}, 30, p.dark ? rgb(0x2a3239, one.off ? 0.6 : 0.92) : WHITE.alpha(one.off ? 0.5 : 0.8));
      canvas.ring({31, 31}, 29.5f, 1.5f, p.dark ? rgb(0x56626c) : WHITE.alpha(0.9));
    });
    game.picture(button, one.icon, {14, 9, 34, 34}).tint = WHITE.alpha(one.off ? 0.55 : 1);
    if (one.shade > 0) button.add<CooldownPie>(one.shade).tint = WHITE.alpha(0.6);
    ui_fonts::item_count(middle(game.label(button, exact(one.count), {0, 42, 62, 18}, 15)));
  }
  if (!run.wood_level) return;  // gives way to the card draw and to the boss's card
  Control& status = part(game, {640 - 118 * SMALL / 2, 126});
  panel(status, {0, 0, 118, 24}, box(p.dark ? rgb(0x2a3239, 0.9) : WHITE.alpha(0.82), p.dark ? p.rim : WHITE, 1, 12, p.shadow.alpha(0.2), 4, 2));
  middle(game.heading(status, fill("Wood Lv. %d / %d", 3, 20), {4, 0, 110, 24}, 13, p.text));
}

inline void navigation(Game& game, const Palette& p) {
  Button& menu = game.navigation_button(part(game, {1110, 16}), "Menu", std::string(BASE) + "settings.png", {}, {});
  Button& loadout = game.navigation_button(part(game, {1190, 16}), "Loadout", std::string(BASE) + "loadout.png", {}, {});
  if (p.dark) for (Button* button : {&menu, &loadout}) warm_glass::color_button(*button, box(p.card.alpha(0.94), p.rim, 1, 15, BLACK.alpha(0.34), 6, 2));
}

inline void speed(Game& game, const Palette& p) {
  Control& body = part(game, {420, 40});
  Button& button = game.button(body, Text(), {0, 0, 110, 44}, {}, 15);
  if (p.dark) warm_glass::color_button(button, box(p.card, p.rim, 2, 16));
  game.picture(button, "assets/ui/imagegen_v0769/speed.png", {14, 11, 22, 22});
  middle(game.heading(button, exact("x2"), {38, 5, 62, 34}, 20, p.text));
}

inline void version(Game& game) {
  Label& label = game.label(game, exact("v1.0.0"), {1158, 709, 110, 11}, 9, WHITE.alpha(0.6));
  label.aligned(Across::RIGHT);
}

inline void top(Game& game, const Palette& p, const Run& run) {
  health(game, p, run);
  speed(game, p);
  wave(game, run);
  perk(game, p, run);
  challenges(game, p, run);
  navigation(game, p);
}

}  // namespace battle_hud
