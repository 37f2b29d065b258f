// Noah throws water: it splashes on those behind whom it hits, and whoever is wet is slow.
#include <algorithm>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/flights.h"
#include "game/fight/hits.h"

namespace heroes {
namespace {

constexpr double SPLASH_HALF_ANGLE = maths::PI / 3;

void soak(const Game& game, Enemy& enemy) {
  const Value& passive = game.fight.hero.skills[0].effect;
  if (enemy.alive()) enemies::slow(enemy, passive["duration_seconds"].real(3), passive["slow"].real(0.3));
}

const SightKind DROPS{Depth::AIR, 0.35, [](Canvas& canvas, const Sight& splash) {
  const double t = splash.progress();
  for (int i = 0; i < 9; i++) {
    const Vec2 way = Vec2::at_angle(splash.to.angle() + (splash.chance(i) - 0.5) * 2.1, splash.size * (0.25 + 0.6 * splash.chance(i + 12)) * std::sqrt(t));
    canvas.disc(splash.at + way + Vec2(0, 26 * t * t), float(2 + 3.4 * splash.chance(i + 24)) * float(1 - t), rgb(i % 3 ? 0x6fc4f5 : 0xe6f8ff, 0.9));
  }
}, true};

bool splash(Game& game, Bullet& bullet, Enemy& hit) {
  const double radius = game.fight.hero.skills[0].effect["radius"].real();
  const Vec2 line = (bullet.hit_at - game.fight.hero.muzzle).unit();
  Blow water = bullet.blow;
  water.source = Source::OTHER;                      // only whom the shot itself hits counts for it
  show::sight(game, DROPS, bullet.hit_at + bullet.beside, line, radius);
  for (Enemy& enemy : game.fight.enemies) {
    const Vec2 way = aim(enemy) - bullet.hit_at;
    if (&enemy == &hit || !enemy.exposed() || way.length() > radius) continue;
    if (way.length() > 0 && way.unit().dot(line) < std::cos(SPLASH_HALF_ANGLE)) continue;
    hits::deal(game, enemy, water);
  }
  return false;                 // whom it hit takes it as well
}

// ---- the wave: a wall of water rolls over the field ----

constexpr double SPEED = 570, LIFE = 1.6, WIDTH = 300, PUSH = 60;
const EffectClip STILL_WAVE{.files = "assets/vfx/heroes748/water_wave.png", .columns = 1, .rows = 1, .scale = 1.9f, .foot = {105, 108}};
const EffectClip PLAIN_WAVE{.files = "assets/vfx/heroes751/water_wave.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true, .scale = 1.9f, .foot = {105, 108}, .instead = &STILL_WAVE};
const EffectClip WAVE{.files = "assets/heroes/noah/v1011/fx/wave_%02d.png", .last = 35, .gaps = true, .scale = 400 / 536.0f, .foot = {295, 208}, .instead = &PLAIN_WAVE};

void roll(Game& game, Deployed& wave, double seconds) {
  flights::sweep(game, wave, wave.at + wave.to * (SPEED * seconds), WIDTH, [&](Enemy& enemy) {
    hits::deal(game, enemy, wave.blow, wave.share);
    soak(game, enemy);
    enemies::push(enemy, PUSH);
  });
  if (wave.age >= LIFE) game.fight.deployed.remove(wave);
}

// It goes for whoever is nearest, even straight up along the wall. What is seen of it rolls over the field all the same.
void draw_wave(Canvas& canvas, const Deployed& wave) {
  const Vec2 at{std::max(wave.at.x, wave.from.x + 0.9f * float(SPEED * wave.age)), std::clamp(wave.at.y, 360.0f, 450.0f)};
  const double seen = maths::clamp((LIFE - wave.age) / 0.25, 0.0, 1.0);
  constexpr Vec2 CRESTS[] = {{-34, -104}, {0, 0}, {-46, 108}};  // beside each other, the nearer one larger
  for (Vec2 crest : CRESTS) WAVE.draw(canvas, at + crest + Vec2(0, 70), wave.age - crest.x / 300, seen * 0.92, 0, Vec2(1, 1) * (1 + crest.y / 700));
}

const DeployedKind WALL_OF_WATER{roll, draw_wave, Depth::STANDING};

void send_wave(Game& game, const Casting& casting) {
  show::sound(game, "noah_wave", casting.release - 0.1);
  deployed::add(game, WALL_OF_WATER, casting, game.fight.hero.muzzle, (casting.at - game.fight.hero.muzzle).unit());
}

// ---- the whirlpool ----

constexpr double PULL = 140, CLOSES = 0.67;
const EffectClip STILL_WHIRL{.files = "assets/vfx/heroes748/whirlpool.png", .columns = 1, .rows = 1, .scale = 2.4f, .foot = {120, 95}};
const EffectClip PLAIN_WHIRL{.files = "assets/vfx/heroes751/whirlpool.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true, .scale = 2.4f, .foot = {120, 95}, .instead = &STILL_WHIRL};
const EffectClip WHIRL{.files = "assets/heroes/noah/v1011/fx/whirl_%02d.png", .last = 38, .gaps = true, .foot = {324, 262}, .instead = &PLAIN_WHIRL};

void turn(Game& game, Deployed& pool, double seconds) {
  const double time = std::min(seconds, pool.left);
  pool.left -= time;
  for (Enemy& enemy : game.fight.enemies) {
    const Vec2 way = pool.at - aim(enemy);
    if (!enemy.exposed() || way.length() > pool.radius) continue;
    soak(game, enemy);
    if (!enemy.boss) enemy.at += way.unit() * std::min(double(way.length()), PULL * time);
  }
  for (int hits = deployed::strokes(pool.clock, time); hits > 0; hits--) hits::area(game, pool.at, pool.radius, pool.blow, pool.share);
  if (pool.left <= 0) game.fight.deployed.remove(pool);
}

// It opens, turns as long as it lasts, and closes.
void draw_pool(Canvas& canvas, const Deployed& pool) {
  int frame = int(pool.age * 24);
  if (frame > 12) frame = 13 + (frame - 13) % 10;
  if (pool.left < CLOSES) frame = std::max(frame, 23 + int((CLOSES - pool.left) * 24));
  WHIRL.draw_frame(canvas, frame, pool.at + Vec2(0, 30), 1, 0, Vec2(1, 1) * (pool.radius * 3.6 / 576));
}

const DeployedKind POOL{turn, draw_pool};

void open_pool(Game& game, const Casting& casting) {
  show::sound(game, "noah_whirlpool", casting.release - 0.1);
  deployed::add(game, POOL, casting, casting.at);
}

constexpr const EffectClip* CLIPS[] = {&WAVE, &WHIRL};

}  // namespace

const SkillCraft TIDAL_WAVE{.type = "noah_wave", .cast = send_wave, .wants_target = true}, WHIRLPOOL{.type = "noah_whirlpool", .cast = open_pool, .wants_target = true};

extern const HeroCraft NOAH{
    .id = "noah",
    .skills = {&TIDAL_WAVE, &WHIRLPOOL},
    .shot = "noah_shot",
    .look = &bullet_looks::WATER,
    .clips = CLIPS,
    .takes_hit = splash,
};

}  // namespace heroes
