// What the shop of a run sells, as the data has it.
#pragma once
#include <string>
#include <vector>
#include "game/fight/gains/run_text.h"
#include "game/rules/stat_ledger.h"

struct ShopItem {
  enum Use {
    AT_ONCE,                      // experience or wood, when it is bought
    BOOK,                         // stronger for the rest of the run
    // ---- from the bag ----
    TIMED, HEAL, CHOICE, CANDY, STORE,
  };
  std::string id, label, icon;
  RunText description;
  Use use = AT_ONCE;
  int silver = 0, xp = 0, most_uses = 0;         // 0: any number
  int wood = 0, wood_least = 0, wood_most = 0;   // a range holds over the plain amount
  double value = 0, later = 0;                   // healed at once, and over its time, as shares of all health
  double seconds = 0, rest = 0;
  Modifiers modifiers;                           // for as long as it works
  size_t place = 0;                              // among all of them

  bool in_bag() const { return use >= TIMED; }
};

namespace run_shop {

const std::vector<ShopItem>& items();
const ShopItem* find(std::string_view id);

}  // namespace run_shop
