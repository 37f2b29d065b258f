// Guilds: who is in, who may do what, what they reach together. The rules are the game's own (guild_rules); what a role has no
// right to is refused here, whatever a page shows.
#pragma once
#include "server/service.h"

namespace guilds {

void prepare(Service& service);
void describe(Service& service, const std::string& player, Value& status);
void lay_into(Service& service, const std::string& player, Value& state);  // as "online_guild", from which the bonuses come
Value skills(Service& service, const std::string& player);                 // {level, talents, active_buffs}: what those bonuses are made of
Value named(Service& service, const std::string& player);                  // {id, name} of the player's guild; none without one
void count(Service& service, const std::string& player, const Value& deeds);  // for its quests: {missions, kills, draws, hunts, raids, world}
Value open_boss_of(Service& service, const std::string& player);           // {guild, boss, level}; none while it is closed
std::string founding(const Value& form);                                   // under which a paid form is remembered

// ---- wishes ----
Value list(Service& service, const std::string& player, const Value& payload);
Value found(Service& service, const std::string& player, const Value& form);
Value enter(Service& service, const std::string& player, const Value& payload);
Value cancel(Service& service, const std::string& player, const Value& payload);
Value leave(Service& service, const std::string& player, const Value& payload);
Value set_join_mode(Service& service, const std::string& player, const Value& payload);
Value set_notice(Service& service, const std::string& player, const Value& payload);
Value claim_quest(Service& service, const std::string& player, const Value& payload);
Value promote(Service& service, const std::string& player, const Value& payload);
Value set_vice(Service& service, const std::string& player, const Value& payload);
Value kick(Service& service, const std::string& player, const Value& payload);
Value accept(Service& service, const std::string& player, const Value& payload);
Value reject(Service& service, const std::string& player, const Value& payload);
Value open_boss(Service& service, const std::string& player, const Value& payload);
Value claim_boss(Service& service, const std::string& player, const Value& payload);
Value upgrade_skill(Service& service, const std::string& player, const Value& payload);
Value select_skill(Service& service, const std::string& player, const Value& payload);

}  // namespace guilds
