// What the three upgrade pages share: the tabs at their left that lead from one to the other, the sheet beside them for the
// thing that becomes better, and the ground at the right for what it is chosen from. On a small window the page is smaller, and so
// all on it larger: the tabs stand in place of the title, and the forge is lower.
#pragma once
#include "game/hub/game.h"
#include "game/items/forge_room.h"

namespace upgrade_tabs {

enum class Tab { GEAR, CARD, REROLL };
struct Plan {
  Vec2 page;
  Rect sheet, ground;
  float lift;                                    // by so much the forge is lower, and what stands below it higher
  Vec2 bag() const { return ground.place() + Vec2(7, 8); }
  float bag_high() const { return lift > 0 ? ground.height - 16 : 0; }  // it scrolls then
};
const Plan& plan(const Game& game);

Panel& open(Game& game, Text title);
// Answers the sheet. How gear and cards are reached is the page's own: it knows which piece the player was looking at.
Panel& add(Game& game, Panel& page, Tab open, Action gear, Action card);
Control& add_below_forge(const Game& game, Panel& sheet);  // what is put there stands where it does on a large window's sheet
void add_ground(const Game& game, Panel& page);
void add_bag_tab(Game& game, Panel& page, Text caption, int place, bool open, Action action);  // above the ground

// The forge while nothing has been chosen, as high as the sheet allows.
ForgeRoom& add_empty(Game& game, Panel& sheet, float top, Text hint);
ForgeRoom& add_piece(Game& game, Panel& sheet, Rect at, float side, const std::string& uid);  // of the player's gear, in the forge of a large window
void add_name(Game& game, Node& parent, const Value& piece, Rect at);  // "Tactical Gloves +8", in the colour of its rarity

}  // namespace upgrade_tabs
