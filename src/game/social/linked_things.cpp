/*
 * Gives rich text a tooltip over links that begin with LINK. Explains, attached by explain, reads
 * the link under the pointer in tip_text, has find look the name up, and keeps the result in
 * thing_. build_tip then draws from thing_, either a hero's whole card or a small card with
 * picture and words. A name that nothing matches gives no tip.
 */
#include "game/social/linked_things.h"
#include <algorithm>
#include "base/text.h"
#include "base/ui_translation.h"
#include "game/goods/food_words.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/look/card_textures.h"
#include "game/look/rarity_ui.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gear.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/tiers.h"

namespace linked_things {
namespace {

// An empty name means that nothing was found, which the bool tells. The finders fill icon or card,
// not both, and build_tip chooses its layout by card.
struct Thing {
  Text name, words;
  std::string icon, card;                              // a small picture, or a hero's whole card
  explicit operator bool() const { return !name.empty(); }
};

// Whoever linked it may play in the other language.
bool is_called(const std::string& english, std::string_view name) { return !english.empty() && (english == name || ui_translation::translate(english) == name); }

// "Jane · SSR"
Thing find_card(const Game& game, std::string_view name) {
  constexpr std::string_view DOT = " · ";
  // The last dot parts name from tier, so a hero's name may hold one itself: "Jane · SSR" gives
  // "Jane" and "SSR". The letter's place in LETTERS then serves as the index into ALL, so both
  // lists must keep the same order.
  const size_t dot = name.rfind(DOT);
  if (dot == std::string_view::npos) return {};
  const auto letter = std::find(tiers::LETTERS.begin(), tiers::LETTERS.end(), name.substr(dot + DOT.size()));
  if (letter == tiers::LETTERS.end()) return {};
  const std::string_view tier = tiers::ALL[size_t(letter - tiers::LETTERS.begin())];
  for (const auto& [id, hero] : game.content["heroes"].entries())
    if (is_called(hero["display_name"].text(), name.substr(0, dot)))
      return {exact(std::string(name)), {}, {}, hero["assets"]["cards"][tier].text()};
  return {};
}

// "Field Cap +4"
Thing find_gear(std::string_view name) {
  // Without " +" rfind gives npos and substr keeps the whole name, so a piece is found with or
  // without its number.
  const std::string_view plain = name.substr(0, name.rfind(" +"));
  for (std::string_view slot : gear::SLOTS) {
    for (const char* appearance : {"field", "wayfarer"}) {
      const Value piece = dict_of("slot", slot, "appearance", appearance);
      if (is_called(gear::look_name(piece), plain)) return {english(gear::look_name(piece)), english(gear::slot_description(slot)), market_items::icon(piece), {}};
    }
  }
  return {};
}

// The first match wins: items, then foods, then hero cards, and gear last.
Thing find(const Game& game, std::string_view name) {
  for (const auto& [id, item] : inventory_rules::catalog().entries())
    if (is_called(item["name"].text(), name)) return {english(item["name"].text()), english(item["description"].text()), item["icon"].text(), {}};
  for (const auto& [id, food] : farm_rules::config()["foods"].entries())
    if (is_called(food["name"].text(), name)) return {english(food["name"].text()), food_words::bonus(id), food["icon"].text(), {}};
  if (Thing card = find_card(game, name)) return card;
  return find_gear(name);
}

class Explains : public Behaviour {
 public:
  explicit Explains(Game& game) : game_(game) {}

 protected:
  std::optional<std::string> tip_text(Vec2 at) const override {
    const std::string link = static_cast<const RichLabel&>(control()).link_at(at);
    if (!text::begins(link, LINK)) return std::nullopt;
    // exchange stores the new link and hands back the old one, so the search runs only when the
    // link has changed. Both fields are mutable because tip_text is const.
    if (std::exchange(link_, link) != link) thing_ = find(game_, std::string_view(link).substr(std::string_view(LINK).size()));
    return thing_ ? std::optional(thing_.name.shown()) : std::nullopt;
  }

  Own<Control> build_tip() override {
    const ByDay light;
    return thing_.card.empty() ? small_card() : hero_card();
  }

 private:
  Own<Control> hero_card() const {
    constexpr Vec2 SIZE{216, 324};
    auto card = make<PictureArea>(card_textures::fit(thing_.card, SIZE.x), Canvas::STRETCH);
    card->least = SIZE;
    return card;
  }

  Own<Control> small_card() const {
    constexpr float WIDE = 320, LEFT = 76, EDGE = 14;
    auto card = make<Panel>(warm_glass::tooltip_style());
    game_.picture(*card, thing_.icon, {EDGE, EDGE, 50, 50});
    game_.heading(*card, thing_.name, {LEFT, 10, WIDE - LEFT - EDGE, 28}, 18, warm_glass::TIP_INK).aligned(Across::LEFT);
    RichLabel& words = game_.rich_label(*card, thing_.words, {LEFT, 38, WIDE - LEFT - EDGE, 0}, 15);
    words.ink = warm_glass::TIP_MUTED;
    words.fits_content = true;
    // The words start at 38 and the height follows them: 60 of text gives 38 + 60 + 14 = 112. The
    // 78 is the picture's 50 with an edge of 14 above and below, the least for short words.
    card->least = {WIDE, std::max(78.0f, 38 + words.minimum().y + EDGE)};
    return card;
  }

  Game& game_;
  mutable std::string link_;                           // under the pointer, and what it leads to
  mutable Thing thing_;
};

}  // namespace

void explain(Game& game, RichLabel& words) { words.attach<Explains>(game); }

}  // namespace linked_things
