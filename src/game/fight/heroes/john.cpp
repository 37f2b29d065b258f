// John's headshots burst into confetti: whoever stands near is hit, too. He doubles his belt, and calls for bombs.
#include "engine/canvas/canvas.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/hero_stats.h"
#include "game/fight/hits.h"
#include "game/fight/jets.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

const EffectClip CONFETTI{.files = "assets/heroes/john/v1010/fx/blood_%02d.png", .last = 21, .per_second = 30, .scale = 0.9};
const SightKind POP{Depth::AIR, 0.73, [](Canvas& canvas, const Sight& pop) {
  if (CONFETTI.missing()) return bare_shapes::confetti(canvas, pop);
  CONFETTI.draw(canvas, pop.at, pop.age, std::min(1.0, (1 - pop.progress()) * 4), 0, {pop.seed % 2 ? -1 : 1, 1});
}};

void burst(Game& game, Bullet& bullet) {
  if (!bullet.at_head) return;
  const Value& passive = game.fight.hero.skills[0].effect;
  const double emphasis = bullet.head_multiplier * (bullet.blow.critical ? bullet.blow.crit_multiplier : 1);
  hits::area(game, bullet.hit_at, passive["radius"].real(), hits::skill_blow(game, Source::OTHER), emphasis * passive["damage_multiplier"].real());
  show::sight(game, POP, bullet.hit_at + bullet.beside - Vec2(0, 18));
  show::shake(game, 0.15, 4);
}

// ---- the belt ----

constexpr double SNAPS_IN = 0.36;

void carry(Game& game, Deployed& belt, double seconds) {
  if (belt.age >= SNAPS_IN && !std::exchange(belt.place, 1)) show::shake(game, 0.2, 3);
  deployed::last(game, belt, seconds);
}

const DeployedKind BELT{
    .advance = carry,
    .modifiers = [](const Deployed& belt, Modifiers& add) {
      add.push_back({Stat::HEADSHOT, Modifier::FLAT, belt.effect["headshot_chance_bonus"].real()});
      add.push_back({Stat::DAMAGE_INCREASE, Modifier::FLAT, belt.effect["damage_increase"].real()});
    },
    .aura = "overdrive_aura", .aura_behind = true,
};

// The belt grows with whatever else makes it longer meanwhile.
void lengthen(const Game& game, Modifiers& add) {
  const Deployed* belt = deployed::running(game, BELT);
  if (!belt) return;
  const StatLedger::Totals sums = game.stat_ledger.totals();
  const size_t place = size_t(Stat::MAGAZINE_SIZE);
  const double size = std::round((game.stat_ledger.base()[Stat::MAGAZINE_SIZE] + sums.flat[place]) * (1 + sums.percent[place]));
  add.push_back({Stat::MAGAZINE_SIZE, Modifier::SET, std::round(size * (1 + belt->effect["magazine_bonus"].real()))});
}

void load_belt(Game& game, const Casting& casting) {
  show::sound(game, "john_magazine");
  deployed::renew(game, BELT, casting);
  hero_stats::refresh(game);
  Weapon& weapon = game.fight.weapon;
  weapon.ammo = weapon.capacity;
  weapon.reload_left = 0;
}

// ---- the bombs: one blast for all who stand there, and four more to be seen ----

constexpr int BOMBS = 5;
constexpr double FALL = 0.4, APART = 0.07;

void strike(Game& game, Deployed& raid, double) {
  if (raid.age < jets::SECONDS) return;
  game.fight.deployed.remove(raid);
  show::sound(game, "jane_grenade");
  show::shake(game, 0.45, 6);
  hits::area(game, raid.to, raid.radius, raid.blow, raid.share);
}

void fall(Game& game, Deployed& bomb, double) {
  if (bomb.age < FALL) return;
  game.fight.deployed.remove(bomb);
  sparks::explosion(game, bomb.to, bomb.radius * 0.55);
}

void draw_bomb(Canvas& canvas, const Deployed& bomb) {
  const double fallen = bomb.age / FALL;
  const Vec2 from = bomb.to + Vec2(-150, -380), at = from.mix(bomb.to, fallen * fallen);
  constexpr Color INK = rgb(0x15171a), BODY = rgb(0x4a4f45), BAND = rgb(0xe8b32a);
  canvas.push(Transform::of(at, (bomb.to - from).angle()));
  const Vec2 trail[] = {{-22, 0}, {-90, 0}};
  const Color fades[] = {WHITE.alpha(0.55), WHITE.alpha(0)};
  canvas.lines(trail, 5, fades);
  const Vec2 fin[] = {{-15, 0}, {-27, -12}, {-20, 0}, {-27, 12}};
  canvas.polygon(fin, INK);
  const Vec2 shell[] = {{-17, -7}, {9, -7}, {19, 0}, {9, 7}, {-17, 7}}, body[] = {{-15, -4.7}, {8, -4.7}, {15, 0}, {8, 4.7}, {-15, 4.7}};
  canvas.polygon(shell, INK);
  canvas.polygon(body, BODY);
  canvas.rect({3, -4.7, 5, 9.4}, BAND);
  canvas.pop();
}

void draw_raid(Canvas& canvas, const Deployed& raid) { jets::draw(canvas, raid.age / jets::SECONDS); }

const DeployedKind RAID{strike, draw_raid, Depth::AIR}, BOMB{fall, draw_bomb, Depth::AIR};

void call_bombs(Game& game, const Casting& casting) {
  show::sound(game, "john_airstrike");
  deployed::add(game, RAID, casting, casting.at, casting.at).wait = 0;
  for (int i = 0; i < BOMBS; i++) {
    Deployed& bomb = deployed::add(game, BOMB, casting);
    bomb.to = casting.ground + Vec2((i - 2) * bomb.radius * 0.36, i % 2 ? -8 : 8);
    bomb.wait = jets::SECONDS - FALL + APART * i;
  }
}

constexpr const EffectClip* CLIPS[] = {&jets::JET, &CONFETTI};

}  // namespace

const SkillCraft DOUBLE_BELT{.type = "john_magazine", .cast = load_belt, .loads = true};
const SkillCraft AIRSTRIKE{.type = "john_airstrike", .cast = call_bombs, .needs_target = true};

extern const HeroCraft JOHN{
    .id = "john",
    .skills = {&DOUBLE_BELT, &AIRSTRIKE},
    .shot = "john_shot", .headshot = "john_headshot", .critical = "john_critical", .combo = "john_critical",
    .look = &bullet_looks::PLAIN,
    .clips = CLIPS,
    .hit = burst,
    .modifiers = lengthen,
};

}  // namespace heroes
