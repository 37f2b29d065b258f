// The small card that says what a press brought in. Every button of the game is watched: what the player owns is noted
// when it goes down and compared after its action.
#pragma once
#include <vector>
#include "engine/controls/button.h"
#include "game/goods/reward_receipt.h"

namespace reward_popup {

inline constexpr const char* NAME = "RewardPopup";
inline constexpr const char* LAST_SHOWN = "reward_popup_ms";  // mark on the game: a page that shows its own receipt sets it to the running clock
inline constexpr const char* ONLY_CHOOSES = "only_chooses";   // mark on a button that can be pressed through the card, as those can that give something

// Who takes one reward after the other means the next, and not the card that tells of the last: the press that sends it away goes on
// to a button that gives something, or only chooses. To any other it does not, for nobody shall buy what they have not looked at.
Button* beneath(Control& overlay, Vec2 at);

void watch(Game& game, Button& button);                       // after its own action is connected; a second call changes nothing
Value snapshot(const Game& game);
// Shows what has come in since that snapshot. Signed in, it looks again while the answer is on its way: `attempt` says how often it has.
void check(Game& game, const Value& before, int attempt = 0);
void show(Game& game, const std::vector<RewardEntry>& entries);
bool gacha_busy(const Game& game);                            // a reveal holds the screen

}  // namespace reward_popup
