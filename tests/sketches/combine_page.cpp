// The Combine page: four of a kind go into the altar, one of the next tier may come out.
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

namespace {

const std::string ALTAR = "assets/ui/altar/light/";
const Vec2 GATE{287, 168};  // the middle of the altar's ring, on the left panel

void altar(Game& game, Panel& left) {
  Panel& room = left.add<Panel>();
  room.place({0, 0, 574, 396}), room.clips = true, room.clip_radius = 18;
  painted_window(room, {0, 0, 574, 396}, "assets/ui_bg/portrait_08.jpg", {0.5, 0.3}, {.radius = 18, .rim = 0, .zoom = 1.15f, .colour = 1.2f, .light = 0.86f});
  paint(room, [](Canvas& canvas) {
    canvas.gradient({0, 0, 574, 230}, rgb(0x33206a, 0.72), rgb(0x33206a, 0.72), rgb(0x8a3f8a, 0), rgb(0x8a3f8a, 0));
    for (int i = 0; i < 40; i++) canvas.disc({574 * maths::sine_hash(i + 2), 190 * maths::sine_hash(i + 66)}, float(0.7 + 1.2 * maths::sine_hash(i + 9)), rgb(0xfff3e0, 0.8));
    canvas.glow(GATE, 300, rgb(0xffc27a, 0.75), rgb(0xff7ab0, 0));
    soft_spot(canvas, {GATE.x, 348}, {270, 26}, rgb(0x2b1238, 0.7));
  });
  sunlight(room, {0, 0, 574, 396}, GATE, rgb(0xffd9a0, 0.6), {20, 420, 0.5f});
  PictureArea& vortex = game.picture(room, ALTAR + "vortex.png", {GATE.x - 118, GATE.y - 136, 236, 272}, true);
  vortex.material = Material::of("altar_hole", "float turn = 0.0", R"(
    vec2 q = (uv - 0.5) * 2.0;
    float r = length(q), a = turn + 1.6 * (1.0 - r);
    vec2 s = vec2(q.x * cos(a) - q.y * sin(a), q.x * sin(a) + q.y * cos(a)) * 0.5 + 0.5;
    return vec4(picture(s).rgb * 1.08, 1.0 - smoothstep(0.9, 0.99, r));)").set("turn", 0.6);
  paint(room, [](Canvas& canvas) { canvas.glow(GATE, 116, rgb(0xffffff, 0.95), rgb(0xffe9a8, 0)); });
  game.picture(room, ALTAR + "arch.png", {GATE.x - 218, GATE.y - 176, 436, 382}, true);
  paint(room, [](Canvas& canvas) {
    for (auto [at, size] : {std::pair(Vec2(150, 70), 14), std::pair(Vec2(420, 60), 17), std::pair(Vec2(170, 272), 10), std::pair(Vec2(410, 268), 12)}) star(canvas, at, size, rgb(0xfffbe0));
  });
}

struct Stack { const char* hero; int count; };
constexpr Stack STACKS[] = {{"emily", 3}, {"kenny", 2}, {"lucas", 2}, {"marry", 1}};

void slots(Game& game, Panel& left) {
  static constexpr Vec2 PLACES[] = {{14, 26}, {14, 184}, {452, 26}, {452, 184}};
  paint(left, [](Canvas& canvas) {  // what lies in the slots is drawn into the ring already
    for (const Vec2& place : PLACES) {
      const Vec2 from = place + Vec2(54, 70), to = GATE;
      const double bend = place.y < 100 ? -34 : 34;
      for (int strand = 0; strand < 3; strand++) {
        std::vector<Vec2> way;
        std::vector<Color> inks;
        for (int i = 0; i <= 30; i++) {
          const double t = i / 30.0;
          way.push_back(from.mix(to, t) + Vec2(0, (bend + 9 * (strand - 1)) * std::sin(maths::PI * t)));
          inks.push_back((strand == 1 ? rgb(0xffffff) : rgb(0xd9a8ff)).alpha((strand == 1 ? 0.95 : 0.6) * std::sin(maths::PI * (0.12 + 0.86 * t))));
        }
        canvas.lines(way, strand == 1 ? 3.5f : 7, inks);
      }
      for (int i = 0; i < 9; i++) {
        const double t = 0.25 + 0.7 * maths::sine_hash(i + place.x + place.y);
        star(canvas, from.mix(to, t) + Vec2(14 * (maths::sine_hash(i + 3) - 0.5), bend * std::sin(maths::PI * t) + 20 * (maths::sine_hash(i + 8) - 0.5)), 3 + 5 * maths::sine_hash(i + 5), rgb(0xf6e6ff));
      }
    }
  });
  // What may come out: its frame is known, who stands in it is not.
  PictureArea& next = game.picture(left, "assets/cards/gems/soft_glass_v1/ssr_master.png", {GATE.x - 50, GATE.y - 75, 100, 150});
  next.tint = WHITE.alpha(0.96);
  shout(left, exact("?"), GATE + Vec2(0, -3), 64, {rgb(0x8a4a10), {WHITE, rgb(0xfff3c0), rgb(0xffd76a)}, 6});
  for (int i = 0; i < 4; i++) {
    Button& slot = named("FusionSlot" + std::to_string(i), game.button(left, Text(), {PLACES[i], {108, 140}}, {}));
    BoxStyle style = BoxStyle::flat(rgb(0xfff6e8, 0.94), 18);
    style.border = rgb(0xf3c98a), style.border_width = 3, style.shadow = rgb(0xb77cff, 0.8), style.shadow_size = 18;
    warm_glass::color_button(slot, style);
    for (int copy = std::min(STACKS[i].count, 3) - 1; copy >= 0; copy--) {
      PictureArea& card = game.picture(slot, card_file(STACKS[i].hero, "sr"), {12 + 4 * copy, 8 - 3 * copy, 80, 120});
      card.shadow = rgb(0x2b1238, 0.35);
      if (copy) card.tint = Color(0.86, 0.82, 0.92);
    }
    Label& count = named("SlotCount", game.label(slot, fill(exact("×%d"), STACKS[i].count), {0, 108, 102, 28}, 24).aligned(Across::RIGHT));
    ui_fonts::item_count(count);
  }
}

void foot(Game& game, Panel& left) {
  Panel& ground = sheet(left, {0, 408, 574, 178}, 18);
  Label& guarantee = named("FusionGuarantee", bold(game, ground, fill(exact("%s  %d / %d"), Text("GUARANTEE").shown(), 26, 30), {18, 10, 300, 26}, 18, lit(BROWN)));
  guarantee.text_size = 18;
  game.button(ground, "Claim All", {436, 12, 122, 48}, {}, 17).disabled = true;
  well(ground, {18, 40, 404, 18}, 9, 0.12);
  Panel& bar = slip(ground, {18, 40, 404 * 26 / 30.0, 18}, rgb(0xffb52e), 9, rgb(0xfff0b8), 1.5f);
  BoxStyle full = bar.style;
  full.sheen = 0.6f, full.shadow = rgb(0xffa01e, 0.6), full.shadow_size = 8;
  bar.style = full;
  for (int i = 1; i < 6; i++) slip(ground, {18 + 404 * i / 6.0, 43, 1.5, 12}, rgb(0x7a4f0a, 0.2), 0);

  Button& clear = game.button(ground, "Clear", {18, 78, 112, 82}, {}, 17);
  clear.icon_side = Button::ABOVE, clear.icon_width = 30;
  Button& fuse = named("FusionStart", game.button(ground, fill("Fuse ×%d", 2), {142, 78, 346, 82}, {}, 36));
  warm_glass::gold_button(fuse);
  fuse.icon = pictures::load(BASE + "fusion.png"), fuse.icon_width = 52, fuse.icon_gap = 14, fuse.icon_shadow = icon_visual::SHADOW;
  game.button(ground, "?", {500, 78, 58, 82}, {}).tip = "How fusion works";
}

void tiers(Game& game, Panel& right) {
  const char* const ids[] = {"common", "uncommon", "rare", "sr", "ssr"};
  const char* const letters[] = {"C", "U", "R", "SR", "SSR"};
  for (int i = 0; i < 5; i++) {
    const Color tone = rarity_ui::color(ids[i]);
    const bool on = i == 3;
    Button& tab = game.button(right, exact(letters[i]), {10 + 107 * i, 10, 102, 44}, {}, 20);
    BoxStyle style = on ? BoxStyle::flat(tone, 14) : paper::slip(tone.lighter(0.84), 14, tone.lighter(0.35), 1.5f);
    if (on) style.border = WHITE, style.border_width = 3;
    if (on) style.shadow = tone.alpha(0.6), style.shadow_size = 12, style.sheen = 0.35f;
    warm_glass::color_button(tab, style);
    for (Look look : ALL_LOOKS) tab.set_ink(look, on ? WHITE : inked(tone.darker(0.18)));
    if (i == 1 || i == 3) notification_dot(tab, [] { return true; });
  }
}

struct Offer { const char* hero; int left, picked; };
constexpr Offer CARDS[] = {{"emily", 1, 3}, {"kenny", 0, 2}, {"lucas", 2, 2}, {"marry", 3, 1}, {"noah", 4, 0}, {"joy", 2, 0}, {"steve", 5, 0}, {"john", 1, 0}, {"charlotte", 2, 0}, {"rose", 1, 0}, {"max", 3, 0}, {"evelyn", 2, 0}};

void materials_list(Game& game, Panel& right) {
  Control& list = named("FusionMaterialsScroll", right.add<Control>());
  list.place({4, 62, 546, 416}), list.clips = true, list.clip_radius = 8;
  for (int i = 0; i < 12; i++) {
    const Offer& one = CARDS[i];
    Button& tile = game.button(list, Text(), {16 + 132 * (i % 4), 8 + 179 * (i / 4), 116, 168}, {});
    BoxStyle style = paper::slip(one.picked ? rgb(0xdcf3d0) : WHITE.alpha(0.6), 14, one.picked ? rgb(0x62b277) : WHITE, one.picked ? 3 : 1.5f);
    if (one.picked) style.shadow = rgb(0x62b277, 0.5), style.shadow_size = 9;
    warm_glass::color_button(tile, style);
    PictureArea& card = game.picture(tile, card_file(one.hero, "sr"), {6, 6, 104, 156});
    if (one.left == 0) card.tint = WHITE.alpha(0.42);
    Label& count = named("CardQuantity", game.label(tile, exact(std::to_string(one.left)), {0, 136, 106, 28}, 24).aligned(Across::RIGHT));
    ui_fonts::item_count(count);
    if (!one.picked) continue;
    pill(game, tile, {-5, -5, 30, 26}, exact(std::to_string(one.picked)), LEAF, WHITE, 17, WHITE);
  }
  paint(list, [](Canvas& canvas) {
    canvas.box(BoxStyle::flat(rgb(0x6b5431, 0.14), 4), {536, 10, 7, 396});
    canvas.box(BoxStyle::flat(rgb(0xd9a441), 4), {536, 10, 7, 230});
  });
}

void picking(Game& game, Panel& right) {
  slip(right, {10, 490, 534, 2}, rgb(0x6b4c17, 0.08), 1);
  float x = 10;
  for (auto [caption, width] : {std::pair(Text("−"), 52), std::pair(exact("8 / 40"), 96), std::pair(Text("+"), 52), std::pair(Text("Max"), 74)}) {
    if (caption.words() == "8 / 40") {
      well(right, {x, 502, width, 72}, 14, 0.07);
      bold(game, right, exact("8"), {x, 506, width, 40}, 30, lit(GREEN), Across::CENTRE);
      game.label(right, exact("/ 40"), {x, 544, width, 22}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
    } else game.button(right, caption, {x, 502, width, 72}, {}, 20);
    x += float(width) + 7;
  }
  Button& pick = game.button(right, fill("Auto Pick (up to %d)", 40), {x, 502, 544 - x, 72}, {}, 18);
  pick.icon = pictures::load("assets/ui/glass_ink_v085/actions/auto_pick.png"), pick.icon_width = 34, pick.icon_gap = 8, pick.icon_shadow = icon_visual::SHADOW;
}

}  // namespace

static void combine(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = lobby(page, theme);
  Panel& body = game.open_modal("COMBINE", 672, 1180);
  Button& rewards = game.button(body, fill("Rewards (%d)", 3), {252, 18, 158, 42}, {}, 17);
  rewards.icon = pictures::load("assets/ui/glass_ink_v085/actions/gift.png"), rewards.icon_width = 26;
  notification_dot(rewards, [] { return true; });
  float x = 612;  // each as wide as its caption, so that all are written in one size
  for (auto [mode, width] : {std::pair("Cards", 92), std::pair("Loadout", 114), std::pair("Gloves", 102), std::pair("Monsters", 122)}) {
    Button& tab = game.folder_tab(body, english(mode), {x, 26, width, 44}, {}, x == 612);
    tab.text_size = 16, tab.icon_width = 22;
    x += float(width) + 4;
  }
  Panel& left = body.add<Panel>();
  left.place({16, 70, 574, 586});
  altar(game, left), slots(game, left), foot(game, left);
  Panel& right = sheet(body, {604, 70, 560, 586}, 18);
  tiers(game, right), materials_list(game, right), picking(game, right);
}

SNAP_SKETCH("combine") { combine(page); }
SNAP_SKETCH("combine_dark") { combine(page, "honey_dark"); }
