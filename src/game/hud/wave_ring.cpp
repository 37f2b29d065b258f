#include "game/hud/wave_ring.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/rules/progression_rules.h"

namespace {

constexpr Vec2 SIZE{120, 120};
constexpr double ARC_STEPS = 280;                      // as many as the arc has pixels

std::string clock_words(int64_t seconds) { return format::fill("%02d:%02d", seconds / 60, seconds % 60); }

}  // namespace

WaveRing::WaveRing(Game& game) : game_(game) {
  name = "WaveRing";
  size = SIZE;
  pivot = SIZE / 2;
  stage_ = &game.label(*this, Text(), {5, 23, 110, 20}, 14, LAVENDER).aligned(Across::CENTRE);
  timer_ = &game.heading(*this, Text(), {5, 42, 110, 34}, 25, WHITE).aligned(Across::CENTRE);
  wave_ = &game.label(*this, Text(), {5, 77, 110, 20}, 13, LAVENDER).aligned(Across::CENTRE);
  show(shown_ = facts());
}

double WaveRing::duration(int wave) const { return game_.data["waves"][wave]["duration"].real(); }

WaveRing::Facts WaveRing::facts() const {
  const RunState& run = game_.run;
  const bool begun = game_.phase != Phase::SELECT;
  const double left = begun ? run.wave_time : duration(0);
  return {begun, game_.phase == Phase::BOSS, run.endless, run.wave_index, run.endless ? maths::floor(run.elapsed) : maths::ceil(left)};
}

void WaveRing::update(double) {
  if (game_.phase == Phase::WAVE && !shown_.endless) progress = maths::snap(game_.run.wave_time / duration(shown_.wave), 1 / ARC_STEPS);
  const Facts now = facts();
  if (now == shown_) return;
  const bool next = now.begun && (!shown_.begun || now.wave != shown_.wave);
  show(shown_ = now);
  if (next) call();
}

void WaveRing::show(const Facts& now) {
  const int waves = int(game_.data["waves"].size());
  const int64_t stage = progression_rules::sector_number(game_.kind.stage_id);
  stage_->text = game_.kind.boss_mode ? fill("HUNT %d", stage) : fill(exact("%d-%d"), stage, game_.kind.difficulty_floor);
  timer_->text = now.boss && !now.endless ? Text("BOSS") : exact(clock_words(now.seconds));
  const bool mission = !now.endless && !game_.kind.boss_mode;
  gem_count = mission ? waves : 0;
  gem_lit = now.begun ? now.wave + 1 : 0;
  wave_->visible = !mission;
  wave_->text = now.endless ? Text("Endless") : Text("BOSS");
  if (!now.begun) progress = 1;
  if (now.boss) progress = 0;
}

// A new wave: it swells for a moment.
void WaveRing::call() { tween(*this).scale(*this, {1.12, 1.12}, 0.12, Ease::QUAD_OUT).scale(*this, {1, 1}, 0.18, Ease::QUAD_BOTH); }
