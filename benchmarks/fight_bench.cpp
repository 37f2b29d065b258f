// The largest battle that is planned for: 120 enemies, 200 bullets, 300 effects.
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/fight.h"
#include "game/fight/firing.h"
#include "game/fight/first_showing.h"
#include "game/fight/hero_stats.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/fight/spectacle.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "balance/rehearsal.h"
#include "measured_window.h"

namespace {

// Nobody falls, the hero never reloads, and the bunker holds.
void fill(Game& game, const char* hero, size_t enemies) {
  game.hero_id = hero;
  battle_setup::prepare(game);
  game.rng.seed(1);
  waves::begin(game);
  Fight& fight = game.fight;
  fight.population.wanted = int(enemies);
  fight.weapon.unlimited = true;
  while (fight.enemies.size() < enemies) waves::spawn(game);
  for (Enemy& enemy : fight.enemies) {
    enemy.at = {game.rng.real(430, 1250), game.rng.real(300, 548)};
    enemy.hp = enemy.max_hp = 1e12;
  }
}

void keep_full(Game& game, size_t bullets) {
  game.run.hp = 1e9;
  game.run.wave_time = 300;
  game.run.elapsed = 1;
  int place = 0;
  for (Enemy& enemy : game.fight.enemies) if (++place % 2 && !enemy.walks()) enemy.at.x = 1250;  // half of them are on their way
  while (game.fight.bullets.size() < bullets) {
    for (Enemy& enemy : game.fight.enemies) {
      if (game.fight.bullets.size() >= bullets) break;
      firing::pattern(game, enemy, {.feedback = false});
    }
  }
}

void battle_step(benchmark::State& state, const char* hero, bool watched) {
  const Own<Game> game = make<Game>();
  Spectacle spectacle;
  fill(*game, hero, 120);
  if (watched) game->fight.spectacle = &spectacle;
  size_t sights = 0;
  for (auto _ : state) {
    state.PauseTiming();
    keep_full(*game, 200);
    while (watched && spectacle.sights.size() + spectacle.numbers.size() < 300) sparks::hit(*game, {700, 400}, true, true);
    sights += spectacle.sights.size() + spectacle.numbers.size();
    state.ResumeTiming();
    battle::step(*game, 1.0 / 30);
  }
  state.counters["enemies"] = double(game->fight.enemies.size());
  state.counters["effects"] = double(sights) / double(state.iterations());
}
BENCHMARK_CAPTURE(battle_step, jane, "jane", false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(battle_step, kenny_pierces, "kenny", false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(battle_step, steve_explodes, "steve", false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(battle_step, jane_watched, "jane", true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(battle_step, steve_watched, "steve", true)->Unit(benchmark::kMicrosecond);

void fold_stats(benchmark::State& state) {
  const Own<Game> game = make<Game>();
  fill(*game, "jane", 1);
  for (auto _ : state) hero_stats::rebuild(*game);
}
BENCHMARK(fold_stats)->Unit(benchmark::kMicrosecond);

// A frame of the same battle on the screen.
void battle_frame(benchmark::State& state) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  const PicturesAtOnce at_once;
  Game& game = window.tree.root().add<Game>();
  fill(game, "jane", size_t(state.range(0)));
  game.add<Battlefield>(game);
  Spectacle& seen = *game.fight.spectacle;
  for (const FirstShowing::Cast cast : {FirstShowing::MONSTERS, FirstShowing::HERO}) {  // as behind the loading screens
    const Handle<FirstShowing> first = game.add<FirstShowing>(game, cast);
    while (first->progress() < 1) {
      battle::step(game, MeasuredWindow::STEP);
      pictures::poll();
      window.frame();
    }
    first->remove();
  }
  double numbers = 0;
  auto prepare = [&] {
    keep_full(game, size_t(state.range(1)));
    if (state.range(2) % 10) seen.numbers.clear();
    if (!state.range(2)) seen.sights.clear(), seen.numbers.clear();
    while (seen.sights.size() + seen.numbers.size() < size_t(state.range(2))) sparks::hit(game, {game.rng.real(400, 1200), game.rng.real(300, 500)}, true, false);
    numbers += double(seen.numbers.size());
  };
  window.measure(state, prepare, [&game] { battle::step(game, MeasuredWindow::STEP); });
  state.counters["numbers"] = numbers / double(state.iterations());
}
BENCHMARK(battle_frame)->Args({120, 200, 300})->Args({120, 0, 0})->Args({120, 200, 0})->Args({120, 200, 211})->Apply(frames<300>);

// A whole mission that is won, as the balance report plays it.
void battle_mission(benchmark::State& state) {
  const Own<Game> game = make<Game>();
  double seconds = 0;
  for (auto _ : state) seconds += rehearsal::play(*game, {.more = {{Stat::ATK, Modifier::PERCENT, 60}, {Stat::MAX_HP, Modifier::PERCENT, 60}}}).seconds;
  state.counters["times_real_time"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
}
BENCHMARK(battle_mission)->Unit(benchmark::kMillisecond);

}  // namespace
