#include "game/rules/boss_parts.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/package.h"
#include "base/text.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/state_rules.h"

namespace boss_parts {
namespace {

// The first boss of the hunts with this id; none when there is none.
Value record_of(const std::string& boss_id) {
  const Value bosses = expedition_rules::bosses();
  for (const auto& boss : bosses.items()) if (boss["monster"].text() == boss_id) return boss;
  return {};
}

}  // namespace

Value config() { return package::document("data/boss_parts.json"); }
Value parts() { return config()["parts"]; }

std::vector<std::string> boss_ids() {
  std::vector<std::string> ids;
  const Value bosses = expedition_rules::bosses(), rules = config()["bosses"];
  for (const auto& boss : bosses.items()) if (rules.has(boss["monster"].text())) ids.push_back(boss["monster"].text());
  return ids;
}

std::string boss_of_stage(const std::string& stage_id) {
  const std::string id = expedition_rules::boss(stage_id)["monster"].text();
  return config()["bosses"].has(id) ? id : "";
}

std::string stage_of_boss(const std::string& boss_id) {
  const Value bosses = expedition_rules::bosses();
  for (size_t i = 0; i < bosses.size(); i++) if (bosses[i]["monster"].text() == boss_id) return format::fill("stage_%02d", i + 1);
  return "";
}

bool known(const std::string& boss_id, const std::string& part) {
  const Value rules = config();
  return rules["bosses"].has(boss_id) && rules["parts"].lists(part);
}

int64_t count(const Value& state, const std::string& boss_id, const std::string& part) { return state["boss_parts"][boss_id][part].whole(); }

int pieces(const Value& state, const std::string& boss_id) {
  int held = 0;
  const Value kinds = parts();
  for (const auto& part : kinds.items()) held += count(state, boss_id, part.text()) > 0;
  return held;
}

void add(Value& state, const std::string& boss_id, const std::string& part, int64_t amount) {
  if (amount != 0 && known(boss_id, part)) state.set("boss_parts", boss_id, part, state_rules::sum(count(state, boss_id, part), amount));
}

int64_t sellable(const Value& state, const std::string& boss_id, const std::string& part) {
  return std::max<int64_t>(0, count(state, boss_id, part) - 1);
}

Value roll_drop(Value& state, const std::string& stage_id, Random& random) {
  const std::string boss = boss_of_stage(stage_id);
  if (boss.empty() || !random.chance(config()["drop_chance"].real(0.1))) return Value::dict();
  const Value kinds = parts();
  const std::string part = kinds[random.whole(0, int64_t(kinds.size()) - 1)].text();
  add(state, boss, part);
  return dict_of("boss", boss, "part", part);
}

Modifiers modifiers(const Value& state) {
  Modifiers found;
  if (state["boss_parts"].empty()) return found;
  const Value bosses = config()["bosses"];
  for (const auto& [boss, rule] : bosses.entries()) {
    const int held = pieces(state, boss);
    for (const auto& set : rule["sets"].items()) if (set["pieces"].whole() <= held) append(found, modifiers_of(set["modifiers"]));
  }
  return found;
}

std::string boss_name(const std::string& boss_id, bool full) {
  const Value boss = record_of(boss_id);
  if (boss.is_none()) return text::words_from_id(boss_id);
  return full && boss.has("full_name") ? boss["full_name"].text() : boss["name"].text();
}

std::string part_name(const std::string& boss_id, const std::string& part) {
  const Value names = config()["part_names"];
  return locale::translate(boss_name(boss_id)) + " - " + locale::translate(names[part].text(text::words_from_id(part)));
}

std::string icon_path(const std::string& boss_id, const std::string& part) {
  const std::string own = config()["icon_folder"].text() + "/" + boss_id + "_" + part + ".png";
  if (known(boss_id, part) && package::has(own)) return own;  // ids of market goods come from other players
  const Value boss = record_of(boss_id);
  return boss.is_none() ? "assets/ui/imagegen_v0769/base/lock.png" : "assets/items/materials/" + boss["material"].text() + ".png";
}

Value set_lines(const Value& state) {
  Value lines = Value::list();
  const Value bosses = config()["bosses"];
  for (const auto& boss : boss_ids()) {
    const int held = pieces(state, boss);
    Value sets = Value::list();
    for (const auto& set : bosses[boss]["sets"].items())
      sets.push(dict_of("pieces", set["pieces"], "label", set["label"], "active", held >= set["pieces"].whole()));
    lines.push(dict_of("boss", boss, "stage_id", stage_of_boss(boss), "name", boss_name(boss, true), "pieces", held, "sets", sets));
  }
  return lines;
}

}  // namespace boss_parts
