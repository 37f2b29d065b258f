// The collection book and what is told about heroes.
#include "engine/tree/tree.h"
#include "game/collection/collected.h"
#include "game/collection/book.h"
#include "game/collection/card_guide_page.h"
#include "game/collection/hero_portrait.h"
#include "game/collection/lore_page.h"
#include "game/hub/places.h"
#include "game/lobby/roster.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& collector(Item& page, std::string_view theme = ui_theme::DEFAULT, double found = 0.7, double kept = 0.75) {
  Game& game = over_clearing(page, theme);
  fill_collection(game, found, kept);
  return game;
}
void open_tab(Game& game, const char* tab) { places::open(game, "collection", dict_of("category", tab)); }
void press(Item& page, double when, const char* name) {
  after(page, when, [&page, name] { page.find<Button>(name)->press(); });
}

}  // namespace

SNAP_PAGE("collection") { book::open(collector(page), {.card = "jane_sr"}); }
SNAP_PAGE("collection_dark") { book::open(collector(page, "honey_dark"), {.card = "kenny_ur"}); }
SNAP_PAGE("collection_none") { book::open(over_clearing(page)); }  // a player's first evening
SNAP_PAGE("collection_full") { book::open(collector(page, ui_theme::DEFAULT, 1, 1)); }
SNAP_PAGE("collection_monsters") { book::open(collector(page), {.card = "monster_ratking_ssr", .turn_to = true}); }
SNAP_PAGE("collection_monsters_dark") { book::open(collector(page, "mint_dark"), {.category = "Monsters"}); }
SNAP_PAGE("collection_monsters_none") { open_tab(over_clearing(page), "Monsters"); }
SNAP_PAGE("collection_question") {
  book::open(collector(page, ui_theme::DEFAULT, 1, 0), {.card = "monster_mantis_ssr"});
  press(page, 0.3, "CollectionInsert_monster_mantis_ssr");
}
// A card comes down onto its place: snap collection_card_put_in --film 2 --out /tmp/film
SNAP_PAGE("collection_card_put_in") {
  Game& game = collector(page, ui_theme::DEFAULT, 1, 0);
  for (const char* id : {"kenny_common", "kenny_rare", "kenny_ur"}) game.profile->state.push("collections", id);
  book::open(game, {.card = "kenny_ssr"});
  press(page, 0.3, "CollectionInsert_kenny_ssr");
  press(page, 0.6, "CollectionConfirm");
}
SNAP_PAGE("collection_all_put_in") {
  book::open(collector(page, ui_theme::DEFAULT, 1, 0));
  press(page, 0.3, "CollectionCollectAll");
}
SNAP_PAGE("boss_parts") { open_tab(collector(page), "Boss Parts"); }
SNAP_PAGE("boss_parts_dark") { open_tab(collector(page, "honey_dark", 0.9), "Boss Parts"); }
SNAP_PAGE("gem_collection") { open_tab(collector(page), "GEM"); }
SNAP_PAGE("gem_collection_dark") { open_tab(collector(page, "lavender_dark"), "GEM"); }
SNAP_PAGE("produce_collection") { open_tab(collector(page), "Produce"); }
SNAP_PAGE("food_collection_dark") { open_tab(collector(page, "honey_dark", 0.4), "Food"); }
SNAP_PAGE("collection_stats") {
  open_tab(collector(page), "Cards");
  press(page, 0.3, "CollectionTotalStats");
}
SNAP_PAGE("lore") { lore_page::open(over_clearing(page), "jane"); }
SNAP_PAGE("lore_dark") { lore_page::open(over_clearing(page, "honey_dark"), "rose"); }
SNAP_PAGE("lore_world") { lore_page::open(over_clearing(page), "jane", true); }
SNAP_PAGE("card_guide") { card_guide_page::open(over_clearing(page), "joy", "ssr"); }
SNAP_PAGE("card_guide_dark") { card_guide_page::open(over_clearing(page, "honey_dark"), "saki", "common"); }
// How they sway and blink: snap hero_portraits --film 5 --out /tmp/film
SNAP_PAGE("hero_portraits") {
  Game& game = over_clearing(page);
  float x = 40;
  for (const auto& [hero, tier] : {std::pair("jane", "common"), {"lin", "sr"}, {"evelyn", "ssr"}, {"max", "ur"}}) {
    hero_portrait::add(game, game, {x, 84, 290, 552}, hero, tier);
    x += 303;
  }
}
SNAP_PAGE("hero_portraits_cut") {                      // out of any picture, where no full portrait was painted
  Game& game = over_clearing(page);
  float x = 40;
  for (const char* picture : {"assets/heroes/jane/full.png", "assets/heroes/saki/portrait.png", "assets/heroes/rose/full.png"}) {
    Panel& frame = hero_portrait::create(game, game, "rare", {x, 84, 290, 552});
    hero_portrait::add_portrait(frame, picture);
    hero_portrait::add_sparkles(frame, "ur");
    x += 303;
  }
}
SNAP_PAGE("hero_portraits_all") {                      // does everybody stand whole, with what they hold?
  Game& game = over_clearing(page);
  int i = 0;
  for (const auto& [hero, record] : game.content["heroes"].entries()) {
    const Vec2 at{12 + 158 * (i % 8), 50 + 310 * (i / 8)};
    hero_portrait::add(game, game, {at, roster::SHOWCASE.size()}, hero, "common").scale = Vec2(0.5, 0.5);
    i++;
  }
}
