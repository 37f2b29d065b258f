/*
 * Works out which of three things an account still lacks, accepted terms, a name or a country, and
 * takes them one call at a time. steps_owed() reads this from the account on each call; nothing
 * stores that the setup is done, so a new TERMS makes everybody owe that step again.
 * name_problem() serves both the check while typing and the choice itself. take_name() only
 * writes, so it has to come after that check.
 */
#include "server/first_setup.h"
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <unicode/uchar.h>
#include <unicode/uspoof.h>
#include "base/clocks.h"
#include "base/package.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/rules/player_look.h"
#include "server/accounts.h"
#include "server/topic.h"

namespace first_setup {
namespace {

using namespace topic;

constexpr const char* TERMS = "2026-09-01";           // their version
constexpr const char* RESERVED[] = {"admin", "gm", "staff", "dev", "system", "trelvo"};
constexpr int64_t COUNTRY_STAYS = 30 * clocks::DAY;
constexpr size_t SHORTEST = 2;

// Thai vowels and tones are marks on their letters.
bool fits_a_name(char32_t c) {
  if (typed_text::is_unseen(c)) return false;
  const int kind = u_charType(UChar32(c));
  // Letters and digits of any script pass as alphanumeric, but the marks need their own kinds:
  // without them "ที่" would be refused for its vowel and its tone.
  return u_isalnum(UChar32(c)) || kind == U_NON_SPACING_MARK || kind == U_COMBINING_SPACING_MARK || c == ' ' || c == '_' || c == '-' || c == '.';
}

// "admin" is also what reads so, with a letter of another alphabet.
std::string as_read(const std::string& name) {
  // Opened at the first call and kept as long as the process lives.
  static USpoofChecker* const eye = [] {
    UErrorCode problem = U_ZERO_ERROR;
    return uspoof_open(&problem);
  }();
  UErrorCode problem = U_ZERO_ERROR;
  std::string read(4 * name.size() + 16, 0);
  // The skeleton is for comparing, not for showing: letters that look alike become the same ones,
  // so a Cyrillic "а" in "admin" makes no difference. If ICU fails, the name is compared as it is.
  const int32_t size = uspoof_getSkeletonUTF8(eye, 0, name.data(), int32_t(name.size()), read.data(), int32_t(read.size()), &problem);
  return U_SUCCESS(problem) ? read.substr(0, size_t(size)) : name;
}

bool is_reserved(const std::string& key) {
  // Both sides are turned into skeletons, because a plain word changes too: the "m" in "admin"
  // becomes "rn". The whole name is compared, not a part of it.
  return std::any_of(std::begin(RESERVED), std::end(RESERVED), [read = as_read(key)](const char* word) { return as_read(word) == read; });
}

// A server for all looks at where a call comes from. This one and its players share a machine, which says it itself.
std::string own_country() {
  const char* language = std::getenv("LANG");  // "th_TH.UTF-8"
  // "th_TH.UTF-8" gives "TH". "C.UTF-8" is long enough but has no underscore in third place, so it
  // ends as "US", as does a LANG that is not set.
  const std::string country = language && std::strlen(language) >= 5 && language[2] == '_' ? std::string(language + 3, 2) : "";
  return country.empty() ? "US" : country;
}

Value steps_owed(const Value& account) {
  Value steps = Value::list();
  if (account["terms"].text() != TERMS) steps.push("terms");
  if (account["name"].text().empty()) steps.push("name");
  if (account["country"].text().empty()) steps.push("country");
  return steps;
}

// An account without country_at has not chosen yet and is free to.
bool stays(const Value& account) {  // in the country that was chosen
  return !account["country_at"].is_none() && lately(account["country_at"].whole(), COUNTRY_STAYS);
}

Value about(const Value& account) {
  Value all = dict_of("uid", account["uid"], "display_name", account["name"].text(), "kind", account["kind"], "setup", steps_owed(account),
                      "terms_version", TERMS, "terms_accepted", account["terms"].text() == TERMS, "country", account["country"].text(), "country_guess", own_country());
  if (account["username"].is_text()) all.set("username", account["username"]);
  if (!account["terms_at"].is_none()) all.set("terms_at", account["terms_at"]);
  if (stays(account)) all.set("country_change_at", account["country_at"].whole() + COUNTRY_STAYS);
  return all;
}

Reply me(Service& service, const Player& asking, const Request&) { return {200, about(accounts::of(service, asking.id))}; }

Reply check_name(Service& service, const Player& asking, const Request& request) {
  const char* problem = name_problem(service, asking.id, request.body["display_name"].text());
  if (!problem) return {200, dict_of("ok", true)};
  return {200, dict_of("ok", false, "reason", problem, "message", words(problem))};
}

// The first name costs nothing. Whoever has one pays for the next, by a transaction.
Reply choose_name(Service& service, const Player& asking, const std::string& typed) {
  const Value account = accounts::of(service, asking.id);
  // With a name already there the typed one is ignored and the account is answered as it is.
  if (!account["name"].text().empty()) return service.with_record(asking, about(account));
  const std::string name = text::trim(typed);
  // Asked again here, since somebody may have taken the name after the check while typing.
  if (const char* problem = name_problem(service, asking.id, name)) return Service::refusal(409, words(problem));
  take_name(service, asking.id, name);
  // The account row and the player's state both hold the name. A copy is changed and answered
  // with, as `asking` still has the old state; the revision rises only if the name differs.
  Player named = asking;
  if (named.state["display_name"].text() != name) {
    named.state.set("display_name", name);
    named.revision++;
    service.keep(named);
  }
  return service.with_record(named, about(accounts::of(service, asking.id)));
}

Reply choose_country(Service& service, const Player& asking, const std::string& code) {
  const Value account = accounts::of(service, asking.id);
  const std::string country = text::upper(code);
  const Value known = package::document("data/countries.json")["countries"];
  if (std::none_of(known.items().begin(), known.items().end(), [&country](const Value& one) { return one["code"].text() == country; }))
    return Service::refusal(400, "Choose a country.");
  // Sending the same country again succeeds and does not start the 30 days anew. With TH chosen
  // ten days ago, US is refused and TH is not.
  const bool another = account["country"].text() != country;
  if (another && stays(account))
    return Service::refusal(409, "You can change your country once every 30 days.");
  if (another) service.database.ask("UPDATE accounts SET country = ?, country_at = ? WHERE player = ?", country, now(), asking.id);
  return {200, about(accounts::of(service, asking.id))};
}

// One step a call. A step that was taken already succeeds again.
Reply setup(Service& service, const Player& asking, const Request& request) {
  const Value& body = request.body;
  // The first field found decides: a body with a name and a country sets the name alone, and one
  // with neither is taken as an answer to the terms.
  if (body.has("display_name")) return choose_name(service, asking, body["display_name"].text());
  if (body.has("country")) return choose_country(service, asking, body["country"].text());
  if (body["terms"].text() != TERMS) return Service::refusal(409, "The terms have changed. Please read them again.");
  service.database.ask("UPDATE accounts SET terms = ?, terms_at = ? WHERE player = ?", TERMS, now(), asking.id);
  return {200, about(accounts::of(service, asking.id))};
}

}  // namespace

void join(Service& service) {
  service.on("GET /auth/me", me);
  service.on("POST /auth/setup", setup);
  service.on("POST /auth/name-check", check_name);
}

bool owed(Service& service, const std::string& player) { return !steps_owed(accounts::of(service, player)).empty(); }

// The tests run from the cheapest to the one that asks the database, and the first that fails is
// told. Names are compared in lower case, so "Mali" and "mali" are one name; the player's own row
// is left out, so his present name does not count as taken.
const char* name_problem(Service& service, const std::string& player, const std::string& typed) {
  const std::string name = text::trim(typed), key = text::lower(name);
  const std::u32string characters = text::characters(name);
  if (name.empty()) return "empty";
  // Characters are counted, not bytes: "กา" has six bytes in UTF-8 but is long enough with two
  // characters.
  if (characters.size() < SHORTEST) return "too_short";
  if (!player_look::name_fits(name)) return "too_long";
  // A name that one_line() would alter is refused rather than quietly changed.
  if (!std::all_of(characters.begin(), characters.end(), fits_a_name) || name != typed_text::one_line(name)) return "characters";
  if (is_reserved(key)) return "reserved";
  return service.database.ask("SELECT 1 FROM accounts WHERE name_key = ? AND player <> ?", key, player).empty() ? nullptr : "taken";
}

const char* words(const char* problem) {
  // A problem without words of its own is told by its code.
  const char* known = player_look::name_refusal(problem);
  return known ? known : problem;
}

void take_name(Service& service, const std::string& player, const std::string& name) {
  // name_key has to be made as name_problem() makes its key, or the search for taken names would
  // miss it.
  service.database.ask("UPDATE accounts SET name = ?, name_key = ? WHERE player = ?", name, text::lower(name), player);
}

void finish(Service& service, const std::string& player) {
  // The first character of the uid is dropped, so "X123" gives "No 123". The account must have a
  // uid: substr(1) throws on an empty one.
  const std::string name = "No " + accounts::of(service, player)["uid"].text().substr(1);
  service.database.ask("UPDATE accounts SET terms = ?, terms_at = ?, country = 'TH', country_at = ? WHERE player = ?", TERMS, now(), now(), player);
  take_name(service, player, name);
  service.change(player, [&](Value& state) { state.set("display_name", name); });
}

}  // namespace first_setup
