// What a day and a week ask for, and what they pay: the tabs of the DAILY group. As places they are called "daily", "weekly"
// and "weekly_progress". Whether something is due, and that it is paid once, is for the rules to say.
#pragma once

class Game;

namespace quests {

void open(Game& game);  // today's

}  // namespace quests
