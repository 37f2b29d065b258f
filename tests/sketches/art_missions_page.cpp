// The mission page: five sectors, the chosen one as a window onto its fight, five floors as medals, "Prepare".
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr int SECTOR = 1, FLOOR = 3, CLEARED = 2;  // what this player has reached
const char* const SECTORS[] = {"Desert Bunker", "City Rooftops", "Haunted School", "Storm Harbor", "Night Hospital"};

void sector(Game& game, Panel& body, int i) {
  bool chosen = i == SECTOR, locked = i > SECTOR;
  Rect at = chosen ? Rect(19 + 214 * i, 68, 206, 116) : Rect(19 + 214 * i, 78, 206, 98);
  Button& card = game.button(body, Text(), at, {});
  BoxStyle style = BoxStyle::flat(WHITE, 16);
  style.border = chosen ? rgb(0xf5c65c) : WHITE.alpha(0.95), style.border_width = chosen ? 4 : 2;
  style.shadow = chosen ? rgb(0xb9791c, 0.5) : rgb(0x2c3f46, 0.22), style.shadow_size = chosen ? 20 : 8, style.shadow_offset = {0, 4};
  warm_glass::color_button(card, style, 0, 0);
  float rim = chosen ? 4 : 2;
  PaintedLook look{.radius = 16 - rim, .rim = 0, .zoom = chosen ? 1.1f : 1.15f, .colour = 1, .light = 1.05f, .foot = 0.6f};
  if (!chosen) look.colour = locked ? 0.45f : 0.85f, look.light = locked ? 0.82f : 0.9f;
  PictureArea* art = &painted_window(card, {rim, rim, at.width - 2 * rim, at.height - 2 * rim}, STAGES + "stage_0" + std::to_string(i + 1) + "_1_s.jpg", {0.8, 0.8}, look);
  if (locked) {
    art->tint = rgb(0xdcd6ff);
    slip(card, {83, 20, 40, 40}, rgb(0x1d2230, 0.62), 20, WHITE.alpha(0.3), 1);
    game.picture(card, BASE + "lock_grey.png", {91, 27, 24, 24});
  }
  Label& name = on_art::words(game, card, fill(exact("%02d  %s"), i + 1, english(SECTORS[i])), {13, at.height - 34, at.width - 24, 26}, chosen ? 18 : 16);
  name.ellipsis = true;
  if (locked) name.ink = rgb(0xe3e5ea);
}

void reward(Game& game, Panel& sheet, float x, const std::string& picture, Color tone, Text amount = {}) {
  Panel& tile = slip(sheet, {x, 155, 62, 62}, tone.lighter(0.75), 12, tone, 2);
  BoxStyle style = tile.style;
  style.sheen = warm_glass::DARK ? 0.08f : 0.6f, style.shadow = tone.darker(0.4).alpha(0.3), style.shadow_size = 5, style.shadow_offset = {0, 2};
  tile.style = style;
  icon_visual::shadow(game.picture(tile, picture, {9, 7, 44, 44}));
  if (!amount.empty()) ui_fonts::item_count(game.label(tile, amount, {0, 38, 58, 22}, 18).aligned(Across::RIGHT));
}

