#include "game/goods/gem_card.h"
#include <array>
#include "base/text.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/gem_rules.h"
#include "game/rules/tiers.h"

namespace gem_card {
namespace {

constexpr std::array<float, 6> WIDTHS = {0.64f, 0.66f, 0.68f, 0.70f, 0.73f, 0.76f};  // of the card's: rarer ones are larger
constexpr float HEART = 0.46f;                           // of its height
constexpr Rect PLATE{76 / 1024.0f, 1326 / 1536.0f, 872 / 1024.0f, 134 / 1536.0f};
constexpr double PALE = 0.42;

}  // namespace

Control& add(Pages& game, Node& parent, const Value& gem, Rect at, bool owned) {
  const std::string &kind = gem["kind"].text(), &tier = gem["tier"].text();
  PictureArea& frame = game.picture(parent, "assets/cards/gems/soft_glass_v1/" + tier + "_master.png", at);
  const float wide = at.width * WIDTHS[size_t(std::max(0, tiers::place(tier)))];
  PictureArea& stone = game.picture(frame, "assets/gems/v080/" + kind + ".png", {(at.width - wide) / 2, at.height * HEART - wide / 2, wide, wide});
  if (!owned) {
    frame.material = materials::grey(PALE);
    stone.material = materials::grey(PALE);
  }
  const Rect plate{PLATE.place() * at.size(), PLATE.size() * at.size()};
  const int size = std::max(8, int(at.width * 128 / 1024));
  Label& name = named("GemTitle", game.label(frame, capitals(english(gem["name"].text())), plate, size, owned || warm_glass::DARK ? rgb(0x252d39) : rgb(0x8b9096))).aligned(Across::CENTRE);
  name.set_font(ui_fonts::bold());
  thai_wrap::fit(name, size, 7, 1, {plate.width - 4, plate.height});
  return frame;
}

std::string description(const Value& gem) {
  const Value owner = dict_of("gems", list_of(gem["id"]));
  std::vector<std::string> stats;
  for (const Value& stat : gem["stats"].items()) stats.push_back(text::upper(stat.text()));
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
