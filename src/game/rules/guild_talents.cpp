#include "game/rules/guild_talents.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/player_profile.h"

namespace guild_talents {

Value definitions() { return package::document("data/guild_talents.json"); }

Modifiers modifiers(const Value& guild) {
  Modifiers found;
  const Value skills = definitions();
  for (const auto& skill : skills.items()) {
    const std::string id = skill["id"].id();
    const auto rank = maths::clamp<int64_t>(guild["talents"][id].whole(), 0, MAX_RANK);
    if (rank < 1 || guild["active_buffs"][std::to_string(skill["row"].whole())].id() != id) continue;
    append(found, modifiers_of(list_of(skill), double(rank)));
  }
  return found;
}

std::string title(const std::string& id) {
  const Value skills = definitions();
  for (const auto& skill : skills.items()) if (skill["id"].id() == id) return locale::translate(skill["name"].text());
  return id;
}

void apply(PlayerProfile& profile, const Value& guild) {
  profile.guild_level = int(guild["level"].whole());
  profile.guild_bonuses = modifiers(guild);
}

}  // namespace guild_talents
