#include "game/online/press.h"
#include <algorithm>
#include "game/hub/game.h"

// An action may word its question otherwise from run to run (with a time in it, or a roll): then the answer that this run has not
// used yet is meant, or it would be paid for again.
Press::Answer* Press::answer(const std::string& operation, const Value& arguments) {
  Answer* unused = nullptr;
  for (Answer& one : answers) {
    if (one.operation != operation) continue;
    if (one.arguments == arguments) return &one;
    if (!one.uses && !unused) unused = &one;
  }
  return unused;
}

bool Press::gone_on(const Game& game) const { return made == IN_A_ROW && steps != game.steps; }

Value nothing_yet(const std::string& operation) {
  static const std::vector<std::string> LISTS = {
      "market.list", "market.history", "gem_rules.draw", "player_profile.draw_cards", "fusion_rules.execute",
      "fusion_rules.claim_guarantee", "fusion_rules.claim_guarantee_all", "pass_rules.open_box", "pass_rules.open_packs"};
  if (operation == "gear_forge.upgrade") return Value::dict();
  if (std::find(LISTS.begin(), LISTS.end(), operation) != LISTS.end()) return Value::list();
  return false;
}
