#include "game/hub/pause_menu.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/online/account_page.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/raid_result_page.h"
#include "game/run/run_summary.h"
#include "game/run/settlement.h"
#include "game/start/community_badges.h"

namespace pause_menu {

void menu(Game& game) {
  constexpr float TOP = 86, STEP = 65, BADGES = 98;
  constexpr Vec2 SIZE{370, 50};
  const bool in_run = game.profile->loadout_locked || game.phase != Phase::SELECT, profiles = game.dev_tools_enabled() && !in_run;
  game.menu_route("pause", [&game] { menu(game); });
  const bool away = !game.base_menu, accounts = !away && !in_run && game.online_client && game.online_client->address.possible();
  Panel& body = game.open_modal("MENU", TOP + STEP * float(3 + profiles + away + accounts) + BADGES);
  Vec2 at{94, TOP};
  auto add = [&at](const char* name, Button& button) -> Button& {
    button.name = name;
    menu_icons::in_column(button, 126);
    at.y += STEP;
    return button;
  };
  add("MenuResume", game.button(body, "Resume", {at, SIZE}, [&game] { game.close_modal(); })).take_focus();
  if (profiles) add("MenuProfiles", places::button(game, body, "Profiles", {at, SIZE}, "profiles"));
  add("MenuSettings", places::button(game, body, "Settings", {at, SIZE}, "settings"));
  if (away) add("MenuReturnToBase", game.button(body, "Main Menu", {at, SIZE}, [&game] { journey::confirm_base(game); }));
  if (accounts) add("MenuLogout", game.button(body, "Log out", {at, SIZE}, [&game, &body] { account_page::ask_to_sign_out(game, body); })).disabled = !game.profile->online;
  add("MenuQuit", game.button(body, "Quit game", {at, SIZE}, [&game] { confirm_quit(game); }));
  community_badges::add(game, body, {214, at.y - 1});
}

namespace {

constexpr double LAST_CLAIM = 3, BETWEEN_LOOKS = 0.1;  // seconds for which a server may take its time

// After the end of a run only its summary leads on.
void leave_or_stay(Game& game) {
  const bool over = game.phase == Phase::WON || game.phase == Phase::LOST;
  if (over && game.fight.raid.stage == Raid::OVER) raid_result_page::open(game);
  else if (over) run_summary::open(game);
  else menu(game);
}

}  // namespace

void confirm_quit(Game& game) {
  if (game.gacha_animating) return;
  if (game.login_gate_open()) return machine::quit();
  Panel& body = named("QuitGameDialog", game.open_modal("QUIT GAME?", 170, 480));
  Button& quit = named("ConfirmQuit", game.button(body, "Confirm", {42, 95, 182, 46}, {}));
  quit.pressed.connect(game, [&game] { save_and_quit(game); });  // also while a server takes its time over something else
  named("CancelQuit", game.button(body, "Cancel", {256, 95, 182, 46}, [&game] { leave_or_stay(game); }));
}

// What a player did is saved already, but for a run that is still owed. A mission once cleared counts as won, however it is left.
Task save_and_quit(Game& game) {
  const Phase before = game.phase;
  if (battle::on(game) && (game.run.endless || game.run.mission_cleared)) game.phase = Phase::WON;
  if (game.run.endless) {
    endless_receipt::close(game);
    for (double left = LAST_CLAIM; left > 0 && game.profile->online && endless_receipt::owes(game); left -= BETWEEN_LOOKS) co_await seconds(BETWEEN_LOOKS);
    endless_receipt::write(game, true);  // with what has not arrived by then
  }
  bool settled = co_await settlement::settle(game);
  if (settled) {
    machine::quit();
    co_return;
  }
  game.phase = before;  // the fight can go on
  Panel& body = named("SaveFailed", game.open_modal("SAVE FAILED", 340, 650));
  Label& words = game.label(body, exact(Text("Progress has not been saved yet.").shown() + "\n" + game.run.reward_result["error"].text()), {32, 90, 586, 140}, 19);
  words.wrap = true;
  game.button(body, "Retry save and exit", {32, 247, 315, 49}, [&game] { save_and_quit(game); }, 19);
  game.button(body, "Cancel", {367, 247, 241, 49}, [&game] { leave_or_stay(game); });
}

places::List places_here() {
  static const places::Place LIST[] = {{"menu", [](Game& game, const Value&) { menu(game); }}};
  return LIST;
}

}  // namespace pause_menu
