#include "game/trade/wallet.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/dusk.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace wallet {
namespace {

constexpr const char* NAME = "CashWalletPopup";
constexpr int ABOVE_PAGES = 150;
constexpr Vec2 CARD{480, 330};
constexpr float EDGE = 24, WIDE = CARD.x - 2 * EDGE;

Panel& add_card(Control& shade) {
  Panel& card = named("CashWalletCard", card_before_dusk(shade, {(Game::CANVAS - CARD) / 2, CARD}, 18));
  BoxStyle style = card.style;
  style.border = rgb(0xe2c27a);
  style.border_width = 2;
  card.style = style;
  return card;
}

void fill_row(Game& game, Panel& row, Text caption, int64_t amount, Color ink, const char* name) {
  row.name = std::string(name) + "Row";
  game.picture(row, item_names::icon("diamonds"), {12, 11, 32, 32});
  game.label(row, std::move(caption), {56, 0, 190, row.size.y}, 17).aligned(Across::LEFT);
  named(name, game.heading(row, exact(format::grouped(amount)), {240, 0, row.size.x - 256, row.size.y}, 22, ink)).aligned(Across::RIGHT);
}

}  // namespace

void open(Game& game) {
  Control& shade = wait_beneath(game, NAME, ABOVE_PAGES);
  const auto held = outpost_shop::cash_split(game.profile->state);
  Panel& card = add_card(shade);
  game.heading(card, both("My Cash", "แคชของฉัน"), {EDGE, 16, WIDE, 38}, 24).aligned(Across::LEFT);
  fill_row(game, well(card, {EDGE, 62, WIDE, 54}, 14), both("Top-up Cash", "แคชเติมเงิน"), held.topup, Game::INK, "CashWalletTopup");
  Panel& earned = card.add<Panel>(BoxStyle::flat(warm_glass::DARK ? Color(0.25, 0.6, 0.36, 0.28) : rgb(0xe3f3e6), 14));
  earned.place({EDGE, 124, WIDE, 54});
  fill_row(game, earned, both("Market Cash", "แคชตลาด"), held.market, lit(warm_glass::GOOD_INK), "CashWalletMarket");
  Label& note = game.label(card, both("Market Cash is what you earn from market sales. It is added for you and buys everything top-up Cash buys (Market Cash is used first).",
                                      "แคชตลาด = เงินจากการขายของในตลาด เข้าให้อัตโนมัติ ใช้ซื้อได้ทุกอย่างเหมือนแคชเติมเงิน (หักแคชตลาดก่อน)"),
                           {EDGE, 184, WIDE, 72}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  note.wrap = true;

  constexpr float BUTTON = (WIDE - EDGE) / 2, ROW = CARD.y - 46 - 18;
  // Signed in, a press may run again once the server has spoken: by then the card has gone.
  auto leave = [shade = Handle<Control>(shade)] { if (shade) motion::go(*shade); };
  Button& close = named("CashWalletClose", as(Means::CLOSE, game.button(card, both("Close", "ปิด"), {EDGE, ROW, BUTTON, 46}, leave, 18)));
  warm_glass::on_paper(close);
  Button& market = named("CashWalletGo", game.button(card, both("Go to Market", "ไปตลาด"), {2 * EDGE + BUTTON, ROW, BUTTON, 46}, [&game, leave] {
    leave();
    places::open(game, "market");
  }, 18));
  warm_glass::gold_button(market);
  enlarge_on_phone(card, Game::CANVAS);
  motion::come(shade, card);
}

}  // namespace wallet
