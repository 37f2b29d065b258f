// How the wall stands, as one sees it. The tower, its hero's face, the warm edge of the picture and the potion in the bag tell all the
// same, and the health alone decides. They follow it with a little patience, so that nothing flickers while it hovers at a limit.
#pragma once
#include <cstdint>

enum class Harm : uint8_t { WHOLE, CRACKED, BROKEN, FALLEN };  // of the bunker
enum class Mood : uint8_t { CALM, WORRIED, CLENCHED, RELIEVED, STRUCK };

class Plight {
 public:
  void follow(double health, double most, double seconds);  // in every frame of a fight
  Harm harm() const { return harm_; }
  Mood mood() const;
  bool in_danger() const { return mood_ == Mood::CLENCHED; }
  double flinch() const;                         // 1 when a heavy blow has just fallen, then less and less
  double beat() const;                           // of the heart, from 0 to 1: slow, and only in danger

 private:
  Harm harm_ = Harm::WHOLE;
  Mood mood_ = Mood::CALM;
  double health_ = 0, lowest_ = 1;               // now; the smallest share since they were last relieved
  double relieved_ = 0, struck_ = 0;             // seconds left
  double danger_ = 0, beats_ = 0;                // how much of it is felt, and for how long
};
