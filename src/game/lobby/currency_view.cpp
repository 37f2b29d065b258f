#include "game/lobby/currency_view.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

void currency_view::open(Game& game) {
  game.menu_route("currency", [&game] { open(game); });
  Panel& body = game.open_modal("CURRENCY", 600, 700);
  const Value& state = game.profile->state;
  for (float y = 90; const Item& item : ITEMS) {
    game.panel(body, {30, y, 640, 56}, Game::GLASS_CLEAR);
    game.picture(body, item.icon, {43, y + 5, 46, 46});
    game.label(body, english(item.caption), {108, y + 10, 270, 36}, 22).aligned(Across::LEFT);
    int64_t amount = item.key == std::string_view("diamonds") ? outpost_shop::cash_total(state) : state[item.key].whole();
    game.label(body, exact(amount), {389, y + 10, 255, 36}, 23).aligned(Across::RIGHT);
    y += 65;
  }
}
