// The pages of gear and things, with a full stash.
#include "engine/tree/tree.h"
#include "game/items/enhance_page.h"
#include "game/items/gear_page.h"
#include "game/items/items_page.h"
#include "game/items/pack_page.h"
#include "game/items/rates_sheet.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/inventory_rules.h"
#include "stage/stash.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& with_bags(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  fill_stash(game, 640);
  Value& state = game.profile->state;
  for (const auto& [id, item] : inventory_rules::catalog().entries()) state.set("item_inventory", id, 12);
  state.set("farm", "foods", dict_of("roasted_carrot", 4, "lettuce_salad", 2));
  state.set("iron", 48'215);
  state.set("coins", 127'250);
  for (const Value& boss : expedition_rules::bosses().items()) state.set("materials", boss["material"].text(), 3);
  state.set("monster_cards", dict_of("rat", dict_of("common", 14, "ssr", 1), "mantis", dict_of("rare", 3, "ur", 1)));
  return game;
}

void point_at(Item& page, const std::string& name) {
  after(page, 0.2, [&page, name] {
    Control* control = page.find<Control>(name);
    if (!control) return;
    InputEvent move;
    move.at = control->on_screen().middle();
    page.tree().send(move);
  });
}

}  // namespace

SNAP_PAGE("gear_bag") { items_page::open(with_bags(page)); }
SNAP_PAGE("gear_bag_dark") { items_page::open(with_bags(page, "honey_dark")); }
SNAP_PAGE("gear_compared") {
  items_page::open(with_bags(page));
  point_at(page, "LoadoutItem_piece_36");
}
SNAP_PAGE("gear_before_run") { items_page::open(with_bags(page), {.tab = items_page::Tab::STATS, .before_run = true}); }
SNAP_PAGE("things") { items_page::open(with_bags(page), {.tab = items_page::Tab::THINGS}); }
SNAP_PAGE("gear_page") { gear_page::open(with_bags(page), stash_uid(36)); }
SNAP_PAGE("gear_page_dark") { gear_page::open(with_bags(page, "honey_dark"), stash_uid(7)); }
SNAP_PAGE("gear_filter") {
  items_page::open(with_bags(page));
  after(page, 0.3, [&page] { page.find<Button>("InventoryFilter")->press(); });
  after(page, 0.5, [&page] { page.find<Button>("GearFilterChip_red_comet")->press(); });
}
// During a run: three places are empty, and where INT comes from.
SNAP_PAGE("gear_in_a_run") {
  Game& game = with_bags(page);
  for (const char* slot : {"vest", "hat", "boots"}) game.profile->unequip_gear("jane", slot);
  game.profile->loadout_locked = true;
  items_page::open(game, {.tab = items_page::Tab::STATS});
  after(page, 0.3, [&page] { page.find<Button>("StatRow_int")->press(); });
  point_at(page, "EquipSlot_gloves");
}
SNAP_PAGE("thing") {
  items_page::open(with_bags(page), {.tab = items_page::Tab::THINGS});
  after(page, 0.3, [&page] { page.find<Button>("InventoryItem_aetherite")->press(); });
}
SNAP_PAGE("gear_materials") { items_page::open(with_bags(page), {.tab = items_page::Tab::MATERIALS}); }
// A piece is put on: snap gear_put_on --film 10 --out /tmp/film
SNAP_PAGE("gear_put_on") {
  items_page::open(with_bags(page));
  after(page, 8.2, [&page] { page.find<Button>("LoadoutItem_piece_36")->press(); });
}
SNAP_PAGE("pack") { pack_page::open(with_bags(page), "card_box_ssr"); }
SNAP_PAGE("card_rates") { rates_sheet::open_cards(with_bags(page), package::document("data/gacha.json")); }
SNAP_PAGE("gem_rates") { rates_sheet::open_gems(with_bags(page)); }
SNAP_PAGE("gear_none") { items_page::open(over_clearing(page)); }  // a player's first evening

// ---- where things become better ----

namespace {

void press(Item& page, double when, const char* name) {
  after(page, when, [&page, name] { page.find<Button>(name)->press(); });
}

// A piece that is seldom made any better.
void strike_in_vain(Item& page) {
  Game& game = with_bags(page);
  game.profile->state.set("gear", stash_uid(1), "level", 70);
  game.profile->state.set("gear", stash_uid(1), "forge_attempts", 90);
  game.rng = Random(2);
  upgrade_page::open(game, {.uid = stash_uid(1)});
  press(page, 0.5, "UpgradeGearConfirm");
}

Game& with_heroes(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = with_bags(page, theme);
  Value& state = game.profile->state;
  for (const auto& [hero, tier] : {std::pair("jane", "ssr"), {"kenny", "sr"}, {"emily", "ur"}, {"rose", "rare"}}) {
    if (!game.content["heroes"].has(hero)) continue;
    if (!state["owned_heroes"].lists(hero)) state.push("owned_heroes", hero);
    state.set("cards", hero, tier, 1);
  }
  state.set("enhancement", dict_of("jane", 7, "emily", 20));
  state.set("crystals", 12'480);
  return game;
}

}  // namespace

SNAP_PAGE("upgrade") { upgrade_page::open(with_bags(page), {.uid = stash_uid(0)}); }
SNAP_PAGE("upgrade_dark") { upgrade_page::open(with_bags(page, "honey_dark"), {.uid = stash_uid(0), .slot = "gloves", .mithril = true}); }
// A piece of the rarest kind, during a run; the bag has made way for what upgrades are made of.
SNAP_PAGE("upgrade_in_a_run") {
  Game& game = with_bags(page);
  game.profile->loadout_locked = true;
  for (const auto& [uid, piece] : game.profile->state["gear"].entries())
    if (piece["tier"].text() == "ur") return upgrade_page::open(game, {.uid = uid, .materials = true});
}
SNAP_PAGE("upgrade_none") { upgrade_page::open(with_bags(page)); }
// The moment of success and that of failure: snap upgrade_success --seconds 9.7, snap upgrade_failure --seconds 1.9
SNAP_PAGE("upgrade_success") {
  upgrade_page::open(with_bags(page), {.uid = stash_uid(0)});
  press(page, 8.5, "UpgradeGearConfirm");
}
SNAP_PAGE("upgrade_failure") { strike_in_vain(page); }
SNAP_PAGE("upgrade_potential") {
  Game& game = with_bags(page);
  game.profile->state.set("gear", stash_uid(40), "potential", 0);
  upgrade_page::open(game, {.uid = stash_uid(40)});
  press(page, 2, "RePotential");
}
SNAP_PAGE("reroll") {
  reroll_page::open(with_bags(page), {.uid = stash_uid(0), .ticked = {0, 3, 4}});
  press(page, 1.5, "RerollConfirm");
}
SNAP_PAGE("reroll_dark") { reroll_page::open(with_bags(page, "honey_dark"), {.uid = stash_uid(36), .ticked = {0}}); }
SNAP_PAGE("reroll_set") { reroll_page::open(with_bags(page), {.uid = stash_uid(0), .set_mode = true}); }
SNAP_PAGE("enhance") {
  enhance_page::open(with_heroes(page));
  press(page, 1.5, "EnhanceCardConfirm");
}
SNAP_PAGE("enhance_dark") { enhance_page::open(with_heroes(page, "honey_dark")); }
SNAP_PAGE("enhance_highest") { enhance_page::open(with_heroes(page), {.hero = "emily"}); }
