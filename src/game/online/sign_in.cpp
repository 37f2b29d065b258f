#include "game/online/sign_in.h"
#include "base/text.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/look/question.h"
#include "game/online/account_file.h"
#include "game/online/first_setup.h"
#include "game/online/guest_account.h"
#include "game/online/linked_accounts.h"
#include "game/online/offline_test.h"
#include "game/online/online_client.h"
#include "game/online/online_panel.h"
#include "game/online/please_wait.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/online/sign_in_look.h"
#include "game/online/sign_in_page.h"
#include "game/online/sign_in_questions.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/raid_journey.h"
#include "game/settings/user_settings.h"
#include "game/social/social_frame.h"
#include "game/start/web_extra.h"

namespace {

constexpr int64_t NOT_SIGNED_IN = 401;
constexpr double GOODBYE = 4;  // seconds: nobody waits longer to be signed out
constexpr double NEW_TRY = 60;  // for a disk that has refused to keep who is signed in

}  // namespace

SignIn::SignIn(Game& game) : stay(account_file::read()["stay"].flag()), game_(game) {
  name = "SignIn";
  account_file::keep_rest();
  every(*this, NEW_TRY, [] { account_file::keep_rest(); });
}

OnlineClient& SignIn::client() const { return *game_.online_client; }
bool SignIn::busy() const { return ways_ > 0 || client().busy(); }

// ---- what the player reads ----

void SignIn::say(Text words) {
  if (sign_in_page::say(game_, words)) return;
  if (client().connected()) notice(game_, both("ACCOUNT", "บัญชี"), words);
  else message_ = words;
}

Text SignIn::take_message() { return std::exchange(message_, Text()); }

// ---- the start of the game ----

Task SignIn::open() {
  if (client().connected()) {
    online_panel::open(game_);
    co_return;
  }
  bool in = false;
  if (!resumed_) {
    sign_in_look::cover(game_);
    in = co_await resume();
  }
  if (!in) open_page();
  else if (const Text left = take_message(); !left.empty()) say(left);  // why the browser could not link an account
}

void SignIn::open_page() { sign_in_page::open(game_); }

TaskOf<bool> SignIn::resume() {
  Way way(*this);
  bool there = co_await reach_server();
  if (!there) co_return false;
  resumed_ = true;
  const linked_accounts::HandOff hand_off = linked_accounts::in_address(*this);
  bool wanted = hand_off.expected;
  if (!hand_off.code.empty() && !wanted) wanted = co_await linked_accounts::wants_in(*this);
  if (!hand_off.code.empty() && wanted) {
    const Value payload = dict_of("code", hand_off.code);
    Value reply = co_await ask_in("/auth/redeem", payload);
    bool in = co_await let_in(reply);
    co_return in;
  }
  const Value known = account_file::read();
  if (known["signed_out"].flag() || known["endpoint"].text() != client().address.base) co_return false;
  if (known.has("token")) {
    bool in = co_await resume_by_token(known);
    if (in || !message_.empty()) co_return in;
  }
  if (!known.has("guest_key") || account_file::read()["signed_out"].flag()) co_return false;
  const std::string key = known["guest_key"].text();
  Value reply = co_await guest_account::ask(*this, key);
  if (reply.has("error")) co_return false;
  bool in = co_await let_in(reply, ASKED_FIRST);
  co_return in;
}

// Only a token that the server refuses is given up. When it cannot be asked, the player is told, and the next start tries again.
TaskOf<bool> SignIn::resume_by_token(Value known) {
  client().token = known["token"].text();
  Value profile = co_await record();
  if (!profile.has("error")) {
    bool in = co_await go_in(known, profile, ASKED_FIRST, false);
    co_return in;
  }
  client().token.clear();
  if (profile["error"].text() == refusals::ELSEWHERE) {
    account_file::keep(dict_of("token", Value(), "signed_out", true));
    message_ = both("Someone signed in with this ID on another screen.", "มีคนเข้าสู่ระบบด้วยไอดีนี้จากเครื่องอื่น");
  } else if (profile["http_status"].whole() != NOT_SIGNED_IN) {
    message_ = server_words::why(profile);
  }
  co_return false;
}

// ---- ways in ----

TaskOf<bool> SignIn::reach_server() {
  OnlineClient::Turn turn(client());
  bool found = co_await ServerAddress::find(*this, client().address);
  if (!found) say(client().address.why_not());
  co_return found;
}

