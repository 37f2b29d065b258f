#include "game/online/transactions.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/must.h"
#include "game/hub/game.h"
#include "game/look/menu_history.h"
#include "game/look/renewal.h"
#include "game/online/impatient_hand.h"
#include "game/online/line_trouble.h"
#include "game/online/online_client.h"
#include "game/online/please_wait.h"
#include "game/online/quiet_drops.h"
#include "game/rules/market_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"

namespace {

constexpr double LONGEST_RUN = 15;  // seconds that an action may wait for other things than the server
constexpr int MOST_USES = 100;      // of one answer in one run

// What was to be bought at the market has gone: that is no trouble with the line. The rule answers false, and the page that has asked
// finds the reason in the profile's error.
bool is_news(const Value& reply) { return reply["error"].text() == market_rules::NOT_ENOUGH_LISTED; }

// Only an endless run gives monsters' cards one by one. One more in the record was asked for by the game before this one, whose
// question reached the server late.
bool has_come(const Value& card, const Value& before, const Value& now) {
  auto count = [&card](const Value& state) { return monster_cards::count(state, card[0].text(), card[1].text()); };
  return count(now) > count(before);
}

}  // namespace

Transactions::Transactions(OnlineClient& client, Game& game)
    : client_(client), game_(game), hand_(make<ImpatientHand>(*this, game)), trouble_(make<LineTrouble>(*this, client, game)), drops_(make<QuietDrops>(*this, client, game)) {}
Transactions::~Transactions() = default;

bool Transactions::busy() const { return now_ && now_->asks(); }
bool Transactions::looks_back() const { return now_ && (now_->asks() || !now_->answers.empty()); }
bool Transactions::in_run() const { return now_ && now_->errand && Errand::now() == now_->errand; }
bool Transactions::serves_quick_hand() const { return now_ && now_->made == Press::IN_A_ROW; }
bool Transactions::at_rest() const { return !now_ && queue_.empty() && drops_->none(); }
std::string Transactions::asked() const { return now_ ? now_->operation() : ""; }

// ---- a press ----

void Transactions::perform(Action action, Press::Made made) {
  if (in_run()) return perform_within(std::move(action));
  auto press = std::make_shared<Press>(Press{std::move(action), made});
  press->steps = game_.steps;
  if (made != Press::ONCE) {
    queue_.push_back(press);
    next();
  } else if (!now_ && !client_.busy()) {
    serve(press);
  } else if (now_ && now_->made != Press::ONCE && !player_waits()) {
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
  return std::any_of(queue_.begin(), queue_.end(), [](const PressPtr& press) { return press->made == Press::ONCE; });
}

// Leaving a result runs a press within that of the button. When it asks, it goes on alone: run again, the button would find
// another page. While the outer one waits for an answer it is left out, since the next run comes here again.
void Transactions::perform_within(Action action) {
  if (busy()) return;
  auto press = std::make_shared<Press>(Press{std::move(action), now_->made == Press::BY_ITSELF ? Press::BY_ITSELF : Press::ONCE});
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
    while (now_ == press && press->made == Press::IN_A_ROW && client_.tree().touched() && !client_.tree().holds_step()) co_await next_frame();
    if (now_ != press) co_return;
    if (reply.has("error") || (press->made != Press::IN_A_ROW && !player_waits())) wait_.reset();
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
  const bool stands_still = press->in_vain && press->made != Press::BY_ITSELF && press->steps == game_.steps;
  leave();
  if (stands_still) show_what_is_left();
  next();
  hand_->go_on();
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
  if (reveal_waits || (QuietDrops::is_one(press->operation()) && !others)) return;
  if (press->gone_on(game_) && !others) return wait_.reset();  // whoever has left is done with it
  const bool holds = press->made != Press::IN_A_ROW || others;
  if (!wait_ || (holds && !wait_->holds())) wait_ = std::make_unique<PleaseWait>(client_.tree(), holds);
}

void Transactions::keep_answer(const PressPtr& press, const Value& reply) {
  drops_->answered(press);
  trouble_->answered(press);
  client_.take(reply);
  game_.profile->error.clear();
  Value answer = reply;
  if (is_news(reply)) answer.set("result", false), answer.set("state", game_.profile->state);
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
    task = press->made == Press::IN_A_ROW ? act_in_a_row(*press) : press->action();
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
  game_.gone_on = press.gone_on(game_) || player_waits() || (game_.modal && renewal::half_done(*game_.modal));
  if (game_.gone_on && !press.answers.empty()) outdated_ = game_.steps;
  Task task = press.action();
  game_.gone_on = false;
  return task;
}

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
  if (!client_.busy() && !drops_->rests(operation)) {
    const Value known = trouble_->known_id(operation, arguments);
    now_->question = dict_of("op", operation, "args", arguments, "request_id", known.is_none() ? Value(hashes::secret_hex(20)) : known);
  }
  return nothing;
}

TaskOf<Value> Transactions::ask(Value question) {
  const Value known = client_.newest();
  question.set("revision", client_.revision());
  Value reply = co_await client_.post("/transaction", question);
  if (reply["error"].text() != refusals::PROFILE_CHANGED) co_return OnlineClient::with("state", Value::DICT, reply);
  bool renewed = co_await client_.renew();
  if (!renewed || question["op"].text() == QuietDrops::LOOT) co_return reply;  // the new record may hold that loot already
  if (question["op"].text() == QuietDrops::CARD && has_come(question["args"], known, client_.newest()))
    co_return dict_of("result", true, "state", client_.newest(), "revision", client_.revision());
  question.set("revision", client_.revision());
  reply = co_await client_.post("/transaction", question);
  co_return OnlineClient::with("state", Value::DICT, reply);
}

// ---- its end ----

void Transactions::leave() {
  now_ = nullptr;
  if (!player_waits() && (queue_.empty() || queue_.front()->made != Press::IN_A_ROW)) wait_.reset();  // from one quick press to the next the ring goes on turning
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
  drops_->end_series();
  queue_.clear();
  early_.clear();
  trouble_->forget();
  hand_->forget();
  wait_.reset();
}

void Transactions::fail(const PressPtr& press, const Value& reply) {
  hand_->forget();
  leave();
  const std::string reason = reply["error"].text();
  if (reason == refusals::TERMS_OWED) {  // the first set-up opens, and after it comes what has dropped
    if (press->operation() == QuietDrops::CARD) queue_.push_back(press);
    return;
  }
  if (QuietDrops::is_one(press->operation()) && drops_->settle(press, reply)) return;
  game_.profile->error = reason;
  trouble_->tell(press, reply);
}
