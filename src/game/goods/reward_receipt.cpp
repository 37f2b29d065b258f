#include "game/goods/reward_receipt.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/collection_entry.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/item_names.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/look/card_textures.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/collection_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"

namespace reward_receipt {
namespace {

constexpr const char* TIED = "\u00a0";  // a stat and its number stay on one line

// The sums of two lists of bonuses side by side, in the order in which they first occur.
class Gains {
 public:
  void add(const Modifiers& modifiers, double times) {
    for (const Modifier& m : modifiers) {
      auto same = [&](const Modifier& known) { return known.stat == m.stat && known.operation == m.operation; };
      auto known = std::find_if(sums_.begin(), sums_.end(), same);
      if (known == sums_.end()) known = sums_.insert(sums_.end(), {m.stat, m.operation, 0});
      known->value += m.value * times;
    }
  }
  std::string words() const {
    std::vector<std::string> parts;
    for (const Modifier& sum : sums_) {
      if (maths::near(sum.value, 0)) continue;
      bool percent = sum.operation == Modifier::PERCENT || is_point_stat(sum.stat);
      std::string name = gear_stat_text::stat_name(name_of(sum.stat));
      parts.push_back(text::replace(name, " ", TIED) + TIED + gear_stat_text::signed_number(sum.value * (percent ? 100 : 1)) + (percent ? "%" : ""));
    }
    return text::join(parts, " · ");
  }

 private:
  Modifiers sums_;
};

}  // namespace

std::vector<RewardEntry> delta(const Value& before, const Value& after) {
  std::vector<RewardEntry> gained;
  auto held = [](const Value& count) { return std::max<int64_t>(0, count.whole()); };  // a server may say anything
  auto add = [&](const std::string& id, std::string name, int64_t amount) {
    if (amount > 0) gained.push_back({std::move(name), item_names::icon(id), amount, item_names::tone(id)});
  };
  for (const auto& item : item_names::CURRENCIES) add(item.id, item.name, held(after[item.id]) - held(before[item.id]));
  const Value catalog = inventory_rules::catalog();
  for (const auto& [id, count] : after["item_inventory"].entries()) {
    add(id, catalog[id]["name"].text(id), held(count) - held(before["item_inventory"][id]));
  }
  return gained;
}

// ---- the page ----

namespace {

constexpr int IN_ROW = 5, FEW = 3;      // so few are shown larger
constexpr Vec2 CELL{138, 172}, GAP{12, 10};

void add_entry(Game& game, Grid& grid, const RewardEntry& entry, double larger) {
  Control& cell = grid.add<Control>();
  cell.least = CELL * larger;
  const Rect at{14 * larger, 4 * larger, 110 * larger, 125 * larger};
  if (entry.card_tier.empty()) game.picture(cell, entry.path, at);
  else if (entry.monster.empty()) rarity_ui::card(cell, card_textures::fit(entry.path, at.width), entry.card_tier, at);
  else monster_card::add(game, cell, entry.monster, entry.card_tier, at);
  const Text caption = entry.amount > 0 ? fill(exact("%s ×%d"), locale::translate(entry.name), entry.amount) : english(entry.name);
  const int size = int(14 * larger);
  Label& label = game.label(cell, caption, {3, 131 * larger, CELL.x * larger - 6, 39 * larger}, size);
  label.align = Across::CENTRE;
  thai_wrap::fit(label, size, 11, 2);
}

// What all of them add up to, above the button. Where that takes more lines it begins higher; answers by how much.
float add_details(Game& game, Panel& body, const std::string& details) {
  constexpr Rect LEAST{30, 457, 760, 62};
  constexpr float EDGE = 12, WIDE = LEAST.width - 2 * EDGE;
  Panel& ground = slip(body, LEAST, rgb(0xe1f3e8), 14);
  RichLabel& words = game.rich_label(ground, exact("[center]" + details + "[/center]"), {}, 17);
  const float high = words.height_at(WIDE), more = std::max(0.0f, high + 2 * EDGE - LEAST.height);
  ground.place({LEAST.x, LEAST.y - more, LEAST.width, LEAST.height + more});
  words.place({EDGE, (ground.size.y - high) / 2, WIDE, high});
  return more;
}

}  // namespace

void open(Game& game, const std::vector<RewardEntry>& entries, Action back, const std::string& details) {
  Panel& body = game.open_modal("Rewards received", 600, 820);
  const Rect room{30, 90, 760, 355 - (details.empty() ? 0 : add_details(game, body, details))};
  sheet(body, room, 18);
  Scroll& list = body.add<Scroll>();
  list.place(room);
  Grid& grid = list.content().add<Grid>(IN_ROW, GAP.x, GAP.y);
  const double larger = entries.size() <= size_t(FEW) ? 1.6 : 1;
  for (const RewardEntry& entry : entries) add_entry(game, grid, entry, larger);
  grid.shrink();
  grid.position = {std::max(0.0f, (room.width - grid.size.x) / 2), std::max(0.0f, (room.height - grid.size.y) / 2)};
  Button& close = named(CLOSE, as(Means::CLOSE, game.button(body, "Close", {235, 535, 350, 43}, std::move(back), 21)));
  warm_glass::gold_button(close);
}

void collection(Game& game, const Value& before, Action back) {
  const Value& now = game.profile->state;
  std::vector<RewardEntry> fresh;
  for (const Value& entry : collection_rules::entries().items()) {
    const Value& id = entry["id"];
    if (!now["collections"].lists(id.text()) || before["collections"].lists(id.text())) continue;
    fresh.push_back({.name = collection_entry::title(game, entry), .path = collection_entry::art_path(game, entry), .card_tier = entry["tier"].text(), .monster = entry["monster_id"].text()});
  }
  Gains gains;
  gains.add(collection_rules::modifiers(before), -1);
  gains.add(collection_rules::modifiers(now), 1);
  open(game, fresh, std::move(back), "[color=#" + lit(warm_glass::GOOD_INK).hex() + "]" + gains.words() + "[/color]");
}

}  // namespace reward_receipt
