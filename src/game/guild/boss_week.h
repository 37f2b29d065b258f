// The boss that a guild fights this week, as the service tells of it: who it is and how strong, what the damage has earned, and
// what the leader can still choose. Any part of the reply may be missing.
#pragma once
#include <string>
#include <vector>
#include "base/locale.h"
#include "base/value.h"

inline constexpr const char* GATE_QUEEN = "gatequeen";  // whom a guild fights as long as nobody says otherwise

// What the leader looks at while choosing; for everybody else the week's own.
struct BossChoice {
  std::string boss = GATE_QUEEN;
  int64_t level = 1;
  bool operator==(const BossChoice&) const = default;
};

struct BossWeek {
  explicit BossWeek(const Value& status);

  struct Boss { std::string id; bool live = false; Text caption; std::string name, title; };  // "Gate Queen"; "Morwen", "Queen of …"
  struct Level { int64_t number = 1, guild_level = 0; bool unlocked = true; Value scales; };  // guild_level: from which on it is unlocked

  // One step of the guild's damage and what it gives to everybody who fought.
  struct Tier {
    int64_t number = 0;
    double damage = 0;
    int64_t crystals = 0;
    Value items;                                       // amounts by id
    bool can_claim = false, claimed = false;           // can_claim: it is one of this week, not a preview
  };
  struct Track {
    std::vector<Tier> tiers;
    bool preview = false, scaled = false;              // scaled: as it would be at a level that is not chosen yet

    double filled(double damage) const;                // how far the bar has come, 0 to 1
  };

  Boss boss(const std::string& id) const;
  const Level& level(int64_t number) const;
  Track track(int64_t level) const;

  Value status, guild;
  std::vector<Boss> bosses;
  std::vector<Level> levels;
  BossChoice choice;
  bool told = false, settled = false;                  // the service names boss and level; the leader has chosen them
  bool open = false, leads = false, picking = false;   // picking: the leader looks, and may choose
  double damage = 0;
  int64_t seconds = 0, tries = 0, tries_left = 0;      // of one fight; tries: each day
  int64_t joined = 0, members = 0;
  std::vector<Value> left_behind;                      // last week's rewards that nobody has taken, as the service wants to be asked for them
};
