// A hero's numbers. They are never stored: a ledger keeps the base values and any number of named sources of bonuses
// (worn items, talents, gems, a potion that lasts ten seconds) and folds them on demand into the final stats, with
// every cap and derived value that battle and pages rely on.
//
// The stats are plain arrays by Stat, because a running battle folds them several times in every frame.
#pragma once
#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include "base/value.h"
#include "game/rules/stat_table.h"

// A value for each stat. One that is absent reads as 0, or as what the reader says.
class Stats {
 public:
  Stats() = default;
  explicit Stats(const Value& by_name);  // {"max_hp": 700, …}; names that are no stat are left out

  double operator[](Stat stat) const { return values_[size_t(stat)]; }
  double operator[](std::string_view name) const { return (*this)[stat_of(name)]; }
  double get(Stat stat, double otherwise) const { return has(stat) ? (*this)[stat] : otherwise; }
  bool has(Stat stat) const { return present_ >> size_t(stat) & 1; }
  void set(Stat stat, double value) {
    if (stat == Stat::NONE) return;
    values_[size_t(stat)] = value;
    present_ |= uint64_t(1) << size_t(stat);
  }
  void scale(Stat stat, double factor) { if (has(stat)) set(stat, (*this)[stat] * factor); }
  bool operator==(const Stats&) const = default;

 private:
  std::array<double, STAT_COUNT + 1> values_{};  // the last one is NONE and stays 0
  uint64_t present_ = 0;
};

// One bonus of one source.
struct Modifier {
  enum Operation : uint8_t {
    FLAT,     // added to the base
    PERCENT,  // a fraction; all fractions of a stat add up and scale base plus flat
    SET,      // fixes the final value
  };
  Stat stat = Stat::NONE;
  Operation operation = FLAT;
  double value = 0;
  bool operator==(const Modifier&) const = default;
};
using Modifiers = std::vector<Modifier>;

// Bonuses as data writes them: [{"stat": "atk", "operation": "percent", "value": 0.01}]. Every word for the operation
// but "percent" and "set" means flat.
Modifiers modifiers_of(const Value& records, double times = 1);
void append(Modifiers& to, const Modifiers& more);

// What an item adds to a stat, in the order in which pages list it. How the ledger takes it depends on the stat alone.
struct ItemStat {
  Stat stat = Stat::NONE;
  double value = 0;
  std::string_view tier;         // one of tiers::ALL
  bool common = false;           // "Common Stats", else "Fixed Stats"
};

class StatLedger {
 public:
  static constexpr double COOLDOWN_SOFT_CAP = 0.5, COOLDOWN_OVER_CAP_RATE = 0.1;

  struct Totals {
    std::array<double, STAT_COUNT + 1> flat{}, percent{}, locked{};
    uint64_t is_locked = 0;
    bool locks(Stat stat) const { return is_locked >> size_t(stat) & 1; }
  };
  struct AttributeParts { double base = 0, bonus = 0, percent = 0; };
  struct Source { std::string id; Modifiers entries; };

  // Takes the base values, adds the defaults of missing ones and drops every source.
  void setup(const Stats& base, int magazine_limit = 0);
  // Replaces one source. Its first mention decides its place among the others.
  void set_source(std::string_view id, std::span<const Modifier> entries);
  void set_source(std::string_view id, std::initializer_list<Modifier> entries) { set_source(id, std::span(entries.begin(), entries.size())); }
  void add_bonus(std::string_view id, Stat stat, double value, Modifier::Operation operation);
  void add_flat(std::string_view id, Stat stat, double value) { add_bonus(id, stat, value, Modifier::FLAT); }
  // A level-up pick of a run; 0.05 is 5 %.
  void apply_level_choice(Stat stat, double amount);

  Totals totals() const;
  Stats values() const;                            // the final stats
  AttributeParts attribute_parts(Stat stat) const;  // the white value and the green bonus
  Stats white_values() const;
  double percentage_bonus(Stat stat) const;

  const Stats& base() const { return base_; }
  const std::vector<Source>& sources() const { return sources_; }
  std::span<const Modifier> source(std::string_view id) const;
  void clear_sources() { sources_.clear(); }

  double critical_floor = 0;

  // Half of all waiting time is the most that counts fully; what lies above counts a tenth.
  static double effective_cooldown_reduction(double raw);
  // What passive skills and worn items add.
  static Modifiers loadout_modifiers(const Value& skills, std::span<const ItemStat> items = {});

 private:
  Modifiers& entries_of(std::string_view id);
  Stats base_;
  std::vector<Source> sources_;
  int magazine_limit_ = 0;
};
