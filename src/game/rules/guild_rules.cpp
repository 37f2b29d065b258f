#include "game/rules/guild_rules.h"
#include <algorithm>
#include <cmath>
#include "base/clocks.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/text.h"
#include "game/rules/game_clock.h"

namespace guild_rules {
namespace {

// A text in both languages, by its id.
struct Words { const char* id; const char* english; const char* thai; };
std::string shown(const char* english, const char* thai) { return locale::thai() ? thai : english; }

constexpr Words JOINING[] = {
  {"requested", "Requested",       "ส่งคำขอแล้ว"},
  {"closed",    "Closed",          "ปิดรับ"},
  {"full",      "Full",            "เต็มแล้ว"},
  {"approval",  "Request to join", "ขอเข้าร่วม"},
  {"open",      "Join now",        "เข้าร่วมทันที"},
};
constexpr Words ROLES[] = {
  {"leader", "Leader",      "หัวหน้า"},
  {"vice",   "Vice-leader", "รองหัวหน้า"},
  {"member", "Member",      "สมาชิก"},
};
constexpr Words QUESTS[] = {
  {"missions",       "Complete Missions",          "ทำภารกิจให้ครบ"},
  {"kills",          "Defeat Zombies",             "กำจัดซอมบี้"},
  {"raids",          "Challenge Raid Bosses",      "ท้าทายบอส Raid"},
  {"daily_missions", "Win Missions",               "ชนะภารกิจ"},
  {"daily_kills",    "Defeat Zombies",             "กำจัดซอมบี้"},
  {"daily_world",    "Join the World Boss",        "เข้าร่วมบอสโลก"},
  {"draws",          "Draw Cards",                 "เปิดกาชา"},
  {"hunts",          "Defeat Bosses (Boss mode)",  "กำจัดบอส (โหมดบอส)"},
};

template <size_t N> const Words* words_of(const Words (&list)[N], const std::string& id) {
  const auto it = std::find_if(std::begin(list), std::end(list), [&](const Words& words) { return id == words.id; });
  return it == std::end(list) ? nullptr : it;
}
bool is_role(const std::string& role) { return words_of(ROLES, role) != nullptr; }

struct Cooldown { double until = 0; };
ModuleState<Cooldown> cooldown;

bool waits(const Value& milestone) { return milestone["reached"].flag() && !milestone["claimed"].flag(); }
bool any_waits(const Value& milestones) {
  return std::any_of(milestones.items().begin(), milestones.items().end(), waits);
}

}  // namespace

bool is_icon(const std::string& id) { return std::find(ICONS.begin(), ICONS.end(), id) != ICONS.end(); }

// ---- level and members ----

Level level_of(int64_t xp) {
  Level found{1, std::max<int64_t>(0, xp), XP_PER_LEVEL};
  while (found.level < MAX_LEVEL && found.rest >= found.need) {
    found.rest -= found.need;
    found.level++;
    found.need = XP_PER_LEVEL * found.level;
  }
  return found;
}

int guild_level(const Value& entry) { return entry.has("level") ? int(entry["level"].whole()) : level_of(entry["xp"].whole()).level; }
int limit_of(const Value& entry) {
  const auto& limit = entry[entry.has("limit") ? "limit" : "member_limit"];
  return int(maths::clamp<int64_t>(limit.whole(MAX_MEMBERS), 1, INT32_MAX));
}
bool is_full(const Value& entry) { return entry["full"].flag(entry["count"].whole() >= limit_of(entry)); }

// ---- joining ----

std::string join_state(const Value& entry) {
  if (entry["requested"].flag()) return "requested";
  if (entry["join_mode"].text() == "closed") return "closed";
  if (is_full(entry)) return "full";
  return entry["join_mode"].text() == "approval" ? "approval" : "open";
}

std::string join_caption(const std::string& state) {
  const Words* words = words_of(JOINING, state);
  return words ? shown(words->english, words->thai) : "";
}

// ---- roles ----

std::string role_of(const Value& guild, const Value& member) {
  if (is_role(member["role"].text())) return member["role"].text();
  return leads(guild, member["id"].id()) ? "leader" : "member";
}
std::string my_role(const Value& guild, const Value& status) {
  if (is_role(guild["my_role"].text())) return guild["my_role"].text();
  return leads(guild, status["player_id"].id()) ? "leader" : "member";
}
std::string role_caption(const std::string& role) {
  const Words* words = words_of(ROLES, is_role(role) ? role : "member");
  return shown(words->english, words->thai);
}

bool may(const std::string& role, Right right) {
  switch (right) {
    case Right::QUESTS: return true;
    case Right::REQUESTS:
    case Right::NOTICE: return role == "leader" || role == "vice";
    default: return role == "leader";
  }
}
bool may_remove(const std::string& role, const std::string& other) { return role == "leader" || (role == "vice" && other == "member"); }

int vice_max(const Value& guild) { return int(guild["vice_max"].whole(VICE_MAX)); }
int vices(const Value& guild) {
  int found = 0;
  for (const auto& member : guild["members"].items()) found += role_of(guild, member) == "vice";
  return found;
}

// Before the first status reply neither is known: nobody leads then.
bool leads(const Value& guild, const std::string& player_id) { return !player_id.empty() && guild["leader"].id() == player_id; }

// ---- rejoining ----

void set_cooldown(double until) { cooldown->until = until; }
int64_t cooldown_left() { return std::max<int64_t>(0, maths::ceil(cooldown->until - game_clock::now())); }

std::string cooldown_clock() {
  const int64_t left = cooldown_left(), minutes = left / 60 + (left % 60 > 0);
  return format::fill("%02d:%02d", minutes / 60, minutes % 60);
}
std::string cooldown_text() {
  return format::fill(shown("You left a guild. You can join a new one in %s", "ออกจากกิลด์แล้ว เข้ากิลด์ใหม่ได้ใน %s"), cooldown_clock());
}
std::string cooldown_error(const Value& reply) {
  if (reply["code"].text() != "guild_cooldown") return "";
  set_cooldown(std::max(cooldown->until, reply["until"].real()));
  return cooldown_left() > 0 ? cooldown_text() : shown("You left a guild recently", "เพิ่งออกจากกิลด์ รอสักครู่แล้วลองใหม่");
}

// ---- the week's boss ----

int days_to_reset(const Value& status) {
  const double reset = status["guild"]["boss_reset_at"].real();
  if (reset > 0) {
    const double now = status["server_time"].real(clocks::unix_time());
    return int(maths::clamp<int64_t>(maths::ceil((reset - now) / double(clocks::DAY)), 1, 7));
  }
  const std::string day = status["day"].text(), week = status["week"].text();
  if (day.empty() || week.empty()) return 7;
  const int64_t passed = clocks::unix_time(day + "T00:00:00") - clocks::unix_time(week + "T00:00:00");
  return int(maths::clamp<int64_t>(7 - passed / clocks::DAY, 1, 7));
}

double boss_damage(const Value& guild, const std::string& name) {
  for (const auto& entry : guild["ranking"].items()) if (entry["name"].text() == name) return entry["damage"].real();
  return 0;
}
double my_damage(const Value& guild, const std::string& name) {
  return guild["my_boss"].is_dict() ? guild["my_boss"]["damage"].real() : boss_damage(guild, name);
}
bool boss_claimable(const Value& guild) {
  return (guild["boss_fought"].flag() && any_waits(guild["boss_milestones"])) || any_waits(guild["boss_last_week"]["milestones"]);
}

// ---- the notice ----

std::string kept_notice(const std::string& notice) {
  std::string kept;
  for (const std::string& line : text::split(text::replace(notice, "\r", ""), "\n"))
    if (!line.empty()) kept += (kept.empty() ? "" : "\n") + text::trim(line);
  return kept;
}
size_t notice_length(const std::string& notice) { return text::length(kept_notice(notice)); }

// ---- words and look-ups ----

const Value& member_named(const Value& guild, const std::string& name) {
  static const Value none;
  const auto& members = guild["members"];
  for (size_t i = 0; i < members.size(); i++) if (members[i].is_dict() && members[i]["name"].text() == name) return members[i];
  return none;
}

std::string my_name(const Value& status, const std::string& otherwise) {
  const std::string me = status["player_id"].id();
  for (const auto& member : status["guild"]["members"].items())
    if (!me.empty() && member["id"].id() == me) return member["name"].text();
  return otherwise;
}

std::string quest_name(const Value& quest) {
  const Words* words = words_of(QUESTS, quest["id"].text());
  return words ? shown(words->english, words->thai) : quest["name"].text();
}

std::string short_amount(int64_t amount) {
  struct Unit { int64_t size; const char* letter; };
  for (const auto& [size, letter] : {Unit{1'000'000, "M"}, Unit{1000, "K"}}) {
    if (amount < size) continue;
    return (amount % size == 0 ? std::to_string(amount / size) : format::fixed(double(amount) / double(size), 1)) + letter;
  }
  return std::to_string(amount);
}

}  // namespace guild_rules
