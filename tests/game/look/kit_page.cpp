// All that pages are made of, on one page: look here before you build something of your own.
#include "base/text.h"
#include "engine/tree/tree.h"
#include "game/goods/amounts.h"
#include "game/goods/gear_tile.h"
#include "game/goods/hero_face.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/places.h"
#include "game/look/countdown.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/notification_dot.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/rising.h"
#include "game/look/seen_rows.h"
#include "game/look/shout.h"
#include "game/look/ui_fonts.h"
#include "game/rules/game_clock.h"
#include "game/rules/gear.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// Answers the question whether something waits behind a tab; it says yes for good, so that state
// can be looked at.
const auto WAITS = [] { return true; };

// Paper: what can be taken glows, what rests lies in a well. Colours are named by day.
void add_papers(Game& game, Panel& sheet) {
  struct Row { Text caption; Panel& ground; double done; };
  // Building the array also adds the grounds to the sheet, in the order of the entries, so the
  // loop below needs only to fill them. Their y grows by 58: 50 for a row and 8 between.
  const Row rows[] = {
      {"Win a mission", well(sheet, {14, 14, 452, 50}, 14, 0.06), 1},
      {"Win 3 missions", glowing(sheet, {14, 72, 452, 50}), 1},
      {"Draw 3 cards", slip(sheet, {14, 130, 452, 50}, rgb(0xf8f3e8), 14), 0.4},
  };
  for (const Row& row : rows) {
    game.heading(row.ground, row.caption, {44, 0, 150, 50}, 17).aligned(Across::LEFT);
    progress_bar(row.ground, {200, 21, 110, 8}, row.done);
    pill(game, row.ground, {324, 12, 116, 26}, fill("+%d Points", 20), rgb(0xffe9b0), rgb(0x8a5f10), 14);
  }
  tick(rows[0].ground, {22, 25}, 10);
  const std::pair<Color, Color> inks[] = {{rgb(0xdff3e2), rgb(0x23863e)}, {rgb(0xfbe0e0), rgb(0xc63b3b)}, {rgb(0xe2d8fb), rgb(0x5b489c)}, {rgb(0xdcecfb), rgb(0x2c6db0)}};
  // x is carried along by the loop. A slip is 107 wide and the step 115, so the fourth ends at 14
  // + 3 * 115 + 107 = 466, in line with the rows above.
  for (float x = 14; const auto& [fill, ink] : inks) {
    Panel& ground = slip(sheet, {x, 190, 107, 34}, fill, 10);
    game.heading(ground, exact("+1,235"), {0, 0, 107, 34}, 17, lit(ink)).aligned(Across::CENTRE);
    x += 115;
  }
}

