#include "game/run/run_modes_page.h"
#include "game/fight/endless_run.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/look/on_art.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/look/warm_glass.h"
#include "game/run/journey.h"
#include "game/run/run_summary.h"

namespace run_modes_page {
namespace {

struct ToCome { const char *id, *stage; };            // a mode that opens one day, and whose stage it shows
constexpr ToCome TO_COME[] = {{"soon_1", "stage_03"}, {"soon_2", "stage_05"}, {"soon_3", "stage_04"}};
constexpr const char* LOCK = "assets/ui/imagegen_v0769/base/lock_grey.png";

constexpr Vec2 PAGE{1010, 614};
constexpr float SKY = 218, EDGE = 26, ABOVE = 130;  // so much of the picture lies above the page: its monsters look over the sheet
constexpr Rect CARD{EDGE, 128, 590, 392}, ROWS{638, 196, 346, 324};
constexpr Color NIGHT = rgb(0x1d1430), FRAME = rgb(0x9aa0a3);

// A stage's picture in its frame, which is seen alone where there is none. Dark: nobody goes there yet.
void cover(Node& parent, Rect at, const std::string& path, float radius, bool dark = false) {
  parent.add<Panel>(BoxStyle::flat(FRAME, radius)).place(at);
  PictureArea* picture = ui_backdrop::add(parent, at, path, radius);
  if (picture && dark) picture->tint = Color(0.5, 0.5, 0.55);
}

// The stage as it was won, running out into the sheet on which the choices lie.
void add_art(Game& game, Panel& page) {
  Control& art = named("RunModesArt", page.add<Control>());
  art.place({1, 1, PAGE.x - 2, PAGE.y - 2});
  art.clips = true;
  art.clip_radius = 20;
  art.add<ColorArea>(NIGHT).cover_parent();
  ui_backdrop::add(art, {0, -ABOVE, PAGE.x - 2, ABOVE + SKY + 60}, ui_backdrop::stage_path(game.kind.stage_id, 1), 0);
  art.add<Drawing>([](Canvas& canvas) {
    canvas.gradient({0, 0, PAGE.x, 120}, NIGHT.alpha(0.55), NIGHT.alpha(0.55), NIGHT.alpha(0), NIGHT.alpha(0));
  });
  BoxStyle ground = warm_glass::paper(22);
  ground.radius = Corners(22, 22, 0, 0);
  art.add<Panel>(ground).place({0, SKY - 50, PAGE.x - 2, PAGE.y - SKY + 50});
}

std::string bullets(const std::string& lines) {
  std::string all = "• ";
  for (char c : lines) all += c == '\n' ? std::string("\n• ") : std::string(1, c);
  return all;
}

void go_on_without_end(Game& game) {
  if (endless_run::offered(game)) game.close_modal();
  endless_run::begin(game);
}

void add_endless(Game& game, Panel& page) {
  Button& card = named("RunModeCard_endless", game.button(page, Text(), CARD, [&game] { go_on_without_end(game); }));
  BoxStyle style = paper::slip(rgb(0xfff6df), 20, rgb(0xf0c95a), 2);
  warm_glass::cast_shadow(style, warm_glass::Height::PANEL);
  warm_glass::color_button(card, style, 0.5, 0.03);
  cover(card, {12, 12, CARD.width - 24, 212}, ui_backdrop::stage_path(game.kind.stage_id, 2), 14);
  game.heading(card, "Endless", {24, 232, CARD.width - 48, 38}, 27, lit(rgb(0x5a3b16))).align_down = Down::MIDDLE;
  const Text about = fill("Same hero, stats and cards.\nMonsters stay at the last wave's strength. A boss every %d s.\nKills can drop monster cards.", int(game.fight.boss_every));
  const std::string note = about.shown() + "\n" + Text("Your stage rewards are already saved.").shown();
  Label& list = game.label(card, exact(bullets(note)), {24, 272, CARD.width - 48, 108}, 17, lit(rgb(0x5b5346)));
  list.wrap = true;
  thai_wrap::fit(list, 17, 12, 8);
}

void add_to_come(Game& game, Panel& page) {
  constexpr float GAP = 12, HIGH = (ROWS.height - 2 * GAP) / 3;
  for (int i = 0; i < 3; i++) {
    const ToCome& mode = TO_COME[i];
    Button& row = named("RunMode_" + std::string(mode.id), game.button(page, Text(), {ROWS.x, ROWS.y + (HIGH + GAP) * float(i), ROWS.width, HIGH}, {}));
    row.disabled = true;
    warm_glass::color_button(row, paper::well(16));
    cover(row, {10, 10, 126, HIGH - 20}, ui_backdrop::stage_path(mode.stage, 1, true), 12, true);
    game.picture(row, LOCK, {10 + 63 - 17, HIGH / 2 - 17, 34, 34});
    game.heading(row, "Coming soon", {150, HIGH / 2 - 27, ROWS.width - 160, 28}, 18, Game::INK_MUTED);
    game.label(row, "Opens in a future update", {150, HIGH / 2 + 3, ROWS.width - 160, 22}, 14, Game::INK_MUTED);
  }
}

void add_ways(Game& game, Panel& page) {
  constexpr float TOP = 536, HIGH = 54;
  named("RunModesBack", game.button(page, "Back to summary", {EDGE, TOP, 240, HIGH}, [&game] { run_summary::open(game); }, 19));
  named("RunModesExit", game.button(page, "Exit", {EDGE + 252, TOP, 180, HIGH}, [&game] { journey::show_base(game); }, 19));
  warm_glass::gold_button(named("RunMode_endless", game.button(page, fill("Start %s", Text("Endless")), {ROWS.x, TOP, ROWS.width, HIGH}, [&game] { go_on_without_end(game); }, 23)));
}

}  // namespace

void open(Game& game) {
  Panel& page = named("RunModes", game.open_modal(Text(), PAGE.y, PAGE.x));
  add_art(game, page);
  on_art::words(game, page, "Stage cleared! Keep playing?", {EDGE + 4, 26, 900, 46}, 32);
  on_art::words(game, page, "Same battlefield, same hero and cards.", {EDGE + 4, 74, 900, 28}, 18).ink = on_art::SOFT;
  add_endless(game, page);
  add_to_come(game, page);
  add_ways(game, page);
}

}  // namespace run_modes_page
