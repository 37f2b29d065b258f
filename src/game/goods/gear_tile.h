// A piece of gear as it lies in a bag, a shop or a mail. It wears the colour of its set, so that a full bag is read by
// colour before its pictures are; rim and ground tell its rarity, and its hover card the rest.
#pragma once
#include "game/goods/gear_card.h"

struct GearMarks {  // what the piece itself does not know
  bool worn = false, fresh = false, chosen = false;
  GearCard card = {};
};

// `piece`: its record, as in the player's "gear".
Button& gear_tile(Game& game, Node& parent, const Value& piece, Rect at, Action pressed = {}, const GearMarks& marks = {});
PictureArea& gear_picture(Pages& game, Node& parent, const Value& piece, Rect at);
void lock_badge(Pages& game, Node& parent, Rect at);  // on what nothing may use up
