#include "game/goods/small_glows.h"
#include <array>
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/beat.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/rules/card_rewards.h"
#include "game/rules/material_inventory.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace small_glows {
namespace {

constexpr double BETWEEN_LOOKS = 0.15;
constexpr int RINGS = 4, SPARKLES = 5;
constexpr Color VIOLET = rgb(0xb36bea), AMBER = rgb(0xeea32d), RED = rgb(0xec4c57), OUTLINE = rgb(0x101010);

class RewardsGlow : public Control {
 public:
  static constexpr const char* NAME = "RewardsAttention";
  explicit RewardsGlow(Game& game) : game_(game) {}

 protected:
  void enter() override {
    name = NAME;
    cover_parent();
    look();
    every(*this, BETWEEN_LOOKS, [this] { look(); });
  }

  void update(double seconds) override {
    if (!shown()) return;
    age_ += seconds;
    if (beat_.due()) redraw();
  }

  void draw(Canvas& canvas) override {
    const double pulse = 0.65 + 0.35 * std::sin(age_ * 3.2);
    for (int i = RINGS; i > 0; i--) {
      BoxStyle ring = BoxStyle::flat(CLEAR, 13 + float(i));
      ring.filled = false;
      ring.border = tint(i * 0.16).alpha(0.1 * pulse * (RINGS + 1 - i));
      ring.border_width = 2;
      canvas.box(ring, Rect(Vec2(), size).grown(i * 1.4));
    }
    if (std::exchange(edge_size_, size) != size) edge_ = geometry::evenly(geometry::Line{{0, 0}, {size.x, 0}, size, {0, size.y}, {0, 0}}, PLACES);
    for (int i = 0; i < SPARKLES; i++) {
      const double share = maths::fract(age_ * 0.12 + double(i) / SPARKLES), arm = 3 + 2 * std::sin(age_ * 4 + i);
      const Vec2 at = edge_[size_t(share * double(edge_.size()))];
      const Color ink = tint(double(i) / SPARKLES).lighter(0.15);
      canvas.line(at - Vec2(arm, 0), at + Vec2(arm, 0), 1.6f, ink);
      canvas.line(at - Vec2(0, arm), at + Vec2(0, arm), 1.6f, ink);
    }
    const Vec2 dot{size.x - 3, 3};
    canvas.disc(dot, 6.5f, WHITE);
    canvas.disc(dot, 5.2f, RED);
  }

 private:
  static constexpr int PLACES = 200;
  Beat beat_{15};

  void look() {
    tier_ = card_rewards::highest_pending(game_.profile->state);
    visible = !tier_.empty();
  }
  Color tint(double phase) const {
    if (tier_ == "ur") return Color::hsv(maths::fract(age_ * 0.16 + phase), 0.72, 0.95);
    return tier_ == "sr" ? VIOLET : AMBER;
  }

  Game& game_;
  std::string tier_;
  geometry::Line edge_;                                // as large as it was
  Vec2 edge_size_{-1, -1};
  double age_ = 0;
};

std::string loot_picture(const std::string& kind) {
  if (kind == "silver") return "assets/ui/imagegen_v0769/hud/silver.png";
  return material_inventory::icon_path(kind == "exp" ? "account_exp" : kind);
}

void pointed_star(Canvas& canvas, Vec2 middle) {
  constexpr int POINTS = 5;
  constexpr double OUTER = 47, INNER = 21;
  constexpr float EDGE = 6;
  std::array<Vec2, 2 * POINTS> edge;
  for (size_t i = 0; i < edge.size(); i++) edge[i] = middle + Vec2(0, i % 2 ? -INNER : -OUTER).turned(maths::PI * double(i) / POINTS);
  canvas.polygon(edge, rgb(0xffc625));
  canvas.lines(edge, EDGE, OUTLINE, true);
}

}  // namespace

void rewards(Game& game, Button& button) {
  if (!button.child(RewardsGlow::NAME)) button.add<RewardsGlow>(game);
}

void loot(Game& game, Vec2 at, std::string kind) {
  constexpr Vec2 SIZE{34, 34};
  constexpr float WAY = 48;
  constexpr double SECONDS = 0.8, SEEN = 0.4;
  constexpr int ABOVE = 35;
  if (kind == "crystals") kind = "crystal";
  const std::string file = loot_picture(kind);
  if (!pictures::has(file)) return;
  PictureArea& icon = named("LootIcon_" + kind, game.picture(game, file, {at - SIZE / 2, SIZE}));
  icon.z = ABOVE;
  tween(icon)
      .move(icon, icon.position - Vec2(0, WAY), SECONDS, Ease::QUAD_OUT)
      .together().fade(icon, 0, SECONDS - SEEN).delay(SEEN)
      .call([&icon] { icon.remove(); });
}

void tier_marks(Node& card, std::string_view tier, const Font& font) {
  constexpr float APART = 111, HIGH = 94;
  constexpr Rect BADGE{61, 1322, 166, 146};
  const int place = tiers::place(tier);
  if (place < 0) return;
  named("CardStars", card.add<Drawing>([place](Canvas& canvas) {
    for (int i = 0; i <= place; i++) pointed_star(canvas, {CARD.x / 2 + APART * (float(i) - float(place) / 2), HIGH});
  }));
  const int size = place < tiers::place("ssr") ? 81 : 66;
  Label& badge = named("CardBadge", card.add<Label>(exact(std::string(tiers::LETTERS[size_t(place)])), size)).aligned(Across::CENTRE);
  badge.place(BADGE);
  badge.set_font(font);
  badge.outline = OUTLINE;
  badge.outline_width = 10;
}

}  // namespace small_glows
