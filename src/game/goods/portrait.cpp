#include "game/goods/portrait.h"
#include "base/package.h"
#include "base/written.h"
#include "game/look/card_textures.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"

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

Picture on_card(const Game& game, Vec2 place) {
  constexpr double CARD = 1024, SEEN = 640;  // pixels of the card, and how many of them are seen from left to right
  const std::string& hero = game.hero_definition["id"].text();
  const std::string& card = game.hero_definition["assets"]["cards"][game.profile->current_card_tier(hero)].text();
  const double wide = place.x * CARD / SEEN;
  const std::string copy = card_textures::fit_path(card, wide);
  if (!pictures::here(copy.empty() ? card : copy)) return {};
  const Picture whole = card_textures::fit(card, wide);
  const Vec2 nose = written::point(package::document("assets/cards/templates/soft_glass_v1/layout.json")["nose"]);
  const Vec2 seen = Vec2(1, place.y / place.x) * SEEN;
  const float pixel = whole.size().x / float(CARD);
  return whole.part({(nose - seen / 2) * pixel, seen * pixel});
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
