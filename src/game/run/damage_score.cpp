#include "game/run/damage_score.h"
#include "base/text.h"
#include "game/fight/fight.h"
#include "game/fight/world_boss.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/online/growing_pause.h"
#include "game/online/online_client.h"
#include "game/online/server_run.h"
#include "game/rules/local_scores.h"
#include "game/rules/player_profile.h"
#include "game/run/settlement.h"

namespace damage_score {
namespace {

// ---- the arena: only who looks on needs it, and it is read while the player rests ----

Task show_arena(Game& game) {
  for (const std::string& file : enemy_frames::sheet_files(damage_test::BOSS)) pictures::request(file);
  const Later<Picture> own = pictures::request(world_boss::ARENA);
  co_await own;
  DamageTest& test = game.fight.test;
  const std::string arena = world_boss::arena(game), here = game.map_profile["background_file"].text();
  if (!test.on() || !test.scenery.empty() || arena.empty() || arena == here) co_return;
  test.scenery = here;
  game.map_profile.set("background_file", arena);
}

// ---- the ranking: a server keeps it for those who are signed in, their own record for all others ----

constexpr const char* RANKING = "/score";

Task enter_ranking(Game& game) {
  Value reply = co_await game.online_client->post(RANKING, dict_of("route", "start", "hero", game.hero_definition["id"], "stage", game.kind.stage_id));
  if (game.fight.test.on()) game.fight.test.ranked_as = reply["run_id"].text();
}

Task report(Game& game, std::string stage, std::string number, double score) {
  Value ranking = co_await game.online_client->post(RANKING, dict_of("route", "top", "stage", stage));
  const std::string player = text::lower(text::trim(player_name(game)));
  double best = 0;
  for (const Value& line : ranking["entries"].items()) if (text::lower(text::trim(line["name"].text())) == player) best = line["damage"].real();
  if (game.fight.test.ranked_as == number) game.fight.test.new_record = score > std::max(0.0, best);
  const Value result = dict_of("route", "submit", "run_id", number, "damage", score);
  Value reply = co_await game.online_client->post(RANKING, result);
  for (GrowingPause pause; reply.has("error") && !server_run::for_good(reply) && game.online_client->connected();) {
    co_await seconds(pause.next(reply));
    reply = co_await game.online_client->post(RANKING, result);
  }
}

void keep_score(Game& game) {
  DamageTest& test = game.fight.test;
  const std::string& stage = game.kind.stage_id;
  if (game.profile->online) {
    if (!test.ranked_as.empty()) report(game, stage, test.ranked_as, test.score);
    return;
  }
  const std::string player = player_name(game);
  test.new_record = test.score > std::max(0.0, local_scores::best_stage(game.profile->state, stage, player));
  local_scores::record_stage(*game.profile, stage, player, game.hero_definition["id"].text(), test.score);
  test.best = local_scores::best_stage(game.profile->state, stage, player);
}

}  // namespace

void begin(Game& game) {
  settlement::settle_mission_win(game);
  if (game.profile->online) enter_ranking(game);
  if (game.fight.spectacle) show_arena(game);
}

void close_arena(Game& game) {
  std::string own = std::exchange(game.fight.test.scenery, {});
  if (!own.empty()) game.map_profile.set("background_file", std::move(own));
  enemy_frames::forget(damage_test::BOSS);
}

void end(Game& game) {
  close_arena(game);
  if (game.fight.test.measured) keep_score(game);
}

}  // namespace damage_score
