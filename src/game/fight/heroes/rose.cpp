// Rose shoots thorns. Where she strikes hard a flower grows before the wall and shoots along; she plants more of them, and lets
// thorns grow around the feet of her enemies.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/aiming.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr Color PINK = rgb(0xff5f9a), PETAL = rgb(0xffd3e2), LEAF = rgb(0x3fb061), SHADE = rgb(0x2b1238);

// ---- flowers ----

constexpr int ROWS = 7, COLUMNS = 24, NEAR = 35;     // they grow on one of the first free places from the wall
constexpr float APART = 44, FROM_WALL = 80;
constexpr Vec2 MOUTH{28, -44};

const EffectClip STILL_FLOWER{.files = "assets/vfx/heroes736/plant.png", .columns = 1, .rows = 1, .scale = 0.667f, .foot = {69, 117}};
const EffectClip SWAYING_FLOWER{.files = "assets/vfx/heroes751/plant.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true,
    .scale = 0.667f, .foot = {69, 117}, .instead = &STILL_FLOWER};
const EffectClip FLOWER{.files = "assets/vfx/rose_flower/flower_%02d.png", .last = 7, .scale = 0.667f, .foot = {83, 126}, .instead = &SWAYING_FLOWER};
const EffectClip BLOOM{.files = "assets/vfx/rose_bloom/bloom_%02d.png", .last = 16, .scale = 0.6f};

const SightKind BLOOMS{Depth::GROUND, 17 / 24.0, [](Canvas& canvas, const Sight& bloom) { BLOOM.draw(canvas, bloom.at, bloom.age); }, true};
const SightKind SHOT{Depth::AIR, 0.16, [](Canvas& canvas, const Sight& shot) {
  const double t = shot.progress();
  const Vec2 ends[] = {shot.at.mix(shot.to, std::max(0.0, t - 0.35)), shot.at.mix(shot.to, t)};
  const Color colors[] = {PINK.alpha(0), PINK.alpha(0.9)}, core[] = {WHITE.alpha(0), WHITE};
  canvas.lines(ends, 6, colors);
  canvas.lines(ends, 2.4f, core);
}, true};

extern const DeployedKind FLOWERS;

Vec2 bed(const Game& game, int place) {
  const Ground& ground = game.fight.ground;
  const double y = ground.gate.y + ground.gate_radius.y * (2 * (place % ROWS + 0.5) / ROWS - 1);
  return {ground.stop_x(y) + FROM_WALL + APART * (place / ROWS), y};
}

// With more than she can keep, the oldest goes. Those that are still seeds don't count.
void make_room(Game& game) {
  int more = -int(game.fight.hero.skills[0].effect["max_plants"].whole());
  if (more == 0) return;
  Deployed* oldest = nullptr;
  for (Deployed& one : game.fight.deployed) {
    if (one.kind != &FLOWERS || one.wait > 0) continue;
    if (!oldest) oldest = &one;
    more++;
  }
  if (more > 0) game.fight.deployed.remove(*oldest);
}

void shoot(Game& game, Deployed& flower, double seconds) {
  if (flower.age <= seconds) make_room(game);        // it has just come up
  const double time = std::min(seconds, flower.left), every = 1 / std::max(0.1, game.stats[Stat::ATTACK_SPEED]);
  flower.left -= time;
  for (flower.clock += time; flower.clock >= every; flower.clock -= every) {
    Enemy* enemy = aiming::nearest(game, flower.at);
    flower.target = enemy;
    if (!enemy) continue;
    Blow blow = hits::skill_blow(game, flower.blow.source);  // as strong as she is now
    blow.cast = flower.blow.cast;
    show::sound(game, "rose_flower_shot");
    show::sight(game, SHOT, flower.at + MOUTH, seen_aim(*enemy));
    hits::deal(game, *enemy, blow, flower.share);
  }
  if (flower.left <= 0) game.fight.deployed.remove(flower);
}

