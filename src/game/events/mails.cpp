/*
 * Turns the server's two lists or, without them, the saved record into mails of one shape, and
 * remembers per reader what has been read. `all` builds its result afresh at each call, and
 * `waiting` counts from it, so neither needs telling when something changes. `mark_read` notes a
 * mark at once and leaves it in `unheard` until the server has answered; `load` fetches the lists
 * and sends the marks left over. All of this lives in one `Known`, which is dropped when `known`
 * finds another reader, so nothing here outlasts a change of player.
 */
#include "game/events/mails.h"
#include <algorithm>
#include <map>
#include <set>
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/control.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/sign_in.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"

namespace mails {
namespace {

constexpr int64_t LATEST = 253'402'300'799;      // the end of the year 9999: no calendar shows more

constexpr size_t MOST_LETTERS = 5000, MOST_MAILS = 500;  // of a mail, and in all

struct Known {
  std::string reader;                            // whose all this is
  bool listed = false;                           // the server has sent its lists
  Value inbox = Value::list(), old_box = Value::list();
  std::set<std::string> read, unheard;           // read here; and what the server does not know of it yet
  std::map<std::string, bool> held;              // what was read in this visit, and whether it lay in the old box
  Limits limits;
};
ModuleState<Known> known_now;

// Nothing that is known of one player holds for the next: mails of the game have the same names for all of them.
Known& known(const Game& game) {
  const std::string now = reader(game);
  if (known_now->reader != now) {
    known_now.reset();
    known_now->reader = now;
  }
  return *known_now;
}

// Whatever stands where words belong is shown as words, as far as anybody reads.
std::string words(const Value& value) { return value.is_none() ? "" : text::left(format::shown(value), MOST_LETTERS); }

// A time below zero becomes 0, which `Mail` takes as not told; one beyond LATEST is held there.
int64_t moment(const Value& value) { return std::clamp<int64_t>(value.whole(), 0, LATEST); }

enum class Source { RECORD, INBOX, OLD_BOX };

// `here` means that no server is asked: then each unclaimed mail from the game is claimable.
// Online the server's `claimable` decides. `claimed` holds the ids the record knows as claimed, so
// a list fetched before the claim cannot offer the mail again.
Mail read(const Value& record, Source source, bool here, const std::set<std::string>& claimed, const Known& known) {
  Mail mail;
  mail.id = words(record["id"]);
  mail.from_player = record["kind"].text() == "player";
  mail.sender = words(record["sender"]);
  mail.sender_uid = words(record["sender_uid"]);
  mail.to = words(record["to"]);
  mail.to_uid = words(record["to_uid"]);
  mail.subject = words(record[record.has("subject") ? "subject" : "title"]);
  mail.body = words(record["body"]);
  mail.rewards = record["rewards"].is_dict() ? record["rewards"] : Value::dict();
  mail.attachments = record["attachments"].is_list() ? record["attachments"] : Value::list();
  mail.market = record["market"].is_dict() ? record["market"] : Value::dict();
  mail.created = moment(record["created"]);
  mail.expires = moment(record["expires"]);

  const bool brings = !mail.rewards.empty() || !mail.attachments.empty();
  mail.claimed = record["claimed"].flag() || claimed.count(mail.id);
  mail.claimable = !mail.claimed && !mail.from_player && (here || record["claimable"].flag(brings));
  mail.read = mail.claimed || record["read"].flag() || known.read.count(mail.id);
  mail.old = source == Source::OLD_BOX || (source == Source::RECORD && mail.claimed);
  const auto held = known.held.find(mail.id);
  // A mail read in this visit keeps the box it lay in, even if a newer list has moved it. Read in
  // the inbox and then listed as old, it stays in the inbox until `begin_visit`. A claimed one
  // follows its source at once.
  if (held != known.held.end() && !mail.claimed) mail.old = held->second;
  return mail;
}

void tell_count(Game& game) { game.online_client->set_waiting_mail(waiting(game)); }

// A mark that does not arrive is sent again after the next list.
Task send_mark(OnlineClient& client, Game& game, std::string id) {
  // Kept from before the wait: by the time the answer comes another player may be signed in, whose
  // marks and count must stay untouched.
  const std::string player = client.player_id;
  const Value mark = dict_of("id", id);
  Value reply = co_await client.post("/mail/read", mark);
  if (reply.has("error") || client.player_id != player) co_return;
  known(game).unheard.erase(id);
  tell_count(game);
}

}  // namespace

bool online(const Game& game) { return game.profile->online && game.online_client && game.online_client->connected(); }
std::string player(const Game& game) { return online(game) ? game.online_client->player_id : ""; }
std::string reader(const Game& game) { return online(game) ? player(game) : "here/" + game.profile_slots->active; }

std::vector<Mail> all(const Game& game) {
  const Known& now = known(game);
  const bool here = !online(game);
  const Value record = game.profile->state["mail"];
  std::set<std::string> claimed;
  for (const Value& mail : record.items()) if (mail["claimed"].flag()) claimed.insert(words(mail["id"]));
  std::vector<Mail> mails;
  // Both boxes share the one limit, and the inbox goes first: 450 mails there leave room for 50
  // old ones.
  auto add = [&](const Value& mail, Source source) { if (mail.is_dict() && mails.size() < MOST_MAILS) mails.push_back(read(mail, source, here, claimed, now)); };
  if (now.listed) {
    for (const Value& mail : now.inbox.items()) add(mail, Source::INBOX);
    for (const Value& mail : now.old_box.items()) add(mail, Source::OLD_BOX);
  } else {
    // Runs from the last entry to the first, so that the newest, appended last, leads; an empty
    // record ends the loop at once.
    for (size_t i = record.size(); i--;) add(record[i], Source::RECORD);
  }
  return mails;
}

int waiting(const Game& game) {
  const std::vector<Mail> mails = all(game);
  return int(std::count_if(mails.begin(), mails.end(), [](const Mail& mail) { return !mail.old && mail.waits(); }));
}

Person me(const Game& game) {
  return {player_name(game, "You"), online(game) && game.sign_in ? game.sign_in->uid : ""};
}

Limits limits() { return known_now->limits; }

void begin_visit(Game& game) { known(game).held.clear(); }

void mark_read(Game& game, const Mail& mail) {
  Known& now = known(game);
  now.read.insert(mail.id);
  now.held[mail.id] = mail.old;
  if (!online(game)) return;
  // Noted even before the lists are there; `load` then sends it. The id is copied for the frame's
  // end, as `mail` may be gone by then.
  now.unheard.insert(mail.id);
  OnlineClient& client = *game.online_client;
  if (now.listed) at_frame_end(client, [&client, &game, id = mail.id] { send_mark(client, game, id); });
}

// Needs an online client, which is used before any check. After an error `listed` is false, so
// `all` reads the record again, and `changed` is not called.
Task load(Control& /*page*/, Game& game, std::function<void()> changed) {
  OnlineClient& client = *game.online_client;
  const std::string player = client.player_id;
  Value reply = co_await client.get("/mail/list");
  if (!online(game) || client.player_id != player) co_return;  // somebody else plays by now
  Known& now = known(game);
  // Compared before the lists are overwritten below. The first answer counts as fresh even with
  // empty lists, because until then the record was shown.
  const bool fresh = !now.listed || !(now.inbox == reply["inbox"]) || !(now.old_box == reply["old"]);
  now.listed = !reply.has("error");
  if (!now.listed) co_return;
  client.take(reply);
  now.inbox = reply["inbox"];
  now.old_box = reply["old"];
  if (reply["subject_max"].whole() > 0) now.limits.subject = int(std::min<int64_t>(reply["subject_max"].whole(), 1000));
  if (reply["body_max"].whole() > 0) now.limits.body = int(std::min<int64_t>(reply["body_max"].whole(), MOST_LETTERS));
  // A copy, because `send_mark` erases from `unheard`, which must not happen to the set this loop
  // walks.
  const std::set<std::string> unheard = now.unheard;
  for (const std::string& id : unheard) send_mark(client, game, id);
  tell_count(game);
  if (fresh) changed();
}

}  // namespace mails
