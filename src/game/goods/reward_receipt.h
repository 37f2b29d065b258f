// What came in: the difference between two states of the player as a list of rewards, and the large receipt.
#pragma once
#include <string>
#include <vector>
#include "base/color.h"
#include "base/task.h"
#include "base/value.h"

class Game;

struct RewardEntry {
  std::string name, path;     // English; packaged picture
  int64_t amount = 0;         // 0: no count is shown
  Color tone = rgb(0xf0b83a);  // of its tile
  std::string card_tier = {};  // when it is a card
  std::string monster = {};   // whose: its name stands on the plate
  Value gear = {};            // when it is a piece of gear: it wears its own colour
};

namespace reward_receipt {

inline constexpr const char* CLOSE = "RewardReceiptClose";      // the button of the open receipt

std::vector<RewardEntry> delta(const Value& before, const Value& after);
void open(Game& game, const std::vector<RewardEntry>& entries, Action back, const std::string& details = {});  // details: markup
void collection(Game& game, const Value& before, Action back);  // collections registered since, and what they add

}  // namespace reward_receipt
