/*
 * Shows the run's offers and the reroll button, and passes presses on to run_economy by index. The
 * box owns no goods: update() boils each offer down to Facts, compares them with those last shown,
 * and calls show() only where they differ. Changed goods also start settles_, which blocks buying
 * for a moment. In show_clock() the ring is set at each update, but the texts again only when
 * their numbers change. The constructor creates all the controls before its update(0), which
 * relies on them.
 */
#include "game/hud/shop_box.h"
#include "base/duration.h"
#include "base/maths.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hud/hud_room.h"
#include "game/hud/shop_offer_card.h"
#include "game/look/icon_trim.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"
#include "game/look/warm_glass.h"

namespace {

constexpr hud_room::Two<Rect> AT{{1022, 568, 238, 136}, {1042, 552, 230, 162}};
constexpr const char* COIN = "assets/ui/imagegen_v0769/hud/silver.png";
constexpr const char* LOCK = "assets/ui/imagegen_v0769/base/lock_grey.png";
constexpr double NEW = 0.9;                            // seconds in which a hand on its way to the old goods sees that they have gone

// Three in a row, and three below that are locked. On a small window two beside each other, the last one with other goods.
struct Shelf { Rect first; Vec2 step; size_t in_a_row; };
constexpr hud_room::Two<Shelf> SHELF{{{8, 24, 48, 48}, {54, 52}, 3}, {{0, 0, 112, 78}, {118, 84}, 2}};

struct Offered { Rect sign, coin, price, full; Vec2 tick; float tick_radius; int text, least; };
// The rectangle for the limit text lies across the coin's, which works only because show() hides
// the coin when an offer is full. The last two numbers are the price's text size and the least it
// may shrink to.
constexpr hud_room::Two<Offered> OFFERED{{{9, 2, 30, 30}, {7, 34, 12, 12}, {20, 33, 27, 14}, {2, 33, 44, 14}, {43, 5}, 8.6f, 12, 7},
                                         {{6, 12, 54, 54}, {74, 12, 22, 22}, {58, 38, 54, 28}, {56, 24, 54, 30}, {100, 12}, 13, 22, 17}};

// The ring shows how long these goods stay. On a small window it lies on its button, elsewhere around it.
struct Other { Rect button, ring, sign, cost, coin, clock; float radius; int cost_text, clock_text; };
constexpr hud_room::Two<Other> OTHER{{{178, 30, 46, 46}, {-7, -7, 60, 60}, {13, 4, 20, 20}, {7, 25, 22, 13}, {30, 26, 11, 11}, {190, 88, 46, 26}, 23, 10, 14},
                                     {{118, 84, 112, 78}, {4, 14, 50, 50}, {17, 27, 24, 24}, {54, 10, 28, 28}, {84, 13, 22, 22}, {172, 124, 56, 28}, 10, 22, 19}};

// Counts places from zero, row by row. On the ordinary window place 4 is column 4 % 3 = 1, row 4 /
// 3 = 1, so it starts at {8 + 54, 24 + 52} = {62, 76}; on a small one place 2 begins the second
// row at {0, 84}, left of the reroll button at {118, 84}.
Rect offer_at(const Game& game, size_t place) {
  const Shelf& shelf = SHELF[game];
  return shelf.first.moved(shelf.step * Vec2(place % shelf.in_a_row, place / shelf.in_a_row));
}

}  // namespace

// Keeps a reference to colours, which show() reads on later updates, so they must outlive the box.
ShopBox::ShopBox(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "HudShop";
  place(AT[game]);
  Panel& body = named("HudShopPanel", hud_look::sheet(game, *this, {Vec2(), size}, "Shop", colours));
  for (size_t i = 0; i < offers_.size(); i++) add_offer(body, i);
  for (size_t i = offers_.size(); i < 2 * offers_.size() && !game.hud.room.small; i++) {
    Button& locked = named("HudOffer_" + std::to_string(i), body.add<Button>());
    locked.place(offer_at(game, i));
    locked.disabled = true;
    locked.tip = "Locked shop slot";
    warm_glass::color_button(locked, hud_look::box(colours.rim.alpha(0.18), colours.rim.alpha(0.45), 1, 10));
    game.picture(locked, LOCK, {15, 15, 18, 18}).tint = WHITE.alpha(0.55);
  }
  add_reroll(body);
  runtime_layout::register_layout(game, "field_shop", "Field shop", *this);
  update(0);
}

