#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"

std::string player_name(const Game& game, const char* nameless) {
  std::string name = game.profile->state["display_name"].text();
  if (name.empty()) name = game.settings->player_name;
  return name.empty() ? locale::translate(nameless) : name;
}

std::string name_on_board(const Game& game, const std::string& written) {
  return game.profile->online || written != "Player" ? written : locale::translate("Player");
}
