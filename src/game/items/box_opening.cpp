#include "game/items/box_opening.h"
#include "base/module_state.h"
#include "game/hub/game.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/start/web_extra.h"

namespace box_opening {
namespace {

constexpr size_t SHOWN_AT_ONCE = 10;
constexpr const char* PENDING = "pending";

ModuleState<Pages> pages;

void show_inventory(Game& game) {
  game.result_exit = nullptr;
  if (pages->inventory) pages->inventory(game);
  else game.close_modal();
}

// The cards on show were seen: the next ones, if any.
void go_on(Game& game) {
  if (!pass_rules::acknowledge_box(*game.profile)) return;
  if (game.profile->state["box_reveal"].empty()) show_inventory(game);
  else open(game, PENDING);
}

}  // namespace

void set_pages(Pages known) { *pages = std::move(known); }

Task open(Game& game, std::string box_id, int quantity) {
  if (!pages->reveal) co_return;  // before anything is spent
  bool ready = co_await web_extra::wait(game, web_extra::GACHA);
  if (!ready) co_return;
  Value cards = pass_rules::open_box(*game.profile, game.content, box_id, game.rng, quantity);
  if (cards.empty()) co_return;
  Value first = Value::list();
  for (size_t i = 0; i < std::min(cards.size(), SHOWN_AT_ONCE); i++) first.push(cards[i]);
  pages->reveal(game, first, [&game] { go_on(game); });

  // Leaving in any other way keeps the rest for later.
  game.result_exit = [&game] { show_inventory(game); };
  if (Button* next = game.find<Button>("GachaBack"); next && cards.size() > SHOWN_AT_ONCE) next->text = "Next";
}

}  // namespace box_opening
