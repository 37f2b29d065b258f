#include "game/fight/charges.h"
#include "game/fight/fight.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"

namespace charges {
namespace {

int shots(const Casting& casting, int otherwise = 0) { return int(casting.effect["shots"].whole(otherwise)); }

void aim_at_heads(Game& game, const Casting& casting) {
  show::sound(game, "jane_buff");
  game.fight.weapon.sure_headshots = shots(casting);
  sparks::surge(game, 0.13);
}

void overdrive(Game& game, const Casting& casting) {
  Weapon& weapon = game.fight.weapon;
  show::sound(game, "max_overdrive");
  weapon.buffed = shots(casting);
  weapon.buff_crit = casting.effect["crit_bonus"].real();
  weapon.buff_crit_damage = casting.effect["crit_damage_bonus"].real();
  weapon.buff_headshot = casting.effect["headshot_bonus"].real();
  sparks::surge(game, 0.02);
}

bool has_tracers(const Game& game) { return game.fight.weapon.tracers > 0; }

void load_tracers(Game& game, const Casting& casting) {
  Weapon& weapon = game.fight.weapon;
  show::sound(game, "kenny_tracer");
  weapon.tracers += std::max(1, shots(casting, 1));
  weapon.tracer_damage = casting.effect["headshot_damage_bonus"].real();
  weapon.tracer_chance = casting.effect["headshot_chance_bonus"].real();
}

void spread(Game& game, const Casting& casting) {
  game.fight.weapon.spread = shots(casting, 3);
  game.fight.weapon.spread_targets = int(casting.effect["targets"].whole(3));
}
void flow(Game& game, const Casting& casting) {
  show::sound(game, "charlotte_skill_flow");
  spread(game, casting);
}
void gild(Game& game, const Casting& casting) {
  show::sound(game, "joy_gold");
  spread(game, casting);
}

template <int Weapon::*charge> int left(const Game& game) { return game.fight.weapon.*charge; }

}  // namespace

const SkillCraft SURE_HEADSHOTS{.type = "forced_headshot", .cast = aim_at_heads, .shots_left = left<&Weapon::sure_headshots>, .loads = true};
const SkillCraft OVERDRIVE{.type = "combat_buff", .cast = overdrive, .shots_left = left<&Weapon::buffed>, .loads = true};
const SkillCraft TRACERS{.type = "tracer_bullet", .cast = load_tracers, .waits = has_tracers, .shots_left = left<&Weapon::tracers>, .loads = true};
const SkillCraft FLOW{.type = "infinite_ammo", .cast = flow, .shots_left = left<&Weapon::spread>, .loads = true};
const SkillCraft GOLDEN_ROUNDS{.type = "joy_damage", .cast = gild, .shots_left = left<&Weapon::spread>, .loads = true};

}  // namespace charges
