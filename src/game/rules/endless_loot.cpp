#include "game/rules/endless_loot.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/tiers.h"

namespace endless_loot {
namespace {

constexpr int64_t CHANCES = 1'000'000;                  // a chance is so many of them
constexpr int64_t KILLS_A_SECOND = 300, CLAIM_SECONDS = 8;  // what a server believes between two claims

// As much of the unclaimed loot as one claim may carry.
Loot share_of(const Loot& unclaimed, int pace) {
  const int64_t most = std::min(LOOT_MAX_KILLS, LOOT_SAVE_EVERY + KILLS_A_SECOND * CLAIM_SECONDS * maths::clamp(pace, 1, 2));
  if (unclaimed.kills <= most) return unclaimed;
  return {most, most * LOOT_GOLD, unclaimed.iron * most / unclaimed.kills, unclaimed.mithril * most / unclaimed.kills};
}

Value today(const PlayerProfile& profile) { return progression_rules::today(profile)["daily"]; }
std::string day_of(const PlayerProfile& profile) { return today(profile)["day"].text(); }

// Paying kills that were claimed on a day, also when another has followed it.
int64_t saved_on(const PlayerProfile& profile, const std::string& day) {
  return maths::clamp<int64_t>(progression_rules::record_of(profile, day)["endless_kills"].whole(), 0, DAILY_KILLS);
}

void open(Purse& purse, PlayerProfile& profile) { if (!(purse.owner == &profile)) purse = {.owner = profile}; }

// Where in its day the next unclaimed kill begins. A record that is shown as it was before an answer changes nothing here.
void count_on(Purse& purse, const PlayerProfile& profile) {
  const std::string day = day_of(profile);
  purse.since = std::max(saved_today(profile), purse.day == day ? purse.since : 0);
  purse.day = day;
}

// The first of its kills are paid.
void take_out(Purse& purse, int64_t kills) {
  const int64_t paid = maths::clamp<int64_t>(kills, 0, purse.unclaimed.kills);
  purse.since += paid;
  purse.unclaimed = loot_between(purse.day, purse.since, purse.unclaimed.kills - paid);
}

// A question of the game before can reach the server after this one has begun, and the answer to a claim can be lost. What they
// brought is in the record by now, and is not claimed again, also after midnight.
void leave_out_what_came(Purse& purse, const PlayerProfile& profile) {
  const int64_t came = std::min(saved_on(profile, purse.day) - purse.since, purse.unclaimed.kills);
  if (came <= 0) return;
  take_out(purse, came);
  purse.came += came;
}

// The share is fixed when the question is asked: kills go on while the answer is on its way.
void claim_share(Purse& purse, PlayerProfile& profile, int pace) {
  leave_out_what_came(purse, profile);
  const Loot share = share_of(purse.unclaimed, pace);
  if (share.kills < 1) return;
  const Handle<PlayerProfile> owner(profile);
  auto claim = [&purse, owner, share, came = purse.came] {
    if (!owner || !claim_loot(*owner, share)) return;
    take_out(purse, share.kills - (purse.came - came));
    count_on(purse, *owner);
  };
  if (profile.online) profile.online->perform(claim); else claim();
}

}  // namespace

int64_t saved_today(const PlayerProfile& profile) { return today(profile)["endless_kills"].whole(); }

int64_t left_today(const PlayerProfile& profile, const Purse& purse) {
  const int64_t unclaimed = purse.owner == &profile ? purse.unclaimed.kills : 0;
  return std::max<int64_t>(0, DAILY_KILLS - saved_today(profile) - unclaimed);
}

void kill_loot(Purse& purse, PlayerProfile& profile, const std::string& run_id, int pace) {
  open(purse, profile);
  if (purse.run != run_id) {
    purse.run = run_id;
    purse.earned = {};
  }
  if (left_today(profile, purse) == 0) return;

  if (purse.unclaimed.kills == 0) count_on(purse, profile);
  const Loot found = loot_between(day_of(profile), saved_today(profile) + purse.unclaimed.kills, 1);
  for (Loot* loot : {&purse.earned, &purse.unclaimed}) {
    loot->kills += found.kills;
    loot->gold += found.gold;
    loot->iron += found.iron;
    loot->mithril += found.mithril;
  }
  if (purse.unclaimed.kills >= LOOT_SAVE_EVERY) save_loot(purse, profile, pace);
}

void save_loot(Purse& purse, PlayerProfile& profile, int pace) {
  if (!(purse.owner == &profile) || purse.unclaimed.kills < 1) return;
  if (!profile.online) return claim_share(purse, profile, pace);
  if (purse.waiting) return;
  purse.waiting = true;
  const Handle<PlayerProfile> owner(profile);
  profile.online->perform([&purse, owner, pace] {
    purse.waiting = false;
    if (owner) claim_share(purse, *owner, pace);
  }, true);
}

const Drop& drop(Purse& purse, PlayerProfile& profile, const std::string& monster, const std::string& tier) {
  open(purse, profile);
  const auto alike = std::count_if(purse.cards.begin(), purse.cards.end(), [&](const Drop& one) { return one.monster == monster && one.tier == tier; });
  purse.cards.push_back({monster, tier, monster_cards::count(profile.state, monster, tier) + alike + 1});
  return purse.cards.back();
}

void arrived(Purse& purse, const Drop& card) {
  const auto alike = [&card](const Drop& one) { return one.monster == card.monster && one.tier == card.tier; };
  const auto found = std::find_if(purse.cards.begin(), purse.cards.end(), alike);  // the record holds one more: the first of them
  if (found != purse.cards.end()) purse.cards.erase(found);
}

bool owes(const Purse& purse, const PlayerProfile& profile) {
  return purse.owner == &profile && (purse.unclaimed.kills > 0 || !purse.cards.empty());
}

Value note(const Purse& purse, const PlayerProfile& profile) {
  const bool own = purse.owner == &profile;
  Value cards = Value::list();
  if (own) for (const Drop& one : purse.cards) cards.push(list_of(one.monster, one.tier, one.place));
  return dict_of("day", day_of(profile), "since", saved_today(profile), "kills", own ? purse.unclaimed.kills : 0, "cards", cards);
}

bool take_back(Purse& purse, PlayerProfile& profile, const Value& note) {
  if (purse.owner == &profile) return false;
  purse = {.owner = profile};
  auto of_a_day = [](const Value& kills) { return maths::clamp<int64_t>(kills.whole(), 0, DAILY_KILLS); };
  const int64_t since = of_a_day(note["since"]), now = saved_on(profile, note["day"].text());
  const int64_t later = progression_rules::counted_after(profile, note["day"].text(), "endless_kills");  // claimed after midnight, before the game ended
  const int64_t claimed = std::max<int64_t>(0, now - since) + later, kills = of_a_day(note["kills"]) - claimed;
  if (kills > 0) {
    purse.day = note["day"].text();
    purse.since = since + claimed;
    purse.unclaimed = loot_between(purse.day, purse.since, kills);
  }
  for (const Value& one : note["cards"].items()) {
    const Drop card{one[0].text(), one[1].text(), one[2].whole()};
    const bool real = !monster_cards::monster(card.monster).is_none() && tiers::known(card.tier);
    if (real && monster_cards::count(profile.state, card.monster, card.tier) < card.place) purse.cards.push_back(card);
  }
  return true;
}

bool claim_loot(PlayerProfile& profile, const Loot& loot) {
  if (auto reply = profile.server("endless_bag.claim_loot", loot.kills, loot.gold, loot.iron, loot.mithril)) return reply->flag();
  if (!loot_valid(loot)) return false;
  auto& state = profile.state;
  const Value previous = state;
  progression_rules::daily(state);
  const int64_t start = state["daily"]["endless_kills"].whole();
  const Loot found = loot_between(state["daily"]["day"].text(), start, loot.kills);  // iron and mithril are not taken on trust
  if (start + loot.kills > DAILY_KILLS || (found.mithril > 0 && !inventory_rules::add(state, "mithril", found.mithril))) {
    state = previous;
    return false;
  }
  state.set("daily", "endless_kills", start + loot.kills);
  state_rules::gain(state, "coins", loot.gold);
  state_rules::gain(state, "iron", found.iron);
  return profile.commit(previous);
}

bool loot_valid(const Loot& loot) { return loot.kills >= 1 && loot.kills <= LOOT_MAX_KILLS && loot.gold == loot.kills * LOOT_GOLD; }

bool loot_hit(const std::string& day, int64_t index, const std::string& kind, double chance) {
  return text::hash(day + "|" + std::to_string(index) + "|" + kind) % CHANCES < maths::cut(chance * CHANCES);
}

Loot loot_between(const std::string& day, int64_t start, int64_t count) {
  Loot found{count, count * LOOT_GOLD};
  for (int64_t index = start; index < start + count; index++) {
    found.iron += loot_hit(day, index, "iron", LOOT_IRON_CHANCE);
    found.mithril += loot_hit(day, index, "mithril", LOOT_MITHRIL_CHANCE);
  }
  return found;
}

operations::List offered() {
  static const auto claim = [](const operations::Call& c) -> Value {
    const Loot loot{c.whole(0), c.whole(1), c.whole(2), c.whole(3)};
    const bool done = claim_loot(c.profile, loot);
    if (c.server && !done && loot_valid(loot) && loot.kills > DAILY_KILLS - saved_today(c.profile))
      c.server->refusal = "Daily Endless loot limit reached";
    return done;
  };
  static const operations::Operation LIST[] = {{"endless_bag.claim_loot", "kills kills count count", claim}};
  return LIST;
}

}  // namespace endless_loot
