// What skills cost when they strike a full field: frames of a battle into which they are cast again and again, against one without.
#include "game/fight/aiming.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/fight.h"
#include "game/fight/first_showing.h"
#include "game/fight/crafts.h"
#include "game/fight/hits.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "measured_window.h"

namespace {

constexpr int EVERY = 100;      // frames between two casts
constexpr size_t ENEMIES = 120;

void fill(Game& game) {
  game.hero_id = "saki";
  battle_setup::prepare(game);
  game.rng.seed(1);
  waves::begin(game);
  game.fight.population.wanted = ENEMIES;
  while (game.fight.enemies.size() < ENEMIES) waves::spawn(game);  // the gate would send them a few at a time
  for (Enemy& enemy : game.fight.enemies) {
    enemy.at = {game.rng.real(430, 1250), game.rng.real(300, 548)};
    enemy.hp = enemy.max_hp = 1e12;
  }
}

void cast(Game& game, const Value& effect) {
  const SkillCraft* craft = crafts::of_skill(effect["type"].text());
  Enemy* target = aiming::nearest(game, {900, 420});
  if (!craft || !target) return;
  Casting casting{.effect = effect, .target = target, .blow = hits::skill_blow(game, Source::SKILL_2)};
  casting.at = aim(*target);
  casting.from = game.fight.hero.muzzle;
  craft->cast(game, casting);
}

void skills_frame(benchmark::State& state, std::vector<const char*> skills) {
  MeasuredWindow window(state);
  if (!window.renderer) return;
  const PicturesAtOnce at_once;
  Game& game = window.tree.root().add<Game>();
  fill(game);
  game.add<Battlefield>(game);
  int frame = 0;
  auto prepare = [&game] {
    game.run.hp = 1e9;
    game.run.wave_time = 300;
    pictures::poll();
  };
  auto fight = [&] {
    if (frame++ % EVERY == 0) for (const char* id : skills) cast(game, game.content["skills"][id]["effect"]);
    battle::step(game, MeasuredWindow::STEP);
  };
  auto play = [&] { prepare(), window.frame(fight); };
  const Handle<FirstShowing> first = game.add<FirstShowing>(game, FirstShowing::MONSTERS);  // as behind the loading screen
  while (first->progress() < 1) play();
  first->remove();
  frame = -EVERY;               // the first cast is for warmth: it shows all that they have
  while (frame < EVERY) play();
  window.measure(state, prepare, fight);
  state.counters["enemies"] = double(game.fight.enemies.size());
}

#define SKILLS_FRAME(name, ...) BENCHMARK_CAPTURE(skills_frame, name, {__VA_ARGS__})->Apply(frames<EVERY>)
SKILLS_FRAME(none, );
SKILLS_FRAME(meteors, "saki_meteors");
SKILLS_FRAME(lightning, "saki_chain_lightning");
SKILLS_FRAME(arrow_rain, "lucas_arrow_rain");
SKILLS_FRAME(garden, "rose_garden");
SKILLS_FRAME(thorns, "rose_thorns");
SKILLS_FRAME(black_hole, "kenny_gravity_grenade");
SKILLS_FRAME(great_grenade, "steve_big_grenade");
SKILLS_FRAME(burning_ground, "marry_fire_zone");
SKILLS_FRAME(turret, "marry_turret");
SKILLS_FRAME(flashbang, "max_flashbang");
SKILLS_FRAME(tornado, "lin_tornado");
SKILLS_FRAME(burning_gust, "lin_fire_gust");
SKILLS_FRAME(ten_at_once, "saki_meteors", "saki_chain_lightning", "lucas_arrow_rain", "rose_garden", "rose_thorns", "john_airstrike", "noah_tidal_wave", "noah_whirlpool",
             "jane_frag_grenade", "evelyn_airdrop");

}  // namespace
