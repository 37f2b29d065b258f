#include "evening/a_year_later.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/rules/account_progression.h"
#include "game/rules/player_profile.h"
#include "stage/at_random.h"

namespace {

void enrich(Value& state, const Value& content, uint64_t seed) {
  Random dice(seed);
  auto rich = make<PlayerProfile>();
  rich->state = state;
  AtRandom(dice, content).gifts(*rich);
  fixture::give_gear(rich->state, 40, "rare");
  for (const char* goods : {"coins", "tickets", "crystals", "iron", "diamonds", "pick_axes", "gem_fragments"}) rich->state.set(goods, 1'000'000);
  for (const auto& [item, count] : Value(rich->state["item_inventory"]).entries()) rich->state.set("item_inventory", item, std::min<int64_t>(count.whole(), 500));
  for (const auto& [hero, record] : content["heroes"].entries()) {
    rich->state.set("cards", hero, dict_of("common", 9, "uncommon", 9, "rare", 9));
    if (!rich->state["owned_heroes"].lists(hero)) rich->state.push("owned_heroes", hero);
  }
  while (account_progression::level(rich->state) < 10) account_progression::reward_win(rich->state);
  for (const char* stage : {"stage_01", "stage_02"}) rich->state.set("cleared", stage, 5);
  rich->state.set("boss_wins", Value::dict());
  rich->state.set("market_license", true);
  ASSERT_TRUE(PlayerProfile::valid(rich->state));
  state = rich->state;
}

}  // namespace

void a_year_later(Player& player) {
  const Game& game = *player.device.game();
  if (player.device.server) {
    player.device.server->service.change(game.online_client->player_id, [&](Value& state) { enrich(state, game.content, player.who.seed); });
  } else {
    const Value before = game.profile->state;
    enrich(game.profile->state, game.content, player.who.seed);
    ASSERT_TRUE(game.profile->commit(before));
  }
  player.leave();
  ASSERT_TRUE(player.sit_down());
}
