#include "game/online/browser_wait.h"
#include "base/text.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/look/canvas_layer.h"
#include "game/look/dusk.h"
#include "game/look/means.h"
#include "game/look/ornaments.h"
#include "game/look/thai_wrap.h"
#include "game/online/confirmation_code.h"
#include "game/online/online_client.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_look.h"

namespace browser_wait {
namespace {

constexpr double BETWEEN = 2, LONGEST = 600;  // seconds
constexpr int MOST_FAILURES = 15;             // in a row
constexpr int ABOVE_ALL = 120;

struct Problem { const char *reason, *english, *thai; };
constexpr Problem PROBLEMS[] = {
    {"cancelled", "Sign-in was cancelled.", "ยกเลิกการเข้าสู่ระบบแล้ว"},
    {"link_expired", "Sign-in took too long. Please try again.", "เข้าสู่ระบบนานเกินไป ลองใหม่อีกครั้ง"},
    {"already_linked", "That account is already linked to another player.", "บัญชีนี้ผูกกับผู้เล่นคนอื่นอยู่แล้ว"},
    {"not_set_up", "This sign-in is not available yet.", "ยังใช้การเข้าสู่ระบบแบบนี้ไม่ได้"},
    {"too_many", "Too many new accounts on this network today. Try again tomorrow.", "สมัครด้วยช่องทางนี้เกินจำนวนต่อวันแล้ว ลองใหม่พรุ่งนี้"},
    {"failed", "Sign-in failed. Please try again.", "เข้าสู่ระบบไม่สำเร็จ ลองใหม่อีกครั้ง"},  // also every other reason
};

// The screen that tells what to do there. It is up as long as this lives.
class Screen {
 public:
  Screen(Game& game, const std::string& code) {
    CanvasLayer& layer = named("BrowserWait", game.add<CanvasLayer>(ABOVE_ALL));
    constexpr float BEYOND = 2000;
    ColorArea& shade = lay_dusk(layer.canvas(), Rect(Vec2(), Game::CANVAS).grown(BEYOND));
    shade.pointer = Pointer::STOP;
    Panel& page = card_before_dusk(layer.canvas(), {290, 160, 700, 400}, 28);
    Control& ring = page.add<Control>();
    ring.place({310, 24, 80, 80});
    LoadSpinner::add(ring, 30, inked(rgb(0xb87a1c)));
    game.heading(page, both("Please sign in in your browser", "กรุณาเข้าสู่ระบบในเบราว์เซอร์"), {0, 118, 700, 44}, 30).aligned(Across::CENTRE);
    Label& words = game.label(page, both("A browser page has opened. Sign in, confirm the code below, and the game continues by itself.",
        "หน้าเว็บเปิดขึ้นมาแล้ว ล็อกอินและกดยืนยันรหัสด้านล่าง แล้วเกมจะเข้าให้เอง"), {60, 166, 580, 60}, 18, Game::INK_MUTED);
    words.aligned(Across::CENTRE).wrap = true;
    thai_wrap::balance(words);
    game.heading(page, exact(both("Code  ", "รหัสยืนยัน  ").shown() + code), {0, 238, 700, 56}, 40, inked(rgb(0xa8720c))).aligned(Across::CENTRE);
    Button& cancel = named("BrowserCancel", sign_in_look::button(game, page, both("Cancel", "ยกเลิก"), {250, 322, 200, 50}, [given_up = given_up_] { *given_up = true; }, 20));
    sounds_as(Means::CANCEL, cancel).take_focus();
    game.tree().watch_input(shade, [&cancel, given_up = given_up_](const InputEvent& event) {  // none of them is for the page beneath
      if (event.kind != InputEvent::KEY_DOWN) return false;
      if (event.key == Key::ESCAPE) *given_up = true;
      const bool presses = event.key == Key::ENTER || event.key == Key::SPACE;
      return !presses || !cancel.focused();
    });
    layer_ = layer;
  }
  ~Screen() { if (layer_) layer_->remove(); }
  Screen(const Screen&) = delete;
  bool given_up() const { return *given_up_; }

 private:
  std::shared_ptr<bool> given_up_ = std::make_shared<bool>(false);
  Handle<CanvasLayer> layer_;
};

// What one reply means; nothing: ask again.
std::optional<Outcome> settled(const Value& reply) {
  const int64_t status = reply["http_status"].whole();
  if (reply["linked"].flag() || !reply["login"].text().empty()) return Outcome{reply, {}};
  if (reply.has("login_error")) return Outcome{{}, problem(reply["login_error"].text())};
  if (status == 401 || text::begins(reply["error"].text(), "Sign-in expired")) return Outcome{{}, problem("link_expired")};
  if (status == 400) return Outcome{{}, problem("failed")};
  return std::nullopt;
}

}  // namespace

Text problem(const std::string& reason) {
  auto found = std::find_if(std::begin(PROBLEMS), std::end(PROBLEMS), [&reason](const Problem& one) { return reason == one.reason; });
  const Problem& known = found == std::end(PROBLEMS) ? std::end(PROBLEMS)[-1] : *found;
  return both(known.english, known.thai);
}

TaskOf<Outcome> ask(SignIn& sign_in, std::string hand_off, std::string address) {
  if (!machine::open_url(address)) co_return Outcome{{}, problem("failed")};
  const Screen screen(sign_in.game(), confirmation_code(hand_off));
  const Value question = dict_of("id", hand_off);
  int failures = 0;
  for (double waited = 0; waited < LONGEST && failures < MOST_FAILURES;) {
    for (double until = waited + BETWEEN; waited < until && !screen.given_up(); waited += 0.1) co_await seconds(0.1);
    if (screen.given_up()) co_return Outcome();
    Value reply = co_await sign_in.client().post("/auth/app/poll", question);
    if (screen.given_up()) co_return Outcome();
    if (auto outcome = settled(reply)) co_return *outcome;
    const bool too_often = reply["http_status"].whole() == 429;
    if (reply["pending"].flag()) failures = 0;
    else if (!too_often) failures++;
    if (too_often) {
      co_await seconds(BETWEEN);
      waited += BETWEEN;
    }
  }
  co_return Outcome{{}, problem(failures < MOST_FAILURES ? "link_expired" : "failed")};
}

}  // namespace browser_wait
