/*
 * Plays chains of timed steps on behalf of nodes. Calls on a Tween append steps to stages, and the
 * steps of one stage run side by side. The state is shared between the Tween and a list of all
 * that run, so it plays on when the Tween is dropped. Once a frame tweens::advance() moves each of
 * them on, hands time left over by one stage to the next, and drops those that are over or have
 * lost their owner.
 */
#include "engine/tree/tween.h"
#include <cmath>
#include "base/maths.h"
#include "base/module_state.h"
#include "engine/controls/control.h"

double eased(Ease ease, double t) {
  constexpr double OVER = 1.70158;  // how far BACK swings past its end: a tenth
  switch (ease) {
    case Ease::LINEAR: return t;
    case Ease::QUAD_IN: return t * t;
    case Ease::QUAD_OUT: return 1 - (1 - t) * (1 - t);
    // The halves meet in the middle: at 0.5 both formulas give 0.5.
    case Ease::QUAD_BOTH: return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::CUBIC_OUT: return 1 - std::pow(1 - t, 3);
    case Ease::CUBIC_BOTH: return t < 0.5 ? 4 * t * t * t : 1 - 4 * std::pow(1 - t, 3);
    case Ease::SINE_IN: return 1 - std::cos(t * maths::PI / 2);
    case Ease::SINE_OUT: return std::sin(t * maths::PI / 2);
    case Ease::SINE_BOTH: return (1 - std::cos(t * maths::PI)) / 2;
    case Ease::BACK_IN: return t * t * ((OVER + 1) * t - OVER);
    // BACK_IN turned round in time and value. At 0.5 that one gives 0.25 * (1.35079 - 1.70158),
    // about -0.088, so this gives 1.088. Setters therefore have to bear shares outside 0 to 1.
    case Ease::BACK_OUT: return 1 - eased(Ease::BACK_IN, 1 - t);
  }
  return t;
}

namespace {

struct Step {
  double from = 0, to = 0, seconds = 0, delay = 0;
  Ease ease = Ease::LINEAR;
  std::function<void(double share)> set;  // from 0 to 1, eased
  std::function<void()> begin;            // reads where it starts from
  Action call;
  double passed = 0;
  bool begun = false, done = false;

  // The time left over when it has ended; below 0 while it runs.
  double advance(double time) {
    // An ended step gives all the time back, so it does not shorten what its longer neighbours
    // leave over.
    if (done) return time;
    passed += time;
    if (passed < delay) return -1;
    if (!begun) {
      begun = true;
      if (begin) begin();
    }
    // With a delay of 0.2 and a length of 0.5, t is 0.8 when 0.6 has passed; at 0.8 it is held at
    // 1 and 0.1 is left over. A step without length ends as soon as its delay is over.
    double t = seconds > 0 ? std::min((passed - delay) / seconds, 1.0) : 1;
    if (set) set(eased(ease, t));
    if (t < 1) return -1;
    done = true;
    if (call) call();
    return passed - delay - seconds;
  }
  void restart() { passed = 0, begun = done = false; }
};

}  // namespace

struct Tween::Inside {
  AnyHandle owner;
  std::vector<std::vector<Step>> stages;  // steps of one stage run side by side
  bool beside = false;                    // the next step joins the last stage
  size_t stage = 0;
  int rounds = 1;                         // 0: without end
  bool over = false;
  Signal<> finished;

  Step& add(Step step) {
    // together() counts for one step only: move, together, fade, wait gives the stages {move,
    // fade} and {wait}.
    if (!beside || stages.empty()) stages.emplace_back();
    beside = false;
    return stages.back().emplace_back(std::move(step));
  }
  void advance(double time) {
    double whole = time;
    while (!over && stage < stages.size()) {
      double left = time;
      bool waits = false;
      for (size_t i = 0; i < stages[stage].size() && !over; i++) {
        double rest = stages[stage][i].advance(time);
        // The smallest rest is that of the step that ended last. If a frame of 0.1 finds 0.04 of
        // the stage still to run, the next stage gets 0.06.
        if (rest < 0) waits = true; else left = std::min(left, rest);
      }
      if (waits || over) return;
      time = left;
      if (++stage < stages.size()) continue;
      if (rounds == 1) break;
      // 3 counts down to 1 and so plays three times; 0 is left alone and repeats without end.
      if (rounds > 1) rounds--;
      stage = 0;
      for (auto& steps : stages) for (Step& step : steps) step.restart();
      // Without this, a round of nothing but calls would use no time and keep the loop going
      // forever.
      if (time <= 0 || time == whole) return;  // a round without any length runs once a frame
      whole = time;
    }
    // A tween without steps is not over: it waits in the list for its first one.
    if (over || stages.empty()) return;
    over = true;
    finished.emit();
  }
};

