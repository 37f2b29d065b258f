// Where the tools meet the game with which a developer lays out the screen and draws maps. The game has none of its own: a program
// that brings some along names what sets them up, and a developer's game begins with them.
#pragma once
#include "base/object.h"

class Game;

class MapTools : public Object {
 public:
  virtual void set_editing(bool on) { editing = on; }
  bool editing = false;
};

class LayoutTools : public MapTools {
 public:
  virtual void change_map(const Value& layout) = 0;  // another map is on the screen, with this layout
  virtual void apply_state(const Value& layout) = 0;
  virtual Value capture_state() const = 0;           // {hero, ui}, as they stand now
};

namespace authoring {

extern void (*bring_tools)(Game& game);              // adds them to the game, and names them there
bool lays_out(const Game& game);                     // then the fight stands still, and the keys are the tools' own
bool at_work(const Game& game);                      // or draws a map, which the fight goes on upon
void stop(Game& game);
void show_layout(Game& game, const Value& layout);   // of the map that has come

}  // namespace authoring
