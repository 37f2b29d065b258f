#include "game/gacha/draw_frame.h"
#include <span>
#include "engine/canvas/canvas.h"
#include "game/goods/amounts.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace draw_frame {
namespace {

struct Way { const char *caption, *place; };
constexpr Way WAYS[] = {{"Card Draw", "gacha"}, {"GEM", "gems"}, {"Combine", "combine"}};

struct Amount { const char* id; int64_t amount; float width; };

void add_purse(Game& game, Node& body, Tab open) {
  const Value& state = game.profile->state;
  const Amount cards[] = {{"diamonds", outpost_shop::cash_total(state), 138}, {"coins", state["coins"].whole(), 166}, {"tickets", state["tickets"].whole(), 126}};
  const Amount gems[] = {{"gem_fragments", state["gem_fragments"].whole(), 146}, {"pick_axes", state["pick_axes"].whole(), 146}};
  const std::span<const Amount> purse = open == Tab::GEMS ? std::span<const Amount>(gems) : cards;
  float right = 870;
  for (size_t i = purse.size(); i-- > 0;) {
    right -= purse[i].width;
    auto& chip = named("ShopCurrency_" + std::string(purse[i].id), amount_chip(game, body, {right, 18, purse[i].width, 42}, purse[i].id, purse[i].amount));
    if (chip.name == "ShopCurrency_diamonds") chip.tip = exact(outpost_shop::cash_tooltip(state));
    right -= 10;
  }
}

void add_tabs(Game& game, Node& body, Tab open) {
  std::vector<PageTab> tabs;
  for (const Way& way : WAYS) tabs.push_back({english(way.caption)});
  tabs[size_t(Tab::COMBINE)].waits = [&game] { return places::waits(game, "combine"); };
  side_tabs(game, body, {27, 86, 158, 0}, tabs, int(open), [&game](int which) { places::open(game, WAYS[which].place); });
}

}  // namespace

Panel& open(Game& game, Text title, Tab tab) {
  Panel& body = game.open_modal(std::move(title), 620, 1040);
  add_purse(game, body, tab);
  game.panel(body, {18, HALL.y, 176, HALL.height}, Game::GLASS_CLEAR);
  add_tabs(game, body, tab);
  host(game, body, {14, 316, 184, 282}, tab == Tab::GEMS ? "marry" : "saki");
  return body;
}

Button& roll_button(Game& game, Node& parent, Rect at, int count, const std::string& pays, bool enough, Action roll, int size) {
  Button& button = game.button(parent, fill(exact("x%d"), count), at, std::move(roll), size);
  button.icon = pictures::load(item_names::icon(pays));
  button.icon_width = float(size) * 1.5f;
  button.icon_gap = float(size) * 0.38f;
  button.icon_shadow = icon_visual::SHADOW;
  button.disabled = !enough;
  return button;
}

void call(Node& parent, Button& roll) {
  warm_glass::gold_button(roll);
  if (roll.disabled) return;
  motion::call(roll);
  const Rect at = roll.rect();
  Drawing& halo = parent.add<Drawing>([at](Canvas& canvas) {
    BoxStyle light = BoxStyle::flat(CLEAR, 20);
    light.filled = false;
    light.shadow = warm_glass::AMBER.alpha(0.9);
    light.shadow_size = 30;
    canvas.box(light, at);
  });
  halo.put_at(roll.Node::place());
  parent.add<Drawing>([at](Canvas& canvas) {
    for (auto [place, size] : {std::pair(Vec2(16, 12), 12), std::pair(Vec2(at.width - 16, 8), 15), std::pair(Vec2(at.width - 32, at.height - 8), 9), std::pair(Vec2(44, at.height - 2), 7)}) star(canvas, at.place() + place, size);
  });
}

}  // namespace draw_frame
