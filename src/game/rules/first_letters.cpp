#include "game/rules/first_letters.h"
#include <algorithm>
#include "base/text.h"
#include "game/rules/account_progression.h"
#include "game/rules/game_clock.h"
#include "game/rules/lies_unused.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"

namespace first_letters {
namespace {

constexpr std::string_view NAME = "camp_";       // and the page that it leads to: so each letter comes once
constexpr int MOST = 3, NO_NEWCOMER = 3;         // letters; the account's level

// In English: mails are translated when they are read.
struct Letter { std::string_view place; const char *subject, *body; };
constexpr Letter LETTERS[] = {
  {"gems",       "Your pick axes",        "They have been leaning on the shed for a while. Dig for gems with them: each gem makes every hero stronger, for good."},
  {"collection", "Gaps in your book",     "You hold cards that are not in your book yet. Put them in: you keep them, and every hero grows stronger."},
  {"packs",      "A closed pack",         "A hero pack still lies in your bag. Somebody is waiting in there!"},
  {"gacha",      "Who comes next?",       "Your gacha tickets are still in the drawer. Draw with them: the next hero may be at the gate already."},
  {"talents",    "You have learned a lot", "Some of your talent points are still free. Talents help all of your heroes, in every fight."},
  {"items",      "Dressed for the wall?", "There is better gear in your bag than what your heroes wear. Put it on before the next mission."},
  {"enhance",    "A little training",     "You have Crystals enough to train your best hero. What they learn stays for good."},
  {"upgrade",    "The forge is warm",     "You have the Iron to upgrade your gear. The first steps never fail."},
};

bool is_one(const Value& mail) { return text::begins(mail["id"].text(), NAME); }

}  // namespace

Value due(const PlayerProfile& profile, const Value& content, const Value& data) {
  const Value& state = profile.state;
  if (state["claimed_runs"].empty() || account_progression::level(state) >= NO_NEWCOMER) return {};
  const Value mails = state["mail"];
  int written = 0;
  for (const Value& mail : mails.items()) {
    if (!is_one(mail)) continue;
    written++;
    if (progression_rules::day(mail["created"].real()) == progression_rules::day()) return {};
  }
  if (written >= MOST) return {};
  for (const lies_unused::Find& find : lies_unused::all(profile, content, data)) {
    const std::string id = std::string(NAME) + find.place;
    const auto known = [&id](const Value& mail) { return mail["id"].text() == id; };
    const auto letter = std::find_if(std::begin(LETTERS), std::end(LETTERS), [&find](const Letter& one) { return one.place == find.place; });
    if (letter == std::end(LETTERS) || std::any_of(mails.items().begin(), mails.items().end(), known)) continue;
    return dict_of("id", id, "kind", "system", "sender", "Jane", "title", letter->subject, "subject", letter->subject, "body", letter->body, "rewards", Value::dict(),
                   "attachments", Value::list(), "claimed", false, "read", false, "created", int64_t(game_clock::now()));
  }
  return {};
}

bool deliver(PlayerProfile& profile, const Value& content, const Value& data) {
  const Value letter = profile.online ? Value() : due(profile, content, data);
  if (letter.is_none()) return false;
  const Value previous = profile.state;
  profile.state.push("mail", letter);
  return profile.commit(previous);
}

std::string_view leads_to(std::string_view mail_id) { return text::begins(mail_id, NAME) ? mail_id.substr(NAME.size()) : ""; }

}  // namespace first_letters
