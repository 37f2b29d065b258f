/*
 * Builds the news from the staff's file, with shared state laid over it, and serves it at /live
 * along with the package's pictures. news() merges on each call; tell() turns the result into a
 * reply. say() and close_in() write only to the shared "live" state, so what they change shows up
 * in the next answer.
 */
#include "server/live.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/package.h"
#include "base/text.h"
#include "server/topic.h"

namespace live {
namespace {

using namespace topic;

// When what lasts so many weeks has begun last.
int64_t began(int64_t weeks) {
  // The remainder tells how many weeks the current round has run: in week 2900 a 3-week entry
  // gives 2900 % 3 = 2, so it began two Mondays before this one. `weeks` must be above 0, which
  // dated() checks.
  const int64_t week = monday() / 7;                   // since the first Monday there was
  return start_of(monday() - week % weeks * 7);
}

// Entries without `weeks` pass through with whatever dates they carry.
Value dated(const Value& entries) {
  Value all = Value::list();
  for (Value entry : entries.items()) {
    const int64_t weeks = entry["weeks"].whole();
    if (weeks > 0) {
      entry.set("starts", began(weeks));
      entry.set("ends", began(weeks) + weeks * 7 * clocks::DAY);
      entry.set("updated", began(weeks));
    }
    all.push(entry);
  }
  return all;
}

Reply tell(Service& service, const Request&) {
  Value all = news(service);
  all.erase("calendars");
  // What is stored is an absolute moment; the countdown is worked out per answer and stops at 0
  // once that moment has passed.
  if (all["shutdown"].is_dict()) all.set("shutdown", "seconds_left", std::max(0.0, all["shutdown"]["at"].real() - clocks::unix_time()));
  return {200, all};
}

// Pictures of the game's own package: /picture?file=assets/…
Reply picture(Service&, const Request& request) {
  constexpr std::string_view FILE = "file=";
  const std::string path = text::begins(request.query, FILE) ? request.query.substr(FILE.size()) : "";
  const auto bytes = text::begins(path, "assets/") ? package::read(path) : std::nullopt;
  if (!bytes) return Service::refusal(404, "Not found");
  return {200, Value::dict(), *bytes, text::ends(path, ".png") ? "image/png" : "image/jpeg"};
}

}  // namespace

Value news(Service& service) {
  Value all = json::read_object(files::read(service.news).value_or(""));
  // Shared values replace those of the same name in the file, and are laid in before dating, so
  // shared lists get their dates too.
  for (const auto& [name, value] : service.shared("live").entries()) all.set(name, value);
  for (const char* list : {"banners", "event_pages", "calendars"}) all.set(list, dated(Value(all[list])));
  return all;
}

void say(Service& service, const std::string& words, double seconds) {
  Value shared = service.shared("live");
  // A fresh random id marks each notice as new, even when its words repeat. It replaces the notice
  // before it.
  shared.set("gm_broadcast", dict_of("id", hashes::secret_hex(4), "text", words, "seconds", seconds, "created", clocks::unix_time()));
  service.keep_shared("live", shared);
}

void close_in(Service& service, double seconds, const std::string& why) {
  Value shared = service.shared("live");
  // Erased first, so that 0 seconds takes back an announced closing.
  shared.erase("shutdown");
  if (seconds > 0) shared.set("shutdown", dict_of("at", clocks::unix_time() + seconds, "message", why));
  service.keep_shared("live", shared);
}

void join(Service& service) {
  service.on("GET /live", tell);
  service.on("GET /picture", picture);
}

}  // namespace live
