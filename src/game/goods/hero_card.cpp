#include "game/goods/hero_card.h"
#include "game/goods/names.h"
#include "game/look/card_textures.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"

namespace hero_card {

const std::string& path(const Game& game, const std::string& hero, std::string_view tier) { return game.content["heroes"][hero]["assets"]["cards"][tier].text(); }

Picture picture(const Game& game, const std::string& hero, std::string_view tier, float width) { return card_textures::fit(path(game, hero, tier), width); }

void write_name(Game& game, PictureArea& card, const std::string& hero) {
  constexpr float LEAST = 100, LARGE = 150;              // cards that are narrower have no room for it, wider ones need none
  const Vec2 size = card.size;
  if (!game.is_small() || size.x < LEAST || size.x > LARGE) return;
  Panel& plate = named("CardName", card.add<Panel>(BoxStyle::flat(rgb(0xfffaf0), 7)));
  plate.place(Rect(Vec2(0.045f, 0.8f) * size, Vec2(0.91f, 0.165f) * size));
  Label& name = game.heading(plate, names::hero(game, hero), {2, 0, plate.size.x - 4, plate.size.y}, 18, warm_glass::BROWN).aligned(Across::CENTRE);
  name.align_down = Down::MIDDLE;
  thai_wrap::fit(name, 18, 12, 1);
}

PictureArea& add(Game& game, Node& parent, const std::string& hero, std::string_view tier, Rect at) {
  PictureArea& card = rarity_ui::card(parent, picture(game, hero, tier, at.width), tier, at);
  write_name(game, card, hero);
  return card;
}

}  // namespace hero_card