namespace {
ModuleState<std::vector<std::shared_ptr<Tween::Inside>>> all;
}  // namespace

void tweens::advance(double seconds) {
  for (size_t i = 0, now = all->size(); i < now; i++) {  // what is begun meanwhile starts with the next frame
    // The copied pointer keeps the state alive if a call begins another tween and the list moves.
    std::shared_ptr<Tween::Inside> tween = (*all)[i];
    if (tween->owner.object()) tween->advance(seconds);
  }
  // Steps added to a tween that is over are not played, since it leaves the list here.
  std::erase_if(*all, [](const auto& t) { return t->over || !t->owner.object(); });
}

Tween::Tween(Node& owner) : inside_(std::make_shared<Inside>()) {
  inside_->owner = AnyHandle(owner);
  all->push_back(inside_);
}
Tween::Tween(Tween&&) noexcept = default;
Tween& Tween::operator=(Tween&&) noexcept = default;
Tween::~Tween() = default;

Tween& Tween::value(double from, double to, double seconds, std::function<void(double)> set, Ease ease) {
  Step step;
  step.seconds = seconds, step.ease = ease;
  step.set = [=, set = std::move(set)](double share) { set(from + (to - from) * share); };
  inside_->add(std::move(step));
  return *this;
}

namespace {

// A step that carries a field of an item from where it is then to a value.
template <class T, class I> Step toward(I& item, T I::*field, T to, double seconds, Ease ease) {
  // begin writes the start and set reads it; both closures are copies, so they share it through a
  // pointer.
  auto from = std::make_shared<T>();
  Handle<I> held(item);
  Step step;
  step.seconds = seconds, step.ease = ease;
  // Read again in each round of a loop: a lone move from 0 to 10 goes from 10 to 10 the second
  // time, and stands still.
  step.begin = [=] { if (held) *from = held.get()->*field; };
  step.set = [=](double share) { if (held) held.get()->*field = *from + (to - *from) * share; };
  return step;
}

}  // namespace

Tween& Tween::move(Item& item, Vec2 to, double s, Ease ease) { inside_->add(toward(item, &Item::position, to, s, ease)); return *this; }
Tween& Tween::scale(Item& item, Vec2 to, double s, Ease ease) { inside_->add(toward(item, &Item::scale, to, s, ease)); return *this; }
Tween& Tween::turn(Item& item, double to, double s, Ease ease) { inside_->add(toward(item, &Item::rotation, to, s, ease)); return *this; }
Tween& Tween::resize(Control& control, Vec2 to, double s, Ease ease) { inside_->add(toward(control, &Control::size, to, s, ease)); return *this; }

Tween& Tween::fade(Item& item, double opacity, double seconds, Ease ease) {
  auto from = std::make_shared<double>();
  Handle<Item> held(item);
  Step step;
  step.seconds = seconds, step.ease = ease;
  // The opacity lies inside tint, where a pointer to a member of Item cannot reach, so toward()
  // does not serve here.
  step.begin = [=] { if (held) *from = held->tint.a; };
  step.set = [=](double share) { if (held) held->tint.a = float(*from + (opacity - *from) * share); };
  inside_->add(std::move(step));
  return *this;
}

Tween& Tween::wait(double seconds) {
  Step step;
  step.seconds = seconds;
  inside_->add(std::move(step));
  return *this;
}

Tween& Tween::call(Action action) {
  Step step;
  step.call = std::move(action);
  inside_->add(std::move(step));
  return *this;
}

Tween& Tween::together() { inside_->beside = true; return *this; }
// Touches only the step added last; others in its stage keep their start. Before the first step it
// does nothing.
Tween& Tween::delay(double seconds) { if (!inside_->stages.empty()) inside_->stages.back().back().delay = seconds; return *this; }
Tween& Tween::loop(int rounds) { inside_->rounds = rounds; return *this; }
void Tween::stop() { inside_->over = true; }
bool Tween::running() const { return !inside_->over && inside_->owner.object(); }
Signal<>& Tween::finished() { return inside_->finished; }
