// Every page that others open, by its name: "settings", "garden", "mail". Camp, shops, garden and guild all lead to each
// other, so none of them includes another only to open it. Each page lists its own names in its .cpp; places.cpp names the
// pages.
#pragma once
#include <span>
#include <string_view>
#include "base/value.h"
#include "engine/controls/button.h"

class Game;

namespace places {

struct Place {
  const char* name;
  void (*open)(Game& game, const Value& with);       // `with`: which tab, hero or piece; mostly none
  bool (*waits)(const Game& game) = nullptr;         // does something wait there for the player?
};
using List = std::span<const Place>;

void open(Game& game, std::string_view name, const Value& with = {});
bool waits(const Game& game, std::string_view name);

// A button that leads there, with a red dot while something waits; grey when `name` is empty.
Button& button(Game& game, Node& parent, Text caption, Rect at, std::string name, int size = 20);

}  // namespace places
