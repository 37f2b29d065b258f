// The bunker's health. What a blow has taken stays white for a moment and then runs out, so that the eye catches how much it was.
// While little is left its heart beats, and it glows.
#pragma once
#include "engine/controls/label.h"

class Game;

class HealthBar : public Control {
 public:
  HealthBar(Game& game, Vec2 size);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;
  std::string tip_text(Vec2 at) const override;

 private:
  void drain(double seconds);
  void beat(double seconds);
  Game& game_;
  Label* points_;
  Control* heart_;
  int64_t hp_ = -1, most_ = -1;                        // as they are written
  double share_ = 1, before_ = 1;                      // of all health; what is white ends at the second
  double stays_ = 0, drains_ = 0;                      // seconds until it runs out, and how much each second
  double low_for_ = 0, swells_ = 0;                    // seconds, and how far the heart is in its beat
};
