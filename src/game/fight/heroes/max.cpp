// Max has a shotgun: six pellets, each for whoever is in its way. Hurt, he reloads faster. His flashbang blinds a crowd.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/charges.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr double FLIGHT = 0.55;
constexpr Color GLARE = rgb(0xf4fbff), HALO = rgb(0x9fd8ff);

void reload_faster(const Game& game, Modifiers& add) {
  const Fighter& hero = game.fight.hero;
  if (game.run.hp >= game.stats[Stat::MAX_HP] * hero.passives.rages_below) return;
  add.push_back({Stat::RELOAD_SPEED, Modifier::FLAT, hero.skills[0].effect["reload_speed_bonus"].real()});
}

// The glare stands behind those whom it blinds; what lies over them is thin, and soon gone.
const SightKind GLARING{Depth::STANDING, 0.6, [](Canvas& canvas, const Sight& flash) {
  const double t = flash.progress(), left = 1 - t;
  const Vec2 at = flash.at + Vec2(0, 0.1 * flash.size);
  soft_dot(canvas, at, Vec2(1.25, 1.1) * (flash.size * (0.5 + 0.8 * std::sqrt(t))), HALO.alpha(0.85 * left));
  soft_dot(canvas, at, Vec2(1, 0.9) * (flash.size * (0.4 + 0.6 * std::sqrt(t))), GLARE.alpha(left));
  canvas.push(Transform::of(at, 0.25 * t));
  for (int i = 0; i < 14; i++) {
    const double far = flash.size * (0.75 + 0.5 * flash.chance(i)) * (0.45 + 0.75 * std::sqrt(t)), angle = i * maths::TURN / 14;
    const Vec2 tip = Vec2::at_angle(angle, far), side = Vec2::at_angle(angle + maths::PI / 2, 0.07 * flash.size * left);
    const Vec2 ray[] = {side, tip, -side};
    canvas.polygon(ray, GLARE.alpha(0.9 * left));
  }
  canvas.pop();
}, true};
const SightKind STREAKS{Depth::AIR, 0.5, [](Canvas& canvas, const Sight& flash) {
  const double t = flash.progress(), left = 1 - t;
  soft_dot(canvas, flash.at, Vec2(1.3, 1) * flash.size, GLARE.alpha(0.8 * std::max(0.0, 1 - 4 * t)));
  soft_dot(canvas, flash.at, {float(180 + 300 * t), float(13 * left)}, GLARE.alpha(left));
  soft_dot(canvas, flash.at, {float(10 * left), float(90 + 130 * t)}, GLARE.alpha(0.8 * left));
}, true};

void blind(Game& game, Deployed& flashbang, double) {
  if (flashbang.age < FLIGHT) return;
  game.fight.deployed.remove(flashbang);
  show::sound(game, "max_flashbang");
  show::sight(game, GLARING, flashbang.at - Vec2(0, 0.4 * flashbang.radius), {}, flashbang.radius);
  show::sight(game, STREAKS, flashbang.to, {}, flashbang.radius);
  show::skill_gleam(game, flashbang.at, GLARE.alpha(0.9), flashbang.radius * 1.7, 0.6);
  for (Enemy& enemy : game.fight.enemies)
    if (enemy.exposed() && aim(enemy).distance(flashbang.to) <= flashbang.radius) enemies::stun(enemy, flashbang.left);
}

const DeployedKind FLASHBANG{
    .advance = blind,
    .draw = [](Canvas& canvas, const Deployed& self) { sparks::draw_thrown(canvas, self.from, self.at, self.age / FLIGHT, rgb(0xb8c4d4), HALO.alpha(0.5)); },
    .depth = Depth::AIR,
    .after_enemies = true,
};

void toss(Game& game, const Casting& casting) {
  show::sound(game, "max_toss", casting.release);
  deployed::throw_out(game, FLASHBANG, casting);
}

}  // namespace

const SkillCraft BLINDING{"flashbang", toss, true};

extern const HeroCraft MAX{
    .id = "max",
    .skills = {&BLINDING, &charges::OVERDRIVE},
    .shot = "max_shot", .headshot = "max_headshot", .critical = "max_critical", .combo = "max_critical",
    .look = &bullet_looks::PELLET,
    .modifiers = reload_faster,
};

}  // namespace heroes
