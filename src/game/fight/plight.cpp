#include "game/fight/plight.h"
#include <algorithm>
#include <cmath>
#include <utility>
#include "base/maths.h"

namespace {

constexpr double CRACKS = 2.0 / 3, WORRIES = 0.5, BREAKS = 1.0 / 3;  // shares of all health below which it shows
constexpr double PATIENCE = 0.04;                // above them, until it is over
constexpr double HEAVY = 0.1, HEALED = 0.12;     // shares that a blow takes, and that are given back
constexpr double RELIEVED = 1.5, STRUCK = 0.45, COMES = 0.6;  // seconds
constexpr double BEAT = 1.4;                     // from one to the next

// Worse at once, better only when the limit lies well behind.
template <class Step> Step stepped(Step now, double share, double first, double second, Step one, Step two) {
  auto below = [&](double limit, Step step) { return share < limit + (now >= step ? PATIENCE : 0); };
  return below(second, two) ? two : below(first, one) ? one : Step();
}

}  // namespace

void Plight::follow(double health, double most, double seconds) {
  const double share = most > 0 ? health / most : 1;
  relieved_ = std::max(0.0, relieved_ - seconds);
  struck_ = std::max(0.0, struck_ - seconds);
  if (health <= health_ - HEAVY * most) {
    struck_ = STRUCK;
    relieved_ = 0;
  }
  health_ = health;
  harm_ = stepped(harm_, share, CRACKS, BREAKS, Harm::CRACKED, Harm::BROKEN);
  const Mood before = std::exchange(mood_, stepped(mood_, share, WORRIES, BREAKS, Mood::WORRIED, Mood::CLENCHED));
  lowest_ = std::min(lowest_, share);
  if (mood_ < before || (before > Mood::CALM && share >= lowest_ + HEALED)) {
    relieved_ = RELIEVED;
    lowest_ = share;
  }
  danger_ = maths::toward(danger_, in_danger(), seconds / COMES);
  beats_ = danger_ > 0 ? beats_ + seconds : 0;
}

Mood Plight::mood() const { return struck_ > 0 ? Mood::STRUCK : relieved_ > 0 ? Mood::RELIEVED : mood_; }
double Plight::flinch() const { return struck_ / STRUCK; }
double Plight::beat() const { return danger_ * std::pow(std::sin(maths::PI * beats_ / BEAT), 2); }
