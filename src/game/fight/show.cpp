#include "game/fight/show.h"
#include <cstdio>
#include "base/format.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/rules/attribute_rules.h"
#include "game/sound/game_audio.h"
#include "game/settings/user_settings.h"

namespace {

constexpr float LIFE = 0.95f, SUM_LIFE = 1.3f, CUT_SHORT = 0.3f;
constexpr float ROW = 24, EMPHASISED_ROW = 31, YOUNG_ROW = 12, YOUNG = 0.32f, SUM_RISE = 110;
constexpr float DRIFT = 30, MOST_DRIFT = 18, FALL_FADE = 0.3f;
constexpr int MOST_IN_STACK = 5;
constexpr double BLOW = 0.45;   // of an attack's clip
constexpr size_t MOST_NUMBERS = 180;
constexpr Color GOLDEN = rgb(0xffd65a);

// Numbers stay on the screen, whoever they belong to.
Vec2 anchored(Vec2 at) { return {maths::clamp(at.x, 145.0f, 1135.0f), maths::clamp(at.y - 20, 190.0f, 520.0f)}; }
bool strong(const HitNumber& number) { return number.emphasis.critical || number.emphasis.headshot; }

// A new number pushes those above it up; the oldest of too many go.
void push_up(std::vector<HitNumber>& numbers, const HitNumber& fresh) {
  const HitNumber* below = &fresh;
  float height = 0;
  int stacked = 1;
  for (size_t i = numbers.size(); i-- > 0;) {
    HitNumber& one = numbers[i];
    if (one.total || one.key != fresh.key || one.column != fresh.column || one.life <= 0) continue;
    if (++stacked > MOST_IN_STACK) {
      one.life = 0;
      continue;
    }
    height += strong(*below) || strong(one) ? EMPHASISED_ROW : ROW;
    if (LIFE - below->life < YOUNG) height += YOUNG_ROW;
    height = one.rise = std::max(one.rise, height);
    one.anchor = fresh.anchor;
    below = &one;
  }
}

HitNumber& add(std::vector<HitNumber>& numbers, const HitNumber& number) {
  if (numbers.size() >= MOST_NUMBERS) numbers.erase(numbers.begin());
  return numbers.emplace_back(number);
}

void write(HitNumber& number, const std::string& text, bool loud) { snprintf(number.text, sizeof number.text, "%s%s", text.c_str(), loud ? "!" : ""); }

// From the second hit of a cast on, their sum hangs above the target.
void add_up(std::vector<HitNumber>& numbers, const HitNumber& hit) {
  HitNumber* sum = nullptr;
  int hits = 0;
  double amount = 0;
  for (HitNumber& one : numbers) {
    if (one.key != hit.key || one.cast != hit.cast) continue;
    if (one.total) {
      sum = &one;
      continue;
    }
    hits++;
    amount += one.amount;
  }
  if (!sum && hits < 2) return;
  if (!sum) {
    for (HitNumber& one : numbers) if (one.total && (one.key == hit.key || one.anchor.distance(hit.anchor) < 140)) one.life = std::min(one.life, CUT_SHORT);
    HitNumber made = hit;
    made.total = true;
    made.column = 0;
    made.rise = SUM_RISE;
    made.color = GOLDEN;
    made.amount = amount - hit.amount;
    sum = &add(numbers, made);
  }
  sum->amount += hit.amount;
  sum->life = SUM_LIFE;
  write(*sum, format::compact(sum->amount), false);
}

}  // namespace

void Spectacle::advance(double seconds) {
  const float time = float(seconds);
  for (Sight& one : sights) one.age += time;
  std::erase_if(sights, [](const Sight& one) { return one.age >= one.kind->seconds; });
  for (Fallen& one : fallen) one.age += time;
  std::erase_if(fallen, [](const Fallen& one) { return one.age >= one.breed->length(one.clip) + FALL_FADE; });
  for (HitNumber& one : numbers) {
    one.life -= time;
    one.drift = one.total ? 0 : std::min(MOST_DRIFT, one.drift + DRIFT * time);
    if (const Enemy* on = one.on.get()) one.anchor = anchored(aim(*on));
  }
  std::erase_if(numbers, [](const HitNumber& one) { return one.life <= 0; });
}

