// The gear upgrade page in the moment of success: everything rests but the piece that has just become better.
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

static Value locked(Value piece) {
  piece.set("locked", true);
  return piece;
}

const std::vector<Held>& items::bag() {
  static const std::vector<Held> all = {
      {piece("gloves", "ur", 12, "night_hunter"), {.worn = true}}, {piece("hat", "ur", 9, "red_comet")}, {piece("vest", "ur", 7, "wall_watch")},
      {piece("boots", "ssr", 11, "red_comet"), {.worn = true}}, {piece("glasses", "ssr", 8, "red_comet"), {.worn = true}}, {piece("shirt", "ssr", 8, "night_hunter"), {.worn = true}},
      {piece("vest", "ssr", 6, "red_comet"), {.worn = true}}, {piece("hat", "ssr", 5, "storm_caller"), {.worn = true}}, {piece("gloves", "ssr", 8, "red_comet")},
      {locked(piece("boots", "ssr", 4, "wall_watch"))}, {piece("shirt", "sr", 7, "red_comet")}, {piece("glasses", "sr", 6, "boss_breaker")},
      {piece("hat", "sr", 5, "old_guard")}, {piece("vest", "sr", 5, "lucky_scouts")}, {piece("gloves", "sr", 3, "storm_caller")},
      {piece("boots", "sr", 2, "night_hunter")}, {piece("glasses", "sr", 0, "red_comet"), {.fresh = true}}, {piece("shirt", "sr", 2, "lucky_scouts")},
      {piece("hat", "rare", 5, "wall_watch")}, {piece("vest", "rare", 4, "night_hunter")}, {piece("boots", "rare", 4, "lucky_scouts")},
      {piece("gloves", "rare", 3, "red_comet")}, {piece("shirt", "rare", 3, "old_guard")}, {piece("glasses", "rare", 2, "storm_caller")},
      {piece("hat", "ssr", 6, "red_comet"), {.fresh = true}}, {piece("vest", "rare", 1, "old_guard")}, {piece("boots", "rare", 1, "boss_breaker")},
      {piece("gloves", "rare", 0, "wall_watch")}, {piece("shirt", "rare", 0, "night_hunter")}, {piece("glasses", "rare", 0, "lucky_scouts")},
      {piece("hat", "uncommon", 3, "lucky_scouts")}, {piece("vest", "uncommon", 2, "storm_caller")}, {piece("boots", "uncommon", 2, "old_guard")},
      {piece("gloves", "uncommon", 1, "boss_breaker")}, {piece("shirt", "uncommon", 1, "storm_caller")}, {piece("glasses", "uncommon", 0, "old_guard")},
      {piece("hat", "uncommon", 0, "boss_breaker")}, {piece("vest", "uncommon", 0, "lucky_scouts")}, {piece("boots", "common", 0, "storm_caller")},
      {piece("gloves", "common", 0, "old_guard")}, {piece("shirt", "common", 0, "red_comet")}, {piece("glasses", "common", 0, "storm_caller")},
      {piece("hat", "common", 0, "night_hunter")}, {piece("vest", "common", 0, "old_guard")}, {piece("boots", "common", 0, "lucky_scouts")},
      {piece("gloves", "common", 0, "storm_caller")},
  };
  return all;
}

void items::bag_grid(Game& game, Panel& body, Vec2 at, int chosen, bool hide_worn) {
  int place = 0;
  for (int i = 0; i < int(bag().size()) && place < 64; i++) {
    const Held& held = bag()[size_t(i)];
    if (hide_worn && held.marks.worn) continue;
    GearMarks marks = held.marks;
    marks.chosen = i == chosen;
    gear_tile(game, body, held.piece, {at.x + PITCH * (place % 8), at.y + PITCH * (place / 8), CELL, CELL}, {}, marks);
    place++;
  }
  for (; place < 64; place++) well(body, {at.x + PITCH * (place % 8), at.y + PITCH * (place / 8), CELL, CELL}, 10, 0.06);
  const float foot = at.y + 8 * PITCH + 5;
  float x = at.x;
  for (const char* tab : {"1", "2", "+"}) {
    Button& button = game.button(body, exact(tab), {x, foot, 48, 42}, {}, 18);
    if (*tab == '1') warm_glass::select_button(button, 14);
    x += 54;
  }
  x = at.x + 8 * PITCH - 4.5f - 3 * 108 + 6;
  for (Text caption : {Text("Filter"), Text("CP"), Text("Sort")}) {
    Button& button = game.button(body, caption, {x, foot, 102, 42}, {}, 17);
    if (caption.words() == "Filter") button.icon = pictures::load("assets/ui/glass_ink_v085/actions/search.png"), button.icon_width = 22;
    if (caption.words() == "Sort") button.icon = pictures::load("assets/ui/glass_ink_v085/actions/sort.png"), button.icon_width = 22;
    x += 108;
  }
}

