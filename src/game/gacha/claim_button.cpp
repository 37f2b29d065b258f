#include "game/gacha/claim_button.h"
#include <algorithm>
#include "game/fight/active_hero.h"
#include "game/hud/hud_look.h"
#include "game/look/countdown.h"
#include "game/look/motion.h"
#include "game/look/warm_glass.h"
#include "game/rules/card_rewards.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace claim_button {
namespace {

constexpr double SPENDS = 0.9;                         // seconds until one can pay again

bool is_open(const Button* way) { return way && way->visible && !way->disabled; }

// Signed in this runs again with each answer, until the last of them was taken.
void claim(Game& game, const std::vector<std::string>& receipts, const std::function<void()>& taken) {
  PlayerProfile& profile = *game.profile;
  for (const std::string& id : receipts) {
    const bool waits = !card_rewards::find(profile.state, id).empty();
    if (waits && !card_rewards::claim(profile, id)) return;
  }
  active_hero::refresh(game);
  if (game.sfx) game.sfx->play("ui_item_get");
  taken();
}

}  // namespace

Button* add(Game& game, Node& page, Vec2 at, const Value& rewards, std::function<void()> taken) {
  std::vector<std::string> receipts;
  double until = 0;
  for (const Value& reward : rewards.items()) {
    const Value receipt = card_rewards::find(game.profile->state, reward["receipt_id"].text());
    if (receipt.empty()) continue;
    receipts.push_back(receipt["id"].text());
    const double ends = receipt["expires_at"].real();
    until = until > 0 ? std::min(until, ends) : ends;
  }
  if (receipts.empty()) return nullptr;
  Button& button = named(NAME, game.button(page, Text(), {at, SIZE}, [&game, receipts, taken = std::move(taken)] { claim(game, receipts, taken); }));
  warm_glass::gold_button(button);
  button.disabled = game.profile->loadout_locked;
  button.tip = both("Takes the cards as they are", "รับการ์ดตามที่ได้เลย");
  const Color ink = button.ink(Look::NORMAL);
  const Text words = receipts.size() > 1 ? fill(exact("%s (%d)"), Text("Claim"), receipts.size()) : Text("Claim");
  const float up = game.is_small() ? 3 : 0;              // the time left is larger there
  game.heading(button, words, {0, 5 - up, SIZE.x, 26}, 22, ink).aligned(Across::CENTRE);
  Label& left = game.label(button, Text(), {0, 31 - up, SIZE.x, 18 + up}, game.print(13), ink).aligned(Across::CENTRE);
  countdown(left, until, [](int64_t seconds) { return fill(both("%s left", "เหลือเวลา %s"), time_left(seconds)); });
  if (!button.disabled) motion::call(button);
  return &button;
}

void lead_on(Control& page, Rect last, Button* claim, Button* again, Button* back) {
  for (Button* way : {claim, again, back}) {
    if (!is_open(way)) continue;
    warm_glass::gold_button(*way);
    way->take_focus();
    break;
  }
  hud_look::settle(page, last, is_open(again) ? SPENDS : SETTLES);
}

}  // namespace claim_button
