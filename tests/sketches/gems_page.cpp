// Where gems are dug. It stands where the draw page stands: the same tabs, the same two buttons, another place.
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

namespace {

// Rock as the art kit has it: round, with its light from the upper right.
void stalactite(Canvas& canvas, Vec2 root, float width, float length, Color ink) {
  for (auto [shift, size, tone] : {std::tuple(0.0f, 1.0f, ink), std::tuple(0.2f, 0.72f, ink.lighter(0.08))})
    for (int k = 0; k <= 40; k++) {
      const float t = float(k) / 40, r = width * std::pow(1 - 0.92f * t, 0.75f);
      canvas.disc(root + Vec2(r * shift, length * t * (1 - 0.1f * shift)), r * size, tone);
    }
}
void boulder(Canvas& canvas, Vec2 at, float r, Color ink) {
  canvas.disc(at, r, ink);
  canvas.glow(at + Vec2(0.3, -0.42) * r, r * 0.62f, ink.lighter(0.42).alpha(0.75), ink.lighter(0.3).alpha(0));
}

// A cave in three depths, lit by what grows in it.
void cave(Game& game, Panel& hall) {
  const Vec2 size = hall.size;
  paint(hall, [=](Canvas& canvas) {
    canvas.gradient({0, 0, size.x, size.y * 0.62f}, rgb(0x1c2a5c), rgb(0x2a2560), rgb(0x3f6f9a), rgb(0x2f8a94));
    canvas.gradient({0, size.y * 0.62f, size.x, size.y * 0.38f}, rgb(0x2f8a94), rgb(0x3f6f9a), rgb(0x1f2f62), rgb(0x1f2f62));
    canvas.glow({132, 210}, 330, rgb(0x7af0e6, 0.7), rgb(0x4ab0d8, 0));
    for (int i = 0; i < 10; i++) stalactite(canvas, {34 + 88 * i, -16}, 26, 70 + 66 * maths::sine_hash(i + 4), rgb(0x3a62a6));
    for (int i = 0; i < 8; i++) stalactite(canvas, {-4 + 118 * i, -24}, 42, 56 + 50 * maths::sine_hash(i + 14), rgb(0x2b3f88));
    for (int i = 0; i < 10; i++) boulder(canvas, {10 + 92 * i, size.y + 6 - 16 * maths::sine_hash(i + 24)}, 66 + 16 * maths::sine_hash(i + 7), rgb(0x3470a4));
    for (int i = 0; i < 9; i++) boulder(canvas, {-24 + 108 * i, size.y + 40 - 14 * maths::sine_hash(i + 34)}, 74, rgb(0x2c4c90));
  });
  sunlight(hall, {0, 0, size.x, size.y}, {132, -60}, rgb(0xbdfff2, 0.45), {26, 760, 0.5f, 0, 0.03f});
  struct Crystal { const char* file; float x, y, size, turn; Color light; };
  static const Crystal all[] = {{"gem_fragment", 10, 398, 74, -0.25f, rgb(0x6af0e0)}, {"gem_fragment", 196, 410, 60, 0.3f, rgb(0xd08aff)}, {"shards", 96, 440, 58, 0, rgb(0xff9ad6)}};
  paint(hall, [](Canvas& canvas) { for (const Crystal& one : all) canvas.glow({one.x + one.size / 2, one.y + one.size / 2}, one.size * 1.3f, one.light.alpha(0.6), one.light.alpha(0)); }, Blend::ADD);
  for (const Crystal& one : all) {
    PictureArea& crystal = game.picture(hall, "assets/gems/v080/" + std::string(one.file) + ".png", {one.x, one.y, one.size, one.size});
    crystal.pivot = Vec2(one.size, one.size) / 2, crystal.rotation = one.turn;
  }
}

void ore(Game& game, Panel& hall) {
  paint(hall, [](Canvas& canvas) {
    soft_spot(canvas, {132, 372}, {120, 18}, rgb(0x0d1238, 0.75));
    canvas.glow({132, 236}, 190, rgb(0xd9fff6, 0.85), rgb(0x7af0e6, 0));
  });
  game.picture(hall, "assets/gems/v080/ore.png", {10, 112, 244, 244}).shadow = CLEAR;
  PictureArea& axe = game.picture(hall, "assets/gems/v080/pick_axe.png", {140, 66, 128, 128});
  axe.pivot = {64, 64}, axe.rotation = 0.25;
  axe.shadow = rgb(0x0d1238, 0.5);
  paint(hall, [](Canvas& canvas) {
    for (int i = 0; i < 9; i++) star(canvas, Vec2(132, 220) + Vec2::at_angle(0.75 * i + 0.2, 84 + 50 * maths::sine_hash(i + 3)), 6 + 10 * maths::sine_hash(i + 9), i % 3 ? WHITE : rgb(0xc9fff4));
    for (int i = 0; i < 34; i++) {
      const Vec2 at{264 * maths::sine_hash(i + 61), 470 * maths::sine_hash(i + 81)};
      canvas.glow(at, 5, rgb(0xbdfff2, 0.7), rgb(0xbdfff2, 0)), canvas.disc(at, 1.2f, WHITE);
    }
  });
}

struct Gem { const char* file; Color light; float lift; };
const Gem GEMS[] = {{"gems/v080/ruby", rgb(0xff6a86), 6}, {"gems/v080/amber", rgb(0xffab3a), 4}, {"gems/v080/emerald", rgb(0x4fd68a), 1}, {"gems/v080/jade", rgb(0x7fcf9f), 0},
                    {"gems/v080/sapphire", rgb(0x5f9aff), 2}, {"gems/v080/lapis_lazuli", rgb(0x6f7cff), 5}, {"gems/v080/diamonds", rgb(0xbfe4ff), 6}, {"items/v081/aetherite", rgb(0xc38aff), 3}};

void available(Game& game, Panel& hall) {
  Panel& panel = slip(hall, {262, 16, 540, 322}, rgb(0xf4fbff, 0.9), 22, WHITE, 2);
  game.heading(panel, "AVAILABLE GEMS", {20, 10, 360, 34}, 24, rgb(0x2a4a78));
  game.button(panel, "?", {486, 9, 42, 38}, {}).tip = "View draw rates";
  for (int i = 0; i < 8; i++) {
    const Gem& gem = GEMS[i];
    const Rect at{14 + 129 * (i % 4), 56 + 131 * (i / 4), 124, 125};
    Panel& tile = slip(panel, at, gem.light.lighter(0.78), 18, WHITE, 2);
    BoxStyle style = tile.style;
    style.sheen = 0.7f, style.shadow = gem.light.darker(0.4).alpha(0.3), style.shadow_size = 7, style.shadow_offset = {0, 3};
    tile.style = style;
    paint(tile, [gem](Canvas& canvas) {
      canvas.glow({62, 56}, 58, gem.light.lighter(0.2).alpha(0.55), gem.light.alpha(0));
      soft_spot(canvas, {62, 108}, {34 - 2 * gem.lift, 6}, rgb(0x23305e, 0.42 - 0.03 * gem.lift));  // the higher it floats, the smaller
    });
    game.picture(tile, "assets/" + std::string(gem.file) + ".png", {19, 14 - gem.lift, 86, 86}).shadow = CLEAR;
    paint(tile, [gem, i](Canvas& canvas) { star(canvas, {88 - 4 * (i % 3), 28 - gem.lift + 5 * (i % 2)}, 8, WHITE); });
  }
}

}  // namespace

