/*
 * Shows three currencies, a tile that buys an upgrade and a tile that opens the card inventory.
 * The constructor builds them once; after that update reads the run's economy and rewrites just
 * what differs from the values last shown. Presses go straight to run_economy or places, and their
 * effect comes back through update, so the tiles never change the numbers themselves.
 */
#include "game/hud/purse.h"
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hud_room.h"
#include "game/hud/level_choice.h"
#include "game/look/ornaments.h"
#include "game/look/warm_glass.h"

namespace {

constexpr const char* SIGNS = "assets/ui/imagegen_v0769/";
// The two tiles stand side by side on an ordinary window and one above the other on a small one, 6
// apart both times: 660 + 74 + 6 = 740, and 552 + 78 + 6 = 636.
constexpr hud_room::Two<Rect> UPGRADE{{660, 596, 74, 82}, {558, 552, 132, 78}}, CARDS{{740, 596, 74, 82}, {558, 636, 132, 78}};
constexpr hud_room::Two<Rect> UPGRADE_SIGN{{20, 8, 34, 34}, {5, 23, 34, 34}}, CARDS_SIGN{{19, 7, 36, 36}, {5, 22, 34, 34}};

// A pill with a currency, and the way to the next one.
struct Pill { Rect at; float step; Rect sign, amount; int text, least; };
// The step is the width of a pill plus 4. On an ordinary window the pills start at 380, 472 and
// 564, and the last ends at 652, just before the upgrade tile at 660.
constexpr hud_room::Two<Pill> PILL{{{380, 676, 88, 28}, 92, {8, 3, 22, 22}, {32, 0, 46, 28}, 15, 9}, {{8, 674, 112, 40}, 116, {8, 7, 26, 26}, {36, 0, 66, 40}, 22, 17}};

// The tile that makes stronger: its words, and the badge with how often it has.
struct Tile { Rect badge, title, price; int level_text, text, price_text, least; };
constexpr hud_room::Two<Tile> TILE{{{51, 4, 19, 17}, {2, 44, 70, 16}, {2, 60, 70, 15}, 10, 12, 11, 8}, {{100, 3, 28, 22}, {37, 24, 89, 24}, {37, 47, 89, 24}, 19, 20, 20, 19}};
constexpr Color READY_INK = rgb(0x24452c), READY_BADGE = rgb(0xa9d8b0);

BoxStyle ready_tile(bool dark) { return dark ? hud_look::box(rgb(0x2c4a37), rgb(0x5fae78), 2, 14) : hud_look::box(rgb(0xe4f3e6), rgb(0x8cc79a), 2, 14); }

}  // namespace

Purse::Purse(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "Purse";
  size = Game::CANVAS;
  add_money();
  add_upgrade();
  add_cards();
  // Has to come last, since it writes to labels which the three methods above create. It fills
  // them before the first frame.
  update(0);
}

void Purse::add_money() {
  // The order must be the same here, in NAMES and in the list in update, because money_ and held_
  // are reached by the same index.
  constexpr Currency ALL[] = {Currency::SILVER, Currency::BLOOD, Currency::WOOD};
  const Text NAMES[] = {"Silver", "Blood", "Wood"};
  const Pill& look = PILL[game_];
  for (int i = 0; i < 3; i++) {
    const std::string& id = run_economy::name_of(ALL[i]);
    Panel& pill = named("HudCurrency_" + id, hud_look::panel(*this, look.at.moved({look.step * float(i), 0}), hud_look::box(colours_.card, colours_.rim, 1, look.at.height / 2)));
    pill.pointer = Pointer::PASS;
    pill.tip = NAMES[i];
    game_.picture(pill, std::string(SIGNS) + "hud/" + id + ".png", look.sign);
    money_[size_t(i)] = &game_.heading(pill, Text(), look.amount, look.text, colours_.body_ink).aligned(Across::RIGHT);
  }
}

