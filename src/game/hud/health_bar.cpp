#include "game/hud/health_bar.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/battle.h"
#include "game/hub/game.h"

namespace {

constexpr const char* HEART = "assets/ui/guild_v1014/skill_max_hp.png";
constexpr Color TRACK = rgb(0xdfe5e3), EDGE = rgb(0x21352a, 0.25), FULL = rgb(0x47d06e), LOW = rgb(0xff6a5c), DIGITS = rgb(0x17301f);
constexpr double LOW_SHARE = 1.0 / 3;
constexpr float INSET = 4, COVERED = 28;               // the heart hides so much of its left end: what is left begins beside it
constexpr double STAYS = 0.15, DRAINS = 0.35, BEAT = 0.7;  // seconds
constexpr float SWELLS = 0.3, GLOWS = 16;

}  // namespace

HealthBar::HealthBar(Game& game, Vec2 all) : game_(game) {
  name = "HealthBar";
  size = all;
  pointer = Pointer::PASS;                             // it lies on the damage meter, which a press folds
  points_ = &game.heading(*this, Text(), {24, 0, size.x - 34, size.y}, 18, DIGITS).aligned(Across::CENTRE);
  heart_ = &named("HealthHeart", game.picture(*this, HEART, {-5, -4, 38, 38}));
  heart_->pivot = heart_->size / 2;
}

// Until somebody stands on the wall, it is whole.
void HealthBar::update(double seconds) {
  const double most = std::max(1.0, game_.stats[Stat::MAX_HP]), hp = game_.phase == Phase::SELECT ? most : maths::clamp(game_.run.hp, 0.0, most);
  const int64_t shown_hp = maths::ceil(hp), shown_most = maths::ceil(most);
  if (shown_hp != hp_ || shown_most != most_) {
    hp_ = shown_hp;
    most_ = shown_most;
    points_->text = fill(exact("%s / %s"), format::grouped(hp_), format::grouped(most_));
  }
  const double share = maths::snap(hp / most, 0.5 / size.x);  // half a pixel more or less is no change
  if (share < share_) {
    before_ = std::max(before_, share_);
    stays_ = STAYS;
  }
  if (share != share_) {
    share_ = share;
    redraw();
  }
  if (before_ > share_) drain(seconds);
  beat(seconds);
}

void HealthBar::drain(double seconds) {
  if (stays_ > 0) {
    stays_ -= seconds;
    drains_ = (before_ - share_) / DRAINS;
    return;
  }
  before_ = std::max(share_, before_ - drains_ * seconds);
  redraw();
}

void HealthBar::beat(double seconds) {
  const bool low = battle::on(game_) && share_ < LOW_SHARE;
  if (!low && low_for_ == 0) return;
  low_for_ = low ? low_for_ + seconds : 0;
  swells_ = std::pow(std::sin(maths::TURN / 2 * low_for_ / BEAT), 2);
  heart_->scale = Vec2(1, 1) * (1 + SWELLS * float(swells_));
  redraw();
}

void HealthBar::draw(Canvas& canvas) {
  const Rect whole = Rect(Vec2(), size).grown(-INSET);
  const float round = whole.height / 2;
  auto part = [&](double share, Color color, float sheen) {
    BoxStyle style = BoxStyle::flat(color, round);
    style.sheen = sheen;
    if (share > 0) canvas.box(style, {whole.x, whole.y, COVERED + (whole.width - COVERED) * float(share), whole.height});
  };
  BoxStyle track = BoxStyle::flat(TRACK, round);
  track.border = EDGE;
  track.border_width = 1;
  track.shadow = LOW.alpha(float(swells_));
  track.shadow_size = GLOWS;
  canvas.box(track, whole);
  if (before_ > share_) part(before_, WHITE, 0);
  part(share_, share_ < LOW_SHARE ? LOW : FULL, 0.5f);
}

std::string HealthBar::tip_text(Vec2) const { return fill(exact("%d / %d HP"), hp_, most_).shown(); }
