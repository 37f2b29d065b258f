#include "game/events/go_to.h"
#include "base/text.h"
#include "engine/system/window.h"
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

}  // namespace

void open(Game& game, const Value& record) {
  const std::string target = record["target"].text(), url = record["url"].text();
  if (target == "url" && text::begins(url, "https://")) machine::open_url(url);
  if (text::begins(target, EVENT)) places::open(game, "events", target.substr(EVENT.size()));
  for (const Way& way : WAYS) if (way.target == target) places::open(game, way.place);
}

}  // namespace go_to
