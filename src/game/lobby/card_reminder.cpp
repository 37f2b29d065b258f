#include "game/lobby/card_reminder.h"
#include <algorithm>
#include <cmath>
#include "base/clocks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/card_rewards.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace card_reminder {
namespace {

constexpr Vec2 ABOVE{904, 606};                  // the middle of the tile below
constexpr double HOUR = 3600;

// The one that goes first, of those to be named.
Value due(const Game& game) {
  const Value receipts = card_rewards::pending(game.profile->state);
  const double now = game_clock::now();
  Value first;
  for (const Value& receipt : receipts.items()) {
    const bool last_day = receipt["expires_at"].real() - now <= clocks::DAY;
    if (!last_day && receipt["tier_id"].text() == "sr") continue;
    if (first.is_none() || receipt["expires_at"].real() < first["expires_at"].real()) first = receipt;
  }
  return first;
}

Text words_for(const Value& receipt) {
  const std::string letters(tiers::LETTERS[size_t(std::max(0, tiers::place(receipt["tier_id"].text())))]);
  const int hours = int(std::ceil((receipt["expires_at"].real() - game_clock::now()) / HOUR));
  if (hours <= 1) return fill(both("Your %s card waits. Claim it now!", "การ์ด %s ของคุณรออยู่ รับเดี๋ยวนี้เลย!"), letters);
  return fill(both("Your %s card waits. Claim it within %d hours.", "การ์ด %s ของคุณรออยู่ รับได้อีก %d ชั่วโมง"), letters, hours);
}

}  // namespace

void add(Game& game, Control& side) {
  const bool small = game.is_small();
  const Vec2 size = small ? Vec2(400, 54) : Vec2(300, 42);
  const int print = small ? 21 : 16;
  const Rect at{ABOVE.x - size.x / 2, ABOVE.y - size.y, size.x, size.y};
  Button& slip = named("CardReminder", game.button(side, Text(), at, [&game] { places::open(game, "rewards"); }));
  warm_glass::color_button(slip, paper::glowing(16, 10));
  game.picture(slip, menu_icons::path("Gacha"), {10, (size.y - 26) / 2, 26, 26});
  Label& words = game.heading(slip, Text(), {42, 0, size.x - 54, size.y}, print).aligned(Across::CENTRE);
  auto look = [&game, &slip, &words, print, shown = Text()]() mutable {
    const Value receipt = due(game);
    slip.visible = !receipt.is_none();
    const Text now = slip.visible ? words_for(receipt) : Text();
    if (std::exchange(shown, now) == now) return;
    words.text = now;
    thai_wrap::fit(words, print, 11, 1);
  };
  look();
  every(slip, 1, look);
}

}  // namespace card_reminder
