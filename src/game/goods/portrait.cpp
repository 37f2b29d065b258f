#include "game/goods/portrait.h"
#include "game/look/card_textures.h"
#include "game/rules/player_look.h"

namespace portrait {

Picture face(const Game& game, const Value& state, const Value& chosen) {
  constexpr Vec2 CORNER{0.1f, 0.14f};
  constexpr float SIDE = 0.8f;  // all are shares of the card: there its hero's face is
  const std::string card = player_look::portrait_card(game.content, state, chosen);
  if (card.empty()) return pictures::load(player_look::NO_PORTRAIT);
  const Picture whole = card_textures::small(card);
  const Vec2 size = whole.size();
  return whole.part({size * CORNER, Vec2(size.x, size.x) * SIDE});
}

PictureArea& add(Game& game, Node& parent, Rect at, const Value& state, float radius) {
  PictureArea& made = parent.add<PictureArea>(face(game, state), Canvas::COVER);
  made.place(at);
  made.material = materials::rounded(at.size(), radius);
  return made;
}

PictureArea& add_frame(Game& game, Node& parent, Rect at, const std::string& tier) {
  PictureArea& made = named("PortraitFrame", game.picture(parent, player_look::frame_picture(tier), at));
  made.shadow = CLEAR;
  return made;
}

}  // namespace portrait
