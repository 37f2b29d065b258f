// What the player does, as events: from the mouse, a finger or the keyboard, and made up by code (a replayed click, a test).
#pragma once
#include <string>
#include "base/geometry.h"

enum class PointerButton { NONE, LEFT, RIGHT, MIDDLE };
enum class HeldKey { SHIFT, CTRL, ALT };

// Keys that the game asks for. Others arrive as OTHER with their name.
enum class Key {
  OTHER, ESCAPE, ENTER, TAB, SPACE, BACKSPACE, DELETE, LEFT, RIGHT, UP, DOWN, HOME, END, PAGE_UP, PAGE_DOWN,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  DIGIT_0, DIGIT_1, DIGIT_2, DIGIT_3, DIGIT_4, DIGIT_5, DIGIT_6, DIGIT_7, DIGIT_8, DIGIT_9,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
};

struct InputEvent {
  enum Kind {
    PRESS, RELEASE, MOVE, WHEEL,                      // the pointer
    TOUCH_DOWN, TOUCH_MOVE, TOUCH_UP, TOUCH_CANCEL,   // a finger
    KEY_DOWN, KEY_UP, TYPED, COMPOSING,               // the keyboard and its input method
    FOCUS_LOST, FOCUS_GAINED,                         // the window
  };
  Kind kind = MOVE;
  Vec2 at;                       // in the root's units
  PointerButton button = PointerButton::NONE;
  bool twice = false;            // the second press of a double click
  float wheel = 0;               // steps, up is positive
  float wheel_across = 0;
  int finger = 0;
  bool made_from_touch = false;  // a mouse event that the platform made up from a finger
  Key key = Key::OTHER;
  bool repeated = false;         // a key held down
  bool shift = false, ctrl = false, alt = false;
  std::string text;              // TYPED, COMPOSING; the key's name for OTHER
};

enum class Cursor { ARROW, HAND, TEXT, WAIT, BUSY, RESIZE_ACROSS, RESIZE_DOWN, MOVE, FORBIDDEN };
