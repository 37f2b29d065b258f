/*
 * Turns the `target` of a record into a step to a page, an event page or the browser. leads()
 * tests the same three cases that open() acts on, so a new kind of target has to go into both; a
 * new row in WAYS serves both by itself.
 */
#include "game/events/go_to.h"
#include <algorithm>
#include "base/text.h"
#include "engine/system/machine.h"
#include "game/hub/places.h"

namespace go_to {
namespace {

constexpr std::string_view EVENT = "event:";

struct Way { std::string_view target, place; };
constexpr Way WAYS[] = {
    {"mission", "missions"},      {"endless", "missions"},    {"boss", "bosses"},         {"world_boss", "world_boss"},
    {"garden", "garden"},         {"upgrade", "upgrade"},     {"combine", "combine"},     {"guild", "guild"},
    {"collection", "collection"}, {"talent", "talents"},      {"market", "market"},       {"leaderboard", "leaderboard"},
    {"gacha", "gacha"},           {"mail", "mail"},           {"character", "heroes"},    {"achievement", "achievements"},
    {"settings", "menu"},
};

const Way* find(const std::string& target) {
  const auto* way = std::find_if(std::begin(WAYS), std::end(WAYS), [&target](const Way& one) { return one.target == target; });
  return way == std::end(WAYS) ? nullptr : way;
}

// An address for the browser; others than safe ones are none.
std::string address(const Value& record) { return record["target"].text() == "url" && text::begins(record["url"].text(), "https://") ? record["url"].text() : ""; }

}  // namespace

void open(Game& game, const Value& record) {
  const std::string target = record["target"].text(), url = address(record);
  if (!url.empty()) machine::open_url(url);
  // "event:spring" opens the page "events" with "spring".
  if (text::begins(target, EVENT)) places::open(game, "events", target.substr(EVENT.size()));
  // At most one of the three cases applies: WAYS holds neither "url" nor a target that begins with
  // "event:".
  if (const Way* way = find(target)) places::open(game, way->place);
}

bool leads(const Value& record) {
  const std::string& target = record["target"].text();
  return !address(record).empty() || text::begins(target, EVENT) || find(target);
}

}  // namespace go_to
