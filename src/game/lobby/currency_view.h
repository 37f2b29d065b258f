// The currencies a player can hold, and the sheet that lists them.
#pragma once
#include <array>
#include "game/hub/game.h"

namespace currency_view {

struct Item { const char *key, *caption, *icon; };
inline constexpr std::array<Item, 7> ITEMS = {{
    {"coins", "Gold", "assets/ui/imagegen_v0769/base/coin.png"},
    {"crystals", "Crystal", "assets/ui/imagegen_v0769/base/crystal.png"},
    {"diamonds", "Cash", "assets/ui/imagegen_v0769/currency/cash.png"},
    {"tickets", "Gacha Ticket", "assets/ui/imagegen_v0769/currency/ticket.png"},
    {"iron", "Iron", "assets/items/materials/iron.png"},
    {"pick_axes", "Pick Axe", "assets/gems/v080/pick_axe.png"},
    {"gem_fragments", "Gem Fragment", "assets/gems/v080/gem_fragment.png"},
}};

void open(Game& game);

}  // namespace currency_view
