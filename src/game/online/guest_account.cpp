#include "game/online/guest_account.h"
#include <algorithm>
#include "game/hub/game.h"
#include "game/online/account_file.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_page.h"
#include "game/online/sign_in_questions.h"
#include "game/rules/refusals.h"

namespace guest_account {
namespace {

const char* provider_name(const std::string& method) {
  if (method == "google") return "Google";
  if (method == "facebook") return "Facebook";
  return nullptr;
}

struct Words { Text heading, text; };
Words words_for(const std::string& method, const std::string& username) {
  if (const char* provider = provider_name(method)) {
    return {fill(both("This guest ID is now linked to %s", "ไอดี Guest เครื่องนี้ผูกกับ %s แล้ว"), provider),
            fill(both("Your character is safe. Press %s to play.", "ตัวละครเดิมอยู่ครบ กดปุ่ม %s เพื่อเข้าเกม"), provider)};
  }
  const Text named = both("This guest ID now has a username", "ไอดี Guest เครื่องนี้ตั้งชื่อผู้ใช้แล้ว");
  if (method == "password" && !username.empty()) {
    return {named, fill(both("Your character is safe. Sign in with the username %s and its password.", "ตัวละครเดิมอยู่ครบ ใส่ชื่อผู้ใช้ %s กับรหัสผ่าน\nแล้วกดเข้าสู่ระบบ"), username)};
  }
  if (method == "password") return {named, both("Your character is safe. Sign in with your username and password.", "ตัวละครเดิมอยู่ครบ เข้าด้วยชื่อผู้ใช้กับรหัสผ่านที่ตั้งไว้")};
  return {both("This guest ID is linked", "ไอดี Guest เครื่องนี้ผูกบัญชีแล้ว"), both("Your character is safe. Sign in with the way you linked it.", "ตัวละครเดิมอยู่ครบ เข้าด้วยวิธีที่ผูกไว้")};
}

// `reply` is the server's refusal, or nothing where only this device knows.
Task say_linked(SignIn& sign_in, Value reply) {
  if (reply.has("method")) {
    Value changes = Value::dict();
    note_linked(changes, account_file::read()["guest_player"].text(), reply["method"].text(), reply["uid"].text());
    account_file::keep(changes);
  }
  const Value known = account_file::read();
  const std::string method = reply["method"].text(known["linked_method"].text()), uid = reply["uid"].text(known["linked_uid"].text()), username = known["linked_name"].text();
  Words words = words_for(method, username);
  if (!uid.empty()) words.text = exact(words.text.shown() + "\nUID " + uid);
  const sign_in_questions::Question told{"GUEST LINKED", words.heading, words.text, Text(), both("OK", "ตกลง")};
  co_await sign_in_questions::ask(sign_in.game(), told);
  sign_in.open_page();
  if (method == "password") sign_in_page::fill_in_name(sign_in.game(), username);
}

TaskOf<bool> ask_for_new(SignIn& sign_in, Text heading, Text words) {
  const sign_in_questions::Question question{"NEW GUEST", heading, words, both("Cancel", "ยกเลิก"), both("New guest", "สร้าง Guest ใหม่"), true};
  bool yes = co_await sign_in_questions::ask(sign_in.game(), question);
  sign_in.open_page();
  co_return yes;
}

TaskOf<bool> begin_anew_beside_an_account(SignIn& sign_in) {
  const Text heading = both("Make a new guest?", "สร้าง Guest ใหม่ไหม?");
  const Text words = both("If you linked your guest to Google or a username before, sign in that way instead. A new guest starts from zero.",
      "ถ้าเคยผูก Guest กับ Google หรือชื่อผู้ใช้ไว้ ให้เข้าด้วยวิธีนั้นแทน\nGuest ใหม่จะเริ่มจากศูนย์");
  bool yes = co_await ask_for_new(sign_in, heading, words);
  co_return yes;
}

TaskOf<bool> begin_anew_for_a_lost_one(SignIn& sign_in) {
  const Text heading = both("This device's guest was not found", "ไม่พบไอดี Guest เดิมของเครื่องนี้");
  const Text words = both("Make a new guest? It starts from zero; the old character does not come with it.", "จะสร้าง Guest ใหม่ไหม? ไอดีใหม่เริ่มจากศูนย์\nตัวละครเดิมจะไม่ย้ายมาด้วย");
  bool yes = co_await ask_for_new(sign_in, heading, words);
  co_return yes;
}

}  // namespace

bool is_key(const std::string& said) {
  constexpr size_t SHORTEST = 16, LONGEST = 1000;
  return said.size() >= SHORTEST && said.size() <= LONGEST && std::all_of(said.begin(), said.end(), [](char c) { return c > ' ' && c <= '~'; });
}

// Nobody else has the key that has just let somebody in, and whose it is this device knows: whatever the answer says, both stay.
TaskOf<Value> ask(SignIn& sign_in, std::string key) {
  const Value wish = key.empty() ? Value::dict() : dict_of("key", key);
  Value reply = co_await sign_in.ask_in("/auth/guest", wish);
  if (reply.has("error")) co_return reply;
  if (!key.empty()) {
    reply.set("guest_key", key);
    reply.set("player_id", account_file::read()["guest_player"].text(reply["player_id"].text()));
  }
  if (!is_key(reply["guest_key"].text())) co_return dict_of("error", refusals::NONSENSE);
  co_return reply;
}

Task play(SignIn& sign_in) {
  if (sign_in.busy()) co_return;
  SignIn::Way way(sign_in);
  const Value known = account_file::read(), nothing;
  const bool has_key = known.has("guest_key");
  if (!has_key && known.has("linked_player")) {
    co_await say_linked(sign_in, nothing);
    co_return;
  }
  if (!has_key && known.has("player_id") && known["kind"].text("guest") != "guest") {
    bool yes = co_await begin_anew_beside_an_account(sign_in);
    if (!yes) co_return;
  }
  bool there = co_await sign_in.reach_server();
  if (!there) co_return;
  const std::string key = known["guest_key"].text();
  Value reply = co_await ask(sign_in, key);
  if (reply["code"].text() == "guest_linked") {
    co_await say_linked(sign_in, reply);
    co_return;
  }
  if (has_key && reply["error"].text() == "Guest account not found") {
    if (known.has("linked_player") && known["linked_player"] == known["guest_player"]) {
      co_await say_linked(sign_in, nothing);
      co_return;
    }
    bool yes = co_await begin_anew_for_a_lost_one(sign_in);
    if (!yes) co_return;
    const std::string none;
    reply = co_await ask(sign_in, none);
    if (!reply.has("error")) account_file::keep(dict_of("guest_key", Value(), "guest_player", Value()));  // there is another now
  }
  co_await sign_in.let_in(reply);
}

void note_linked(Value& changes, const std::string& player, const std::string& method, const std::string& uid) {
  changes.set("linked_player", player);
  changes.set("linked_method", method);
  changes.set("linked_uid", uid);
}

bool may_be_left_behind() {
  const Value known = account_file::read();
  return known.has("guest_key") && known["guest_player"] != known["linked_player"] && !known["guest_warned"].flag();
}

}  // namespace guest_account