TaskOf<Value> SignIn::ask(std::string path, Value payload) {
  OnlineClient::Turn turn(client());
  Value reply = co_await client().post(path, payload);
  co_return reply;
}

TaskOf<Value> SignIn::ask_in(std::string path, Value payload) {
  payload.set("stay", stay);
  return ask(std::move(path), std::move(payload));
}

Task SignIn::take_way(std::string path, Value payload) {
  if (busy()) co_return;
  Way way(*this);
  bool there = co_await reach_server();
  if (!there) co_return;
  Value reply = co_await ask_in(path, payload);
  co_await let_in(reply);
}

Task SignIn::with_password(std::string username, std::string password) { return take_way("/auth/login", dict_of("username", username, "password", password)); }
Task SignIn::with_new_account(std::string username, std::string password, std::string email) { return take_way("/auth/register", dict_of("username", username, "password", password, "email", email)); }
Task SignIn::with_recovery_code(std::string code) { return take_way("/auth/recover", dict_of("code", code)); }

Task SignIn::as_guest() { return guest_account::play(*this); }
Task SignIn::with_provider(std::string provider) { return linked_accounts::sign_in(*this, provider); }

// ---- from the server's "yes" to the camp ----

TaskOf<Value> SignIn::who_it_is() {
  OnlineClient::Turn turn(client());
  Value reply = co_await account();
  co_return reply;
}

TaskOf<Value> SignIn::record() {
  OnlineClient::Turn turn(client());
  Value reply = co_await client().record();
  co_return reply;
}

TaskOf<bool> SignIn::let_in(Value answer, Greeting greeting) {
  const Value reply = OnlineClient::with("token", Value::TEXT, OnlineClient::with("player_id", Value::TEXT, answer));
  if (reply.has("error")) {
    say(server_words::why(reply));
    co_return false;
  }
  client().token = reply["token"].text();
  Value profile = co_await record();
  if (profile.has("error")) {
    client().token.clear();
    say(server_words::why(profile));
    co_return false;
  }
  bool in = co_await go_in(reply, profile, greeting, true);
  co_return in;
}

TaskOf<bool> SignIn::go_in(Value who, Value profile, Greeting greeting, bool anew) {
  kind = who["kind"].text("password");
  if (greeting == ASKED_FIRST) {
    Value info = co_await who_it_is();
    bool goes_on = co_await sign_in_questions::remembered(game_, profile["state"], info, kind);
    if (!goes_on) {
      co_await log_out();
      co_return false;
    }
  }
  bool free = co_await claim_device();
  if (!free) {
    co_await log_out();
    if (greeting == AT_ONCE) open_page();
    co_return false;
  }
  if (anew && !remember(who)) co_await tell_of_lost_key();
  uid = who["uid"].text(uid);
  token_ = client().token;
  client().player_id = who["player_id"].text();
  const Value state = profile["state"];
  const bool shown = co_await web_extra::wait_for_profile(game_, state);
  if (!shown) {                                         // the account is remembered all the same
    client().token.clear();
    say(both("Your heroes could not be downloaded. Please try again.", "ดาวน์โหลดฮีโร่ของคุณไม่สำเร็จ ลองใหม่อีกครั้ง"));
    if (greeting == AT_ONCE) open_page();
    co_return false;
  }
  start(profile);
  co_return true;
}

// One device a player. False: somebody plays elsewhere, and shall not be disturbed.
TaskOf<bool> SignIn::claim_device() {
  Value claim = dict_of("device", account_file::device());
  Value reply = co_await ask("/auth/claim", claim);
  if (reply.has("error") || reply["others"].whole() <= 0) co_return true;
  bool here = co_await sign_in_questions::ask_takeover(game_);
  if (!here) co_return false;
  claim.set("force", true);
  co_await ask("/auth/claim", claim);
  co_return true;
}

// False: the key of this guest could not be written down. Nobody else has it.
bool SignIn::remember(const Value& who) {
  const std::string &id = who["player_id"].text(), &key = who["guest_key"].text();
  const Value known = account_file::read();
  const bool new_guest = !known.has("guest_key") && guest_account::is_key(key);  // none ever takes the place of another
  Value changes = dict_of("player_id", id, "kind", kind, "endpoint", client().address.base, "signed_out", !stay, "stay", stay);
  changes.set("token", stay ? who["token"] : Value());
  if (new_guest) {
    changes.set("guest_key", key);
    changes.set("guest_player", id);
  } else if (!guest() && known["guest_player"].text() == id) {  // this device's guest, by another way
    guest_account::note_linked(changes, id, kind, who["uid"].text());
  }
  return account_file::keep(changes) || !new_guest;
}

