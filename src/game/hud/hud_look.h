// What the controls below the battlefield are made of. Colours come from hud_colours; each piece is built in one set of them and
// built anew in another.
#pragma once
#include "engine/canvas/box_style.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/hud/hud_colours.h"
#include "game/look/own_keys.h"

class Game;

namespace hud_look {

struct Cast { Color color = CLEAR; float size = 0, down = 0; };                            // a shadow
BoxStyle box(Color fill, Color rim = CLEAR, float rim_width = 0, Corners radius = 10, Cast shadow = {});
Panel& panel(Node& parent, Rect at, const BoxStyle& style);
Panel& block(Node& parent, Rect at, const HudColours& colours);                            // of glass, on which the rest lies
Panel& sheet(Game& game, Node& parent, Rect at, Text title, const HudColours& colours);   // with a head
void key_badge(Game& game, Node& parent, Rect at, const std::string& key, const HudColours& colours, bool edged);

// In it all is drawn at nine tenths, or as much as is said, and one point stays where it is: so a layout counts in the same places for
// all controls.
Control& smaller(Node& parent, Vec2 about, double to = 0.9);

// The largest size at which its words have room.
void fit(Label& label, int largest, int smallest);
void fit_lines(Label& label, int smallest, int lines);                                    // the same over several lines, from its own size down

// A skill's round face. Green says that it can be cast now.
class SkillRing : public Control {
 public:
  SkillRing(const HudColours& colours, bool active) : colours_(colours), active_(active) { cover_parent(); }
  Shown<bool> ready{*this, false};

 protected:
  void draw(Canvas& canvas) override;

 private:
  const HudColours& colours_;
  bool active_;
};

// Rounds in the magazine: one by one, or as a bar where there are many, or while it is filled.
class Pips : public Control {
 public:
  explicit Pips(const HudColours& colours) : colours_(colours) {}
  void show(int rounds, int capacity, double reload = -1);

 protected:
  void draw(Canvas& canvas) override;

 private:
  const HudColours& colours_;
  int rounds_ = -1, capacity_ = 1;
  double reload_ = -1;
};

void draw_clock(Canvas& canvas, Vec2 corner, float side, Color color);

// What is chosen within a run is the run's own business: while the server is asked for something else, a press still counts.
Button& button(Game& game, Node& parent, Text words, Rect at, std::function<void()> act, int size = 20);

// ---- how they answer ----

// What has only just come up: no click there counts for so long. A hand that was still busy with what stood there before gets `rest`
// more after its last press; who has seen what has come gets through. Keys wait for SETTLES: Enter keeps its pace.
void settle(Control& come, Rect at, double seconds = SETTLES, double rest = 0);

void fly_into(Control& thing, const Control& goal, double seconds);  // smaller and smaller; then it is gone
void refuse(Game& game, Control& pressed);             // it shakes its head
void by_pointer_only(const Node& part);                // Enter and space don't press again what was pressed last

}  // namespace hud_look
