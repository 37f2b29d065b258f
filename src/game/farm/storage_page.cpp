#include "game/farm/storage_page.h"
#include <algorithm>
#include <vector>
#include "engine/controls/scroll.h"
#include "game/farm/garden.h"
#include "game/farm/seed_card.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace storage_page {
namespace {

constexpr float CELL = 84, GAP = 8, SEED_HIGH = 202;
constexpr int IN_ROW = 7, LEAST_CELLS = 14;
constexpr Rect SIDE{700, 126, 364, 518};

const char* bucket(Tab tab) { return tab == Tab::SEEDS ? "seeds" : "produce"; }

std::vector<std::string> held(const Game& game, Tab tab) {
  std::vector<std::string> all;
  const Value& farm = game.profile->state["farm"];
  const Value crops = farm_rules::config()["crops"];
  for (const auto& [crop, row] : crops.entries()) if (farm[bucket(tab)][crop].whole() > 0) all.push_back(crop);
  return all;
}

// ---- seeds: one press takes them to the garden ----

void take(Game& game, const std::string& crop, int plot) {
  if (plot >= 0 && !farm_rules::action(*game.profile, "plant", crop, plot)) return;
  if (!Garden::of(game)) Garden::open(game);
  game.close_modal();
  if (Garden* garden = Garden::of(game)) garden->plant_next(crop);
}

void add_seeds(Game& game, Node& shelf, int place, const std::string& crop, int plot) {
  const Color tone = seed_card::tone(crop);
  Button& card = named("FarmStored_" + crop, game.button(shelf, Text(), seed_card::place_of(place, SEED_HIGH), [&game, crop, plot] { take(game, crop, plot); }));
  warm_glass::color_button(card, seed_card::paper(tone));
  seed_card::add_title(game, card, english(farm_rules::config()["crops"][crop]["name"].text()), tone);
  seed_card::add_bag(game, card, crop);
  game.heading(card, fill(exact("×%s"), format::grouped(game.profile->state["farm"]["seeds"][crop].whole())), {8, 158, 180, 30}, 22).aligned(Across::CENTRE);
  new_marks::rim(game, card, "seeds:" + crop);
}

void show_seeds(Game& game, Panel& page, const std::vector<std::string>& all, int plot) {
  Panel& ground = well(page, {16, 126, 1048, 518}, 18, 0.08);
  if (all.empty()) {
    game.label(ground, both("No seeds yet. The seed shop has some.", "ยังไม่มีเมล็ด ซื้อได้ที่ร้านเมล็ด"), {20, 70, 1008, 40}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
    warm_glass::gold_button(places::button(game, ground, "Seed shop", {404, 126, 240, 60}, "seeds", 22));
    camp_corner(game, ground, {20, 206, 1008, 300}, "garden");
    return;
  }
  Scroll& shelf = named("Entries", ground.add<Scroll>());
  shelf.place({9, 9, 1036, 500});
  int place = 0;
  for (const std::string& crop : all) add_seeds(game, shelf.content(), place++, crop, plot);
  shelf.content().size = {1028, 8 + (SEED_HIGH + 12) * float((place + seed_card::IN_ROW - 1) / seed_card::IN_ROW)};
  if (place > seed_card::IN_ROW) return;
  constexpr float TOP = SEED_HIGH + 36;
  camp_corner(game, ground, {20, TOP, 1008, 510 - TOP}, "garden", both("The seed shop has more kinds for your beds.", "ร้านเมล็ดยังมีอีกหลายชนิดให้ปลูกในแปลง"));
}

// ---- produce: one is chosen, and sold beside the shelf ----

Rect cell_at(size_t place) { return {{4 + (CELL + GAP) * float(place % IN_ROW), 4 + (CELL + GAP) * float(place / IN_ROW)}, {CELL, CELL}}; }

void add_cell(Game& game, Node& shelf, size_t place, const std::string& crop, bool chosen, int plot) {
  Button& cell = named("FarmStored_" + crop, game.button(shelf, Text(), cell_at(place), [&game, crop, plot] { open(game, Tab::PRODUCE, crop, plot); }));
  if (chosen) warm_glass::color_button(cell, paper::glowing(14));
  const Value row = farm_rules::config()["crops"][crop];
  cell.titled(english(row["name"].text()));
  icon_visual::shadow(game.picture(cell, row["icon"].text(), {14, 9, 56, 56}));
  Label& count = game.label(cell, fill(exact("×%s"), format::grouped(game.profile->state["farm"]["produce"][crop].whole())), {2, CELL - 28, CELL - 8, 24}, 17).aligned(Across::RIGHT);
  ui_fonts::item_count(count);
  thai_wrap::fit(count, 17, 10, 1);
  new_marks::rim(game, cell, "produce:" + crop);
}

// It stands before its amount, however long that is.
void put_coin(PictureArea& coin, const Label& amount) {
  coin.position = {amount.position.x + amount.size.x - text_width(amount.text, amount.font(), amount.text_size) - 34, amount.position.y + 5};
}

PictureArea& add_coin(Game& game, Label& amount) {
  PictureArea& coin = game.picture(*amount.parent(), item_names::icon("coins"), {0, 0, 28, 28});
  put_coin(coin, amount);
  return coin;
}

void add_sale(Game& game, Panel& page, const std::string& crop, int plot) {
  const Value row = farm_rules::config()["crops"][crop];
  const int64_t stock = game.profile->state["farm"]["produce"][crop].whole(), price = row["sell"].whole();
  Panel& side = named("ProduceSell", sheet(page, SIDE, 20));
  Panel& badge = slip(side, {20, 20, 84, 84}, rgb(0xfff1d2), 20, WHITE, 2);
  icon_visual::shadow(game.picture(badge, row["icon"].text(), {10, 10, 64, 64}));
  thai_wrap::fit(game.heading(side, english(row["name"].text()), {120, 24, 226, 36}, 25), 25, 15, 1);
  game.label(side, "Produce", {120, 62, 226, 22}, 15, Game::INK_MUTED);
  auto fact = [&](float y, Text words, std::string value) -> Label& {
    game.label(side, std::move(words), {20, y, 170, 38}, 17, Game::INK_MUTED).align_down = Down::MIDDLE;
    side.add<ColorArea>(Game::INK.alpha(0.1)).place({20, y + 40, SIDE.width - 40, 1});
    return game.heading(side, exact(std::move(value)), {170, y, SIDE.width - 190, 38}, 20).aligned(Across::RIGHT);
  };
  fact(120, both("Owned", "มีอยู่"), "×" + format::grouped(stock));
  add_coin(game, fact(162, both("Price each", "ราคาขายต่อชิ้น"), format::grouped(price)));
  QuantityInput& how = named("ProduceSellInput", side.add<QuantityInput>(game, Rect{20, 222, 246, 46}, [stock] { return std::min(stock, farm_rules::MOST_AT_ONCE); }));
  Button& all = named("ProduceSellAll", game.button(side, both("All", "ทั้งหมด"), {272, 222, SIDE.width - 292, 46}, [how = Handle(how)] { if (how) how->set(how->limit()); }, 17));
  all.icon = Picture();                                // there is no room for it
  all.focusable = false;
  Label& total = named("ProduceSellTotal", fact(290, both("You receive", "ได้รับ"), ""));
  PictureArea& coin = add_coin(game, total);
  Button& sell = named("ConfirmSellProduce", game.button(side, "Sell", {20, 366, SIDE.width - 40, 62}, [&game, crop, plot, asked_for = how.asked_for()] {
    const int64_t count = asked_for();
    if (count > 0 && farm_rules::action(*game.profile, "sell", crop, 0, int(count))) open(game, Tab::PRODUCE, crop, plot);
  }, 23));
  warm_glass::gold_button(sell);
  how.next = Handle(sell);
  how.changed.connect([&game, &how, &sell, &total, &coin, price] {
    sell.disabled = how.count() < 1 || game.profile->loadout_locked;
    total.text = exact(format::grouped(price * how.count()));
    put_coin(coin, total);
  });
  how.set(1);
  Button& market = named("ProduceSellMarket", game.button(side, "Sell on Market", {20, 440, SIDE.width - 40, 50}, [&game, crop] { places::open(game, "market", dict_of("produce", crop)); }, 18));
  if (!game.profile->online) {
    market.disabled = true;
    market.tip = "Available online only";
  }
}

void show_produce(Game& game, Panel& page, const std::vector<std::string>& all, std::string chosen, int plot) {
  Panel& ground = well(page, {16, 126, 672, 518}, 18, 0.08);
  Scroll& shelf = named("Entries", ground.add<Scroll>());
  shelf.place({9, 9, 656, 500});
  if (std::find(all.begin(), all.end(), chosen) == all.end()) chosen = all.empty() ? "" : all.front();
  for (size_t i = 0; i < all.size(); i++) add_cell(game, shelf.content(), i, all[i], all[i] == chosen, plot);
  const size_t rows = (std::max<size_t>(all.size(), LEAST_CELLS) + IN_ROW - 1) / IN_ROW;
  for (size_t i = all.size(); i < rows * IN_ROW; i++) well(shelf.content(), cell_at(i), 14, 0.05);
  shelf.content().size = {648, 8 + (CELL + GAP) * float(rows)};
  if (!chosen.empty()) return add_sale(game, page, chosen, plot);
  Label& none = game.label(sheet(page, SIDE, 20), both("No produce yet. Harvest your plots first.", "ยังไม่มีผลผลิต เก็บเกี่ยวจากแปลงก่อนนะ"),
      {30, 0, SIDE.width - 60, SIDE.height}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  none.wrap = true;
}

}  // namespace

void open(Game& game, Tab tab, std::string chosen, int plot) {
  farm_rules::initialize(game.profile->state);
  game.menu_route("garden:storage", [&game, tab, chosen, plot] { open(game, tab, chosen, plot); });
  Panel& page = named("GardenStorage", game.open_modal("GARDEN STORAGE", 660, 1080, false));
  Garden::stand_behind(game);
  game.sign(page, "assets/ui/imagegen_v0769/base/item.png");
  new_marks::visit(game, bucket(tab));
  tabs(game, page, {30, 80, 400, 46}, {{"Seeds", signs::garden("seeds"), [&game] { return new_marks::waits(game, "seeds"); }},
      {"Produce", {}, [&game] { return new_marks::waits(game, "produce"); }}}, tab == Tab::PRODUCE,
       [&game, plot](int which) { open(game, which ? Tab::PRODUCE : Tab::SEEDS, "", plot); });
  const std::vector<std::string> all = held(game, tab);
  if (tab == Tab::SEEDS) show_seeds(game, page, all, plot);
  else show_produce(game, page, all, chosen, plot);
}

places::List places_here() {
  static const places::Place LIST[] = {{"storage", [](Game& game, const Value& with) {
    open(game, with["tab"].text() == "produce" ? Tab::PRODUCE : Tab::SEEDS, with["crop"].text(), int(with["plot"].whole(-1)));
  }}};
  return LIST;
}

}  // namespace storage_page
