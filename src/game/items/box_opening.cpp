#include "game/items/box_opening.h"
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/start/web_extra.h"

namespace box_opening {
namespace {

constexpr const char* PENDING = "pending";

void show_things(Game& game) {
  game.result_exit = nullptr;
  places::open(game, "items", dict_of("tab", "things"));
}

// The cards on show were seen: the next ones, if any.
void go_on(Game& game) {
  if (!pass_rules::acknowledge_box(*game.profile)) return;
  if (game.profile->state["box_reveal"].empty()) show_things(game);
  else open(game, PENDING);
}

}  // namespace

Task open(Game& game, std::string box_id, int quantity) {
  bool ready = co_await web_extra::wait(game, web_extra::GACHA);
  if (!ready) co_return;
  Value cards = pass_rules::open_box(*game.profile, game.content, box_id, game.rng, quantity);
  if (cards.empty()) co_return;
  Value first = Value::list();
  for (size_t i = 0; i < std::min(cards.size(), reveal_page::MOST); i++) first.push(cards[i]);
  reveal_page::open(game, {.rewards = first, .back = [&game] { go_on(game); }, .source = "box"});

  // Leaving in any other way keeps the rest for later.
  game.result_exit = [&game] { show_things(game); };
  if (Button* next = game.find<Button>(reveal_page::BACK); next && cards.size() > reveal_page::MOST) {
    next->text = "Next";
    menu_icons::apply(*next, "Next");
  }
}

}  // namespace box_opening
