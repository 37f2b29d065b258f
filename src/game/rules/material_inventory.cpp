#include "game/rules/material_inventory.h"
#include "base/locale.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/inventory_rules.h"

namespace material_inventory {

std::string icon_path(const std::string& id) {
  if (id == "set_stone") return "assets/ui/v086/set_stone.png";
  const bool newer = id == "mithril" || id == "aetherite" || id == "account_exp";
  return (newer ? "assets/items/v081/" : "assets/items/materials/") + id + ".png";
}

bool is_boss_material(const std::string& id) {
  const Value bosses = expedition_rules::bosses();
  for (const auto& boss : bosses.items()) if (boss["material"].text() == id) return true;
  return false;
}

std::vector<Entry> entries(const Value& state) {
  std::vector<Entry> found;
  auto add = [&](const std::string& id, const std::string& name, int64_t count, const std::string& note) {
    if (count > 0) found.push_back({id, name, count, note});
  };
  add("iron", locale::translate("Iron"), state["iron"].whole(), locale::translate("Equipment upgrade material"));
  const Value bosses = expedition_rules::bosses(), catalog = inventory_rules::catalog();
  for (const auto& boss : bosses.items()) {
    const auto& id = boss["material"].text();
    add(id, locale::translate(boss["material_name"].text()), state["materials"][id].whole(),
        locale::translate("Boss material / " + boss["name"].text()));
  }
  for (const char* id : {"mithril", "aetherite", "set_stone"})
    add(id, locale::translate(catalog[id]["name"].text()), inventory_rules::count(state, id), locale::translate(catalog[id]["description"].text()));
  return found;
}

}  // namespace material_inventory
