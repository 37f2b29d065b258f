// How a player fights: the hero aims by themselves, and the hands are busy with everything else.
#include "base/text.h"
#include "evening/player.h"

namespace {

constexpr double FRAME = 1.0 / 30, LOOKS_EVERY = 1, LONGEST = 3600;  // seconds

// What one presses when it can be pressed, and how gladly.
struct Habit { const char* sign; double chance; };
constexpr Habit HABITS[] = {
    {"StatChoice", 1}, {"TriCandyOption", 1}, {"FieldUpgrade", 1}, {"Skill", 0.8}, {"PerkCard", 1}, {"PerkSlot", 1}, {"CardOffer_", 1}, {"ChooseCardWithWood", 1},
    {"Replace_", 1}, {"SwapConfirm", 1}, {"HudOffer_", 0.4}, {"RunItemSlot_", 0.2}, {"Challenge_", 0.05}, {"HudInventory", 0.003}, {"HudStatsButton", 0.003}, {"BagButton", 0.01},
};

using Things = std::vector<Hand::Thing>;

Things among(const Things& all, std::string_view sign) {
  Things found;
  for (const Hand::Thing& thing : all) if (text::begins(thing.sign, sign)) found.push_back(thing);
  return found;
}

// One look around, then whatever calls.
void be_busy(Player& player, const Things& all) {
  for (const Habit& habit : HABITS) {
    const Things calling = among(all, habit.sign);
    if (!calling.empty() && player.taste.chance(habit.chance)) player.hand.press(player.taste.pick(calling));
  }
  const bool page = !among(all, "ModalClose").empty();  // one that was opened to look at something
  if (page && among(all, "SwapConfirm").empty() && among(all, "Summary").empty()) player.press_sign("ModalClose");
}

}  // namespace

bool fights_on(Player& player) {
  for (double fought = 0; fought < LONGEST; fought += LOOKS_EVERY) {
    player.hand.wait(LOOKS_EVERY, FRAME);
    const Things all = player.hand.things();
    if (!among(all, "SummaryMainMenu").empty() || !among(all, "RaidMainMenu").empty()) return true;
    be_busy(player, all);
  }
  return false;
}
