#include "game/farm/seed_shop.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/module_state.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tween.h"
#include "game/farm/garden.h"
#include "game/farm/seed_card.h"
#include "game/farm/storage_page.h"
#include "game/goods/amounts.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/glass_tooltips.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/question.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace seed_shop {
namespace {

constexpr double NOTE_STAYS = 4, NOTE_FADES = 0.6;

struct Note { Text words; std::string icon; double until = 0; };
ModuleState<Note> bought;                              // it outlives the page, which is built anew after each purchase

// It hangs from the page's upper rim, in nobody's way.
void add_note(Game& game, Panel& page) {
  const double left = bought->until - clocks::running();
  if (left <= 0) return;
  const float wide = text_width(bought->words, ui_fonts::bold(), 17) + 74;
  Panel& note = named("SeedBoughtNote", slip(page, {(page.size.x - wide) / 2, -6, wide, 38}, rgb(0xc9efc0), 19, WHITE, 2));
  game.picture(note, bought->icon, {14, 5, 28, 28});
  game.heading(note, bought->words, {46, 0, wide - 62, 38}, 17, lit(rgb(0x1f6b35))).aligned(Across::CENTRE);
  tween(note).wait(std::max(0.0, left - NOTE_FADES)).fade(note, 0, std::min(left, NOTE_FADES)).call([&note] { note.remove(); });
}

// ---- one crop: how many bags? ----

void buy(Game& game, const std::string& crop, int64_t count) {
  if (count < 1 || !farm_rules::action(*game.profile, "buy_seed", crop, 0, int(count))) return;
  const Value row = farm_rules::config()["crops"][crop];
  *bought = {fill(exact("%s %s ×%s"), Text("Bought"), english(row["name"].text()), format::grouped(count)), row["icon"].text(), clocks::running() + NOTE_STAYS};
  open(game);
}

void add_goods(Game& game, Panel& page, const std::string& crop) {
  const Value row = farm_rules::config()["crops"][crop];
  Panel& ground = sheet(page, {20, 72, 520, 96}, 18);
  icon_visual::shadow(game.picture(ground, signs::garden("seed_bag"), {12, 6, 84, 84}));
  game.picture(ground, row["icon"].text(), {33, 40, 42, 42});
  thai_wrap::fit(game.heading(ground, english(row["name"].text()), {108, 12, 390, 36}, 25), 25, 15, 1);
  game.picture(ground, item_names::icon("coins"), {108, 55, 26, 26});
  const Text each = fill(exact("%s  %s"), format::grouped(row["price"].whole()), both("each", "ต่อซอง"));
  game.heading(ground, each, {140, 54, 150, 28}, 17).align_down = Down::MIDDLE;
  const Text have = ::fill(exact("%s %s"), both("Have", "มี"), format::grouped(game.profile->state["coins"].whole()));
  const float wide = text_width(have, ui_fonts::bold(), 16);
  game.picture(ground, item_names::icon("coins"), {500 - wide - 30, 56, 24, 24});
  named("SeedWallet", game.heading(ground, have, {500 - wide, 54, wide + 4, 28}, 16, Game::INK_MUTED)).align_down = Down::MIDDLE;
}

// ---- the shelves ----

void add_purse(Game& game, Panel& page) {
  constexpr float AROUND = 64, GAP = 10;
  const Value& state = game.profile->state;
  float right = 942;
  int place = 1;
  for (const auto& [id, amount] : {std::pair("diamonds", outpost_shop::cash_total(state)), std::pair("coins", state["coins"].whole())}) {
    const float wide = AROUND + text_width(exact(format::grouped(amount)), ui_fonts::bold(), 18);
    named("GardenCurrency_" + std::to_string(place--), amount_chip(game, page, {right - wide, 18, wide, 42}, id, amount));
    right -= wide + GAP;
  }
}

void buy_sprinkler(Game& game, int64_t price) {
  const Question question{both("Permanent sprinkler", "สปริงเกอร์ถาวร"), fill(both("Buy it for %s Cash? It will water all beds from then on.", "ซื้อด้วย %s แคชไหม? จากนี้มันจะรดน้ำทุกแปลงให้เอง"), format::grouped(price)), "Buy"};
  ask(game, question, [&game] {
    if (farm_rules::action(*game.profile, "sprinkler")) open(game);
  });
}

void add_sprinkler(Game& game, Node& shelf) {
  const Value& state = game.profile->state;
  const int64_t price = farm_rules::config()["sprinkler_price"].whole();
  const bool owned = state["farm"]["sprinkler"].flag();
  const Color tone = rgb(0x62bdf0);
  Panel& card = named("SprinklerCard", shelf.add<Panel>(seed_card::paper(tone, owned)));
  card.place(seed_card::place_of(0));
  seed_card::add_title(game, card, "Permanent sprinkler", tone, owned);
  icon_visual::shadow(game.picture(card, signs::garden("sprinkler"), {44, 34, 108, 108}));
  named("SprinklerOwned", game.heading(card, exact(owned ? "1/1" : "0/1"), {8, 146, 180, 22}, 15, inked(rgb(0x2a6f9c)))).aligned(Across::CENTRE);
  named("BuyGardenSprinkler", seed_card::add_price(game, card, "diamonds", price, owned || outpost_shop::cash_total(state) < price, [&game, price] { buy_sprinkler(game, price); }));
}

// From when on a seed is sold.
void say_when(Control& locked, int64_t level) {
  const Text words = fill("Unlocks at Garden Lv.%d", level);
  glass_tooltips::card(locked, words, [words](Column& rows) {
    constexpr float ICON = 42;
    Row& row = rows.add<Row>(10);
    row.add<PictureArea>(pictures::load("assets/ui/imagegen_v0769/base/lock.png")).least = Vec2(ICON, ICON);
    Label& label = row.add<Label>(words, 17, warm_glass::TIP_INK);
    label.align_down = Down::MIDDLE;
    label.set_font(ui_fonts::bold());
  });
}

void add_crop(Game& game, Node& shelf, int place, const std::string& crop, const Value& row) {
  const bool shut = farm_rules::level(game.profile->state["farm"]) < row["level"].whole();
  const Color tone = seed_card::tone(crop);
  Panel& card = named("SeedCard_" + crop, shelf.add<Panel>(seed_card::paper(tone, shut)));
  card.place(seed_card::place_of(place));
  seed_card::add_title(game, card, english(row["name"].text()), tone, shut);
  seed_card::add_bag(game, card, crop, shut);
  seed_card::add_note(game, card, fill("Lv.%d · %d min", row["level"].whole(), row["seconds"].whole() / 60), shut ? inked(rgb(0xb4523f)) : seed_card::ink(tone));
  Button& price = named("BuySeed_" + crop, seed_card::add_price(game, card, "coins", row["price"].whole(), most(game, crop) < 1, [&game, crop] { open_purchase(game, crop); }));
  if (!shut) return;
  card.pointer = Pointer::STOP;
  for (Control* part : {static_cast<Control*>(&card), static_cast<Control*>(&price)}) say_when(*part, row["level"].whole());
}

int add_produce(Game& game, Node& shelf) {
  int place = 0;
  const Value& farm = game.profile->state["farm"];
  const Value crops = farm_rules::config()["crops"];
  for (const auto& [crop, row] : crops.entries()) {
    const int64_t held = farm["produce"][crop].whole();
    if (held < 1) continue;
    const Color tone = seed_card::tone(crop);
    Panel& card = shelf.add<Panel>(seed_card::paper(tone));
    card.place(seed_card::place_of(place++));
    seed_card::add_title(game, card, english(row["name"].text()), tone);
    icon_visual::shadow(game.picture(card, row["icon"].text(), {50, 42, 96, 96}));
    game.heading(card, fill(exact("×%s"), format::grouped(held)), {8, 142, 180, 26}, 20).aligned(Across::CENTRE);
    named("SellProduce_" + crop, seed_card::add_price(game, card, "coins", row["sell"].whole(), false, [&game, crop = crop] { storage_page::open(game, storage_page::Tab::PRODUCE, crop); }));
  }
  return place;
}

}  // namespace

