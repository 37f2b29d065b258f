// The settings' tab about who plays: their face and name, and for whoever is signed in their UID, their country, their ways in
// and the way out.
#pragma once
#include "engine/controls/panel.h"

class Game;

namespace account_page {

void draw(Game& game, Panel& body);
void ask_to_sign_out(Game& game, Panel& page);  // over that page

}  // namespace account_page
