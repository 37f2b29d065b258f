#include "game/run/player_file.h"
#include "base/files.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"

std::string player_file(const Game& game, const std::string& name) {
  const std::string player = game.profile->online ? game.online_client->player_id : game.profile_slots->active;
  return files::user(player == "main" ? name + ".json" : name + "_" + files::safe_name(player) + ".json");
}