void draw_flower(Canvas& canvas, const Deployed& flower) {
  const double t = std::min(1.0, flower.age / 0.3), grown = 1 + 2.7 * std::pow(t - 1, 3) + 1.7 * (t - 1) * (t - 1);  // a little too far, and back
  const bool shoots = flower.target.serial() && flower.clock < 7 / 24.0;
  const double seen = std::min(1.0, 5 * flower.left);
  soft_dot(canvas, flower.at, {26, 9}, SHADE.alpha(0.4 * seen));
  FLOWER.draw_frame(canvas, shoots ? 1 + int(24 * flower.clock) : 0, flower.at, seen, 0, Vec2(1, 1) * grown);
}

const DeployedKind FLOWERS{shoot, draw_flower, Depth::STANDING, true};

int free_place(Game& game) {
  std::array<bool, ROWS * COLUMNS> taken{};
  for (const Deployed& one : game.fight.deployed) if (one.kind == &FLOWERS) taken[size_t(one.place)] = true;
  int64_t skip = game.rng.whole(0, NEAR - 1);
  for (int place = 0; place < ROWS * COLUMNS; place++) if (!taken[size_t(place)] && skip-- == 0) return place;
  return ROWS * COLUMNS - 1;
}

Deployed& plant(Game& game, const Casting& casting, double later = 0) {
  const int place = free_place(game);
  const Vec2 at = bed(game, place);
  Deployed& flower = deployed::add(game, FLOWERS, casting, at, at);
  flower.target = {};
  flower.place = place;
  flower.wait += later;
  if (flower.wait <= 0) make_room(game);
  show::sight(game, BLOOMS, at - Vec2(0, 34), {}, 1, flower.wait);
  return flower;
}

void bloom(Game& game, Bullet& bullet) {
  if (bullet.blow.critical) plant(game, {.effect = game.fight.hero.skills[0].effect, .target = nullptr, .blow = hits::skill_blow(game, Source::OTHER)});
}

constexpr double SOWN = 0.4, ONE_BY_ONE = 0.06;
const SightKind SEED{Depth::AIR, SOWN, [](Canvas& canvas, const Sight& seed) { sparks::draw_thrown(canvas, seed.at, seed.to, seed.progress(), PINK); }, true};

void plant_garden(Game& game, const Casting& casting) {
  show::sound(game, "plant_cast", casting.release);
  for (int i = 0; i < int(casting.effect["count"].whole()); i++) {
    const double later = i * ONE_BY_ONE;
    const Deployed& flower = plant(game, casting, SOWN + later);
    show::sight(game, SEED, casting.from, flower.at, 1, casting.release + later);
  }
}

// ---- thorns ----

constexpr double THROWN = 0.3, BUSH_AFTER_BUSH = 0.05;
constexpr int MOST_BUSHES = 6;

const EffectClip BUSH{.files = "assets/vfx/rose_bush/bush_%02d.png", .last = 36, .scale = 0.62f, .foot = {145, 226}};

void draw_bush(Canvas& canvas, const Sight& bush) {
  if (BUSH.missing()) return bare_shapes::thorns(canvas, bush.at, 60 * bush.size, bush.progress());
  BUSH.draw(canvas, bush.at, bush.age, 1, 0, Vec2(bush.seed % 2 ? -1 : 1, 1) * bush.size);
}

// Behind those whom they hold, and low around the bed, so that all faces stay free.
const SightKind BUSHES{Depth::GROUND, 37 / 24.0, draw_bush, true}, HEDGE{Depth::STANDING, 37 / 24.0, draw_bush, true};

