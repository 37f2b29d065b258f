#include "game/online/transactions.h"
#include <algorithm>
#include <array>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/must.h"
#include "base/text.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/look/canvas_layer.h"
#include "game/look/menu_history.h"
#include "game/look/renewal.h"
#include "game/online/online_client.h"
#include "game/online/please_wait.h"
#include "game/online/server_words.h"
#include "game/rules/market_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/run/endless_gains.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"

namespace {

constexpr double LONGEST_RUN = 15;  // seconds that an action may wait for other things than the server
constexpr int MOST_USES = 100;      // of one answer in one run

constexpr const char *CARD = "monster_cards.grant", *LOOT = "endless_bag.claim_loot";
constexpr const char *CARDS_TOO_FAST = "Too many card drops for the Endless kills saved", *LOOT_TOO_FAST = "Too many Endless kills for the time played";
constexpr std::array<double, 5> QUIET_WAITS = {3, 5, 10, 20, 30};  // before each new try; the last one repeats
constexpr double QUIET_LIMIT = 240, LOOT_REST = 20, CLAIM_AGAIN = 0.5, NOTE_SECONDS = 5;
constexpr int BELOW_PLEASE_WAIT = 119;
constexpr const char *PROBLEM = "OnlineProblem", *DETAIL = "OnlineProblemDetail", *BACK = "MenuBack", *CLOSE = "ModalClose";

bool leads_out(const std::string& button) { return button == BACK || button == CLOSE; }

bool quiet(const std::string& operation) { return operation == CARD || operation == LOOT; }

// What was to be bought at the market has gone: that is no trouble with the line. The rule answers false, and the page that has asked
// finds the reason in the profile's error.
bool is_news(const Value& reply) { return reply["error"].text() == market_rules::NOT_ENOUGH_LISTED; }

// Only an endless run gives monsters' cards one by one. One more in the record was asked for by the game before this one, whose
// question reached the server late.
bool has_come(const Value& card, const Value& before, const Value& now) {
  auto count = [&card](const Value& state) { return monster_cards::count(state, card[0].text(), card[1].text()); };
  return count(now) > count(before);
}

std::string open_page(const Game& game) {
  const auto& way = game.menu_history->entries();
  return game.modal && !way.empty() ? way.back().key : "";
}

// Several rows may have a button of that name: then nobody knows which one was meant.
Button* only_button(const Game& game, const std::string& name) {
  Button* found = nullptr;
  int count = 0;
  const Node& page = game.modal ? static_cast<const Node&>(*game.modal) : game;
  page.each([&](Node& node) {
    auto* button = node.name == name ? dynamic_cast<Button*>(&node) : nullptr;
    if (!button || !button->shown()) return;
    found = button;
    count++;
  });
  return count == 1 ? found : nullptr;
}

// What a rule answers while the server has not: nothing, in the shape that its callers expect.
Value nothing_yet(const std::string& operation) {
  static const std::vector<std::string> LISTS = {
      "market.list", "market.history", "gem_rules.draw", "player_profile.draw_cards", "fusion_rules.execute",
      "fusion_rules.claim_guarantee", "fusion_rules.claim_guarantee_all", "pass_rules.open_box", "pass_rules.open_packs"};
  if (operation == "gear_forge.upgrade") return Value::dict();
  if (std::find(LISTS.begin(), LISTS.end(), operation) != LISTS.end()) return Value::list();
  return false;
}

}  // namespace

struct Transactions::Press {
  struct Answer { std::string operation; Value arguments, reply; int uses = 0; };

  Action action;
  Made made = ONCE;
  Value before = {};                  // the record it began with
  std::vector<Answer> answers = {};
  Value question = {};                // the request that waits for its answer, as it is sent
  std::shared_ptr<void> errand = {};  // of the run that may ask
  PressPtr outer = {};                // within whose run it was made, while that waits for it
  std::vector<PressPtr> behind = {};  // pressed before anybody knew that this one had failed
  int64_t steps = 0;                  // how far the player had gone when it was made
  bool too_early = false;             // it has asked before its turn
  bool in_vain = false;               // what it asked for could be had when its page was built, and no longer

