/*
 * Builds the card upgrade page: the chosen hero's card with what the next level gives and costs,
 * and beside it the player's heroes or materials. A change of hero or tab draws the page anew
 * through show, which first settles on a hero whom the player owns. Tiles and tabs hand a changed
 * copy of the Look back to open, so the choice lives in the Look and not in the page. The confirm
 * button goes through enhance, which changes the profile and then calls show with the outcome: an
 * error to print or a new level to celebrate.
 */
#include "game/items/enhance_page.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/active_hero.h"
#include "game/goods/amounts.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/hero_card.h"
#include "game/goods/material_tab.h"
#include "game/goods/names.h"
#include "game/hub/places.h"
#include "game/items/upgrade_page.h"
#include "game/items/upgrade_tabs.h"
#include "game/look/on_art.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/sound/game_audio.h"

namespace enhance_page {
namespace {

constexpr int COLUMNS = 3, LEAST_PLACES = 9, MOST = profile_progression::MAX_ENHANCEMENT;
constexpr Rect ROOM{10, 52, 452, 266};

// `error`: why the last press was refused.
void show(Game& game, const Look& look, const std::string& error, bool better);

// Keeps the order of the player's record, but leaves out heroes that the game's content does not
// have, so that the page has no tile for them.
std::vector<std::string> own_heroes(const Game& game) {
  std::vector<std::string> heroes;
  for (const Value& hero : game.profile->state["owned_heroes"].items()) if (game.content["heroes"].has(hero.text())) heroes.push_back(hero.text());
  return heroes;
}

// The picture is chosen by the hero's present tier and by the width it is shown at.
PictureArea& add_card(Game& game, Node& parent, const std::string& hero, Rect at) {
  const std::string tier = game.profile->current_card_tier(hero);
  PictureArea& card = game.picture(parent, "", at);
  card.picture = hero_card::picture(game, hero, tier, at.width);
  return card;
}

// An attempt that fails while the online profile is busy leaves the page as it is, with no error
// shown. After a success the active hero is refreshed before the page is drawn again. If the game
// has gone on by then, neither the page nor the sound follows.
void enhance(Game& game, const Look& look) {
  PlayerProfile& profile = *game.profile;
  const bool better = profile_progression::enhance(profile, look.hero);
  if (!better && profile.online && profile.online->busy()) return;
  if (better) active_hero::refresh(game);
  if (game.gone_on) return;
  show(game, look, better ? "" : profile.error, better);
  if (better && game.sfx) game.sfx->play("upgrade");
}

// ---- whom to choose ----

void add_tile(Game& game, Node& row, const Look& look, const std::string& hero, Rect at) {
  // The card is 112 by 168 and stands in the middle of the tile: in one 164 wide it begins at 26.
  // An empty hero name stands for a free place, which gets a faded card back and cannot be
  // pressed.
  constexpr float WIDE = 112;
  const Rect card{(at.width - WIDE) / 2, 5, WIDE, WIDE * 1.5f};
  if (hero.empty()) {
    Panel& place = well(row, at, 14, 0.05);
    game.picture(place, "assets/gems/v080/card_back.png", card).tint = WHITE.alpha(0.4);
    return;
  }
  // A copy with only the hero changed and the cards shown, so the way back to the gear is kept.
  Look next = look;
  next.hero = hero;
  next.materials = false;
  Button& tile = named("UpgradeHero_" + hero, game.button(row, Text(), at, [&game, next] { open(game, next); }));
  warm_glass::color_button(tile, hero == look.hero ? paper::glowing(14, 9) : paper::slip(warm_glass::CREAM.alpha(0.8), 14, rgb(0xd9cba8), 1));
  hero_card::write_name(game, add_card(game, tile, hero, card), hero);
  const Color tone = rarity_ui::color(game.profile->current_card_tier(hero));
  // On a small window the level sits in the upper right corner, 4 from the edge; otherwise it is
  // centred near the bottom.
  const Vec2 level = game.is_small() ? Vec2(at.width - 52, 4) : Vec2(at.width / 2 - 24, at.height - 26);  // beside the name
  pill(game, tile, {level, Vec2(48, 22)}, fill(exact("+%d"), game.profile->enhancement_level(hero)), tone, WHITE, 15);
}

// Rows are rounded up and there are at least three: 10 heroes give (10 + 2) / 3 = 4 rows, the last
// with one hero and two free places. The row builder holds its own copies of the look and the
// heroes, as it may run after this method has returned.
void add_gallery(Game& game, Panel& page, const Look& look, const std::vector<std::string>& heroes) {
  constexpr float WIDE = 164, HIGH = 182, GAP = 7, EDGE = 10;  // room for what glows
  const int places = std::max(LEAST_PLACES, int(heroes.size())), rows = (places + COLUMNS - 1) / COLUMNS;
  SeenRows& list = named("UpgradeHeroes", page.add<SeenRows>());
  const Rect& ground = upgrade_tabs::plan(game).ground;
  list.place({ground.x - 1, 74, 3 * (WIDE + GAP) + 2 * EDGE, ground.height - 8});
  list.show(rows, [](int) { return HIGH + GAP; }, [&game, look, heroes](Control& row, int which) {
    for (int i = 0; i < COLUMNS; i++) {
      // Row 2, column 1 is place 7; places past the last hero get an empty name.
      const size_t place = size_t(which * COLUMNS + i);
      add_tile(game, row, look, place < heroes.size() ? heroes[place] : "", {EDGE + (WIDE + GAP) * float(i), 5, WIDE, HIGH});
    }
  });
}

// Both tabs open the same look with only the materials flag changed, so the hero on the left stays
// chosen.
void add_right(Game& game, Panel& page, const Look& look, const std::vector<std::string>& heroes) {
  for (bool materials : {false, true}) {
    Look next = look;
    next.materials = materials;
    upgrade_tabs::add_bag_tab(game, page, materials ? Text("Materials") : Text("Cards"), materials, look.materials == materials, [&game, next] { open(game, next); });
  }
  upgrade_tabs::add_ground(game, page);
  const upgrade_tabs::Plan& plan = upgrade_tabs::plan(game);
  if (look.materials) material_tab::build(game, page, plan.bag(), plan.bag_high());
  else add_gallery(game, page, look, heroes);
}

// ---- the card, and what it becomes ----

ForgeRoom& add_cards(Game& game, Panel& sheet, const std::string& hero, int level) {
  // Sizes follow from the forge's height. With a lift of 0 it is 266, so a card is 216 high and
  // 144 wide, the present one at x = 40 and the next at 268. At the highest level there is no next
  // card, and the single one moves to the middle, at 154. The room's heart is the centre of the
  // present card.
  constexpr float TOP = 8, WORDS = 30;
  Rect forge = ROOM;
  forge.height -= upgrade_tabs::plan(game).lift;
  const float high = forge.height - 50;
  const Vec2 card{high / 1.5f, high};
  const bool highest = level >= MOST;
  const float left = highest ? (ROOM.width - card.x) / 2 : 40, right = ROOM.width - card.x - 40;
  ForgeRoom& room = sheet.add<ForgeRoom>(forge, Vec2(left, TOP) + card / 2);
  auto add_level = [&](float x, int shown, Color ink) {
    on_art::words(game, room, fill(exact("+%d"), shown), {x, TOP + card.y + 2, card.x, WORDS}, 24, Across::CENTRE).ink = ink;
  };
  add_level(left, level, on_art::LIGHT);
  // The glow is an unfilled panel a little smaller than the card. It is added before the card, so
  // that only its shadow shows around the rim.
  if (!highest) {
    BoxStyle frame = BoxStyle::flat(CLEAR, 12);
    frame.filled = false;
    frame.shadow = rgb(0xffc83d, 0.9);
    frame.shadow_size = 26;
    Panel& glow = named("UpgradeNextGlow", room.add<Panel>(frame));
    glow.place({right + 6, TOP + 9, card.x - 12, card.y - 15});
    add_card(game, room, hero, {{right, TOP}, card});
    add_level(right, level + 1, rgb(0x9df0b0));
    // The points lie around the drawing's own origin, which is then put at the middle of the room,
    // in the gap between the two cards.
    room.add<Drawing>([](Canvas& canvas) {
      const Vec2 arrow[] = {{-20, -10}, {2, -10}, {2, -24}, {26, 0}, {2, 24}, {2, 10}, {-20, 10}};
      canvas.polygon(arrow, rgb(0xffe08a));
    }).position = {ROOM.width / 2, TOP + card.y / 2};
  }
  // Marks the present card as the room's prize. Without this, rejoice would return at once.
  room.show(add_card(game, room, hero, {{left, TOP}, card}));
  return room;
}

// Shows the difference between this level and the next, so the caller leaves it out at the highest
// level, where there is no next one.
void add_gains(Game& game, Control& sheet, const std::string& hero, int level) {
  struct Gain { Text name; std::string amount; };
  const std::string tier = game.profile->current_card_tier(hero);
  const Stats now = game.profile->card_only_stats(game.content, hero, tier, level), next = game.profile->card_only_stats(game.content, hero, tier, level + 1);
  auto more = [&](Stat stat) { return gear_stat_text::signed_number(next[stat] - now[stat], 1); };
  // A share: a rise of 0.02 is written as 2 percent.
  const double bonus = progression_rules::enhance_bonus(level + 1) - progression_rules::enhance_bonus(level);
  const Gain gains[] = {{"HP", more(Stat::MAX_HP)}, {"STR", more(Stat::STR)}, {"DEX", more(Stat::DEX)}, {"INT", more(Stat::INT)}, {"Bonus", gear_stat_text::signed_number(bonus * 100, 1) + "%"}};
  // Five tiles and four gaps, 5 * 85.6 + 4 * 6, fill exactly the 452 of the sheet's inner width.
  constexpr float WIDE = 85.6f, GAP = 6;
  float x = 10;
  for (const Gain& gain : gains) {
    Panel& tile = slip(sheet, {x, 326, WIDE, 56}, rgb(0xe1f3e8), 12);
    thai_wrap::fit(game.label(tile, gain.name, {4, 6, WIDE - 8, 18}, 14, Game::INK_MUTED).aligned(Across::CENTRE), 14, 9, 1);
    thai_wrap::fit(game.heading(tile, exact(gain.amount), {4, 24, WIDE - 8, 26}, 20, lit(warm_glass::GOOD_INK)).aligned(Across::CENTRE), 20, 12, 1);
    x += WIDE + GAP;
  }
}

// The button is made with an empty action, and its work is given to step_by_step instead. It is
// disabled at the highest level, with too few crystals, or while the loadout is locked.
void add_confirm(Game& game, Control& sheet, const Look& look, int level) {
  const Rect at{76, 500, 320, 72};
  const int64_t crystals = game.profile->state["crystals"].whole(), price = profile_progression::enhance_price(level);
  const bool highest = level >= MOST;
  Button& confirm = named("EnhanceCardConfirm", highest ? game.button(sheet, "MAX +20", at, {}, 28) : price_button(game, sheet, at, "crystals", price, crystals, {}, 28));
  game.step_by_step(confirm, [&game, look] { enhance(game, look); });
  warm_glass::gold_button(confirm);
  confirm.titled("Upgrade card");
  confirm.disabled = highest || crystals < price || game.profile->loadout_locked;
  // Only a lack of crystals turns the price to the warning ink. The leading colons reach the
  // global Look, which this namespace's own Look hides.
  if (!highest && crystals < price) confirm.set_ink(::Look::DISABLED, lit(warm_glass::BAD_INK));
}

// Level and tier are read from the profile here, after the upgrade, so the words shouted are the
// level just reached.
void add_detail(Game& game, Panel& whole, const Look& look, const std::string& error, bool better) {
  const int level = game.profile->enhancement_level(look.hero);
  const std::string tier = game.profile->current_card_tier(look.hero);
  ForgeRoom& room = add_cards(game, whole, look.hero, level);
  Control& sheet = upgrade_tabs::add_below_forge(game, whole);
  if (better) room.rejoice(fill(exact("+%d"), level));
  const bool highest = level >= MOST;
  if (!highest) add_gains(game, sheet, look.hero, level);

  const Color tone = rarity_ui::color(tier);
  // The gain tiles end at 382, so the words begin at 390 below them; without tiles they move up to
  // 350. The error line at 472 fits between the last of these words and the button at 500.
  const float y = highest ? 350 : 390;
  game.heading(sheet, fill(exact("%s +%d"), names::hero(game, look.hero), level), {10, y, 452, 34}, 26, rarity_ui::is_ur(tone) ? tone : inked(tone)).aligned(Across::CENTRE);
  game.label(sheet, capitals(names::tier(game, tier)), {10, y + 32, 452, 20}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
  game.heading(sheet, highest ? Text("MAX +20") : Text("100% success"), {10, y + 54, 452, 24}, 17, lit(warm_glass::GOOD_INK)).aligned(Across::CENTRE);
  if (!error.empty()) game.label(sheet, english(error), {10, 472, 452, 24}, 15, lit(warm_glass::BAD_INK)).aligned(Across::CENTRE);
  add_confirm(game, sheet, look, level);
}

// An empty hero becomes the game's current one; one who is not owned becomes the first owned, or
// stays empty if there is none. In that last case the left sheet has no card and no button, but
// the right side is still built.
void show(Game& game, const Look& wanted, const std::string& error, bool better) {
  const std::vector<std::string> heroes = own_heroes(game);
  auto owned = [&heroes](const std::string& hero) { return std::find(heroes.begin(), heroes.end(), hero) != heroes.end(); };
  Look look = wanted;
  if (look.hero.empty()) look.hero = game.hero_id;
  if (!owned(look.hero)) look.hero = heroes.empty() ? "" : heroes.front();
  // The route keeps the settled look and goes through open, so coming back repeats neither an
  // error nor a celebration.
  game.menu_route("card_upgrade", [&game, look] { open(game, look); });
  Panel& page = upgrade_tabs::open(game, "UPGRADE / CARD");
  const Action gear = look.gear ? look.gear : Action([&game] { upgrade_page::open(game); });
  Panel& sheet = upgrade_tabs::add(game, page, upgrade_tabs::Tab::CARD, gear, [&game, look] { open(game, look); });
  game.heading(sheet, "UPGRADE CARD", {18, 10, 250, 32}, 23);
  amount_chip(game, sheet, {318, 8, 144, 38}, "crystals", game.profile->state["crystals"].whole());
  if (!look.hero.empty()) add_detail(game, sheet, look, error, better);
  add_right(game, page, look, heroes);
}

}  // namespace

void open(Game& game, const Look& look) { show(game, look, "", false); }

// The list is static, so it still stands after the return. A place opened without a hero leaves
// the choice to show.
places::List places_here() {
  static const places::Place LIST[] = {{"enhance", [](Game& game, const Value& with) { open(game, {.hero = with["hero"].text()}); }}};
  return LIST;
}

}  // namespace enhance_page
