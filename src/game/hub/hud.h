// The controls around the battlefield that others ask about. They are built with the battlefield; a stored layout may move
// those that stand in `layout_targets`.
#pragma once
#include <map>
#include <string>

class Control;
class Label;

struct LayoutTarget { std::string title; Control* node = nullptr; };

struct Hud {
  std::map<std::string, LayoutTarget> layout_targets;  // by id: runtime_layout
  Control* run_hud = nullptr;
  Control* damage_meter = nullptr;
  Label* headshot_notice = nullptr;                    // empty until somebody has something to say there
};
