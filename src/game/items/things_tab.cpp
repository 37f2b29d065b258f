#include "game/items/things_tab.h"
#include <algorithm>
#include "base/text.h"
#include "game/goods/chat_link.h"
#include "game/goods/food_card.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/monster_card.h"
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/items/box_opening.h"
#include "game/look/means.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/farm_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace things_tab {
namespace {

constexpr float CELL = 60, PITCH = 64.5f;
constexpr int COLUMNS = 8, LEAST_ROWS = 7;

struct Thing {
  std::string key;
  Text name;
  std::string note;                            // in the player's language
  std::string icon = {}, mark = {};            // as new_marks knows it; monster cards have neither
};

// What a key is made of: its kind, and which one. A monster's card has a tier, too.
struct Key {
  enum Kind { ITEM, FOOD, MONSTER } kind = ITEM;
  std::string id, tier = {};
};
Key read(const std::string& key) {
  const std::vector<std::string> parts = text::split(key, ":");
  if (parts.size() == 2 && parts[0] == "food") return {Key::FOOD, parts[1]};
  if (parts.size() == 3 && parts[0] == "monster") return {Key::MONSTER, parts[1], parts[2]};
  return {Key::ITEM, key};
}

// ---- one thing ----

void open_item(Game& game, const std::string& id) {
  const Value item = inventory_rules::catalog()[id];
  const Color tone = Color::from_text(item["color"].text(), rgb(0x5a6c8c));
  const int64_t owned = inventory_rules::count(game.profile->state, id);
  game.menu_route("item_detail", [&game, id] { open_item(game, id); });
  Panel& body = game.open_modal(english(item["name"].text()), 390, 580);
  Panel& strip = slip(body, {1.5, 3, 577, 68}, tone, 0);
  BoxStyle style = strip.style;
  style.radius = Corners(20, 20, 0, 0);
  strip.style = style;
  strip.put_at(0);                             // under the title and the ways out
  if (Label* title = body.child<Label>("PageTitle")) title->ink = WHITE;

  Panel& plate = slip(body, {28, 92, 116, 116}, tone.lighter(0.82), 20, tone, 2);
  game.picture(plate, item["icon"].text(), {16, 16, 84, 84});
  game.heading(body, fill(exact("%s · %s ×%s"), Text("Materials"), Text("Owned"), format::grouped(owned)), {164, 90, 390, 26}, 16, lit(tone)).aligned(Across::LEFT);
  Label& words = named("ItemDescription", game.label(body, english(item["description"].text()), {164, 120, 390, 60}, 18));
  words.wrap = true;
  thai_wrap::fit(words, 18, 13, 3);
  Label& story = game.label(body, english(item["story"].text()), {164, 186, 390, 100}, 15, Game::INK_MUTED);
  story.wrap = true;
  thai_wrap::fit(story, 15, 11, 5);

  as(Means::BACK, game.button(body, "Back", {28, 314, 180, 52}, [&game] { game.menu_back(); }));
  const std::string& use = item["use"].text();
  const std::string place = use == "forge" ? "upgrade" : use == "set" ? "reroll_set" : "";
  Button& go = named("OpenInventoryItem", places::button(game, body, use == "forge" ? Text("Go upgrade") : Text("Open"), {222, 314, 330, 52}, place, 22));
  warm_glass::gold_button(go);
  go.disabled = go.disabled || game.profile->loadout_locked || owned < 1;
}

// ---- all of them ----

void add_items(const std::string& category, std::vector<Thing>& all) {
  for (const auto& [id, item] : inventory_rules::catalog().entries()) {
    if (category != "all" && item["category"].text() != category) continue;
    all.push_back({id, english(item["name"].text()), english(item["description"].text()).shown(), item["icon"].text(), "item:" + id});
  }
}

void add_foods(const Game& game, std::vector<Thing>& all) {
  const Value known = farm_rules::config()["foods"];
  for (const auto& [id, owned] : game.profile->state["farm"]["foods"].entries()) {
    const Value& food = known[id];
    if (food.is_none()) continue;
    const std::string note = gear_stat_text::stat_name(food["stat"].text()) + " " + gear_stat_text::signed_number(food["value"].real() * 100) + "%";
    all.push_back({"food:" + id, english(food["name"].text()), note, food["icon"].text(), "foods:" + id});
  }
}

void add_monster_cards(const Game& game, std::vector<Thing>& all) {
  for (const auto& [monster, counts] : game.profile->state["monster_cards"].entries()) {
    for (const auto& [tier, owned] : counts.entries()) {
      const int place = tiers::place(tier);
      if (place < 0) continue;
      const Text name = exact(monster_card::name(monster).shown() + " / " + std::string(tiers::LETTERS[size_t(place)]));
      all.push_back({"monster:" + monster + ":" + tier, name, ""});
    }
  }
}

std::vector<Thing> things(const Game& game, const std::string& category) {
  std::vector<Thing> all;
  add_items(category, all);
  if (category == "all" || category == "food") add_foods(game, all);
  if (category == "all" || category == "cards") add_monster_cards(game, all);
  std::erase_if(all, [&game](const Thing& one) { return count(game, one.key) < 1; });
  std::sort(all.begin(), all.end(), [](const Thing& a, const Thing& b) { return a.key < b.key; });
  return all;
}

void add_tile(Game& game, Node& row, const Thing& thing, Rect at) {
  const int64_t owned = count(game, thing.key);
  const Key key = read(thing.key);
  Button& tile = named("InventoryItem_" + thing.key, game.button(row, Text(), at, [&game, which = thing.key] { open_thing(game, which); }));
  tile.tip = exact(thing.name.shown() + (thing.note.empty() ? "" : "\n" + thing.note) + " ×" + format::grouped(owned));
  if (key.kind == Key::FOOD) food_card::attach(game, tile, key.id, owned);
  chat_link::attach(game, tile, thing.name);
  const bool card = key.kind == Key::MONSTER;
  warm_glass::color_button(tile, card ? rarity_ui::tile(key.tier) : paper::slip(warm_glass::CREAM.alpha(0.9), 10, rgb(0xc9b68c), 1.5f));
  if (card) {
    game.picture(tile, "", {0, 0, 0, 0}).picture = monster_card::picture(key.id, key.tier, CELL);
    static_cast<PictureArea&>(*tile.children().back()).place({8, 3, CELL - 16, CELL - 6});
  } else {
    ItemShadow::attach(tile, {8, 38, 44, 16});
    game.picture(tile, thing.icon, {9, 6, 42, 42});
  }
  Label& number = game.heading(tile, exact(format::grouped(owned)), {2, CELL - 23, CELL - 7, 22}, 16, WHITE).aligned(Across::RIGHT);
  ui_fonts::item_count(number);
  thai_wrap::fit(number, 16, 9, 1);
  if (!thing.mark.empty()) new_marks::rim(game, tile, thing.mark);
}

void add_categories(Game& game, Node& body, Rect at, const std::string& open, const std::function<void(const std::string&)>& choose) {
  const auto& all = inventory_rules::CATEGORIES;
  const float gap = 6, wide = (at.width + gap) / float(all.size()) - gap;
  for (size_t i = 0; i < all.size(); i++) {
    const std::string key = all[i].key;
    Button& tab = named("ItemCategory_" + key, game.button(body, english(all[i].label), {at.x + (wide + gap) * float(i), at.y, wide, at.height}, [choose, key] { choose(key); }, 17));
    if (key == open) warm_glass::select_button(tab, 14);
    new_marks::dot(game, tab, key == "all" ? "items" : "items:" + key);
  }
}

}  // namespace

