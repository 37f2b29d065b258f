// A field card as it is shown: small in a slot, large in a draw, and on its hover card with the whole set that it belongs to.
#pragma once
#include "game/fight/gains/field_card_data.h"
#include "game/hud/hud_look.h"

namespace field_card_face {

// A square with its picture, in the colour of its rarity. From LARGE on it also says what the card is called and does; with details
// a sheet below it tells the rest.
constexpr float LARGE = 100;
Panel& add(Game& game, Node& parent, Rect at, const FieldCard& card, bool details = false);
void offer(Game& game, Button& button, const FieldCard& card, const HudColours& colours);  // all of it, with how far its set has come

void attach_tip(Game& game, Control& slot, const FieldCard& card);

Color tone(const FieldCard& card, bool dark);           // of its rarity, as words have it
Color progress_tone(int held, int whole, bool dark);    // of "2/3"
Text set_bonus(const CardSet& set, bool active);        // what all of its cards together bring
std::string bonus_lines(const Text& bonus, const Font& font, int size, float width);  // parts that have no room side by side stand below each other

}  // namespace field_card_face

// Light runs around what would complete a set, or bring it further.
class RunningBorder : public Control {
 public:
  explicit RunningBorder(float radius = 10, float width = 4) : radius_(radius), width_(width) { cover_parent(); }

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  float radius_, width_;
  double phase_ = 0;
  geometry::Line way_;                          // around it, as large as it was
  Vec2 way_size_{-1, -1};
};
