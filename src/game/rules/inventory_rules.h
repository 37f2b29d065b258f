// Items that stack: forge materials and card boxes, with their packaged catalogue, and the gold page's fixed exchanges.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace inventory_rules {

struct Category { const char* key; const char* label; };
inline constexpr std::array<Category, 4> CATEGORIES = {{{"all", "All"}, {"cards", "Cards"}, {"diamonds", "Cash"}, {"food", "Food"}}};

// What one unit of an exchange costs and gives.
struct Exchange { const char* id; const char* pays; int64_t cost; const char* receives; int64_t amount; bool item; };
inline constexpr std::array<Exchange, 7> EXCHANGES = {{
  {"diamonds",         "coins",    1,    "diamonds",         1000, false},
  {"gold",             "diamonds", 1,    "coins",            1000, false},
  {"tickets",          "coins",    1,    "tickets",          1,    false},
  {"iron",             "coins",    1,    "iron",             1000, false},
  {"pick_axes",        "diamonds", 1,    "pick_axes",        100,  false},
  {"card_box_rare_sr", "coins",    1000, "card_box_rare_sr", 1,    true},
  {"card_box_ssr",     "coins",    5000, "card_box_ssr",     1,    true},
}};

Value catalog();  // item id -> {name, description, icon, category, use, box_id, tier, cards_per_pack}
void initialize(Value& state);
int64_t count(const Value& state, const std::string& id);
// Refuses unknown items and counts beyond the limit; does not save.
bool add(Value& state, const std::string& id, int64_t amount);
bool exchange(PlayerProfile& profile, const std::string& id, int64_t quantity = 1);
int64_t most_exchanged(const Value& state, const std::string& id);  // at once: what can be paid and held
bool valid(const Value& state);

}  // namespace inventory_rules
