// The hover card of a skill: what it does in the numbers of whoever casts it. In a fight it follows their stats while it is shown.
#pragma once
#include "game/hub/game.h"

namespace skill_card {

// Of the hero on the wall. `how`: what else a press on the control does.
void attach(Game& game, Control& control, size_t skill, std::function<Text()> how = {});

struct Of { Value skill; Stats stats; Value weapon; std::string primary, how = {}; };  // of any hero: `primary` is their attribute
void attach(Game& game, Control& control, Of about);

const std::string& icon(const Value& skill, size_t place);  // one of three plain ones where it has none of its own

}  // namespace skill_card
