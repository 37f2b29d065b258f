#include "game/hub/active_hero.h"
#include "base/must.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/rules/player_profile.h"

namespace active_hero {

void choose_saved(Game& game) {
  const Value& state = game.profile->state;
  std::string hero = state["active_hero_id"].text(game.content["active_hero_id"].text());
  if (game.content["heroes"].has(hero) && state["owned_heroes"].lists(hero)) game.content.set("active_hero_id", hero);
}

void read_pictures(Game& game) {
  const Value& hero = game.content["heroes"][game.content["active_hero_id"].text()];
  if (!game.hero_assets->read(hero["assets"]["animation_manifest"].text())) journal::warn("Hero assets: " + text::join(game.hero_assets->errors, ", "));
}

void ensure_pictures(Game& game) {
  const Value& hero = game.content["heroes"][game.content["active_hero_id"].text()];
  if (game.hero_assets->path != hero["assets"]["animation_manifest"].text()) read_pictures(game);
}

}  // namespace active_hero
