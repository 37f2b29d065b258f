#include "game/farm/seed_shop.h"
#include <algorithm>
#include <string>
#include "engine/canvas/canvas.h"
#include "engine/controls/scroll.h"
#include "game/goods/amounts.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/trade/purchase.h"

namespace seed_shop {
namespace {

constexpr const char* KIT = "assets/farm/v088/kit/";
constexpr Vec2 CARD{196, 220};
constexpr int IN_ROW = 5;
constexpr int64_t MOST_AT_ONCE = 1000;

struct Tone { const char* crop; Color color; };
constexpr Tone TONES[] = {{"carrot", rgb(0xffa64d)}, {"lettuce", rgb(0x8fd05c)}, {"tomato", rgb(0xff7f78)}, {"potato", rgb(0xe0a873)}, {"wheat", rgb(0xefbf55)}, {"corn", rgb(0xffd23f)},
                          {"bean", rgb(0x6cc277)}, {"mushroom", rgb(0xd9806f)}, {"rice", rgb(0xd2cc5e)}, {"berry", rgb(0xab8ee6)}, {"pepper", rgb(0xff6f86)}, {"pumpkin", rgb(0xff9350)}};
Color tone_of(const std::string& crop) {
  for (const Tone& tone : TONES) if (crop == tone.crop) return tone.color;
  return rgb(0xcbb98f);
}
Color name_ink(Color tone, double deep) { return warm_glass::DARK ? tone.lighter(0.55) : tone.darker(deep); }

// A sheet of the crop's colour with light in its middle, where the bag stands.
Panel& add_card(Game& game, Node& shelf, int place, const Text& name, Color tone, bool shut) {
  BoxStyle style = BoxStyle::flat(shut ? dyed(rgb(0xe9e2d4)) : dyed(tone.lighter(0.7)), 18);
  style.border = warm_glass::DARK ? tone.alpha(0.4) : WHITE;
  style.border_width = 2;
  style.sheen = warm_glass::DARK ? 0.05f : 0.45f;
  style.shadow = shut ? rgb(0x6b5431, 0.16) : tone.darker(0.45).alpha(0.34);
  style.shadow_size = 8;
  style.shadow_offset = {0, 3};
  Panel& card = shelf.add<Panel>(style);
  card.place({{4 + 206 * float(place % IN_ROW), 4 + 232 * float(place / IN_ROW)}, CARD});
  if (!shut) card.add<Drawing>([tone](Canvas& canvas) {
    soft_spot(canvas, {98, 96}, {88, 66}, warm_glass::DARK ? tone.alpha(0.4) : tone.lighter(0.25).alpha(0.85));
    soft_spot(canvas, {98, 146}, {52, 8}, tone.darker(0.55).alpha(0.45));
  });
  Label& title = game.heading(card, name, {8, 10, 180, 24}, 18, shut ? Game::INK_MUTED : name_ink(tone, 0.62)).aligned(Across::CENTRE);
  thai_wrap::fit(title, 18, 11, 1);
  return card;
}

Button& add_price(Game& game, Panel& card, const char* pays, int64_t amount, bool shut, Action buy) {
  Button& button = game.button(card, Text(), {14, 172, 168, 38}, std::move(buy));
  button.disabled = shut;
  warm_glass::on_paper(button);
  const Text words = exact(format::grouped(amount));
  const float wide = 35 + text_width(words, ui_fonts::bold(), 19), left = (168 - wide) / 2;
  PictureArea& coin = game.picture(button, item_names::icon(pays), {left, 5, 28, 28});
  if (shut) coin.tint = WHITE.alpha(0.5);
  game.heading(button, words, {left + 35, 0, 110, 38}, 19, shut ? Game::INK_MUTED : Game::INK).align_down = Down::MIDDLE;
  return button;
}

void add_sprinkler(Game& game, Node& shelf) {
  const Value& state = game.profile->state;
  const int64_t price = farm_rules::config()["sprinkler_price"].whole();
  const bool owned = state["farm"]["sprinkler"].flag();
  Panel& card = named("SprinklerCard", add_card(game, shelf, 0, "Permanent sprinkler", rgb(0x62bdf0), owned));
  icon_visual::shadow(game.picture(card, std::string(KIT) + "sprinkler.png", {44, 34, 108, 108}));
  game.heading(card, exact(owned ? "1/1" : "0/1"), {8, 146, 180, 22}, 15, inked(rgb(0x2a6f9c))).aligned(Across::CENTRE);
  named("BuyGardenSprinkler", add_price(game, card, "diamonds", price, owned || outpost_shop::cash_total(state) < price, [&game] {
    if (!farm_rules::action(*game.profile, "sprinkler")) return;
    game.turn_page();
    open(game);
  }));
}

void ask(Game& game, const std::string& crop) {
  const Value& row = farm_rules::config()["crops"][crop];
  purchase::ask(game, {english(row["name"].text()), row["icon"].text(), "coins", row["price"].whole(), most(game, crop.c_str()), "",
                       [&game, crop](int64_t count) { return farm_rules::action(*game.profile, "buy_seed", crop, 0, int(count)); }, [&game] { open(game); }});
}

void add_crop(Game& game, Node& shelf, int place, const std::string& crop, const Value& row) {
  const bool shut = farm_rules::level(game.profile->state["farm"]) < row["level"].whole();
  const Color tone = tone_of(crop);
  Panel& card = add_card(game, shelf, place, english(row["name"].text()), tone, shut);
  PictureArea& bag = game.picture(card, std::string(KIT) + "seed_bag.png", {42, 34, 112, 112});
  PictureArea& sign = game.picture(card, row["icon"].text(), {69, 78, 58, 58});
  if (shut) {
    bag.tint = sign.tint = Color(0.94, 0.96, 1, 0.42);
    game.picture(card, "assets/ui/imagegen_v0769/base/lock.png", {116, 108, 34, 34});
    card.pointer = Pointer::STOP;
    card.tip = fill("Unlocks at Garden Lv.%d", row["level"].whole());
  } else {
    icon_visual::shadow(bag);
    icon_visual::shadow(sign);
  }
  game.heading(card, fill("Lv.%d · %d min", row["level"].whole(), row["seconds"].whole() / 60), {8, 147, 180, 20}, 14, shut ? inked(rgb(0xb4523f)) : name_ink(tone, 0.55)).aligned(Across::CENTRE);
  named("BuySeed_" + crop, add_price(game, card, "coins", row["price"].whole(), most(game, crop.c_str()) < 1, [&game, crop] { ask(game, crop); }));
}

}  // namespace

int64_t most(const Game& game, const char* crop) {
  const Value &state = game.profile->state, &farm = state["farm"], &row = farm_rules::config()["crops"][crop];
  if (farm_rules::level(farm) < row["level"].whole()) return 0;
  return std::max<int64_t>(0, std::min({MOST_AT_ONCE, state["coins"].whole() / std::max<int64_t>(1, row["price"].whole()), farm_rules::LIMIT - farm["seeds"][crop].whole()}));
}

void open(Game& game) {
  farm_rules::initialize(game.profile->state);
  game.menu_route("garden:shop", [&game] { open(game); });
  Panel& page = named("SeedShop", game.open_modal("SEED SHOP", 660, 1080, false));
  game.sign(page, std::string(KIT) + "seed_bag.png");
  const Value& state = game.profile->state;
  named("GardenCurrency_0", amount_chip(game, page, {628, 18, 166, 42}, "coins", state["coins"].whole()));
  named("GardenCurrency_1", amount_chip(game, page, {804, 18, 138, 42}, "diamonds", outpost_shop::cash_total(state)));
  Panel& ground = well(page, {16, 76, 1048, 568}, 18, 0.08);
  Scroll& shelf = named("Entries", ground.add<Scroll>());
  shelf.place({9, 9, 1036, 550});
  add_sprinkler(game, shelf.content());
  int place = 1;
  for (const auto& [crop, row] : farm_rules::config()["crops"].entries()) add_crop(game, shelf.content(), place++, crop, row);
  shelf.content().size = {1028, 8 + 232 * float((place + IN_ROW - 1) / IN_ROW)};
}

places::List places_here() {
  static const places::Place LIST[] = {{"seeds", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace seed_shop
