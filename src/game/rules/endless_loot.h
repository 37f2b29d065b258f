// What kills of an endless run give: a piece of Gold each, and now and then iron or mithril, for the first hundred
// thousand kills of a day.
//
// Whether a kill gives something is decided by the day and by its place among the day's kills alone, so the game shows
// at once what a claim will bring later. Kills are counted in a purse and claimed by the hundred; a claim that failed
// leaves them in the purse, also over the end of the run.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/object.h"
#include "base/value.h"

class PlayerProfile;

namespace endless_loot {

constexpr int LOOT_GOLD = 1;
constexpr double LOOT_IRON_CHANCE = 0.01, LOOT_MITHRIL_CHANCE = 0.001;
constexpr int64_t LOOT_SAVE_EVERY = 200, LOOT_MAX_KILLS = 5000, DAILY_KILLS = 100'000;

struct Loot {
  int64_t kills = 0, gold = 0, iron = 0, mithril = 0;
  bool operator==(const Loot&) const = default;
};

// A monster's card that has dropped, and how many like it the player has with it.
struct Drop { std::string monster, tier; int64_t place; };

// Lives as long as the game, since claims come back to it.
struct Purse {
  std::string run;              // to which `earned` belongs
  Loot earned;                  // in this run, for bag and summary
  Loot unclaimed;               // of this run, and what those before could not claim
  std::string day;              // of which the unclaimed kills are,
  int64_t since = 0;            // and how many of it were claimed before them
  int64_t came = 0;             // kills that have left it before their claim was answered: another answer showed them paid
  std::vector<Drop> cards;      // that are not in the player's record yet
  bool waiting = false;         // a claim waits for its turn
  Handle<PlayerProfile> owner;  // another player finds it empty
};

int64_t saved_today(const PlayerProfile& profile);  // paying kills that were claimed today
int64_t left_today(const PlayerProfile& profile, const Purse& purse);

// Counts one kill of a run, and claims when there are enough. `pace` is that of the server's run, 1 or 2.
void kill_loot(Purse& purse, PlayerProfile& profile, const std::string& run_id, int pace = 2);
// Claims what is unclaimed, as much as goes at once. Whoever leaves a run calls it; once more costs nothing.
void save_loot(Purse& purse, PlayerProfile& profile, int pace = 2);

// A card waits in the purse until it has arrived.
const Drop& drop(Purse& purse, PlayerProfile& profile, const std::string& monster, const std::string& tier);
void arrived(Purse& purse, const Drop& card);

// What the player's record does not hold yet, to be written down; and taken back by the same player after another start of the
// game (false: it was never out of sight). What arrived in between is seen in the record.
bool owes(const Purse& purse, const PlayerProfile& profile);
Value note(const Purse& purse, const PlayerProfile& profile);
bool take_back(Purse& purse, PlayerProfile& profile, const Value& note);

bool claim_loot(PlayerProfile& profile, const Loot& loot);
bool loot_valid(const Loot& loot);
bool loot_hit(const std::string& day, int64_t index, const std::string& kind, double chance);
Loot loot_between(const std::string& day, int64_t start, int64_t count);

}  // namespace endless_loot