const SightKind SOIL{Depth::GROUND, 1.7, [](Canvas& canvas, const Sight& soil) {
  const double out = 1 - std::pow(1 - std::min(1.0, soil.age / 0.3), 3), seen = std::min(1.0, 3 * (1 - soil.progress()));
  soft_dot(canvas, soil.at, soil.to * (1.35 * out), SHADE.alpha(0.75 * seen));
  soft_dot(canvas, soil.at, soil.to * out, LEAF.alpha(0.9 * seen));
}, true};
const SightKind PETALS{Depth::AIR, 1.4, [](Canvas& canvas, const Sight& petals) {
  const double t = petals.progress(), out = std::sqrt(t), seen = std::min(1.0, 3 * (1 - t));
  soft_dot(canvas, petals.at - Vec2(0, 50), Vec2(1.5, 0.9) * petals.size, PETAL.alpha(0.8 * std::max(0.0, 1 - 8 * t)));
  for (int i = 0; i < 30; i++) {
    const double angle = i * 2.4 + 2 * out, far = petals.size * (0.3 + 0.8 * petals.chance(i)) * out;
    const Vec2 at = petals.at + Vec2::at_angle(angle, far) * Vec2(1, 0.4) - Vec2(0, (50 + 130 * petals.chance(i + 30)) * out);
    canvas.push(Transform::of(at, 3 * angle, {1, 0.55}));
    canvas.disc({}, 8, (i % 3 ? PINK : PETAL).alpha(seen));
    canvas.pop();
  }
}, true};

void show_bed(Game& game, const Deployed& thorns) {
  constexpr int HEDGES = 11;
  const Ground& ground = game.fight.ground;
  const Vec2 middle = thorns.at;
  const double wide = 1.2 * thorns.radius, left = std::max(middle.x - wide, ground.stop_x(middle.y)), right = middle.x + wide;  // not on the wall
  show::sight(game, SOIL, {(left + right) / 2, middle.y}, {(right - left) / 2, 0.48 * thorns.radius});
  show::sight(game, PETALS, middle, {}, thorns.radius);
  show::skill_gleam(game, middle, PINK.alpha(0.4), 1.5 * thorns.radius, 0.8);
  show::dim(game, 1.4);
  for (int i = 0; i < HEDGES; i++) {
    const Vec2 out = Vec2::at_angle((i + 0.5) * maths::TURN / HEDGES), at = middle + out * Vec2(1, 0.4) * thorns.radius;
    if (at.x > ground.stop_x(at.y)) show::sight(game, HEDGE, at, {}, 0.62 - 0.22 * out.y, 0.012 * i);
  }
}

void overgrow(Game& game, Deployed& thorns, double) {
  if (const Enemy* target = thorns.target.get()) {
    thorns.to = aim(*target);
    thorns.at = target->at;
  }
  if (thorns.age < THROWN) return;
  game.fight.deployed.remove(thorns);
  show_bed(game, thorns);
  Blow blow = thorns.blow;
  blow.raw *= thorns.effect["damage_per_second"].real();
  int bushes = 0;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || aim(enemy).distance(thorns.to) > thorns.radius) continue;
    enemies::slow(enemy, thorns.left, thorns.effect["slow"].real());
    if (blow.raw > 0) afflictions::add(game, enemy, Affliction::THORNS, blow, thorns.left);
    if (bushes >= MOST_BUSHES) continue;
    show::sight(game, BUSHES, enemy.seen_at(), {}, 1, BUSH_AFTER_BUSH * bushes);
    show::sound(game, "rose_thorn_hit", BUSH_AFTER_BUSH * bushes++);
  }
}

const DeployedKind THORNS{
    overgrow,
    [](Canvas& canvas, const Deployed& thorns) { sparks::draw_thrown(canvas, thorns.from, thorns.to, thorns.age / THROWN, LEAF); },
    Depth::AIR,
};

void throw_thorns(Game& game, const Casting& casting) {
  show::sound(game, "thorn_cast", casting.release);
  deployed::throw_out(game, THORNS, casting);
}

constexpr const EffectClip* CLIPS[] = {&FLOWER, &BLOOM, &BUSH, &afflictions::VINES};

}  // namespace

const SkillCraft SECRET_GARDEN{"rose_garden", plant_garden}, THORN_BED{"rose_thorns", throw_thorns, true};

extern const HeroCraft ROSE{
    .id = "rose",
    .skills = {&SECRET_GARDEN, &THORN_BED},
    .shot = "rose_shot", .headshot = "rose_headshot", .critical = "rose_critical", .combo = "rose_critical",
    .look = &bullet_looks::THORN,
    .clips = CLIPS,
    .hit = bloom,
};

}  // namespace heroes
