#include "game/online/quiet_drops.h"
#include <algorithm>
#include <array>
#include "base/clocks.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/canvas_layer.h"
#include "game/online/line_trouble.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/transactions.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/run/endless_gains.h"

namespace {

constexpr const char *CARDS_TOO_FAST = "Too many card drops for the Endless kills saved", *LOOT_TOO_FAST = "Too many Endless kills for the time played";
constexpr std::array<double, 5> QUIET_WAITS = {3, 5, 10, 20, 30};  // before each new try; the last one repeats
constexpr double QUIET_LIMIT = 240, LOOT_REST = 20, CLAIM_AGAIN = 0.5, NOTE_SECONDS = 5;
constexpr int BELOW_PLEASE_WAIT = 119;

}  // namespace

void QuietDrops::answered(const PressPtr& press) { if (tries_ && is_one(press->operation())) end_series(); }

// Loot has been asked for, and nobody knows yet what became of it: that goes again as it was. To ask for more meanwhile would be
// to ask for the same kills twice.
bool QuietDrops::loot_is_out() const {
  auto asks = [](const PressPtr& press) { return press && press->operation() == LOOT; };
  const auto& queue = presses_.queue();
  return asks(parked_) || std::any_of(queue.begin(), queue.end(), asks) || std::any_of(behind_.begin(), behind_.end(), asks) || presses_.trouble().asks_for(LOOT);
}

// What drops behind a parked card waits for its turn; loot is saved with the next lot.
bool QuietDrops::rests(const std::string& operation) {
  if (operation == LOOT) return clocks::running() < loot_rests_until_ || loot_is_out();
  if (operation != CARD || !parked_) return false;
  if (behind_.empty() || behind_.back() != presses_.now()) behind_.push_back(presses_.now());
  return true;
}

bool QuietDrops::settle(const PressPtr& press, const Value& reply) {
  if (presses_.trouble().open()) return false;
  const std::string reason = reply["error"].text();
  const int64_t status = reply["http_status"].whole();
  const bool card = press->operation() == CARD, too_fast = status == 429 && text::begins(reason, card ? CARDS_TOO_FAST : LOOT_TOO_FAST);
  const bool refused = server_words::refuses(reply) && reason != refusals::PROFILE_CHANGED;  // that says nothing about the drop
  if (too_fast || refused || text::begins(reason, "Daily ")) {
    give_up(press, reason, too_fast);
    presses_.next();
    return true;
  }
  if (parked_) {  // the loot waits behind a parked card
    behind_.push_back(press);
    presses_.next();
    return true;
  }
  if (!card && reason == refusals::PROFILE_CHANGED) {  // what is still owed is counted anew
    end_series();
    after(*this, CLAIM_AGAIN, [this] { endless_gains::claim(game_); });
    presses_.next();
    return true;
  }
  if (!tries_) since_ = clocks::running();
  if (clocks::running() - since_ < QUIET_LIMIT) {
    park(press);
    return true;
  }
  end_series();
  if (!card || !status) return false;
  presses_.next();
  return true;
}

void QuietDrops::give_up(const PressPtr& press, const std::string& reason, bool too_fast) {
  const Value& asked = press->question["args"];
  if (press->operation() == CARD) endless_gains::refused(game_, asked[0].text(), asked[1].text());
  if (!parked_) end_series();
  if (press->operation() == LOOT) loot_rests_until_ = clocks::running() + LOOT_REST;  // or the next kill would ask again
  if (too_fast) return;
  game_.profile->error = reason;
  note((locale::thai() ? "บันทึกไม่ได้: " : "Not saved: ") + server_words::friendly(reason), NOTE_SECONDS);
}

void QuietDrops::park(const PressPtr& press) {
  parked_ = press;
  note(locale::thai() ? "กำลังเชื่อมต่อใหม่… ของที่ได้จะบันทึกให้เอง" : "Reconnecting… drops are saved once it is back");
  after(*this, QUIET_WAITS[std::min(size_t(tries_++), QUIET_WAITS.size() - 1)], [this] { send_parked(); });
  presses_.next();
}

void QuietDrops::send_parked() {
  if (!parked_) return;
  if (presses_.under_way() || client_.busy()) after(*this, 1, [this] { send_parked(); });
  else presses_.serve(std::exchange(parked_, nullptr));
}

void QuietDrops::end_series() {
  auto& queue = presses_.queue();
  if (parked_) queue.push_back(parked_);
  queue.insert(queue.end(), behind_.begin(), behind_.end());
  behind_.clear();
  parked_ = nullptr;
  tries_ = 0;
  note("");
}

void QuietDrops::note(const std::string& words, double seconds) {
  if (note_) note_->remove();
  if (words.empty()) return;
  CanvasLayer& layer = client_.tree().root().add<CanvasLayer>(BELOW_PLEASE_WAIT);
  Panel& pad = game_.panel(layer.canvas(), {390, 24, 500, 44}, BLACK.alpha(0.6));
  named("QuietNote", game_.label(pad, exact(words), {10, 0, 480, 44}, 15, WHITE)).aligned(Across::CENTRE).wrap = true;
  if (seconds > 0) after(layer, seconds, [&layer] { layer.remove(); });
  note_ = layer;
}
