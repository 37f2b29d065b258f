#include "game/goods/material_tab.h"
#include "game/look/ornaments.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/material_inventory.h"
#include "game/rules/player_profile.h"

namespace material_tab {
namespace {

constexpr int COLUMNS = 8, PLACES = COLUMNS * COLUMNS;
constexpr float TILE = 52, STEP = 57;

BoxStyle boss_style(float radius) {
  Color sr = rarity_ui::color("sr");
  return warm_glass::surface(sr.lighter(0.72), sr, radius);
}

void fill_tile(Game& game, Panel& tile, const material_inventory::Entry& entry) {
  tile.name = "Material_" + entry.id;
  tile.style = material_inventory::is_boss_material(entry.id) ? boss_style(8) : game.style(Game::GLASS_SOLID, rgb(0x626b68), 8);
  tile.pointer = Pointer::STOP;
  tile.tip = exact(entry.name + "\n" + entry.note);
  ItemShadow::attach(tile, {5, 30, 42, 16});
  game.picture(tile, material_inventory::icon_path(entry.id), {4, 3, 44, 44});
  Label& count = named("MaterialCount", game.heading(tile, exact(entry.count), {2, 30, 46, 20}, 13, WHITE));
  count.align = Across::RIGHT;
  ui_fonts::item_count(count);
  thai_wrap::fit(count, 13, 8, 1);
}

}  // namespace

void build(Game& game, Node& body, Vec2 origin) {
  auto entries = material_inventory::entries(game.profile->state);
  for (int i = 0; i < PLACES; i++) {
    Panel& tile = game.panel(body, {origin + Vec2(i % COLUMNS, i / COLUMNS) * STEP, Vec2(TILE, TILE)}, WHITE.alpha(0.32));
    if (size_t(i) < entries.size()) fill_tile(game, tile, entries[size_t(i)]);
    else tile.name = "MaterialEmpty_" + std::to_string(i);
  }
}

void rarity_background(Game& game, Node& parent, Rect at, const std::string& id) {
  if (material_inventory::is_boss_material(id)) named("BossMaterialSR", game.panel(parent, at)).style = boss_style(10);
}

}  // namespace material_tab
