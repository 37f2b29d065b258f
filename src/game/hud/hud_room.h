// Where the HUD has room: in the whole width of the window, so that a wide one leaves wall and hero free. On a small window, as on a
// phone, it has a layout of its own: what is pressed is as high as a fingertip, what is read as high as print, and both thumbs reach it
// from the lower corners.
//
// A piece names both of its places side by side, each on a canvas of 1280 × 720:
//
//   constexpr hud_room::Two<Rect> AT{{842, 568, 172, 136}, {790, 552, 246, 162}};
//   place(AT[game]);
//
// From there it moves with the side of the window that it belongs to.
#pragma once
#include "game/hub/game.h"

namespace hud_room {

HudRoom of(const Game& game);

template <class T> struct Two {
  T wide, small;
  constexpr const T& operator[](const Game& game) const { return game.hud.room.small ? small : wide; }
};

// How far a place moves. Along the window: 0 with its left edge, 1 with its right one, 0.5 with its middle.
constexpr float LEFT = 0, MIDDLE = 0.5, RIGHT = 1;
constexpr Two<float> SKILLS{MIDDLE, LEFT};             // and what is paid with, below them
Vec2 along_the_top(const Game& game, float side);
Vec2 along_the_foot(const Game& game, float side);

}  // namespace hud_room
