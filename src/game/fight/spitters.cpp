#include "game/fight/spitters.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace spitters {

std::vector<Breed> of(const std::vector<Breed>& zombies) {
  const Value rule = combat_rules::read_data()["spitter"];
  if (!rule["enabled"].flag()) return {};
  std::vector<Breed> all = zombies;
  for (Breed& one : all) {
    one.shot = ShotStyle{.color = Color::from_text(rule["shot_color"].text()), .speed = rule["projectile_speed"].real(), .alpha = 1};
    one.tint = Color::from_text(rule["tint"].text());
    one.hp *= rule["hp_multiplier"].real();
    one.attack *= rule["attack_multiplier"].real();
    one.interval = rule["attack_interval"].real();
    one.windup = rule["windup"].real();
    one.fire_range = rule["spit_range"].real();
    one.halt = 0;
    one.stands_off = {rule["range_min"].real(), rule["range_max"].real()};
    one.reach_share = rule["hero_range_share"].real();
  }
  return all;
}

double share(const Game& game) {
  const Spitting& rule = game.fight.spitting;
  if (game.run.elapsed < rule.start) return 0;
  return maths::clamp(rule.share + game.run.wave_index * rule.for_each_wave, 0.0, rule.most);
}

const Breed& perhaps(Game& game, const Breed& newcomer) {
  const MonsterCast& cast = *game.fight.monsters;
  if (cast.spitters.empty()) return newcomer;
  const double chance = share(game);
  const bool spits = chance > 0 && game.art_rng.chance(chance);
  return spits ? cast.spitters[size_t(&newcomer - cast.regular.data())] : newcomer;
}

}  // namespace spitters
