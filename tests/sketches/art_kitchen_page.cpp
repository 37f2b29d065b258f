// The kitchen: all recipes at the left, the chosen one on the stove at the right.
#include "base/package.h"
#include "engine/controls/field.h"
#include "game/look/rarity_ui.h"
#include "game/look/rating_stars.h"
#include "game/look/seen_rows.h"
#include "game/rules/tiers.h"
#include "sketches/art_greenhouse.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Color SHORT = rgb(0xc83f45);  // what is missing
constexpr const char* CHOSEN = "wayfarer_stew";

int held(std::string_view crop) {
  static const std::map<std::string_view, int> STOCK = {{"carrot", 24}, {"lettuce", 18}, {"tomato", 15}, {"potato", 9}, {"wheat", 12}, {"corn", 6}, {"bean", 8}, {"mushroom", 5}};
  auto found = STOCK.find(crop);
  return found == STOCK.end() ? 0 : found->second;
}
bool can_cook(const Value& food) {
  for (auto [crop, need] : food["recipe"].entries()) if (held(std::string(crop)) < need.whole()) return false;
  return true;
}
Color tone(const Value& food) { return rarity_ui::color(tiers::ALL[size_t(std::clamp<int64_t>(food["stars"].whole(), 1, 6) - 1)]); }
Text bonus(const Value& food) {
  std::string stat = food["stat"].text();
  std::string words = stat == "max_hp" ? "HP" : stat == "skill_damage" ? "Skill Damage" : stat == "boss_damage" ? "Boss Damage" : text::upper(stat);
  return exact(format::fill("%s +%d%%", words, int(food["value"].real() * 100 + 0.5)));
}

void recipe(Game& game, Node& row, int place, const std::string& id, const Value& food) {
  bool chosen = id == CHOSEN, ready = can_cook(food);
  Color rare = tone(food), halo = food["stars"].whole() < 2 ? rgb(0xf5b04a) : rare;
  Button& tile = game.button(row, Text(), {4 + 143 * place, 4, 133, 182}, {});
  if (chosen) warm_glass::color_button(tile, paper::glowing(16));
  else if (!ready) warm_glass::color_button(tile, paper::well(16, 0.07));
  tile.add<Drawing>([halo, ready](Canvas& canvas) { soft_spot(canvas, {66, 42}, {60, 44}, halo.lighter(0.1).alpha(ready ? 0.55 : 0.14)); });
  PictureArea& meal = game.picture(tile, food["icon"].text(), {34, 8, 66, 66});
  icon_visual::shadow(meal);
  if (!ready) meal.tint = WHITE.alpha(0.5);
  Label& name = bold(game, tile, english(food["name"].text()), {4, 74, 125, 20}, 15, ready ? Game::INK : Game::INK_MUTED, Across::CENTRE);
  while (name.text_size > 10 && text_width(name.text, name.font(), name.text_size) > 121) name.text_size = name.text_size - 1;
  game.rich_label(tile, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), 13)), {0, 93, 133, 16}, 12);
  bold(game, tile, bonus(food), {2, 110, 129, 18}, 13, ready ? rare.darker(0.3) : Game::INK_MUTED, Across::CENTRE);
  float count = float(food["recipe"].size()), x = (133 - 28 * count - 3 * (count - 1)) / 2;
  for (auto [crop, need] : food["recipe"].entries()) {
    bool enough = held(std::string(crop)) >= need.whole();
    Panel& cell = slip(tile, {x, 131, 28, 28}, enough ? WHITE.alpha(0.85) : rgb(0xffe9e6), 8, enough ? WHITE : SHORT.alpha(0.75), enough ? 1 : 1.5f);
    PictureArea& part = game.picture(cell, CROPS + std::string(crop) + ".png", {4, 4, 20, 20});
    if (!enough) part.tint = WHITE.alpha(0.55);
    Text words = enough ? fill(exact("×%d"), need.whole()) : fill(exact("%d/%d"), held(std::string(crop)), need.whole());
    bold(game, tile, words, {x - 4, 158, 36, 18}, 13, enough ? Game::INK_MUTED : SHORT, Across::CENTRE);
    x += 31;
  }
  if (!ready) pill(game, tile, {70, 5, 60, 20}, "Missing", rgb(0xffdedb), SHORT, 13);
}

