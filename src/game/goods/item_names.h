// Whatever a reward, a price or a mail can name by its id: "coins", "mithril", "card_box_ssr", "carrot". One place says what
// it is called, how it looks, and in which colour its tiles lie.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace item_names {

Text name(const std::string& id);         // passes the translation table when shown
std::string icon(const std::string& id);  // package path; a plain parcel for what nobody knows
Color tone(const std::string& id);

}  // namespace item_names

// A row of tiles with pictures and amounts, as large as the room allows. `rewards`: amounts by id, or the attachments of a
// mail. What it is called stands in each tile's tooltip.
void reward_tiles(Pages& game, Node& parent, Rect at, const Value& rewards);
