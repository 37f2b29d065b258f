#include "game/look/rarity_ui.h"
#include <cmath>
#include "base/text.h"
#include "engine/canvas/beat.h"
#include "game/look/pages.h"
#include "game/look/warm_glass.h"
#include "game/rules/tiers.h"

namespace rarity_ui {

Color color(std::string_view tier) {
  int place = tiers::place(tier);
  return COLORS[size_t(std::max(place, 0))];
}

bool is_ur(Color color) { return color.alpha(1).near(ur_tint); }

void watch_style(BoxStyle& box) {
  box.rainbow = true;
  box.shadow_size = std::max(box.shadow_size, 3.0f);
  box.shadow = ur_tint.alpha(0.4);
}

void watch_label(Label& label) { watch_label(label, warm_glass::DARK); }
void watch_label(Label& label, bool dark) {
  label.ink = (dark ? ur_tint.lighter(0.45) : ur_tint.darker(0.08)).alpha(label.ink->a);  // the hues are as light as this
  label.rainbow = *label.ink;
}

BoxStyle tile(std::string_view tier, float radius) {
  Color tone = color(tier);
  const Color fill = warm_glass::DARK ? warm_glass::PAPER.darker(0.2).mix(tone, 0.3) : tone.lighter(0.76).alpha(0.95);
  BoxStyle box = warm_glass::surface(fill, tone, radius).rimmed(2);
  box.sheen = warm_glass::DARK ? 0.14f : 0.6f;
  box.shadow = tone.darker(0.5).alpha(0.3);
  box.shadow_size = 4;
  box.shadow_offset = {0, 2};
  if (is_ur(tone)) watch_style(box);
  return box;
}

namespace {

Material ur_card() {                             // one for all, so that they run in step
  static const Material made = Material::of("ur_card", "float now = 0.0", R"(
    vec2 side = min(uv, 1.0 - uv) * vec2(1.0, 1.5);
    float frame = 1.0 - smoothstep(0.045, 0.07, min(side.x, side.y));
    vec3 hues = 0.72 + 0.3 * cos(6.28318 * (uv.x * 0.6 + uv.y * 0.9 - now * 0.12 + vec3(0.0, 0.67, 0.33)));
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    return vec4(mix(color.rgb, hues * (0.45 + 0.75 * light), 0.6 * frame), color.a);)");
  return made;
}

// So slow that a page full of such cards shows it with five pictures a second.
class Hues : public Behaviour {
 protected:
  void update(double) override {
    if (beat_.due() && control().shown() && control().material == ur_card()) ur_card().set("now", std::fmod(frame::time(), 3600));
  }

 private:
  Beat beat_{5};
};

}  // namespace

void run_through_hues(PictureArea& card) {
  card.material = ur_card();
  card.attach<Hues>();
}

PictureArea& card(Node& parent, const Picture& face, std::string_view tier, Rect at) {
  PictureArea& card = parent.add<PictureArea>(face);
  card.place(at);
  if (tier == "ur") run_through_hues(card);
  return card;
}

std::string text(std::string_view tier, const Text& caption) {
  if (tier == "ur") return "[rainbow freq=0.35 sat=0.8 val=0.8]" + caption.shown() + "[/rainbow]";
  return "[color=#" + color(tier).hex() + "]" + caption.shown() + "[/color]";
}

RichLabel& label(Pages& game, Node& parent, std::string_view tier, const Text& caption, Rect at, int size) {
  const std::string& words = caption.is_exact() ? caption.shown() : caption.words();
  for (std::string side : {"center", "right"}) {  // the alignment stays outside the colour
    std::string open = "[" + side + "]", close = "[/" + side + "]";
    if (!text::begins(words, open) || !text::ends(words, close)) continue;
    Text inner = Text::made(words.substr(open.size(), words.size() - open.size() - close.size()), caption.is_exact());
    return game.rich_label(parent, exact(open + text(tier, inner) + close), at, size);
  }
  return game.rich_label(parent, exact(text(tier, caption)), at, size);
}

}  // namespace rarity_ui
