// The golden button of a page on which rare cards were just turned: it takes them as they are, and says how long they wait. Who
// wants to roll for other heroes first does that on the rewards page.
#pragma once
#include <functional>
#include "game/hub/game.h"

namespace claim_button {

inline constexpr const char* NAME = "ClaimRareCards";
inline constexpr Vec2 SIZE{250, 54};

// `rewards`: as they were drawn. Nothing where none of them waits. `taken`: they are the player's now.
Button* add(Game& game, Node& page, Vec2 at, const Value& rewards, std::function<void()> taken);

// When all was seen, and again when the cards were taken: the first of these ways that is open is golden and has the keyboard.
// `last`: where a button stood a moment ago; a press that was meant for that one counts no more. As long as one can pay for all this
// `again`, that holds for longer.
void lead_on(Control& page, Rect last, Button* claim, Button* again, Button* back);

}  // namespace claim_button