void place(Game& game, Panel& body) {
  Panel& ground = sheet(body, {16, 196, 1068, 250}, 20);
  // The fight itself: full colour at the right, running out into the paper where the words stand.
  painted_window(ground, {388, 3, 677, 244}, STAGES + "stage_02_1.jpg", {0.9, 0.82}, {.radius = 17, .rim = 0, .colour = 1.05f, .light = 1.04f, .from = 0, .to = 0.4f});
  game.heading(ground, "CITY ROOFTOPS", {24, 14, 420, 40}, 32);
  game.label(ground, "Hold the roofs while the sewers empty below.", {24, 54, 440, 24}, 17);
  Label& story = game.label(ground, "When the lights went out, the rats came up. Now they wear crowns of wire and march across the roofs as if they had always owned them.", {24, 79, 440, 46}, 15, Game::INK_MUTED);
  story.wrap = true;
  bold(game, ground, "POSSIBLE DROPS", {24, 130, 130, 20}, 14, BROWN);
  game.label(ground, "2 equipment items per completed match.", {152, 130, 290, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  Color rare = rarity_ui::color("rare");
  float x = 24;
  for (const char* slot : {"glasses", "shirt", "vest"}) reward(game, ground, x, "assets/items/gear/" + std::string(slot) + "_v1.png", rare), x += 70;
  reward(game, ground, x, "assets/items/materials/iron.png", rgb(0x8fa0b2));
  reward(game, ground, x + 70, CRYSTAL, rgb(0x9a6ee0));
  bold(game, ground, fill(exact("%d %s"), 50, "Crystals"), {x + 140, 156, 110, 62}, 17, rgb(0x6a3fb5));
  game.label(ground, "Clear Difficulty 5 to unlock the next sector.", {24, 222, 420, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  Button& ranking = game.button(ground, "Stage ranking", {878, 14, 176, 42}, {}, 17);
  ranking.icon = pictures::load(BASE + "leaderboard.png"), ranking.icon_width = 26, ranking.icon_shadow = icon_visual::SHADOW;
}

void difficulty(Game& game, Panel& body, int floor) {
  const char* const power[] = {"21,400", "29,800", "41,500", "54,200", "70,900"};
  bool chosen = floor == FLOOR, locked = floor > CLEARED + 1, cleared = floor <= CLEARED;
  Button& tile = game.button(body, Text(), {16 + 156 * (floor - 1), 460, 148, 160}, {});
  if (chosen) warm_glass::color_button(tile, paper::glowing(18, 20));
  if (locked) warm_glass::color_button(tile, paper::well(18, 0.08));
  bold(game, tile, fill("Difficulty %d", floor), {0, 10, 148, 22}, 17, locked ? Game::INK_MUTED : Game::INK, Across::CENTRE);
  PictureArea& medal = game.picture(tile, "assets/ui/difficulty/floor_" + std::to_string(floor) + ".png", {chosen ? 31.f : 35.f, chosen ? 32.f : 36.f, chosen ? 86.f : 78.f, chosen ? 86.f : 78.f});
  if (locked) medal.tint = WHITE.alpha(0.45);
  if (cleared) pill(game, tile, {38, 98, 72, 21}, "Cleared", LEAF, WHITE, 13);
  if (locked) game.picture(tile, BASE + "lock.png", {60, 60, 28, 28});
  Color rated = floor <= 3 ? GREEN : floor == 4 ? rgb(0xb7791f) : rgb(0xc94a4a);
  bold(game, tile, fill(exact("CP %s"), power[floor - 1]), {0, 126, 148, 22}, 16, locked ? rated.alpha(0.75) : rated, Across::CENTRE);
}

void start(Game& game, Panel& body) {
  Panel& power = sheet(body, {802, 460, 282, 72}, 16);
  for (float y = 9; auto [words, value, ink] : {std::tuple(Text("Recommended CP"), "41,500", Game::INK), std::tuple(Text("Your CP"), "48,215", GREEN)}) {
    game.label(power, words, {18, y, 150, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
    bold(game, power, exact(value), {130, y, 134, 26}, y > 10 ? 21 : 17, ink, Across::RIGHT);
    y += 28;
  }
  Button& prepare = game.button(body, "Prepare", {802, 544, 282, 76}, {}, 29);
  warm_glass::green_button(prepare);
  prepare.icon_width = 36, prepare.icon_gap = 12;
}

void missions(Game& game) {
  Panel& body = game.open_modal("MISSIONS / OPERATIONS", 636, 1100);
  for (int i = 0; i < 5; i++) if (i != SECTOR) sector(game, body, i);
  place(game, body);
  sector(game, body, SECTOR);
  for (int floor = 1; floor <= 5; floor++) difficulty(game, body, floor);
  start(game, body);
}

}  // namespace

SNAP_SKETCH("art_missions") { missions(lobby(page)); }
SNAP_SKETCH("art_missions_dark") { missions(lobby(page, "honey_dark")); }