namespace show {

void sight(Game& game, const SightKind& kind, Vec2 at, Vec2 to, double size, double wait) {
  Spectacle* seen = game.fight.spectacle;
  if (seen) seen->sights.push_back({&kind, at, to, float(size), float(-wait), seen->random.bits()});
}

void sound(Game& game, const char* cue) {
  if (game.sfx && game.fight.spectacle) game.sfx->play(cue);
}

void sound(Game& game, const Breed& breed, Move move) {
  if (game.sfx && game.fight.spectacle && !breed.id.empty()) game.sfx->monster(breed.id, MOVES[size_t(move)]);
}

void attack(Game& game, const Enemy& enemy, Move clip) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  const double blow = enemy.shot ? enemy.shot->release : BLOW * enemy.breed->length(Move::ATTACK);
  seen->cries.push_back({enemy, clip, clip == Move::CAST ? 0 : blow});
}

// A magazine drops out and clicks in when the hero's moving picture says so.
void hear_reload(Game& game, double& heard) {
  const Weapon& weapon = game.fight.weapon;
  const double done = weapon.reload_left > 0 ? 1 - weapon.reload_left / std::max(0.001, weapon.reload_seconds) : -1;
  if (done >= 0 && game.hero_assets) {
    for (const auto& [cue, at] : game.hero_assets->clip("field", "reload")["sounds"].entries())
      if (at.real() > heard && at.real() <= done) sound(game, cue.c_str());
  }
  heard = done;
}

void advance(Game& game, double seconds) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  hear_reload(game, seen->reload_heard);
  for (Cry& cry : seen->cries) {
    cry.wait -= seconds;
    if (const Enemy* of = cry.wait <= 0 ? cry.of.get() : nullptr) sound(game, *of->breed, cry.clip);
  }
  std::erase_if(seen->cries, [](const Cry& cry) { return cry.wait <= 0; });
  seen->advance(seconds);
}

void shake(Game& game, double seconds, double pixels) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen || (seen->shake_left > 0 && pixels <= seen->shake_pixels)) return;
  seen->shake_left = seen->shake_seconds = seconds;
  seen->shake_pixels = pixels;
}

void fall(Game& game, const Enemy& enemy) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  sound(game, *enemy.breed, Move::DEATH);
  seen->fallen.push_back({enemy.breed, enemy.at, Move::DEATH, 0, enemy.scale, enemy.boss});
}

void number(Game& game, const Enemy& on, double amount, Emphasis emphasis, uint32_t cast) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen || game.run.endless) return;  // there are too many in an endless run
  static float side = 1;
  HitNumber hit{};
  hit.emphasis = emphasis;
  hit.digits = true;
  hit.amount = std::round(amount);
  hit.color = strong(hit) ? GOLDEN : WHITE;
  write(hit, format::compact(hit.amount), strong(hit));
  hit.on = on;
  hit.key = on.serial;
  hit.cast = cast;
  hit.anchor = anchored(aim(on));
  hit.column = on.boss ? (side = -side) : 0;
  hit.life = LIFE;
  push_up(seen->numbers, hit);
  add(seen->numbers, hit);
  if (cast) add_up(seen->numbers, hit);
  if (emphasis.critical) shake(game);
}

void words(Game& game, Vec2 at, std::string_view text, Color color) {
  Spectacle* seen = game.fight.spectacle;
  if (!seen) return;
  HitNumber said{};
  snprintf(said.text, sizeof said.text, "%.*s", int(text.size()), text.data());
  said.color = color;
  said.anchor = anchored(at);
  said.life = LIFE;
  add(seen->numbers, said);
}

}  // namespace show