  bool asks() const { return !question.empty(); }
  std::string operation() const { return question["op"].text(); }

  // The answer to this question. An action may word it otherwise from run to run (with a time in it, or a roll): then the
  // answer that this run has not used yet is meant, or it would be paid for again.
  Answer* answer(const std::string& operation, const Value& arguments) {
    Answer* unused = nullptr;
    for (Answer& one : answers) {
      if (one.operation != operation) continue;
      if (one.arguments == arguments) return &one;
      if (!one.uses && !unused) unused = &one;
    }
    return unused;
  }
};

Transactions::Transactions(OnlineClient& client, Game& game) : client_(client), game_(game) {}
Transactions::~Transactions() = default;

bool Transactions::busy() const { return now_ && now_->asks(); }
bool Transactions::looks_back() const { return now_ && (now_->asks() || !now_->answers.empty()); }
bool Transactions::in_run() const { return now_ && now_->errand && Errand::now() == now_->errand; }
bool Transactions::serves_quick_hand() const { return now_ && now_->made == IN_A_ROW; }
std::string Transactions::asked() const { return now_ ? now_->operation() : ""; }

// ---- a press ----

void Transactions::perform(Action action, Made made) {
  if (in_run()) return perform_within(std::move(action));
  auto press = std::make_shared<Press>(Press{std::move(action), made});
  press->steps = game_.steps;
  if (made != ONCE) {
    queue_.push_back(press);
    next();
  } else if (!now_ && !client_.busy()) {
    serve(press);
  } else if (now_ && now_->made != ONCE && !player_waits()) {
    begin_early(press);
  }
}

// Its first run does not wait for those before it. When it asks, it runs again in its turn, and until then nothing else can be
// pressed: so the page that it was made on stays.
Task Transactions::begin_early(PressPtr press) {
  early_.push_back(press);
  co_await run(press);
  const bool still_signed_in = std::erase(early_, press) > 0;
  if (!press->too_early || !still_signed_in) co_return;
  queue_.push_back(press);
  if (now_) show_wait(now_);
  next();
}

bool Transactions::player_waits() const {
  return std::any_of(queue_.begin(), queue_.end(), [](const PressPtr& press) { return press->made == ONCE; });
}

// Leaving a result runs a press within that of the button. When it asks, it goes on alone: run again, the button would find
// another page. While the outer one waits for an answer it is left out, since the next run comes here again.
void Transactions::perform_within(Action action) {
  if (busy()) return;
  auto press = std::make_shared<Press>(Press{std::move(action), now_->made == BY_ITSELF ? BY_ITSELF : ONCE});
  press->outer = now_;
  serve(press);
  press->outer = nullptr;
}

// From the first run to the last. A press that comes back after a failure begins with the question it still has.
Task Transactions::serve(PressPtr press) {
  now_ = press;
  while (true) {
    if (!press->asks()) {
      bool ended = co_await run(press);
      if (now_ != press) co_return;
      if (!press->asks()) break;
      if (!must(ended, "an action does not wait for the player: what he answers with is an action of its own")) break;
    }
    show_wait(press);
    const int64_t known = client_.revision();
    Value reply = co_await ask(press->question);
    // The hand is on something again already. It lets go first: the answer may build that page anew.
    while (now_ == press && press->made == IN_A_ROW && client_.tree().touched() && !client_.tree().holds_step()) co_await next_frame();
    if (now_ != press) co_return;
    if (reply.has("error") || (press->made != IN_A_ROW && !player_waits())) wait_.reset();
    if (reply.has("error") && !is_news(reply)) {
      fail(press, reply);
      co_return;
    }
    keep_answer(press, reply);
    const bool missed = client_.revision() != known || outdated_ == press->steps;
    press->in_vain = missed && press->answers.back().reply["result"] == nothing_yet(press->answers.back().operation);
  }
  if (press->outer && press->answers.empty()) {
    now_ = press->outer;
    co_return;
  }
  const bool stands_still = press->in_vain && press->made != BY_ITSELF && press->steps == game_.steps;
  leave();
  if (stands_still) show_what_is_left();
  next();
  do_what_was_meant();
}

