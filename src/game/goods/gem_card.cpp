#include "game/goods/gem_card.h"
#include <array>
#include "base/text.h"
#include "game/goods/framed_card.h"
#include "game/look/ui_fonts.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/tiers.h"

namespace gem_card {
namespace {

constexpr std::array<float, 6> WIDTHS = {0.64f, 0.66f, 0.68f, 0.70f, 0.73f, 0.76f};  // of the card's: rarer ones are larger
constexpr float HEART = 0.46f;                           // of its height

void add_count(Pages& game, Node& card, int64_t amount, Vec2 size) {
  Label& count = game.label(card, fill(exact("×%d"), amount), {0, size.y * 0.66f, size.x, size.y * 0.16f}, int(size.x * 0.22f)).aligned(Across::CENTRE);
  ui_fonts::item_count(count);
}

}  // namespace

std::string icon(const Value& gem) {
  if (gem.has("material")) return inventory_rules::catalog()[gem["material"].text()]["icon"].text();
  return "assets/gems/v080/" + gem["kind"].text() + ".png";
}

Control& add(Pages& game, Node& parent, const Value& gem, Rect at, bool owned) {
  const std::string& tier = gem["tier"].text();
  PictureArea& frame = framed_card::add(game, parent, tier, capitals(english(gem["name"].text())), at, owned);
  const float wide = at.width * WIDTHS[size_t(std::max(0, tiers::place(tier)))];
  PictureArea& stone = game.picture(frame, icon(gem), {(at.width - wide) / 2, at.height * HEART - wide / 2, wide, wide});
  if (!owned) stone.material = materials::grey(framed_card::PALE);
  if (gem.has("material")) add_count(game, frame, 1, at.size());
  return frame;
}

Control& add_fragments(Pages& game, Node& parent, const std::string& tier, int64_t amount, Rect at) {
  const float wide = at.width * 0.7f;
  PictureArea& frame = framed_card::add(game, parent, tier, capitals("Gem Fragments"), at);
  game.picture(frame, "assets/gems/v080/shards.png", {(at.width - wide) / 2, at.height * 0.4f - wide / 2, wide, wide});
  add_count(game, frame, amount, at.size());
  return frame;
}

std::string description(const Value& gem) {
  const Value owner = dict_of("gems", list_of(gem["id"]));
  std::vector<std::string> stats;
  for (const Value& stat : gem["stats"].items()) stats.push_back(locale::translate(text::upper(stat.text())));
  const std::string names = text::join(stats, "/");
  std::string lines = names + " +" + std::to_string(gem["base"].whole());
  if (!gem_rules::growth(owner, 1).empty()) lines += "\n" + fill("+1 %s per second (Run, max +600)", names).shown();
  for (const Modifier& one : gem_rules::modifiers(owner)) {
    if (one.operation != Modifier::PERCENT) continue;
    lines += "\n" + names + format::fill(" +%d%%", int64_t(one.value * 100));
    break;                                               // the same for all of its attributes
  }
  return lines;
}

}  // namespace gem_card
