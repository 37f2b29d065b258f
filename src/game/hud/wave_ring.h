// The wave: how long it still goes on, which stage this is, and how far the mission has come, with a gem for each wave.
#pragma once
#include "engine/controls/label.h"
#include "game/fight/damage_test.h"
#include "game/look/ornaments.h"

class Game;

class WaveRing : public PortalRing {
 public:
  explicit WaveRing(Game& game);

 protected:
  void update(double seconds) override;

 private:
  // Everything that it shows, as numbers.
  struct Facts {
    bool begun = false, boss = false, endless = false;
    int wave = 0;
    int64_t seconds = 0, taken = 0;                    // and how many hundredths of the hunted boss's health are gone
    DamageTest::Stage test = DamageTest::NONE;
    int64_t tenths = 0;                                // left in its trial
    bool raid = false;
    bool operator==(const Facts&) const = default;
  };
  Facts facts() const;
  double left() const;                                 // the share of the time that the arc shows
  void show(const Facts& facts);
  void show_run(const Facts& facts);
  void show_test(const Facts& facts);
  void show_raid(const Facts& facts);
  void call();
  void step_aside();                                   // and back
  double duration(int wave) const;
  Game& game_;
  Facts shown_;
  Vec2 home_;
  bool aside_ = false;
  Label *stage_, *timer_, *wave_;
};
