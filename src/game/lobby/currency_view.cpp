#include "game/lobby/currency_view.h"
#include "base/format.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace currency_view {

int64_t amount_of(const Game& game, std::string_view id) {
  const Value& state = game.profile->state;
  return id == "diamonds" ? outpost_shop::cash_total(state) : state[id].whole();
}

void open(Game& game) {
  game.menu_route("currency", [&game] { open(game); });
  Panel& body = game.open_modal("CURRENCY", 600, 700);
  float y = 90;
  for (const item_names::Currency& currency : item_names::CURRENCIES) {
    game.panel(body, {30, y, 640, 56}, Game::GLASS_CLEAR);
    game.picture(body, currency.icon, {43, y + 5, 46, 46});
    game.label(body, english(currency.name), {108, y + 10, 270, 36}, 22).aligned(Across::LEFT);
    game.label(body, exact(format::grouped(amount_of(game, currency.id))), {389, y + 10, 255, 36}, 23).aligned(Across::RIGHT);
    y += 65;
  }
}

void show_currency(Game& game) {
  struct Row { const char* id; Text name; };
  const Row rows[] = {{"coins", "Gold"}, {"tickets", "Draw tickets"}, {"crystals", "Crystals"}, {"diamonds", "Cash"}};
  game.menu_route("currency", [&game] { show_currency(game); });
  Panel& body = game.open_modal("CURRENCY", 480, 620, false);
  float y = 86;
  for (const Row& row : rows) {
    Panel& line = game.panel(body, {28, y, 564, 76});
    game.picture(line, item_names::icon(row.id), {14, 10, 56, 56});
    game.label(line, row.name, {88, 0, 220, 76}, 21).aligned(Across::LEFT);
    game.heading(line, exact(format::grouped(amount_of(game, row.id))), {300, 0, 240, 76}, 25).aligned(Across::RIGHT);
    y += 88;
  }
}

}  // namespace currency_view
