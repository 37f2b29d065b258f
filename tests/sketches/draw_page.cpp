// The draw page with the ring of heroes it can give.
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

namespace {

const char* const POOL[] = {"joy", "steve", "max", "charlotte", "marry", "emily", "john", "lucas", "kenny", "rose", "evelyn", "saki", "jane", "lin", "noah"};

// Cards farther back are out of focus.
Material depth(double blur, Vec2 size) {
  return Material::of("pool_depth", "float blur = 0.0; vec2 rect_size = vec2(180.0, 255.0)", R"(
    if (blur <= 0.0005) return color;
    vec2 r = vec2(blur, blur * rect_size.x / rect_size.y);
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 36; i++) {  // a spiral: rings of twelve leave a pattern
      float a = 2.39996 * float(i), far = sqrt((float(i) + 0.5) / 36.0);
      sum += picture(uv + vec2(cos(a), sin(a)) * r * far);
    }
    return sum / 36.0;)").set("blur", blur).set("rect_size", size);
}

void ring(Game& game, Panel& parent, Rect at) {
  Control& ring = named("GachaPoolCarousel", parent.add<Control>());
  ring.place(at), ring.clips = true, ring.clip_radius = 18;
  const Vec2 front = at.size() / 2;
  paint(ring, [=](Canvas& canvas) {  // whoever stands in front stands in light
    canvas.glow(front, 250, rgb(0xfff0fb, 1), rgb(0xffe3f6, 0));
    soft_spot(canvas, {front.x, front.y + 140}, {200, 20}, rgb(0x5a3a9a, 0.5));
  });
  sunlight(ring, {Vec2(), at.size()}, front, rgb(0xffffff, 0.9), {22, 330, 0.55f}, Blend::NORMAL);
  constexpr int COUNT = 15;
  for (int i = 0; i < COUNT; i++) {
    const double d = i < 8 ? i : i - COUNT, angle = maths::TURN * d / COUNT, far = (std::cos(angle) + 1) / 2, scale = 0.3 + 0.7 * far * far * far;
    PictureArea& card = game.picture(ring, card_file(POOL[i], "ur"), {0, 0, 180, 255});
    card.pivot = {90, 127.5}, card.scale = Vec2(scale, scale);
    card.position = Vec2(front.x + 0.42 * at.width * std::sin(angle), front.y) - card.pivot;
    card.z = int(std::lround(far * 100));
    const double blur = 6 * maths::clamp(std::abs(d) - 1, 0.0, 1.0) / std::max(1.0, 180 * scale);
    if (blur > 0) card.material = depth(blur, {180, 255});
    card.tint = Color(1, 1, 1).mix(rgb(0xcfc2ff), 0.8 * (1 - far)).alpha(0.62 + 0.38 * far);
  }
  Drawing& light = paint(ring, [=](Canvas& canvas) { card_light(canvas, Rect(front - Vec2(86, 127), {172, 254}), "ur", 0.7); });
  light.z = 99;
  for (bool right : {false, true}) {
    Button& arrow = game.button(ring, right ? "›" : "‹", {right ? at.width - 52 : 8, at.height / 2 - 22, 44, 44}, {});
    BoxStyle style = BoxStyle::flat(WHITE.alpha(0.95), 22);
    style.shadow = rgb(0x4a2f78, 0.35), style.shadow_size = 9, style.shadow_offset = {0, 3};
    warm_glass::color_button(arrow, style);
    arrow.z = 120;
  }
}

void machine(Game& game, Panel& hall) {
  const Vec2 globe{128, 190};
  sunlight(hall, {0, 0, 480, 526}, globe, rgb(0xfffbe0, 0.85), {18, 330, 0.5f}, Blend::NORMAL);
  paint(hall, [=](Canvas& canvas) {
    canvas.glow(globe, 240, rgb(0xfff7d0, 0.95), rgb(0xfff2b8, 0));
    soft_spot(canvas, {128, 414}, {128, 20}, rgb(0x4a2f78, 0.6));
  });
  game.picture(hall, "assets/gacha/machine.png", {-14, 52, 284, 376});
  paint(hall, [=](Canvas& canvas) {
    canvas.glow({128, 364}, 62, rgb(0xfff0b0, 0.75), rgb(0xffd070, 0));  // something lies in the tray already
    for (int i = 0; i < 2; i++) star(canvas, Vec2(128, 352) + Vec2::at_angle(0.9 * i + 0.3, 34 + 26 * maths::sine_hash(i + 2)) * Vec2(1.3, 0.7), 5 + 6 * maths::sine_hash(i + 8), rgb(0xfffbe6));
    for (int i = 0; i < 6; i++) star(canvas, globe + Vec2::at_angle(1.05 * i, 104 + 18 * maths::sine_hash(i + 5)), 6 + 7 * maths::sine_hash(i + 14), rgb(0xffffff));
  });
}

}  // namespace

