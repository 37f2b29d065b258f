#include "game/goods/material_tab.h"
#include "base/format.h"
#include "engine/controls/scroll.h"
#include "game/goods/new_marks.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/material_inventory.h"
#include "game/rules/player_profile.h"

namespace material_tab {
namespace {

constexpr int COLUMNS = 8, PLACES = COLUMNS * COLUMNS;
constexpr float TILE = 60, STEP = 64.5f;

void add_tile(Game& game, Node& body, const material_inventory::Entry& entry, Rect at) {
  const bool boss = material_inventory::is_boss_material(entry.id);
  Panel& tile = named("Material_" + entry.id, slip(body, at, warm_glass::CREAM.alpha(0.9), 10, rgb(0xc9b68c), 1.5f));
  if (boss) tile.style = rarity_ui::tile("sr");
  tile.pointer = Pointer::STOP;
  tile.tip = exact(entry.name + "\n" + entry.note);
  ItemShadow::attach(tile, {8, 38, 44, 16});
  game.picture(tile, material_inventory::icon_path(entry.id), {9, 5, 42, 42});
  Label& count = named("MaterialCount", game.heading(tile, exact(format::grouped(entry.count)), {2, TILE - 23, TILE - 7, 22}, 16, WHITE)).aligned(Across::RIGHT);
  ui_fonts::item_count(count);
  thai_wrap::fit(count, 16, 8, 1);
  const bool is_item = inventory_rules::catalog().has(entry.id);
  new_marks::rim(game, tile, (is_item ? "item:" : "material:") + entry.id);
}

}  // namespace

void build(Game& game, Node& body, Vec2 origin, float high) {
  if (high > 0) {
    constexpr float GLOWS = 4, ALL = COLUMNS * STEP + GLOWS;
    Scroll& scroll = named("MaterialScroll", body.add<Scroll>());
    scroll.place({origin - Vec2(GLOWS, GLOWS), Vec2(ALL + GLOWS, high + 2 * GLOWS)});
    scroll.content().size = {ALL, ALL};
    return build(game, scroll.content(), {GLOWS, GLOWS});
  }
  auto entries = material_inventory::entries(game.profile->state);
  for (int i = 0; i < PLACES; i++) {
    const Rect at{origin + Vec2(i % COLUMNS, i / COLUMNS) * STEP, Vec2(TILE, TILE)};
    if (size_t(i) < entries.size()) add_tile(game, body, entries[size_t(i)], at);
    else named("MaterialEmpty_" + std::to_string(i), well(body, at, 10, 0.06));
  }
}

void rarity_background(Game& game, Node& parent, Rect at, const std::string& id) {
  if (material_inventory::is_boss_material(id)) named("BossMaterialSR", game.panel(parent, at)).style = rarity_ui::tile("sr");
}

}  // namespace material_tab
