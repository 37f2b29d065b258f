// A UR card is revealed, and ten cards lie side by side.
#include "base/package.h"
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

namespace {

const Vec2 HEART{640, 322};
const Rect CARD{508, 132, 264, 396};

// ---- behind the card ----

void night(Game& game, Item& layer) {
  PictureArea& sky = game.picture(layer, "assets/vfx/gacha/cutscene/orb/ur/f31.jpg", {-64, -58, 1408, 792}, true);  // the last frame stays: no cut
  sky.tint = Color(0.42, 0.3, 0.66);
  sunlight(layer, {0, 0, 1280, 720}, HEART, WHITE, {30, 900, 0.62f, 1});
  sunlight(layer, {0, 0, 1280, 720}, HEART, rgb(0xffe9fa, 0.4), {22, 520, 0.4f, 0, -0.2f});
  paint(layer, [](Canvas& canvas) {
    canvas.glow(HEART, 620, rgb(0x8a3ad8, 0.55), rgb(0x3a1a78, 0));
    canvas.glow(HEART, 330, rgb(0xffc6ee, 0.5), rgb(0xff6ac8, 0));
    for (int i = 0; i < 7; i++) canvas.ring(HEART, 318 + 5.5f * float(i), 5.5f, PRISM[size_t(i)].alpha(0.3));  // the shock has passed the card and turned into a rainbow
    canvas.ring(HEART, 362, 2, rgb(0xffffff, 0.4));
  }, Blend::ADD);
  paint(layer, [](Canvas& canvas) {
    soft_spot(canvas, {640, 560}, {330, 34}, rgb(0xffc0ee, 0.5));
    for (int i = 0; i < 3; i++) soft_spot(canvas, {640, 560}, {250 - 40 * i, 18 - 4 * i}, rgb(0xffffff, 0.16));
  }, Blend::ADD);
}

// ---- the card, and the hero who steps out of it ----

void card(Game& game, Item& layer, const std::string& hero) {
  constexpr float STEP = 1.22f, UP = 12;  // how much larger she is outside
  const Value layout = package::document("assets/cards/templates/soft_glass_v1/layout.json");
  const Vec2 scale = CARD.size() / Vec2(1024, 1536);
  const auto on_card = [&](const Value& box) {
    return Rect(CARD.place() + Vec2(box[0].real(), box[1].real()) * scale, Vec2(box[2].real(), box[3].real()) * scale);
  };
  const float foot = CARD.y + float(layout["foot"].real()) * scale.y;  // from here down the card's own foot covers the figure
  paint(layer, [](Canvas& canvas) {
    BoxStyle halo = BoxStyle::flat(CLEAR, 24);
    halo.filled = false;
    for (auto [size, ink] : {std::pair(120.0f, rgb(0xff5ac8, 0.55)), std::pair(46.0f, rgb(0xfff0fb, 0.8)), std::pair(16.0f, rgb(0x4a1878, 0.7))}) halo.shadow = ink, halo.shadow_size = size, canvas.box(halo, CARD.grown(-14));
  });
  game.picture(layer, "assets/cards/reveal/frame.webp", CARD, true).shadow = CLEAR;
  const Rect inside = on_card(layout["figures"][hero]);
  const Vec2 pivot{CARD.middle().x, foot};
  const Rect figure(pivot + (inside.place() - pivot) * STEP - Vec2(0, UP), inside.size() * STEP);
  // Within the card she ends where its foot begins; what hangs out at the sides (a cape, long hair) goes on beside it.
  for (const Rect& part : {Rect(0, 0, CARD.x, 720), Rect(CARD.x, 0, CARD.width, foot + 2), Rect(CARD.right(), 0, 1280 - CARD.right(), 720)}) {
    Control& window = layer.add<Control>();
    window.place(part), window.clips = true;
    PictureArea& shade = game.picture(window, "assets/heroes/" + hero + "/cheer.png", figure.moved(Vec2(7, 10) - part.place()), true);
    shade.tint = Color(0.16, 0.05, 0.3, 0.5), shade.shadow = CLEAR;
    game.picture(window, "assets/heroes/" + hero + "/cheer.png", figure.moved(-part.place()), true).shadow = CLEAR;
  }
  const Picture whole = pictures::load(card_file(hero, "ur"));
  const float share = (foot - CARD.y) / CARD.height;
  PictureArea& below = layer.add<PictureArea>(whole.part({0, whole.size().y * share, whole.size().x, whole.size().y * (1 - share)}), Canvas::STRETCH);
  below.place({CARD.x, foot, CARD.width, CARD.bottom() - foot});
  game.picture(layer, "assets/cards/reveal/badge.webp", on_card(layout["badge"]), true).shadow = CLEAR;
}

// ---- before it ----

void dust(Item& layer) {
  paint(layer, [](Canvas& canvas) {
    for (int i = 0; i < 64; i++) {
      const double a = maths::TURN * maths::sine_hash(i + 1), far = 190 + 460 * maths::sine_hash(i + 51);
      const Vec2 at = HEART + Vec2::at_angle(a, far) * Vec2(1.15, 0.78);
      const Color ink = PRISM[size_t(i) % 7].lighter(0.45);
      const float size = float(0.8 + 2.2 * maths::sine_hash(i + 23));
      canvas.glow(at, size * 4, ink.alpha(0.5), ink.alpha(0));
      canvas.disc(at, size, ink);
    }
    for (int i = 0; i < 22; i++) {
      const double a = maths::TURN * i / 22 + 0.2 * maths::sine_hash(i);
      star(canvas, HEART + Vec2::at_angle(a, 1) * Vec2(190 + 190 * maths::sine_hash(i + 3), 225 + 70 * maths::sine_hash(i + 13)), 7 + 17 * maths::sine_hash(i + 29), PRISM[size_t(i) % 7].lighter(0.72));
    }
    // Ribbons of paper fall between card and player; the nearest are large and out of focus.
    for (int i = 0; i < 48; i++) {
      const Vec2 at{40 + 1200 * maths::sine_hash(i + 301), 20 + 640 * maths::sine_hash(i + 401)};
      if (Rect(470, 60, 340, 640).has(at)) continue;
      canvas.push(Transform::of(at, 6.3 * maths::sine_hash(i + 40), {1, 0.4 + 0.6 * maths::sine_hash(i + 61)}));
      canvas.box(BoxStyle::flat(PRISM[size_t(i) % 7], 2), {-6, -3.5, 12, 7});
      canvas.pop();
    }
    for (int i = 0; i < 7; i++) {
      const Vec2 at{i % 2 ? 1080 + 190 * maths::sine_hash(i + 5) : 10 + 190 * maths::sine_hash(i + 5), 60 + 600 * maths::sine_hash(i + 15)};
      canvas.glow(at, float(34 + 34 * maths::sine_hash(i + 3)), PRISM[size_t(i * 3) % 7].alpha(0.3), PRISM[size_t(i * 3) % 7].alpha(0));
    }
  });
}

}  // namespace

