// What the sketch pages share: the lobby behind them, and made-up goods in few words.
#pragma once
#include "engine/controls/boxes.h"
#include "engine/tree/tree.h"
#include "game/goods/hero_face.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/menu_icons.h"
#include "game/look/notification_dot.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"

namespace art {

inline const std::string UI = "assets/ui/imagegen_v0769/", BASE = UI + "base/", TICKET = UI + "currency/ticket.png", CASH = UI + "currency/cash.png",
                         COIN = BASE + "coin.png", CRYSTAL = BASE + "crystal.png", CHEST = UI + "guild/stash.png", PICK_AXE = "assets/gems/v080/pick_axe.png",
                         STAGES = "assets/ui_bg/stages/";
inline constexpr Color BROWN = rgb(0x6b4c17), GOLD = rgb(0xe9b949), GREEN = rgb(0x23863e), ROSE = rgb(0xe5383b), LEAF = rgb(0x4fae62);
inline const std::function<bool()> WAITS = [] { return true; };  // a red dot

Game& lobby(Item& page, std::string_view theme = ui_theme::DEFAULT);  // with its HUD; pages open over it

inline Label& bold(Game& game, Node& parent, Text words, Rect at, int size, Color ink = Game::INK, Across across = Across::LEFT) {
  Label& label = game.label(parent, std::move(words), at, size, inked(ink)).aligned(across);
  label.set_font(ui_fonts::bold());
  return label;
}

}  // namespace art