// Nothing has come of the press, for others have changed the record, or presses before it. The page says how things stand now; a question
// about what can no longer be had makes way for the page that it was asked on.
void Transactions::show_what_is_left() {
  const auto& way = game_.menu_history->entries();
  if (!game_.modal || way.empty()) return;
  if (game_.sfx) game_.sfx->play("ui_refused");
  if (way.back().rebuild) game_.renew_modal();
  else game_.menu_back();
}

void Transactions::show_wait(const PressPtr& press) {
  const bool reveal_waits = game_.modal && game_.modal->marks.has(PAGE_WAITS), others = player_waits();
  if (reveal_waits || (quiet(press->operation()) && !others)) return;
  if (gone_on(*press) && !others) return wait_.reset();  // whoever has left is done with it
  const bool holds = press->made != IN_A_ROW || others;
  if (!wait_ || (holds && !wait_->holds())) wait_ = std::make_unique<PleaseWait>(client_.tree(), holds);
}

// ---- pressed meanwhile ----

void Transactions::see_presses() {
  client_.tree().button_pressed.connect(*this, [this](const Button& button) { pressed_ = button.name; });
  client_.tree().watch_input(*this, [this](const InputEvent& event) {
    note_press(event);
    return false;
  });
}

// Nobody can know that the game waits before they see it: what they press until then is done behind the answer, unless that has opened
// another page. "X", "Back" and Escape are never lost. Only the same button again is the hand of somebody impatient.
void Transactions::note_press(const InputEvent& event) {
  constexpr float STILL = 10;                          // whoever moves further scrolls a list
  const bool held_back = wait_ && wait_->holds();
  if (event.kind == InputEvent::PRESS) {
    down_ = held_back && event.button == PointerButton::LEFT ? button_at(event.at) : "";
    down_at_ = event.at;
    if (!leads_out(down_) && held_back && wait_->seen()) down_.clear();
  } else if (event.kind == InputEvent::RELEASE && !down_.empty()) {
    if (event.at.distance(down_at_) < STILL) mean(std::exchange(down_, ""));
  } else if (held_back && game_.modal && event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE) {
    mean(BACK);
  }
}

std::string Transactions::button_at(Vec2 at) const {
  Control* there = wait_->beneath(at);
  const Button* button = there ? dynamic_cast<Button*>(there) : nullptr;
  if (there && !button) button = there->above<Button>();
  return button && !button->disabled ? button->name : "";
}

void Transactions::mean(const std::string& button) {
  if (button == (meant_.empty() ? pressed_ : meant_.back().button)) return;
  meant_.push_back({button, open_page(game_)});
  do_what_was_meant();                                 // the answer may have come while the button was down
}

void Transactions::do_what_was_meant() {
  if (now_ || meant_.empty()) return;
  const Meant next = meant_.front();
  meant_.pop_front();
  if (next.page != open_page(game_)) return meant_.clear();
  at_frame_end(*this, [this, name = next.button] {
    if (Button* button = only_button(game_, name)) button->press();
    do_what_was_meant();
  });
}

void Transactions::keep_answer(const PressPtr& press, const Value& reply) {
  if (tries_ && quiet(press->operation())) end_series();
  if (press == troubled_) close_problem(press);
  client_.take(reply);
  game_.profile->error.clear();
  Value answer = reply;
  if (is_news(reply)) answer.set("result", false), answer.set("state", game_.profile->state);
  if (press->question["request_id"] == unheard_["request_id"]) unheard_ = Value();
  press->answers.push_back({press->operation(), press->question["args"], answer});
  press->question = Value();
}

