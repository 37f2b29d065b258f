// A page as the game builds them by the hundred, with made-up goods: tabs, tiles with cards, a list, a purchase, and a list
// that the server fills.
// It stays short: when it grows, the calls that it is made of want mending.
#include "base/json.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/tree/tree.h"
#include "game/goods/hero_face.h"
#include "game/look/glass_tooltips.h"
#include "game/look/new_item_glow.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/ui_fonts.h"
#include "game/online/online_client.h"
#include "game/online/server_area.h"
#include "game/rules/tiers.h"
#include "stage/clearing.h"
#include "server/loopback_server.h"
#include "stage/snap.h"

namespace {

constexpr const char* COIN = "assets/ui/imagegen_v0769/base/coin.png";
constexpr std::array<const char*, 6> SLOTS = {"gloves", "vest", "hat", "boots", "shirt", "glasses"};

// Goods made up from nothing but their place, so a page looks the same each time. Places run from
// 0 to 29, as tier() would reach before the start of the list from 30 on.
struct Piece {
  int place;
  std::string slot() const { return SLOTS[size_t(place) % 6]; }
  Text name() const { return english(text::first_upper(slot())); }
  std::string picture() const { return "assets/items/gear/" + slot() + "_v1.png"; }
  // Five places share a tier and the last tier of the list comes first: places 0 to 4 take number
  // 5, places 25 to 29 number 0.
  std::string_view tier() const { return tiers::ALL[size_t(5 - place / 5)]; }
  Color color() const { return rarity_ui::color(tier()); }
  // Scatters levels from 0 to 7: place 1 gives 12 % 8 = 4, and place 5 gives 32 % 8 = 0, a piece
  // without a level.
  int level() const { return (place * 5 + 7) % 8; }
};

// Used by the page and by the tiles' cards, which differ in size and ink.
void add_stats(Column& rows, int size, Color ink) {
  const std::pair<const char*, const char*> STATS[] = {{"Max HP", "+120"}, {"Headshot", "+9%"}, {"Reload Speed", "+12%"}};
  for (const auto& [name, value] : STATS) {
    Row& row = rows.add<Row>(16);
    // The name takes the room that is left, which pushes the value to the right end.
    row.add<Label>(english(name), size, ink).expands = true;
    row.add<Label>(exact(value), size, ink);
  }
}

void buy(Game& game, Piece piece) {
  Panel& body = game.open_modal("SHOP", 330, 560);
  game.picture(body, piece.picture(), {36, 84, 96, 96});
  game.heading(body, piece.name(), {150, 90, 380, 36}, 24, piece.color());
  // Starts empty, as its text comes from the quantity below; it has to be there first for that
  // function to write into it.
  Label& price = game.label(body, Text(), {196, 134, 200, 32}, 20).aligned(Across::LEFT);
  game.picture(body, COIN, {150, 134, 32, 32});
  // Holds the label by reference, which is fine because both belong to the same page. Three pieces
  // make 3,600.
  quantity_input::build(game, body, {65, 196}, 20, [&price](int64_t count) { price.text = exact(format::grouped(count * 1200)); });
  warm_glass::gold_button(game.button(body, "Buy", {65, 258, 430, 52}, [&game] { game.menu_back(); }, 22));
}

void add_details(Game& game, Panel& body, Piece piece) {
  Panel& card = game.panel(body, {16, 76, 402, 580});
  card.style = warm_glass::paper();
  game.picture(card, piece.picture(), {106, 16, 190, 190});
  game.heading(card, piece.name(), {20, 222, 362, 36}, 24, piece.color());
  rarity_ui::label(game, card, piece.tier(), english(text::upper(piece.tier())), {20, 256, 362, 22}, 14);
  Column& stats = card.add<Column>(10);
  stats.place({20, 296, 362, 120});
  add_stats(stats, 17, Game::INK);
  // The piece is copied into the function, because the press comes long after this call has ended.
  // The tiles do the same.
  warm_glass::gold_button(game.button(card, "Upgrade", {16, 448, 370, 58}, [&game, piece] { buy(game, piece); }, 23));
  game.button(card, "Sell", {16, 518, 180, 46}, {}, 18).disabled = true;
  game.button(card, "Re-Potential", {206, 518, 180, 46}, {}, 18);
}

void add_tile(Game& game, Panel& body, Piece piece, Rect at) {
  Button& tile = game.button(body, Text(), at, [&game, piece] { buy(game, piece); });
  warm_glass::color_button(tile, rarity_ui::tile(piece.tier()));
  // Attached before the picture, so that the shadow lies beneath it.
  ItemShadow::attach(tile, {8, 54, 66, 20});
  game.picture(tile, piece.picture(), {13, 10, 56, 56});
  // A piece of level 0 gets no number at all.
  if (piece.level()) ui_fonts::item_count(game.label(tile, fill(exact("+%d"), piece.level()), {0, 54, 76, 26}, 18).aligned(Across::RIGHT));
  if (piece.place == 11) tile.add<NewItemGlow>().show(true);
  // Runs when the card is asked for and not now, so a page full of tiles does not build their
  // cards in advance.
  glass_tooltips::card(tile, piece.name(), [piece](Column& rows) {
    rows.least = {260, 0};
    rows.add<Label>(piece.name(), 21, piece.color()).set_font(ui_fonts::bold());
    rows.add<Label>(english(text::upper(piece.tier())), 13, warm_glass::TIP_MUTED);
    rows.add<Separator>();
    add_stats(rows, 16, warm_glass::TIP_INK);
  });
}

// Builds the whole page, and a tab does no more than call it again with its own number. The goods
// are the same under each tab; what changes is which one is selected.
void items(Game& game, int open = 1) {
  // The route remembers the open tab, so that whoever comes back by it finds the page as it was
  // left.
  game.menu_route("items", [&game, open] { items(game, open); });
  Panel& body = game.open_modal("ITEMS", 672, 1180, false);
  const Text tabs[] = {"Inventory", "Equipment", "Materials"};
  for (int i = 0; i < 3; i++) {
    Button& tab = game.button(body, tabs[i], {434 + 164 * i, 16, 156, 46}, [&game, i] { items(game, i); }, 18);
    if (i == open) warm_glass::select_button(tab, 16);
    notification_dot(tab, [i] { return i == 2; });
  }
  add_details(game, body, {1});
  for (int i = 0; i < 48; i++) {
    // Eight in a row, 91.5 apart and 83 wide, which leaves gaps of 8.5. Place 9 is the second in
    // the second row, at 525.5 and 167.5.
    Rect at{434 + 91.5 * (i % 8), 76 + 91.5 * (i / 8), 83, 83};
    // The first 30 places hold goods, which is as far as a Piece goes; the other 18 are empty
    // panels.
    if (i < 30) add_tile(game, body, {i}, at);
    else game.panel(body, at, WHITE.alpha(0.32));
  }
}

void show_players(Game& game, Control& list, const Value& reply) {
  SeenRows& rows = list.add<SeenRows>();
  rows.place({16, 16, list.size.x - 32, list.size.y - 32});
  auto height = [](int) { return 54.0f; };
  // The players are copied into the function, as rows are still built when one scrolls, long after
  // the reply has gone.
  rows.show(int(reply["players"].size()), height, [&game, players = reply["players"]](Control& row, int place) {
    const Value& player = players[place];
    // The strip is 48 high in a row of 54, so 6 stay free between two of them.
    Panel& strip = well(row, {0, 0, row.size.x, 48});
    game.heading(strip, exact(place + 1), {18, 0, 40, 48}, 20).aligned(Across::LEFT);
    hero_face(game, strip, {78, 24}, 19, player["hero"].text());
    game.label(strip, exact(player["name"].text()), {112, 0, 360, 48}, 19).aligned(Across::LEFT);
    // Measured from the right end, so the gold stays in line there however wide the list is.
    game.currency_amount(strip, COIN, player["gold"].whole(), {row.size.x - 140, 9, 130, 30});
  });
}

void ranking(Game& game) {
  game.menu_route("ranking", [&game] { ranking(game); });
  Panel& body = game.open_modal("LEADERBOARD", 560, 760);
  Panel& list = sheet(body, {24, 84, 712, 452});
  // The first function asks and the second fills the list from the reply; what is shown until
  // then, or when it fails, is up to the area.
  server_area(game, list, [&game] { return game.online_client->get("/ranking"); }, [&game](Control& area, const Value& reply) { show_players(game, area, reply); });
}

// A real server on this machine, as long as the page is shown.
struct RankingServer : Node {
  explicit RankingServer(LoopbackServer::Answer answer) {
    // The answer is copied into the function, as requests come after the constructor has ended.
    wire.on("/ranking", [answer](auto&) { return answer; });
  }
  // The server gets its turn with the frames of the tree that it stands in, so it has to be added
  // to the game to answer.
  void update(double) override { wire.poll(); }
  LoopbackServer wire;
};
void ask_for_ranking(Item& page, LoopbackServer::Answer answer) {
  Game& game = over_clearing(page);
  // The address is set before the page opens, because opening it sends the request. The answer is
  // copied, since this runs after the call has returned.
  after(game, 0, [&game, answer] {
    game.online_client->address.base = game.add<RankingServer>(answer).wire.url();
    ranking(game);
  });
}

void hover_tile(Item& page) {
  // Waits a little so that the page stands before the pointer comes to a tile and calls up its
  // card.
  after(page, 0.1, [&page] {
    InputEvent move;
    // A share of the size and not a fixed point, so it meets the same spot in a window of another
    // size.
    move.at = page.tree().size() * Vec2(0.62, 0.5);
    page.tree().send(move);
  });
}

}  // namespace

SNAP_PAGE("trial") { items(over_clearing(page)), hover_tile(page); }
SNAP_PAGE("trial_dark") { items(over_clearing(page, "honey_dark")), hover_tile(page); }
SNAP_PAGE("trial_purchase") { buy(over_clearing(page), {2}); }
SNAP_PAGE("trial_server") {
  // One name is in Thai, to show that the fonts have its letters, and the sums differ in length to
  // show that they line up.
  const Value players = list_of(dict_of("name", "Mali", "hero", "rose", "gold", 128450), dict_of("name", "ต้นกล้า", "hero", "max", "gold", 99120), dict_of("name", "Harvest Moon", "hero", "saki", "gold", 4200));
  ask_for_ranking(page, {.body = json::write(dict_of("players", players))});
}
// This page and the next keep the same request but get no list: here the server says nothing,
// there it breaks off.
SNAP_PAGE("trial_server_waits") { ask_for_ranking(page, {.silent = true}); }
SNAP_PAGE("trial_server_fails") { ask_for_ranking(page, {.hang_up = true}); }
