#include "game/fight/maps/map_store.h"
#include "base/document_files.h"
#include "base/text.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/maps/wall_mask.h"

namespace map_store {

Value document(const std::string& id, const Value& map) { return dict_of("schema_version", 1, "id", id, "profile", map); }

bool save(const std::string& id, const Value& map, const std::string& folder) {
  if (!battle_map::valid_id(id) || !battle_map::valid(map) || !battle_map::picture(map["background_file"].text())) return false;
  return !document_files::write(dict_of(document_files::below(folder, id + ".json"), document(id, map)));
}

std::vector<std::string> publish_errors(const std::string& id, const Value& map) {
  std::vector<std::string> errors;
  const auto check = [&errors](bool good, const char* words) { if (!good) errors.emplace_back(words); };
  check(battle_map::valid_id(id), "Map ID is invalid.");
  check(battle_map::valid(map), "Map route, slots, or coordinates are invalid.");
  if (!battle_map::valid(map)) return errors;
  check(bool(battle_map::picture(map["background_file"].text())), "Background image is missing or unreadable.");
  check(map["boundary_enabled"].flag() && wall_mask::has_area(map), "Enable a bunker mask before publishing.");
  check(runtime_layout::valid(map["layout"], id), "Save a valid hero/UI layout for this map before publishing.");
  return errors;
}

// The picture and the document go as one, or a map that is published anew could keep its old places under a new picture.
Published publish(const std::string& id, const Value& map, const std::string& folder, const std::string& picture_folder) {
  if (auto errors = publish_errors(id, map); !errors.empty()) return {.errors = std::move(errors)};
  Published result{.path = document_files::below(folder, id + ".json"), .map = map};
  result.map.set("layout", "map", id);
  std::vector<file_batch::Draft> drafts;
  std::string background = battle_map::picture_file(map["background_file"].text());
  if (battle_map::is_own(background)) {
    const std::string png = battle_map::picture(background).image().png();
    if (png.empty()) return {.errors = {"Background image could not be decoded."}};
    background = document_files::below(picture_folder, id + "/background.png");
    drafts.push_back({background, png});
  }
  result.map.set("background_file", background);
  Value written = document(id, result.map);
  written.set("published_version", 1);
  drafts.push_back(document_files::draft(result.path, written));

  const auto failure = document_files::write(drafts);
  pictures::read_again(background);
  if (!failure) return result;
  const bool of_picture = text::ends(failure->path, "/background.png");
  return {.errors = {of_picture ? "Published background folder is not writable." : "Published map file is not writable."}};
}

}  // namespace map_store
