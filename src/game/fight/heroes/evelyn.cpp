// Evelyn's shots poison. Each dose runs by itself, and the dead pass theirs on to those around them.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/fight/jets.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

Blow venom(Game& game, const Blow& strength) {
  Blow blow = strength;
  blow.raw *= game.fight.hero.skills[0].effect["poison_multiplier"].real(0.16);
  blow.magical = true;
  return blow;
}

void poison(Game& game, Enemy& enemy, const Blow& blow) {
  if (enemy.alive()) afflictions::poison(game, enemy, blow, game.fight.hero.skills[0].effect["duration_seconds"].real(10));
}

// ---- the outbreak: some shots poison everybody ----

const DeployedKind OUTBREAK{
    .advance = [](Game& game, Deployed& outbreak, double) { if (outbreak.place <= 0) game.fight.deployed.remove(outbreak); },
    .aura = "overdrive_aura", .aura_behind = true,
};

void count_shot(Game& game, Bullet& bullet) {
  for (Deployed& one : game.fight.deployed) {
    if (one.kind != &OUTBREAK || one.place <= 0) continue;
    one.place--;
    bullet.marked = true;
  }
}

bool dose(Game& game, Bullet& bullet, Enemy& enemy) {
  Blow blow = venom(game, hits::skill_blow(game, Source::OTHER));
  blow.rolls = false;
  blow.critical = bullet.blow.critical;
  poison(game, enemy, blow);
  if (bullet.marked) for (Enemy& other : game.fight.enemies) if (&other != &enemy && other.exposed()) poison(game, other, blow);
  return false;                 // the shot itself hits as usual
}

void break_out(Game& game, const Casting& casting) {
  show::sound(game, "evelyn_buff", casting.release);
  deployed::renew(game, OUTBREAK, casting).place = int(casting.effect["shots"].whole());
}
int shots_left(const Game& game) {
  const Deployed* outbreak = deployed::running(game, OUTBREAK);
  return outbreak ? outbreak->place : 0;
}

// ---- what the jets drop ----

const EffectClip STILL_CLOUD{.files = "assets/vfx/heroes748/poison.png", .columns = 1, .rows = 1};
const EffectClip CLOUD{.files = "assets/vfx/heroes751/poison.png", .columns = 4, .rows = 4, .per_second = 12, .loop = true, .instead = &STILL_CLOUD};

// Clouds that well up, spread, and thin out. They stand behind the monsters, and only a veil lies over their faces.
void draw_clouds(Canvas& canvas, const Sight& gas, double strength) {
  const double t = gas.progress(), seen = std::min(1.0, t * 8) * (1 - t) * strength;
  for (int i = 0; i < 7; i++) {
    const Vec2 way = Vec2::at_angle(i * maths::TURN / 7 + gas.chance(i), gas.size * (0.25 + 0.5 * std::sqrt(t)) * (i ? 1 : 0)) * Vec2(1, 0.55);
    const double grown = gas.size / 130 * (0.5 + 0.6 * std::sqrt(t)) * (0.8 + 0.4 * gas.chance(i + 9));
    CLOUD.draw(canvas, gas.at + way - Vec2(0, 26 * t), gas.age + i * 0.3, seen, 0, Vec2(1, 1) * grown);
  }
}
const SightKind GAS{Depth::GROUND, 1.5, [](Canvas& canvas, const Sight& gas) { draw_clouds(canvas, gas, 1); }, true};
const SightKind VEIL{Depth::AIR, 1.5, [](Canvas& canvas, const Sight& gas) { draw_clouds(canvas, gas, 0.13); }, true};

void fall(Game& game, Deployed& raid, double) {
  if (raid.age < jets::SECONDS) return;
  game.fight.deployed.remove(raid);
  show::sound(game, "evelyn_toxin_burst");
  for (const SightKind* kind : {&GAS, &VEIL}) show::sight(game, *kind, raid.to, {}, raid.radius);
  show::skill_gleam(game, raid.to, rgb(0x9dff5a), raid.radius * 1.4, 0.5);
  show::shake(game, 0.3, 4);
  const Blow blow = venom(game, raid.blow);
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || aim(enemy).distance(raid.to) > raid.radius) continue;
    poison(game, enemy, blow);
    hits::deal(game, enemy, raid.blow, raid.share);
  }
}

void draw(Canvas& canvas, const Deployed& raid) { jets::draw(canvas, raid.age / jets::SECONDS); }

const DeployedKind RAID{fall, draw, Depth::AIR};

void call_gas(Game& game, const Casting& casting) {
  show::sound(game, "evelyn_signal", casting.release);
  show::sound(game, "john_airstrike", casting.release + 0.2);
  deployed::add(game, RAID, casting, casting.from, casting.at);
}

constexpr const EffectClip* CLIPS[] = {&jets::JET, &CLOUD};

}  // namespace

const SkillCraft GAS_RAID{.type = "evelyn_airstrike", .cast = call_gas, .wants_target = true};
const SkillCraft OUTBREAK_OF_POISON{.type = "evelyn_speed", .cast = break_out, .shots_left = shots_left, .loads = true};

extern const HeroCraft EVELYN{
    .id = "evelyn",
    .skills = {&GAS_RAID, &OUTBREAK_OF_POISON},
    .shot = "syringe",
    .look = &bullet_looks::SYRINGE,
    .clips = CLIPS,
    .skills_crit = true,
    .aims_at_heads = false,
    .fired = count_shot,
    .takes_hit = dose,
};

}  // namespace heroes