Task SignIn::tell_of_lost_key() {
  const Text heading = both("This device cannot save your guest account", "เครื่องนี้เก็บไอดี Guest ไว้ไม่ได้");
  const Text words = both("The disk is full or write-protected. Please free some space while you play, or link an account in the settings. Otherwise this guest account is lost when you close the game.",
                          "ดิสก์เต็มหรือเขียนไม่ได้ กรุณาเพิ่มที่ว่างระหว่างเล่น หรือผูกบัญชีในหน้าตั้งค่า\nไม่อย่างนั้นไอดี Guest นี้จะหายไปเมื่อปิดเกม");
  const sign_in_questions::Question told{"GUEST", heading, words, Text(), both("OK", "ตกลง")};
  co_await sign_in_questions::ask(game_, told);
}

void SignIn::start(const Value& profile) {
  offline_test::end(game_);
  left_a_game = !game_.profile->online && !game_.profile->state["claimed_runs"].empty();
  client().signed_out.connect(*this, [this](bool elsewhere) { signed_out(elsewhere); });
  client().setup_owed.connect(*this, [this] { first_setup::check(game_); });
  client().sign_in(token_, client().player_id, profile);
  game_.hero_id = game_.content["active_hero_id"].text();
  active_hero::choose_saved(game_);
  active_hero::refresh(game_);
  active_hero::ensure_pictures(game_);
  game_.close_modal();
  journey::show_base(game_);
  at_frame_end(*this, [this] { first_setup::check(game_); });
}

// ---- out ----

Task SignIn::log_out() {
  account_file::keep(dict_of("token", Value(), "signed_out", true));
  const double usual = std::exchange(client().patience, GOODBYE);
  const Value nothing = Value::dict();
  co_await ask("/auth/logout", nothing);
  client().token.clear();
  client().patience = usual;
}

Task SignIn::sign_out() {
  if (ways_ > 0) co_return;
  Way way(*this);
  const PleaseWait wait(game_.tree());
  while (client().busy() || social_frame::asks()) co_await next_frame();  // what was pressed before comes first
  co_await log_out();
  restart();
}

// By the server, and a run ends with it: what it has brought is told after the next sign-in.
void SignIn::signed_out(bool elsewhere) {
  if (account_file::read()["token"].text() == token_) account_file::keep(dict_of("token", Value(), "signed_out", true));
  endless_receipt::write(game_);
  raid_journey::leave(game_);
  if (battle::on(game_) && game_.kind.reward_eligible && !game_.run.reported) server_run::keep_report(game_, game_.run.mission_cleared);
  sign_in_questions::signed_out(game_, elsewhere, [this] { restart(); });
}

void SignIn::restart() {
  if (game_.settings->saving_held()) game_.settings->keep();
  game_.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
}

// ---- what the server says ----

TaskOf<Value> SignIn::options() {
  constexpr int TRIES = 2;
  if (!client().address.found) co_return Value::dict();
  for (int i = 0; i < TRIES; i++) {
    Value reply = co_await client().get("/auth/options");
    if (reply.has("error")) continue;
    offered = reply;
    break;
  }
  co_return offered;
}

TaskOf<Value> SignIn::forgot_password(std::string email) {
  const Value payload = dict_of("email", email);
  Value reply = co_await client().post("/auth/forgot", payload);
  co_return reply;
}

TaskOf<Value> SignIn::account() {
  Value reply = co_await client().get("/auth/me");
  if (reply.has("error")) co_return reply;
  uid = reply["uid"].text(uid);
  kind = reply["kind"].text(kind);  // a guest may have been linked in the browser meanwhile
  if (!reply["display_name"].text().empty()) take_name(reply["display_name"].text());
  co_return reply;
}

TaskOf<Value> SignIn::find_player(std::string called) {
  Value reply = co_await client().get("/players/find?uid=" + text::url_encoded(text::trim(called)));
  co_return reply;
}

void SignIn::take_name(const std::string& called) {
  if (Label* shown = game_.base_menu ? game_.base_menu->find<Label>("PlayerName") : nullptr) shown->text = called.empty() ? Text("Player") : exact(called);
  if (called == game_.settings->player_name) return;
  game_.settings->player_name = called;
  game_.settings->save();
}
