/*
 * Shows a countdown while the raid is in its INTRO stage, and the clock, score and rate while it
 * is in FIGHT; in other stages both parts are hidden. update reads the raid's state and passes it
 * to the method for that stage, which rewrites a text when its value has changed. The constructor
 * builds both parts, places them for the window and calls update once, so that the right one is
 * seen from the start.
 */
#include "game/hud/raid_panel.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/fight.h"
#include "game/hud/hud_room.h"
#include "game/look/on_art.h"

namespace {

constexpr Rect COUNTDOWN{380, 206, 520, 190}, DEALT{820, 90, 442, 118};
constexpr Color PLATE = rgb(0x1a1030, 0.82), EDGE = rgb(0xf0bf3c), VIOLET = rgb(0x5a2a9a);
constexpr double POP = 1.25, POP_SECONDS = 0.25;
constexpr int SCORE_SIZE = 50;
constexpr double LARGER = 1.25;                        // on a small window
constexpr double BETWEEN_GAINS = 0.5, RISES = 0.7, HOLDS = 0.2;
constexpr float RISES_BY = 26;

}  // namespace

RaidPanel::RaidPanel(Game& game) : game_(game) {
  name = "Raid";
  size = Game::CANVAS;
  add_countdown();
  add_score();
  // The gains are counted from the present score. Otherwise a panel built when 5000 had been dealt
  // would show all 5000 as one gain.
  gained_at_ = raid::fought(game.fight.raid);          // it may be built anew in the middle
  gained_from_ = game.fight.raid.score;
  if (game.hud.room.small) {
    countdown_->scale = dealt_->scale = Vec2(LARGER, LARGER);
    countdown_->position = {(Game::CANVAS.x - COUNTDOWN.width * LARGER) / 2, COUNTDOWN.y};
    // Keeps the right edge at 1052 in spite of the scale: 442 * 1.25 = 552.5, so the score starts
    // at 499.5.
    dealt_->position = {1052 - DEALT.width * LARGER, 8};
  }
  // The shift is added after the small layout has set its positions, which would overwrite it.
  countdown_->position += hud_room::along_the_top(game, hud_room::MIDDLE);
  dealt_->position += hud_room::along_the_top(game, hud_room::RIGHT);
  update(0);
}

void RaidPanel::add_countdown() {
  BoxStyle plate = BoxStyle::flat(PLATE, 22);
  plate.border = EDGE;
  plate.border_width = 2;
  plate.shadow = rgb(0x0c0424, 0.6);
  plate.shadow_size = 18;
  countdown_ = &named("RaidCountdown", add<Panel>(plate));
  countdown_->place(COUNTDOWN);
  const Text title = game_.fight.raid.of_guild() ? both("GUILD BOSS INCOMING", "บอสกิลด์กำลังมา") : both("WORLD BOSS INCOMING", "บอสโลกกำลังมา");
  on_art::words(game_, *countdown_, title, {14, 14, COUNTDOWN.width - 28, 34}, 26, Across::CENTRE).ink = on_art::GOLD;
  number_ = &on_art::words(game_, *countdown_, Text(), {0, 44, COUNTDOWN.width, 98}, 82, Across::CENTRE);
  // With the pivot in the middle the number swells evenly to all sides when it pops.
  number_->pivot = number_->size / 2;
  on_art::words(game_, *countdown_, both("Deal as much damage as you can in 60 s!", "ทำดาเมจให้ได้มากที่สุดใน 60 วินาที!"), {14, 146, COUNTDOWN.width - 28, 28}, 18, Across::CENTRE);
}

void RaidPanel::add_score() {
  dealt_ = &named("RaidScore", add<Control>());
  dealt_->place(DEALT);
  BoxStyle pill = BoxStyle::flat(PLATE, 14);
  pill.border = WHITE.alpha(0.35);
  pill.border_width = 1;
  clock_ = &dealt_->add<Panel>(pill);
  clock_->place({DEALT.width - 150, 0, 150, 28});
  time_ = &on_art::words(game_, *clock_, Text(), {6, 0, 138, 28}, 16, Across::CENTRE);
  score_ = &named("RaidDamage", on_art::words(game_, *dealt_, Text(), {0, 28, DEALT.width, 62}, SCORE_SIZE, Across::RIGHT));
  score_->ink = WHITE;
  rate_ = &on_art::words(game_, *dealt_, Text(), {0, 90, DEALT.width, 24}, 16, Across::RIGHT);
}

void RaidPanel::update(double) {
  const Raid& raid = game_.fight.raid;
  countdown_->visible = raid.stage == Raid::INTRO;
  dealt_->visible = raid.stage == Raid::FIGHT;
  if (raid.stage == Raid::INTRO) count_down();
  if (raid.stage == Raid::FIGHT) tell_score();
}

void RaidPanel::count_down() {
  // Rounded up, so 2.3 seconds show as 3, and 0 isn't reached before the time has run out.
  const int64_t left = maths::ceil(game_.fight.raid.left);
  if (std::exchange(counted_, left) == left) return;
  number_->text = exact(left);
  number_->scale = Vec2(POP, POP);
  tween(*number_).scale(*number_, {1, 1}, POP_SECONDS, Ease::QUAD_OUT);
}

void RaidPanel::tell_score() {
  const Raid& raid = game_.fight.raid;
  const double fought = raid::fought(raid);
  const int64_t left = maths::ceil(raid.left);
  if (std::exchange(seconds_, left) != left) time_->text = fill(both("%d s left", "เหลือ %d วินาที"), left);
  // Dividing by at least one second keeps the rate from leaping at the start: 400 dealt after 0.2
  // seconds is told as 400, not 2000.
  const double rate = std::floor(raid.score / std::max(1.0, fought));
  if (std::exchange(shown_, raid.score + rate) != raid.score + rate) {
    score_->text = exact(format::compact(std::round(raid.score)));
    rate_->text = fill(both("DAMAGE · %s/s", "ดาเมจ · %s/วิ"), format::compact(rate));
  }
  if (fought - gained_at_ < BETWEEN_GAINS) return;
  show_gain(raid.score - gained_from_);
  // Both marks move even if nothing was gained and nothing is shown. The next gain counts from
  // this moment, so after one at 0.52 the next comes no sooner than 1.02.
  gained_at_ = fought;
  gained_from_ = raid.score;
}

// Beside the score, wherever that ends now.
void RaidPanel::show_gain(double gain) {
  if (gain <= 0) return;
  // The score is aligned to the right, so its width tells where it begins. If it is 150 wide, the
  // gain gets 442 - 150 - 16 = 276 and ends 16 before it; a very wide score still leaves 60.
  const float wide = text_width(score_->text, score_->font(), SCORE_SIZE);
  Label& rises = on_art::words(game_, *dealt_, exact("+" + format::compact(std::round(gain))), {0, 48, std::max(60.0f, DEALT.width - wide - 16), 26}, 19, Across::RIGHT);
  rises.ink = WHITE;
  rises.outline = VIOLET;
  // The label removes itself at the end, or one would be left behind with every gain. It rises for
  // 0.7 seconds and gains can come every 0.5, so two may be seen at once.
  tween(rises).move(rises, rises.position - Vec2(0, RISES_BY), RISES, Ease::QUAD_OUT).together().fade(rises, 0, RISES).delay(HOLDS).call([&rises] { rises.remove(); });
}
