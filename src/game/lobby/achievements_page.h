// Milestones and what they pay: how often each stage was cleared, how many heroes came along, how far the account has come.
#pragma once
#include <string>

class Control;
class Game;

namespace achievements_page {

struct Look { std::string tab = "Stage", chosen = {}; };  // "Stage", "Heroes" or "Account"; "stage_01:3", "heroes_0" or the first

void open(Game& game, const Look& look = {});

// The camp looks out for what can be claimed, and calls when there is more than before.
void watch(Game& game, Control& camp);

}  // namespace achievements_page
