// What is drawn where the picture of an effect is missing: plain shapes, so that a skill is never invisible. All take how much is
// seen of them, from 0 to 1.
#pragma once
#include "game/fight/show.h"

namespace bare_shapes {

void explosion(Canvas& canvas, Vec2 at, double radius, double progress);
void hole(Canvas& canvas, Vec2 at, double age, double seen);             // streaks that are drawn into it
void confetti(Canvas& canvas, const Sight& pop);
void lightning(Canvas& canvas, Vec2 from, Vec2 to, double age, double seen);
void fireball(Canvas& canvas, Vec2 at, Vec2 way);
void circle(Canvas& canvas, const Sight& circle, bool of_fire);          // a magic one, with a star that turns
void thorns(Canvas& canvas, Vec2 at, double radius, double progress);
void arrow(Canvas& canvas, Vec2 at, double seen);                        // it sticks in the ground
void bottle(Canvas& canvas, Vec2 at);

}  // namespace bare_shapes
