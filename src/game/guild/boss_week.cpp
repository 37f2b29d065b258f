/*
 * Turns the guild status reply into one plain record: the bosses and levels on offer, this week's
 * choice, who may still pick, and the rewards left from last week. The constructor reads the reply
 * once and fills gaps with defaults; boss(), level() and track() then answer from that record.
 * track() goes back to the kept reply for its milestones and, while the leader looks at another
 * level, rescales them to it.
 */
#include "game/guild/boss_week.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "game/rules/guild_rules.h"
#include "game/social/social_records.h"

namespace {

struct Known { const char *id, *name, *thai; };
constexpr Known KNOWN[] = {{"gatetitan", "Golem", "โกเลม"}, {GATE_QUEEN, "Gate Queen", "เกตควีน"}, {"voiddragon", "Dragon", "มังกร"}};

BossWeek::Boss boss_of(const std::string& id, const Value& told) {
  const auto known = std::find_if(std::begin(KNOWN), std::end(KNOWN), [&](const Known& one) { return id == one.id; });
  BossWeek::Boss boss{.id = id, .live = told["live"].flag(), .caption = known == std::end(KNOWN) ? exact(text::words_from_id(id)) : both(known->name, known->thai)};
  const std::string name = told["name"].text(), shown = locale::thai() ? told["name_th"].text(name) : name;
  boss.name = shown;
  // The comma is tried before the space: "Morwen, Queen of Dusk" gives "Morwen" and "Queen of
  // Dusk", while "Morwen the Pale" gives "Morwen" and "the Pale". A gap at the very start is
  // passed over, as it would leave the name empty.
  for (const std::string_view gap : {", ", " "}) {
    const size_t at = shown.find(gap);
    if (at == std::string::npos || at == 0) continue;
    boss.name = shown.substr(0, at);
    boss.title = shown.substr(at + gap.size());
    break;
  }
  if (!shown.empty()) return boss;
  boss.name = boss.caption.shown();
  if (id == GATE_QUEEN) boss.title = both("Queen of the Dimension Gate", "ราชินีประตูมิติ").shown();
  return boss;
}

BossWeek::Level level_of(const Value& rule, int64_t place, int64_t guild_level) {
  // A rule may be a bare number; such a level is unlocked and has no scales.
  if (!rule.is_dict()) return {.number = rule.whole(1)};
  const int64_t from = rule["guild_level"].whole();
  return {.number = rule["level"].whole(place), .guild_level = from, .unlocked = rule["unlocked"].flag(from <= guild_level), .scales = rule};
}

std::vector<Value> untaken(const Value& week) {
  std::vector<Value> claims;
  int64_t place = 0;
  for (const Value& tier : week["milestones"].items()) {
    // The place counts skipped tiers too, since it stands in for a missing tier number, from 0 up.
    if (tier["reached"].flag() && !tier["claimed"].flag()) claims.push_back(dict_of("tier", tier["tier"].whole(place), "week", week["week"]));
    place++;
  }
  return claims;
}

BossWeek::Tier tier_of(const Value& milestone, int64_t place) {
  Value items = Value::dict();
  for (const social_records::Item& item : social_records::items_of(milestone)) items.set(item.id, item.amount);
  return {.number = milestone["tier"].whole(place), .damage = milestone["damage"].real(), .crystals = milestone["crystals"].whole(), .items = items,
          .can_claim = milestone.has("reached"), .claimed = milestone["claimed"].flag()};
}

// Works with ratios, since the tiers already carry the old level's factors: going from 1.5 to 3
// doubles the damage.
void scale(BossWeek::Tier& tier, const Value& from, const Value& to) {
  auto ratio = [&](const char* what) { return to[what].real(1) / std::max(0.001, from[what].real(1)); };
  tier.damage *= ratio("damage_scale");
  tier.crystals = maths::round(double(tier.crystals) * ratio("reward_scale"));
  // These two carry a flat amount per level: 500 coins at a gold of 100 become 700 at a gold of
  // 300.
  for (auto [item, amount] : {std::pair("coins", "gold"), std::pair("iron", "iron")})
    if (tier.items.has(item) && to.has(amount)) tier.items.set(item, std::max<int64_t>(0, maths::round(tier.items[item].real() - from[amount].real() + to[amount].real())));
  tier.can_claim = tier.claimed = false;
}

}  // namespace

