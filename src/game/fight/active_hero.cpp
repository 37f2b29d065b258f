#include "game/fight/active_hero.h"
#include "base/journal.h"
#include "base/text.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/look/hero_assets.h"
#include "game/rules/farm_rules.h"
#include "game/rules/hero_choice.h"
#include "game/rules/hero_manifest.h"
#include "game/rules/player_profile.h"

namespace active_hero {
namespace {

const std::string& manifest_of(const Game& game) { return game.content["heroes"][game.hero_id]["assets"]["animation_manifest"].text(); }
bool are_shown(const Game& game) { return game.hero_assets->path == manifest_of(game) && game.hero_assets->small == hero_manifest::saver(); }

}  // namespace

void choose_saved(Game& game) {
  const Value& state = game.profile->state;
  std::string hero = state["active_hero_id"].text(game.hero_id);
  if (game.content["heroes"].has(hero) && state["owned_heroes"].lists(hero)) game.hero_id = hero;
}

bool choose(Game& game, const std::string& hero) {
  if (!hero_choice::select(*game.profile, game.content, hero)) return false;
  game.hero_id = hero;
  refresh(game);
  return true;
}

void refresh(Game& game) {
  const std::string& hero = game.hero_id;
  game.active_loadout = game.profile->hero_loadout(game.content, hero);
  game.hero_definition = game.active_loadout["hero"];
  game.weapon_definition = game.active_loadout["weapon"];
  game.stat_ledger = game.profile->hero_stat_ledger(game.content, hero);
  game.stat_ledger.set_source("food", farm_rules::modifiers(game.run.run_foods));
  game.stats = game.stat_ledger.values();
  game.stats_for = game.profile->state;
  if (game.phase != Phase::SELECT) return;
  game.fight.weapon.reset(game.stats, game.weapon_definition["infinite_ammo"].flag());
  game.run.hp = game.run.starting_hp = game.run.max_hp_peak = game.stats[Stat::MAX_HP];
}

void follow_record(Game& game) {
  if (game.phase == Phase::SELECT && !game.stats_for.same_as(game.profile->state)) refresh(game);
}

void read_pictures(Game& game) {
  if (!game.hero_assets->read(manifest_of(game))) journal::warn("Hero assets: " + text::join(game.hero_assets->errors, ", "));
}

void ensure_pictures(Game& game) {
  if (!are_shown(game)) read_pictures(game);
  HeroAssets::drop_unused();
}

void let_go_of_pictures(Game& game) { *game.hero_assets = {}; }

// Who has no look of their own wears the first hero's: a fight without a figure would also have no place to shoot from.
Value field_look(const Game& game) {
  const Value& looks = game.art_data["hero_visuals"];
  const std::string& own = game.hero_definition["assets"]["field_visual_id"].text();
  if (looks.has(own)) return looks[own];
  journal::warn("Hero field_visual_id is missing from scene_art.json: \"" + own + "\"");
  return looks[game.art_data["active_hero_visual"].text()];
}

}  // namespace active_hero
