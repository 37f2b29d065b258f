// How a player fights: the hero aims by themselves, and the hands are busy with everything else.
#include <algorithm>
#include "evening/player.h"

namespace {

constexpr double FRAME = 1.0 / 30, LOOKS_EVERY = 1, LONGEST = 3600;  // seconds

// What one presses when it can be pressed, and how gladly.
struct Habit { const char* sign; double chance; };
constexpr Habit HABITS[] = {
    {"StatChoice", 1}, {"TriCandyOption", 1}, {"FieldUpgrade", 1}, {"Skill", 0.8}, {"PerkCard", 1}, {"PerkSlot", 1}, {"CardOffer_", 1}, {"ChooseCardWithWood", 1},
    {"Replace_", 1}, {"SwapConfirm", 1}, {"HudOffer_", 0.4}, {"RunItemSlot_", 0.2}, {"Challenge_", 0.05}, {"HudInventory", 0.003}, {"HudStatsButton", 0.003}, {"BagButton", 0.01},
};

void be_busy(Player& player) {
  for (const Habit& habit : HABITS) if (player.taste.chance(habit.chance)) player.press_one_of(habit.sign);
  const bool page = !player.hand.things("ModalClose").empty();  // one that was opened to look at something
  if (page && player.hand.things("SwapConfirm").empty() && player.hand.things("Summary").empty()) player.press_sign("ModalClose");
}

}  // namespace

bool fights_on(Player& player) {
  for (double fought = 0; fought < LONGEST; fought += LOOKS_EVERY) {
    player.hand.wait(LOOKS_EVERY, FRAME);
    if (!player.hand.things("SummaryMainMenu").empty() || !player.hand.things("RaidMainMenu").empty()) return true;
    be_busy(player);
  }
  return false;
}