TaskOf<bool> Transactions::run(PressPtr press) {
  if (press->answers.empty()) press->before = game_.profile->state;
  client_.show(press->before);
  for (auto& answer : press->answers) answer.uses = 0;
  press->errand = std::make_shared<char>();
  Task task;
  {
    Errand errand(press->errand);
    task = press->made == IN_A_ROW ? act_in_a_row(*press) : press->action();
  }
  double until = clocks::running() + LONGEST_RUN;
  while (!task.done() && clocks::running() < until) {
    co_await next_frame();
    // A browser may need minutes to fetch what the action is going to show. Nothing else can be pressed meanwhile.
    if (client_.tree().root().child(StartupLoading::EXTRA)) until = clocks::running() + LONGEST_RUN;
  }
  press->errand = nullptr;
  co_return task.done();
}

// Such a press may come to its turn when the player has gone on, or is in the middle of something else on its page. Then it does what
// it was made for, and shows nothing; what stands there is built anew when all is done.
Task Transactions::act_in_a_row(const Press& press) {
  const Pages::Stay stay(game_);
  game_.gone_on = gone_on(press) || player_waits() || (game_.modal && renewal::half_done(*game_.modal));
  if (game_.gone_on && !press.answers.empty()) outdated_ = game_.steps;
  Task task = press.action();
  game_.gone_on = false;
  return task;
}

bool Transactions::gone_on(const Press& press) const { return press.made == IN_A_ROW && press.steps != game_.steps; }

Value Transactions::transact(const std::string& operation, const Value& arguments) {
  const Value nothing = nothing_yet(operation);
  if (!client_.connected()) return nothing;
  if (!in_run()) {
    const auto early = std::find_if(early_.begin(), early_.end(), [](const PressPtr& press) { return press->errand && press->errand == Errand::now(); });
    if (early != early_.end()) (*early)->too_early = true;
    else if (!client_.busy()) game_.profile->error = "This action must be started from its menu.";
    return nothing;
  }
  if (auto* known = now_->answer(operation, arguments)) {
    if (!must(known->uses++ < MOST_USES, "an action does not repeat an operation until it fails: the same question has the same answer")) return nothing;
    client_.show(known->reply["state"]);
    if (is_news(known->reply)) game_.profile->error = known->reply["error"].text();
    return known->reply["result"];
  }
  if (!client_.busy() && !rests(operation)) {
    const bool same = unheard_["op"].text() == operation && unheard_["args"] == arguments && unheard_["revision"].whole() == client_.revision();
    now_->question = dict_of("op", operation, "args", arguments, "request_id", same ? unheard_["request_id"] : Value(hashes::secret_hex(20)));
  }
  return nothing;
}

TaskOf<Value> Transactions::ask(Value question) {
  const Value known = client_.newest();
  question.set("revision", client_.revision());
  Value reply = co_await client_.post("/transaction", question);
  if (reply["error"].text() != refusals::PROFILE_CHANGED) co_return OnlineClient::with("state", Value::DICT, reply);
  bool renewed = co_await client_.renew();
  if (!renewed || question["op"].text() == LOOT) co_return reply;  // the new record may hold that loot already
  if (question["op"].text() == CARD && has_come(question["args"], known, client_.newest()))
    co_return dict_of("result", true, "state", client_.newest(), "revision", client_.revision());
  question.set("revision", client_.revision());
  reply = co_await client_.post("/transaction", question);
  co_return OnlineClient::with("state", Value::DICT, reply);
}

// ---- its end ----

void Transactions::leave() {
  now_ = nullptr;
  if (!player_waits() && (queue_.empty() || queue_.front()->made != IN_A_ROW)) wait_.reset();  // from one quick press to the next the ring goes on turning
  client_.show_newest();
  if (queue_.empty() && std::exchange(outdated_, -1) == game_.steps) game_.renew_modal();
}

void Transactions::next() {
  if (now_ || client_.busy() || queue_.empty()) return;
  PressPtr press = queue_.front();
  queue_.pop_front();
  serve(press);
}

void Transactions::forget() {
  now_ = nullptr;
  end_series();
  queue_.clear();
  early_.clear();
  troubled_ = nullptr;
  unheard_ = Value();
  meant_.clear();
  wait_.reset();
}