// A corner of the greenhouse with a stove in it. While a meal cooks the fire is high and steam rises; at rest only embers glow.
void stove(Game& game, Panel& page, const Value& food, Vec2 at = {8, 8}) {
  Control& scene = page.add<Control>();
  scene.place({at, {284, 216}});
  scene.clips = true, scene.clip_radius = 14;
  game.picture(scene, "assets/farm/v088/kitchen_wall.png", {0, 0, 284, 216});
  PictureArea& cook = game.picture(scene, "assets/heroes/rose/portrait.png", {-22, -6, 182, 182});
  icon_visual::shadow(cook);
  game.picture(scene, "assets/farm/v088/kitchen_oven.png", {0, 0, 284, 216});
  for (float x = 112; const char* fire : {"fire_0", "fire_2", "fire_1"}) game.picture(scene, "assets/vfx/heroes736/" + std::string(fire) + ".png", {x, 158, 54, 62}), x += 39;
  scene.add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {178, 168}, {120, 70}, rgb(0xff9a3a, 0.34)); }).blend = Blend::ADD;
  scene.add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {178, 144}, {60, 6}, rgb(0x1d0f20, 0.8)); });
  game.picture(scene, food["icon"].text(), {118, 31, 120, 120});
  scene.add<Drawing>([](Canvas& canvas) {  // steam
    for (int s = 0; s < 4; s++) {
      Vec2 line[18];
      Color colors[18];
      for (int i = 0; i < 18; i++) {
        float t = i / 17.0f;
        line[i] = {150 + 20 * s + 9 * std::sin(5.4f * t + 1.9f * s) * (0.4f + t), 56 - (50 + 9 * (s % 2)) * t};
        colors[i] = WHITE.alpha(0.62 * std::sin(3.14159 * std::pow(t, 0.7)));
      }
      canvas.lines(line, 5, colors);
      for (Color& color : colors) color.a *= 0.4f;
      canvas.lines(line, 13, colors);
    }
    for (int k = 0; k < 9; k++) canvas.disc({112 + (47 * k) % 132, 150 - (61 * k) % 110}, 1.2f + 0.3f * (k % 3), rgb(0xffc04a, 0.75));
  });
}

// The light that runs around "Cook" while it can be pressed.
void running_light(Button& button, double lap) {
  button.add<Drawing>([&button, lap](Canvas& canvas) {
    const float inset = 3, w = button.size.x - 2 * inset, h = button.size.y - 2 * inset, r = std::min(14.0f, std::min(w, h) / 2), quarter = 1.5708f * r;
    const float length = 2 * (w + h - 4 * r) + 4 * quarter;
    auto point = [=](double turn) -> Vec2 {
      float way = float(turn - std::floor(turn)) * length;
      const float sides[] = {w - 2 * r, h - 2 * r, w - 2 * r, h - 2 * r};
      const Vec2 corners[] = {{w - r, r}, {w - r, h - r}, {r, h - r}, {r, r}}, starts[] = {{r, 0}, {w, r}, {w - r, h}, {0, h - r}}, ways[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
      for (int i = 0; i < 4; i++) {
        if (way < sides[i]) return starts[i] + ways[i] * way + Vec2(inset, inset);
        way -= sides[i];
        if (way < quarter) return corners[i] + Vec2::at_angle(-1.5708 + 1.5708 * i + way / r, r) + Vec2(inset, inset);
        way -= quarter;
      }
      return {inset + r, inset};
    };
    for (int i = 39; i >= 0; i--) {
      double strong = (1 - i / 40.0) * 0.75;
      canvas.disc(point(lap - 0.003 * i), 4, Color(1, 0.7f, 0.16f, 0.4f * strong));
      canvas.disc(point(lap - 0.003 * i), 2, Color(1, 0.98f, 0.86f, 1.3f * strong));
    }
  });
}

void detail(Game& game, Panel& body, const Value& food) {
  Panel& detail = named("RecipeDetail", sheet(body, {764, 76, 300, 568}, 20));
  stove(game, detail, food);
  Color rare = tone(food);
  game.heading(detail, english(food["name"].text()), {14, 232, 272, 34}, 25).aligned(Across::CENTRE);
  game.rich_label(detail, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), 20)), {0, 266, 300, 24}, 16);
  Panel& buff = slip(detail, {16, 298, 268, 46}, rgb(0xdff3dc), 12, WHITE, 1.5f);
  game.label(buff, "Buff", {16, 0, 80, 46}, 15, inked(rgb(0x4d7a55))).aligned(Across::LEFT);
  bold(game, buff, bonus(food), {80, 0, 174, 46}, 21, rare.darker(0.25), Across::RIGHT);
  game.label(detail, "Ingredients", {18, 352, 200, 22}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  float count = float(food["recipe"].size()), wide = (268 - 8 * (count - 1)) / count, x = 16;
  for (auto [crop, need] : food["recipe"].entries()) {
    bool enough = held(std::string(crop)) >= need.whole();
    Panel& cell = slip(detail, {x, 376, wide, 92}, enough ? rgb(0xf6efe0) : rgb(0xffe3e1), 14, WHITE, 1.5f);
    cell.add<Drawing>([wide, enough](Canvas& canvas) {
      canvas.disc({wide / 2, 35}, 27, warm_glass::DARK ? WHITE.alpha(0.1) : WHITE);
      if (!enough) canvas.ring({wide / 2, 35}, 27, 2, SHORT);
    });
    icon_visual::shadow(game.picture(cell, CROPS + std::string(crop) + ".png", {wide / 2 - 20, 15, 40, 40}));
    bold(game, cell, fill(exact("%d/%d"), held(std::string(crop)), need.whole()), {0, 66, wide, 22}, 16, enough ? rgb(0x23863e) : SHORT, Across::CENTRE);
    x += wide + 8;
  }
  Button& cook = game.button(detail, "Cook", {16, 484, 268, 68}, {}, 28);
  warm_glass::gold_button(cook);
  cook.icon = pictures::load("assets/ui/v087/food.png"), cook.icon_width = 38, cook.icon_gap = 12, cook.icon_shadow = icon_visual::SHADOW;
  running_light(cook, 0.30);
}

