// Small decorations: the turning light around a button while rare cards wait to be claimed, in the colour of the rarest; what
// was found, as it rises and fades; and the marks of a tier on a card that is drawn anew.
#pragma once
#include <string>
#include "engine/controls/button.h"
#include "engine/text/font.h"

class Game;

namespace small_glows {

void rewards(Game& game, Button& button);                // a second call changes nothing
void loot(Game& game, Vec2 at, std::string kind);        // "silver", "exp", a currency or a material; nothing without a picture

constexpr Vec2 CARD{1024, 1536};
void tier_marks(Node& card, std::string_view tier, const Font& font);  // its stars above, its letters below, on a card of that size

}  // namespace small_glows
