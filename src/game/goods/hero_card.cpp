#include "game/goods/hero_card.h"
#include "game/look/card_textures.h"
#include "game/look/rarity_ui.h"

namespace hero_card {

const std::string& path(const Game& game, const std::string& hero, std::string_view tier) { return game.content["heroes"][hero]["assets"]["cards"][tier].text(); }

Picture picture(const Game& game, const std::string& hero, std::string_view tier, float width) { return card_textures::fit(path(game, hero, tier), width); }

PictureArea& add(Game& game, Node& parent, const std::string& hero, std::string_view tier, Rect at) {
  return rarity_ui::card(parent, picture(game, hero, tier, at.width), tier, at);
}

}  // namespace hero_card
