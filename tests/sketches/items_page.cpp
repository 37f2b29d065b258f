// The items page with a piece of the bag held against what is worn.
#include "game/rules/gear_sets.h"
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

// ---- what is worn: around the hero who wears it ----

void slot(Game& game, Panel& column, const Value& piece, Rect at) {
  Button& tile = game.button(column, Text(), at, {});
  const Color tone = color_of(piece);
  BoxStyle style = paper::slip(rgb(0xfffdf8, 0.9), 16, WHITE, 1.5f);
  style.shadow = rgb(0x6b4c17, 0.24), style.shadow_size = 7, style.shadow_offset = {0, 3};
  warm_glass::color_button(tile, style);
  game.label(tile, english(name_of(piece)), {0, 4, at.width, 16}, 13, Game::INK_MUTED).aligned(Across::CENTRE);
  Panel& plate = slip(tile, {at.width / 2 - 39, 23, 78, 78}, tone.lighter(0.82), 14, tone, 3);
  BoxStyle frame = plate.style;
  if (rarity_ui::is_ur(tone)) rarity_ui::watch_style(frame);
  frame.sheen = 0.6f;
  plate.style = frame;
  gear_picture(game, plate, piece, {9, 7, 60, 60});
  pill(game, tile, {at.width / 2 + 14, 88, 36, 20}, fill(exact("+%d"), piece["level"].whole()), rarity_ui::is_ur(tone) ? rgb(0xc756a0) : tone, WHITE, 14);
  const std::string set = gear_sets::config()[piece["set_id"].text()]["name"].text();
  Label& name = bold(game, tile, english(set), {4, 108, at.width - 8, 19}, 13, lit(tone), Across::CENTRE);
  if (rarity_ui::is_ur(tone)) rarity_ui::watch_label(name);
}

void equipped(Game& game, Panel& body) {
  Panel& column = body.add<Panel>();
  column.place({16, 70, 348, 586});
  painted_window(column, {0, 0, 348, 586}, warm_glass::DARK ? "assets/ui_bg/portrait_07.jpg" : "assets/ui_bg/portrait_05.jpg", {0.1, 0.5}, {.radius = 18, .zoom = 1.06f, .colour = 1.12f, .light = 1.06f});
  paint(column, [](Canvas& canvas) {
    canvas.glow({174, 230}, 190, rgb(0xfff7d2, warm_glass::DARK ? 0.45 : 0.95), rgb(0xfff3c0, 0));
    soft_spot(canvas, {174, 418}, {92, 15}, rgb(0x1f4a34, 0.6));
  });
  game.heading(column, "EQUIPPED", {16, 8, 200, 30}, 20, warm_glass::DARK ? Game::INK : rgb(0x1f4a66));
  game.picture(column, "assets/heroes/jane/full.png", {174 - 168, 22, 336, 417});
  const Value worn[] = {piece("gloves", "ur", 12, "night_hunter"), piece("glasses", "ssr", 8, "red_comet"), piece("shirt", "ssr", 8, "night_hunter"),
                        piece("vest", "ssr", 6, "red_comet"), piece("hat", "ssr", 5, "storm_caller"), piece("boots", "ssr", 11, "red_comet")};
  for (int i = 0; i < 6; i++) slot(game, column, worn[i], {i % 2 ? 234 : 10, 44 + 138 * (i / 2), 104, 130});
  Panel& presets = slip(column, {10, 462, 328, 44}, WHITE.alpha(0.82), 16, WHITE, 1);
  for (int i = 0; i < 3; i++) {
    Button& preset = game.button(presets, fill("Preset %d", i + 1), {4 + 107.f * float(i), 4, 106, 36}, {}, 16);
    preset.icon = Picture();
    if (i == 0) warm_glass::select_button(preset, 12);
    else warm_glass::color_button(preset, BoxStyle::flat(WHITE.alpha(0), 12));
  }
  Button& upgrade = game.button(column, "Upgrade equipment", {10, 516, 328, 58}, {}, 21);
  warm_glass::gold_button(upgrade);
  upgrade.icon_width = 32, upgrade.icon_gap = 10;
}

// ---- what it adds up to; with a piece under the pointer, what would change ----

struct Stat { const char *name, *value, *icon, *change; };