void ShopBox::add_offer(Panel& body, size_t index) {
  Offer& offer = offers_[index];
  offer.button = &named("HudOffer_" + std::to_string(index), body.add<Button>());
  const Offered& look = OFFERED[game_];
  offer.button->place(offer_at(game_, index));
  offer.button->pressed.connect([&game = game_, index] { run_economy::buy_offer(game, index); });
  shop_offer_card::attach(game_, *offer.button, index);
  offer.icon = &offer.button->add<PictureArea>();
  offer.icon->place(look.sign);
  offer.coin = &game_.picture(*offer.button, COIN, look.coin);
  offer.price = &game_.heading(*offer.button, Text(), look.price, look.text);
  offer.price->align_down = Down::MIDDLE;
  offer.tick = &tick(*offer.button, look.tick, look.tick_radius);
  // Starts as an empty place, matching the default Facts in shown: update() draws only
  // differences, so a place without goods would otherwise never be set up.
  show(offer, {});
}

void ShopBox::add_reroll(Panel& body) {
  const Other& look = OTHER[game_];
  const bool small = game_.hud.room.small;
  reroll_ = &named("HudReroll", body.add<Button>());
  reroll_->place(look.button);
  reroll_->pressed.connect([&game = game_] { run_economy::reroll(game); });
  warm_glass::color_button(*reroll_, hud_look::box(colours_.card, colours_.rim, 1, look.radius, {colours_.shadow.alpha(0.12), 2, 1}));
  ring_ = &named("HudRerollRing", reroll_->add<ShopRing>());
  ring_->place(look.ring);
  ring_->ground = colours_.card;
  // On the ordinary window the ring is 60 wide around a button of 46, 7 over on each side, so it
  // goes behind; on a small one it lies within the button, which would cover it.
  ring_->behind_parent = !small;
  game_.picture(*reroll_, "assets/ui/v0827/refresh.png", look.sign);
  cost_ = &game_.heading(*reroll_, Text(), look.cost, look.cost_text, colours_.text).aligned(Across::RIGHT);
  game_.picture(*reroll_, COIN, look.coin);
  if (!small) body.add<Drawing>([ink = colours_.text](Canvas& canvas) { hud_look::draw_clock(canvas, {174, 94}, 14, ink); });
  clock_ = &game_.heading(body, Text(), look.clock, look.clock_text, colours_.text);
  clock_->align_down = Down::MIDDLE;
}

ShopBox::Facts ShopBox::facts(size_t index) const {
  const RunEconomy::Offer& offer = game_.gains.economy.offers[index];
  if (!offer.item) return {};
  // can_buy is false while the goods settle, which disables the button in show(). Once settles_
  // reaches 0 the Facts differ again, and show() can enable it.
  Facts now{offer.item, offer.sold, settles_ <= 0 && run_economy::can_buy_offer(game_, index)};
  now.too_dear = game_.gains.economy[Currency::SILVER] < offer.item->silver;
  // Left false for a sold offer, so that it keeps its price instead of the limit text.
  now.full = !offer.sold && run_economy::is_used_up(game_, *offer.item);
  return now;
}

