#include "game/items/reroll_page.h"
#include <algorithm>
#include "game/fight/active_hero.h"
#include "game/goods/amounts.h"
#include "game/goods/gear_card.h"
#include "game/goods/gear_stat_text.h"
#include "game/hub/places.h"
#include "game/hud/hud_look.h"
#include "game/items/enhance_page.h"
#include "game/items/gear_bag.h"
#include "game/items/gear_drop.h"
#include "game/items/upgrade_page.h"
#include "game/items/upgrade_tabs.h"
#include "game/look/paper.h"
#include "game/look/white_flash.h"
#include "game/rules/account_progression.h"
#include "game/rules/gear.h"
#include "game/rules/gear_forge.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace reroll_page {
namespace {

constexpr Rect ROOM{10, 62, 452, 156};
using Lines = std::vector<std::string>;

// `before`: what the common options were when the last press rolled them; empty when it did not.
void show(Game& game, const Look& look, const Lines& before);

// "STR +4.5%", as it works for this player now.
Lines common_lines(const Game& game, const std::string& uid) {
  Lines lines;
  for (const ItemStat& stat : gear::modifiers(game.profile->state["gear"][uid], gear::config(), account_progression::level(game.profile->state)))
    if (stat.common) lines.push_back(gear_stat_text::stat_name(name_of(stat.stat)) + " " + gear_stat_text::amount(stat));
  return lines;
}

void roll(Game& game, const Look& look) {
  PlayerProfile& profile = *game.profile;
  Lines before;
  if (look.set_mode) {
    if (!gear_forge::reroll_set(profile, look.uid, game.rng)) return;
  } else {
    Value places = Value::list();
    for (int place : look.ticked) places.push(place);
    before = common_lines(game, look.uid);
    if (!gear_forge::reroll(profile, look.uid, places, game.rng)) return;
  }
  active_hero::refresh(game);
  show(game, look, before);
  Button& next = *game.modal->find<Button>("RerollConfirm");
  hud_look::settle(next, next.bounds());         // a double click would roll away what nobody has seen
  game.modal->find_kind<ForgeRoom>()->spring();
  if (game.sfx) game.sfx->play("ui_gear_upgrade");
}

// ---- which options ----

Text option_words(const std::string& now, const std::string& before) {
  if (before.empty()) return exact(now);
  return exact(now == before ? now + " (" + locale::translate("same value") + ")" : before + " → " + now);
}

void add_option(Game& game, Control& list, const Look& look, Rect at, int place, const Text& words, bool rolled) {
  const bool ticked = std::find(look.ticked.begin(), look.ticked.end(), place) != look.ticked.end();
  Look next = look;
  if (ticked) std::erase(next.ticked, place);
  else next.ticked.push_back(place);
  Button& box = named("RerollOption_" + std::to_string(place), game.button(list, words, at, [&game, next] { open(game, next); }, 17));
  BoxStyle style = ticked ? paper::slip(rgb(0xfff3c8), 12, rgb(0xeaa31f), 2) : paper::slip(warm_glass::CREAM, 12, rgb(0xd9cba8), 1.5f);
  style.margin = {2, 8, 2, 10};
  warm_glass::color_button(box, style);
  box.align = Across::LEFT;
  box.icon = warm_glass::tick_icon(ticked);
  box.icon_width = 26;
  box.icon_gap = 10;
  if (!rolled) return;
  for (::Look state : ALL_LOOKS) box.set_ink(state, lit(warm_glass::GOOD_INK));
  white_flash(box, 12, 0.05 * place);
}

void add_options(Game& game, Control& sheet, const Look& look, const Lines& before) {
  constexpr float HIGH = 46, GAP = 6;
  const Lines now = common_lines(game, look.uid);
  Control& list = named(before.empty() ? "RerollOptions" : "RerollResult", sheet.add<Control>());
  list.place({10, 254, 452, 3 * (HIGH + GAP)});
  const int columns = now.size() > 3 ? 2 : 1;    // so that a finger finds each of them without scrolling
  const float wide = (list.size.x + GAP) / float(columns) - GAP;
  for (size_t i = 0; i < now.size(); i++) {
    const bool rolled = i < before.size() && std::find(look.ticked.begin(), look.ticked.end(), int(i)) != look.ticked.end();
    const Rect at{(wide + GAP) * float(i % size_t(columns)), (HIGH + GAP) * float(i / size_t(columns)), wide, HIGH};
    add_option(game, list, look, at, int(i), option_words(now[i], rolled ? before[i] : ""), rolled);
  }
  if (look.ticked.empty()) named("RerollTickHint", game.heading(sheet, "Tick the options you want to reroll first.", {10, 410, 452, 24}, 16, lit(rgb(0xc0702a)))).aligned(Across::CENTRE);
}

// ---- or another set ----

void add_set(Game& game, Control& sheet, const std::string& set) {
  Panel& card = slip(sheet, {10, 254, 452, 156}, rgb(0xf8f3e8), 14);
  game.picture(card, "assets/ui/v086/set_stone.png", {14, 28, 88, 88});
  Control& words = card.add<Control>();
  const float high = gear_card::add_set(game, words, 326, set, 0);
  words.place({114, (card.size.y - high) / 2, 326, high});
}

// ---- the sheet ----

void add_modes(Game& game, Panel& sheet, const Look& look) {
  Panel& bar = well(sheet, {10, 10, 452, 46}, 16);
  for (bool set_mode : {false, true}) {
    const Text caption = set_mode ? Text("Reroll set") : Text("Reroll options");
    const Look next{.uid = look.uid, .set_mode = set_mode};
    Button& mode = named("FolderTab" + caption.words(), game.button(bar, caption, game.pressable({set_mode ? 228 : 4, 4, 220, 38}, 44), [&game, next] { open(game, next); }, 17));
    if (set_mode == look.set_mode) warm_glass::select_button(mode, 12);
    else warm_glass::color_button(mode, BoxStyle::flat(WHITE.alpha(0), 12));
  }
}

void add_piece(Game& game, Panel& whole, const Look& look, const Lines& before) {
  constexpr int64_t LOST = gear_forge::REROLL_POTENTIAL;
  const Value& state = game.profile->state;
  const Value& piece = state["gear"][look.uid];
  upgrade_tabs::add_piece(game, whole, ROOM, 134, look.uid);
  Control& sheet = upgrade_tabs::add_below_forge(game, whole);
  upgrade_tabs::add_name(game, sheet, piece, {10, 220, 452, 32});
  if (look.set_mode) add_set(game, sheet, piece["set_id"].text());
  else add_options(game, sheet, look, before);

  const int64_t potential = piece["potential"].whole(), iron = look.set_mode ? gear_forge::SET_REROLL_IRON : gear_forge::reroll_price(int(look.ticked.size()));
  const int64_t stones = inventory_rules::count(state, "set_stone");
  const Color ink = lit(potential >= LOST ? warm_glass::GOOD_INK : warm_glass::BAD_INK);
  game.rich_label(sheet, fill(exact("[center]%s: [color=#%s][b]%d → %d[/b][/color][/center]"), Text("Potential"), ink.hex(), potential,
      std::max<int64_t>(0, potential - LOST)), {10, 434, 452, 24}, 16);
  cost_chip(game, sheet, {look.set_mode ? 10 : 116, 460, look.set_mode ? 222 : 240, 38}, "iron", state["iron"].whole(), iron);
  if (look.set_mode) cost_chip(game, sheet, {240, 460, 222, 38}, "set_stone", stones, 1);

  Button& confirm = named("RerollConfirm", game.button(sheet, look.set_mode ? Text("Reroll set") : Text("Reroll options"), {76, 508, 320, 66}, [&game, look] { roll(game, look); }, 23));
  warm_glass::gold_button(confirm);
  confirm.icon_width = 36;
  confirm.disabled = game.profile->loadout_locked || potential < LOST || state["iron"].whole() < iron || (look.set_mode ? stones < 1 : look.ticked.empty());
}

void show(Game& game, const Look& look, const Lines& before) {
  game.menu_route("gear_reroll", [&game, look] { open(game, look); });
  Panel& page = upgrade_tabs::open(game, "REROLL OPTIONS");
  Panel& sheet = upgrade_tabs::add(game, page, upgrade_tabs::Tab::REROLL, [&game, uid = look.uid] { upgrade_page::open(game, {.uid = uid}); }, [&game] { enhance_page::open(game); });
  add_modes(game, sheet, look);
  const auto choose = [&game, set_mode = look.set_mode](const std::string& uid) { open(game, {.uid = uid, .set_mode = set_mode}); };
  if (game.profile->state["gear"].has(look.uid)) add_piece(game, sheet, look, before);
  else gear_drop::take(game, named("RerollDropTarget", upgrade_tabs::add_empty(game, sheet, ROOM.y, "Select equipment to reroll options")), choose);
  upgrade_tabs::add_ground(game, page);
  const upgrade_tabs::Plan& plan = upgrade_tabs::plan(game);
  page.add<GearBag>(game, BagUse{.choose = choose, .chosen = look.uid, .high = plan.bag_high()}).position = plan.bag();
}

}  // namespace

void open(Game& game, const Look& look) { show(game, look, {}); }

places::List places_here() {
  static const places::Place LIST[] = {
    {"reroll",     [](Game& game, const Value&) { GearBag::to_first_page(); open(game); }},
    {"reroll_set", [](Game& game, const Value&) { GearBag::to_first_page(); open(game, {.set_mode = true}); }},
  };
  return LIST;
}

}  // namespace reroll_page
