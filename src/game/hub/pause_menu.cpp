#include "game/hub/pause_menu.h"
#include "base/edition.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/warm_glass.h"
#include "game/online/account_page.h"
#include "game/online/online_client.h"
#include "game/online/please_wait.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/transactions.h"
#include "game/rules/player_profile.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/raid_journey.h"
#include "game/run/raid_result_page.h"
#include "game/run/run_summary.h"
#include "game/run/settlement.h"
#include "game/run/unfinished_run.h"
#include "game/settings/user_settings.h"
#include "game/social/social_frame.h"
#include "game/start/community_badges.h"

namespace pause_menu {
namespace {

// The account, or the saves on this device.
void open_profiles(Game& game) {
  if (game.profile->online) game.sign_in->open();
  else places::open(game, "profiles");
}

}  // namespace

void menu(Game& game) {
  constexpr float TOP = 86, STEP = 65, BADGES = 98;
  constexpr Vec2 SIZE{370, 50};
  const bool in_run = game.profile->loadout_locked || game.phase != Phase::SELECT, away = !game.base_menu, accounts = !away && !in_run;
  const bool profiles = edition().developer && !edition().has("--release-test") && !in_run;
  game.menu_route("pause", [&game] { menu(game); });
  Panel& body = game.open_modal("MENU", TOP + STEP * float(3 + profiles + away + accounts) + BADGES);
  Vec2 at{94, TOP};
  auto add = [&at](const char* name, Button& button) -> Button& {
    button.name = name;
    menu_icons::in_column(button, 126);
    at.y += STEP;
    return button;
  };
  add("MenuResume", game.button(body, "Resume", {at, SIZE}, [&game] { game.close_modal(); })).take_focus();
  if (profiles) add("MenuProfiles", game.button(body, "Profiles", {at, SIZE}, [&game] { open_profiles(game); }));
  add("MenuSettings", places::button(game, body, "Settings", {at, SIZE}, "settings"));
  if (away) add("MenuReturnToBase", game.button(body, "Main Menu", {at, SIZE}, [&game] { journey::confirm_base(game); }));
  if (accounts) add("MenuLogout", game.button(body, "Log out", {at, SIZE}, [&game, body = Handle(body)] {
    if (body) account_page::ask_to_sign_out(game, *body);
  })).disabled = !game.profile->online;
  add("MenuQuit", as(Means::QUIT, game.button(body, "Quit game", {at, SIZE}, [&game] { confirm_quit(game); })));
  community_badges::add(game, body, {214, at.y - 1});
}

namespace {

constexpr double LAST_CLAIM = 3, BETWEEN_LOOKS = 0.1;  // seconds for which a server may take its time

// After the end of a run only its summary leads on.
void leave_or_stay(Game& game) {
  if (!is_over(game.phase)) menu(game);
  else if (game.fight.raid.stage == Raid::OVER) raid_result_page::open(game);
  else run_summary::open(game);
}

}  // namespace

void confirm_quit(Game& game) {
  if (game.gacha_animating) return;
  if (game.login_gate_open()) return machine::quit();
  const float words = battle::on(game) ? 74 : 0;  // what becomes of the run
  Panel& body = named("QuitGameDialog", game.open_modal("QUIT GAME?", 170 + words, 480));
  if (words > 0) journey::say_what_leaving_means(game, body);
  Button& quit = named("ConfirmQuit", as(Means::CONFIRM, game.button(body, "Confirm", {42, 95 + words, 182, 46}, {})));
  quit.pressed.connect(game, [&game] { save_and_quit(game); });  // also while a server takes its time over something else
  journey::gild_answer(game, quit, named("CancelQuit", as(Means::CANCEL, game.button(body, "Cancel", {256, 95 + words, 182, 46}, [&game] { leave_or_stay(game); }))));
}

// What a player did is saved already, but for a run that is still owed. A mission once cleared counts as won, however it is left.
Task save_and_quit(Game& game) {
  const Phase before = game.phase;
  if (battle::on(game) && (game.run.endless || game.run.mission_cleared)) game.phase = Phase::WON;
  if (game.run.endless) {
    endless_receipt::close(game);
    const PleaseWait wait(game.tree());                // it is too late for "Cancel"
    for (double left = LAST_CLAIM; left > 0 && game.profile->online && endless_receipt::owes(game); left -= BETWEEN_LOOKS) co_await seconds(BETWEEN_LOOKS);
    endless_receipt::write(game, true);  // with what has not arrived by then
  }
  auto is_asked = [&game] { return social_frame::asks() || (game.online_client && game.online_client->transactions().serves_quick_hand()); };
  for (double left = LAST_CLAIM; left > 0 && is_asked(); left -= BETWEEN_LOOKS) co_await seconds(BETWEEN_LOOKS);
  bool settled = co_await settlement::settle(game);
  if (settled) {
    if (battle::on(game)) unfinished_run::forget(game);  // left on purpose, as by the way to the camp
    raid_journey::leave(game);
    machine::quit();
    co_return;
  }
  game.phase = before;  // the fight can go on
  Panel& body = named("SaveFailed", game.open_modal("SAVE FAILED", 340, 650));
  Label& words = game.label(body, exact(Text("Progress has not been saved yet.").shown() + "\n" + server_words::friendly(game.run.reward_result["error"].text())), {32, 90, 586, 140}, 19);
  words.wrap = true;
  game.button(body, "Retry save and exit", {32, 247, 315, 49}, [&game] { save_and_quit(game); }, 19);
  as(Means::CANCEL, game.button(body, "Cancel", {367, 247, 241, 49}, [&game] { leave_or_stay(game); }));
}

void confirm_restart(Game& game) {
  constexpr float TOP = 230;
  Panel& body = named("RestartDialog", game.open_modal("RESTART THIS RUN?"));
  game.label(body, "This run's level and progress will reset.", {40, 92, 476, 110}, 20).aligned(Across::CENTRE).wrap = true;
  named("ConfirmRestart", game.button(body, "Restart", {80, TOP, 180, 50}, [&game] { return journey::restart(game); }));
  warm_glass::gold_button(named("CancelRestart", as(Means::CANCEL, game.button(body, "Cancel", {294, TOP, 180, 50}, [&game] { menu(game); }))));
}

void toggle_fullscreen(Game& game) {
  constexpr int WINDOW = 0, FULLSCREEN = 1;
  game.settings->set_window_mode(game.settings->display.fullscreen ? WINDOW : FULLSCREEN);
}

places::List places_here() {
  static const places::Place LIST[] = {{"menu", [](Game& game, const Value&) { menu(game); }}};
  return LIST;
}

}  // namespace pause_menu
