#include "game/fight/gains/run_shop.h"
#include "base/module_state.h"
#include "base/package.h"

namespace run_shop {
namespace {

struct Word { const char* effect; ShopItem::Use use; };
constexpr Word USES[] = {{"book", ShopItem::BOOK}, {"timed", ShopItem::TIMED}, {"heal", ShopItem::HEAL}, {"choice", ShopItem::CHOICE}, {"candy", ShopItem::CANDY}, {"store", ShopItem::STORE}};

ShopItem read(const std::string& id, const Value& data) {
  ShopItem item{id, data["label"].text(id), data["icon"].text(), {data["description"].text(), data}};
  for (const Word& word : USES) if (data["effect"].text() == word.effect) item.use = word.use;
  item.silver = int(data["silver_cost"].whole());
  item.xp = int(data["xp"].whole());
  item.most_uses = int(data["max_uses"].whole());
  item.wood = int(data["wood"].whole());
  item.wood_least = int(data["wood_min"].whole());
  item.wood_most = int(data["wood_max"].whole());
  item.value = data["value"].real();
  item.later = data["regen_value"].real();
  item.seconds = data["duration"].real();
  item.rest = data["cooldown"].real();
  item.modifiers = modifiers_of(data["modifiers"]);
  return item;
}

}  // namespace

const std::vector<ShopItem>& items() {
  static ReadOnce<std::vector<ShopItem>> all([] {
    std::vector<ShopItem> found;
    for (const auto& [id, data] : package::document("data/run_economy.json")["shop"].entries()) {
      found.push_back(read(id, data));
      found.back().place = found.size() - 1;
    }
    return found;
  });
  return *all;
}

const ShopItem* find(std::string_view id) {
  for (const ShopItem& item : items()) if (item.id == id) return &item;
  return nullptr;
}

}  // namespace run_shop
