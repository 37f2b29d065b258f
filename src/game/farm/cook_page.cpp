#include "game/farm/cook_page.h"
#include <algorithm>
#include "base/clocks.h"
#include "engine/tree/tween.h"
#include "game/farm/kitchen_page.h"
#include "game/farm/stove.h"
#include "game/goods/food_words.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/rating_stars.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_theme.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_collection.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace cook_page {
namespace {

constexpr const char* LUCKY = "starlight_rice";
constexpr double COOKING = 0.9;  // seconds

int64_t dishes(const Game& game, const std::string& food) { return game.profile->state["farm"]["foods"][food].whole(); }

// ---- how many ----

struct Cooking { double since = 0; bool on = false, done = false; };

// The fire answers the press and burns on while a server is asked. The button sinks, and fills from the left.
void heat(Node& page, Cooking& cooking, bool on) {
  if (std::exchange(cooking.on, on) == on) return;
  cooking.since = clocks::running();
  if (Stove* stove = page.find<Stove>("Stove")) stove->cook(on);
  Button& button = *page.child<Button>("ConfirmCook");
  button.shift.y = on ? 2 : 0;
  if (Node* filled = button.child("CookProgress")) filled->remove();
  if (!on || !motion::on()) return;
  Panel& full = named("CookProgress", button.add<Panel>(BoxStyle::flat(ui_theme::PRIMARY_INK.alpha(0.2), 14)));
  full.place({3, 3, 28, button.size.y - 6});
  tween(full).resize(full, {button.size.x - 6, full.size.y}, COOKING);
}

void cook(Game& game, const std::string& id, int64_t portions, Node* page, Cooking& cooking) {
  if (cooking.done || portions < 1) return;
  const int64_t before = dishes(game, id);
  if (page) heat(*page, cooking, true);
  if (!farm_rules::action(*game.profile, "cook", id, 0, int(portions), &game.rng)) {
    const bool asked = game.profile->online && game.profile->online->busy();
    if (page && !asked) heat(*page, cooking, false);
    return;
  }
  cooking.done = true;
  const int64_t received = dishes(game, id) - before;  // a portion may have become two
  const double left = page && motion::on() ? cooking.since + COOKING - clocks::running() : 0;
  if (left > 0) after(*page, left, [&game, id, received] { receipt(game, id, received); });
  else receipt(game, id, received);
}

struct Need { int64_t each; std::string crop; Label* words; };

std::vector<Need> add_needs(Game& game, Panel& page, const Value& food) {
  constexpr float GAP = 6, EDGE = 8, HIGHEST = 58;
  Panel& list = named("CookIngredients", well(page, {332, 158, 242, 216}, 18, 0.06));
  const float count = float(food["recipe"].size()), high = std::min(HIGHEST, (list.size.y - 2 * EDGE - GAP * (count - 1)) / count), icon = high - 16;
  std::vector<Need> needs;
  float y = EDGE;
  for (const auto& [crop, need] : food["recipe"].entries()) {
    Panel& row = slip(list, {10, y, 222, high}, WHITE, 14, WHITE, 1);
    const Value about = farm_rules::config()["crops"][crop];
    icon_visual::shadow(game.picture(row, about["icon"].text(), {10, 8, icon, icon}));
    thai_wrap::fit(game.heading(row, english(about["name"].text()), {60, high / 2 - 23, 154, 23}, 16).aligned(Across::LEFT), 16, 11, 1);
    needs.push_back({need.whole(), crop, &game.heading(row, Text(), {60, high / 2, 154, 21}, 15).aligned(Across::LEFT)});
    y += high + GAP;
  }
  return needs;
}

}  // namespace

