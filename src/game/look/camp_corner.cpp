#include "game/look/camp_corner.h"
#include <algorithm>
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"

void camp_corner(Pages& game, Node& parent, Rect at, const std::string& which, Text words) {
  constexpr float LEAST = 90, AROUND = 12, GAP = 8, LARGEST = 1.35f;
  const Picture picture = pictures::load("assets/ui/corners/" + which + ".png");
  const Vec2 painted = picture.size() / 2;             // they are sharp on large screens, too
  Label* line = nullptr;
  float top = at.y;
  if (!words.empty()) {
    line = &game.heading(parent, std::move(words), {at.x + AROUND, top, at.width - 2 * AROUND, 0}, 18, Pages::INK_MUTED).aligned(Across::CENTRE, Down::TOP);
    thai_wrap::balance(*line);
    line->size.y = line->block()->extent.y;
    top += line->size.y + GAP;
  }
  const float share = std::min({LARGEST, (at.width - 2 * AROUND) / painted.x, (at.bottom() - top) / painted.y});
  const Vec2 size = painted * share;
  if (!picture || size.y < LEAST) return;
  PictureArea& corner = named("CampCorner", parent.add<PictureArea>(picture));
  corner.place({{at.middle().x - size.x / 2, at.bottom() - size.y}, size});
  if (warm_glass::DARK) corner.tint = rgb(0xc9c4dc);   // its grass would glare
  if (line) line->position.y = corner.position.y - GAP - line->size.y;
}