int64_t count(const Game& game, const std::string& key) {
  const Value& state = game.profile->state;
  const Key thing = read(key);
  if (thing.kind == Key::FOOD) return state["farm"]["foods"][thing.id].whole();
  if (thing.kind == Key::MONSTER) return monster_cards::count(state, thing.id, thing.tier);
  return inventory_rules::count(state, thing.id);
}

void open_thing(Game& game, const std::string& key) {
  const Key thing = read(key);
  if (thing.kind == Key::FOOD) return places::open(game, "food", thing.id);
  if (thing.kind == Key::MONSTER) return places::open(game, "collection", dict_of("category", "Monsters", "card", monster_cards::entry_id(thing.id, thing.tier)));
  const Value item = inventory_rules::catalog()[thing.id];
  if (item["use"].text() == "hero_box") places::open(game, "packs", thing.id);
  else if (!item.is_none()) open_item(game, thing.id);
}

bool is_empty(const Game& game, const std::string& category) { return things(game, category).empty(); }

void add(Game& game, Node& body, Rect at, const std::string& category, std::function<void(const std::string&)> choose) {
  constexpr float TABS = 42, GAP = 10, BUTTON = 46;
  add_categories(game, body, {at.x, at.y, at.width, TABS}, category, choose);
  const bool more = !game.profile->state["box_reveal"].empty();
  const float top = at.y + TABS + GAP, foot = at.bottom() - (more ? BUTTON + GAP : 0);

  const std::vector<Thing> all = things(game, category);
  const int rows = std::max(LEAST_ROWS, (int(all.size()) + COLUMNS - 1) / COLUMNS);
  SeenRows& grid = named("ItemInventoryScroll", body.add<SeenRows>());
  grid.place({at.x - 4, top - 4, at.width + 10, foot - top + 8});  // room for what glows
  grid.show(rows, [](int) { return PITCH; }, [&game, all](Control& row, int which) {
    for (int i = 0; i < COLUMNS; i++) {
      const size_t place = size_t(which * COLUMNS + i);
      const Rect cell{4 + PITCH * float(i), 4, CELL, CELL};
      if (place < all.size()) add_tile(game, row, all[place], cell);
      else named("InventoryEmpty_" + std::to_string(place), well(row, cell, 10, 0.06));
    }
  });
  if (!more) return;
  Button& go_on = game.button(body, "Continue opening", {at.x, foot + GAP, at.width, BUTTON}, [&game] { return box_opening::open(game, "pending"); }, 19);
  go_on.disabled = game.profile->loadout_locked;
}

}  // namespace things_tab
