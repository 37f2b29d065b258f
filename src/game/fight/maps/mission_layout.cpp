#include "game/fight/maps/mission_layout.h"
#include "base/document_files.h"
#include "base/edition.h"
#include "base/journal.h"
#include "base/module_state.h"
#include "base/written.h"
#include "game/fight/fight.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"

namespace mission_layout {
namespace {

constexpr int UI_VERSION = 12;
constexpr std::string_view FIRST_MAP = "desert_bunker";  // the first map, whose nest the others follow

struct Path { std::string now = "data/mission_layout.json"; };
ModuleState<Path> path;

const std::string& chosen(const std::string& file) { return file.empty() ? path->now : file; }

// Empty while nothing of it holds.
Value document(const Game& game, const std::string& file = "") {
  if (game.kind.boss_mode || edition().has("--ignore-mission-layout")) return {};
  return document_files::read(chosen(file));
}

// Whoever draws a map sees the hero where they put them: the free wall belongs to no mission.
bool keeps_its_hero(const Game& game) { return game.kind.free_wall || !game.fight.other_map.is_none() || game.map_id == FIRST_MAP; }

void place_plus(Game& game) {
  const auto plus = game.hud.layout_targets.find("deploy");
  if (plus == game.hud.layout_targets.end()) return;
  plus->second.node->place(written::area(game.map_profile["plus_rect"]));
  plus->second.node->scale = Vec2(1, 1);
}

bool valid(const Value& layout) {
  return runtime_layout::valid(dict_of("schema_version", 1, "hero", layout["hero"], "ui", layout["ui"], "strokes", Value::list()));
}

}  // namespace

Value hero(const Game& game) {
  const Value shared = document(game), &map = game.map_profile;
  if (!keeps_its_hero(game) && valid(shared)) return shared["hero"];
  if (game.fight.other_map.is_none() && runtime_layout::valid(map["layout"], game.map_id)) return map["layout"]["hero"];
  const double size = map["slot_scale"].real(1);
  return dict_of("position", map["hero_socket"], "scale", list_of(size, size));
}

Value saved(const Game& game, std::string_view id) {
  const Value layout = document(game), transform = layout["ui"][id];
  return runtime_layout::ui_item_supported(layout, id) && runtime_layout::transform_valid(transform) ? transform : Value();
}

std::string& runtime_path() { return path->now; }

bool save(const Game& game, const std::string& file) {
  if (game.kind.boss_mode || !game.layout_tools) return false;
  const Value shown = game.layout_tools->capture_state();
  const Value layout = dict_of("schema_version", 1, "ui_version", UI_VERSION, "hero", shown["hero"], "ui", shown["ui"]);
  return !document_files::write(dict_of(chosen(file), layout));
}

bool apply(Game& game, const std::string& file) {
  const Value layout = document(game, file);
  if (!valid(layout)) return false;
  if (game.scene.hero_socket && !keeps_its_hero(game)) runtime_layout::place(*game.scene.hero_socket, layout["hero"]);
  for (auto [id, transform] : layout["ui"].entries()) {
    const auto target = game.hud.layout_targets.find(id);
    if (target != game.hud.layout_targets.end() && runtime_layout::ui_item_supported(layout, id)) runtime_layout::put(game, *target->second.node, transform);
  }
  return true;
}

void arrange(Game& game) {
  const Value& map = game.map_profile["layout"];
  place_plus(game);
  if (!map.is_none() && !runtime_layout::apply(game, map)) journal::warn("Published runtime layout is invalid for map " + game.map_id);
  apply(game);
  if (game.fight.other_map.is_none()) return;
  place_plus(game);
  if (game.scene.hero_socket) runtime_layout::place(*game.scene.hero_socket, hero(game));
}

}  // namespace mission_layout
