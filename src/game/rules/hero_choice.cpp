#include "game/rules/hero_choice.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"

namespace hero_choice {

bool select(PlayerProfile& profile, const Value& content, const std::string& hero_id) {
  if (auto reply = profile.server("select_hero", hero_id)) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !state["owned_heroes"].lists(hero_id) || !content["heroes"].has(hero_id)) return false;
  const Value previous = state;
  state.set("active_hero_id", hero_id);
  return profile.commit(previous);
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"select_hero", "hero", [](const operations::Call& c) -> Value { return select(c.profile, c.content, c.text(0)); }},
  };
  return LIST;
}

}  // namespace hero_choice
