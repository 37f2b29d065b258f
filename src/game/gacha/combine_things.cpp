#include "game/gacha/combine_things.h"
#include <algorithm>
#include "game/goods/gear_tile.h"
#include "game/goods/hero_card.h"
#include "game/goods/monster_card.h"
#include "game/goods/names.h"
#include "game/look/rarity_ui.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace combine_things {

const Mode& mode(const std::string& id) {
  auto found = std::find_if(MODES.begin(), MODES.end(), [&id](const Mode& one) { return one.id == id; });
  return found == MODES.end() ? MODES[0] : *found;
}

std::string next_tier(const std::string& tier) {
  const int place = std::min(tiers::place(tier) + 1, int(tiers::ALL.size()) - 1);
  return std::string(tiers::ALL[size_t(place)]);
}

Text name(const Game& game, const std::string& mode, const std::string& id) {
  if (mode == "monsters") return monster_card::name(id);
  if (mode == "cards") return names::hero(game, id);
  return english(gear::look_name(game.profile->state["gear"][id]));
}

void add_picture(Game& game, Node& parent, const std::string& mode, const std::string& tier, const std::string& id, Rect at) {
  if (mode == "monsters") {
    monster_card::add(game, parent, id, tier, at);
  } else if (mode == "cards") {
    hero_card::add(game, parent, id, tier, at);
  } else {
    const float side = std::min(at.width, at.height);
    Panel& ground = parent.add<Panel>(rarity_ui::tile(tier, side * 0.14f));
    ground.place({at.middle() - Vec2(side, side) / 2, Vec2(side, side)});
    gear_picture(game, ground, game.profile->state["gear"][id], {side * 0.1f, side * 0.1f, side * 0.8f, side * 0.8f});
  }
}

}  // namespace combine_things
