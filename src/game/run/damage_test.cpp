#include "game/run/damage_test.h"
#include <limits>
#include "base/text.h"
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/fight/world_boss.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/online/growing_pause.h"
#include "game/online/online_client.h"
#include "game/online/server_run.h"
#include "game/rules/local_scores.h"
#include "game/rules/player_profile.h"
#include "game/run/field_cards.h"
#include "game/run/run_life.h"
#include "game/run/settlement.h"

namespace damage_test {
namespace {

constexpr const char* BOSS = "assets/monsters/worldboss/gatequeen.png";
constexpr double BOSS_HEIGHT = 300, BOSS_HEALTH = 1e20;
constexpr double BEFORE_HERO = 260, OF_REACH = 0.7, FEET = 430;  // where the boss stands
constexpr double LEAST_STAY = 0.1, LEAST_WAY_OUT = 0.3;

void go_to(DamageTest& test, DamageTest::Stage stage, double seconds) {
  test.stage = stage;
  test.left = seconds;
}

// Turrets and flowers stand on for the boss, and what works on the hero goes on.
bool stays(const DeployedKind& kind) { return kind.solid || kind.modifiers || kind.guards || kind.aura; }

// Whoever is left falls, and gives nothing.
void clear_field(Game& game) {
  Fight& fight = game.fight;
  for (Enemy& enemy : fight.enemies) {
    fight.enemies.remove(enemy);
    show::fall(game, enemy);
  }
  challenges::cancel_wood(game);
  fight.bullets.clear();
  fight.volleys.clear();
  fight.hostile_shots.clear();
  for (Deployed& one : fight.deployed) if (!stays(*one.kind)) fight.deployed.remove(one);
  fight.afflictions.clear();
}

// ---- the arena: only who looks on needs it, and it is read while the player rests ----

Task show_arena(Game& game) {
  for (const std::string& file : enemy_frames::sheet_files(BOSS)) pictures::request(file);
  const Later<Picture> own = pictures::request(world_boss::ARENA);
  co_await own;
  DamageTest& test = game.fight.test;
  const std::string arena = world_boss::arena(game), here = game.map_profile["background_file"].text();
  if (!test.on() || !test.scenery.empty() || arena.empty() || arena == here) co_return;
  test.scenery = here;
  game.map_profile.set("background_file", arena);
}

void close_arena(Game& game) {
  std::string own = std::exchange(game.fight.test.scenery, {});
  if (!own.empty()) game.map_profile.set("background_file", std::move(own));
  enemy_frames::forget(BOSS);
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

// ---- what comes after what ----

void bring_boss(Game& game) {
  Enemy& boss = waves::spawn(game, {.boss = true});
  world_boss::dress(game, boss, BOSS, BOSS_HEIGHT);
  boss.gate_boss = true;
  boss.ranged = false;
  boss.defense = boss.attack = boss.speed = boss.card_bonus = 0;
  boss.hp = boss.max_hp = BOSS_HEALTH;
  const double reach = std::min(BEFORE_HERO, OF_REACH * game.stats[Stat::ATTACK_RANGE]);
  boss.at = Vec2(game.fight.hero.muzzle.x + reach + boss.breed->size.x / 4 - boss.body.x, FEET);
  boss.stop_x = boss.at.x;
  game.fight.test.boss = boss;
  go_to(game.fight.test, DamageTest::ARRIVAL, std::max(LEAST_STAY, boss.spawn_left));
}

void begin_trial(Game& game) {
  game.fight.test.before = game.run.damage_dealt;
  game.fight.weapon.cooldowns = {};
  go_to(game.fight.test, DamageTest::TRIAL, SECONDS);
}

void measure(Game& game) {
  DamageTest& test = game.fight.test;
  test.score = std::max(0.0, game.run.damage_dealt - test.before);
  if (Enemy* boss = test.boss.get()) boss->hp = boss->max_hp;
}

void send_away(Game& game) {
  Enemy* boss = game.fight.test.boss.get();
  go_to(game.fight.test, DamageTest::DEPARTURE, std::max(LEAST_WAY_OUT, boss ? world_boss::leave(game, *boss) : 0));
}

void end(Game& game) {
  DamageTest& test = game.fight.test;
  test.stage = DamageTest::NONE;
  test.completed = true;
  if (Enemy* boss = test.boss.get()) game.fight.enemies.remove(*boss);
  close_arena(game);
}

// The test's damage is a score of its own, and no part of the run's.
void finish(Game& game) {
  game.run.damage_dealt = game.fight.test.before;
  game.fight.test.measured = true;
  end(game);
  keep_score(game);
  run_life::finish(game, true);
}

}  // namespace

bool begin(Game& game) {
  DamageTest& test = game.fight.test;
  if (test.on()) return true;
  if (test.completed || game.kind.boss_mode || game.run.endless) return false;
  go_to(test, DamageTest::REST, REST_SECONDS);
  game.run.test_speed = 1;
  clear_field(game);
  field_cards::hide_draw(game);  // cards left open would lie over the countdown and the boss
  settlement::settle_mission_win(game);
  if (game.profile->online) enter_ranking(game);
  if (game.fight.spectacle) show_arena(game);
  return true;
}

double longest_step(const Game& game) {
  return game.fight.test.stage == DamageTest::TRIAL ? game.fight.test.left : std::numeric_limits<double>::infinity();
}

void advance(Game& game, double seconds) {
  DamageTest& test = game.fight.test;
  if (!test.on()) return;
  test.left = std::max(0.0, test.left - seconds);
  if (test.stage == DamageTest::TRIAL) measure(game);
  if (test.left > 0) return;
  switch (test.stage) {
    case DamageTest::REST: return bring_boss(game);
    case DamageTest::ARRIVAL: return begin_trial(game);
    case DamageTest::TRIAL: return send_away(game);
    default: return finish(game);
  }
}

void leave(Game& game) {
  if (!game.fight.test.on()) return;
  game.fight.test.score = 0;
  end(game);
}

}  // namespace damage_test