namespace {

const Value GLOVES = piece("gloves", "ssr", 8, "red_comet");

void side_tabs(Game& game, Panel& body) {
  const Text captions[] = {"Equipment", "Upgrade\ncard", "Reroll options"};
  const std::string icons[] = {BASE + "loadout.png", BASE + "upgrade.png", "assets/ui/v086/reroll.png"};
  for (int i = 0; i < 3; i++) {
    Button& tab = game.button(body, captions[i], {16, 84 + 100 * i, 98, 92}, {}, 15);
    for (Look look : ALL_LOOKS) {
      BoxStyle style = warm_glass::button_style(look, 16, i == 0);
      style.radius = Corners(16, 0, 0, 16), style.border_width = i == 0 ? Sides(2, 0, 2, 2) : Sides(1, 1, 1, 1);
      if (i == 0) style.fill = dyed(rgb(0xfffdf8)), style.glass = false;
      tab.set_style(look, style);
    }
    tab.icon = pictures::load(icons[i]), tab.icon_width = 36, tab.icon_side = Button::ABOVE, tab.icon_gap = 3, tab.icon_shadow = icon_visual::SHADOW;
  }
}

// The forge: the one dark place of the page, so that sparks can shine.
void forge(Panel& panel, Rect at) {
  Panel& room = panel.add<Panel>();
  room.place(at), room.clips = true, room.clip_radius = 16;
  paint(room, [size = at.size()](Canvas& canvas) {
    canvas.gradient({0, 0, size.x, size.y * 0.72f}, rgb(0x2a1740), rgb(0x2a1740), rgb(0x7a2f4a), rgb(0x7a2f4a));
    canvas.gradient({0, size.y * 0.72f, size.x, size.y * 0.28f}, rgb(0x5a2038), rgb(0x5a2038), rgb(0x32122c), rgb(0x32122c));
    soft_spot(canvas, {size.x / 2, size.y * 0.86}, {230, 46}, rgb(0xffa23a, 0.85));
    canvas.glow({size.x / 2, size.y * 0.5f}, 210, rgb(0xffb84a, 0.8), rgb(0xff7a2e, 0));
    for (double x : {0.07, 0.93}) {  // two embers in their baskets light the walls
      canvas.glow({size.x * x, size.y * 0.44}, 70, rgb(0xff9a3a, 0.55), rgb(0xff7a2e, 0));
    }
  });
}

void cost(Game& game, Panel& panel, Rect at, const std::string& icon, const char* owned, const char* price) {
  Panel& chip = slip(panel, at, rgb(0xf5efe2), 12);
  icon_visual::shadow(game.picture(chip, icon, {8, 4, 30, 30}));
  bold(game, chip, exact(owned), {44, 0, 84, at.height}, 16, lit(GREEN));
  game.label(chip, fill(exact("/ %s"), price), {at.width - 68, 0, 56, at.height}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
}

void detail(Game& game, Panel& body) {
  Panel& panel = named("UpgradeDetailPanel", sheet(body, {113, 70, 472, 586}, 18));
  game.heading(panel, "UPGRADE", {18, 10, 200, 32}, 23);
  Panel& chip = slip(panel, {270, 10, 190, 34}, rgb(0xfff0c4), 12, rgb(0xf5c65c), 1.5f);
  game.label(chip, exact("CP"), {12, 0, 30, 34}, 14, lit(BROWN)).aligned(Across::LEFT);
  bold(game, chip, exact("48,627"), {38, 0, 80, 34}, 19, lit(rgb(0x4a3b22)));
  bold(game, chip, exact("+412"), {110, 0, 70, 34}, 16, lit(GAIN), Across::RIGHT);
  forge(panel, {10, 52, 452, 212});

  Panel& list = slip(panel, {10, 310, 452, 112}, rgb(0xf8f3e8), 14);
  bold(game, list, "Common Stats", {14, 5, 200, 22}, 15, lit(BROWN));
  struct Gain { const char *name, *now, *next; };
  float y = 28;
  for (const Gain& one : {Gain{"ATK", "+6.4%", "+6.7%"}, {"DEX", "+5.5%", "+5.8%"}, {"Headshot", "+4.8%", "+5.1%"}}) {
    slip(list, {6, y, 440, 25}, rgb(0xdcf3e4), 9);
    game.label(list, english(one.name), {14, y, 150, 25}, 16).aligned(Across::LEFT);
    bold(game, list, exact(one.now), {170, y, 120, 25}, 17, lit(GAIN), Across::RIGHT);
    game.label(list, exact("→"), {304, y, 30, 25}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
    game.label(list, exact(one.next), {330, y, 106, 25}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
    y += 27;
  }
  game.label(panel, fill(exact("%s: %d · %s: %d"), Text("Potential"), 84, Text("Re-Potential"), 2), {10, 424, 452, 22}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
  cost(game, panel, {10, 450, 222, 38}, COIN, "127,250", "100");
  cost(game, panel, {240, 450, 222, 38}, "assets/items/materials/iron.png", "2,318", "100");
  Button& mithril = game.button(panel, exact("+20% (3)"), {10, 496, 140, 76}, {}, 17);
  mithril.icon = pictures::load("assets/items/v081/mithril.png"), mithril.icon_width = 34, mithril.icon_side = Button::ABOVE, mithril.icon_gap = 2, mithril.icon_shadow = icon_visual::SHADOW;
  Button& upgrade = game.button(panel, Text(), {158, 496, 196, 76}, {});
  warm_glass::gold_button(upgrade);
  icon_visual::shadow(game.picture(upgrade, BASE + "upgrade.png", {16, 18, 40, 40}));
  game.heading(upgrade, "Upgrade", {62, 12, 126, 32}, 25, rgb(0x4a3414));
  game.heading(upgrade, exact("100%"), {62, 42, 126, 22}, 17, rgb(0x14703a)).align_down = Down::MIDDLE;
  Button& again = game.button(panel, fill("Re-Potential: %d", 2), {362, 496, 100, 76}, {}, 15);
  again.icon = pictures::load("assets/ui/v0827/refresh.png"), again.icon_width = 30, again.icon_side = Button::ABOVE, again.icon_gap = 2;
}

void filters(Game& game, Panel& body) {
  int i = 0;
  for (const char* slot : {"gloves", "glasses", "shirt", "vest", "hat", "boots"}) {
    Button& tab = game.button(body, Text(), {592, 84 + 52 * i, 46, 46}, {});
    for (Look look : ALL_LOOKS) {
      BoxStyle style = warm_glass::button_style(look, 14, i == 0);
      style.radius = Corners(14, 0, 0, 14);
      tab.set_style(look, style);
    }
    PictureArea& icon = game.picture(tab, "assets/items/gear/" + std::string(slot) + "_v1.png", {8, 8, 30, 30});
    if (i) icon.material = materials::grey(0.7);
    i++;
  }
}

// ---- 0.2 s after the second stroke ----

void ribbon(Canvas& canvas, Vec2 at, float width, float height) {
  const Color deep = rgb(0x14603f), dark = rgb(0x1e8254), light = rgb(0x46c07e);
  for (float side : {-1.0f, 1.0f}) {
    const float x = at.x + side * width * 0.43f;
    const Vec2 tail[] = {{x, at.y - height * 0.28f}, {x + side * width * 0.19f, at.y - height * 0.28f}, {x + side * width * 0.145f, at.y + height * 0.2f}, {x + side * width * 0.19f, at.y + height * 0.68f}, {x, at.y + height * 0.68f}};
    canvas.polygon(tail, dark);
    const Vec2 fold[] = {{x, at.y + height * 0.5f}, {x + side * width * 0.07f, at.y + height * 0.5f}, {x, at.y + height * 0.68f}};
    canvas.polygon(fold, deep);
  }
  BoxStyle band = BoxStyle::flat(light, 10);
  band.border = rgb(0xffe9a0), band.border_width = {2.5f, 0, 2.5f, 0}, band.sheen = 0.35f;
  band.shadow = rgb(0x3a1236, 0.5), band.shadow_size = 14, band.shadow_offset = {0, 7};
  canvas.box(band, {at.x - width / 2, at.y - height / 2, width, height});
}

void triumph(Game& game, Panel& body) {
  Control& layer = game.add<Control>();  // ForgeFeedback: over the page, lets the pointer through
  layer.z = 300, layer.scale = Vec2(0.9, 0.9), layer.position = Vec2(64, 36) + (body.position) * 0.9;
  const Vec2 heart{113 + 236, 70 + 52 + 86};
  // The world holds its breath: all but the panel of the piece goes a little darker. Multiplied, so that it stays warm.
  const Color dusk(0.76, 0.67, 0.60);
  for (const auto& child : body.children()) if (Item* item = child->as_item(); item && child->name != "UpgradeDetailPanel") item->tint = dusk;
  body.own_tint = dusk;
  Control& room = layer.add<Control>();  // rays stay in the forge: over the words they would be fog
  room.place({123, 122, 452, 212}), room.clips = true, room.clip_radius = 16;
  sunlight(room, {0, 0, 452, 212}, heart - Vec2(123, 122), rgb(0xffc04a), {24, 480, 0.6f});
  paint(room, [=](Canvas& canvas) {
    const Vec2 at = heart - Vec2(123, 122);
    canvas.glow(at, 300, rgb(0xffa02e, 0.55), rgb(0xff8a1e, 0));
    canvas.ring(at, 150, 5, rgb(0xfff0b0, 0.4)), canvas.ring(at, 163, 2, rgb(0xfff0b0, 0.3));
    canvas.glow(at, 120, rgb(0xfff6d8, 0.9), rgb(0xffd070, 0));
  }, Blend::ADD);
  paint(layer, [=](Canvas& canvas) {  // what spills over its rim
    BoxStyle spill = BoxStyle::flat(CLEAR, 16);
    spill.filled = false, spill.shadow = rgb(0xffb02e, 0.8), spill.shadow_size = 44;
    canvas.box(spill, {123, 122, 452, 212});
    spill.border = rgb(0xffe9a0), spill.border_width = 3, spill.shadow = CLEAR;
    canvas.box(spill, {123, 122, 452, 212});
  });
  gear_picture(game, layer, GLOVES, {heart.x - 86, heart.y - 100, 172, 172});
  paint(layer, [=](Canvas& canvas) {
    for (int i = 0; i < 130; i++) {  // sparks fly up and out and fall: the farther, the smaller
      const double turn = -maths::PI / 2 + 2.6 * (maths::sine_hash(i + 1) - 0.5) * 2, far = 110 + 300 * std::pow(maths::sine_hash(i + 77), 1.4);
      const Vec2 way = Vec2::at_angle(turn), at = heart + way * far + Vec2(0, 0.0009 * far * far);
      if (Rect(113, 70, 472, 586).has(at) && !Rect(123, 122, 452, 160).has(at)) continue;  // none on the words
      const float size = float((1.2 + 3.2 * maths::sine_hash(i + 31)) * (1.2 - far / 480));
      canvas.glow(at, size * 4.5f, rgb(0xffa02e, 0.65), rgb(0xff7a2e, 0));
      const Vec2 trail[] = {at - way * size * 7, at};
      const Color inks[] = {rgb(0xffc04a, 0), rgb(0xfff6cc)};
      canvas.lines(trail, size * 1.5f, inks);
    }
    for (int i = 0; i < 9; i++) star(canvas, heart + Vec2::at_angle(0.7 * i + 0.4, 96 + 62 * maths::sine_hash(i + 9)) * Vec2(1.25, 0.55), 9 + 11 * maths::sine_hash(i + 4), rgb(0xfffbe6));
    canvas.push(Transform::of(heart + Vec2(0, 104)));
    ribbon(canvas, {}, 316, 58);
    canvas.pop();
    canvas.glow(heart + Vec2(128, -44), 70, rgb(0xffffff, 0.75), rgb(0xffe08a, 0));
  });
  shout(layer, "SUCCESS", heart + Vec2(22, 103), 42, {rgb(0x0f4a30), {WHITE, rgb(0xfff6d0), rgb(0xffe9a0)}});
  shout(layer, exact("+8"), heart + Vec2(128, -44), 70).rotation = -0.1;  // what was won, in one number
  PictureArea& seal = game.picture(layer, "assets/ui/forge/success.png", {heart.x - 190, heart.y + 52, 100, 100});  // the stamp, on the ribbon's end
  seal.pivot = {50, 50}, seal.rotation = -0.14, seal.shadow = rgb(0x3a1236, 0.45);
  rarity_ui::label(game, layer, GLOVES["tier"].text(), exact("[center][b]" + name_of(GLOVES) + " +8[/b][/center]"), {113 + 10, 70 + 277, 452, 30}, 23);
}

}  // namespace

static void upgrade(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = lobby(page, theme);
  Panel& body = game.open_modal("UPGRADE / EQUIPMENT", 672, 1180);
  detail(game, body), side_tabs(game, body), filters(game, body);
  for (int i = 0; i < 2; i++) game.folder_tab(body, i ? Text("Materials") : Text("Equipment"), {644 + 148 * i, 22, 142, 48}, {}, i == 0);
  bag_ground(body);
  bag_grid(game, body, {644.5, 78}, 8, false);
  triumph(game, body);
}

SNAP_SKETCH("upgrade") { upgrade(page); }
SNAP_SKETCH("upgrade_dark") { upgrade(page, "honey_dark"); }
