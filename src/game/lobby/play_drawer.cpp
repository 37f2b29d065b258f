/*
 * Builds the page from which a run is started: a row of destination cards and, beneath it, a strip
 * with the words and the Start button of the chosen one. open() finds the newest sector and a
 * scene picture, modes() turns them into a table, and cards and strip are both drawn from that
 * table. Pressing a card changes nothing in place: the whole page is opened again with another
 * index and the same scene. The place id of a mode leads both its Start button and its dot.
 */
#include "game/lobby/play_drawer.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/mission_page.h"
#include "game/look/notification_dot.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/look/ui_backdrop.h"
#include "game/look/warm_glass.h"
#include "game/rules/progression_rules.h"
#include "game/social/social_client.h"
#include "game/social/social_records.h"

namespace play_drawer {
namespace {

// place is the id under which places:: opens the destination and tells whether something waits
// there. focus is the first half of the focal point handed to painted_window, the second half
// being 0.6 for each card.
struct Mode { Text caption, about; const char* place; std::string icon; Color color; std::string picture; float focus; };

// The order of the rows is the order of the cards, and the chosen index of open() counts in it: 0
// is Mission, 3 is Garden. A new row therefore needs room on the page as well.
std::vector<Mode> modes(const std::string& stage, const std::string& scene) {
  return {
      {"Mission", "Survive each wave, collect cards and strengthen your defender.", "missions", signs::base("missions"), rgb(0x3f8fc4), scene, 0.78f},
      {"Boss", "Challenge a powerful boss and earn equipment rewards.", "bosses", signs::base("boss"), rgb(0xcf5a4c), ui_backdrop::boss_path(stage), 0.86f},
      {"World Boss", "Join the server challenge. Opens daily at 18:00 (UTC+7).", "world_boss", signs::base("monster"), rgb(0x8a63c9), "assets/ui/worldboss/gatequeen_banner.jpg", 0.82f},
      {"Garden", "Grow crops, cook food and prepare buffs for your next run.", "garden", signs::garden("sprout"), rgb(0x58a36a), "assets/ui/play_cards/farming_01.jpg", 0.62f},
  };
}

void add_plate(Game& game, Button& card, const Mode& mode) {
  Drawing& plate = card.add<Drawing>([color = mode.color](Canvas& canvas) {
    canvas.disc({0, 2}, 32, rgb(0x2c3f46, 0.16));
    canvas.disc({0, 0}, 31, WHITE);
    canvas.ring({0, 0}, 27.5, 2, color.alpha(0.55));
  });
  // The discs are drawn around the plate's own origin, so this is their centre. The icon, 40 wide
  // from 104 and 40 high from 228, has the same centre and is added later to lie on top.
  plate.position = {124, 248};
  game.picture(card, mode.icon, {104, 228, 40, 40});
}

// The foot of the picture runs into the card's own colour, and the caption stands on that.
void add_card(Game& game, Panel& page, const Mode& mode, int place, bool chosen, const std::string& scene) {
  // Cards are 248 wide and start every 262, at 23, 285, 547 and 809. The last ends at 1057, flush
  // with the strip below. The scene is copied into the press so that the mission picture stays the
  // same when the page is built again.
  Button& card = named("Destination_" + std::string(mode.caption.words()), game.button(page, Text(), {23 + 262 * float(place), chosen ? 76.0f : 86.0f, 248, 326}, [&game, place, scene] {
    game.turn_page();
    open(game, place, scene);
  }));
  BoxStyle style = BoxStyle::flat(warm_glass::CREAM, 18);
  style.border = chosen ? rgb(0xf0c66e) : WHITE;
  style.border_width = chosen ? 4 : 3;
  style.shadow = chosen ? rgb(0xb9791c, 0.42) : rgb(0x2c3f46, 0.2);
  style.shadow_size = chosen ? 22 : 10;
  style.shadow_offset = {0, chosen ? 7.0f : 3.0f};
  warm_glass::color_button(card, style, 0, 0.03);
  const Rect window{5, 5, 238, 252};
  card.add<Panel>(BoxStyle::flat(mode.color, 13)).place(window.grown(-1));  // until its picture has come
  painted_window(card, window, mode.picture, {mode.focus, 0.6}, {.radius = 13, .rim = 0, .zoom = 1.02f, .light = chosen ? 1.04f : 0.94f});
  // The foot starts at 246 while the window reaches down to 257, so it has to be added after the
  // picture to cover its last 11 units.
  BoxStyle foot = BoxStyle::flat(mode.color.lighter(chosen ? 0.7 : 0.82), 0);
  foot.radius = Corners(0, 0, 13, 13);
  foot.sheen = 0.5f;
  card.add<Panel>(foot).place({5, 246, 238, 75});
  add_plate(game, card, mode);
  game.heading(card, mode.caption, {8, 280, 232, 36}, 24, mode.color.darker(0.42)).aligned(Across::CENTRE);
  notification_dot(card, {224, 10}, [&game, where = mode.place] { return places::waits(game, where); });
}

void add_detail(Game& game, Panel& page, const Mode& mode, const std::string& stage) {
  Panel& detail = named("PlayDetail", sheet(page, {23, 432, 1034, 106}, 18));
  Label& title = named("PlayTitle", game.heading(detail, mode.caption, {26, 16, 300, 40}, 30));
  // place is a bare char pointer. The string_view makes this compare the letters and not the
  // addresses.
  if (mode.place == std::string_view("missions") || mode.place == std::string_view("bosses")) {
    const Text where = fill(exact("%02d  %s"), progression_rules::sector_number(stage), names::stage(game, stage));
    // The pill is as wide as its words at size 15 plus 16 on either side, and starts 18 after the
    // measured end of the title.
    const float wide = text_width(where, title.font(), 15) + 32;
    pill(game, detail, {26 + text_width(title.text, title.font(), 30) + 18, 22, wide, 30}, where, mode.color, WHITE, 15);
  }
  game.label(detail, social_records::with_hours(SocialClient::status(game), mode.about), {26, 62, 690, 26}, 17, Game::INK_MUTED).ellipsis = true;
  Button& start = named("PlayStart", game.button(detail, "Start", {742, 16, 276, 74}, [&game, where = mode.place] { places::open(game, where); }, 28));
  start.icon = Picture();
  // A Start button that comes back disabled keeps its plain look and does not take the focus.
  if (start.disabled) return;
  warm_glass::gold_button(start);
  start.take_focus();
}

}  // namespace

void open(Game& game, int chosen, std::string scene) {
  // The route holds no index and no scene, so coming back by it shows the first card with a newly
  // asked picture.
  game.menu_route("lobby:Play", [&game] { open(game); });
  Panel& page = named("LobbyPlay", game.open_modal("PLAY", 560, 1080));
  const std::string stage = mission_page::newest_sector(game);
  if (scene.empty()) scene = ui_backdrop::stage_path(stage);
  const std::vector<Mode> all = modes(stage, scene);
  for (int i = 0; i < int(all.size()); i++) add_card(game, page, all[size_t(i)], i, i == chosen, scene);
  // chosen is used as an index without a check, so callers must pass 0 to 3.
  add_detail(game, page, all[size_t(chosen)], stage);
}

// Missions and boss hunts are not asked here, though their cards carry dots of their own.
bool waits(const Game& game) { return places::waits(game, "garden") || places::waits(game, "world_boss"); }

}  // namespace play_drawer
