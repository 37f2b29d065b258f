#include "game/goods/collection_entry.h"
#include "base/locale.h"
#include "base/text.h"
#include "game/goods/monster_card.h"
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
  if (!entry.has("monster_id")) return game.content["heroes"][entry["hero_id"].text()]["assets"]["cards"][entry["tier"].text()].text();
  std::string art = monster_cards::art_path(entry["monster_id"].text(), entry["tier"].text());
  return art.empty() ? "assets/ui/imagegen_v0769/base/lock.png" : art;
}

std::string title(const Game& game, const Value& entry) {
  if (entry.has("material")) return locale::translate(entry["name"].text());
  std::string name = entry["name"].text();
  if (entry.has("hero_id")) name = game.content["heroes"][entry["hero_id"].text()]["display_name"].text(entry["hero_id"].text());
  if (name.empty()) name = text::first_upper(entry["monster_id"].text());
  return locale::translate(name) + " / " + letter(entry["tier"].text());
}

PictureArea& picture(Game& game, Node& parent, const Value& entry, Rect at, bool missing) {
  constexpr double PALE = 0.42;  // still to be recognised
  PictureArea& card = entry.has("monster_id") ? monster_card::add(game, parent, entry["monster_id"].text(), entry["tier"].text(), at, missing)
                                              : game.picture(parent, art_path(game, entry), at);
  if (missing) card.material = materials::grey(PALE);
  else card.shadow = rgb(0x2a1d3c, 0.22);
  return card;
}

}  // namespace collection_entry
