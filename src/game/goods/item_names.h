// Whatever a reward, a price or a mail can name by its id: "coins", "mithril", "card_box_ssr", "carrot". One place says what
// it is called, how it looks, and in which colour its tiles lie.
#pragma once
#include <array>
#include <string>
#include "game/look/pages.h"

namespace item_names {

// What a player holds and pays with, by its key in the record, in the order in which it is listed everywhere.
struct Currency { const char *id, *name, *icon; Color tone; };
inline constexpr std::array<Currency, 7> CURRENCIES = {{
    {"coins", "Gold", "assets/ui/imagegen_v0769/base/coin.png", rgb(0xf0b83a)},
    {"crystals", "Crystal", "assets/ui/imagegen_v0769/base/crystal.png", rgb(0x9a6ee0)},
    {"diamonds", "Cash", "assets/ui/imagegen_v0769/currency/cash.png", rgb(0x4fae62)},
    {"tickets", "Gacha Ticket", "assets/ui/imagegen_v0769/currency/ticket.png", rgb(0xe9a53a)},
    {"iron", "Iron", "assets/items/materials/iron.png", rgb(0x8fa0b2)},
    {"pick_axes", "Pick Axe", "assets/gems/v080/pick_axe.png", rgb(0x5fa8d8)},
    {"gem_fragments", "Gem Fragment", "assets/gems/v080/gem_fragment.png", rgb(0x4fc0b4)},
}};

Text name(const std::string& id);         // passes the translation table when shown
std::string icon(const std::string& id);  // package path; a plain parcel for what nobody knows
Color tone(const std::string& id);

}  // namespace item_names

// A row of tiles with pictures and amounts, as large as the room allows. `rewards`: amounts by id, or the attachments of a
// mail. What it is called stands in each tile's tooltip.
void reward_tiles(Pages& game, Node& parent, Rect at, const Value& rewards);
