#include "game/run/pace.h"
#include <algorithm>
#include "base/settings_file.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"

namespace pace {
namespace {

constexpr double DOUBLE = 2, TEST = 16;
constexpr double LONGEST_FRAME = 0.1, LONGEST_STEP = 1.0 / 30, TOO_SHORT = 0.0001;
constexpr const char* SPEED = "speed";

std::string file() { return files::user("player_speed.cfg"); }
std::string player(const Game& game) { return game.profile->online ? game.online_client->player_id : "offline"; }

// Against the clock nobody is faster than others.
bool measured(const Game& game) { return game.fight.test.on() || game.fight.raid.stage != Raid::NONE; }

void choose(Game& game, double speed) {
  set_speed(game, speed);
  game.run.speed_peak = std::max(game.run.speed_peak, speed);
}

}  // namespace

void advance(Game& game, double frame_seconds) {
  if (game.base_menu || game.stage_loading || authoring::lays_out(game) || (game.modal && game.modal_pauses_combat) || !battle::on(game)) return;
  const double speed = game.run.speed;
  if (speed == 1) return battle::step(game, frame_seconds);
  double left = std::min(frame_seconds, LONGEST_FRAME) * speed;
  while (left > TOO_SHORT && battle::on(game)) {
    const double slice = std::min(left, LONGEST_STEP);
    battle::step(game, slice);
    left -= slice;
  }
}

void set_speed(Game& game, double speed) { game.run.speed = speed; }

bool test_allowed(const Game& game) {
  if (measured(game)) return false;
  return game.dev_tools_enabled() || (game.profile->online && game.online_client->tester());
}

bool double_allowed(const Game& game) {
  if (!battle::on(game) || measured(game)) return false;
  return game.profile->online ? game.kind.reward_eligible && game.run.pace >= DOUBLE : game.dev_tools_enabled();
}

void apply_chosen(Game& game) {
  if (game.run.speed > DOUBLE) return;
  SettingsFile chosen;
  chosen.load(file());
  choose(game, double_allowed(game) && chosen.get(SPEED, player(game)).real(1) >= DOUBLE ? DOUBLE : 1);
}

void toggle_test(Game& game) {
  if (test_allowed(game)) set_speed(game, game.run.speed < TEST ? TEST : 1);
}

void toggle_double(Game& game) {
  if (!double_allowed(game) || game.run.speed > DOUBLE) return;
  const double speed = game.run.speed >= DOUBLE ? 1 : DOUBLE;
  choose(game, speed);
  SettingsFile chosen;
  chosen.load(file());
  chosen.set(SPEED, player(game), speed);
  chosen.save(file());
}

}  // namespace pace