void Transactions::fail(const PressPtr& press, const Value& reply) {
  meant_.clear();
  leave();
  const std::string reason = reply["error"].text();
  if (reason == refusals::TERMS_OWED) {  // the first set-up opens, and after it comes what has dropped
    if (press->operation() == CARD) queue_.push_back(press);
    return;
  }
  if (quiet(press->operation()) && settle_quietly(press, reply)) return;
  game_.profile->error = reason;
  show_problem(press, reply);
}

// ---- "Connection problem" ----

void Transactions::show_problem(const PressPtr& press, const Value& reply) {
  const std::string reason = reply["error"].text(), friendly = server_words::friendly(reason);
  std::string detail = reason;
  if (reply.has("http_status")) detail += "  (" + std::to_string(reply["http_status"].whole()) + ")";
  const Text small = exact(text::trim(detail) != text::trim(friendly) ? detail : "");
  if (Control* open = game_.find<Control>(PROBLEM)) {  // its buttons hold the first failure; another press comes after it
    if (press != troubled_) queue_.push_back(press);
    if (Label* label = open->find<Label>(DETAIL)) label->text = small;
    return;
  }
  troubled_ = press;
  unheard_ = press->question;
  unheard_.set("revision", client_.revision());
  if (press->made == IN_A_ROW) {  // who gives it up gives up those behind it, too
    auto pressed = std::stable_partition(queue_.begin(), queue_.end(), [](const PressPtr& one) { return one->made == BY_ITSELF; });
    press->behind.assign(pressed, queue_.end());
    queue_.erase(pressed, queue_.end());
  }
  const Pages::Stay stay(game_);
  Panel& body = named(PROBLEM, game_.open_modal(both("Connection problem", "เชื่อมต่อมีปัญหา"), 300, 680));
  game_.label(body, exact(friendly), {40, 84, 600, 80}, 20).wrap = true;
  named(DETAIL, game_.label(body, small, {40, 168, 600, 40}, 13, Game::INK_MUTED)).wrap = true;
  const Handle<Transactions> here(*this);  // the page may outlive whoever was signed in
  game_.button(body, "Retry", {40, 220, 290, 52}, [here, press] { if (here) here->send_again(press); });
  game_.button(body, "Refresh", {350, 220, 290, 52}, [here, press] { return here ? here->refresh(press) : Task(); });
}

// What the press brings takes its place, or the page on which the player was meanwhile.
void Transactions::close_problem(const PressPtr& press) {
  if (!game_.modal || !game_.modal->find<Control>(PROBLEM)) return;
  const Pages::Stay stay(game_);
  if (gone_on(*press)) game_.menu_back();
  else game_.close_modal(false);
}

