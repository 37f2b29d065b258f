#include "game/goods/item_names.h"
#include <algorithm>
#include "base/text.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/farm_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/market_items.h"

namespace item_names {
namespace {

// Nobody pays with it, but rewards and mails name it like the others.
constexpr Currency EXPERIENCE = {"account_exp", "EXP", "assets/items/v081/account_exp.png", rgb(0x5cb878)};
constexpr Color MATERIAL = rgb(0x8fa0b2), CROP = rgb(0x58a36a), FOOD = rgb(0xe59a3f);
constexpr const char* PARCEL = "assets/ui/imagegen_v0769/base/item.png";

const Currency* currency(std::string_view id) {
  if (id == EXPERIENCE.id) return &EXPERIENCE;
  auto found = std::find_if(CURRENCIES.begin(), CURRENCIES.end(), [id](const Currency& one) { return id == one.id; });
  return found == CURRENCIES.end() ? nullptr : &*found;
}

// Its entry in the catalogue that has it, with "name" and "icon".
struct Entry { Value facts; Color tone; };
Entry entry(const std::string& id) {
  const Value items = inventory_rules::catalog(), materials = market_items::materials(), farm = farm_rules::config();
  const Value& item = items[id];
  if (!item.is_none()) return {item, item.has("tier") ? rarity_ui::color(item["tier"].text()) : MATERIAL};
  if (materials.has(id)) return {materials[id], MATERIAL};
  if (farm["crops"].has(id)) return {farm["crops"][id], CROP};
  if (farm["foods"].has(id)) return {farm["foods"][id], FOOD};
  return {{}, MATERIAL};
}

}  // namespace

Text name(const std::string& id) {
  if (const Currency* known = currency(id)) return english(known->name);
  return english(entry(id).facts["name"].text(text::first_upper(text::replace(id, "_", " "))));
}

std::string icon(const std::string& id) {
  if (const Currency* known = currency(id)) return known->icon;
  return entry(id).facts["icon"].text(PARCEL);
}

Color tone(const std::string& id) {
  const Currency* known = currency(id);
  return known ? known->tone : entry(id).tone;
}

}  // namespace item_names

namespace {

struct Reward { Text name; std::string icon; Color tone; int64_t amount; };

std::vector<Reward> read(const Value& rewards) {
  std::vector<Reward> found;
  for (const auto& [id, amount] : rewards.entries()) {
    if (amount.whole() > 0) found.push_back({item_names::name(id), item_names::icon(id), item_names::tone(id), amount.whole()});
  }
  for (const Value& item : rewards.items()) {
    const std::string& tier = item["gear"]["tier"].text();
    const Color tone = tier.empty() ? item_names::tone(item["id"].text(item["crop"].text())) : rarity_ui::color(tier);
    found.push_back({exact(market_items::title(item)), market_items::icon(item), tone, item["quantity"].whole(1)});
  }
  return found;
}

}  // namespace

void reward_tiles(Pages& game, Node& parent, Rect at, const Value& rewards) {
  constexpr float GAP = 0.14f;  // as a share of a tile
  const std::vector<Reward> all = read(rewards);
  const float side = std::min(at.height, at.width / (float(all.size()) * (1 + GAP) - GAP));
  float x = at.x;
  for (const Reward& reward : all) {
    Panel& tile = glowing(parent, {x, at.y + (at.height - side) / 2, side, side}, side / 5, side / 8, reward.tone);
    tile.tip = reward.name;
    tile.pointer = Pointer::PASS;
    icon_visual::shadow(game.picture(tile, reward.icon, {side * 0.14f, side * 0.07f, side * 0.72f, side * 0.72f}));
    const int size = std::clamp(int(side * 0.26f), 12, 22);
    Label& amount = game.label(tile, exact("×" + format::grouped(reward.amount)), {3, side - float(size) - 6, side - 8, float(size) + 5}, size).aligned(Across::RIGHT);
    ui_fonts::item_count(amount);
    thai_wrap::fit(amount, size, 10, 1);
    x += side * (1 + GAP);
  }
}
