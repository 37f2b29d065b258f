// What one hears in the camp: birds by day, crickets by night, and now and then the wind for a while.
#pragma once
#include <string>
#include <vector>
#include "base/random.h"
#include "engine/sound/sound.h"
#include "engine/tree/node.h"

class Game;
class CampLife;

class CampSounds : public Node {
 public:
  CampSounds(Game& game, const CampLife& life) : game_(game), life_(life) {}

 protected:
  void update(double seconds) override;

 private:
  void change(bool night);
  void play_bed(double seconds);
  void play_animal(double seconds);
  Game& game_;
  const CampLife& life_;
  Random random_;
  int kind_ = -1;                                      // day, night; none at first
  Voice bed_{"Ambient"}, animal_{"Ambient"};
  Clip loop_;
  std::vector<Clip> animals_, bag_;                    // each is heard once before any is again
  double heard_ = 0, holds_ = 0, rests_ = 0, next_animal_ = 4;
};