// Whoever has played sends the press again, with a fresh record. For others it is given up, and they see what they have.
Task Transactions::refresh(PressPtr press) {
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

void Transactions::send_again(const PressPtr& press) {
  queue_.insert(queue_.begin(), press->behind.begin(), press->behind.end());
  queue_.push_front(press);
  press->behind.clear();
}

// The page stays open for another try.
void Transactions::tell_in_vain(const Value& reply) {
  Control* open = game_.find<Control>(PROBLEM);
  Label* detail = open ? open->find<Label>(DETAIL) : nullptr;
  if (!detail) return;
  detail->text = fill(both("Refresh failed: %s", "รีเฟรชไม่สำเร็จ: %s"), server_words::friendly(reply["error"].text()));
  detail->ink = inked(warm_glass::BAD_INK);
  detail->tint = WHITE.alpha(0);                         // the same words again are seen, too
  tween(*detail).fade(*detail, 1, 0.25);
  if (game_.sfx) game_.sfx->play("ui_refused");
}

// ---- quiet operations ----

// Loot has been asked for, and nobody knows yet what became of it: that goes again as it was. To ask for more meanwhile would be
// to ask for the same kills twice.
bool Transactions::loot_is_out() const {
  auto asks = [](const PressPtr& press) { return press && press->operation() == LOOT; };
  return asks(parked_) || std::any_of(queue_.begin(), queue_.end(), asks) || std::any_of(behind_.begin(), behind_.end(), asks) || (asks(troubled_) && game_.find<Control>(PROBLEM));
}

// Is this one not to be sent now? What drops behind a parked card waits for its turn; loot is saved with the next lot.
bool Transactions::rests(const std::string& operation) {
  if (operation == LOOT) return clocks::running() < loot_rests_until_ || loot_is_out();
  if (operation != CARD || !parked_) return false;
  if (behind_.empty() || behind_.back() != now_) behind_.push_back(now_);
  return true;
}

// True when the player need not be asked.
bool Transactions::settle_quietly(const PressPtr& press, const Value& reply) {
  if (game_.find<Control>(PROBLEM)) return false;
  const std::string reason = reply["error"].text();
  const int64_t status = reply["http_status"].whole();
  const bool card = press->operation() == CARD, too_fast = status == 429 && text::begins(reason, card ? CARDS_TOO_FAST : LOOT_TOO_FAST);
  const bool refused = server_words::refuses(reply) && reason != refusals::PROFILE_CHANGED;  // that says nothing about the drop
  if (too_fast || refused || text::begins(reason, "Daily ")) {
    give_up(press, reason, too_fast);
    next();
    return true;
  }
  if (parked_) {  // the loot waits behind a parked card
    behind_.push_back(press);
    next();
    return true;
  }
  if (!card && reason == refusals::PROFILE_CHANGED) {  // what is still owed is counted anew
    end_series();
    after(*this, CLAIM_AGAIN, [this] { endless_gains::claim(game_); });
    next();
    return true;
  }
  if (!tries_) since_ = clocks::running();
  if (clocks::running() - since_ < QUIET_LIMIT) {
    park(press);
    return true;
  }
  end_series();
  if (!card || !status) return false;
  next();
  return true;
}

void Transactions::give_up(const PressPtr& press, const std::string& reason, bool too_fast) {
  const Value& asked = press->question["args"];
  if (press->operation() == CARD) endless_gains::refused(game_, asked[0].text(), asked[1].text());
  if (!parked_) end_series();
  if (press->operation() == LOOT) loot_rests_until_ = clocks::running() + LOOT_REST;  // or the next kill would ask again
  if (too_fast) return;
  game_.profile->error = reason;
  note((locale::thai() ? "บันทึกไม่ได้: " : "Not saved: ") + server_words::friendly(reason), NOTE_SECONDS);
}

void Transactions::park(const PressPtr& press) {
  parked_ = press;
  note(locale::thai() ? "กำลังเชื่อมต่อใหม่… ของที่ได้จะบันทึกให้เอง" : "Reconnecting… drops are saved once it is back");
  after(*this, QUIET_WAITS[std::min(size_t(tries_++), QUIET_WAITS.size() - 1)], [this] { send_parked(); });
  next();
}

void Transactions::send_parked() {
  if (!parked_) return;
  if (now_ || client_.busy()) after(*this, 1, [this] { send_parked(); });
  else serve(std::exchange(parked_, nullptr));
}

// The line is there again, or nobody is: whoever waited for it has his turn.
void Transactions::end_series() {
  if (parked_) queue_.push_back(parked_);
  queue_.insert(queue_.end(), behind_.begin(), behind_.end());
  behind_.clear();
  parked_ = nullptr;
  tries_ = 0;
  note("");
}

void Transactions::note(const std::string& words, double seconds) {
  if (note_) note_->remove();
  if (words.empty()) return;
  CanvasLayer& layer = client_.tree().root().add<CanvasLayer>(BELOW_PLEASE_WAIT);
  Panel& pad = game_.panel(layer.canvas(), {390, 24, 500, 44}, BLACK.alpha(0.6));
  named("QuietNote", game_.label(pad, exact(words), {10, 0, 480, 44}, 15, WHITE)).aligned(Across::CENTRE).wrap = true;
  if (seconds > 0) after(layer, seconds, [&layer] { layer.remove(); });
  note_ = layer;
}
