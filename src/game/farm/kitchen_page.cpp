#include "game/farm/kitchen_page.h"
#include <algorithm>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/scroll.h"
#include "game/farm/cook_page.h"
#include "game/farm/garden.h"
#include "game/farm/living.h"
#include "game/farm/stove.h"
#include "game/goods/food_words.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/paper.h"
#include "game/look/rating_stars.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace kitchen_page {
namespace {

using cook_page::held;

constexpr int IN_ROW = 5;
constexpr const char *SIGN = "assets/farm/v088/foods/wayfarer_stew.png";

const Value& foods() {
  static const Value ALL = farm_rules::config()["foods"];
  return ALL;
}
std::string picture_of(const std::string& crop) { return farm_rules::config()["crops"][crop]["icon"].text(); }

Label& bold(Game& game, Node& parent, Text words, Rect at, int size, Color ink, Across across = Across::CENTRE) {
  Label& label = game.label(parent, std::move(words), at, size, inked(ink)).aligned(across);
  label.set_font(ui_fonts::bold());
  return label;
}

void add_stars(Game& game, Node& parent, const Value& food, Rect at, int pixels) {
  game.rich_label(parent, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), pixels)), at, pixels);
}

// ---- the recipes ----

void add_recipe(Game& game, Node& shelf, Vec2 at, const std::string& id, bool chosen) {
  const Value& food = foods()[id];
  const bool ready = can_cook(game, id);
  const Color rare = food_words::tone(id), halo = food["stars"].whole() < 2 ? rgb(0xf5b04a) : rare;
  Button& tile = named("Recipe_" + id, game.button(shelf, Text(), {at, Vec2(133, 182)}, [&game, id] { open(game, id); }));
  if (chosen) warm_glass::color_button(tile, paper::glowing(16));
  else if (!ready) warm_glass::color_button(tile, paper::well(16, 0.07));
  tile.add<Drawing>([halo, ready](Canvas& canvas) { soft_spot(canvas, {66, 42}, {60, 44}, halo.lighter(0.1).alpha(ready ? 0.55 : 0.14)); });
  PictureArea& meal = game.picture(tile, food["icon"].text(), {34, 8, 66, 66});
  icon_visual::shadow(meal);
  if (!ready) meal.tint = WHITE.alpha(0.5);
  thai_wrap::fit(bold(game, tile, english(food["name"].text()), {4, 74, 125, 20}, 15, ready ? Game::INK : Game::INK_MUTED), 15, 10, 1);
  add_stars(game, tile, food, {0, 93, 133, 16}, 13);
  thai_wrap::fit(bold(game, tile, food_words::bonus(id), {2, 110, 129, 18}, 13, ready ? rare.darker(0.3) : Game::INK_MUTED), 13, 9, 1);
  const float count = float(food["recipe"].size());
  float x = (133 - 28 * count - 3 * (count - 1)) / 2;
  for (const auto& [crop, need] : food["recipe"].entries()) {
    const bool enough = held(game, crop) >= need.whole();
    Panel& cell = named("Ingredient_" + crop, slip(tile, {x, 131, 28, 28}, enough ? WHITE.alpha(0.85) : rgb(0xffe9e6), 8, enough ? WHITE : warm_glass::BAD_INK.alpha(0.75), enough ? 1 : 1.5f));
    game.picture(cell, picture_of(crop), {4, 4, 20, 20}).tint = WHITE.alpha(enough ? 1 : 0.55);
    bold(game, tile, enough ? fill(exact("×%d"), need.whole()) : fill(exact("%d/%d"), held(game, crop), need.whole()), {x - 4, 158, 36, 18}, 12, enough ? Game::INK_MUTED : warm_glass::BAD_INK);
    x += 31;
  }
  if (!ready) pill(game, tile, {70, 5, 60, 20}, "Missing", rgb(0xffdedb), warm_glass::BAD_INK, 13);
}

// ---- the chosen one, on the stove ----

void add_needs(Game& game, Panel& side, const Value& food) {
  const float count = float(food["recipe"].size()), wide = (268 - 8 * (count - 1)) / count;
  float x = 16;
  for (const auto& [crop, need] : food["recipe"].entries()) {
    const bool enough = held(game, crop) >= need.whole();
    Panel& cell = named("Need_" + crop, slip(side, {x, 376, wide, 92}, enough ? rgb(0xf6efe0) : rgb(0xffe3e1), 14, WHITE, 1.5f));
    cell.pointer = Pointer::STOP;
    cell.tip = english(farm_rules::config()["crops"][crop]["name"].text());
    cell.add<Drawing>([wide, enough](Canvas& canvas) {
      canvas.disc({wide / 2, 35}, 27, warm_glass::DARK ? WHITE.alpha(0.1) : WHITE);
      if (!enough) canvas.ring({wide / 2, 35}, 27, 2, warm_glass::BAD_INK);
    });
    icon_visual::shadow(game.picture(cell, picture_of(crop), {wide / 2 - 20, 15, 40, 40}));
    const Text counts = fill(exact("%s/%d"), format::compact(double(held(game, crop))), need.whole());
    thai_wrap::fit(bold(game, cell, counts, {3, 66, wide - 6, 22}, 16, enough ? warm_glass::GOOD_INK : warm_glass::BAD_INK), 16, 9, 1);
    x += wide + 8;
  }
}

