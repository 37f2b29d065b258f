#include "game/rules/lies_unused.h"
#include <optional>
#include <unordered_set>
#include "game/rules/collection_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/gear.h"
#include "game/rules/gear_forge.h"
#include "game/rules/gear_presets.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/talent_rules.h"
#include "game/rules/tiers.h"

namespace lies_unused {
namespace {

// One of a kind is no reason to speak.
constexpr int64_t AXES = 10, CARDS = 2, TICKETS = 10, POINTS = 5, LEVELS = 3;

struct Asked {
  const PlayerProfile& profile;
  const Value &content, &data;
  std::string hero;                            // the strongest
  const Value& state() const { return profile.state; }
};
using Answer = std::optional<Find>;

Answer pick_axes(const Asked& asked) {
  const int64_t axes = asked.state()["pick_axes"].whole();
  if (axes < AXES) return {};
  return Find{"gems", "Gem", {}, fill(both("%d pick axes wait. Gems make every hero stronger.", "มีอีเต้อรออยู่ %d อัน อัญมณีทำให้ฮีโร่ทุกตัวแกร่งขึ้น"), axes)};
}

Answer book(const Asked& asked) {
  int64_t cards = 0;
  std::string category;                        // of the first, where the book opens
  for (const Value& entry : collection_rules::entries().items()) {
    const std::string& page = entry["category"].text();
    if (page == "Materials" || !collection_rules::can_register(asked.profile, entry)) continue;  // those have no page in the book
    if (!cards++) category = page;
  }
  if (cards < CARDS) return {};
  return Find{"collection", "Collection", dict_of("category", category), fill(both("%d cards can go into your book. They make every hero stronger.", "มีการ์ด %d ใบที่ยังไม่ได้ลงสมุด ลงแล้วฮีโร่ทุกตัวจะแกร่งขึ้น"), cards)};
}

Answer packs(const Asked& asked) {
  for (const char* pack : {"card_box_ssr", "card_box_rare_sr"})
    if (inventory_rules::count(asked.state(), pack) > 0) return Find{"packs", "Gacha", pack, both("A hero pack is still closed. Open it!", "ยังมีซองฮีโร่ที่ไม่ได้เปิด เปิดเลย!")};
  return {};
}

Answer tickets(const Asked& asked) {
  const int64_t tickets = asked.state()["tickets"].whole();
  if (tickets < TICKETS) return {};
  return Find{"gacha", "Gacha", {}, fill(both("%d gacha tickets wait. Draw new heroes with them.", "มีตั๋วกาชารออยู่ %d ใบ ไปสุ่มฮีโร่ใหม่กัน"), tickets)};
}

Answer talents(const Asked& asked) {
  const Value& state = asked.state();
  const int64_t points = state["account"]["talent_points"].whole();
  const Value nodes = talent_rules::config()["nodes"];
  bool any = false;
  for (const auto& [id, node] : nodes.entries()) any = any || talent_rules::can_unlock(state, id);
  if (points < POINTS || !any) return {};
  return Find{"talents", "Talent", {}, fill(both("%d talent points are free. Talents make every hero stronger.", "มีแต้มพรสวรรค์ว่างอยู่ %d แต้ม พรสวรรค์ทำให้ฮีโร่ทุกตัวแกร่งขึ้น"), points)};
}

// Of each kind only the rarest piece is tried on: a stash holds hundreds.
Answer better_gear(const Asked& asked) {
  const std::vector<std::string> held = gear_presets::held(asked.state());  // by other presets, too: the bag does not show it
  const std::unordered_set<std::string> hidden(held.begin(), held.end());
  const int64_t now = combat_power::hero(asked.profile, asked.content, asked.hero, asked.data);
  for (std::string_view slot : gear::SLOTS) {
    std::string best;
    std::pair<int, int64_t> highest{-1, 0};
    for (const auto& [uid, piece] : asked.state()["gear"].entries()) {
      if (piece["slot"].text() != slot || hidden.count(uid)) continue;
      const std::pair<int, int64_t> rank{tiers::place(piece["tier"].text()), piece["level"].whole()};
      if (best.empty() || rank > highest) best = uid, highest = rank;
    }
    if (best.empty() || combat_power::preview_gear(asked.profile, asked.content, asked.hero, best, asked.data) <= now) continue;
    return Find{"items", "Items", dict_of("tab", "gear"), fill(both("Better gear lies in your bag: %s.", "ในกระเป๋ามีอุปกรณ์ที่ดีกว่า: %s"), english(gear::look_name(asked.state()["gear"][best])))};
  }
  return {};
}

Answer hero_levels(const Asked& asked) {
  const int level = asked.profile.enhancement_level(asked.hero);
  int64_t price = 0;
  for (int more = 0; more < LEVELS; more++) price += profile_progression::enhance_price(level + more);
  if (level + LEVELS > profile_progression::MAX_ENHANCEMENT || asked.state()["crystals"].whole() < price) return {};
  const Text name = exact(asked.content["heroes"][asked.hero]["display_name"].text());
  return Find{"enhance", "Upgrade card", dict_of("hero", asked.hero), fill(both("You have Crystals to make %s stronger.", "มีคริสตัลพอให้ %s แกร่งขึ้นแล้ว"), name)};
}

Answer upgrades(const Asked& asked) {
  const Value worn = asked.profile.shared_gear();
  for (const auto& [slot, uid] : worn.entries()) {
    const Value& piece = asked.state()["gear"][uid.text()];
    if (gear_forge::chance(piece) < 100 || !gear_forge::can_upgrade(asked.state(), piece)) continue;
    return Find{"upgrade", "Upgrade", dict_of("uid", uid), fill(both("You have Iron to upgrade your gear: %s.", "มีเหล็กพออัปเกรดอุปกรณ์แล้ว: %s"), english(gear::look_name(piece)))};
  }
  return {};
}

constexpr Answer (*ASK[])(const Asked&) = {pick_axes, book, packs, tickets, talents, better_gear, hero_levels, upgrades};

}  // namespace

std::vector<Find> all(const PlayerProfile& profile, const Value& content, const Value& data) {
  const Asked asked{profile, content, data, combat_power::best_hero(profile, content, data)};
  std::vector<Find> finds;
  for (const auto& ask : ASK) if (Answer find = ask(asked)) finds.push_back(std::move(*find));
  return finds;
}

}  // namespace lies_unused
