#include "game/fight/afflictions.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace afflictions {
namespace {

constexpr double INFECTION = 150;  // pixels
constexpr double FADE = 0.25;
constexpr float AS_DRAWN = 100;    // how wide a monster is whom flames and vines fit as they are

void end(Game& game, Affliction& one) {
  Enemy* enemy = one.on.get();
  if (enemy && one.kind == Affliction::POISON) enemy->poisons--;
  game.fight.afflictions.remove(one);
}

void end_oldest_poison(Game& game, Enemy& enemy) {
  for (Affliction& one : game.fight.afflictions) if (one.kind == Affliction::POISON && one.on.get() == &enemy) return end(game, one);
}

}  // namespace

Affliction& add(Game& game, Enemy& enemy, Affliction::Kind kind, const Blow& blow, double seconds) {
  Affliction& one = game.fight.afflictions.add();
  one.kind = kind;
  one.on = enemy;
  one.blow = blow;
  one.blow.cast = 0;
  one.blow.poison = kind == Affliction::POISON;
  one.left = one.seconds = seconds;
  enemy.poisons += kind == Affliction::POISON;
  return one;
}

void poison(Game& game, Enemy& enemy, const Blow& blow, double seconds) {
  if (!enemy.poisons) show::sound(game, "evelyn_poison_hit");
  if (enemy.poisons >= int(game.fight.hero.skills[0].effect["max_stacks"].whole(5))) end_oldest_poison(game, enemy);
  add(game, enemy, Affliction::POISON, blow, seconds).spreads = true;
}

void pass_on(Game& game, Enemy& fallen) {
  if (!fallen.poisons) return;
  const Affliction* spreading = nullptr;
  for (Affliction& one : game.fight.afflictions) {
    if (one.on.get() != &fallen) continue;
    if (one.spreads && !spreading) spreading = &one;
    end(game, one);
  }
  if (!spreading) return;
  for (Enemy& enemy : game.fight.enemies) {
    if (&enemy == &fallen || !enemy.exposed() || aim(enemy).distance(aim(fallen)) > INFECTION) continue;
    poison(game, enemy, spreading->blow, spreading->seconds);
  }
}

void advance(Game& game, double seconds) {
  for (Affliction& one : game.fight.afflictions) {
    const double time = std::min(seconds, one.left);
    one.left -= time;
    for (int hits = deployed::strokes(one.clock, time); hits > 0 && one.on; hits--) hits::deal(game, *one.on.get(), one.blow);
    if (one.left <= 0 || !one.on) end(game, one);
  }
}

// ---- how it shows ----

const EffectClip FLAMES{.files = "assets/vfx/heroes736/fire_%d.png", .last = 3, .per_second = 10, .loop = true, .scale = 0.4f, .foot = {56, 110}};
const EffectClip VINES{.files = "assets/vfx/rose_bush/bush_%02d.png", .first = 36, .last = 36, .scale = 0.4f, .foot = {145, 222}};

// Of many fires on the same monster only the last is seen.
bool shows(const Affliction& one) {
  const Enemy* enemy = one.on.get();
  const bool seen = enemy && (one.kind == Affliction::THORNS || enemy->fire.get() == &one);
  return seen && show::skill_effects();
}

void draw(Canvas& canvas, const Affliction& one, double now) {
  const Enemy* enemy = one.on.get();
  if (!enemy) return;
  const double seen = std::min(one.left, one.seconds - one.left + 0.05) / FADE;
  const Vec2 size = Vec2(1, 1) * (enemy->breed->size.x / AS_DRAWN);
  now += 0.13 * enemy->serial;
  if (one.kind == Affliction::THORNS) VINES.draw(canvas, enemy->seen_at() + Vec2(0, 5), 0, seen, 0, size * Vec2(1, 1 + 0.1 * std::sin(9 * now)));
  else FLAMES.draw(canvas, seen_aim(*enemy) + Vec2(0, 13) * size, now, 0.9 * seen, 0, size);
}

}  // namespace afflictions
