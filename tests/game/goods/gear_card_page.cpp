// Hover cards of gear, as they lie over a bag.
#include "base/clocks.h"
#include "engine/tree/tree.h"
#include "game/goods/gear_tile.h"
#include "game/look/paper.h"
#include "stage/stash.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// A few tiles; the pointer or a finger rests on the one in that place.
void show(Item& page, std::string_view theme, int place, const GearCard& offer = {}, InputEvent::Kind kind = InputEvent::MOVE) {
  Game& game = over_clearing(page, theme);
  fill_stash(game, 64);
  Panel& body = game.open_modal("ITEMS", 672, 1180, false);
  std::vector<Button*> tiles;
  for (int i = 0; i < 64; i++) {
    const Value& piece = game.profile->state["gear"][stash_uid(i)];
    GearCard about = offer;
    // A card with a price keeps the offer as it was given; only one without a price is tied to the
    // uid of its own piece.
    if (offer.price < 0) about.uid = stash_uid(i);
    // Eight tiles to a row, 60 wide with gaps of 4.5. Place 31 is column 7 of row 3, so it lies at
    // 475.5, 273.5.
    const Rect at{24 + 64.5 * (i % 8), 80 + 64.5 * (i / 8), 60, 60};
    tiles.push_back(&gear_tile(game, body, piece, at, {}, {.worn = i < 6, .chosen = i == place, .card = about}));
  }
  // Runs after show has returned. The capture therefore refers to the tile itself and not to the
  // local vector, which is gone by then.
  after(page, 0.1, [&game, kind, &tile = *tiles[size_t(place)]] { game.tree().send({.kind = kind, .at = tile.on_screen().middle()}); });
}

}  // namespace

SNAP_PAGE("gear_card") { show(page, ui_theme::DEFAULT, 31); }
SNAP_PAGE("gear_card_dark") { show(page, "honey_dark", 2); }
// 3725 seconds leave 1 hour, 2 minutes and 5 seconds on the offer.
SNAP_PAGE("gear_card_market") { show(page, ui_theme::DEFAULT, 21, {.traded = true, .price = 12'500, .ends = clocks::unix_time() + 3725}); }
SNAP_PAGE("gear_card_by_finger") { show(page, ui_theme::DEFAULT, 31, {}, InputEvent::TOUCH_DOWN); }
