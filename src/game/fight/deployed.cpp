#include "game/fight/deployed.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace deployed {
namespace {

constexpr double NEARLY = 0.999999;

void advance(Game& game, double seconds, bool after_enemies) {
  for (Deployed& one : game.fight.deployed) {
    if (one.kind->after_enemies != after_enemies) continue;
    double own = seconds;
    if (one.wait > 0) {
      own = std::max(0.0, seconds - one.wait);
      one.wait -= seconds;
      if (one.wait > 0) continue;
    }
    one.age += own;
    one.kind->advance(game, one, own);
  }
}

}  // namespace

Deployed& add(Game& game, const DeployedKind& kind, const Casting& casting, Vec2 from, Vec2 to) {
  Deployed& one = game.fight.deployed.add();
  one.kind = &kind;
  one.blow = casting.blow;
  one.effect = casting.effect;
  one.target = casting.target;
  one.from = one.at = from;
  one.to = to;
  one.wait = casting.release;
  one.left = casting.effect["duration_seconds"].real();
  one.radius = casting.effect["radius"].real();
  one.share = casting.effect["damage_multiplier"].real(1);
  return one;
}

Deployed& throw_out(Game& game, const DeployedKind& kind, const Casting& casting) {
  Deployed& one = add(game, kind, casting, casting.from, casting.at);
  one.at = casting.ground;
  return one;
}

Deployed& renew(Game& game, const DeployedKind& kind, const Casting& casting) {
  for (Deployed& one : game.fight.deployed) if (one.kind == &kind) game.fight.deployed.remove(one);
  Deployed& one = add(game, kind, casting);
  one.wait = 0;                 // the hero has it at once
  return one;
}

const Deployed* running(const Game& game, const DeployedKind& kind) {
  for (const Deployed& one : game.fight.deployed) if (one.kind == &kind) return &one;
  return nullptr;
}

void last(Game& game, Deployed& self, double seconds) {
  self.left -= seconds;
  if (self.left <= 0) game.fight.deployed.remove(self);
}

// What is not solid goes with the fight: it closes as at its own end, and fades.
void draw(Canvas& canvas, const Deployed& one, double over) {
  if (over <= 0 || one.kind->solid) return one.kind->draw(canvas, one);
  if (over >= show::SPENT) return;
  Deployed goes = one;
  goes.age += over;
  goes.left = std::max(0.0, std::min(one.left, show::SPENT) - over);
  canvas.faded(1 - over / show::SPENT, [&] { goes.kind->draw(canvas, goes); });
}

void advance_before_enemies(Game& game, double seconds) { advance(game, seconds, false); }
void advance_after_enemies(Game& game, double seconds) { advance(game, seconds, true); }

int strokes(double& clock, double seconds, double every) {
  clock += seconds;
  int struck = 0;
  for (; clock >= every * NEARLY; clock -= every) struck++;
  return struck;
}

}  // namespace deployed
