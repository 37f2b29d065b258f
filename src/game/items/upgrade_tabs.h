// What the three upgrade pages share: the tabs at their left that lead from one to the other, the sheet beside them for the
// thing that becomes better, and the ground at the right for what it is chosen from.
#pragma once
#include "game/hub/game.h"
#include "game/items/forge_room.h"

namespace upgrade_tabs {

enum class Tab { GEAR, CARD, REROLL };
inline constexpr Vec2 SIZE{1180, 672}, BAG{645, 78}, SHEET{472, 586};  // of the page, where a bag begins, of the sheet

// Answers the sheet. How gear and cards are reached is the page's own: it knows which piece the player was looking at.
Panel& add(Game& game, Panel& page, Tab open, Action gear, Action card);
void add_ground(Panel& page);

// The forge while nothing has been chosen, as high as the sheet allows.
ForgeRoom& add_empty(Game& game, Panel& sheet, float top, Text hint);
ForgeRoom& add_piece(Game& game, Panel& sheet, Rect at, float side, const std::string& uid);  // of the player's gear, in the forge
void add_name(Game& game, Node& parent, const Value& piece, Rect at);  // "Tactical Gloves +8", in the colour of its rarity

}  // namespace upgrade_tabs
