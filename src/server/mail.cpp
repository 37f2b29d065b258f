/*
 * Serves the players' mail, which lies as a list under "mail" in each player's state. Listing and
 * sending both shorten that list through kept(), which drops what has run out and then what is too
 * many. Sending also writes a row to the table letters, and the checks for a repeated letter and
 * for the day's number read that table, not the mailbox. join() creates the table, so it has to
 * run before a letter is sent.
 */
#include "server/mail.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/rules/refusals.h"
#include "server/accounts.h"
#include "server/chat.h"
#include "server/first_setup.h"
#include "server/records.h"
#include "server/topic.h"

namespace mail {
namespace {

using namespace topic;

constexpr int64_t DAYS_KEPT = 30, DAYS_GIFTS_KEPT = 90;
constexpr size_t LONGEST_SUBJECT = 40, LONGEST_BODY = 500, MOST = 100;
constexpr int64_t LETTERS_A_DAY = 20;

bool to_claim(const Value& mail) { return !mail["claimed"].flag() && (!mail["rewards"].empty() || !mail["attachments"].empty()); }
// A letter whose gift still waits is not done, even when it has been read.
bool done(const Value& mail) { return !to_claim(mail) && (mail["claimed"].flag() || mail["read"].flag()); }

int64_t end_of(const Value& mail) {
  const int64_t created = mail["created"].whole(now());
  // The longer time holds only while something can be claimed: once a gift is claimed on day 40,
  // the letter's end falls back to day 30 and it goes at the next tidying. An "expires" of its own
  // overrides both.
  return mail["expires"].whole(created + (to_claim(mail) ? DAYS_GIFTS_KEPT : DAYS_KEPT) * clocks::DAY);
}

// Walks from the front and keeps the order of the rest, so "the oldest go first" rests on the list
// standing in order of arrival.
Value without(const Value& mails, size_t most, bool (*goes)(const Value& mail)) {
  Value all = Value::list();
  for (const Value& mail : mails.items()) {
    if (most && goes(mail)) most--;
    else all.push(mail);
  }
  return all;
}

// Without what is too old; of too many, the oldest that are done with go first, and then the oldest that bring nothing.
Value kept(const Value& mails) {
  Value all = without(mails, mails.size(), [](const Value& mail) { return end_of(mail) <= now(); });
  // With 103 letters, two of them done, the first pass leaves 101 and the second takes one more
  // that brings nothing. If all the rest hold gifts, the list stays above MOST. The comparison
  // before the subtraction keeps the unsigned difference from wrapping.
  for (auto goes : {done, +[](const Value& mail) { return !to_claim(mail); }}) all = without(all, all.size() > MOST ? all.size() - MOST : 0, goes);
  return all;
}

Reply list(Service& service, const Player& asking, const Request&) {
  const Value mails = kept(asking.state["mail"]);
  if (mails.size() != asking.state["mail"].size()) {
    Player tidy = asking;
    tidy.state.set("mail", mails);
    service.keep(tidy);
  }
  Value inbox = Value::list(), old = Value::list();
  // Backwards, for the latest first; i-- tests before it counts down, so an empty list ends at
  // once.
  for (size_t i = mails.size(); i--;) {
    Value mail = mails[i];
    mail.set("expires", end_of(mail));
    mail.set("read", mail["read"].flag());
    mail.set("claimable", to_claim(mail));
    (done(mail) ? old : inbox).push(mail);
  }
  return {200, dict_of("inbox", inbox, "old", old, "subject_max", LONGEST_SUBJECT, "body_max", LONGEST_BODY)};
}

Reply read(Service& service, const Player& asking, const Request& request) {
  const std::string id = request.body["id"].text();
  const Value mails = asking.state["mail"];
  for (size_t i = 0; i < mails.size(); i++) {
    if (mails[i]["id"].text() != id) continue;
    Player next = asking;
    next.state.set("mail", i, "read", true);
    service.keep(next);
    return {200, dict_of("mail", list_of(dict_of("id", id, "read", true)))};
  }
  return Service::refusal(404, "Not found");
}

Reply send(Service& service, const Player& asking, const Request& request) {
  const std::string to = text::trim(request.body["to"].text()), subject = typed_text::one_line(request.body["subject"].text()), body = text::trim(request.body["body"].text());
  if (subject.empty() || typed_text::one_line(body).empty() || text::length(subject) > LONGEST_SUBJECT || text::length(body) > LONGEST_BODY) return Service::refusal(400, refusals::INVALID);
  // An exact uid sorts before a name, so a player who is named like another's uid does not get
  // that one's letters.
  const auto found = service.database.ask("SELECT player, name, uid FROM accounts WHERE uid = ? OR name_key = ? ORDER BY uid = ? DESC", to, text::lower(to), to);
  if (found.empty()) return Service::refusal(404, refusals::NO_SUCH_PLAYER);
  if (first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  const Value receiver = found[0], sender = accounts::of(service, asking.id);
  // The same letter within AGAIN gets the empty answer of a sent one. This stands before the day's
  // count, so a repeat is not refused there.
  const auto same = service.database.ask("SELECT 1 FROM letters WHERE sender = ? AND receiver = ? AND subject = ? AND body = ? AND abs(? - at) < ?",
      asking.id, receiver["player"], subject, body, now(), AGAIN);
  if (!same.empty()) return {};
  const auto today = service.database.ask("SELECT count(*) AS sent FROM letters WHERE sender = ? AND abs(? - at) < ?", asking.id, now(), clocks::DAY);
  if (today[0]["sent"].whole() >= LETTERS_A_DAY) return Service::refusal(429, refusals::TOO_MANY);
  // Written before the block is looked at, so a blocked letter counts for the day as well.
  service.database.ask("INSERT INTO letters VALUES (?, ?, ?, ?, ?)", asking.id, receiver["player"], subject, body, now());
  if (chat::is_blocked(service, asking.id, receiver["player"].text())) return {};  // he is not told
  records::deliver(service, receiver["player"].text(), dict_of("id", "letter_" + hashes::secret_hex(8), "kind", "player", "sender", sender["name"], "sender_uid", sender["uid"],
      "to", receiver["name"], "to_uid", receiver["uid"], "title", subject, "subject", subject, "body", body, "rewards", Value::dict(), "attachments", Value::list(),
      "claimed", false, "read", false, "created", now()));
  // Loaded after the delivery, so that the shortened list is made from one that has the new
  // letter.
  Player full = service.player(receiver["player"].text());  // also of who never looks
  if (full.state["mail"].size() <= MOST) return {};
  full.state.set("mail", kept(full.state["mail"]));
  service.keep(full);
  return {};
}

}  // namespace

void join(Service& service) {
  service.database.ask("CREATE TABLE IF NOT EXISTS letters (sender TEXT, receiver TEXT, subject TEXT, body TEXT, at INTEGER)");
  service.on("GET /mail/list", list);
  service.on("POST /mail/read", read);
  service.on("POST /mail/send", send);
}

}  // namespace mail
