#include "game/farm/storage_page.h"
#include <algorithm>
#include <vector>
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/farm/garden.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace storage_page {
namespace {

constexpr float CELL = 100, GAP = 8;
constexpr int IN_ROW = 6;
constexpr int64_t MOST_AT_ONCE = 1000;
constexpr Rect SIDE{700, 126, 364, 518};

const char* bucket(Tab tab) { return tab == Tab::SEEDS ? "seeds" : "produce"; }

std::vector<std::string> held(const Game& game, Tab tab) {
  std::vector<std::string> all;
  const Value& farm = game.profile->state["farm"];
  const Value crops = farm_rules::config()["crops"];
  for (const auto& [crop, row] : crops.entries()) if (farm[bucket(tab)][crop].whole() > 0) all.push_back(crop);
  return all;
}

void add_cell(Game& game, Node& shelf, Tab tab, size_t place, const std::string& crop, bool chosen) {
  const Rect at{{4 + (CELL + GAP) * float(place % IN_ROW), 4 + (CELL + GAP) * float(place / IN_ROW)}, {CELL, CELL}};
  Button& cell = named("FarmStored_" + crop, game.button(shelf, Text(), at, [&game, tab, crop] {
    game.turn_page();
    open(game, tab, crop);
  }));
  if (chosen) warm_glass::color_button(cell, paper::glowing(14));
  const Value row = farm_rules::config()["crops"][crop];
  cell.tip = english(row["name"].text());
  icon_visual::shadow(game.picture(cell, row["icon"].text(), {18, 12, 64, 64}));
  ui_fonts::item_count(game.label(cell, fill(exact("×%d"), game.profile->state["farm"][bucket(tab)][crop].whole()), {0, CELL - 30, CELL - 8, 24}, 18).aligned(Across::RIGHT));
  new_marks::rim(game, cell, std::string(bucket(tab)) + ":" + crop);
}

Panel& add_side(Game& game, Panel& page, const std::string& crop, Tab tab) {
  const Value row = farm_rules::config()["crops"][crop];
  Panel& side = sheet(page, SIDE, 20);
  Panel& badge = slip(side, {20, 20, 84, 84}, rgb(0xfff1d2), 20, WHITE, 2);
  icon_visual::shadow(game.picture(badge, row["icon"].text(), {10, 10, 64, 64}));
  thai_wrap::fit(game.heading(side, english(row["name"].text()), {120, 24, 226, 36}, 25), 25, 15, 1);
  game.label(side, tab == Tab::SEEDS ? Text("Seeds") : Text("Produce"), {120, 62, 226, 22}, 15, Game::INK_MUTED);
  return side;
}

// The chosen seed goes into the next empty bed that is pressed.
void add_seed(Game& game, Panel& page, const std::string& crop) {
  Panel& side = add_side(game, page, crop, Tab::SEEDS);
  Button& plant = named("PlantSeed", game.button(side, "Plant", {20, 436, SIDE.width - 40, 62}, [&game, crop] {
    Garden::open(game);
    if (Garden* garden = game.base_menu ? game.base_menu->find<Garden>("Garden") : nullptr) garden->plant_next(crop);
  }, 23));
  plant.disabled = !game.base_menu;
  warm_glass::gold_button(plant);
}

void add_sale(Game& game, Panel& page, const std::string& crop) {
  const int64_t stock = game.profile->state["farm"]["produce"][crop].whole(), price = farm_rules::config()["crops"][crop]["sell"].whole();
  Panel& side = named("ProduceSell", add_side(game, page, crop, Tab::PRODUCE));
  auto fact = [&](float y, Text words, std::string value, bool gold) -> Label& {
    game.label(side, std::move(words), {20, y, 170, 34}, 17, Game::INK_MUTED).align_down = Down::MIDDLE;
    if (gold) game.picture(side, item_names::icon("coins"), {190, y + 3, 28, 28});
    return game.heading(side, exact(std::move(value)), {200, y, SIDE.width - 220, 34}, 20).aligned(Across::RIGHT);
  };
  fact(124, both("Owned", "มีอยู่"), "×" + format::grouped(stock), false);
  fact(162, both("Price each", "ราคาขายต่อชิ้น"), format::grouped(price), true);
  Label& total = named("ProduceSellTotal", fact(300, both("You receive", "ได้รับ"), "", true));
  const auto count = std::make_shared<int64_t>(1);
  Button& sell = named("ConfirmSellProduce", game.button(side, "Sell", {20, 366, SIDE.width - 40, 62}, [&game, crop, count] {
    if (*count < 1 || !farm_rules::action(*game.profile, "sell", crop, 0, int(*count))) return;
    game.turn_page();
    open(game, Tab::PRODUCE, crop);
  }, 23));
  warm_glass::gold_button(sell);
  Control& narrow = side.add<Control>();               // it is made for wider pages
  narrow.place({20, 234, 430, 42});
  narrow.scale = {0.75, 0.75};
  quantity_input::build(game, narrow, {}, std::min(stock, MOST_AT_ONCE), [&game, &total, &sell, count, price](int64_t now) {
    *count = now;
    sell.disabled = now < 1 || game.profile->loadout_locked;
    total.text = exact(format::grouped(price * now));
  });
  Button& market = named("ProduceSellMarket", game.button(side, "Sell on Market", {20, 440, SIDE.width - 40, 50}, [&game, crop] { places::open(game, "market", dict_of("produce", crop)); }, 18));
  if (!game.profile->online) {
    market.disabled = true;
    market.tip = "Available online only";
  }
}

}  // namespace

void open(Game& game, Tab tab, std::string chosen) {
  farm_rules::initialize(game.profile->state);
  game.menu_route("garden:storage", [&game, tab, chosen] { open(game, tab, chosen); });
  Panel& page = named("GardenStorage", game.open_modal("GARDEN STORAGE", 660, 1080, false));
  game.sign(page, "assets/ui/imagegen_v0769/base/item.png");
  new_marks::visit(game, bucket(tab));
  tabs(game, page, {30, 80, 400, 46}, {{"Produce"}, {"Seeds"}}, tab == Tab::SEEDS, [&game](int which) { open(game, which ? Tab::SEEDS : Tab::PRODUCE); });
  Panel& ground = well(page, {16, 126, 672, 518}, 18, 0.08);
  const std::vector<std::string> all = held(game, tab);
  if (std::find(all.begin(), all.end(), chosen) == all.end()) chosen = all.empty() ? "" : all.front();
  if (all.empty()) {
    const Text none = tab == Tab::SEEDS ? both("No seeds yet. The seed shop has some.", "ยังไม่มีเมล็ด ซื้อได้ที่ร้านเมล็ดพันธุ์") : both("No produce yet. Harvest your plots first.", "ยังไม่มีผลผลิต เก็บเกี่ยวจากแปลงก่อนนะ");
    game.label(ground, none, {20, 0, 632, 518}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
    return;
  }
  Scroll& shelf = ground.add<Scroll>();
  shelf.place({9, 9, 656, 500});
  for (size_t i = 0; i < all.size(); i++) add_cell(game, shelf.content(), tab, i, all[i], all[i] == chosen);
  shelf.content().size = {648, 8 + (CELL + GAP) * float((all.size() + IN_ROW - 1) / IN_ROW)};
  if (tab == Tab::SEEDS) add_seed(game, page, chosen);
  else add_sale(game, page, chosen);
}

places::List places_here() {
  static const places::Place LIST[] = {{"storage", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace storage_page
