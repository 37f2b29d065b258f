#include "game/items/items_page.h"
#include "game/goods/material_tab.h"
#include "game/goods/new_marks.h"
#include "game/goods/power_chip.h"
#include "game/farm/food_slots.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/bonus_list.h"
#include "game/items/box_opening.h"
#include "game/items/gear_bag.h"
#include "game/items/gear_drop.h"
#include "game/items/things_tab.h"
#include "game/items/worn_gear.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/defender_page.h"
#include "game/run/run_life.h"
#include "game/sound/game_audio.h"

namespace items_page {
namespace {

constexpr Rect STATS{374, 70, 254, 586}, GROUND{638, 70, 526, 586};
constexpr Vec2 BAG{645, 78};

Look on(Look look, Tab tab, std::string category = "all") {
  look.tab = tab;
  look.category = std::move(category);
  return look;
}

void put_on(Game& game, const Look& look, const std::string& uid) {
  if (!game.profile->equip_gear(game.hero_id, uid)) return;
  if (game.sfx) game.sfx->play("equip");
  open(game, on(look, Tab::GEAR));
  worn_gear::greet(game, game.profile->state["gear"][uid]["slot"].text());
}

// Power, and what it is made of. Answers how a piece under the pointer is compared with what is worn.
std::function<void(const std::string&)> add_stats(Game& game, Panel& body, const Look& look) {
  Panel& column = sheet(body, STATS, 18);
  game.heading(column, "STATS", {16, 8, 160, 30}, 20);
  BonusList* list = nullptr;
  PowerChip* chip = nullptr;
  if (look.before_run) {
    const int sector = progression_rules::sector_number(game.kind.stage_id);
    const bool raids = raid::chosen(game);              // nobody eats for one
    const float food = raids ? 0 : food_slots::HEIGHT;
    const int64_t wanted = raids || game.kind.boss_mode ? 0 : combat_power::recommended(game.data, game.content["documents"]["stages"]["difficulty_floors"], sector, game.kind.difficulty_floor);
    chip = &final_power_chip(game, column, {10, 42, 234, 66}, game.hero_id, wanted);
    list = &column.add<BonusList>(game, Rect{0, 116, STATS.width, 452 - food});
    if (!raids) food_slots::add(game, column, {4, 576 - food_slots::HEIGHT, STATS.width - 8, food_slots::HEIGHT});
  } else {
    list = &column.add<BonusList>(game, Rect{0, 42, STATS.width, 474});
    chip = &power_chip(game, column, {10, 524, 234, 54}, game.hero_id);
  }
  return [list = Handle(*list), chip = Handle(*chip)](const std::string& uid) {
    if (list) list->compare(uid);
    if (chip) chip->preview(uid);
  };
}

void add_tabs(Game& game, Panel& body, const Look& look) {
  struct Bag { Text caption; Tab tab; const char* marks; };
  const Bag bags[] = {{"Inventory", Tab::THINGS, "items"}, {"Equipment", Tab::GEAR, "equipment"}, {"Materials", Tab::MATERIALS, "materials"}};
  float x = 644;
  for (const Bag& bag : bags) {
    Button& tab = game.folder_tab(body, bag.caption, {x, 22, 132, 48}, [&game, next = on(look, bag.tab)] { open(game, next); }, look.tab == bag.tab);
    new_marks::dot(game, tab, bag.marks);
    x += 138;
  }
}

std::string marks_of(const Look& look) {
  if (look.tab == Tab::GEAR) return "equipment";
  if (look.tab == Tab::MATERIALS) return "materials";
  return look.category == "all" ? "items" : "items:" + look.category;
}

void add_ways(Game& game, Control& column, const Look& look) {
  if (!look.before_run) {
    Button& upgrade = named("LoadoutUpgrade", places::button(game, column, "Upgrade equipment", {10, 516, 328, 58}, "upgrade", 21));
    warm_glass::gold_button(upgrade);
    upgrade.icon_width = 32;
    upgrade.icon_gap = 10;
    return;
  }
  game.button(column, "Back", {10, 516, 108, 58}, [&game] { defender_page::open(game); }, 20);
  Button& confirm = named("ConfirmLoadoutDeploy", game.button(column, "Confirm", {126, 516, 212, 58}, [&game] {
    if (!raid::chosen(game)) return run_life::deploy(game);
    raid::start(game);
    return Task();
  }, 24));
  warm_glass::gold_button(confirm);
  confirm.take_focus();
}

}  // namespace

void open(Game& game, const Look& look) {
  if (!game.profile->ensure_gear(game.content)) return;
  game.menu_route("items", [&game, look] { open(game, look); });
  Panel& body = game.open_modal(look.before_run ? Text("CONFIRM FIELD LOADOUT") : Text("ITEMS"), 672, 1180, false);
  if (look.before_run) game.sign(body, menu_icons::path("Items"));
  new_marks::visit(game, marks_of(look));
  auto show_gear = [&game, next = on(look, Tab::GEAR)] {  // there lies what was taken off
    GearBag::to_first_page();
    open(game, next);
  };
  Control& worn = worn_gear::add(game, body, {16, 70}, show_gear, [&game, next = on(look, look.tab)] { open(game, next); });
  gear_drop::take(game, worn, [&game, look](const std::string& uid) { put_on(game, look, uid); });
  add_ways(game, worn, look);
  const auto compare = add_stats(game, body, look);
  add_tabs(game, body, look);
  slip(body, GROUND, rgb(0xfff6df, warm_glass::DARK ? 0.3 : 0.7), 16);
  if (look.tab == Tab::THINGS) {
    things_tab::add(game, body, {BAG, GearBag::SIZE}, look.category, [&game, look](const std::string& category) { open(game, on(look, Tab::THINGS, category)); });
  } else if (look.tab == Tab::MATERIALS) {
    material_tab::build(game, body, BAG);
  } else {
    body.add<GearBag>(game, BagUse{.choose = [&game, look](const std::string& uid) { put_on(game, look, uid); }, .hovered = compare, .hides_held = true}).position = BAG;
  }
}

places::List places_here() {
  static const places::Place LIST[] = {{"items",
    [](Game& game, const Value& with) {
      constexpr std::pair<std::string_view, Tab> TABS[] = {{"things", Tab::THINGS}, {"gear", Tab::GEAR}, {"materials", Tab::MATERIALS}};
      Look look{.tab = game.base_menu ? Tab::THINGS : Tab::GEAR, .category = with["category"].text("all")};
      for (const auto& [name, tab] : TABS) if (with["tab"].text() == name) look.tab = tab;
      GearBag::to_first_page();
      open(game, look);
    },
    [](const Game& game) { return new_marks::waits(game, "inventory"); }}};
  return LIST;
}

}  // namespace items_page
