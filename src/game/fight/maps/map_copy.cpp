#include "game/fight/maps/map_copy.h"
#include <algorithm>
#include "base/document_files.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/maps/map_store.h"
#include "game/fight/maps/runtime_layout.h"

namespace map_copy {
namespace {

struct Group { const char* name; std::vector<const char*> fields; };
const Group GROUPS[] = {
    {"placement", {"hero_socket", "slot_scale", "plus_rect"}},
    {"route", {"bunker_hit", "enemy_spawn", "enemy_stop"}},
    {"boundary", {"boundary_enabled", "parapet_outline", "boundary_strokes"}},
};

const Group* find(const std::string& name) {
  const auto found = std::find_if(std::begin(GROUPS), std::end(GROUPS), [&name](const Group& group) { return group.name == name; });
  return found == std::end(GROUPS) ? nullptr : found;
}
bool among(const Groups& groups, const char* name) { return std::find(groups.begin(), groups.end(), name) != groups.end(); }

void copy_field(Value& map, const Value& source, const std::string& field) {
  if (field == "boundary_strokes" && !source.has(field)) map.erase(field);
  else map.set(field, field == "slot_scale" && !source.has(field) ? Value(1.0) : source[field]);
}

// Gathers what shall be written; the first thing that is wrong ends it.
struct Batch {
  const Value& source;
  const Groups& groups;
  const Places& places;
  Value documents = Value::dict(), maps = Value::dict();
  std::string error;

  bool refuse(const std::string& why) {
    error = why;
    return false;
  }

  bool add_map(const std::string& id, const Value& map) {
    const Value merged = merge_profile(map, source, groups);
    if (!battle_map::valid_id(id) || !battle_map::valid(merged) || !battle_map::picture(merged["background_file"].text())) return refuse("Invalid map: " + id);
    documents.set(document_files::below(places.maps, id + ".json"), map_store::document(id, merged));
    maps.set(id, merged);
    return true;
  }

  bool add_published(const std::string& id) {
    const std::string path = document_files::below(places.published, id + ".json");
    if (!document_files::has(path)) return true;
    Value document = document_files::read(path);
    if (!document["profile"].is_dict()) return refuse("Unreadable campaign map: " + id);
    document.set("profile", merge_profile(document["profile"], source, groups));
    if (!map_store::publish_errors(id, document["profile"]).empty()) return refuse("Invalid campaign map: " + id);
    documents.set(path, document);
    return true;
  }

  bool add_layouts(const std::string& folder) {
    for (const std::string& name : document_files::list(folder)) {
      const Value layout = document_files::read(document_files::below(folder, name));
      const std::string map = layout["map"].id();
      if (!maps.has(map)) continue;
      if (!runtime_layout::valid(layout, map)) return refuse("Invalid UI layout: " + name);
      documents.set(document_files::below(places.layouts, name), merge_layout(layout, source, groups));
    }
    return true;
  }

  bool add_all(const Value& targets) {
    for (const auto& [id, map] : targets.entries()) if (!add_map(id, map) || !add_published(id)) return false;
    const bool shown = among(groups, "placement") || among(groups, "boundary");
    if (shown && (!add_layouts(places.game_layouts) || !add_layouts(places.layouts))) return false;
    documents.set(places.open_layout_file, merge_layout(places.open_layout, source, groups));
    return true;
  }
};

}  // namespace

Value merge_profile(Value map, const Value& source, const Groups& groups) {
  for (const std::string& name : groups)
    if (const Group* group = find(name)) for (const char* field : group->fields) copy_field(map, source, field);
  if (map["layout"].is_dict()) map.set("layout", merge_layout(map["layout"], source, groups));
  return map;
}

Value merge_layout(Value layout, const Value& source, const Groups& groups) {
  if (among(groups, "placement")) {
    const double scale = source["slot_scale"].real(1);
    layout.set("hero", "position", source["hero_socket"]);
    layout.set("hero", "scale", list_of(scale, scale));
    if (layout["ui"].has("deploy")) layout.set("ui", "deploy", "position", list_of(source["plus_rect"][0], source["plus_rect"][1]));
  }
  if (among(groups, "boundary")) layout.set("foreground_enabled", source["boundary_enabled"].flag());
  return layout;
}

Copied apply(const Value& maps, const Value& source, const Groups& groups, const Places& places) {
  if (groups.empty()) return {.error = "Choose at least one group."};
  for (const std::string& name : groups) if (!find(name)) return {.error = "Unknown group."};
  Batch batch{source, groups, places};
  if (!batch.add_all(maps)) return {.error = batch.error};
  if (const auto failure = document_files::write(batch.documents)) return {.error = failure->words};
  return {.maps = batch.maps};
}

}  // namespace map_copy
