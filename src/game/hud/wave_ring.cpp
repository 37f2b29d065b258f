#include "game/hud/wave_ring.h"
#include "base/duration.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hud/hud_room.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/progression_rules.h"

namespace {

constexpr Vec2 SIZE{120, 120};
constexpr double ARC_STEPS = 280;                      // as many as the arc has pixels
constexpr float ASIDE = 84;                            // from the crown of the damage test's boss
constexpr double STEPS_ASIDE = 0.4;
constexpr hud_room::Two<int> PRINT{14, 17};
constexpr Rect ABOVE{5, 23, 110, 20}, CLOCK{5, 42, 110, 34}, BELOW{5, 77, 110, 20};
constexpr Rect CLOCK_HIGH{5, 24, 110, 34}, WORD{5, 56, 110, 18}, LAST_WORD{5, 73, 110, 18};  // a long word stands where the ring is widest
constexpr float WIDEST = 76;

void fit(Label& word, int print) {
  word.text_size = print;
  while (word.block()->extent.x > WIDEST) word.text_size = word.text_size - 1;
}

}  // namespace

WaveRing::WaveRing(Game& game) : game_(game) {
  name = "WaveRing";
  size = SIZE;
  pivot = SIZE / 2;
  stage_ = &game.label(*this, Text(), ABOVE, PRINT[game], LAVENDER).aligned(Across::CENTRE);
  timer_ = &game.heading(*this, Text(), CLOCK, 25, WHITE).aligned(Across::CENTRE);
  wave_ = &game.label(*this, Text(), BELOW, PRINT[game], LAVENDER).aligned(Across::CENTRE);
  show(shown_ = facts());
}

double WaveRing::duration(int wave) const { return game_.data["waves"][wave]["duration"].real(); }

WaveRing::Facts WaveRing::facts() const {
  const RunState& run = game_.run;
  const Hunt& hunt = game_.fight.hunt;
  Facts now{game_.phase != Phase::SELECT, game_.phase == Phase::BOSS, run.endless, run.wave_index};
  const DamageTest& test = game_.fight.test;
  now.test = test.stage;
  if (test.on()) {
    now.seconds = maths::ceil(test.left);
    if (test.stage == DamageTest::TRIAL) now.tenths = maths::ceil(test.left * 10);
    return now;
  }
  const Raid& raid = game_.fight.raid;
  now.raid = raid.stage != Raid::NONE;
  if (now.raid) now.seconds = maths::ceil(raid::SECONDS - raid::fought(raid));
  else if (run.endless) now.seconds = maths::floor(run.elapsed);
  else if (game_.kind.boss_mode) now.seconds = maths::ceil(hunt.left);
  else now.seconds = maths::ceil(now.begun ? run.wave_time : duration(0));
  if (game_.kind.boss_mode) now.taken = maths::floor(100 * run.hunt_damage / std::max(1.0, hunt.hp));
  return now;
}

double WaveRing::left() const {
  const DamageTest& test = game_.fight.test;
  if (test.on()) return test.stage == DamageTest::TRIAL ? test.left / damage_test::SECONDS : test.stage == DamageTest::REST ? test.left / damage_test::REST_SECONDS : 0;
  if (game_.phase == Phase::SELECT || game_.run.endless) return 1;
  const Raid& raid = game_.fight.raid;
  if (raid.stage != Raid::NONE) return 1 - raid::fought(raid) / raid::SECONDS;
  if (game_.kind.boss_mode) return game_.fight.hunt.left / std::max(1.0, expedition_rules::hunt_seconds());
  return game_.phase == Phase::WAVE ? game_.run.wave_time / duration(game_.run.wave_index) : 0;
}

void WaveRing::update(double) {
  progress = maths::snap(left(), 1 / ARC_STEPS);
  const Facts now = facts();
  if (aside_ != (now.test != DamageTest::NONE)) step_aside();
  if (now == shown_) return;
  const bool next = now.begun && (!shown_.begun || now.wave != shown_.wave);
  show(shown_ = now);
  if (next) call();
}

void WaveRing::show_test(const Facts& now) {
  stage_->text = both("DAMAGE", "ทดสอบ");  // Thai puts them the other way round
  wave_->text = both("TEST", "ดาเมจ");
  wave_->visible = true;
  gem_count = gem_lit = 0;
  const bool waits = now.test == DamageTest::ARRIVAL, rests = now.test == DamageTest::REST;
  timer_->text = waits ? exact("...") : rests ? exact(now.seconds) : fill(exact("%.1fs"), now.tenths / 10.0);
}

void WaveRing::show_raid(const Facts& now) {
  const bool guild = game_.fight.raid.of_guild();
  stage_->text = both(guild ? "GUILD" : "WORLD", "บอส");
  wave_->text = both("BOSS", guild ? "กิลด์" : "โลก");
  wave_->visible = true;
  gem_count = gem_lit = 0;
  timer_->text = exact(duration::minutes(now.seconds));
}

void WaveRing::show(const Facts& now) {
  if (now.raid) show_raid(now);
  else if (now.test != DamageTest::NONE) show_test(now);
  else show_run(now);
  const bool named = now.raid || now.test != DamageTest::NONE;
  timer_->place(named ? CLOCK_HIGH : CLOCK);
  stage_->place(named ? WORD : ABOVE);
  wave_->place(named ? LAST_WORD : BELOW);
  for (Label* word : {stage_, wave_}) fit(*word, PRINT[game_]);
}

void WaveRing::show_run(const Facts& now) {
  const bool hunts = game_.kind.boss_mode, mission = !now.endless && !hunts, timed = now.endless || (hunts ? now.seconds > 0 : !now.boss);
  const int64_t stage = progression_rules::sector_number(game_.kind.stage_id);
  stage_->text = hunts ? fill("HUNT %d", stage) : fill(exact("%d-%d"), stage, game_.kind.difficulty_floor);
  timer_->text = timed ? exact(duration::minutes(now.seconds)) : hunts ? both("CLEAR", "กำจัด") : Text("BOSS");
  gem_count = mission ? int(game_.data["waves"].size()) : 0;
  gem_lit = now.begun ? now.wave + 1 : 0;
  wave_->visible = !mission;
  const Text boss = now.begun ? fill(both("BOSS -%d%%", "บอส -%d%%"), now.taken) : Text("BOSS");
  wave_->text = hunts ? boss : Text("Endless");
}

void WaveRing::step_aside() {
  aside_ = !aside_;
  if (aside_) home_ = position;
  tween(*this).move(*this, aside_ ? home_ - Vec2(ASIDE, 0) : home_, STEPS_ASIDE, Ease::QUAD_BOTH);
}

// A new wave: it swells for a moment.
void WaveRing::call() { tween(*this).scale(*this, {1.12, 1.12}, 0.12, Ease::QUAD_OUT).scale(*this, {1, 1}, 0.18, Ease::QUAD_BOTH); }
