// How guilds work: levels, limits, who may join and who may do what. Guild pages and the social service go by the same
// rules.
//
// The guild's record comes from the service ("guild" of its status reply), and any of its fields may be missing. Texts
// are in the player's language.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "base/value.h"

namespace guild_rules {

constexpr int MAX_LEVEL = 10, XP_PER_LEVEL = 500, MAX_MEMBERS = 50, VICE_MAX = 2;
constexpr int GUILD_TRIES = 2, GUILD_SECONDS = 60;  // fights against the guild's boss: each day, and their length
constexpr size_t NOTICE_MAX = 200, LONGEST_NAME = 24;
constexpr int64_t CREATION_COST = 500;              // Cash
inline constexpr std::array<const char*, 16> ICONS = {"wolf", "falcon", "bear", "fox", "owl", "stag", "lion", "dragon",
                                                      "phoenix", "turtle", "rose", "clover", "tree", "swords", "moon", "sun"};
bool is_icon(const std::string& id);                // the signs that a guild can choose from

// ---- level and members ----
struct Level { int level; int64_t rest, need; };    // experience within the level, and what it takes to the next one
Level level_of(int64_t xp);
int guild_level(const Value& entry);                // of a list entry
int limit_of(const Value& entry);
bool is_full(const Value& entry);

// ---- joining ----
std::string join_state(const Value& entry);         // "requested", "closed", "full", "approval" or "open"
std::string join_caption(const std::string& state);

// ---- roles: "leader", "vice" and "member" ----
std::string role_of(const Value& guild, const Value& member);
std::string my_role(const Value& guild, const Value& status);
std::string role_caption(const std::string& role);

enum class Right { REQUESTS, NOTICE, JOIN_MODE, ROLES, QUESTS, BOSS, SKILLS };
bool may(const std::string& role, Right right);
bool may_remove(const std::string& role, const std::string& other);  // a member of the other role, never oneself
int vice_max(const Value& guild);
int vices(const Value& guild);
// The leader, by the record itself: for what only he may do.
bool leads(const Value& guild, const std::string& player_id);

// ---- rejoining: who left a guild waits before he may join one ----
void set_cooldown(double until);                    // Unix seconds, from the status reply
int64_t cooldown_left();                            // seconds
std::string cooldown_clock();                       // "06:00": hours and minutes
std::string cooldown_text();
std::string cooldown_error(const Value& reply);     // the words for a refusal that means this; empty for any other

// ---- the week's boss ----
int days_to_reset(const Value& status);             // 1 to 7
double boss_damage(const Value& guild, const std::string& name);
double my_damage(const Value& guild, const std::string& name);
bool boss_claimable(const Value& guild);            // a reward waits, of this week or the last

// ---- the notice: what is kept of it, and counts against NOTICE_MAX ----
std::string kept_notice(const std::string& notice);  // without empty lines
size_t notice_length(const std::string& notice);

// ---- words and look-ups ----
const Value& member_named(const Value& guild, const std::string& name);
std::string my_name(const Value& status, const std::string& otherwise);
std::string quest_name(const Value& quest);
std::string short_amount(int64_t amount);           // "1.5M", "20K", "999"

}  // namespace guild_rules
