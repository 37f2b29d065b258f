// The GACHA page of the outpost shop with its turning ring of heroes.
#include "base/maths.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

const char* const POOL[] = {"joy", "kenny", "max", "charlotte", "marry", "emily", "john", "lucas", "saki", "rose", "evelyn", "steve", "jane", "lin", "noah"};

void ring(Game& game, Panel& parent, Rect at) {
  Control& ring = parent.add<Control>();
  ring.place(at), ring.clips = true, ring.clip_radius = 14;
  constexpr int COUNT = 15;
  for (int i = 0; i < COUNT; i++) {
    double d = i < 8 ? i : i - COUNT, angle = 6.28318 * d / COUNT, depth = (std::cos(angle) + 1) / 2, scale = 0.3 + 0.7 * depth * depth * depth;
    PictureArea& card = game.picture(ring, "assets/cards/soft_glass_v1/" + std::string(POOL[i]) + "_ur.png", {0, 0, 180, 255});
    card.pivot = {90, 127.5}, card.scale = Vec2(scale, scale);
    card.position = Vec2(at.width / 2 + 0.42 * at.width * std::sin(angle), at.height / 2) - card.pivot;
    card.z = int(std::lround(depth * 100)), card.tint = WHITE.alpha(0.55 + 0.45 * depth);
  }
  for (bool right : {false, true}) {
    Button& arrow = game.button(ring, right ? "›" : "‹", {right ? at.width - 50 : 6, at.height / 2 - 22, 44, 44}, {});
    warm_glass::color_button(arrow, [] {
      BoxStyle style = BoxStyle::flat(WHITE.alpha(0.95), 22);
      style.shadow = rgb(0x4a2f78, 0.35), style.shadow_size = 9, style.shadow_offset = {0, 3};
      return style;
    }());
    arrow.z = 120;
  }
}

void draw_button(Game& game, Panel& parent, Rect at, const char* caption, bool loud) {
  Button& button = game.button(parent, exact(caption), at, {}, loud ? 32 : 27);
  if (loud) warm_glass::gold_button(button);
  button.icon = pictures::load(TICKET), button.icon_width = loud ? 46 : 38, button.icon_gap = 12, button.icon_shadow = icon_visual::SHADOW;
}

void gacha(Game& game) {
  Panel& body = game.open_modal("GACHA", 620, 1040);
  float x = 330;
  for (const auto& [icon, amount, width] : {std::tuple(CASH, "50", 126), std::tuple(COIN, "128,450", 166), std::tuple(TICKET, "24", 126)}) {
    Button& chip = game.button(body, Text(), {x, 18, width, 42}, {});
    icon_visual::shadow(game.picture(chip, icon, {9, 5, 32, 32}));
    bold(game, chip, exact(amount), {46, 0, float(width) - 58, 42}, 19, Game::INK, Across::RIGHT);
    x += float(width) + 10;
  }
  game.panel(body, {18, 76, 196, 526}, Game::GLASS_CLEAR);
  side_tabs(game, body, {28, 86, 176, 0}, {{"Card Draw", BASE + "lucky_draw.png"}, {"GEM"}, {"Combine", {}, WAITS}}, 0, {});
  host(game, body, {30, 330, 172, 268}, "saki");

  // The hall of the draws fills the page: here colour may be loud.
  Panel& hall = body.add<Panel>();
  hall.place({226, 76, 796, 526});
  painted_window(hall, {0, 0, 796, 526}, "assets/ui_bg/gacha_04.jpg", {0.62, 0.5}, {.radius = 20, .colour = 1.15f, .light = 1.02f});
  Drawing& beam = hall.add<Drawing>([](Canvas& canvas) {
    canvas.glow({0, 0}, 230, rgb(0xfff7d0, 0.85), rgb(0xfff2b8, 0));
    canvas.glow({0, 176}, 1, CLEAR, CLEAR);
  });
  beam.position = {142, 230};
  Label& title = on_art::words(game, hall, "Card Draw", {24, 14, 240, 44}, 32);
  title.set_font(ui_fonts::display());
  Drawing& shade = hall.add<Drawing>([](Canvas& canvas) { canvas.glow({0, 0}, 1, rgb(0x4a2f78, 0.5), rgb(0x4a2f78, 0)); });
  shade.position = {142, 404}, shade.scale = {118, 16};
  game.picture(hall, "assets/gacha/machine.png", {10, 62, 264, 350});
  Label& note = game.label(hall, "Duplicates are kept for card upgrades.", {18, 420, 250, 44}, 15, rgb(0x4b3a73)).aligned(Across::CENTRE);
  note.wrap = true;

  Panel& pool = sheet(hall, {284, 18, 494, 376}, 20);
  game.heading(pool, "POSSIBLE CARDS", {22, 12, 360, 34}, 24, rgb(0x4b3a73));
  Button& rates = game.button(pool, "?", {438, 10, 42, 38}, {});
  rates.tip = "View draw rates";
  pool.add<Drawing>([](Canvas& canvas) { canvas.glow({247, 196}, 210, rgb(0xd9c2ff, 0.75), rgb(0xe9dcff, 0)); });
  ring(game, pool, {10, 50, 474, 316});

  draw_button(game, hall, {284, 412, 178, 92}, "x1", false);
  draw_button(game, hall, {478, 412, 300, 92}, "x10", true);
}

}  // namespace

SNAP_SKETCH("art_shop") { gacha(lobby(page)); }
