#include "evening/curve.h"
#include "base/clocks.h"
#include "game/hub/game.h"
#include "game/rules/account_progression.h"
#include "game/rules/combat_power.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace {

constexpr const char* GOODS[] = {"coins", "tickets", "crystals", "iron", "pick_axes", "gem_fragments"};

int64_t cleared(const Value& state) {
  int64_t all = 0;
  for (const auto& [stage, floor] : state["cleared"].entries()) all += floor.whole();
  return all;
}

}  // namespace

Curve::Curve(Player& player, const std::string& file) : player_(player), table_(file), began_(clocks::unix_time()) {
  table_ << "day,hours_played,wish,came_true,power,level,cleared,heroes,gear,cash";
  for (const char* goods : GOODS) table_ << ',' << goods;
  table_ << '\n';
}

void Curve::note(const std::string& wish, bool came_true) {
  const Game& game = *player_.device.game();
  const Value& state = game.profile->state;
  table_ << (clocks::unix_time() - began_) / clocks::DAY << ',' << player_.device.played() / 3600 << ',' << wish << ',' << came_true << ','
         << combat_power::best(*game.profile, game.content, game.data) << ',' << account_progression::level(state) << ',' << cleared(state) << ','
         << state["owned_heroes"].size() << ',' << state["gear"].size() << ',' << outpost_shop::cash_total(state);
  for (const char* goods : GOODS) table_ << ',' << state[goods].whole();
  table_ << std::endl;
}
