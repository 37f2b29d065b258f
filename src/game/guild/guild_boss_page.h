// The boss that a guild fights together for a week: what it has reached and may take, who did how much, and the way into the
// fight. The leader chooses boss and level, once.
#pragma once
#include <string>
#include <vector>
#include "game/look/pages.h"

class Game;

namespace guild_boss_page {

// What the leader looks at while choosing; for everybody else the week's own.
struct Choice {
  std::string boss;
  int64_t level = 0;
  bool operator==(const Choice&) const = default;
};

// One step of the guild's damage and what it gives to everybody who fought.
struct Tier {
  int64_t number = 0;
  double damage = 0;
  int64_t crystals = 0;
  Value items;                                         // amounts by id
  bool can_claim = false, claimed = false;             // can_claim: it is one of this week, not a preview
};
struct Track { std::vector<Tier> tiers; bool preview = false, scaled = false; };
Track track(const Value& status, const Choice& choice);  // scaled: as it would be at a level that is not chosen yet
double filled(const std::vector<Tier>& tiers, double damage);  // how far the bar has come, 0 to 1

void build(Game& game, Panel& sheet, const Value& status);

}  // namespace guild_boss_page
