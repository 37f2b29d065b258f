// Where things stand on each map: the hero, the movable controls around the battlefield, and which parts of the hero the
// scenery hides.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "base/value.h"
#include "engine/canvas/picture.h"

class Control;
class Game;
class Item;

namespace runtime_layout {

// ---- which controls of the HUD a layout may move ----
void register_layout(Game& game, const std::string& id, const std::string& title, Control& node);
void forget_layouts(Game& game, const Control& whole);  // of all that stands below it: it goes, or is built anew
// Several that a layout moves as one. They stand beside each other, and stay where they are.
Control& group_layout(Game& game, const std::string& id, const std::string& title, Rect at, std::initializer_list<Control*> parts);

// ---- the layout of a map ----
inline constexpr int MAX_POINTS = 30000, MASK_SIZE = 512;

bool valid(const Value& layout, std::string_view map_id = {});
bool apply(Game& game, const Value& layout);          // false, and nothing changed, when it is not valid for the open map
bool ui_item_supported(const Value& layout, std::string_view id);
bool transform_valid(const Value& transform);
void place(Item& item, const Value& transform);
void put(const Game& game, Control& part, const Value& transform);  // a movable control: its place counts on the canvas, whatever its own layout

Image hero_mask(const Value& strokes);                // white where the hero is seen, black where not; empty without strokes
void fit_mask(Item& hero, const Picture& shown);      // whoever shows the hero's frames: a trimmed one covers only a part of the mask

}  // namespace runtime_layout