void ShopBox::update(double seconds) {
  visible = game_.phase != Phase::SELECT && !game_.run.endless;  // the way back stands there, or the bag
  settles_ = std::max(0.0, settles_ - seconds);
  // Must run before the loop below, which overwrites shown. Another item restarts the wait, a sale
  // doesn't; goods found by the first update after building count as new too, since shown is still
  // empty.
  for (size_t i = 0; i < offers_.size(); i++) if (offers_[i].shown.item != game_.gains.economy.offers[i].item) settles_ = NEW;
  for (size_t i = 0; i < offers_.size(); i++) {
    const Facts now = facts(i);
    if (std::exchange(offers_[i].shown, now) != now) show(offers_[i], now);
  }
  show_clock();
}

// Its card is built anew when these words change.
Text ShopBox::tip_of(const Facts& now) {
  if (!now.item) return {};
  if (now.sold) return "SOLD";
  // The two patterns differ only in a blank at the end. It makes the words change when the silver
  // falls short or suffices again, and so has the card rebuilt with the right state.
  const Text words = fill(exact(now.too_dear ? "%s / %d %s " : "%s / %d %s"), now.item->description.text(), now.item->silver, Text("Silver"));
  return now.full ? fill(exact("%s\n%s"), words, shop_offer_card::run_limit(*now.item)) : words;
}

Text ShopBox::price_of(const Facts& now) {
  if (!now.item) return {};
  if (!now.full) return exact(now.item->silver);
  if (now.item->xp) return both("MAX", "สูงสุด");
  const int most = run_items::most_sweets();
  return fill(both("Max %d/%d", "ครบ %d/%d"), most, most);
}

void ShopBox::show(Offer& offer, const Facts& now) {
  const bool gone = now.sold || now.full;
  const BoxStyle rests = hud_look::box(colours_.sold, colours_.sold_rim, 1, 10), sells = hud_look::box(colours_.card, colours_.soft, 1, 10, {colours_.shadow.alpha(0.14), 3, 2});
  warm_glass::color_button(*offer.button, gone ? rests : sells);
  offer.button->disabled = !now.can_buy;
  offer.button->tip = tip_of(now);
  offer.icon->visible = now.item;
  offer.coin->visible = now.item && !now.full;
  if (now.item) offer.icon->picture = icon_trim::trimmed(pictures::load(now.item->icon));
  for (PictureArea* picture : {offer.icon, offer.coin}) picture->material = gone ? materials::grey(0.45) : Material();
  offer.price->text = price_of(now);
  const Offered& look = OFFERED[game_];
  offer.price->place(now.full ? look.full : look.price);
  offer.price->align = now.full || game_.hud.room.small ? Across::CENTRE : Across::LEFT;
  offer.price->ink = now.too_dear && !gone ? rgb(colours_.dark ? 0xff9a90 : 0xc63d3d) : colours_.text;
  offer.price->tint = WHITE.alpha(gone ? 0.45 : 1);
  hud_look::fit(*offer.price, look.text, look.least);
  offer.tick->visible = now.sold;
}

void ShopBox::show_clock() {
  const double left = game_.gains.economy.refreshes_in;
  ring_->set_progress(maths::clamp(left / run_economy::REFRESH_SECONDS, 0.0, 1.0));
  // settles_ counts down from NEW, so this locks the button for the first SETTLES seconds after a
  // change.
  reroll_->disabled = settles_ > NEW - SETTLES || !run_economy::can_reroll(game_);  // it means the same for all goods: others may be asked for sooner
  const int seconds = std::max(0, int(std::ceil(left))), cost = run_economy::reroll_cost(game_);
  // Both exchanges must run at each call, so they stand before any test. The shown values start at
  // -1, which the clock can't be, so the first call writes its text.
  const bool later = std::exchange(shown_seconds_, seconds) != seconds, dearer = std::exchange(shown_cost_, cost) != cost;
  if (later) clock_->text = exact(duration::minutes(seconds));
  if (later || dearer) reroll_->tip = fill("Reroll: %d Silver / auto refresh %.0fs", cost, double(seconds));
  if (!dearer) return;
  cost_->text = exact(cost);
  hud_look::fit(*cost_, OTHER[game_].cost_text, 8);
}
