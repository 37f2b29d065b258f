#include "game/hub/keys.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hud_look.h"
#include "game/hud/skill_slots.h"
#include "game/lobby/camp.h"
#include "game/rules/player_profile.h"
#include "game/run/pace.h"
#include "game/sound/game_audio.h"

namespace {

// As the button would that does the same.
void click(Game& game, const char* cue) { if (game.sfx) game.sfx->play(cue); }

void use_in_fight(Game& game, Key key) {
  constexpr Key SKILLS[] = {Key::Q, Key::W, Key::E};
  if (key == Key::F && battle::on(game)) game.fight.weapon.reload();
  const std::vector<size_t> order = skill_slots::order(game);
  for (size_t place = 0; place < order.size(); place++) if (key == SKILLS[place]) skill_slots::use(game, order[place]);
  for (size_t place = 0; place < game.gains.items.bag.size(); place++) {
    if (key != Key(size_t(Key::DIGIT_1) + place) || !game.gains.items.bag[place].item || run_items::use(game, place)) continue;
    if (Control* slot = game.find<Control>("RunItemSlot_" + std::to_string(place))) hud_look::refuse(game, *slot);  // as after a click
  }
}

void go_back(Game& game) {
  click(game, game.modal ? "ui_back" : "click");
  if (game.modal) game.menu_back();
  else places::open(game, game.base_menu && game.base_menu->child("Garden") ? "garden_menu" : "menu");
}

// What only developers can do: hurry a run, and turn the hour in the camp.
bool try_out(Game& game, Key key) {
  if (game.modal || !game.dev_tools_enabled()) return false;
  if (key == Key::F4 && !game.base_menu) pace::toggle_test(game);
  else if (key == Key::T && game.base_menu) camp::turn_hour(game);
  else return false;
  return true;
}

}  // namespace

bool keys::take(Game& game, const InputEvent& event) {
  if (event.repeated || game.login_gate_open() || authoring::lays_out(game)) return false;
  const bool fights = battle::on(game) && !game.modal;  // what drops in an endless run is sent meanwhile
  const bool over = !game.base_menu && is_over(game.phase);  // the summary is left by its own buttons
  if (game.stage_loading) return true;
  if (game.profile->online && game.profile->online->busy() && !fights) {
    if (event.key == Key::ESCAPE && !over) game.perform([&game] { go_back(game); });  // as by a button
    return true;
  }
  if (try_out(game, event.key)) return true;
  if (event.key == Key::ENTER && !game.modal && !game.tree().focus() && camp::play(game)) return true;  // and on through every page to the fight
  if (!game.base_menu && !game.modal) use_in_fight(game, event.key);
  if (event.key != Key::ESCAPE || over) return false;
  if (!game.gacha_animating) go_back(game);
  return true;
}