int64_t most(const Game& game, const std::string& crop) {
  const Value &state = game.profile->state, &farm = state["farm"];
  const Value row = farm_rules::config()["crops"][crop];
  if (farm_rules::level(farm) < row["level"].whole()) return 0;
  return std::max<int64_t>(0, std::min({farm_rules::MOST_AT_ONCE, state["coins"].whole() / std::max<int64_t>(1, row["price"].whole()), farm_rules::LIMIT - farm["seeds"][crop].whole()}));
}

void open_purchase(Game& game, const std::string& crop) {
  game.menu_route("garden:buy:" + crop, [&game, crop] { open_purchase(game, crop); });
  Panel& page = named("SeedPurchase", game.open_modal("Purchase", 472, 560, false));
  game.result_exit = [&game] { open(game); };
  add_goods(game, page, crop);

  const int64_t price = farm_rules::config()["crops"][crop]["price"].whole(), most_now = std::max<int64_t>(1, most(game, crop));
  game.heading(page, "Quantity", {24, 184, 150, 48}, 18).align_down = Down::MIDDLE;
  QuantityInput& how = named("SeedQuantity", page.add<QuantityInput>(game, Rect{240, 184, 300, 48}, [&game, crop] { return most(game, crop); }));
  how.leaps = how.corrects = true;
  Slider& slider = named("SeedSlider", page.add<Slider>(1, double(most_now), 1));
  slider.place({20, 244, 520, 26});
  slider.editable = most_now > 1;
  slider.focusable = false;
  slider.changed.connect([&how](double to) { if (int64_t(to) != how.wanted()) how.set(int64_t(to)); });
  game.label(page, exact("1"), {24, 270, 100, 20}, 14, Game::INK_MUTED);
  if (most_now > 2) game.label(page, exact(format::grouped(std::max<int64_t>(1, most_now / 2))), {200, 270, 160, 20}, 14, Game::INK_MUTED).align = Across::CENTRE;
  game.label(page, fill(exact("%s %s"), format::grouped(most_now), both("Max", "สูงสุด")), {336, 270, 200, 20}, 14, Game::INK_MUTED).align = Across::RIGHT;

  std::vector<Button*> adds;
  float x = 20;
  for (const int64_t more : {5, 10, 50, 100}) {
    adds.push_back(&named("SeedAdd_" + std::to_string(more),
        game.button(page, fill(exact("+%d"), more), {x, 298, 98, 42}, [how = Handle(how), more] { if (how) how->set(how->wanted() + more); }, 18)));
    x += 105.5f;
  }
  adds.push_back(&named("SeedMax", game.button(page, both("Max", "สูงสุด"), {x, 298, 98, 42}, [how = Handle(how)] { if (how) how->set(how->limit()); }, 18)));
  for (Button* add : adds) add->focusable = false;

  game.heading(page, "Total", {24, 352, 150, 36}, 19).align_down = Down::MIDDLE;
  Label& total = named("SeedTotal", game.heading(page, Text(), {300, 352, 236, 36}, 23)).aligned(Across::RIGHT);
  PictureArea& coin = game.picture(page, item_names::icon("coins"), {0, 355, 30, 30});
  named("SeedCancel", as(Means::CANCEL, game.button(page, "Cancel", {20, 398, 170, 56}, [&game] { open(game); }, 20)));
  Button& go = named("SeedConfirm", game.button(page, "Buy", {202, 398, 338, 56}, [&game, crop, count = how.asked_for()] { buy(game, crop, count()); }, 25));
  warm_glass::gold_button(go);
  how.next = Handle(go);
  how.changed.connect([&how, &slider, &total, &coin, &go, adds, price] {
    const int64_t count = how.count();
    go.disabled = count < 1;
    total.text = count < 1 ? exact("?") : exact(format::grouped(price * count));
    coin.position.x = 536 - text_width(total.text, total.font(), total.text_size) - 40;
    for (Button* add : adds) add->disabled = how.wanted() >= how.limit();
    adds.back()->disabled = how.limit() < 1 || how.wanted() == how.limit();  // "Max" also brings back who wrote too much
    if (count > 0) slider.set_value(double(count));
  });
  how.set(1);
}

