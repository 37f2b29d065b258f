/*
 * Turns a typed word into a mail with coins and tickets. The one route cleans the word, finds it
 * in a fixed table, asks codes_used whether this player has had it or its uses are spent, records
 * the use and then delivers. join() creates that table, so it has to run before a request comes.
 */
#include "server/codes.h"
#include <algorithm>
#include "base/text.h"
#include "server/records.h"
#include "server/sample_mails.h"
#include "server/topic.h"

namespace codes {
namespace {

using namespace topic;

struct Code { const char* word; int64_t coins, tickets, uses; };  // uses: 0 for any number
constexpr Code CODES[] = {{"TRELVO", 500, 10, 0}, {"FIRST", 5000, 0, 1}, {"MAILBAG", 1, 0, 0}};

Reply redeem(Service& service, const Player& asking, const Request& request) {
  const std::string word = text::upper(text::trim(request.body["code"].text()));
  const bool sound = std::all_of(word.begin(), word.end(), [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-'; });
  if (word.empty() || !sound) return Service::refusal(400, "Invalid code");
  const auto code = std::find_if(std::begin(CODES), std::end(CODES), [&word](const Code& one) { return word == one.word; });
  if (code == std::end(CODES)) return Service::refusal(404, "Code not found or expired");
  const auto mine = service.database.ask("SELECT at FROM codes_used WHERE code = ? AND player = ?", word, asking.id);
  // The same call sent twice, within AGAIN, is answered like a success but delivers nothing more.
  if (!mine.empty()) return lately(mine[0]["at"].whole(), AGAIN) ? service.with_record(asking) : Service::refusal(409, "Code already used");
  const auto used = service.database.ask("SELECT count(*) AS times FROM codes_used WHERE code = ?", word);
  // A limit of 0 refuses nobody here. FIRST has 1, so one row of whichever player closes it.
  if (code->uses && used[0]["times"].whole() >= code->uses) return Service::refusal(409, "Code fully used");
  service.database.ask("INSERT INTO codes_used VALUES (?, ?, ?)", word, asking.id, now());

  const std::string player = asking.id;
  if (word == "MAILBAG") {
    const Value samples = sample_mails(service.random, now());
    // The samples go out first; the code's own mail with its one coin follows for MAILBAG too.
    for (const Value& mail : samples.items()) records::deliver(service, player, mail);
  }
  records::deliver(service, player, dict_of("id", "code_" + word, "kind", "system", "title", word, "subject", word, "body", "Code " + word, "rewards",
      dict_of("coins", code->coins, "tickets", code->tickets), "attachments", Value::list(), "claimed", false, "read", false, "created", now()));
  return service.with_record(service.player(player));
}

}  // namespace

void join(Service& service) {
  // One row for each pair of code and player, so the rows of a code are the players who have used
  // it.
  service.database.ask("CREATE TABLE IF NOT EXISTS codes_used (code TEXT, player TEXT, at INTEGER, PRIMARY KEY (code, player))");
  service.on("POST /code/redeem", redeem);
}

}  // namespace codes