// A light that runs around "Cook" while it can be pressed.
void add_running_light(Button& button) {
  constexpr int DOTS = 40, PLACES = 1000;
  constexpr double LAP = 4, APART = 0.003;  // seconds; of a lap
  constexpr float INSET = 3;
  const Rect edge = Rect(Vec2(), button.size).grown(-INSET);
  const geometry::Line way = geometry::evenly(geometry::rounded_outline(edge, std::min(14.0f, std::min(edge.width, edge.height) / 2)), PLACES);
  named("CookReadyGlow", button.add<Living>([way](Canvas& canvas, double clock) {
    for (int i = DOTS - 1; i >= 0; i--) {
      const double strong = (1 - double(i) / DOTS) * 0.75;
      const Vec2 at = way[size_t(maths::fract(clock / LAP - APART * i) * PLACES) % way.size()];
      canvas.disc(at, 4, Color(1, 0.7, 0.16, 0.4 * strong));
      canvas.disc(at, 2, Color(1, 0.98, 0.86, 1.3 * strong));
    }
  }));
}

void add_detail(Game& game, Panel& page, const std::string& id) {
  const Value& food = foods()[id];
  Panel& side = named("RecipeDetail", sheet(page, {764, 76, 300, 568}, 20));
  side.add<Stove>(game, Vec2(8, 8), food["icon"].text());
  thai_wrap::fit(game.heading(side, english(food["name"].text()), {14, 232, 272, 34}, 25).aligned(Across::CENTRE), 25, 14, 1);
  add_stars(game, side, food, {0, 266, 300, 24}, 20);
  Panel& buff = slip(side, {16, 298, 268, 46}, rgb(0xdff3dc), 12, WHITE, 1.5f);
  game.label(buff, "Buff", {16, 0, 70, 46}, 15, inked(rgb(0x4d7a55))).aligned(Across::LEFT);
  thai_wrap::fit(bold(game, buff, food_words::bonus(id), {80, 0, 174, 46}, 21, food_words::tone(id).darker(0.25), Across::RIGHT), 21, 12, 1);
  game.label(side, "Ingredients", {18, 352, 200, 22}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  add_needs(game, side, food);
  Button& button = named("Cook_" + id, game.button(side, "Cook", {16, 484, 268, 68}, [&game, id] { cook_page::open(game, id); }, 28));
  button.disabled = cook_page::most(game, id) < 1;
  button.icon = pictures::load("assets/ui/v087/food.png");
  button.icon_width = 38;
  button.icon_gap = 12;
  if (button.disabled) return;
  warm_glass::gold_button(button);
  add_running_light(button);
}

}  // namespace

bool can_cook(const Game& game, const std::string& id) {
  const Value& food = foods()[id];
  for (const auto& [crop, need] : food["recipe"].entries()) if (held(game, crop) < need.whole()) return false;
  return !food.is_none();
}

void open(Game& game, std::string chosen) {
  farm_rules::initialize(game.profile->state);
  if (foods()[chosen].is_none()) chosen = foods().name_at(0);
  game.menu_route("garden:kitchen", [&game, chosen] { open(game, chosen); });
  Panel& page = named("Kitchen", game.open_modal("KITCHEN", 660, 1080, false));
  Garden::stand_behind(game);
  game.sign(page, SIGN);
  Panel& ground = well(page, {16, 76, 736, 568}, 18, 0.08);
  Scroll& shelf = named("Entries", ground.add<Scroll>());
  shelf.place({7, 7, 726, 554});
  const int in_row = game.is_small() ? IN_ROW - 1 : IN_ROW;
  const float larger = game.is_small() ? 1.26f : 1;      // as far as one less makes room
  Control& tiles = shelf.content().add<Control>();
  tiles.scale = Vec2(larger, larger);
  int place = 0;
  for (const auto& [id, food] : foods().entries()) {
    add_recipe(game, tiles, {4 + 143 * float(place % in_row), 4 + 194 * float(place / in_row)}, id, id == chosen);
    place++;
  }
  tiles.size = {720 / larger, 8 + 194 * float((place + in_row - 1) / in_row)};
  shelf.content().size = tiles.size * larger;
  at_frame_end(shelf, [&shelf, tile = tiles.child<Control>("Recipe_" + chosen)] { shelf.show(*tile); });  // it lies by then where it was
  add_detail(game, page, chosen);
}

places::List places_here() {
  static const places::Place LIST[] = {{"kitchen", [](Game& game, const Value& with) { open(game, with["food"].text()); }}};
  return LIST;
}

}  // namespace kitchen_page
