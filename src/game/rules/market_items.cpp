#include "game/rules/market_items.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "base/ui_translation.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/boss_parts.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_order.h"
#include "game/rules/state_rules.h"
#include "game/rules/stash_rules.h"

namespace market_items {
namespace {

constexpr int64_t MOST_PARTS = 1000;

// A piece may have lain in a mail since an older game: it is brought up to date like those in the stash.
bool deliver_gear(Value& state, const std::string& uid, Value piece) {
  if (state["gear"].has(uid) || int(state["gear"].size()) >= stash_rules::pages(state) * stash_rules::ON_A_PAGE) return false;
  Value order = Value::list();  // all others by name, so that the new piece is listed last
  for (const auto& other : stash_rules::ordered_ids(state)) order.push(other);
  order.push(uid);
  attribute_rules::migrate_stat_entries(piece);
  gear::migrate_instance(piece, uid);
  state.set("gear", uid, std::move(piece));
  state.set("gear_order", order);
  return true;
}

// The English parts of an item's name: a boss part has two.
std::vector<std::string> names(const Value& item) {
  const std::string what = kind(item);
  if (what == "produce") return {farm_rules::config()["crops"][item["crop"].text()]["name"].text()};
  if (what == "material") return {materials()[item["id"].text()]["name"].text()};
  if (what == "boss_part") return {boss_parts::boss_name(item["boss"].text()), boss_parts::config()["part_names"][item["part"].text()].text()};
  return {gear::look_name(item.has("gear") ? item["gear"] : item)};
}

bool deliver_produce(Value& state, const std::string& crop, int64_t quantity) {
  farm_rules::initialize(state);
  const int64_t held = state["farm"]["produce"][crop].whole();
  if (held > farm_rules::LIMIT - quantity) return false;
  state.set("farm", "produce", crop, held + quantity);
  return true;
}

}  // namespace

Value materials() { return package::document("data/market_materials.json"); }

int64_t count(const Value& state, const std::string& id) {
  const std::string bucket = materials()[id]["bucket"].text();
  return bucket == "currency" ? state[id].whole() : state[bucket][id].whole();
}

bool add(Value& state, const std::string& id, int64_t quantity) {
  const Value known = materials();
  if (!known.has(id) || quantity < 1 || quantity > state_rules::MOST) return false;
  const int64_t held = count(state, id);
  if (held > state_rules::MOST - quantity) return false;
  const auto& bucket = known[id]["bucket"].text();
  if (bucket == "currency") state.set(id, held + quantity); else state.set(bucket, id, held + quantity);
  return true;
}

std::string kind(const Value& item) { return item["kind"].text("gear"); }

std::string title(const Value& item) {
  const std::string what = kind(item);
  if (what == "produce") return locale::translate(farm_rules::config()["crops"][item["crop"].text()]["name"].text());
  if (what == "material") return locale::translate(materials()[item["id"].text()]["name"].text());
  if (what == "boss_part") return boss_parts::part_name(item["boss"].text(), item["part"].text());
  return gear::definition(item.has("gear") ? item["gear"] : item, gear::config()).display_name;
}

std::string icon(const Value& item) {
  const std::string what = kind(item);
  if (what == "produce") return farm_rules::config()["crops"][item["crop"].text()]["icon"].text();
  if (what == "material") return materials()[item["id"].text()]["icon"].text();
  if (what == "boss_part") return boss_parts::icon_path(item["boss"].text(), item["part"].text());
  const auto& piece = item.has("gear") ? item["gear"] : item;
  const auto& slot = piece["slot"].text();
  const bool wayfarer = piece["appearance"].text() == "wayfarer";
  const std::string path = wayfarer ? "assets/items/wayfarer_v087/" + slot + ".png" : "assets/items/gear/" + slot + "_v1.png";
  return gear::is_slot(slot) && package::has(path) ? path : "assets/ui/imagegen_v0769/base/loadout.png";
}

std::string name_th(const Value& item) {
  auto parts = names(item);
  for (auto& part : parts) if (std::string thai = ui_translation::translate(part); !thai.empty()) part = thai;
  return text::join(parts, " - ");
}

bool attachment_valid(const Value& item) {
  if (!item.is_dict()) return false;
  const auto& what = item["kind"].text();
  const auto& quantity = item["quantity"];
  if (what == "gear") return !item["uid"].text().empty() && gear::valid(item["gear"]);
  if (what == "produce") return farm_rules::config()["crops"].has(item["crop"].text()) && maths::is_whole(quantity, 1, farm_rules::LIMIT);
  if (what == "material") return materials().has(item["id"].text()) && maths::is_whole(quantity, 1, state_rules::MOST);
  if (what == "boss_part") return boss_parts::known(item["boss"].text(), item["part"].text()) && maths::is_whole(quantity, 1, MOST_PARTS);
  return false;
}

bool deliver(Value& state, const Value& item) {
  if (!attachment_valid(item)) return false;
  const std::string what = kind(item);
  const int64_t quantity = item["quantity"].whole();
  if (what == "gear") return deliver_gear(state, item["uid"].text(), item["gear"]);
  if (what == "produce") return deliver_produce(state, item["crop"].text(), quantity);
  if (what == "material") return add(state, item["id"].text(), quantity);
  boss_parts::add(state, item["boss"].text(), item["part"].text(), quantity);
  return true;
}

void take_out(Value& state, const Value& item) {
  const std::string what = kind(item);
  const int64_t quantity = item["quantity"].whole(1);
  if (what == "gear") return gear_order::take_out(state, item["uid"].text());
  if (what == "boss_part") return boss_parts::add(state, item["boss"].text(), item["part"].text(), -quantity);
  if (what == "produce") return state.set("farm", "produce", item["crop"].text(), state["farm"]["produce"][item["crop"].text()].whole() - quantity);
  const std::string id = item["id"].text(), bucket = materials()[id]["bucket"].text();
  if (bucket == "currency") state.set(id, count(state, id) - quantity); else state.set(bucket, id, count(state, id) - quantity);
}

}  // namespace market_items
