// Emily heals herself and shoots in a rage. Now and then one of her shots goes through a row of enemies.
#include "base/format.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

constexpr Color HEALED = rgb(0x66df95);
constexpr Vec2 OVER_HEAD{-60, -120};

void thread(Game& game, Bullet& bullet) {
  const Value& passive = game.fight.hero.skills[0].effect;
  if (!game.rng.chance(passive["chance"].real())) return;
  bullet.straight = true;
  bullet.stops = false;
  bullet.keeps = passive["retention"].real();
  bullet.most_hits = int(passive["targets"].whole());
  bullet.struck.clear();
}

const DeployedKind CARE{
    .advance = [](Game& game, Deployed& care, double seconds) {
      const double most = game.stats[Stat::MAX_HP];
      const double share = care.effect["heal_fraction"].real();
      for (int pulses = deployed::strokes(care.clock, std::min(seconds, care.left)); pulses > 0; pulses--) {
        game.run.hp = std::min(most, game.run.hp + most * share);
        if (game.fight.spectacle) show::words(game, game.fight.hero.muzzle + OVER_HEAD, format::fill("+%.1f%% HP", share * 100), HEALED);
      }
      deployed::last(game, care, seconds);
    },
    .aura = "heal_aura",
};

const DeployedKind RAGE{
    .advance = deployed::last,
    .modifiers = [](const Deployed& rage, Modifiers& add) { add.push_back({Stat::ATTACK_SPEED, Modifier::PERCENT, rage.effect["attack_speed_bonus"].real()}); },
    .pose = "rage", .aura = "rage_aura",
};

void heal(Game& game, const Casting& casting) {
  show::sound(game, "emily_heal");
  deployed::renew(game, CARE, casting);
}

void rage(Game& game, const Casting& casting) {
  show::sound(game, "emily_rage");
  Weapon& weapon = game.fight.weapon;
  weapon.free_fire_left = deployed::renew(game, RAGE, casting).left;
  weapon.ammo = weapon.capacity;
  weapon.reload_left = 0;
}

}  // namespace

const SkillCraft FIELD_CARE{.type = "emily_heal", .cast = heal, .loads = true}, EMILYS_RAGE{.type = "emily_speed", .cast = rage, .loads = true};

extern const HeroCraft EMILY{
    .id = "emily",
    .skills = {&FIELD_CARE, &EMILYS_RAGE},
    .shot = "emily_shot", .headshot = "emily_headshot", .critical = "emily_critical", .combo = "emily_critical",
    .look = &bullet_looks::CARBINE,
    .fired = thread,
};

}  // namespace heroes
