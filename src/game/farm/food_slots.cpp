#include "game/farm/food_slots.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/scroll.h"
#include "game/goods/food_card.h"
#include "game/goods/food_words.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/menu_icons.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/rating_stars.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace food_slots {
namespace {

constexpr Color TITLE = rgb(0x5d4f86), MUTED = rgb(0x7b6ea6), GROUND = rgb(0xede8f7), RIM = rgb(0xc9bce6);
constexpr int SLOTS = farm_rules::FOOD_SLOTS;

std::string in_slot(const Game& game, int slot) { return game.profile->state["farm"]["food_slots"][slot].text(); }

void put(Game& game, const std::string& food, int slot) {
  if (farm_rules::action(*game.profile, "equip_food", food, slot)) game.menu_back();  // to the page that asked
}

void add_dish(Game& game, Node& shelf, int place, const std::string& id, int64_t held, int slot) {
  Button& tile = named("Food_" + id, game.button(shelf, Text(), {{4 + 178 * float(place % 5), 4 + 194 * float(place / 5)}, {168, 184}}, [&game, id, slot] { put(game, id, slot); }));
  tile.disabled = game.profile->loadout_locked;
  if (in_slot(game, slot) == id) warm_glass::color_button(tile, paper::glowing(16));
  icon_visual::shadow(game.picture(tile, food_words::food(id)["icon"].text(), {38, 12, 92, 92}));
  thai_wrap::fit(game.heading(tile, english(food_words::food(id)["name"].text()), {6, 108, 156, 40}, 16).aligned(Across::CENTRE), 16, 11, 2);
  thai_wrap::fit(game.heading(tile, food_words::bonus(id), {6, 150, 156, 24}, 15, lit(food_words::tone(id).darker(0.25))).aligned(Across::CENTRE), 15, 10, 1);
  Label& count = game.label(tile, fill(exact("×%s"), format::compact(double(held))), {90, 6, 70, 24}, 17).aligned(Across::RIGHT);
  ui_fonts::item_count(count);
  thai_wrap::fit(count, 17, 10, 1);
  if (game.profile->state["farm"]["food_slots"].lists(id)) tick(tile, {20, 20}, 10);  // it feeds the run already
  new_marks::rim(game, tile, "foods:" + id);
}

void choose(Game& game, int slot) {
  game.menu_route("food:choose", [&game, slot] { choose(game, slot); });
  Panel& page = named("FoodChooser", game.open_modal("FOOD", 634, 946));
  new_marks::visit(game, "items:food");
  named("FoodClear", game.button(page, "Clear", {24, 76, 160, 44}, [&game, slot] { put(game, "", slot); }, 18));
  Panel& ground = well(page, {16, 130, 914, 488}, 18, 0.08);
  Scroll& shelf = ground.add<Scroll>();
  shelf.place({8, 8, 898, 472});
  int place = 0;
  const Value foods = farm_rules::config()["foods"];
  for (const auto& [id, row] : foods.entries()) {
    const int64_t held = game.profile->state["farm"]["foods"][id].whole();
    if (held > 0) add_dish(game, shelf.content(), place++, id, held, slot);
  }
  shelf.content().size = {890, 8 + 194 * float((place + 4) / 5)};
  if (!place) game.label(ground, "No food yet. Cook some at Garden > Kitchen.", {0, 60, 914, 60}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  const Text more = place ? both("You can cook more dishes in your garden kitchen.", "ห้องครัวในสวนยังทำได้อีกหลายเมนู") : Text();
  if (place <= 5) camp_corner(game, ground, {10, 216, 894, 262}, "kitchen", more);
}

// A plate, with the dish on it or a plus.
Panel& add_plate(Node& row, float side) {
  Panel& plate = slip(row, {5, 5, side, side}, rgb(0xf4f1fb), 9);
  plate.name = "FoodPlate";
  return plate;
}

void add_free(Game& game, Button& row) {
  const float side = row.size.y - 10;
  add_plate(row, side).add<Drawing>([side](Canvas& canvas) {
    const Vec2 middle(side / 2, side / 2);
    for (const Vec2 arm : {Vec2(7, 0), Vec2(0, 7)}) canvas.line(middle - arm, middle + arm, 3, inked(rgb(0x8b7cbf)));
  });
  thai_wrap::fit(game.heading(row, "Add food", {side + 15, 0, row.size.x - side - 23, row.size.y}, 15, lit(MUTED)).aligned(Across::LEFT), 15, 11, 1);
}

void add_filled(Game& game, Button& row, const std::string& id) {
  const float side = row.size.y - 10, left = side + 13, wide = row.size.x - left - 8, half = row.size.y / 2;
  const Value& food = food_words::food(id);
  game.picture(add_plate(row, side), food["icon"].text(), {2, 2, side - 4, side - 4});
  thai_wrap::fit(game.heading(row, english(food["name"].text()), {left, 1, wide, half}, 15).aligned(Across::LEFT), 15, 10, 1);
  game.rich_label(row, exact(rating_stars::bbcode(int(food["stars"].whole()), 12)), {left, half + 2, 60, 16}, 12);
  thai_wrap::fit(game.heading(row, food_words::bonus(id), {left + 54, half - 1, wide - 54, half - 2}, 14, lit(food_words::tone(id).darker(0.3))).aligned(Across::RIGHT), 14, 10, 1);
}

void add_slot(Game& game, Node& box, int slot, Rect at) {
  const std::string id = in_slot(game, slot);
  const bool empty = id.empty();
  Button& row = named("FoodSlot_" + std::to_string(slot), game.button(box, Text(), at, [&game, slot] { choose(game, slot); }));
  row.disabled = game.profile->loadout_locked;
  row.focusable = false;
  warm_glass::color_button(row, paper::slip(WHITE.alpha(empty ? 0.4 : 0.85), 12, empty ? rgb(0xb8acd9) : WHITE, empty ? 2 : 1));
  if (row.disabled) row.tint = WHITE.alpha(0.8);
  if (empty) {
    row.titled("Food");
    add_free(game, row);
  } else {
    food_card::attach(game, row, id, game.profile->state["farm"]["foods"][id].whole());
    add_filled(game, row, id);
  }
}

void show(Game& game, const std::string& id) {
  const Value& food = food_words::food(id);
  if (food.is_none()) return;
  game.menu_route("food:detail", [&game, id] { show(game, id); });
  const bool before_run = game.phase == Phase::SELECT && !game.base_menu;
  Panel& page = named("FoodPage", game.open_modal(english(food["name"].text()), before_run ? 510 : 450, 560));
  const Color tone = food_words::tone(id), ink = lit(tone.darker(0.45));
  page.add<Drawing>([tone](Canvas& canvas) { soft_spot(canvas, {280, 146}, {130, 84}, tone.lighter(0.3).alpha(0.5)); });
  icon_visual::shadow(game.picture(page, food["icon"].text(), {208, 72, 144, 144}));
  Panel& pill = slip(page, {130, 224, 300, 46}, WHITE.alpha(0.92), 23, tone.alpha(0.9), 2);
  const std::string stars = rating_stars::bbcode(int(food["stars"].whole()), 21), bonus = food_words::bonus(id).shown();
  game.rich_label(pill, exact("[center]" + stars + "  [b][color=#" + ink.hex() + "]" + bonus + "[/color][/b]"), {0, 11, 300, 28}, 18);
  game.heading(page, fill(exact("×%d"), game.profile->state["farm"]["foods"][id].whole()), {24, 282, 512, 32}, 24).aligned(Across::CENTRE);
  Label& usage = game.label(page, food_words::usage(id), {40, 326, 480, 50}, 16).aligned(Across::CENTRE);
  Label& lore = game.label(page, food_words::lore(id), {40, 380, 480, 50}, 15, lit(rgb(0x8a7656))).aligned(Across::CENTRE);
  for (Label* words : {&usage, &lore}) {
    words->wrap = true;
    thai_wrap::balance(*words);
  }
  if (!before_run) return;
  for (int slot = 0; slot < SLOTS; slot++) {
    Button& button = game.button(page, exact(int64_t(slot) + 1), {130 + 104 * float(slot), 440, 92, 50}, [&game, id, slot] { put(game, id, slot); }, 20);
    button.disabled = game.profile->loadout_locked;
  }
}

}  // namespace

void add(Game& game, Node& page, Rect at) {
  constexpr float HEAD = 34, GAP = 5, EDGE = 8;
  const bool roomy = at.height > HEIGHT;               // as on a phone, where it has to be read from there
  const float hint = roomy ? 22 : 15;
  const int print = roomy ? 14 : 12;
  farm_rules::initialize(game.profile->state);
  int filled = 0;
  for (int slot = 0; slot < SLOTS; slot++) filled += !in_slot(game, slot).empty();
  Panel& box = named("FoodMenu", slip(page, at, GROUND, 16, RIM, 2));
  game.picture(box, menu_icons::path("Food"), {10, 6, 26, 26});
  Label& title = game.heading(box, "Food", {42, 6, 120, 26}, 17, inked(TITLE)).aligned(Across::LEFT);
  const float rule = 42 + text_width(title.text, title.font(), title.text_size) + 10;
  box.add<Drawing>([rule, end = at.width - 50](Canvas& canvas) { canvas.dashes({rule, 20}, {end, 20}, 1.5f, 4, inked(TITLE).alpha(0.3)); });
  game.label(box, fill(exact("%d/%d"), filled, SLOTS), {at.width - 64, 6, 50, 26}, 15, inked(MUTED)).aligned(Across::RIGHT);
  float y = HEAD;
  if (filled < SLOTS) {
    thai_wrap::fit(game.label(box, "Pick a dish: its buff lasts the whole run", {EDGE + 4, HEAD - 3, at.width - 2 * EDGE - 8, hint}, print, lit(MUTED)).aligned(Across::CENTRE), print, 9, 1);
    y += hint;
  }
  const float high = (at.height - y - EDGE + GAP) / SLOTS;
  for (int slot = 0; slot < SLOTS; slot++) add_slot(game, box, slot, {EDGE, y + high * float(slot), at.width - 2 * EDGE, high - GAP});
}

places::List places_here() {
  static const places::Place LIST[] = {{"food", [](Game& game, const Value& id) { show(game, id.text()); }}};
  return LIST;
}

}  // namespace food_slots