BossWeek::BossWeek(const Value& status) : status(status), guild(status["guild"]) {
  for (const Value& boss : guild["bosses"].items()) if (boss.is_dict()) bosses.push_back(boss_of(boss["id"].text(), boss));
  if (bosses.empty()) for (const Known& boss : KNOWN) bosses.push_back(boss_of(boss.id, dict_of("live", boss.id == std::string_view(GATE_QUEEN))));
  const Value& pick = guild["boss"];
  told = pick.is_dict();
  settled = pick["chosen"].flag();
  choice = {pick["boss"].text(choice.boss), pick["level"].whole(choice.level)};
  for (const Value& rule : guild["boss_levels"].items()) {
    levels.push_back(level_of(rule, int64_t(levels.size()) + 1, guild["level"].whole(1)));
    // Without a pick from the service, the level marked as selected counts; of several, the last.
    if (!told && rule["selected"].flag()) choice.level = levels.back().number;
  }
  // level() falls back to the first entry, so the list must not stay empty.
  if (levels.empty()) levels.push_back({.guild_level = 1});
  open = guild["boss_open"].flag();
  leads = guild_rules::leads(guild, status["player_id"].id());
  picking = told && !settled && !open && leads;
  damage = guild[guild.has("boss_damage") ? "boss_damage" : "score"].real();
  seconds = guild["boss_seconds"].whole(guild_rules::GUILD_SECONDS);
  tries = guild["boss_tries_per_day"].whole(guild_rules::GUILD_TRIES);
  tries_left = status["remaining"]["guild"].whole();
  joined = guild["boss_joined"].whole(int64_t(guild["ranking"].size()));
  members = guild["member_count"].whole(int64_t(guild["members"].size()));
  left_behind = untaken(guild["boss_last_week"]);
}

BossWeek::Boss BossWeek::boss(const std::string& id) const {
  const auto found = std::find_if(bosses.begin(), bosses.end(), [&](const Boss& one) { return id == one.id; });
  return found == bosses.end() ? boss_of(id, Value()) : *found;
}

const BossWeek::Level& BossWeek::level(int64_t number) const {
  const auto found = std::find_if(levels.begin(), levels.end(), [&](const Level& one) { return number == one.number; });
  return found == levels.end() ? levels.front() : *found;
}

BossWeek::Track BossWeek::track(int64_t wanted) const {
  Track all{.preview = guild["boss_milestones"].empty()};
  int64_t place = 0;
  for (const Value& milestone : (all.preview ? status["milestones"] : guild["boss_milestones"]).items()) {
    if (milestone.is_dict()) all.tiers.push_back(tier_of(milestone, place));
    place++;
  }
  const Level &from = level(choice.level), &to = level(wanted);
  // Compared after level() has resolved both, so an unknown number that falls back to the same
  // entry is not rescaled.
  if (all.preview || !picking || from.number == to.number) return all;
  all.preview = all.scaled = true;
  for (Tier& tier : all.tiers) scale(tier, from.scales, to.scales);
  return all;
}

// Markers stand evenly apart whatever the damage between them, and the tiers must rise. With tiers
// at 100, 200 and 400 the markers are 0, 0.5 and 1, so 300 damage gives 0.5 + 0.5 * 100 / 200 =
// 0.75. The first of several markers is at 0, so damage below it fills nothing; a lone tier has
// its marker at 0.5.
double BossWeek::Track::filled(double damage) const {
  if (tiers.empty()) return 0;
  const double steps = double(std::max<size_t>(1, tiers.size() - 1));
  double at = 0, before = 0;
  for (size_t i = 0; i < tiers.size(); i++) {
    const double marker = tiers.size() == 1 ? 0.5 : double(i) / steps;
    if (damage < tiers[i].damage) return at + (marker - at) * std::clamp((damage - before) / std::max(1.0, tiers[i].damage - before), 0.0, 1.0);
    at = marker;
    before = tiers[i].damage;
  }
  return at;
}
