// The world boss: the queen at the right, the server's race against her at the left, one gold button between.
#include "game/look/claim_glow.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Color NIGHT_GLASS = rgb(0x22123f, 0.74), RIM = rgb(0xb79cf5, 0.5), LILAC = on_art::SOFT, CREAM = on_art::LIGHT, SUN = on_art::GOLD;

Panel& slab(Node& parent, Rect at, float radius = 18) {
  BoxStyle style = BoxStyle::flat(NIGHT_GLASS, radius);
  style.border = RIM, style.border_width = {2, 1, 1, 1}, style.shadow = rgb(0x0c0424, 0.5), style.shadow_size = 10, style.shadow_offset = {0, 4};
  Panel& panel = parent.add<Panel>(style);
  panel.place(at);
  return panel;
}
Label& words(Game& game, Node& parent, Text text, Rect at, int size, Color ink = CREAM, Across across = Across::LEFT, bool strong = true) {
  Label& label = game.label(parent, std::move(text), at, size, ink).aligned(across);
  if (strong) label.set_font(ui_fonts::bold());
  return label;
}

void backdrop(Panel& body) {
  // What the page already holds (title, back, close) stands before the picture.
  for (const auto& child : body.children()) {
    Item* item = child->as_item();
    if (item) item->z = 1;
    if (Label* title = dynamic_cast<Label*>(item)) title->ink = CREAM, title->outline = rgb(0x1d0f40, 0.9), title->outline_width = 4;
  }
  BoxStyle page = body.style;
  page.fill = rgb(0x22123f), page.border = rgb(0xd6c3ff), page.border_width = 3, page.glass = false, page.sheen = 0;
  body.style = page;
  painted_window(body, {3, 3, 1074, 644}, "assets/ui/worldboss/gatequeen_banner.jpg", {0.70f, 0.0f}, {.radius = 19, .rim = 0, .zoom = 1.12f, .colour = 1.1f, .light = 1.08f});
  ColorArea& dusk = body.add<ColorArea>(rgb(0x170a35));
  dusk.place({3, 3, 1074, 644});
  dusk.material = Material::of("world_boss_dusk", "", R"(
    float from_left = uv.x < 0.36 ? mix(0.86, 0.70, uv.x / 0.36) : 0.70 * (1.0 - smoothstep(0.36, 0.64, uv.x));
    float foot = 0.78 * smoothstep(0.70, 1.0, uv.y);
    vec2 q = abs(uv - 0.5) * vec2(1074.0, 644.0) - vec2(537.0, 322.0) + 19.0;
    float d = length(max(q, 0.0)) - 19.0;
    return vec4(color.rgb, max(from_left, foot) * clamp(0.5 - d, 0.0, 1.0));)");
  // Her gate throws light, and sparks rise from the ground before her.
  body.add<Drawing>([](Canvas& canvas) {
    soft_spot(canvas, {842, 250}, {300, 300}, rgb(0x9a5cff, 0.26));
    for (int k = 0; k < 34; k++) {
      Vec2 at(640 + (197 * k) % 410, 70 + (131 * k) % 470);
      float r = 1.1f + 0.35f * (k % 4);
      soft_spot(canvas, at, Vec2(r, r) * 4, rgb(0xc9a4ff, 0.5));
      canvas.disc(at, r, rgb(0xf6eaff, 0.9));
    }
  }).blend = Blend::ADD;
}

void race(Game& game, Panel& body) {
  game.heading(body, "Violetta, Queen of the Dimension Gate", {28, 72, 590, 34}, 27, SUN);
  words(game, body, "Today's World Boss / whole-server damage race", {28, 106, 590, 20}, 15, LILAC, Across::LEFT, false);
  words(game, body, "SERVER DAMAGE", {28, 138, 300, 20}, 14, LILAC);
  Label& total = game.heading(body, exact("6.84b"), {28, 152, 300, 70}, 62, CREAM);
  total.outline = rgb(0x5a2fb0, 0.9), total.outline_width = 4;
  Panel& track = body.add<Panel>(BoxStyle::flat(rgb(0x0e0526, 0.8), 9));
  track.place({28, 228, 592, 18});
  track.name = "ServerDamageProgress";
  BoxStyle full = BoxStyle::flat(rgb(0xa46bff), 7);
  full.sheen = 0.55f, full.shadow = rgb(0xa46bff, 0.8), full.shadow_size = 9;
  Panel& done = track.add<Panel>(full);
  done.place({2, 2, 382, 14});
  words(game, body, fill(exact("%s"), exact("3.16b more to the 10b reward")), {330, 194, 290, 26}, 16, SUN, Across::RIGHT);
}

