#include "game/run/self_check.h"
#include <cstdio>
#include "base/written.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/fight.h"
#include "game/fight/firing.h"
#include "game/fight/gains/level_up.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_choices.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_on_wall.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/rules/combat_rules.h"
#include "game/run/journey.h"
#include "game/run/pace.h"
#include "game/run/run_life.h"

namespace self_check {
namespace {

constexpr double STEP = 1.0 / 30;

// Says what did not hold, and remembers it.
struct Checks {
  bool good = true;
  void operator()(bool holds, const char* what) {
    if (holds) return;
    good = false;
    std::printf("SMOKE FAIL: %s\n", what);
  }
};

void play(Game& game, double seconds) {
  for (double until = game.run.elapsed + seconds; battle::on(game) && game.run.elapsed < until;) battle::step(game, STEP);
}

// A shot that shall hit as it is asked to, at somebody who can take it.
void check_shots(Game& game, Checks& check) {
  game.fight.population.wanted = 0;
  Enemy& enemy = waves::spawn(game);
  enemy.at = {620, 400};
  enemy.stop_x = enemy.at.x;
  enemy.hp = enemy.max_hp = 1e4;
  check(aim(enemy, true).y < aim(enemy).y - 20, "a head is above its body");
  double dealt[2];
  for (bool best : {false, true}) {
    firing::pattern(game, enemy);
    Bullet& shot = *game.fight.bullets.first();
    shot.at_head = shot.blow.critical = best;
    const int64_t heads = game.run.headshot_hits, criticals = game.run.crit_hits;
    dealt[best] = bullets::damage_to(enemy, shot);
    for (int i = 0; i < 100 && !game.fight.bullets.empty(); i++) {
      bullets::advance(game, 0.01);
      game.fight.bullets.tidy();
    }
    check(game.run.headshot_hits == heads + best && game.run.crit_hits == criticals + best, "a shot hits as it was meant to");
  }
  check(dealt[true] > dealt[false], "a critical headshot hurts more");
}

void check_waves(Game& game, Checks& check) {
  for (int wave = 0; wave < int(game.fight.waves.size()); wave++) {
    check(game.run.wave_index == wave, "one wave follows the other");
    game.run.wave_time = 0.01;
    battle::step(game, 0.02);
    int bosses = 0;
    for (Enemy& enemy : game.fight.enemies) {
      bosses += enemy.boss;
      if (!enemy.boss) game.fight.enemies.remove(enemy);
    }
    check(game.phase == Phase::BOSS && bosses == 1, "a wave ends with its boss");
    for (Enemy& boss : game.fight.enemies) firing::strike(game, boss, 1e12, Source::OTHER);
    battle::step(game, 0.01);
  }
  check(game.run.boss_kills == int64_t(game.fight.waves.size()) && game.run.mission_cleared, "with the last boss the mission is won");
  play(game, 90);
  check(game.phase == Phase::WON && game.fight.test.score > 0, "after the damage test the run ends as won");
}

Task deploy(Game& game) {
  run_life::deploy(game);
  while (!battle::on(game)) co_await next_frame();
  game.updating = false;                               // from here on time passes here alone
}

}  // namespace

Task smoke(Game& game) {
  Checks check;
  check(!journey::start_stage(game, "stage_01", 1), "the first stage opens");
  co_await next_frame();
  check(game.phase == Phase::SELECT && game.find<Control>("DeployPlus"), "nobody defends the wall yet");
  places::open(game, "defenders");
  check(game.modal, "defenders can be chosen");
  co_await deploy(game);
  check(game.phase == Phase::WAVE && game.scene.hero, "the hero stands on the wall");
  co_await next_frame();                               // they are dressed when they are first seen
  if (const HeroOnWall* hero = game.find<HeroOnWall>("HeroOnWall")) {
    check(hero->seat_position().distance(written::point(game.map_profile["hero_socket"])) < 0.01, "the hero sits where the map says");
    check(hero->point_is_visible(hero->visual_point({0.55, 0.75})), "the hero can be seen");
  }
  check(combat_rules::past_defense(100, 100) == 50, "defence takes its part");
  check(combat_rules::emphasised(100, {.critical = true, .headshot = true}) == 700, "a critical headshot counts for more than both");
  check_shots(game, check);

  places::open(game, "hero_stats");
  const double left = game.run.wave_time;
  pace::advance(game, 1);
  check(game.modal && game.run.wave_time < left, "the fight goes on behind the hero's stats");
  game.close_modal();
  places::open(game, "run_cards");
  check(game.modal, "the run's cards can be looked at");
  game.close_modal();

  const Stats before = game.stats;
  levels::gain_xp(game, 1'000'000);
  check(game.run.level == game.fight.max_level && game.run.xp == 0 && game.stats == before, "levels end at the last one");
  check(run_life::reset(game) && game.run.level == 1 && !game.run.kills && game.fight.enemies.empty() && game.fight.bullets.empty(), "a new run begins anew");

  co_await deploy(game);
  check_waves(game, check);
  run_life::reset(game);
  co_await deploy(game);
  game.run.hp = 1;
  for (int i = 0; i < 100 && battle::on(game); i++) bunker::strike(game, 1e6, false);
  check(game.phase == Phase::LOST && game.run.hp == 0, "without health the run is lost");
  if (check.good) std::printf("SMOKE PASS: selection, real head/body impact, crit stacking, live stats, level cap, reset, four bosses, victory, defeat\n");
  machine::quit(check.good ? 0 : 1);
}

Task campaign(Game& game) {
  constexpr double LONGEST = 1800;
  if (journey::start_stage(game, "stage_01", 1)) {
    machine::quit(1);
    co_return;
  }
  game.rng.seed(23092026);
  co_await deploy(game);
  Random dice(23092026);
  for (int steps = 0; battle::on(game) && game.run.elapsed < LONGEST; steps++) {
    if (steps % 30 == 0) run_choices::make(game, run_choices::Taste::GOOD, dice);
    for (size_t skill : {1, 2}) casting::use(game, skill);
    battle::step(game, STEP);
    if (steps % 600 == 599) co_await next_frame();
  }
  const RunState& run = game.run;
  std::printf("CAMPAIGN: phase=%d elapsed=%.1f kills=%lld bosses=%lld hp=%.1f level=%d headshots=%lld\n", int(game.phase), run.elapsed, (long long)run.kills,
              (long long)run.boss_kills, run.hp, run.level, (long long)run.headshot_hits);
  const bool good = game.phase == Phase::WON && run.elapsed >= 1200 && run.boss_kills == 4 && run.level <= 40;
  std::printf(good ? "CAMPAIGN PASS: four 300-second waves with skills, stat choices, Blood upgrades, and four bosses\n" : "CAMPAIGN FAIL: the mission was not won as it should be\n");
  machine::quit(good ? 0 : 1);
}

}  // namespace self_check