void receipt(Game& game, const std::string& id, int64_t count) {
  const Value& food = food_words::food(id);
  const Color tone = food_words::tone(id);
  Panel& page = named("CookReceipt", game.open_modal("Received food", 566, 660, false));
  game.result_exit = [&game, id] { kitchen_page::open(game, id); };  // to ask for as many again makes no sense
  Panel& stage = slip(page, {24, 74, 612, 296}, tone.lighter(0.62), 20, WHITE, 2);
  stage.clips = true;
  stage.clip_radius = 20;
  sunlight(stage, {0, 0, 612, 296}, {306, 148}, WHITE.alpha(0.8), {.reach = 380}, Blend::NORMAL);
  BoxStyle paper = BoxStyle::flat(warm_glass::CREAM, 22);
  paper.border = tone.lighter(0.25);
  paper.border_width = 4;
  paper.sheen = 0.4f;
  paper.shadow = warm_glass::AMBER.alpha(0.85);
  paper.shadow_size = 30;
  Panel& card = named("FoodRewardArt", stage.add<Panel>(paper));
  card.place({206, 38, 200, 220});
  card.pivot = card.size / 2;
  icon_visual::shadow(game.picture(card, food["icon"].text(), {20, 16, 160, 160}));
  game.rich_label(card, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), 20)), {0, 180, 200, 26}, 18);
  if (motion::on()) {
    card.scale = {0.85, 0.85};
    tween(card).scale(card, {1, 1}, 0.3, Ease::BACK_OUT);
  }
  thai_wrap::fit(game.heading(page, english(food["name"].text()), {24, 382, 612, 42}, 28, inked(tone)).aligned(Across::CENTRE), 28, 16, 1);
  named("CookReceivedAmount", game.heading(page, fill(exact("×%s"), format::grouped(count)), {24, 426, 612, 40}, 30)).aligned(Across::CENTRE);
  Button& close = named("CookReceiptClose", as(Means::CLOSE, game.button(page, "Close", {180, 482, 300, 60}, [&game, id] { kitchen_page::open(game, id); }, 23)));
  warm_glass::gold_button(close);
  if (game.sfx) game.sfx->play("reveal_rare");
}

int64_t held(const Game& game, const std::string& crop) { return game.profile->state["farm"]["produce"][crop].whole(); }

int64_t most(const Game& game, const std::string& id) {
  const Value &farm = game.profile->state["farm"], &food = food_words::food(id);
  if (game.profile->loadout_locked || food.is_none()) return 0;
  int64_t room = farm_rules::LIMIT - farm["foods"][id].whole();
  if (farm_collection::has(farm, LUCKY)) room /= 2;  // a portion may become two
  int64_t portions = std::min(farm_rules::MOST_AT_ONCE, room);
  for (const auto& [crop, need] : food["recipe"].entries()) portions = std::min(portions, held(game, crop) / std::max<int64_t>(1, need.whole()));
  return std::max<int64_t>(0, portions);
}

void open(Game& game, const std::string& id) {
  const Value& food = food_words::food(id);
  game.menu_route("garden:cook:" + id, [&game, id] { open(game, id); });
  Panel& page = named("CookPage", game.open_modal("Cook quantity", 478, 590, false));
  Panel& frame = sheet(page, {16, 74, 300, 300}, 20);
  frame.add<Stove>(game, Vec2(8, 8), food["icon"].text());
  thai_wrap::fit(game.heading(frame, english(food["name"].text()), {8, 228, 284, 36}, 25).aligned(Across::CENTRE), 25, 14, 1);
  game.rich_label(frame, exact("[center]" + rating_stars::bbcode(int(food["stars"].whole()), 20)), {0, 264, 300, 24}, 16);

  QuantityInput& how = named("CookQuantity", page.add<QuantityInput>(game, Rect{332, 86, 176, 52}, [&game, id] { return most(game, id); }));
  how.leaps = true;
  game.button(page, both("Max", "สูงสุด"), {514, 86, 60, 52}, [how = Handle(how)] { if (how) how->set(how->limit()); }, 17).focusable = false;
  const std::vector<Need> needs = add_needs(game, page, food);
  named("CookCancel", as(Means::CANCEL, game.button(page, "Cancel", {16, 392, 190, 66}, [&game, id] { kitchen_page::open(game, id); }, 21)));
  Button& go = named("ConfirmCook", game.button(page, "Cook", {218, 392, 356, 66}, [&game, id, page = Handle<Node>(page), count = how.asked_for(), cooking = std::make_shared<Cooking>()] {
    cook(game, id, count(), page.get(), *cooking);
  }, 28));
  warm_glass::gold_button(go);
  how.next = Handle(go);
  go.icon = pictures::load("assets/ui/v087/food.png");
  go.icon_width = 38;
  go.icon_gap = 12;
  how.changed.connect([&game, &how, &go, needs] {
    go.disabled = how.count() < 1;
    for (const Need& need : needs) {
      const int64_t wanted = need.each * how.wanted(), have = held(game, need.crop);
      need.words->text = fill(exact("×%s / %s"), format::grouped(wanted), format::compact(double(have)));
      need.words->ink = inked(have >= wanted ? warm_glass::GOOD_INK : warm_glass::BAD_INK);
    }
  });
  how.set(1);
}

}  // namespace cook_page