struct Step { const char *damage, *crystals; float share; std::pair<const char*, int> items[2]; enum { TAKEN, CLAIM, AHEAD } state; };
const Step STEPS[] = {{"100m", "50", 0, {{"ticket", 1}, {"iron", 20}}, Step::TAKEN}, {"500m", "100", 0, {{"ticket", 2}, {"iron", 40}}, Step::CLAIM}, {"1b", "200", 0, {{"ticket", 3}, {"pick_axe", 1}}, Step::CLAIM}, {"10b", "500", 0, {{"ticket", 10}, {"pick_axe", 3}}, Step::AHEAD}};
std::string icon(std::string_view item) { return item == "ticket" ? TICKET : item == "pick_axe" ? PICK_AXE : "assets/items/materials/" + std::string(item) + ".png"; }

void rewards(Game& game, Panel& body) {
  Panel& card = named("DamageRewards", slab(body, {20, 262, 608, 240}));
  words(game, card, both("Server damage rewards", "รางวัลดาเมจรวม"), {18, 10, 300, 26}, 18);
  words(game, card, exact("3 / 4 steps"), {390, 10, 200, 26}, 16, SUN, Across::RIGHT);
  const float left = 18, wide = 572, step = wide / 4.55f;
  const float filled = step * 3 + step * (6.84f - 1) / 9;
  card.add<Drawing>([=](Canvas& canvas) {
    for (int n = 0; n < 40; n++) {
      bool lit = (n + 0.5f) / 40 * wide <= filled;
      BoxStyle notch = BoxStyle::flat(lit ? SUN : rgb(0xffffff, 0.14), 3);
      if (lit) notch.sheen = 0.5f;
      canvas.box(notch, {left + wide * n / 40 + 1.5f, 64, wide / 40 - 3, 10});
    }
    soft_spot(canvas, {left + filled, 69}, {24, 18}, rgb(0xffd98a, 0.8));
  });
  pill(game, card, {left + filled - 34, 38, 68, 23}, exact("6.84b"), rgb(0xfff3d2), rgb(0x6b4300), 15);
  for (int i = 0; i < 4; i++) {
    const Step& one = STEPS[i];
    const float x = left + step * (i + 1);
    bool ahead = one.state == Step::AHEAD;
    card.add<Drawing>([=](Canvas& canvas) {
      if (one.state == Step::CLAIM) soft_spot(canvas, {x, 69}, {32, 32}, rgb(0xffc94a, 0.9));
      canvas.disc({x, 69}, 18, one.state == Step::CLAIM ? SUN : rgb(0x8f78cf));
      canvas.disc({x, 69}, 15, rgb(0x2a1650));
    });
    if (one.state == Step::TAKEN) tick(card, {x, 69}, 14);
    else game.picture(card, CRYSTAL, {x - 11, 58, 22, 22}).tint = WHITE.alpha(ahead ? 0.45 : 1);
    words(game, card, exact(one.damage), {x - 50, 90, 100, 22}, 17, ahead ? LILAC : SUN, Across::CENTRE);
    const double seen = ahead ? 0.62 : 1;
    game.picture(card, CRYSTAL, {x - 30, 113, 24, 24}).tint = WHITE.alpha(seen);
    words(game, card, exact(one.crystals), {x - 4, 113, 50, 24}, 16, rgb(0xe6d8ff, seen));
    for (float ix = x - 46; auto [item, amount] : one.items) {
      game.picture(card, icon(item), {ix + 10, 140, 26, 26}).tint = WHITE.alpha(seen);
      words(game, card, fill(exact("x%d"), amount), {ix, 164, 46, 18}, 13, rgb(0xfff6e2, seen), Across::CENTRE);
      ix += 46;
    }
  }
  card.add<Drawing>([](Canvas& canvas) { canvas.line({18, 188}, {590, 188}, 1, rgb(0xcfc0f2, 0.22)); });
  words(game, card, both("Ready to claim", "รอรับตอนนี้"), {18, 194, 110, 36}, 14, LILAC, Across::LEFT, false);
  game.picture(card, CRYSTAL, {118, 198, 28, 28});
  words(game, card, exact("300"), {150, 194, 60, 36}, 20, SUN);
  words(game, card, both("Next step", "ขั้นถัดไป"), {222, 194, 90, 36}, 14, LILAC, Across::LEFT, false);
  words(game, card, exact("10b"), {298, 194, 60, 36}, 18);
  Button& claim = named("ClaimDamageRewards", game.button(card, "Claim", {418, 193, 172, 40}, {}, 18));
  Panel& count = slip(claim, {156, -8, 24, 24}, ROSE, 12, WHITE, 2);
  words(game, count, exact("2"), {0, 0, 24, 24}, 14, WHITE, Across::CENTRE);
}