void stats(Game& game, Panel& body, bool compares) {
  Panel& column = sheet(body, {374, 70, 254, 586}, 18);
  game.heading(column, "STATS", {16, 8, 160, 30}, 20);
  const Stat main[] = {{"HP", "+1,240 / +12.5%", "max_hp", ""}, {"ATK", "+386 / +18.4%", "atk", "+"}, {"STR", "+63", "str", ""}, {"DEX", "+154 / +9%", "dex", "+"}, {"INT", "+37", "int", "-"}};
  float y = 42;
  for (const Stat& one : main) {
    const char change = compares ? *one.change : 0;  // at rest all is quiet: colour says what would change
    Color ink = change == '+' ? lit(GAIN) : change == '-' ? lit(LOSS) : Game::INK;
    if (change) slip(column, {8, y + 1, 238, 36}, change == '+' ? rgb(0xe1f3e8) : rgb(0xfbe4e4), 11);
    icon_visual::shadow(game.picture(column, std::string("assets/ui/guild_v1014/skill_") + one.icon + ".png", {14, y + 5, 28, 28}));
    bold(game, column, exact(one.name), {48, y, 60, 38}, 17);
    bold(game, column, exact(one.value), {92, y, 146, 38}, 16, ink, Across::RIGHT);
    y += 40;
  }
  y += 4;
  const Stat rest[] = {{"DEF", "+86", "", ""}, {"Attack Speed", "+14%", "", ""}, {"Reload (s)", "+12%", "", ""}, {"Headshot", "+10.5%", "", "+"}, {"HS Damage", "+50%", "", "+"}, {"Critical", "+16.3%", "", "-"}, {"Crit Damage", "+25%", "", ""}, {"Boss Damage", "+6%", "", ""}, {"Silver Income", "+9%", "", ""}};
  for (const Stat& one : rest) {
    const char change = compares ? *one.change : 0;  // at rest all is quiet: colour says what would change
    Color ink = change == '+' ? lit(GAIN) : change == '-' ? lit(LOSS) : Game::INK;
    if (change) slip(column, {8, y, 238, 27}, change == '+' ? rgb(0xe1f3e8) : rgb(0xfbe4e4), 9);
    else slip(column, {16, y + 28, 222, 1}, rgb(0x6b4c17, 0.09), 0);
    game.label(column, english(one.name), {18, y, 130, 27}, 15, Game::INK_MUTED).aligned(Across::LEFT);
    bold(game, column, exact(one.value), {120, y, 118, 27}, 15, ink, Across::RIGHT);
    y += 30;
  }
  Panel& chip = glowing(column, {10, 524, 234, 54}, 14, 7);
  game.label(chip, exact("CP"), {14, 0, 40, 54}, 15, lit(BROWN)).aligned(Across::LEFT);
  bold(game, chip, exact("48,215"), {42, 0, 100, 54}, 25, lit(rgb(0x4a3b22)));
  if (compares) bold(game, chip, exact("+1,235"), {140, 0, 82, 54}, 18, lit(GAIN), Across::RIGHT);
}

// ---- the cards that follow the pointer ----

struct Line { const char *name, *value; int stars; const char* change; };

float head(Game& game, Node& card, Text words, float y, float width) {
  slip(card, {0, y, width, 22}, rgb(0xf3ead6), 7);
  slip(card, {0, y, 4, 22}, rgb(0xd99a1c), 2);
  bold(game, card, std::move(words), {11, y, width - 20, 22}, 14, rgb(0x4a3b22));
  return y + 25;
}
float lines(Game& game, Node& card, std::span<const Line> all, float y, float width, bool comparing) {
  for (const Line& one : all) {
    game.label(card, english(one.name), {8, y, 120, 24}, 15, warm_glass::TIP_INK).aligned(Across::LEFT);
    const float right = comparing ? width - 62 : width - 4;
    for (int s = 0; s < one.stars; s++) game.picture(card, "assets/ui/v0842/star_small.png", {right - 11 * one.stars + 11 * s, y + 7, 11, 11}).shadow = CLEAR;
    bold(game, card, exact(one.value), {0, y, right - 62, 24}, 15, warm_glass::TIP_INK, Across::RIGHT);
    if (comparing && *one.change) {
      const bool up = one.change[0] != '-';
      pill(game, card, {width - 56, y + 2, 56, 20}, exact((up ? "▲ " : "▼ ") + std::string(one.change + (up ? 0 : 1))), up ? rgb(0xdcf3e4) : rgb(0xfbe0e0), up ? GAIN : LOSS, 13, CLEAR);
    }
    y += 25;
  }
  return y;
}

