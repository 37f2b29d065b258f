#include "game/run/run_rewards.h"
#include <algorithm>
#include "engine/controls/scroll.h"
#include "game/goods/gear_tile.h"
#include "game/goods/item_names.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/boss_parts.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/run/endless_receipt.h"

namespace {

constexpr float GAP = 8, HIGH = 52, SCROLL_BAR = 14;
constexpr Rect ICON{14, 5, 42, 42};

struct Received {
  std::string id;                                      // "coins", or of a piece of gear, a boss or a monster
  int64_t count = 1;
  enum Kind { HEAP, ENDLESS_HEAP, GEAR, BOSS_PART, MONSTER_CARD } kind = HEAP;
  std::string which = {};                              // part of the boss, tier of the card
};

void add_heaps(const Value& result, bool won, std::vector<Received>& all) {
  const size_t first = all.size();
  auto add = [&](const std::string& id, int64_t count) {
    if (count <= 0) return;
    const auto known = std::find_if(all.begin() + long(first), all.end(), [&id](const Received& one) { return one.id == id; });
    if (known == all.end()) all.push_back({id, count});
    else known->count += count;
  };
  if (won) add("crystals", result["total_crystals"].whole());
  add("coins", result["coins"].whole());
  if (won) add("iron", result["total_iron"].whole());
  for (const char* id : {"account_exp", "mithril", "set_stone"}) add(id, result[id].whole());
  if (!result["material"].text().empty()) add(result["material"].text(), result["material_count"].whole(1));
}

void add_endless(const Game& game, std::vector<Received>& all) {
  for (const endless_receipt::Entry& card : endless_receipt::entries(endless_receipt::counted(game.run.endless_cards)))
    all.push_back({card.monster, card.count, Received::MONSTER_CARD, card.tier});
  if (game.purse.run != game.run.run_id) return;
  const endless_loot::Loot& loot = game.purse.earned;
  for (const auto& [id, count] : {std::pair("coins", loot.gold), std::pair("iron", loot.iron), std::pair("mithril", loot.mithril)})
    if (count > 0) all.push_back({id, count, Received::ENDLESS_HEAP});
}

std::vector<Received> received(const Game& game, bool won) {
  const Value &result = game.run.reward_result, &part = result["boss_part"];
  std::vector<Received> all;
  for (const Value& uid : result["gear_uids"].items()) if (game.profile->state["gear"].has(uid.text())) all.push_back({uid.text(), 1, Received::GEAR});
  if (!part.empty()) all.push_back({part["boss"].text(), 1, Received::BOSS_PART, part["part"].text()});
  add_heaps(result, won, all);
  if (game.run.endless) add_endless(game, all);
  return all;
}

Panel& add_tile(Game& game, Node& list, Rect at, Color accent, const Text& caption, const Text& count) {
  BoxStyle style = paper::slip(accent.lighter(0.84), 10, accent, 1);
  style.border_width = Sides(1, 1, 1, 6);
  Panel& tile = list.add<Panel>(style);
  tile.place(at);
  thai_wrap::fit(game.heading(tile, caption, {64, 0, 158, at.height}, 16).aligned(Across::LEFT), 16, 11, 2);
  game.heading(tile, count, {at.width - 92, 0, 80, at.height}, 19, lit(accent.darker(0.35))).aligned(Across::RIGHT);
  return tile;
}

void add(Game& game, Node& list, const Received& one, Rect at) {
  const Text count = exact("×" + format::grouped(one.count));
  switch (one.kind) {
    case Received::GEAR: {
      const Value piece = game.profile->state["gear"][one.id];
      Panel& tile = add_tile(game, list, at, rarity_ui::color(piece["tier"].text()), english(gear::look_name(piece)), count);
      gear_picture(game, tile, piece, ICON);
      tile.pointer = Pointer::PASS;
      gear_card::attach(game, tile, piece, {.uid = one.id});
      return;
    }
    case Received::BOSS_PART:
      game.picture(add_tile(game, list, at, rarity_ui::color("ssr"), english(boss_parts::part_name(one.id, one.which)), count), boss_parts::icon_path(one.id, one.which), ICON);
      return;
    case Received::MONSTER_CARD: {
      const Text letter = exact(std::string(tiers::LETTERS[size_t(std::max(0, tiers::place(one.which)))]) + " ×" + format::grouped(one.count));
      PictureArea& card = add_tile(game, list, at, rarity_ui::color(one.which), monster_card::name(one.id), letter).add<PictureArea>(monster_card::picture(one.id, one.which, ICON.width));
      card.place(ICON);
      return;
    }
    default: {
      const Text name = item_names::name(one.id);
      const bool endless = one.kind == Received::ENDLESS_HEAP;
      game.picture(add_tile(game, list, at, item_names::tone(one.id), endless ? exact(name.shown() + " (" + Text("Endless").shown() + ")") : name, count), item_names::icon(one.id), ICON);
    }
  }
}

}  // namespace

void run_rewards(Game& game, Node& page, Rect at, bool won) {
  const std::vector<Received> all = received(game, won);
  Scroll& list = named("ReceivedRewards", page.add<Scroll>());
  list.place(at);
  const float high = (HIGH + GAP) * float((all.size() + 1) / 2) - GAP;
  const float wide = (at.width - GAP - (high > at.height ? SCROLL_BAR : 0)) / 2;
  for (size_t i = 0; i < all.size(); i++) add(game, list.content(), all[i], {(wide + GAP) * float(i % 2), (HIGH + GAP) * float(i / 2), wide, HIGH});
  list.content().size = {at.width, high};
  if (all.empty()) game.label(page, both("Nothing this time", "รอบนี้ยังไม่ได้อะไร"), {at.place(), {at.width, 120}}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
}
