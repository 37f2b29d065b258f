#include "game/run/run_rewards.h"
#include <algorithm>
#include <cmath>
#include "engine/controls/scroll.h"
#include "game/goods/gear_tile.h"
#include "game/goods/item_names.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/speech_bubble.h"
#include "game/look/thai_wrap.h"
#include "game/rules/boss_parts.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/run/endless_receipt.h"
#include "game/run/why_lost.h"

namespace {

constexpr float GAP = 8, HIGH = 52, LEAST_HIGH = 40, SCROLL_BAR = 14;
constexpr float LEAST = 290;                           // so wide is a tile

struct Received {
  std::string id;                                      // "coins", or of a piece of gear, a boss or a monster
  int64_t count = 1;
  enum Kind { HEAP, ENDLESS_HEAP, GEAR, BOSS_PART, MONSTER_CARD } kind = HEAP;
  std::string which = {};                              // part of the boss, tier of the card
};

// A result may leave out its totals. Then what the kills have earned counts, and what came with the end.
int64_t total(const Value& result, const char* name, int64_t earned) {
  const Value& all = result["total_" + std::string(name)];
  return all.is_none() ? earned + result[name].whole() : all.whole();
}

void add_heaps(const RunState& run, bool won, std::vector<Received>& all) {
  const Value& result = run.reward_result;
  const size_t first = all.size();
  auto add = [&](const std::string& id, int64_t count) {
    if (count <= 0) return;
    const auto known = std::find_if(all.begin() + long(first), all.end(), [&id](const Received& one) { return one.id == id; });
    if (known == all.end()) all.push_back({id, count});
    else known->count += count;
  };
  const bool paid = won || result["hunt_tier"].whole() > 0;  // a boss that has escaped leaves its share behind
  if (paid) add("crystals", total(result, "crystals", run.crystals));
  add("coins", result["coins"].whole());
  if (paid) add("iron", total(result, "iron", run.iron));
  for (const char* id : {"account_exp", "mithril", "set_stone"}) add(id, result[id].whole());
  if (!result["material"].text().empty()) add(result["material"].text(), result["material_count"].whole(1));
}

void add_endless(const Game& game, std::vector<Received>& all) {
  const Value cards = endless_receipt::counted(game.run.endless_cards);
  for (const auto& [monster, by_tier] : cards.entries())  // as they have come, each from its lowest tier up
    for (std::string_view tier : tiers::ALL) if (const int64_t count = by_tier[tier].whole()) all.push_back({monster, count, Received::MONSTER_CARD, std::string(tier)});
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
  add_heaps(game.run, won, all);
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
  const float size = at.height - 10;
  const Rect icon{35 - size / 2, 5, size, size};
  const Text count = exact("×" + format::grouped(one.count));
  switch (one.kind) {
    case Received::GEAR: {
      const Value piece = game.profile->state["gear"][one.id];
      const Text name = fill(exact("%s +%d"), english(gear::look_name(piece)), piece["level"].whole());
      Panel& tile = add_tile(game, list, at, rarity_ui::color(piece["tier"].text()), name, count);
      gear_picture(game, tile, piece, icon);
      tile.pointer = Pointer::PASS;
      gear_card::attach(game, tile, piece, {.uid = one.id});
      return;
    }
    case Received::BOSS_PART:
      game.picture(add_tile(game, list, at, rarity_ui::color("ssr"), english(boss_parts::part_name(one.id, one.which)), count), boss_parts::icon_path(one.id, one.which), icon);
      return;
    case Received::MONSTER_CARD: {
      const std::string letter(tiers::LETTERS[size_t(std::max(0, tiers::place(one.which)))]);
      const Text name = monster_card::name(one.id);
      Panel& tile = named("Reward_monster_" + one.id + "_" + one.which, add_tile(game, list, at, rarity_ui::color(one.which), name, exact(letter + " ×" + format::grouped(one.count))));
      tile.pointer = Pointer::PASS;
      tile.tip = exact(name.shown() + " / " + letter);
      tile.add<PictureArea>(monster_card::picture(one.id, one.which, size)).place(icon);
      return;
    }
    default: {
      const Text name = one.id == "crystals" ? Text("Crystals") : item_names::name(one.id);  // there are always several
      const bool endless = one.kind == Received::ENDLESS_HEAP;
      game.picture(add_tile(game, list, at, item_names::tone(one.id), endless ? exact(name.shown() + " (" + Text("Endless").shown() + ")") : name, count), item_names::icon(one.id), icon);
    }
  }
}

// What the hero says of it: that nothing came in, or is still to come, and why the fight was lost.
Text said(const Game& game, bool nothing, bool won) {
  const Value& result = game.run.reward_result;
  const bool waits = result.has("error") && !result["final"].flag();
  const Text came = waits ? both("You get them once the run is saved", "จะได้รับเมื่อบันทึกแล้ว") : both("Nothing this time", "รอบนี้ยังไม่ได้อะไร");
  const std::optional<Text> lost = won ? std::nullopt : why_lost::reason(game);
  if (!nothing) return lost.value_or(Text());
  return lost ? fill(both("%s.\n%s", "%s\n%s"), came, *lost) : came;
}

// Who has lost stands to the right of the list, who has won to its left.
void say(Game& game, Node& page, Rect at, bool won, const Text& words) {
  constexpr float TIP = 20, DOWN = 46;
  if (won) at.x += TIP;
  at.width -= TIP;
  speech_bubble(game, page, at, won ? Speaker::LEFT : Speaker::RIGHT, words, 20, 4, std::min(DOWN, at.height - 20));
}

}  // namespace

void run_rewards(Game& game, Node& page, Rect at, bool won) {
  constexpr float BUBBLE = 92, BELOW = 14, FIRST = 40, SHORT = 320;
  const std::vector<Received> all = received(game, won);
  const Text words = said(game, all.empty(), won);
  if (all.empty()) return say(game, page, {at.x + (won ? 0 : at.width - std::min(at.width, SHORT)), at.y + FIRST, std::min(at.width, SHORT), BUBBLE}, won, words);
  if (!words.empty()) at.height -= BUBBLE + BELOW;

  Scroll& list = named("ReceivedRewards", page.add<Scroll>());
  list.place(at);
  const size_t columns = at.width < 2 * LEAST ? 1 : 2;
  const float rows = float((all.size() + columns - 1) / columns);
  const float fitting = std::floor((at.height + GAP) / rows) - GAP;  // somewhat lower tiles can spare the player the scrolling
  const float tile_high = fitting < LEAST_HIGH ? HIGH : std::min(HIGH, fitting), high = (tile_high + GAP) * rows - GAP;
  const float room = at.width - (high > at.height ? SCROLL_BAR : 0), wide = (room + GAP) / float(columns) - GAP;
  for (size_t i = 0; i < all.size(); i++) add(game, list.content(), all[i], {(wide + GAP) * float(i % columns), (tile_high + GAP) * float(i / columns), wide, tile_high});
  list.content().size = {at.width, high};
  if (!words.empty()) say(game, page, {at.x, at.y + std::min(high, at.height) + BELOW, at.width, BUBBLE}, won, words);
}