void open(Game& game, bool sells) {
  farm_rules::initialize(game.profile->state);
  game.menu_route("garden:shop", [&game, sells] { open(game, sells); });
  Panel& page = named("SeedShop", game.open_modal("SEED SHOP", 660, 1080, false));
  Garden::stand_behind(game);
  game.sign(page, signs::garden("seed_bag"));
  add_purse(game, page);
  tabs(game, page, {30, 70, 400, 42}, {{"Buy"}, {"Sell"}}, sells, [&game](int which) { open(game, which == 1); });
  Panel& ground = well(page, {16, 112, 1048, 532}, 18, 0.08);
  Scroll& shelf = named("Entries", ground.add<Scroll>());
  shelf.place({9, 9, 1036, 514});
  int place = 0;
  if (sells) {
    place = add_produce(game, shelf.content());
    if (!place) game.label(ground, "No produce to sell", {0, 40, 1048, 60}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
    const float below = place ? 9 + seed_card::place_of(0).bottom() + 16 : 110;
    if (place <= seed_card::IN_ROW) camp_corner(game, ground, {20, below, 1008, 510 - below}, "market", both("The van takes your harvest to town.", "รถจะนำผลผลิตของคุณไปขายในเมือง"));
  } else {
    add_sprinkler(game, shelf.content());
    const Value crops = farm_rules::config()["crops"];
    for (const auto& [crop, row] : crops.entries()) add_crop(game, shelf.content(), ++place, crop, row);
    place++;
  }
  shelf.content().size = {1028, 8 + (seed_card::HIGH + 12) * float((place + seed_card::IN_ROW - 1) / seed_card::IN_ROW)};
  add_note(game, page);
}

places::List places_here() {
  static const places::Place LIST[] = {{"seeds", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace seed_shop
