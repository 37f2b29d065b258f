// The face that a player shows to others, in the frame of their choice: on the lobby's card, the account page, at sign-in.
#pragma once
#include "game/hub/game.h"

namespace portrait {

Picture face(const Game& game, const Value& state, const Value& chosen = {});  // `chosen`: another one to try, {hero, tier}
// Of whoever fights, as on their best card, for a place of this size; an empty picture as long as a browser fetches that card.
Picture on_card(const Game& game, Vec2 place);
PictureArea& add(Game& game, Node& parent, Rect at, const Value& state, float radius = 16);
PictureArea& add_frame(Game& game, Node& parent, Rect at, const std::string& tier);

}  // namespace portrait
