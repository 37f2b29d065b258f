#include "game/goods/host.h"
#include <cmath>
#include "base/clocks.h"
#include "base/maths.h"
#include "base/random.h"
#include "game/goods/reward_popup.h"
#include "game/look/hero_light.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/warm_glass.h"

namespace {

constexpr double GLAD = 3.5;                   // seconds
constexpr double BREATH = 2.4, DEPTH = 0.01;   // of the figure's height
constexpr float SEEN = 0.25f;                    // of a unit: less than that is no reason to draw the page again
constexpr float FEET = 0.985f;                 // where it stands in its picture

}  // namespace

Host::Host(Pages& game, std::string hero) : game_(game), hero_(std::move(hero)) { name = "Host"; }

void Host::enter() {
  if (figure_) return;
  const std::string folder = "assets/heroes/" + hero_ + "/";
  calm_ = pictures::load(folder + "full.png");
  const Rect at = figure_rect();
  shadow_ = &add<Drawing>([feet = Vec2(at.middle().x, at.y + at.height * FEET), wide = at.width, this](Canvas& canvas) {
    soft_spot(canvas, feet, {wide * 0.42f, wide * 0.062f}, outside_ ? rgb(0x101c34, 0.6) : warm_glass::BROWN.alpha(0.34));
  });
  figure_ = &add<PictureArea>(calm_);
  figure_->place(at);
  figure_->pivot = {at.width / 2, at.height * FEET};
  const double ago = double(clocks::running_ms() - game_.marks[reward_popup::LAST_SHOWN].whole(-100'000)) / 1000;
  if (ago < GLAD) glad_for_ = GLAD - ago;  // the page was built again after the press that brought it
  // Other poses show once they are there: a figure must not vanish for the moment in which one is read.
  auto ask = [this](const std::string& file, Picture Host::*pose) {
    if (pictures::has(file)) pictures::request(file).then([host = Handle<Host>(*this), pose](const Picture& picture) {
      if (!host) return;
      host.get()->*pose = picture;
      if (host->glad_for_ > 0) host->look(host->glad_);
    });
  };
  ask("assets/heroes/v0842/" + hero_ + "_closed.png", &Host::closed_);
  ask(folder + "cheer.png", &Host::glad_);
  blink();
}

void Host::stand_outside(std::string_view phase) {
  if (!std::exchange(outside_, true) && shadow_) shadow_->redraw();
  if (figure_) light_hero(*figure_, phase);
}

// As large as there is room for, in the middle.
Rect Host::figure_rect() const {
  const Vec2 whole = calm_.size(), shown = whole * std::min(size.x / std::max(whole.x, 1.0f), size.y / std::max(whole.y, 1.0f));
  return {(size - shown) / 2, shown};
}

void Host::look(const Picture& pose) {
  if (figure_ && pose) figure_->picture = pose;
}

void Host::update(double seconds) {
  if (!figure_ || !motion::on()) return;
  age_ += seconds;
  const float breath = float(1 + DEPTH * std::sin(age_ * maths::TURN / BREATH));
  if (beat_.due() && std::abs(breath - figure_->scale.y) * figure_->size.y > SEEN) figure_->scale.y = breath;
  if (glad_for_ > 0 && (glad_for_ -= seconds) <= 0) look(calm_);
}

Task Host::blink() {
  constexpr double SHUT = 0.12;
  for (;;) {
    const double open = loose_random().real(3, 5);
    co_await seconds(open);
    if (glad_for_ > 0 || !closed_ || !updating) continue;
    look(closed_);
    co_await seconds(SHUT);
    if (glad_for_ <= 0) look(calm_);
  }
}

Host& host(Pages& game, Node& parent, Rect at, const std::string& hero) {
  auto made = make<Host>(game, hero);
  made->place(at);
  Host& host = *made;
  parent.adopt(std::move(made));
  return host;
}
