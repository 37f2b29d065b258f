// The settings page: tabs at the left, rows in a list that scrolls, and "Apply". What the player changes is seen and heard
// at once; the file is written when they say so, or when they leave and keep it.
#pragma once
#include <string>

class Game;

namespace settings_page {

void open(Game& game, std::string tab = "display");  // "display", "sound", "gameplay", "account"

// By their place in ui_theme::IDS and UserSettings::HUD_COLOURS. Another theme opens the page anew, in its colours.
void set_ui_theme(Game& game, int place);
void set_hud_colour(Game& game, int place);

}  // namespace settings_page