void tip(Game& game, Node& layer, Rect at, const Value& piece, Text set, bool selected) {
  ByDay light;
  BoxStyle style = BoxStyle::flat(selected ? rgb(0xfffdf9) : rgb(0xf6f1e8), 18);
  style.border = selected ? rgb(0xe9a928) : rgb(0xe2d8c4), style.border_width = selected ? 3 : 2;
  style.shadow = rgb(0x2a1d10, 0.42), style.shadow_size = selected ? 26 : 18, style.shadow_offset = {0, 8};
  Panel& frame = layer.add<Panel>(style);
  frame.place(at);
  Control& card = frame.add<Control>();
  card.place({13, 12, at.width - 26, at.height - 24});
  const float width = at.width - 26;
  Panel& plate = slip(card, {0, 0, 62, 62}, color_of(piece).lighter(0.8), 14, color_of(piece), 2.5f);
  gear_picture(game, plate, piece, {7, 6, 48, 48});
  pill(game, card, {72, -1, selected ? 78 : 84, 19}, selected ? Text("● Selected") : Text("● Equipped"), selected ? rgb(0xffe3a0) : rgb(0xe3ded4), selected ? rgb(0x7a4f0a) : Game::INK_MUTED, 12, CLEAR);
  game.heading(card, fill(exact("%s +%d"), english(name_of(piece)).shown(), piece["level"].whole()), {72, 17, width - 72, 28}, 23, color_of(piece));
  game.label(card, fill(exact("%s · %s"), "SSR", english(name_of(piece)).shown()), {72, 43, width - 72, 19}, 14, warm_glass::TIP_MUTED).aligned(Across::LEFT);

  Panel& power = slip(card, {0, 70, width, 40}, selected ? rgb(0xd9f3e2) : rgb(0xeee7da), 12);
  if (selected) {
    game.label(power, "CP if equipped", {10, 0, 110, 40}, 14, rgb(0x3a6b4c)).aligned(Across::LEFT);
    bold(game, power, exact("49,450"), {90, 0, width - 90 - 78, 40}, 21, rgb(0x1a4d2e), Across::RIGHT);
    bold(game, power, exact("▲ 1,235"), {0, 0, width - 10, 40}, 16, GAIN, Across::RIGHT);
  } else {
    game.label(power, "CP now", {10, 0, 110, 40}, 14, warm_glass::TIP_MUTED).aligned(Across::LEFT);
    bold(game, power, exact("48,215"), {0, 0, width - 10, 40}, 19, warm_glass::TIP_INK, Across::RIGHT);
  }
  float x = 0;
  for (auto [part, share] : {std::pair(Text("Common"), 0.3f), std::pair(Text("Fixed"), 0.24f), std::pair(Text("Potential + Set"), 0.46f)}) {
    const float each = (width - 8) * share;
    const bool on = x == 0;
    pill(game, card, {x, 116, each, 20}, part, on ? rgb(0xfff0c4) : rgb(0xf3ede2), on ? rgb(0x7a4f0a) : warm_glass::TIP_MUTED, selected ? 12 : 11, on ? rgb(0xe9a928) : CLEAR);
    x += each + 4;
  }
  const Line common[2][2] = {{{"ATK", "+4.8%", 5, ""}, {"DEX", "+4%", 5, ""}}, {{"ATK", "+6.1%", 5, "1.3%"}, {"DEX", "+5.2%", 5, "1.2%"}}};
  const Line fixed[2][3] = {{{"Headshot", "+3%", 3, ""}, {"Critical", "+4.2%", 4, ""}, {"Headshot", "", 0, ""}}, {{"Headshot", "+4.5%", 4, "1.5%"}, {"HS Damage", "+20%", 5, "New"}, {"Critical", "+2.8%", 3, "-1.4%"}}};
  float y = head(game, card, "Common Stats", 142, width);
  y = lines(game, card, common[selected], y, width, selected) + 3;
  y = head(game, card, "Fixed Stats", y, width);
  y = lines(game, card, std::span(fixed[selected], selected ? 3 : 2), y, width, selected) + 3;
  y = head(game, card, "Potential + Set", y, width);
  bold(game, card, set, {8, y, width - 100, 24}, 15, warm_glass::TIP_INK);
  const int have = selected ? 3 : 1;
  for (int i = 0; i < 6; i++) slip(card, {width - 6 * 13 + 13 * i, y + 9, 11, 7}, i < have ? rgb(0x2fa35a) : i == have && selected ? rgb(0x9fe0b4) : rgb(0xe3dccd), 3.5f);
  y += 26;
  if (selected) {
    Panel& forecast = slip(card, {0, y, width, 26}, rgb(0xd9f3e2), 9);
    bold(game, forecast, exact("▲ Red Comet 3→4  (unlocks 4/6)"), {8, 0, width - 16, 26}, 14, GAIN);
  }
}

}  // namespace

static Game& rest(Game& game, int held) {
  Panel& body = game.open_modal("ITEMS", 672, 1180, false);
  equipped(game, body), stats(game, body, held >= 0);
  Text captions[] = {"Inventory", "Equipment", "Materials"};
  for (int i = 0; i < 3; i++) {
    Button& tab = game.folder_tab(body, captions[i], {644 + 138 * i, 22, 132, 48}, {}, i == 1);
    if (i == 2) notification_dot(tab, [] { return true; });
  }
  bag_ground(body);
  bag_grid(game, body, {644.5, 78}, held, true);
  return game;
}

SNAP_SKETCH("items_rest") { rest(lobby(page), -1); }
static void compared(Item& page, std::string_view theme) {
  constexpr int HELD = 24;
  Game& game = rest(lobby(page, theme), HELD);

  Control& layer = game.add<Control>();  // as the tooltip layer places it: low and to the right, clear of hero and stats
  layer.place({0, 0, 1280, 720}), layer.z = 300;
  Control& tips = layer.add<Control>();
  tips.scale = Vec2(0.9, 0.9), tips.position = {744, 322};
  tip(game, tips, {0, 0, 246, 426}, piece("hat", "ssr", 5, "storm_caller"), "Storm Caller", false);
  tip(game, tips, {252, 0, 330, 426}, bag()[HELD].piece, "Red Comet", true);
  game.picture(layer, "assets/ui/v0842/cursor_normal.png", {848, 282, 34, 34}).shadow = rgb(0x2a1d10, 0.5);
}

SNAP_SKETCH("items") { compared(page, ui_theme::DEFAULT); }
SNAP_SKETCH("items_dark") { compared(page, "honey_dark"); }
