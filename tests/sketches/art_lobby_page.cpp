// The lobby with its HUD, and the Play drawer over it.
#include "engine/canvas/surface.h"
#include "game/look/ornaments.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

void hero(Game& game) {
  Drawing& shadow = game.add<Drawing>([](Canvas& canvas) { canvas.glow({0, 0}, 1, rgb(0x123a2c, 0.7), rgb(0x123a2c, 0)); });
  shadow.position = {414, 596}, shadow.scale = {170, 22};
  game.picture(game, "assets/heroes/v0842/jane.png", {206, 6, 448, 616});  // large enough to hide the cabin's lantern: its hook would grow out of her head
}

void profile(Game& game) {
  Panel& card = game.panel(game, {16, 14, 372, 92}, Game::GLASS_SOLID);
  BoxStyle style = card.style;
  style.radius = 22, style.border_width = {2, 1, 1, 1};
  card.style = style;
  slip(card, {13, 11, 70, 70}, rgb(0xa9dc8f), 16);
  painted_window(card, {15, 13, 66, 66}, "assets/heroes/jane/portrait.png", {0.5, 0.2}, {.radius = 13, .rim = 0, .zoom = 1.3f});
  game.picture(card, "assets/ui/v0827/frame_ssr.png", {8, 6, 80, 80});
  bold(game, card, exact("Mali"), {98, 9, 160, 28}, 20);
  game.heading(card, exact("48,215"), {98, 36, 180, 44}, 32);
  LevelRing& ring = card.add<LevelRing>();
  ring.place({296, 5, 64, 64});
  ring.progress = 0.64, ring.progress_color = rgb(0x86c99a);
  game.label(card, exact("Lv"), {296, 18, 64, 14}, 11, Game::INK_MUTED).aligned(Across::CENTRE);
  bold(game, card, exact("27"), {296, 30, 64, 24}, 20, Game::INK, Across::CENTRE);
  game.label(card, exact("640 / 1000"), {278, 70, 100, 16}, 12, Game::INK_MUTED).aligned(Across::CENTRE);
}

void top_bar(Game& game) {
  const std::pair<std::string, const char*> chips[] = {{COIN, "128,450"}, {CRYSTAL, "3,260"}, {CASH, "50"}};
  for (float x = 529; const auto& [icon, amount] : chips) {
    Button& chip = game.button(game, Text(), {x, 22, 164, 50}, {});
    warm_glass::apply_button(chip, 20);
    game.picture(chip, icon, {8, 5, 40, 40});
    bold(game, chip, exact(amount), {53, 0, 79, 50}, 19);
    Button& plus = game.button(chip, "+", {127, 11, 28, 28}, {});
    warm_glass::apply_button(plus, 14);
    x += 178;
  }
  for (float x = 1070; const char* icon : {"currency_outline", "mail", "settings"}) {
    Button& button = game.button(game, Text(), {x, 18, 58, 58}, {});
    warm_glass::apply_button(button, 20);
    game.picture(button, BASE + icon + ".png", {12, 12, 34, 34});
    if (icon == std::string_view("mail")) notification_dot(button, {47, 3}, [] { return true; });
    x += 66;
  }
}

void sides(Game& game) {
  Panel& clock = game.panel(game, {20, 124, 153, 32});
  clock.style = warm_glass::surface(warm_glass::NORMAL);
  game.label(clock, exact("11:42:08"), {0, 0, 153, 32}, 18).aligned(Across::CENTRE);
  for (float y = 164; Text caption : {Text("Daily"), Text("Event"), Text("Game Guide")}) {
    bool guide = caption.words() == "Game Guide";
    Button& button = game.button(game, caption, {20, y, 153, 54}, {}, guide ? 17 : 21);
    if (guide) button.icon = pictures::load("assets/ui/menu/game_guide.png"), button.icon_shadow = icon_visual::SHADOW;
    button.icon_width = 30, button.icon_gap = 10;
    menu_icons::in_column(button, 10);
    if (caption.words() == "Daily") notification_dot(button, {137, 3}, [] { return true; });
    y += 64;
  }
}

void banner(Game& game) {
  slip(game, {994, 92, 282, 102}, WHITE.alpha(0.75), 18, WHITE, 1);
  painted_window(game, {1000, 98, 270, 90}, "assets/ui/play_cards/farming_01.jpg", {0.78, 0.9}, {.zoom = 1.35f, .colour = 1.1f, .light = 1.04f, .foot = 0.1f, .dusk = 0.8f});
  on_art::words(game, game, both("Harvest Festival", "เทศกาลเก็บเกี่ยว"), {1014, 122, 240, 26}, 20);
}

void chat(Game& game) {
  Panel& panel = game.panel(game, {16, 615, 380, 86}, Game::GLASS_SOLID);
  const char* lines[] = {"[color=#8b8f93][All][/color] [color=#2f76d2]Nok:[/color] World Boss at six, who is in?",
                         "[color=#2f9a58][Guild][/color] [color=#2f76d2]Tan:[/color] Our soup is ready. Come and eat!",
                         "[color=#c07d12][System][/color] Mali drew Jane · SSR from a card pack."};
  for (float y = 8; const char* line : lines) game.rich_label(panel, exact(line), {14, y, 350, 22}, 15), y += 23;
}

