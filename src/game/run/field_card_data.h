// The field cards and their sets, as the data has them.
#pragma once
#include <span>
#include <string>
#include <vector>
#include "base/locale.h"
#include "game/rules/stat_ledger.h"
#include "game/run/run_economy.h"
#include "game/run/run_text.h"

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
};

struct FieldCard {
  std::string id, tier, name, art;
  RunText description;
  size_t set = 0, place = 0;
  bool from_start = false;
  int kills = 0;                  // until it counts; 0: at once
  std::vector<CardEffect> effects;
};

struct CardSet {
  std::string id, name;
  std::vector<size_t> cards;
  std::vector<CardEffect> effects;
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
Text bonus(std::span<const CardEffect> effects);  // of a card or a set: "HP +10% / ATK +6%"

}  // namespace field_card_data
