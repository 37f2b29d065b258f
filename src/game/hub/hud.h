// The controls around the battlefield that others ask about. They are built with the battlefield; a stored layout may move
// those that stand in `layout_targets`.
#pragma once
#include <map>
#include <string>
#include "base/geometry.h"
#include "base/object.h"

class Control;
class Label;

struct LayoutTarget { std::string title; Control* node = nullptr; };

// The part of the canvas, or of the whole window, that its controls are laid out on: hud_room.
struct HudRoom {
  bool small = false;                                  // as on a phone
  Vec2 size{1280, 720};                                // in its own units
  Vec2 place;
  double scale = 1;
  bool operator==(const HudRoom&) const = default;
};

struct Hud {
  HudRoom room;
  std::map<std::string, LayoutTarget> layout_targets;  // by id: runtime_layout
  Handle<Control> run_hud, damage_meter;
  Handle<Label> headshot_notice;                       // empty until somebody has something to say there
};
