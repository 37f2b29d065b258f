#include "game/fight/maps/runtime_layout.h"
#include <cmath>
#include "base/maths.h"
#include "base/written.h"
#include "game/hub/game.h"

namespace runtime_layout {
namespace {

constexpr double FARTHEST = 2560, SMALLEST_SCALE = 0.25, LARGEST_SCALE = 2.5;
constexpr double SOFT_RIM = 0.12;  // of a brush: there it covers less and less

// Since which version of the HUD a stored layout knows where these stand. All others: from the first.
struct Since { int version; std::initializer_list<std::string_view> ids; };
const Since SINCE[] = {
    {12, {"stats", "skill_0", "skill_1", "skill_2", "skill_3", "hud_inventory", "item_bag", "field_shop"}},
    {9, {"speed"}},
    {8, {"stat_choices", "wave", "bunker_hp", "headshot", "hint", "hud", "card_strip", "version", "menu", "field_loadout", "currency_menu"}},
};

bool pair_within(const Value& value, double least, double most) {
  return value.is_list() && value.size() == 2 && written::within(value[0], least, most) && written::within(value[1], least, most);
}

// Counts its points on top of `points`.
bool stroke_valid(const Value& stroke, size_t& points) {
  if (stroke["erase"].kind() != Value::FLAG || !pair_within(stroke["radius"], 0.0001, 4) || !stroke["points"].is_list()) return false;
  points += stroke["points"].size();
  if (points > MAX_POINTS) return false;
  for (const Value& point : stroke["points"].items()) if (!pair_within(point, -0.1, 1.1)) return false;
  return true;
}

// ---- the hero's mask: 1 shows, 0 hides ----

using Mask = std::vector<float>;

void stamp(Mask& mask, Vec2 at, Vec2 radius, bool erase) {
  Vec2 centre = at * MASK_SIZE, reach = radius * MASK_SIZE;
  auto first = [](float n) { return std::max(0, int(std::floor(n))); };
  auto last = [](float n) { return std::min(MASK_SIZE - 1, int(std::ceil(n))); };
  for (int y = first(centre.y - reach.y); y <= last(centre.y + reach.y); y++) {
    for (int x = first(centre.x - reach.x); x <= last(centre.x + reach.x); x++) {
      float distance = ((Vec2(x + 0.5, y + 0.5) - centre) / reach).length();
      if (distance > 1) continue;
      float cover = std::min((1 - distance) / float(SOFT_RIM), 1.0f);
      float& pixel = mask[size_t(y * MASK_SIZE + x)];
      pixel = erase ? std::min(pixel, 1 - cover) : std::max(pixel, cover);
    }
  }
}

Image picture_of(const Mask& mask) {
  Image image(MASK_SIZE, MASK_SIZE);
  for (int y = 0; y < MASK_SIZE; y++) {
    for (int x = 0; x < MASK_SIZE; x++) {
      uint8_t* pixel = image.row(y) + x * 4;
      pixel[0] = pixel[1] = pixel[2] = uint8_t(maths::round(mask[size_t(y * MASK_SIZE + x)] * 255));
      pixel[3] = 255;
    }
  }
  return image;
}

Material material_of(const Image& mask) {
  if (mask.empty()) return {};
  return Material::of("hero_visibility", "sampler2D visibility_mask; vec4 content_uv = vec4(0.0, 0.0, 1.0, 1.0)",
                      "return vec4(color.rgb, color.a * texture(visibility_mask, content_uv.xy + uv * content_uv.zw).r);")
      .set("visibility_mask", Picture(mask));
}

}  // namespace

void place(Item& item, const Value& transform) {
  item.position = written::point(transform["position"]);
  item.scale = written::point(transform["scale"]);
}

void put(const Game& game, Control& part, const Value& transform) {
  place(part, transform);
  if (game.hud.room.small) part.position = part.above<Item>()->to_own(game.to_global(part.position));
}

bool transform_valid(const Value& transform) {
  return pair_within(transform["position"], -FARTHEST, FARTHEST) && pair_within(transform["scale"], SMALLEST_SCALE, LARGEST_SCALE);
}

bool valid(const Value& layout, std::string_view map_id) {
  if (!layout["schema_version"].is_number() || layout["schema_version"].real() != 1) return false;
  if (!map_id.empty() && layout["map"].text() != map_id) return false;
  if (!transform_valid(layout["hero"]) || !layout["ui"].is_dict() || !layout["strokes"].is_list()) return false;
  for (auto [id, transform] : layout["ui"].entries()) if (!transform_valid(transform)) return false;
  size_t points = 0;
  for (const Value& stroke : layout["strokes"].items()) if (!stroke_valid(stroke, points)) return false;
  return true;
}

bool ui_item_supported(const Value& layout, std::string_view id) {
  int64_t version = layout["ui_version"].whole(1);
  for (const Since& since : SINCE) if (std::find(since.ids.begin(), since.ids.end(), id) != since.ids.end()) return version >= since.version;
  return true;
}

Image hero_mask(const Value& strokes) {
  if (strokes.empty()) return {};
  Mask mask(size_t(MASK_SIZE * MASK_SIZE), 1.0f);
  for (const Value& stroke : strokes.items()) {
    for (const Value& point : stroke["points"].items()) stamp(mask, written::point(point), written::point(stroke["radius"]), stroke["erase"].flag());
  }
  return picture_of(mask);
}

void fit_mask(Item& hero, const Picture& shown) {
  if (hero.material && hero.material.name() == "hero_visibility") hero.material.set("content_uv", shown.content());
}

void register_layout(Game& game, const std::string& id, const std::string& title, Control& node) { game.hud.layout_targets[id] = {title, &node}; }

void forget_layouts(Game& game, const Control& whole) {
  std::erase_if(game.hud.layout_targets, [&whole](const auto& target) { return target.second.node->is_below(whole); });
}

Control& group_layout(Game& game, const std::string& id, const std::string& title, Rect at, std::initializer_list<Control*> parts) {
  Control& group = (parts.size() ? *(*parts.begin())->parent() : game).add<Control>();
  group.place(at);
  for (Control* part : parts) {
    part->position -= at.place();
    part->move_to(group);
  }
  register_layout(game, id, title, group);
  return group;
}

bool apply(Game& game, const Value& layout) {
  if (!valid(layout, game.map_id)) return false;
  if (game.scene.hero_socket) place(*game.scene.hero_socket, layout["hero"]);
  for (auto [id, transform] : layout["ui"].entries()) {
    auto target = game.hud.layout_targets.find(id);
    if (target != game.hud.layout_targets.end() && ui_item_supported(layout, id)) put(game, *target->second.node, transform);
  }
  const Value& of_map = game.map_profile["boundary_enabled"];
  if (game.scene.parapet) game.scene.parapet->visible = (of_map.is_none() ? layout["foreground_enabled"] : of_map).flag();
  if (game.scene.hero) {
    game.scene.hero->material = material_of(hero_mask(layout["strokes"]));
    fit_mask(*game.scene.hero, game.scene.hero_texture);
  }
  return true;
}

}  // namespace runtime_layout
