// The moment after the blow that wins a fight. Time passes slowly, so that the last boss is seen to fall; the stage lies in
// golden light with the sun behind the hero, who leaps for joy; and what there is at hand is thrown into the air: petals, leaves,
// paper. All of it follows from the seconds since that blow, so nothing of it is left when they are over.
#pragma once
#include <string_view>
#include "base/color.h"

class Canvas;
class Game;

namespace triumph {

constexpr double SECONDS = 1.7;

// That blow, and nothing else that counts as won: not what follows a mission's last boss, nor a raid whose time is over. In seconds;
// negative as long as there is none, and when its moment is over.
double since(const Game& game);

double pace(double since);                           // how fast those who fall go on falling
double light(double since);                          // how much there is of the golden one, from 0 to 1
Color gilded(Color air);                             // what a stage with this air is multiplied with in it, by day as by night
struct Leap {
  enum { NOT_YET, CROUCHES, CHEERS } pose;
  float high;                   // pixels
};
Leap leap(double since);
void draw_thrown(Canvas& canvas, std::string_view map, double since);

}  // namespace triumph
