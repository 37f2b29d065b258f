// A piece of gear as it lies in a bag, a shop or a mail. It wears the colour of its set, so that a full bag is read by
// colour before its pictures are; rim and ground tell its rarity.
#pragma once
#include "game/look/pages.h"

struct GearMarks { bool worn = false, fresh = false, chosen = false; };  // what the piece itself does not know

// `piece`: its record, as in the player's "gear".
Button& gear_tile(Pages& game, Node& parent, const Value& piece, Rect at, Action pressed = {}, GearMarks marks = {});
PictureArea& gear_picture(Pages& game, Node& parent, const Value& piece, Rect at);
