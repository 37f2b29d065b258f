#include "game/goods/monster_card.h"
#include "base/text.h"
#include "game/look/enemy_frames.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/monster_cards.h"

namespace monster_card {
namespace {

constexpr float SMALL = 170;                                     // so wide a card still looks sharp from its small copy
constexpr Rect PLATE{0.075, 0.842, 0.85, 0.1};                   // left free for the name, in shares of the card
constexpr Color PRINT = rgb(0x262a33), DIMMED_PRINT = rgb(0x8b9096);

// The monster itself, as it sets out.
Picture walking(const std::string& monster) {
  const std::string& sheet = monster_cards::monster(monster)["sheet"].text();
  if (!pictures::has(sheet)) return {};
  const FrameSetPtr frames = enemy_frames::frames(sheet);
  const FrameClip* clip = frames->clip("walk");
  if (!clip && !frames->clips.empty()) clip = &frames->clips.begin()->second;
  return clip ? clip->at(0) : Picture();
}

}  // namespace

Text name(const std::string& monster) {
  const Value& card = monster_cards::monster(monster);
  return card.is_none() ? exact(monster) : english(card["name"].text());
}

Text short_name(const std::string& monster) {
  const Value& card = monster_cards::monster(monster);
  return card["short_name"].text().empty() ? name(monster) : english(card["short_name"].text());
}

Picture picture(const std::string& monster, const std::string& tier, float width) {
  const std::string path = monster_cards::art_path(monster, tier);
  if (path.empty()) return walking(monster);
  const std::string small = text::replace(path, "/cards/monsters/", "/cards/monsters_thumbs/");
  return pictures::load(width <= SMALL && pictures::has(small) ? small : path);
}

void add_name(Pages& game, PictureArea& card, const std::string& monster, bool dimmed) {
  if (!*card.picture || card.size.x <= 0) return;
  const Rect shown = Rect(Vec2(), card.size).fit(card.picture->size());
  const Rect plate{shown.place() + PLATE.place() * shown.size(), PLATE.size() * shown.size()};
  const int size = std::max(7, int(plate.height * 0.66f));
  Label& caption = named("CardName", game.label(card, short_name(monster), plate, size, dimmed && !warm_glass::DARK ? DIMMED_PRINT : PRINT)).aligned(Across::CENTRE);
  caption.set_font(ui_fonts::bold());
  caption.clipped = true;
  thai_wrap::fit(caption, size, 7, 1, {plate.width - 4, plate.height});
}

PictureArea& add(Pages& game, Node& parent, const std::string& monster, const std::string& tier, Rect at, bool dimmed) {
  const bool painted = !monster_cards::art_path(monster, tier).empty();
  PictureArea& card = rarity_ui::card(parent, picture(monster, tier, at.width), painted ? tier : "", at);
  add_name(game, card, monster, dimmed);
  return card;
}

}  // namespace monster_card
