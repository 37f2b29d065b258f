#include "game/goods/hero_face.h"
#include "base/package.h"
#include "base/text.h"
#include "game/look/light.h"

namespace {

struct Letter { Color fill, ink; };
constexpr Letter LETTERS[] = {
    {rgb(0xd3eedb), rgb(0x3f7c57)}, {rgb(0xd6e6f7), rgb(0x4f74a0)}, {rgb(0xe3daf4), rgb(0x6b5a9a)},
    {rgb(0xf8dccb), rgb(0xa2654a)}, {rgb(0xf5d5dc), rgb(0xa2556a)}, {rgb(0xf6ecc0), rgb(0x9a7a1f)},
};
constexpr Color UNKNOWN = rgb(0xe6e9ea);
constexpr Rect HEAD{0.18f, 0.23f, 0.66f, 0.66f};  // where a portrait shows it, as shares

}  // namespace

Color hero_colour(std::string_view hero) {
  return Color::from_text(package::document("data/scene_art.json")["hero_visuals"][hero]["color"].text(), UNKNOWN);
}

Text hero_in_capitals(const Value& heroes, const std::string& hero) { return capitals(exact(heroes[hero]["display_name"].text(hero))); }

Control& hero_face(Pages& game, Node& parent, Vec2 middle, float radius, const std::string& hero, Color ring, const std::string& player) {
  const float edge = std::clamp(radius / 12, 2.0f, 5.0f), inside = radius - edge;
  const Vec2 heart{radius, radius};
  const std::string portrait = "assets/heroes/" + hero + "/portrait.png";
  const bool known = !hero.empty() && pictures::has(portrait);
  const Letter& letter = LETTERS[text::hash(player) % std::size(LETTERS)];  // one name, one colour
  Control& face = parent.add<Control>();
  face.place({middle - heart, heart * 2});
  face.drawn.connect([=, colour = known || player.empty() ? hero_colour(hero) : letter.fill](Canvas& canvas) {
    soft_spot(canvas, heart + Vec2(0, radius * 0.12f + 2), heart * 1.13f, rgb(0x3a2a3c, 0.4));
    canvas.disc(heart, radius, ring);
    canvas.disc(heart, inside, colour);
    soft_spot(canvas, heart - Vec2(0, inside * 0.3f), Vec2(inside, inside) * 0.95f, WHITE.alpha(0.55));
  });
  if (!known) {
    if (!player.empty()) game.heading(face, exact(text::upper(text::left(player, 1))), {Vec2(), face.size}, int(radius * 0.85f), letter.ink).aligned(Across::CENTRE);
    return face;
  }
  PictureArea& head = game.picture(face, portrait, Rect(Vec2(), face.size).grown(-edge), true);
  const Picture whole = head.picture;
  head.picture = whole.part({whole.size() * HEAD.place(), whole.size() * HEAD.size()});
  head.material = materials::rounded(head.size, inside);
  return face;
}

Text presence::words(bool here) { return here ? both("Online", "ออนไลน์") : both("Offline", "ออฟไลน์"); }

void mark_presence(Control& face, bool here) {
  const float radius = face.size.x / 2, dot = std::max(5.0f, 0.24f * radius);
  const Vec2 at = Vec2(1.7f, 1.7f) * radius;
  face.add<Drawing>([=](Canvas& canvas) {
    canvas.disc(at, dot + 2, WHITE);
    canvas.disc(at, dot, here ? presence::HERE : presence::AWAY);
  });
}
