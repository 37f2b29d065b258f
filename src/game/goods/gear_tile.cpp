#include "game/goods/gear_tile.h"
#include <algorithm>
#include "game/goods/new_marks.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/rules/gear_sets.h"
#include "game/rules/market_items.h"
#include "game/rules/tiers.h"

namespace {

struct Hue { std::string_view id; double hue, more = 1; };  // `more`: how much riper a pale picture is dyed
// In which hue each picture is painted: that one is dyed. Greys, trims and soles keep theirs.
constexpr Hue PAINTED[] = {{"gloves", 0.045}, {"glasses", 0.47}, {"shirt", 0.6}, {"vest", 0.02}, {"hat", 0.24}, {"boots", 0.075}};
constexpr Hue WAYFARER[] = {{"gloves", 0.37, 1.9}, {"glasses", 0.1}, {"shirt", 0.43, 1.3}, {"vest", 0.48, 1.3}, {"hat", 0.47, 1.3}, {"boots", 0.075}};

const Hue* hue_of(std::span<const Hue> all, std::string_view id) {
  auto found = std::find_if(all.begin(), all.end(), [id](const Hue& one) { return one.id == id; });
  return found == all.end() ? nullptr : &*found;
}

Material dye(const Hue& painted, double wanted) {
  return Material::of("gear_dye", "float painted = 0.0; float wanted = 0.0; float more = 1.0", R"(
    vec3 c = color.rgb;
    float hi = max(c.r, max(c.g, c.b)), lo = min(c.r, min(c.g, c.b)), d = hi - lo, h = 0.0;
    if (d > 0.001) h = hi == c.r ? (c.g - c.b) / d : hi == c.g ? 2.0 + (c.b - c.r) / d : 4.0 + (c.r - c.g) / d;
    float off = fract(h / 6.0 - painted + 1.5) - 0.5;
    float dyes = (1.0 - smoothstep(0.13, 0.2, abs(off))) * smoothstep(0.1, 0.22, d * more);
    vec3 hue = clamp(abs(fract(fract(wanted + off * 0.45) + vec3(0.0, 0.6667, 0.3333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    vec3 dyed = hi - d * more * (1.0 - hue);
    vec3 w = vec3(0.299, 0.587, 0.114);
    dyed *= mix(1.0, dot(c, w) / max(dot(dyed, w), 0.01), 0.45);  // no darker or lighter than before
    return vec4(mix(c, clamp(dyed, 0.0, 1.0), dyes), color.a);)").set("painted", painted.hue).set("wanted", wanted).set("more", painted.more);
}

}  // namespace

PictureArea& gear_picture(Pages& game, Node& parent, const Value& piece, Rect at) {
  PictureArea& picture = game.picture(parent, market_items::icon(piece), at);
  const bool wayfarer = piece["appearance"].text() == "wayfarer";
  const Hue* painted = hue_of(wayfarer ? std::span<const Hue>(WAYFARER) : PAINTED, piece["slot"].text());
  const Value wanted = gear_sets::config()[piece["set_id"].text()]["hue"];
  if (painted && wanted.is_number()) picture.material = dye(*painted, wanted.real());
  return picture;
}

void lock_badge(Pages& game, Node& parent, Rect at) {
  named("LockBadge", game.picture(parent, "assets/ui/locks/item_lock.png", at));
}

Button& gear_tile(Game& game, Node& parent, const Value& piece, Rect at, Action pressed, const GearMarks& marks) {
  const float edge = at.width;
  Button& tile = game.button(parent, Text(), at, std::move(pressed));
  BoxStyle style = rarity_ui::tile(piece["tier"].text(), 10);
  if (marks.chosen) {
    style.rainbow = false;
    style.border = HONEY;
    style.border_width = 3;
    style.shadow = rgb(0xffa91f, 0.9);
    style.shadow_size = 12;
    style.shadow_offset = {};
  }
  warm_glass::color_button(tile, style);
  ItemShadow::attach(tile, {edge * 0.14, edge * 0.64, edge * 0.72, edge * 0.24});
  gear_picture(game, tile, piece, {edge * 0.13, edge * 0.08, edge * 0.74, edge * 0.74});
  if (int64_t level = piece["level"].whole()) {
    ui_fonts::item_count(named("EnhancementBadge", game.label(tile, fill(exact("+%d"), level), {0, edge - 23, edge - 5, 22}, 17).aligned(Across::RIGHT)));
  }
  if (const int tier = tiers::place(piece["tier"].text()); tier >= 0) {  // its colours alone do not tell everybody
    ui_fonts::item_count(named("TierLetters", game.label(tile, exact(std::string(tiers::LETTERS[size_t(tier)])), {marks.worn ? 18.0f : 5.0f, 1, edge / 2, 18}, 12).aligned(Across::LEFT)));
  }
  if (marks.worn) pill(game, tile, {-4, -4, 20, 20}, exact("E"), rgb(0x246a3e), WHITE, 12);
  if (piece["locked"].flag()) lock_badge(game, tile, {edge - 19, 2, 17, 17});
  if (marks.fresh) notification_dot(tile, {edge - 6, 5}, [] { return true; });
  if (!marks.card.uid.empty()) new_marks::rim(game, tile, "gear:" + marks.card.uid);
  gear_card::attach(game, tile, piece, marks.card);
  return tile;
}
