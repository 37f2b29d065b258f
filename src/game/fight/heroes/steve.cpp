// Steve's shots explode instead of hitting one, and set on fire whoever they leave standing. He throws a great grenade, and bottles.
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/fires.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

constexpr double RADIUS = 150, BURN_SECONDS = 4;
constexpr double SHOWN = 0.62;  // of the radius: rockets burst all the time, and a grenade is to look greater
constexpr double FLIGHT = 0.45;

void burn(Game& game, Enemy& enemy, const Blow& blow) {
  if (Affliction* fire = enemy.fire.get()) {
    fire->left = BURN_SECONDS;
    fire->blow = blow;          // as strong as he is now
    fire->blow.cast = 0;
    return;
  }
  enemy.fire = afflictions::add(game, enemy, Affliction::BURN, blow, BURN_SECONDS);
  show::sound(game, "marry_fire_hit");
}

bool explode(Game& game, Bullet& bullet, Enemy& target) {
  Blow fire = hits::skill_blow(game, Source::OTHER);
  Blow blast = bullet.blow;
  blast.source = Source::OTHER;                      // it is his passive that bursts
  fire.raw *= game.fight.hero.skills[0].effect["burn_multiplier"].real(0.1);
  sparks::explosion(game, {bullet.hit_at.x + target.aside.x, target.seen_at().y}, RADIUS * SHOWN);
  show::sound(game, "jane_grenade");
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || aim(enemy).distance(bullet.hit_at) > RADIUS) continue;
    hits::deal(game, enemy, blast);
    if (enemy.alive()) burn(game, enemy, fire);
  }
  return true;
}

const DeployedKind GREAT_GRENADE{
    .advance = [](Game& game, Deployed& grenade, double) { if (grenade.age >= FLIGHT) fires::burst(game, grenade); },
    .draw = [](Canvas& canvas, const Deployed& grenade) { sparks::draw_thrown(canvas, grenade.from, grenade.at, grenade.age / FLIGHT, rgb(0xd8553a), rgb(0xffb060, 0.6)); },
    .depth = Depth::AIR,
};

const DeployedKind BOTTLE{
    .advance = [](Game& game, Deployed& bottle, double) {
      if (bottle.age < FLIGHT) return;
      show::sound(game, "marry_fire_ground");
      fires::spread(game, bottle, fires::SECONDLY);
    },
    .draw = [](Canvas& canvas, const Deployed& bottle) { fires::draw_bottle(canvas, bottle, bottle.age / FLIGHT); },
    .depth = Depth::AIR,
};

void throw_out(Game& game, const Casting& casting, const DeployedKind& kind) {
  show::sound(game, "throw", casting.release);
  deployed::throw_out(game, kind, casting);
}

constexpr const EffectClip* CLIPS[] = {&fires::BLAZE, &fires::FLAMES, &fires::BOTTLE, &afflictions::FLAMES};

}  // namespace

const SkillCraft BIG_GRENADE{.type = "steve_grenade", .cast = [](Game& game, const Casting& casting) { throw_out(game, casting, GREAT_GRENADE); }, .wants_target = true};
const SkillCraft FIRE_BOTTLE{.type = "steve_fire", .cast = [](Game& game, const Casting& casting) { throw_out(game, casting, BOTTLE); }, .wants_target = true};

extern const HeroCraft STEVE{
    .id = "steve",
    .skills = {&BIG_GRENADE, &FIRE_BOTTLE},
    .shot = "steve_shot", .headshot = "steve_headshot", .critical = "steve_critical", .combo = "steve_critical",
    .look = &bullet_looks::ROCKET,
    .clips = CLIPS,
    .aims_at_heads = false,
    .takes_hit = explode,
};

}  // namespace heroes