void add_list(Game& game, Panel& sheet) {
  constexpr int PLAYERS = 5000;
  const char* const HEROES[] = {"saki", "jane", "kenny", "joy", "lucas", "emily", "rose"};
  SeenRows& list = sheet.add<SeenRows>();
  list.place({14, 234, 456, 176});
  // Takes the count, the height of a row and a function that fills one. That function may run
  // after add_list has returned, so it copies HEROES with its capture and refers to nothing else
  // from this call but game, which lives on. A slip of 40 in a row of 44 leaves a gap of 4.
  list.show(PLAYERS, [](int) { return 44.0f; }, [&game, HEROES](Control& row, int which) {
    Panel& ground = slip(row, {0, 0, row.size.x, 40}, which % 2 ? rgb(0xfffaf0) : rgb(0xf1ebdd), 12);
    game.heading(ground, exact(which + 1), {8, 0, 44, 40}, 16, Game::INK_MUTED).aligned(Across::CENTRE);
    mark_presence(hero_face(game, ground, {72, 20}, 16, HEROES[which % 7]), which % 3 != 1);
    game.label(ground, fill(exact("%s %d"), "Jane", which + 1), {100, 0, 180, 40}, 16).aligned(Across::LEFT);
    // Falls by 11 a row and stays above zero to the end: the last of 5000 has 62,480 - 11 * 4,999
    // = 7,491.
    game.heading(ground, exact(format::grouped(62'480 - 11 * which)), {260, 0, 170, 40}, 17).aligned(Across::RIGHT);
  });
  list.go_to(11);
}

void add_goods(Game& game, Panel& body) {
  const char* const SETS[] = {"red_comet", "old_guard", "lucky_scouts", "wall_watch", "storm_caller", "gate_scholar", "night_hunter", "boss_breaker"};
  const char* const TIERS[] = {"ur", "ssr", "ssr", "sr", "sr", "rare", "uncommon", "common"};
  for (int i = 0; i < 8; i++) {
    Value piece = dict_of("slot", std::string(gear::SLOTS[size_t(i) % 6]), "tier", TIERS[i], "level", 12 - i, "set_id", SETS[i], "locked", i == 3);
    // The special states fall on tiles of their own: worn on 0, chosen on 2, locked on 3, fresh on
    // 4; the others are plain.
    gear_tile(game, body, piece, {20 + 61 * i, 520, 55, 55}, {}, {.worn = i == 0, .fresh = i == 4, .chosen = i == 2});
  }
  reward_tiles(game, body, {20, 590, 480, 64}, dict_of("coins", 12'500, "crystals", 80, "tickets", 10, "mithril", 2, "card_box_ssr", 1, "corn", 24));
}

// A painted picture, with what stands on it.
void add_art(Game& game, Panel& body) {
  Panel& window = body.add<Panel>();
  window.place({516, 76, 644, 250});
  painted_window(window, {0, 0, 644, 250}, "assets/ui_bg/stages/stage_02_1.jpg", {0.9, 0.8}, {.radius = 18, .foot = 0.4f, .dusk = 0.9f});
  on_art::words(game, window, "City Rooftops", {22, 16, 300, 40}, 30);
  Label& left = on_art::words(game, window, Text(), {22, 56, 300, 26}, 17);
  // 3725 seconds start as 01:02:05. The label is made without words, since countdown writes them.
  countdown(left, game_clock::now() + 3725, [](int64_t left) { return fill(exact("%02d:%02d:%02d"), left / 3600, left / 60 % 60, left % 60); });
  warm_glass::gold_button(game.button(window, "Start", {22, 180, 150, 52}, {}, 22));
  on_art::dark_button(game.button(window, "Back", {182, 180, 120, 52}, {}, 19));

  const Vec2 heart{480, 118};
  // heart is measured from the corner of the window, but the sunlight wants its source from the
  // corner of its own box, hence the subtraction: (480, 118) becomes (180, 114).
  sunlight(window, {300, 4, 340, 242}, heart - Vec2(300, 4), rgb(0xffd070, 0.9), {.count = 20, .reach = 200});
  // Captures by value, because the drawing is done after add_art has returned and heart is gone by
  // then. Steps of 0.9 radians spread seven stars over an ellipse of 130 by 78, in sizes 6, 9 and
  // 12.
  window.add<Drawing>([=](Canvas& canvas) {
    soft_spot(canvas, heart, {150, 90}, rgb(0xfff0c0, 0.8));
    for (int i = 0; i < 7; i++) star(canvas, heart + Vec2::at_angle(0.9 * i, 130) * Vec2(1, 0.6), 6 + 3 * (i % 3));
  });
  shout(window, "SUCCESS", heart, 52).rotation = -0.08;
  rise(window, {480, 216}, exact("+1,200"), item_names::icon("coins"), 3);
}

void kit(Game& game) {
  Panel& body = game.open_modal("COLLECTION", 672, 1180);
  tabs(game, body, {264, 33, 480, 44}, {{"Daily Quest"}, {"Friends", {}, WAITS}, {"Guild"}}, 0, {});
  Panel& paper = sheet(body, {20, 76, 484, 424}, 18);
  add_papers(game, paper);
  add_list(game, paper);
  add_goods(game, body);
  add_art(game, body);
  side_tabs(game, body, {516, 344, 150, 300}, {{"Card Draw"}, {"GEM", {}, WAITS}, {"Combine"}}, 0, {});
  places::button(game, body, "Settings", {516, 556, 138, 44}, "settings", 17);
  places::button(game, body, "Garden", {516, 610, 138, 44}, "garden", 17);  // grey: that page is still to come
  Panel& page = game.panel(body, {680, 340, 480, 314}, Game::GLASS_SOLID);
  ask_over(game, page, {"QUIT GAME?", both("What you did is saved.", "สิ่งที่คุณทำถูกบันทึกแล้ว")}, {});
}

// A page with a host, and cells in every state: taken, ready, to come.
Panel& calendar(Game& game, int open) {
  // The route opens the page again with the same tab. The tabs below do likewise: their callback
  // calls calendar with the new number, so a change of tab builds the whole page anew, and a
  // Panel& from an earlier call should not be relied on after it.
  game.menu_route("calendar", [&game, open] { calendar(game, open); });
  Panel& body = game.open_modal("EVENT", 620, 1080);
  game.panel(body, {20, 76, 214, 524}, Game::GLASS_CLEAR);
  side_tabs(game, body, {32, 88, 190, 0}, {{"Daily Quest", {}, WAITS}, {"Event"}, {"Leaderboard"}}, open, [&game](int tab) { calendar(game, tab); });
  host(game, body, {42, 300, 180, 290}, open == 1 ? "rose" : "joy");
  game.heading(body, capitals("Daily Quest"), {260, 88, 500, 36}, 27);
  const char* const GOODS[] = {"coins", "tickets", "iron", "crystals", "pick_axes", "gem_fragments", "card_box_ssr"};
  for (int i = 0; i < 21; i++) {
    // Seven cells to a row: day 9 has i = 8 and stands at (262 + 113, 140 + 116) = (375, 256).
    Rect at{262 + 113 * (i % 7), 140 + 116 * (i / 7), 102, 104};
    const bool done = i < 5, ready = i == 5;
    Panel& cell = ready ? glowing(body, at) : done ? well(body, at) : sheet(body, at, 14);
    game.label(cell, fill(both("Day %d", "วันที่ %d"), i + 1), {0, 6, 102, 20}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
    icon_visual::shadow(game.picture(cell, item_names::icon(GOODS[i % 7]), {28, 26, 46, 46}));
    // % binds tighter than <<, so the amount doubles along the row from 250 to 250 * 64 = 16,000
    // and starts again in the next.
    game.heading(cell, exact("×" + format::grouped(250 << i % 7)), {0, 76, 102, 22}, 15).aligned(Across::CENTRE);
    if (done) tick(cell, {51, 50}, 13);
  }
  // One clock below a day and one above it: 18,190 seconds are 5:03:10, 200,000 are 2 days and
  // 7:33:20.
  clock_pill(game, body, {560, 92, 190, 32}, game_clock::now() + 18'190);
  clock_pill(game, body, {760, 92, 120, 32}, game_clock::now() + 200'000);
  count_badge(game.button(body, "Claim All", {890, 84, 164, 44}, {}, 19), [] { return 12; });
  amount_chip(game, body, {300, 18, 130, 42}, "diamonds", 50);
  amount_chip(game, body, {440, 18, 160, 42}, "coins", 128'450);
  amount_chip(game, body, {610, 18, 130, 42}, "tickets", 1'234'567'890);
  price_button(game, body, {262, 556, 150, 46}, "coins", 1'200, 5'000, {});
  price_button(game, body, {422, 556, 150, 46}, "crystals", 800, 20, {});
  progress_bar(body, {590, 572, 170, 14}, 0.02);
  const char* const PLAYERS[] = {"Mali", "นภา", "A name as long as it may b", "Émile", "7"};
  for (int i = 0; i < 5; i++) {
    Panel& row = sheet(body, {262 + 158 * i, 500, 150, 44}, 14);
    hero_face(game, row, {24, 22}, 16, i == 2 ? "saki" : "", WHITE, PLAYERS[i]);
    Label& name = game.label(row, exact(PLAYERS[i]), {48, 0, 96, 44}, 16).aligned(Across::LEFT);
    // The third name has 26 characters, too many for a width of 96 at size 16; it must be cut
    // short rather than run on into the next box.
    name.ellipsis = true;
  }
  warm_glass::gold_button(game.button(body, both("Claim today's reward", "รับรางวัลวันนี้"), {792, 552, 262, 52}, [&game] { reward_popup::show(game, {{"Gold", item_names::icon("coins"), 500}}); }, 21));
  return body;
}

}  // namespace

SNAP_PAGE("kit_host") { calendar(over_clearing(page), 1); }
SNAP_PAGE("kit_turns") {  // after half a second its tab is changed: --film 1 shows how
  Game& game = over_clearing(page);
  calendar(game, 0);
  // The button is looked up when the time has come, not before. Pressing it goes through the
  // callback of side_tabs, as a player's press would, and so builds the page again with tab 1.
  after(page, 0.5, [&game] { game.find<Button>("TabEvent")->press(); });
}
SNAP_PAGE("kit_host_dark") { calendar(over_clearing(page, "honey_dark"), 0); }
SNAP_PAGE("question_over") {
  Game& game = over_clearing(page);
  // calendar returns its body so that the question can be laid over that page.
  ask_over(game, calendar(game, 0), {"Sell", both("The piece and all that was forged into it are gone for good.", "อุปกรณ์และทุกอย่างที่ตีลงไปจะหายไปถาวร"), "Sell"}, {});
}
SNAP_PAGE("question_over_dark") {
  Game& game = over_clearing(page, "mint_dark");
  ask_over(game, calendar(game, 0), {"Sell", both("The piece and all that was forged into it are gone for good.", "อุปกรณ์และทุกอย่างที่ตีลงไปจะหายไปถาวร"), "Sell"}, {});
}
SNAP_PAGE("kit") { kit(over_clearing(page)); }
SNAP_PAGE("kit_dark") { kit(over_clearing(page, "lavender_dark")); }
SNAP_PAGE("question") {
  Text words = both("The piece and all that was forged into it are gone for good. Half of the iron comes back.", "อุปกรณ์และทุกอย่างที่ตีลงไปจะหายไปถาวร เหล็กครึ่งหนึ่งจะกลับคืนมา");
  ask(over_clearing(page), {"Sell", words, "Sell"}, {});
}