SNAP_SKETCH("reveal") {
  Game& game = lobby(page);
  Control& layer = named("GachaCelebration", game.add<Control>());
  layer.place({0, 0, 1280, 720}), layer.z = 400, layer.pointer = Pointer::STOP;
  night(game, layer);
  card(game, layer, "saki");
  dust(layer);
  // "UR Saki", the two words side by side in the middle.
  Label& tier = shout(layer, exact("UR"), {640, 588}, 58, {rgb(0x2d1048), {rgb(0xffe45a), rgb(0xff6fc0), rgb(0x9a6bff)}, 8});
  Label& name = shout(layer, exact("Saki"), {640, 588}, 58, {rgb(0x2d1048), {WHITE, rgb(0xffeefb), rgb(0xf3c8ff)}, 8});
  constexpr float BETWEEN = 26;
  tier.position.x -= (name.size.x + BETWEEN) / 2;
  name.position.x += (tier.size.x + BETWEEN) / 2;
  Button& next = named("CelebrationContinue", game.button(layer, "Continue", {530, 636, 220, 56}, {}, 24));
  warm_glass::gold_button(next);
}

// ---- ten at once ----

SNAP_SKETCH("ten") {
  Game& game = lobby(page);
  Panel& body = game.open_modal("CARDS RECEIVED", 644, 1040);
  Button& tickets = game.button(body, Text(), {776, 18, 126, 42}, {});
  icon_visual::shadow(game.picture(tickets, TICKET, {9, 5, 32, 32}));
  bold(game, tickets, exact("14"), {46, 0, 68, 42}, 19, Game::INK, Across::RIGHT);
  Panel& table = body.add<Panel>();
  table.place({18, 74, 1004, 482});
  painted_window(table, {0, 0, 1004, 482}, "assets/ui_bg/gacha_04.jpg", {0.5, 0.1}, {.radius = 20, .colour = 1.2f}).tint = rgb(0x8f78c8);
  table.clips = true, table.clip_radius = 20;
  struct Got { const char *hero, *tier, *caption; };
  static const Got all[] = {{"john", "common", "x4"}, {"emily", "rare", "x2"}, {"saki", "ur", "Pending"}, {"marry", "common", "x7"}, {"lucas", "uncommon", "x3"},
                     {"steve", "uncommon", "x5"}, {"rose", "ssr", "Pending"}, {"noah", "common", "x2"}, {"kenny", "sr", "Pending"}, {"joy", "rare", "x1"}};
  sunlight(table, {0, 0, 1004, 482}, {488, 135}, rgb(0xffc6ee, 0.8), {22, 460, 0.5f, 0.5f});
  sunlight(table, {0, 0, 1004, 482}, {296, 346}, rgb(0xffc860, 0.6), {16, 240, 0.5f});
  paint(table, [](Canvas& canvas) {
    canvas.glow({488, 150}, 330, rgb(0xff9ae0, 0.34), rgb(0xff9ae0, 0));
    for (int i = 0; i < 10; i++) {
      const Rect at{44 + 192 * (i % 5), 45 + 211 * (i / 5), 120, 180};
      soft_spot(canvas, {at.middle().x, at.bottom() + 2}, {66, 8}, rgb(0x1a0b38, 0.55));
      card_light(canvas, at, all[i].tier);
    }
  });
  for (int i = 0; i < 10; i++) {
    const Rect at{62 + 192 * (i % 5), 119 + 211 * (i / 5), 120, 180};
    PictureArea& card = game.picture(body, card_file(all[i].hero, all[i].tier), at);
    const bool pending = all[i].caption[0] == 'P';
    pill(game, body, {at.x + (pending ? 18 : 34), at.bottom() + 3, pending ? 84 : 52, 22}, pending ? Text("Pending") : exact(all[i].caption), pending ? rgb(0xffe08a) : rgb(0x2d1d4e, 0.75), pending ? rgb(0x5a3b08) : WHITE, 14, CLEAR);
    if (std::string_view(all[i].tier) == "common") card.tint = Color(0.9, 0.88, 0.94);
  }
  Button& skip = game.button(body, "Skip", {18, 572, 150, 54}, {}, 19);
  skip.disabled = true;
  game.button(body, "Back", {492, 572, 150, 54}, {}, 20);
  Button& one = game.button(body, exact("x1"), {652, 572, 140, 54}, {}, 24);
  Button& ten = game.button(body, exact("x10"), {802, 572, 220, 54}, {}, 28);
  warm_glass::gold_button(ten);
  for (Button* roll : {&one, &ten}) roll->icon = pictures::load(TICKET), roll->icon_width = 38, roll->icon_gap = 10, roll->icon_shadow = icon_visual::SHADOW;
}