void attempts(Game& game, Panel& body) {
  Panel& strip = named("AttemptRewards", slab(body, {20, 514, 608, 118}));
  words(game, strip, "ATTEMPT REWARDS", {18, 8, 300, 24}, 16);
  words(game, strip, exact("Played today 2 / 3"), {390, 8, 200, 24}, 15, LILAC, Across::RIGHT, false);
  for (int i = 0; i < 3; i++) {
    bool done = i == 0, ready = i == 1;
    Button& tile = named("AttemptReward_" + std::to_string(i), game.button(strip, Text(), {14.f + 196 * i, 38, 188, 68}, {}));
    BoxStyle style = BoxStyle::flat(done ? rgb(0x3d8a57, 0.5) : ready ? rgb(0xffc94a, 0.36) : rgb(0xffffff, 0.08), 14);
    style.border = done ? rgb(0x8fe0a8, 0.6) : ready ? SUN : rgb(0xffffff, 0.16), style.border_width = ready ? 2 : 1;
    if (ready) style.shadow = rgb(0xffb52e, 0.6), style.shadow_size = 14;
    warm_glass::color_button(tile, style, 0.12, 0.05);
    if (done) tick(tile, {26, 34}, 13);
    else if (ready) words(game, tile, exact("2"), {10, 14, 32, 40}, 30, SUN, Across::CENTRE);
    else game.picture(tile, BASE + "lock_grey.png", {14, 22, 24, 24});
    words(game, tile, done ? english("Claimed") : ready ? english("Claim") : Text(fill("Challenge %d", i + 1)), {50, 6, 130, 24}, 17, done ? rgb(0xc4f2d0) : ready ? rgb(0xffe9a8) : LILAC);
    float x = 50;
    for (auto [picture, amount] : {std::pair(TICKET, 3), std::pair(PICK_AXE, 1)}) {
      game.picture(tile, picture, {x, 32, 28, 28}).tint = WHITE.alpha(ready ? 1 : 0.55);
      words(game, tile, fill(exact("x%d"), amount), {x + 31, 32, 34, 28}, 15, CREAM.alpha(ready ? 1 : 0.6));
      x += 66;
    }
  }
}

void world(Game& game) {
  Panel& body = game.open_modal("WORLD BOSS", 650, 1080, false);
  backdrop(body);
  game.button(body, "?", {910, 18, 44, 40}, {}).z = 1;
  race(game, body), rewards(game, body), attempts(game, body);
  Button& go = game.button(body, fill("Challenge / %d left today", 1), {664, 526, 388, 76}, {}, 27);
  warm_glass::gold_button(go);
  go.icon = pictures::load(BASE + "missions.png"), go.icon_width = 40, go.icon_gap = 12, go.icon_shadow = icon_visual::SHADOW;
  BoxStyle style = go.style(Look::NORMAL);
  style.shadow = rgb(0xffb52e, 0.75), style.shadow_size = 24, style.shadow_offset = {0, 2};
  go.set_style(Look::NORMAL, style);
  words(game, body, "Daily 18:00 - 23:59 UTC+7 / 60 seconds per attempt", {664, 608, 388, 22}, 14, rgb(0xe6dcff), Across::CENTRE, false);
}

}  // namespace

SNAP_SKETCH("art_world_boss") { world(lobby(page)); }
