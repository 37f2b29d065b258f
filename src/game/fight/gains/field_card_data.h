// The field cards and their sets, as the data has them.
#pragma once
#include <string>
#include <vector>
#include "base/locale.h"
#include "game/fight/gains/run_economy.h"
#include "game/fight/gains/run_text.h"
#include "game/rules/stat_ledger.h"

struct CardEffect {
  enum Kind : uint8_t {
    PLAIN,
    SNAPSHOT,                     // a share of what the stat was worth when the card was taken
    PER_SECOND, PER_KILL,         // grows, up to a limit
    KILL_HASTE,                   // for some seconds after each kill
    INCOME,                       // a second
  };
  Kind kind = PLAIN;
  Modifier::Operation operation = Modifier::FLAT;
  Stat stat = Stat::NONE;
  Currency currency = Currency::SILVER;
  double value = 0, limit = 1e18, seconds = 0;
  size_t source = 0;              // its own number among all effects
  bool gains_as(const CardEffect& other) const;  // the same, but maybe of another stat
};

struct FieldCard {
  std::string id, tier, name, art;
  RunText description;
  size_t set = 0, place = 0;
  bool from_start = false;
  int kills = 0;                  // until it counts; 0: at once
  std::vector<CardEffect> effects;
  std::string bonus;              // in words, where the data has them
};

struct CardSet {
  std::string id, name;
  std::vector<size_t> cards;
  std::vector<CardEffect> effects;
  std::string bonus;
};

struct FieldCardData {
  std::vector<FieldCard> cards;
  std::vector<CardSet> sets;
  int slots = 5, refreshes = 3, cost = 200;
  size_t choices = 3, effects = 0;
};

namespace field_card_data {

const FieldCardData& all();
const FieldCard* find(std::string_view id);

// "HP +10% / ATK +6%": as the data has it, or else in the numbers of what it does.
Text bonus(const FieldCard& card);
Text bonus(const CardSet& set);

}  // namespace field_card_data
