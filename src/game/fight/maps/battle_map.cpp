#include "game/fight/maps/battle_map.h"
#include <cmath>
#include <optional>
#include "base/document_files.h"
#include "base/files.h"
#include "base/package.h"
#include "base/text.h"
#include "base/written.h"
#include "engine/canvas/triangles.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/maps/wall_mask.h"
#include "game/look/scene_art.h"

namespace battle_map {
namespace {

constexpr size_t LONGEST_ID = 80, MOST_CORNERS = 128;
constexpr double WIDEST = 2560, HIGHEST = 1440;
constexpr std::string_view OWN = "user:", OWN_PICTURES = "user:maps/images/";  // names of pictures in the player's folder
constexpr double LEAST_BAND = 20, LEAST_WALK = 20;   // pixels: where monsters enter, and how far they come at least

bool point(const Value& value) { return value.is_list() && value.size() == 2 && written::within(value[0], -WIDEST, WIDEST) && written::within(value[1], -HIGHEST, HIGHEST); }
bool area(const Value& value) {
  if (!value.is_list() || value.size() != 4) return false;
  for (const Value& side : value.items()) if (!written::within(side, -WIDEST, WIDEST)) return false;
  return value[2].real() > 0 && value[3].real() > 0;
}

Vec2 corner(const Value& outline, size_t which) {
  return written::point(outline[which % outline.size()]);
}

// Also when they only touch.
bool meet(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  const double across = (b - a).cross(d - c);
  if (across == 0) return false;
  const double first = (c - a).cross(d - c) / across, second = (c - a).cross(b - a) / across;
  return first >= 0 && first <= 1 && second >= 0 && second <= 1;
}

struct Range { const char* name; double least, most; bool needed = true; };
constexpr Range NUMBERS[] = {
    {"hero_scale", 0.25, 2.5}, {"hero_rotation", -360, 360}, {"hero_z_index", 1, 19}, {"parapet_z_index", 20, 90}, {"slot_scale", 0.25, 2.5, false}};
constexpr Range SPAWN[] = {{"x", 0, 1600}, {"min_y", 100, 700}, {"max_y", 100, 700}};
constexpr Range STOP[] = {{"base_x", 0, 1500}, {"lane_top", 0, 720}, {"slope", -5, 5}};

template <size_t N> bool numbers(const Value& record, const Range (&ranges)[N]) {
  for (const Range& range : ranges) {
    const bool there = record.has(range.name);
    if (there ? !written::within(record[range.name], range.least, range.most) : range.needed) return false;
  }
  return true;
}

bool way_valid(const Value& spawn, const Value& stop) {
  if (!numbers(spawn, SPAWN) || !numbers(stop, STOP) || spawn["max_y"].real() - spawn["min_y"].real() < LEAST_BAND) return false;
  for (const char* end : {"min_y", "max_y"}) {
    const double x = stop["base_x"].real() + (spawn[end].real() - stop["lane_top"].real()) * stop["slope"].real();
    if (x < 0 || x > spawn["x"].real() - LEAST_WALK) return false;
  }
  return true;
}

bool wall_valid(const Value& map) {
  if (map.has("boundary_enabled") && map["boundary_enabled"].kind() != Value::FLAG) return false;
  const Value& outline = map["parapet_outline"];
  if (!outline.is_list() || (!outline.empty() && !outline_valid(outline))) return false;
  if (map.has("boundary_strokes") && !wall_mask::valid(map["boundary_strokes"])) return false;
  return !map["boundary_enabled"].flag() || wall_mask::has_area(map);
}

}  // namespace

// Beside a developer's maps lies the note which of them is the active one.
bool valid_id(std::string_view id) {
  return std::string(id) + ".json" != ACTIVE && !id.empty() && id.size() <= LONGEST_ID && id.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_-") == std::string_view::npos;
}

bool outline_valid(const Value& outline) {
  const size_t count = outline.size();
  if (!outline.is_list() || count < 3 || count > MOST_CORNERS) return false;
  std::vector<Vec2> corners;
  for (size_t i = 0; i < count; i++) {
    if (!point(outline[i])) return false;
    corners.push_back(corner(outline, i));
  }
  for (size_t i = 0; i < count; i++) {
    if (corner(outline, i).distance(corner(outline, i + 1)) < 1) return false;
    for (size_t j = i + 2; j < count; j++) {
      if (i == 0 && j == count - 1) continue;  // the last side ends where the first begins
      if (meet(corners[i], corners[i + 1], corners[j], corner(outline, j + 1))) return false;
    }
  }
  double twice_its_area = 0;
  for (size_t i = 0; i < count; i++) twice_its_area += corners[i].cross(corner(outline, i + 1));
  return twice_its_area != 0 && triangles::fill(corners).size() == 3 * (count - 2);
}

bool valid(const Value& map) {
  const Value& canvas = map["canvas_size"];
  if (canvas.size() != 2 || canvas[0].real() != 1280 || canvas[1].real() != 720 || map["background_file"].text().empty()) return false;
  for (const char* place : {"hero_socket", "bunker_hit", "muzzle_offset", "recoil_direction"}) if (!point(map[place])) return false;
  for (const char* box : {"hero_visible_rect", "plus_rect"}) if (!area(map[box])) return false;
  return numbers(map, NUMBERS) && wall_valid(map) && way_valid(map["enemy_spawn"], map["enemy_stop"]);
}

std::string own_maps() { return files::user("maps/"); }

Value catalog(Value maps, const std::string& folder) {
  for (const std::string& name : document_files::list(folder)) {
    if (name == ACTIVE) continue;
    const Value document = document_files::read(document_files::below(folder, name)), &map = document["profile"];
    const std::string id = document["id"].id();
    if (document["schema_version"].real() != 1 || !valid_id(id) || !valid(map)) continue;
    if (!maps.has(id) || map["art_revision"].whole() >= maps[id]["art_revision"].whole()) maps.set(id, map);
  }
  return maps;
}

Value published(const std::string& id) {
  const Value map = catalog(Value::dict(), PUBLISHED)[id];
  return runtime_layout::valid(map["layout"], id) ? map : Value();
}

bool is_own(std::string_view name) { return text::begins(name, OWN); }
std::string picture_file(const std::string& name) { return package::owns(name) || is_own(name) ? name : scene_art::ROOT + name; }

Picture picture(const std::string& name) {
  const std::string file = picture_file(name), kind = text::lower(file.substr(std::min(file.size(), file.rfind('.') + 1)));
  const bool known = kind == "png" || kind == "jpg" || kind == "jpeg" || kind == "webp";
  if (!known || text::contains(file, "..")) return {};
  if (!is_own(file)) return pictures::has(file) ? pictures::load(file) : Picture();
  if (!text::begins(file, OWN_PICTURES)) return {};
  const auto bytes = files::read(files::user(file.substr(OWN.size())));
  return bytes ? pictures::decode(*bytes).value_or(Picture()) : Picture();
}

Picture field(const Value& stage) { return picture(published(stage["map_id"].text())["background_file"].text()); }

}  // namespace battle_map
