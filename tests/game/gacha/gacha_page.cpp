// A draw from the hall to the last card. How it moves: snap reveal_ur --film 7 --out /tmp/film
#include "base/package.h"
#include "game/gacha/card_show.h"
#include "game/gacha/draw_page.h"
#include "game/gacha/reveal_page.h"
#include "game/gacha/skip_button.h"
#include "game/look/card_textures.h"
#include "game/rules/card_rewards.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "engine/tree/tree.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& with_tickets(Item& page, int tickets = 24, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  state.set("tickets", tickets);
  state.set("coins", 128'450);
  state.set("diamonds", 50);
  state.set("cards", dict_of("john", dict_of("common", 4), "emily", dict_of("rare", 2), "marry", dict_of("common", 7), "lucas", dict_of("uncommon", 3), "noah", dict_of("common", 2),
                             "steve", dict_of("uncommon", 5), "joy", dict_of("rare", 1)));
  return game;
}

Value card(const char* hero, const char* tier) {
  Value card = dict_of("hero_id", hero, "tier_id", tier);
  if (tier[0] == 's' || tier == std::string("ur")) card.set("receipt_id", "waits");
  return card;
}

const Value TEN = list_of(card("john", "common"), card("emily", "rare"), card("saki", "ur"), card("marry", "common"), card("lucas", "uncommon"), card("steve", "uncommon"), card("rose", "ssr"),
                          card("noah", "common"), card("kenny", "sr"), card("joy", "rare"));

void press(Item& page, double at, const char* name) {
  after(page, at, [&page, name] { if (Button* button = page.find<Button>(name)) button->press(); });
}

void show(Item& page, const Value& cards, bool at_once = false, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = with_tickets(page, 14, theme);
  Value drawn = Value::list();
  for (const Value& one : cards.items()) {
    const std::string &hero = one["hero_id"].text(), &tier = one["tier_id"].text();
    drawn.push(one.has("receipt_id") ? card_rewards::receive(game.profile->state, hero, tier, "gacha", list_of(hero)) : one);
  }
  reveal_page::open(game, {.rewards = drawn, .back = [] {}, .again = [](int) { return Task(); }});
  if (at_once) press(page, 0.01, skip_button::NAME);
}

// One card, from the white on.
void celebrate(Item& page, const Value& card, bool cutscene = false) {
  show(page, list_of(card), true);
  press(page, 0.1, reveal_page::OPEN_ALL);
  if (!cutscene) press(page, 0.5, "CutsceneSkip");
}

void all_open(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  show(page, TEN, true, theme);
  press(page, 0.1, reveal_page::OPEN_ALL);
  for (int i = 0; i < 6; i++) press(page, 1 + 0.1 * i, i % 2 ? "CelebrationContinue" : "CutsceneSkip");
}

}  // namespace

SNAP_PAGE("draw") { draw_page::open(with_tickets(page)); }
SNAP_PAGE("draw_dark") { draw_page::open(with_tickets(page, 0, "honey_dark")); }
SNAP_PAGE("draw_pack") { show(page, TEN); }
SNAP_PAGE("draw_waits") { reveal_page::open_pending(with_tickets(page), 10); }
SNAP_PAGE("draw_closed") { show(page, TEN, true); }
SNAP_PAGE("draw_one") { show(page, list_of(card("joy", "rare")), true); }
SNAP_PAGE("draw_gems") {
  Game& game = with_tickets(page);
  game.settings->auto_skip = true;
  const auto face = [](const char* tier) { return pictures::load(std::string("assets/cards/gems/soft_glass_v1/") + tier + "_master.png"); };
  reveal_page::open(game, {.rewards = list_of(dict_of("tier_id", "common", "display_name", "Ruby", "duplicate", true, "fragments", 1), dict_of("tier_id", "rare", "display_name", "Jade")), .back = [] {},
                           .again = [](int) { return Task(); }, .gems = {face("common"), face("rare")}});
  press(page, 0.2, reveal_page::OPEN_ALL);
}
SNAP_PAGE("ten") { all_open(page); }
SNAP_PAGE("ten_dark") { all_open(page, "lavender_dark"); }
SNAP_PAGE("reveal_ur") { celebrate(page, card("saki", "ur")); }
SNAP_PAGE("reveal_ssr") { celebrate(page, card("rose", "ssr")); }
SNAP_PAGE("reveal_sr") { celebrate(page, card("kenny", "sr")); }
// The second of a row comes up faster.
SNAP_PAGE("reveal_next") {
  show(page, list_of(card("joy", "ssr"), card("max", "ur")), true);
  press(page, 0.1, reveal_page::OPEN_ALL);
  press(page, 0.9, "CutsceneSkip");
  press(page, 1, "CelebrationContinue");
  press(page, 1.5, "CutsceneSkip");
}
SNAP_PAGE("reveal_whole") { celebrate(page, card("joy", "ur"), true); }
// How each of them steps out of her card, or his.
SNAP_PAGE("reveal_cast") {
  Game& game = with_tickets(page);
  int place = 0;
  for (const Value& hero : package::document("data/gacha.json")["hero_ids"].items()) {
    Control& cell = game.add<Control>();
    cell.place({256 * (place % 5), 240 * (place / 5), 254, 238});
    cell.clips = true;
    const Value& known = game.content["heroes"][hero.text()];
    CardShow& show = cell.add<CardShow>(game, ShownCard{card_textures::fit(known["assets"]["cards"]["ur"].text(), 264), "ur", exact(known["display_name"].text()), hero.text()}, CardEntrance{.from = 3});
    show.scale = Vec2(0.36, 0.36);
    show.position = {-103, 0};
    place++;
  }
}
// A back is pulled, slowly.
SNAP_PAGE("reveal_pulled") {
  show(page, TEN, true);
  for (int i = 0; i < 60; i++) {
    after(page, 0.5 + i * 0.03, [&page, i] {
      Control& card = *page.find<Control>("RevealCard_2");
      static Vec2 from;
      if (!i) from = card.on_screen().middle();
      page.tree().send({.kind = i ? InputEvent::MOVE : InputEvent::PRESS, .at = from + Vec2(i * 0.6, -i * 1.5), .button = PointerButton::LEFT});
    });
  }
}
