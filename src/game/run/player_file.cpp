#include "game/run/player_file.h"
#include "base/files.h"
#include "base/json.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"

std::string player_file(const Game& game, const std::string& name) {
  const std::string player = game.profile->online ? game.online_client->player_id : game.profile_slots->active;
  return files::user(player == "main" ? name + ".json" : name + "_" + files::safe_name(player) + ".json");
}

void spare_unread(const std::string& path) {
  if (!files::exists(path)) return;
  const std::optional<std::string> text = files::read_patiently(path);
  const bool understood = text && (text->empty() || json::read(*text));
  if (!understood) files::set_aside(path);
}
