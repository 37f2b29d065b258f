// Developers can go from the sign-in page straight to the camp, with the save on this device. A banner says so until they sign
// in, since friends, chat and rankings are not real then.
#pragma once

class Game;

namespace offline_test {

void add_button(Game& game);  // at the foot of the open page
void end(Game& game);         // somebody is signed in now

}  // namespace offline_test
