#include "game/goods/framed_card.h"
#include "engine/canvas/surface.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace framed_card {
namespace {

constexpr Rect PLATE{76 / 1024.0f, 1326 / 1536.0f, 872 / 1024.0f, 134 / 1536.0f};  // for the name, in shares of the card
constexpr Color PRINT = rgb(0x252d39), PALE_PRINT = rgb(0x8b9096);

}  // namespace

PictureArea& empty(Node& parent, const std::string& tier, Rect at) {
  return rarity_ui::card(parent, pictures::load("assets/cards/gems/soft_glass_v1/" + tier + "_master.png"), tier, at);
}

PictureArea& add(Pages& game, Node& parent, const std::string& tier, const Text& name, Rect at, bool owned) {
  PictureArea& frame = empty(parent, tier, at);
  if (!owned) frame.material = materials::grey(PALE);
  const Rect plate{PLATE.place() * at.size(), PLATE.size() * at.size()};
  const int size = std::max(8, int(at.width * 128 / 1024));
  Label& title = named("CardTitle", game.label(frame, name, plate, size, owned || warm_glass::DARK ? PRINT : PALE_PRINT)).aligned(Across::CENTRE);
  title.set_font(ui_fonts::bold());
  thai_wrap::fit(title, size, 7, 1, {plate.width - 4, plate.height});
  return frame;
}

Picture print(Node& home, Vec2 size, const std::function<void(Node& card)>& draw) {
  Surface& sheet = home.add<Surface>(size, Surface::ONCE);
  draw(sheet);
  return sheet.picture();
}

}  // namespace framed_card