void kitchen(Game& game) {
  Panel& body = game.open_modal("KITCHEN", 660, 1080, false);
  game.modal->find<ScreenCopy>("MenuBackdropCopy")->blur = 3;
  sign(game, body, FOODS + "wayfarer_stew.png");
  Panel& ground = well(body, {16, 76, 736, 568}, 18, 0.08);
  const Value foods = package::document("data/farm.json")["foods"];
  constexpr int IN_ROW = 5;
  SeenRows& recipes = ground.add<SeenRows>();
  recipes.place({7, 7, 726, 554});
  recipes.show((int(foods.size()) + IN_ROW - 1) / IN_ROW, [](int) { return 194.0f; }, [&game, foods](Control& row, int which) {
    for (int i = 0; i < IN_ROW && which * IN_ROW + i < int(foods.size()); i++) {
      const std::string id = foods.name_at(size_t(which * IN_ROW + i));
      recipe(game, row, i, id, foods[id]);
    }
  });
  detail(game, body, foods[CHOSEN]);
}

// How many? The stove stays in sight, so one knows what the number is for.
void cook_dialog(Game& game) {
  const Value food = package::document("data/farm.json")["foods"][CHOSEN];
  constexpr int PORTIONS = 2;
  Panel& body = game.open_modal("Cook quantity", 478, 590, false);
  game.modal->find<ScreenCopy>("MenuBackdropCopy")->blur = 3;
  Panel& frame = sheet(body, {16, 74, 300, 300}, 20);
  stove(game, frame, food);
  game.heading(frame, english(food["name"].text()), {8, 228, 284, 36}, 25).aligned(Across::CENTRE);
  game.rich_label(frame, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), 20)), {0, 264, 300, 24}, 16);
  for (auto [caption, x] : {std::pair(exact("−"), 332.f), std::pair(exact("+"), 518.f)}) {
    Button& step = game.button(body, Text(), {x, 82, 56, 60}, {});
    warm_glass::apply_button(step, 16);
    step.add<Drawing>([plus = x > 400](Canvas& canvas) {
      canvas.line({19, 30}, {37, 30}, 5, rgb(0xc9821a));
      if (plus) canvas.line({28, 21}, {28, 39}, 5, rgb(0xc9821a));
    });
  }
  TextField& field = named("CookQuantity", body.add<TextField>());
  field.place({396, 82, 114, 60});
  field.text_size = 34, field.align = Across::CENTRE, field.numbers = true;
  warm_glass::bright_field(field, 16);
  field.set_text(std::to_string(PORTIONS));
  Panel& list = named("CookIngredients", well(body, {332, 158, 242, 216}, 18, 0.06));
  float y = 12;
  for (auto [crop, need] : food["recipe"].entries()) {
    std::string id(crop);
    Panel& row = slip(list, {10, y, 222, 58}, WHITE, 14, WHITE, 1);
    icon_visual::shadow(game.picture(row, CROPS + id + ".png", {10, 9, 40, 40}));
    int wanted = int(need.whole()) * PORTIONS;
    Text name = english(package::document("data/farm.json")["crops"][id]["name"].text());
    bold(game, row, name, {60, 6, 150, 24}, 17);
    bold(game, row, fill(exact("×%d / %d"), wanted, held(id)), {60, 29, 150, 22}, 16, held(id) >= wanted ? rgb(0x23863e) : SHORT);
    y += 65;
  }
  game.button(body, "Cancel", {16, 392, 190, 66}, {}, 21);
  Button& cook = named("ConfirmCook", game.button(body, "Cook", {218, 392, 356, 66}, {}, 28));
  warm_glass::gold_button(cook);
  cook.icon = pictures::load("assets/ui/v087/food.png"), cook.icon_width = 38, cook.icon_gap = 12, cook.icon_shadow = icon_visual::SHADOW;
}

}  // namespace

SNAP_SKETCH("art_cook") { cook_dialog(greenhouse(page)); }
SNAP_SKETCH("art_kitchen") { kitchen(greenhouse(page)); }
SNAP_SKETCH("art_kitchen_dark") { kitchen(greenhouse(page, "honey_dark", NIGHT)); }
