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
#include "game/items/where_from.h"
#include "game/items/worn_gear.h"
#include "game/look/means.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/combat_power.h"
#include "game/rules/gear_forge.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/defender_page.h"
#include "game/run/raid_journey.h"
#include "game/run/run_life.h"
#include "game/sound/game_audio.h"

namespace items_page {
namespace {

// On a small window all is larger and less of it there at once: what the gear adds up to has a tab of its own, beside the bags.
struct Plan {
  Vec2 page, worn;
  Rect bags;                                   // the ground on which the open bag lies
  Vec2 bag;                                    // within
  Rect first_tab;
  float tabs_apart, foot;                      // foot: how high the buttons below the worn gear begin
};
constexpr Plan WIDE{{1180, 672}, {16, 70}, {638, 70, 526, 586}, {7, 8}, {644, 22, 132, 48}, 138, 516};
constexpr Plan SMALL{{908, 508}, {12, 70}, {352, 70, 544, 426}, {16, 10}, {356, 14, 104, 56}, 107, 364};
constexpr Rect STATS{374, 70, 254, 586};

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

// Of who is about to fight, also against what the stage asks for.
PowerChip& add_power(Game& game, Node& column, Rect at, const Look& look) {
  if (!look.before_run) return power_chip(game, column, at, game.hero_id);
  const int sector = progression_rules::sector_number(game.kind.stage_id);
  const bool asks = !raid::chosen(game) && !game.kind.boss_mode;
  return final_power_chip(game, column, at, game.hero_id, asks ? combat_power::recommended(game.data, game.content["documents"]["stages"]["difficulty_floors"], sector, game.kind.difficulty_floor) : 0);
}

bool eats(const Game& game, const Look& look) { return look.before_run && !raid::chosen(game); }

// Power, and what it is made of. Answers how a piece under the pointer is compared with what is worn.
std::function<void(const std::string&)> add_stats(Game& game, Panel& body, const Look& look) {
  Panel& column = sheet(body, STATS, 18);
  game.heading(column, "STATS", {16, 8, 160, 30}, 20);
  PowerChip& chip = add_power(game, column, look.before_run ? Rect(10, 42, 234, 66) : Rect(10, 524, 234, 54), look);
  const float food = eats(game, look) ? food_slots::HEIGHT : 0;
  BonusList& list = column.add<BonusList>(game, look.before_run ? Rect(0, 116, STATS.width, 452 - food) : Rect(0, 42, STATS.width, 474));
  if (food > 0) food_slots::add(game, column, {4, 576 - food, STATS.width - 8, food});
  return [list = Handle(list), chip = Handle(chip)](const std::string& uid) {
    if (list) list->compare(uid);
    if (chip) chip->preview(uid);
  };
}

// The same as a tab, with the presets.
void add_stats_tab(Game& game, Panel& body, const Look& look, const std::function<void()>& preset_chosen) {
  constexpr float LIST = 266, FOOT = 358;
  Panel& pane = sheet(body, SMALL.bags, 18);
  const bool food = eats(game, look);
  pane.add<BonusList>(game, Rect(0, 8, food ? LIST : pane.size.x, FOOT - 16));
  if (food) food_slots::add(game, pane, {LIST + 4, 8, pane.size.x - LIST - 12, FOOT - 16});
  add_power(game, pane, {8, FOOT, 236, 60}, look);
  worn_gear::add_presets(game, pane, {252, FOOT, 284, 60}, preset_chosen);
}

void add_tabs(Game& game, Panel& body, const Look& look, const Plan& plan) {
  struct Bag { Text caption; Tab tab; const char *marks, *sign = ""; };  // sign: where that of its caption is the page's own
  const Bag bags[] = {{"Stats", Tab::STATS, ""}, {"Inventory", Tab::THINGS, "items", "assets/ui/imagegen_v0769/base/item.png"},
                      {"Equipment", Tab::GEAR, "equipment", "assets/ui/glass_ink_v085/actions/equip.png"}, {"Materials", Tab::MATERIALS, "materials"}};
  const bool small = game.is_small();
  Rect at = plan.first_tab;
  for (const Bag& bag : bags) {
    if (bag.tab == Tab::STATS && !small) continue;
    Button& tab = game.folder_tab(body, bag.caption, at, [&game, next = on(look, bag.tab)] {
      if (next.tab == Tab::THINGS || next.tab == Tab::MATERIALS) GearBag::to_first_page();
      open(game, next);
    }, look.tab == bag.tab);
    if (small) tab.icon = Picture();
    else if (*bag.sign) tab.icon = pictures::load(bag.sign);
    if (*bag.marks) new_marks::dot(game, tab, bag.marks);
    at.x += plan.tabs_apart;
  }
}

std::string marks_of(const Look& look) {
  if (look.tab == Tab::GEAR) return "equipment";
  if (look.tab == Tab::MATERIALS) return "materials";
  return look.category == "all" ? "items" : "items:" + look.category;
}

// Gold promises that something can be done there.
bool can_upgrade(const Value& state) {
  for (const auto& [uid, piece] : state["gear"].entries()) if (gear_forge::can_upgrade(state, piece)) return true;
  return false;
}

void add_ways(Game& game, Control& column, const Look& look, float y) {
  const float right = column.size.x - 10;
  if (!look.before_run) {
    Button& upgrade = named("LoadoutUpgrade", places::button(game, column, "Upgrade equipment", {10, y, right - 10, 58}, "upgrade", 21));
    if (can_upgrade(game.profile->state)) warm_glass::gold_button(upgrade);
    upgrade.icon_width = 32;
    upgrade.icon_gap = 10;
    return;
  }
  as(Means::BACK, game.button(column, "Back", {10, y, 108, 58}, [&game] { defender_page::open(game); }, 20));
  Button& confirm = named("ConfirmLoadoutDeploy", as(Means::CONFIRM, game.button(column, "Confirm", {126, y, right - 126, 58}, [&game] {
    if (!raid::chosen(game)) return run_life::deploy(game);
    raid_journey::start(game);
    return Task();
  }, 24)));
  warm_glass::gold_button(confirm);
}

// Below the bag: nothing else tells of the page behind each piece.
constexpr float ABOUT_PIECES = 18;
void say_what_a_piece_offers(Game& game, Panel& body, Rect at) {
  const Text words = both("Right-click a piece, or hold it, to lock or salvage it.", "คลิกขวาหรือแตะค้างที่อุปกรณ์ เพื่อล็อกหรือย่อย");
  thai_wrap::fit(game.label(body, words, at, game.print(13), Game::INK_MUTED).aligned(Across::CENTRE), game.print(13), 11, 1);
}

}  // namespace

void open(Game& game, const Look& asked) {
  if (!game.profile->ensure_gear(game.content)) return;
  game.menu_route("items", [&game, asked] { open(game, asked); });
  const bool small = game.is_small();
  const Plan& plan = small ? SMALL : WIDE;
  const Look look = asked.tab == Tab::STATS && !small ? on(asked, Tab::GEAR) : asked;
  Panel& body = game.open_modal(look.before_run ? Text("CONFIRM FIELD LOADOUT") : Text("ITEMS"), plan.page.y, plan.page.x, false);
  if (look.before_run) {
    game.sign(body, menu_icons::path("Items"));
    game.menu_history->make_home();
  }
  if (Label* title = small ? body.child<Label>("PageTitle") : nullptr) thai_wrap::fit(*title, 24, 14, 1, {plan.first_tab.x - title->position.x - 8, 40});
  if (look.tab != Tab::STATS) new_marks::visit(game, marks_of(look));
  auto show_gear = [&game, next = on(look, Tab::GEAR)] {  // there lies what was taken off
    GearBag::to_first_page();
    open(game, next);
  };
  auto preset_chosen = [&game, next = on(look, look.tab)] { open(game, next); };  // the things there are of all kinds again
  Control& worn = worn_gear::add(game, body, plan.worn, show_gear);
  gear_drop::take(game, worn, [&game, look](const std::string& uid) { put_on(game, look, uid); });
  std::function<void(const std::string&)> compare;
  if (!small) {
    worn_gear::add_presets(game, worn, {10, 462, 328, 44}, preset_chosen);
    compare = add_stats(game, body, look);
  }
  add_ways(game, worn, look, plan.foot);
  add_tabs(game, body, look, plan);
  if (look.tab == Tab::STATS) return add_stats_tab(game, body, look, preset_chosen);
  slip(body, plan.bags, rgb(0xfff6df, warm_glass::DARK ? 0.3 : 0.7), 16);
  Rect bag{plan.bags.place() + plan.bag, {GearBag::SIZE.x, small ? plan.bags.height - 2 * plan.bag.y : GearBag::SIZE.y}};
  const bool leads_on = !look.before_run && game.base_menu;
  if (look.tab == Tab::THINGS) {
    things_tab::add(game, body, bag, look.category, [&game, look](const std::string& category) { open(game, on(look, Tab::THINGS, category)); });
    for (const auto& [category, kind] : {std::pair("all", where_from::Bag::THINGS), {"cards", where_from::Bag::CARDS}, {"food", where_from::Bag::FOOD}})
      if (look.category == category) where_from::add(game, body, bag, kind, leads_on);
  } else if (look.tab == Tab::MATERIALS) {
    material_tab::build(game, body, bag.place(), small ? bag.height : 0);
    where_from::add(game, body, bag, where_from::Bag::MATERIALS, leads_on);
  } else {
    if (small) bag.height -= ABOUT_PIECES;
    auto choose = [&game, look](const std::string& uid) { put_on(game, look, uid); };
    body.add<GearBag>(game, BagUse{.choose = choose, .hovered = compare, .hides_held = true, .high = small ? bag.height : 0}).position = bag.place();
    where_from::add(game, body, bag, where_from::Bag::GEAR, leads_on);
    if (!game.profile->loadout_locked && !game.profile->state["gear"].empty()) say_what_a_piece_offers(game, body, {bag.x, bag.bottom() - 1, bag.width, ABOUT_PIECES});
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
