// Small movements over time: steps one after another, side by side, with waits and calls between them.
// A tween belongs to a node and ends silently with it; stopping leaves everything where it is.
//
//   tween(card).move(card, {0, -24}, 0.25, Ease::BACK_OUT).wait(0.5).fade(card, 0, 0.2).call([…] { card->remove(); });
#pragma once
#include <functional>
#include "engine/tree/item.h"

enum class Ease { LINEAR, QUAD_IN, QUAD_OUT, QUAD_BOTH, CUBIC_OUT, CUBIC_BOTH, SINE_IN, SINE_OUT, SINE_BOTH, BACK_IN, BACK_OUT };
double eased(Ease ease, double t);

class Tween {
 public:
  // Each begins when the one before has ended; its start value is read at that moment.
  Tween& value(double from, double to, double seconds, std::function<void(double)> set, Ease ease = Ease::LINEAR);
  Tween& move(Item& item, Vec2 to, double seconds, Ease ease = Ease::LINEAR);
  Tween& scale(Item& item, Vec2 to, double seconds, Ease ease = Ease::LINEAR);
  Tween& turn(Item& item, double to, double seconds, Ease ease = Ease::LINEAR);
  Tween& fade(Item& item, double opacity, double seconds, Ease ease = Ease::LINEAR);
  Tween& resize(Control& control, Vec2 to, double seconds, Ease ease = Ease::LINEAR);
  Tween& wait(double seconds);
  Tween& call(Action action);

  Tween& together();                 // the next step runs beside the one before it
  Tween& delay(double seconds);      // the step before this word begins so much later
  Tween& loop(int rounds = 0);       // the whole again; 0: without end
  void stop();
  bool running() const;
  Signal<>& finished();               // never for one that was stopped

  struct Inside;
  explicit Tween(Node& owner);
  Tween(Tween&&) noexcept;
  Tween& operator=(Tween&&) noexcept;
  ~Tween();                          // letting go does not stop it

 private:
  std::shared_ptr<Inside> inside_;
};

inline Tween tween(Node& owner) { return Tween(owner); }

namespace tweens { void advance(double seconds); }  // the tree's side