void Purse::add_upgrade() {
  upgrade_ = &named("FieldUpgrade", add<Button>());
  const Tile& look = TILE[game_];
  upgrade_->place(UPGRADE[game_]);
  upgrade_->pressed.connect([&game = game_] { run_economy::upgrade(game); });
  pulse_ = &upgrade_->add<UpgradePulse>();
  game_.picture(*upgrade_, std::string(SIGNS) + "hud/equipment.png", UPGRADE_SIGN[game_]);
  badge_ = &hud_look::panel(*upgrade_, look.badge, hud_look::box(colours_.fill, CLEAR, 0, 8.5));
  level_ = &game_.heading(*badge_, Text(), Rect(Vec2(), look.badge.size()), look.level_text).aligned(Across::CENTRE);
  title_ = &game_.label(*upgrade_, "UPGRADE", look.title, look.text).aligned(Across::CENTRE);
  hud_look::fit(*title_, look.text, look.least);
  price_ = &game_.heading(*upgrade_, Text(), look.price, look.price_text).aligned(Across::CENTRE);
}

void Purse::add_cards() {
  Button& cards = named("HudInventory", add<Button>());
  const bool small = game_.hud.room.small;
  cards.place(CARDS[game_]);
  warm_glass::color_button(cards, hud_look::box(colours_.card, colours_.rim, 2, 14));
  cards.pressed.connect([&game = game_] { places::open(game, "run_cards"); });
  cards.titled("Completed sets / Card Inventory");
  game_.picture(cards, std::string(SIGNS) + "base/lucky_draw.png", CARDS_SIGN[game_]);  // not the rucksack again: that one is "Loadout"
  // The caption stands beside the sign on a small window, and below it otherwise, where the sign
  // ends at 7 + 36 = 43.
  Label& caption = game_.label(cards, "Card\nInventory", small ? Rect(38, 0, 90, 78) : Rect(0, 43, 74, 34), small ? 19 : 11, colours_.text).aligned(Across::CENTRE);
  caption.line_gap = -3;
  runtime_layout::register_layout(game_, "hud_inventory", "Inventory by equipment", cards);
}

void Purse::update(double) {
  constexpr Currency ALL[] = {Currency::SILVER, Currency::BLOOD, Currency::WOOD};
  for (size_t i = 0; i < money_.size(); i++) {
    // Any fraction is cut off before comparing, so going from 12.2 to 12.9 leaves the label alone.
    const int64_t now = int64_t(game_.gains.economy[ALL[i]]);
    // held_ starts at -1, so an amount of 0 is written the first time too.
    if (std::exchange(held_[i], now) == now) continue;
    money_[i]->text = exact(now);
    hud_look::fit(*money_[i], PILL[game_].text, PILL[game_].least);
  }
  // A change in these four values is what redraws the tile. Whatever else it shows, such as the
  // price, has to change together with one of them. The level of -1 in a new shown_ makes the
  // first update draw it.
  const Upgrade now{game_.gains.economy.upgrades, run_economy::can_upgrade(game_), run_economy::is_fully_upgraded(game_), LevelChoice::comes_first(game_)};
  if (std::exchange(shown_, now) != now) show(now);
}

void Purse::show(const Upgrade& now) {
  const Color ink = !now.ready ? colours_.text : colours_.dark ? rgb(0xc9f0d2) : READY_INK;
  warm_glass::color_button(*upgrade_, now.ready ? ready_tile(colours_.dark) : hud_look::box(colours_.card, colours_.rim, 2, 14));
  upgrade_->disabled = !now.ready;
  // The pulse calls for a press only if the upgrade can be paid and no level choice comes first;
  // the button itself can be pressed either way once it is ready.
  pulse_->set_enabled(now.ready && !now.waits);
  badge_->style = hud_look::box(now.ready ? READY_BADGE : colours_.fill, CLEAR, 0, 8.5);
  level_->text = exact(now.level);
  // A ready badge has the same pale green in the dark look and the light one, so its number keeps
  // the dark ink in both, unlike the title and price.
  level_->ink = now.ready ? READY_INK : colours_.head_ink;
  title_->ink = price_->ink = ink;
  const int cost = run_economy::upgrade_cost(game_);
  price_->text = now.done ? Text("MAX") : fill(exact("%d %s"), cost, Text("Blood"));
  hud_look::fit(*price_, TILE[game_].price_text, TILE[game_].least);
  const run_economy::Upgrade gained = run_economy::next_upgrade(game_);
  upgrade_->tip = now.done ? Text() : fill("STR / DEX / INT +%.1f / DEF +%.1f · %d Blood", gained.attribute, gained.defense, cost);
}