SNAP_SKETCH("gems") {
  Game& game = lobby(page);
  Panel& body = game.open_modal("GACHA / GEM", 620, 1040);
  float x = 574;
  for (const auto& [icon, amount] : {std::pair("assets/gems/v080/gem_fragment.png", "86"), std::pair("assets/gems/v080/pick_axe.png", "37")}) {
    Button& chip = game.button(body, Text(), {x, 18, 146, 42}, {});
    icon_visual::shadow(game.picture(chip, icon, {9, 4, 34, 34}));
    bold(game, chip, exact(amount), {46, 0, 88, 42}, 19, Game::INK, Across::RIGHT);
    x += 156;
  }
  game.panel(body, {18, 76, 176, 526}, Game::GLASS_CLEAR);
  side_tabs(game, body, {27, 86, 158, 0}, {{"Card Draw", BASE + "lucky_draw.png"}, {"GEM"}, {"Combine", {}, WAITS}}, 1, {});
  host(game, body, {14, 316, 184, 282}, "marry");

  Panel& hall = body.add<Panel>();
  hall.place({204, 76, 818, 526}), hall.clips = true, hall.clip_radius = 20;
  cave(game, hall), ore(game, hall);
  slip(hall, {0, 0, 818, 526}, CLEAR, 20, WHITE.alpha(0.9), 2);
  Label& title = on_art::words(game, hall, "GEM", {22, 10, 240, 44}, 32);
  title.set_font(ui_fonts::display());
  available(game, hall);
  for (int i = 0; i < 2; i++) {
    Button& button = game.button(hall, i ? Text("Total Stats") : Text("Collection"), {262 + 273 * i, 348, 267, 52}, {}, 19);
    button.icon_width = 28;
  }
  Button& one = game.button(hall, exact("x1"), {262, 412, 180, 96}, {}, 30);
  paint(hall, [](Canvas& canvas) {
    BoxStyle halo = BoxStyle::flat(CLEAR, 20);
    halo.filled = false, halo.shadow = rgb(0xffb52e, 0.9), halo.shadow_size = 30;
    canvas.box(halo, {456, 412, 346, 96});
  });
  Button& ten = game.button(hall, exact("x10"), {456, 412, 346, 96}, {}, 40);
  warm_glass::gold_button(ten);
  for (auto [button, size] : {std::pair(&one, 44), std::pair(&ten, 62)}) button->icon = pictures::load("assets/gems/v080/pick_axe.png"), button->icon_width = size, button->icon_gap = 14, button->icon_shadow = icon_visual::SHADOW;
  paint(hall, [](Canvas& canvas) {
    for (auto [at, size] : {std::pair(Vec2(472, 424), 12), std::pair(Vec2(786, 420), 15), std::pair(Vec2(770, 500), 9)}) star(canvas, at, size, WHITE);
  });
}
