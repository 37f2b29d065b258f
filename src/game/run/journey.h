// How the player comes from the camp to a stage and home again. Whatever a run still owes is settled on the way; while that
// cannot be saved, nobody leaves.
#pragma once
#include <optional>
#include <string>
#include "base/task.h"
#include "engine/controls/label.h"

class Button;
class Game;
class Panel;

namespace journey {

void show_base(Game& game);            // to the camp, whatever was on; it stays closed while the last run cannot be saved
void confirm_base(Game& game);         // asks first: from the pause menu
void say_what_leaving_means(Game& game, Panel& body);  // below the title of a dialog: what becomes of the run that is on
void gild_answer(const Game& game, Button& leave, Button& stay);  // the one that Enter gives loses nothing

// To a stage, beneath a loading screen. It ends where the player chooses who defends the wall.
Task prepare_stage(Game& game, std::string stage, int floor, bool as_boss = false);

void open_field(Game& game);           // in place of the camp, with the map that the game has now

Task play_again(Game& game);           // the same stage, from its summary
Task restart(Game& game);              // or in the middle of the run, which is given up

// What stands in the way of a stage; nothing: it is open now, and the camp is closed.
std::optional<Text> start_stage(Game& game, const std::string& stage, int floor, bool as_boss = false);

}  // namespace journey
