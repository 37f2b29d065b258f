// Puts what the player has chosen to look at in force: the font, and the colours of the theme.
#pragma once

class Pages;
class UserSettings;

namespace chosen_look {

void apply(Pages& game, const UserSettings& settings);  // controls that were dressed before keep their colours

}  // namespace chosen_look
