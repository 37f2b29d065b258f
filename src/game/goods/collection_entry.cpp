#include "game/goods/collection_entry.h"
#include "base/locale.h"
#include "base/text.h"
#include "game/goods/framed_card.h"
#include "game/goods/hero_card.h"
#include "game/goods/material_tab.h"
#include "game/goods/monster_card.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/rules/material_inventory.h"
#include "game/rules/monster_cards.h"
#include "game/rules/tiers.h"

namespace collection_entry {
namespace {

std::string letter(const std::string& tier) {
  int place = tiers::place(tier);
  return place < 0 ? "" : std::string(tiers::LETTERS[size_t(place)]);
}

}  // namespace

std::string art_path(const Game& game, const Value& entry) {
  if (entry.has("material")) return material_inventory::icon_path(entry["material"].text());
  if (!entry.has("monster_id")) return hero_card::path(game, entry["hero_id"].text(), entry["tier"].text());
  std::string art = monster_cards::art_path(entry["monster_id"].text(), entry["tier"].text());
  return art.empty() ? "assets/ui/imagegen_v0769/base/lock.png" : art;
}

std::string title(const Game& game, const Value& entry) {
  if (entry.has("material")) return locale::translate(entry["name"].text());
  std::string name = entry["name"].text();
  if (entry.has("hero_id")) name = names::hero(game, entry["hero_id"].text()).words();
  if (name.empty()) name = text::first_upper(entry["monster_id"].text());
  return locale::translate(name) + " / " + letter(entry["tier"].text());
}

PictureArea& picture(Game& game, Node& parent, const Value& entry, Rect at, bool missing) {
  const std::string& tier = entry["tier"].text();
  material_tab::rarity_background(game, parent, at, entry["material"].text());
  PictureArea& card = entry.has("monster_id") ? monster_card::add(game, parent, entry["monster_id"].text(), tier, at, missing)
                      : entry.has("material") ? game.picture(parent, art_path(game, entry), at)
                                              : hero_card::add(game, parent, entry["hero_id"].text(), tier, at);
  if (missing) card.material = materials::grey(framed_card::PALE);
  else card.shadow = rgb(0x2a1d3c, 0.22);
  return card;
}

}  // namespace collection_entry
