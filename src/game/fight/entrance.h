// How a boss makes its entrance. When its face has come into the picture the light falls on everybody else; it strides in and makes
// a gesture of its own, while those around it stand still and step aside, and no number flies before its face.
//
// All of that is for the eye. The fight goes on as if nobody looked: the boss walks, and is hit, where it would be without any of
// this. Where it is seen, it runs ahead of that for a moment, stands, and lets it catch up.
#pragma once
#include "base/color.h"
#include "base/geometry.h"
#include "base/locale.h"
#include "game/fight/enemies.h"

class Canvas;

struct Entrance {                                    // the latest one
  Ref<Enemy> boss;
  double age = 1e9;                                  // in battle time, since its face is in the picture
  double gesture = 0;                                // how long that lasts
  bool shaken = false;
  Color light = WHITE;                               // of its own
  Text name;
  Vec2 face;                                         // where it is now
  Rect words;                                        // and where its name stands
  double watched = 0;                                // until when, in the time of the run

  bool on() const;
  bool is_of(const Enemy& enemy) const;
  double gesture_age(const Enemy& enemy) const;      // below 0 when it makes none
  bool stops(const Enemy& enemy) const;              // who holds its breath
  double hush(Vec2 at) const;                        // how much of a number there is to be seen
  double named() const;                              // 1 while its name stands over its health, 0 before and after
  float headroom() const;                            // its gesture needs it: pixels by which its health stands higher
};

namespace entrance {

constexpr const char* GESTURE = "gesture";           // its clip on a boss's sheet

void watch(Game& game, Entrance& latest, float edge);  // in each frame; so far the picture reaches to the right
Vec2 way_out(const Entrance& latest, const Enemy& enemy);  // for one who stands before the boss: how far it is still to go
void draw_light(Canvas& canvas, const Entrance& latest, double dusk);  // behind the boss
void place_name(Entrance& latest, Rect bar, float edge, bool small);  // over its health; in a small window beside it, where no buttons lie
void draw_name(Canvas& canvas, const Entrance& latest);
void draw_letters(Canvas& canvas, const Game& game);  // of that name, unseen: letters are made when they are first drawn

}  // namespace entrance