void dock(Game& game, int chosen) {
  game.panel(game, {408, 615, 856, 86}, Game::GLASS_SOLID);
  int place = 0;
  for (Text caption : {Text("Play"), Text("Character"), Text("Item"), Text("Gacha"), Text("Shop"), Text("More")}) {
    Button& tile = game.button(game, caption, {416 + 140 * place, 624, 136, 68}, {}, 20);
    if (place == chosen) warm_glass::select_button(tile, 16);
    menu_icons::centered_content(tile, caption, true, 34);
    if (place == 2 || place == 3) notification_dot(tile, [] { return true; });
    place++;
  }
}

// ---- the Play drawer ----

struct Mode { const char *caption, *icon, *line; uint32_t colour; std::string picture; float focus; };

void play(Game& game, size_t chosen = 0) {
  const Mode modes[] = {
      {"Mission", "missions", "Survive each wave, collect cards and strengthen your defender.", 0x3f8fc4, STAGES + "stage_02_1.jpg", 0.78f},
      {"Boss", "boss", "Challenge a powerful boss and earn equipment rewards.", 0xcf5a4c, STAGES + "boss_stage_02.jpg", 0.86f},
      {"World Boss", "monster", "Join the server challenge. Opens daily at 18:00 (UTC+7).", 0x8a63c9, "assets/ui/worldboss/gatequeen_banner.jpg", 0.82f},
      {"Garden", "", "Grow crops, cook food and prepare buffs for your next run.", 0x58a36a, "assets/ui/play_cards/farming_01.jpg", 0.62f},
  };
  Panel& body = game.open_modal("PLAY", 560, 1080);
  game.modal->find<ScreenCopy>("MenuBackdropCopy")->blur = 3;  // a drawer: the lobby stays in sight
  for (size_t i = 0; i < 4; i++) {
    const Mode& mode = modes[i];
    bool on = i == chosen;
    Button& card = game.button(body, Text(), {23 + 262 * i, on ? 76 : 86, 248, 326}, {});
    BoxStyle style = BoxStyle::flat(rgb(0xfffdf8), 18);
    style.border = on ? rgb(0xf0c66e) : WHITE, style.border_width = on ? 4 : 3;
    style.shadow = on ? rgb(0xb9791c, 0.42) : rgb(0x2c3f46, 0.2), style.shadow_size = on ? 22 : 10, style.shadow_offset = {0, on ? 7 : 3};
    warm_glass::color_button(card, style, 0, 0.03);
    Color colour = rgb(mode.colour);
    painted_window(card, {5, 5, 238, 252}, mode.picture, {mode.focus, 0.6}, {.radius = 13, .rim = 0, .zoom = 1.02f, .light = on ? 1.04f : 0.94f});
    // The foot of the picture runs into the card's own colour, and the caption stands on that.
    slip(card, {5, 246, 238, 75}, colour.lighter(on ? 0.72 : 0.82), 0).style = [&] {
      BoxStyle foot = BoxStyle::flat(colour.lighter(on ? 0.7 : 0.82), 13);
      foot.radius.top_left = foot.radius.top_right = 0, foot.sheen = 0.5f;
      return foot;
    }();
    Drawing& plate = card.add<Drawing>([colour](Canvas& canvas) {
      canvas.disc({0, 2}, 32, rgb(0x2c3f46, 0.16));
      canvas.disc({0, 0}, 31, WHITE);
      canvas.ring({0, 0}, 27.5, 2, colour.alpha(0.55));
    });
    plate.position = {124, 248};
    std::string icon = *mode.icon ? BASE + mode.icon + ".png" : "assets/farm/v088/kit/sprout.png";
    game.picture(card, icon, {104, 228, 40, 40});
    game.heading(card, english(mode.caption), {8, 280, 232, 36}, 24, colour.darker(0.42)).aligned(Across::CENTRE);
    if (i >= 2) notification_dot(card, {224, 10}, [] { return true; });
  }
  const Mode& mode = modes[chosen];
  Panel& detail = sheet(body, {23, 432, 1034, 106}, 18);
  Label& title = game.heading(detail, english(mode.caption), {26, 16, 300, 40}, 30);
  pill(game, detail, {26 + text_width(title.text, title.font(), 30) + 18, 22, 170, 30}, exact("02  City Rooftops"), rgb(mode.colour), WHITE, 15);
  game.label(detail, english(mode.line), {26, 62, 690, 26}, 17, Game::INK_MUTED).aligned(Across::LEFT);
  Button& start = game.button(detail, "Start", {742, 16, 276, 74}, {}, 28);
  warm_glass::gold_button(start);
  start.icon = Picture();
}

}  // namespace

Game& art::lobby(Item& page, std::string_view theme) {
  page.scale = {1, 1}, page.position = {};
  ui_theme::apply(theme);
  Game& game = page.add<Game>();
  game.picture(game, ui_theme::is_dark() ? "assets/art_v0827/night.png" : "assets/art_v0827/noon.png", {0, 0, 1280, 720}, true);
  hero(game);
  warm_glass::look_through(game);
  profile(game), top_bar(game), sides(game), banner(game), chat(game), dock(game, 0);
  return game;
}

SNAP_SKETCH("art_lobby") { lobby(page); }
SNAP_SKETCH("art_lobby_dark") { lobby(page, "honey_dark"); }
SNAP_SKETCH("art_play") { play(lobby(page)); }
SNAP_SKETCH("art_play_dark") { play(lobby(page, "honey_dark")); }
