#include "game/online/line_trouble.h"
#include <algorithm>
#include "base/text.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/transactions.h"
#include "game/sound/game_audio.h"

namespace { constexpr const char *PROBLEM = "OnlineProblem", *DETAIL = "OnlineProblemDetail"; }

bool LineTrouble::open() const { return game_.find<Control>(PROBLEM); }

void LineTrouble::tell(const PressPtr& press, const Value& reply) {
  const std::string reason = reply["error"].text(), friendly = server_words::friendly(reason);
  std::string detail = reason;
  if (reply.has("http_status")) detail += "  (" + std::to_string(reply["http_status"].whole()) + ")";
  const Text small = exact(text::trim(detail) != text::trim(friendly) ? detail : "");
  if (Control* open = game_.find<Control>(PROBLEM)) {  // its buttons hold the first failure; another press comes after it
    if (press != troubled_) presses_.queue().push_back(press);
    if (Label* label = open->find<Label>(DETAIL)) label->text = small;
    return;
  }
  troubled_ = press;
  unheard_ = press->question;
  unheard_.set("revision", client_.revision());
  if (press->made == Press::IN_A_ROW) {  // who gives it up gives up those behind it, too
    auto& queue = presses_.queue();
    auto pressed = std::stable_partition(queue.begin(), queue.end(), [](const PressPtr& one) { return one->made == Press::BY_ITSELF; });
    press->behind.assign(pressed, queue.end());
    queue.erase(pressed, queue.end());
  }
  const Pages::Stay stay(game_);
  Panel& body = named(PROBLEM, game_.open_modal(both("Connection problem", "เชื่อมต่อมีปัญหา"), 300, 680));
  game_.label(body, exact(friendly), {40, 84, 600, 80}, 20).wrap = true;
  named(DETAIL, game_.label(body, small, {40, 168, 600, 40}, 13, Game::INK_MUTED)).wrap = true;
  const Handle<LineTrouble> here(*this);  // the page may outlive whoever was signed in
  game_.button(body, "Retry", {40, 220, 290, 52}, [here, press] { if (here) here->send_again(press); });
  game_.button(body, "Refresh", {350, 220, 290, 52}, [here, press] { return here ? here->refresh(press) : Task(); });
}

void LineTrouble::answered(const PressPtr& press) {
  if (press->question["request_id"] == unheard_["request_id"]) unheard_ = Value();
  if (press == troubled_) close(press);
}

// What the press brings takes its place, or the page on which the player was meanwhile.
void LineTrouble::close(const PressPtr& press) {
  if (!game_.modal || !game_.modal->find<Control>(PROBLEM)) return;
  const Pages::Stay stay(game_);
  if (press->gone_on(game_)) game_.menu_back();
  else game_.close_modal(false);
}

Value LineTrouble::known_id(const std::string& operation, const Value& arguments) const {
  const bool same = unheard_["op"].text() == operation && unheard_["args"] == arguments && unheard_["revision"].whole() == client_.revision();
  return same ? unheard_["request_id"] : Value();
}

void LineTrouble::forget() {
  troubled_ = nullptr;
  unheard_ = Value();
}

// Whoever has played sends the press again, with a fresh record. For others it is given up, and they see what they have.
Task LineTrouble::refresh(PressPtr press) {
  OnlineClient::Turn turn(client_);
  Value reply = co_await client_.record();
  if (reply.has("error")) {
    tell_in_vain(reply);
  } else if (client_.run_id.empty() && !game_.run.endless) {
    client_.start_over(reply);
  } else {
    client_.take_back_to(reply);
    send_again(press);
  }
}

void LineTrouble::send_again(const PressPtr& press) {
  auto& queue = presses_.queue();
  queue.insert(queue.begin(), press->behind.begin(), press->behind.end());
  queue.push_front(press);
  press->behind.clear();
}

// The page stays open for another try.
void LineTrouble::tell_in_vain(const Value& reply) {
  Control* open = game_.find<Control>(PROBLEM);
  Label* detail = open ? open->find<Label>(DETAIL) : nullptr;
  if (!detail) return;
  detail->text = fill(both("Refresh failed: %s", "รีเฟรชไม่สำเร็จ: %s"), server_words::friendly(reply["error"].text()));
  detail->ink = inked(warm_glass::BAD_INK);
  detail->tint = WHITE.alpha(0);                         // the same words again are seen, too
  tween(*detail).fade(*detail, 1, 0.25);
  if (game_.sfx) game_.sfx->play("ui_refused");
}
