#include "game/online/linked_accounts.h"
#include "base/edition.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/system/page.h"
#include "game/hub/game.h"
#include "game/look/question.h"
#include "game/online/account_file.h"
#include "game/online/browser_wait.h"
#include "game/online/guest_account.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_questions.h"
#include "game/online/transactions.h"

namespace linked_accounts {
namespace {

constexpr size_t HAND_OFF_BYTES = 24;
constexpr const char* LEFT = "'trelvo-left'";   // a note of this tab alone; no other site can write it

std::string name_of(const std::string& provider) { return provider == "google" ? "Google" : "Facebook"; }

Text filled(Text pattern, const std::string& provider) { return fill(pattern, name_of(provider)); }

// The game's own page leaves for another one. Only the web is opened, whatever the server sent.
void go_to(const std::string& address) {
  const bool web = text::begins(address, "https://") || text::begins(address, "http://");
  if (web && Page::current()) Page::current()->run("location.href = " + json::quoted(address));
}

TaskOf<bool> leaves_guest_behind(SignIn& sign_in, std::string provider) {
  const sign_in_questions::Question question{"GUEST KEPT", both("This device has a guest ID", "เครื่องนี้มีไอดี Guest อยู่แล้ว"),
      filled(both("%s makes a separate new ID. Your guest character stays under the Guest button.", "เข้าด้วย %s จะเป็นไอดีใหม่แยกกัน\nตัวละคร Guest ยังอยู่ครบ กดปุ่ม Guest เพื่อเล่นต่อ"), provider),
      both("Cancel", "ยกเลิก"), filled(both("Continue", "เข้าด้วย %s"), provider)};
  bool goes_on = co_await sign_in_questions::ask(sign_in.game(), question);
  sign_in.open_page();
  if (goes_on) account_file::keep(dict_of("guest_warned", true));
  co_return goes_on;
}

void tell(SignIn& sign_in, Text words, const char* sound = "ui_refused") {
  notice(sign_in.game(), both("LINKED ACCOUNTS", "บัญชีที่เชื่อมไว้"), std::move(words), {}, sound);
}

// Why the server does not let the account be linked.
Text refusal(const Value& reply, const std::string& provider) {
  const int64_t status = reply["http_status"].whole();
  if (status == 409) return filled(both("%s is already linked to this ID.", "ไอดีนี้เชื่อม %s แล้ว"), provider);
  return browser_wait::problem(status == 404 ? "not_set_up" : "failed");
}

void note_new_way_in(SignIn& sign_in, const std::string& kind, const std::string& method, const std::string& username) {
  Value changes = dict_of("kind", kind);
  guest_account::note_linked(changes, sign_in.client().player_id, method, sign_in.uid);
  if (!username.empty()) changes.set("linked_name", username);
  account_file::keep(changes);
  sign_in.kind = kind;
}

}  // namespace

Task sign_in(SignIn& sign_in, std::string provider) {
  if (sign_in.busy()) co_return;
  SignIn::Way way(sign_in);
  const std::string start = "/auth/" + provider + "/start";
  if (edition().web) {
    account_file::keep(dict_of("signed_out", false, "stay", sign_in.stay));
    if (Page::current()) Page::current()->run(std::string("sessionStorage.setItem(") + LEFT + ", 'yes')");
    go_to(sign_in.client().address.base + start);
    co_return;
  }
  if (guest_account::may_be_left_behind()) {
    bool goes_on = co_await leaves_guest_behind(sign_in, provider);
    if (!goes_on) co_return;
  }
  bool there = co_await sign_in.reach_server();
  if (!there) co_return;
  const std::string hand_off = hashes::secret_hex(HAND_OFF_BYTES), address = sign_in.client().address.base + start + "?app=" + hand_off;
  browser_wait::Outcome outcome = co_await browser_wait::ask(sign_in, hand_off, address);
  if (!outcome.problem.empty()) sign_in.say(outcome.problem);
  if (!outcome.reply.has("login")) co_return;
  const Value payload = dict_of("code", outcome.reply["login"]);
  Value reply = co_await sign_in.ask_in("/auth/redeem", payload);
  co_await sign_in.let_in(reply);
}

Task link(SignIn& sign_in, std::string provider) {
  while (sign_in.client().transactions().serves_quick_hand()) co_await next_frame();
  if (sign_in.busy()) co_return;
  SignIn::Way way(sign_in);
  if (edition().web) {
    const Value wish = dict_of("provider", provider);
    Value reply = co_await sign_in.ask("/auth/link/begin", wish);
    if (reply.has("error")) {
      tell(sign_in, server_words::why(reply));
      co_return;
    }
    if (Page::current()) Page::current()->run("document.cookie = " + json::quoted(reply["cookie"].text()));
    go_to(reply["url"].text());
    co_return;
  }
  const std::string hand_off = hashes::secret_hex(HAND_OFF_BYTES);
  const Value wish = dict_of("provider", provider, "app", hand_off);
  Value begun = co_await sign_in.ask("/auth/link/begin", wish);
  if (begun["url"].text().empty()) {
    tell(sign_in, refusal(begun, provider));
    co_return;
  }
  const std::string address = begun["url"].text();
  browser_wait::Outcome outcome = co_await browser_wait::ask(sign_in, hand_off, address);
  if (!outcome.problem.empty()) tell(sign_in, outcome.problem);
  if (!outcome.reply["linked"].flag()) co_return;
  if (sign_in.guest()) note_new_way_in(sign_in, "social", provider, "");
  tell(sign_in, filled(both("%s linked.", "เชื่อม %s แล้ว"), provider), "ui_item_get");
}

TaskOf<Value> add_username(SignIn& sign_in, std::string username, std::string password, std::string email) {
  const Value wish = dict_of("username", username, "password", password, "email", email);
  Value reply = co_await sign_in.ask("/auth/guest/upgrade", wish);
  if (!reply.has("error")) note_new_way_in(sign_in, "password", "password", username);
  co_return reply;
}

// "#login=CODE", or "#login_error=REASON"; it goes from the address, so that nobody sends it on with a link. The note goes in any
// case: who came back without signing in expects nothing any more.
HandOff in_address(SignIn& sign_in) {
  if (!edition().web || !Page::current()) return {};
  Page& page = *Page::current();
  const bool left = page.run(std::string("sessionStorage.getItem(") + LEFT + ")").text() == "yes";
  if (left) page.run(std::string("sessionStorage.removeItem(") + LEFT + ")");
  if (!text::begins(page.run("location.hash").text(), "#login")) return {};
  auto part = [&page](const char* name) { return page.run("new URLSearchParams(location.hash.slice(1)).get(" + json::quoted(name) + ") || ''").text(); };
  const std::string code = part("login"), reason = part("login_error");
  page.run("history.replaceState(null, '', location.pathname + location.search)");
  if (!reason.empty()) sign_in.say(browser_wait::problem(reason));
  return {code, left};
}

TaskOf<bool> wants_in(SignIn& sign_in) {
  const sign_in_questions::Question question{"SIGN-IN LINK", both("Sign in with this link?", "เข้าสู่ระบบด้วยลิงก์นี้ไหม?"),
      both("Only if you have just signed in with Google or Facebook yourself. A link from somebody else opens their account: what you play and buy there is theirs.",
           "เข้าเฉพาะเมื่อคุณเพิ่งล็อกอินด้วย Google หรือ Facebook เอง\nลิงก์จากคนอื่นจะเปิดไอดีของเขา สิ่งที่คุณเล่นหรือซื้อจะเป็นของเขา"),
      both("Cancel", "ยกเลิก"), both("Sign in", "เข้าสู่ระบบ"), true};
  bool yes = co_await sign_in_questions::ask(sign_in.game(), question);
  co_return yes;
}

}  // namespace linked_accounts