static void draw(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = lobby(page, theme);
  Panel& body = game.open_modal("GACHA", 620, 1040);
  float x = 330;
  for (const auto& [icon, amount, width] : {std::tuple(CASH, "50", 126), std::tuple(COIN, "128,450", 166), std::tuple(TICKET, "24", 126)}) {
    Button& chip = game.button(body, Text(), {x, 18, width, 42}, {});
    icon_visual::shadow(game.picture(chip, icon, {9, 5, 32, 32}));
    bold(game, chip, exact(amount), {46, 0, float(width) - 58, 42}, 19, Game::INK, Across::RIGHT);
    x += float(width) + 10;
  }
  game.panel(body, {18, 76, 176, 526}, Game::GLASS_CLEAR);
  side_tabs(game, body, {27, 86, 158, 0}, {{"Card Draw", BASE + "lucky_draw.png"}, {"GEM"}, {"Combine", {}, WAITS}}, 0, {});
  host(game, body, {14, 316, 184, 282}, "saki");

  Panel& hall = body.add<Panel>();
  hall.place({204, 76, 818, 526});
  painted_window(hall, {0, 0, 818, 526}, "assets/ui_bg/gacha_04.jpg", {0.62, 0.5}, {.radius = 20, .colour = 1.2f, .light = 1.02f});
  machine(game, hall);
  Label& title = on_art::words(game, hall, "Card Draw", {22, 10, 240, 44}, 32);
  title.set_font(ui_fonts::display());
  Label& note = game.label(hall, "Duplicates are kept for card upgrades.", {14, 452, 236, 48}, 15, rgb(0x4b3a73)).aligned(Across::CENTRE);
  note.wrap = true;

  ByDay light;  // the hall is bright in every theme
  Panel& pool = slip(hall, {262, 16, 540, 382}, WHITE.alpha(0.72), 22, WHITE, 2);
  ring(game, pool, {3, 46, 534, 333});
  game.heading(pool, "POSSIBLE CARDS", {20, 10, 360, 34}, 24, rgb(0x4b3a73));
  game.button(pool, "?", {486, 9, 42, 38}, {}).tip = "View draw rates";

  Button& one = game.button(hall, exact("x1"), {262, 412, 180, 96}, {}, 30);
  one.icon = pictures::load(TICKET), one.icon_width = 42, one.icon_gap = 12, one.icon_shadow = icon_visual::SHADOW;
  paint(hall, [](Canvas& canvas) {
    BoxStyle halo = BoxStyle::flat(CLEAR, 20);
    halo.filled = false, halo.shadow = rgb(0xffb52e, 0.9), halo.shadow_size = 30;
    canvas.box(halo, {456, 412, 346, 96});
  });
  Button& ten = game.button(hall, exact("x10"), {456, 412, 346, 96}, {}, 40);
  warm_glass::gold_button(ten);
  ten.icon = pictures::load(TICKET), ten.icon_width = 62, ten.icon_gap = 16, ten.icon_shadow = icon_visual::SHADOW;
  paint(hall, [](Canvas& canvas) {
    for (auto [at, size] : {std::pair(Vec2(472, 424), 12), std::pair(Vec2(786, 420), 15), std::pair(Vec2(770, 500), 9), std::pair(Vec2(500, 506), 7)}) star(canvas, at, size, WHITE);
  });
}

SNAP_SKETCH("draw") { draw(page); }
SNAP_SKETCH("draw_dark") { draw(page, "honey_dark"); }
