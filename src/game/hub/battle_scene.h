// What the battlefield is made of, for layouts that move it and masks that cut it.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

struct BattleScene {
  Item* hero_socket = nullptr;
  Item* hero = nullptr;
  Item* parapet = nullptr;
  Picture hero_texture;
};
