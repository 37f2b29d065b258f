#include "game/start/community_badges.h"
#include "engine/canvas/canvas.h"
#include "engine/system/machine.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/start/links.h"

namespace community_badges {
namespace {

constexpr float SIDE = 52, STEP = 76;
constexpr Color BRIGHTER{1.12, 1.12, 1.12};

// ---- marks for where the pictures of the logos are missing ----

void speech(Canvas& canvas, float side, bool hovered) {
  const Color ink = hovered ? rgb(0x6a76f5) : rgb(0x5865f2);
  BoxStyle face = BoxStyle::flat(WHITE, 5);
  face.radius = Corners(5, 5, 6, 6);
  canvas.push(Transform::of({}, 0, Vec2(side, side) / 28));
  canvas.disc({14, 14}, 14, ink);
  canvas.box(face, {6.5, 9, 15, 11});
  for (float ear : {8.5f, 19.5f}) canvas.disc({ear, 9.6f}, 2.2f, WHITE);
  for (float eye : {11.3f, 16.7f}) canvas.disc({eye, 14.6f}, 1.7f, ink);
  canvas.pop();
}

void letter(Canvas& canvas, float side, bool hovered) {
  const float wide = side * 0.8f;
  const Font& font = ui_fonts::loud();
  const int size = int(wide * 0.82f);
  const Vec2 foot{(side - text_width(exact("f"), font, size)) / 2 + 0.06f * wide, side / 2 + font.capitals(size) / 2 + 0.08f * wide};
  canvas.disc({side / 2, side / 2}, wide / 2, hovered ? rgb(0x3b8bf5) : rgb(0x1877f2));
  canvas.text("f", font, size, foot, {.ink = WHITE});
}

struct Mark { const char* picture; void (*draw)(Canvas& canvas, float side, bool hovered); };

void add_mark(Game& game, Button& button, const Mark& mark) {
  if (!pictures::has(mark.picture)) {
    Drawing& drawn = button.add<Drawing>([&button, draw = mark.draw](Canvas& canvas) { draw(canvas, SIDE, button.hovered()); });
    for (auto* change : {&button.pointer_entered, &button.pointer_left}) change->connect(drawn, [&drawn] { drawn.redraw(); });
    return;
  }
  PictureArea& logo = game.picture(button, mark.picture, {SIDE * 0.08, SIDE * 0.08, SIDE * 0.84, SIDE * 0.84});
  button.pointer_entered.connect(logo, [&logo] { logo.tint = BRIGHTER; });
  button.pointer_left.connect(logo, [&logo] { logo.tint = WHITE; });
}

// Only the mark shows; the button around it has no look of its own.
void badge(Game& game, Panel& body, Vec2 at, std::string name, Text tip, const Mark& mark, std::string address) {
  if (address.empty()) return;
  Button& button = named(std::move(name), game.button(body, Text(), {at, {SIDE, SIDE}}, [address] { machine::open_url(address); }, 17));
  button.titled(std::move(tip));
  for (Look look : ALL_LOOKS) button.set_style(look, BoxStyle::none());
  add_mark(game, button, mark);
}

}  // namespace

void add(Game& game, Panel& body, Vec2 at) {
  badge(game, body, at, "MenuDiscord", "Discord community", {"assets/ui/discord/discord_logo.png", speech}, links::community());
  badge(game, body, at + Vec2(STEP, 0), "MenuFacebook", both("Facebook page", "เพจ Facebook"), {"assets/ui/facebook/facebook_logo.png", letter}, links::social_page());
}

}  // namespace community_badges
