#include "game/items/upgrade_page.h"
#include "base/clocks.h"
#include "base/text.h"
#include "game/fight/active_hero.h"
#include "game/goods/amounts.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/gear_tile.h"
#include "game/goods/material_tab.h"
#include "game/goods/power_chip.h"
#include "game/goods/power_toast.h"
#include "game/hub/places.h"
#include "game/hud/hud_look.h"
#include "game/items/enhance_page.h"
#include "game/items/gear_bag.h"
#include "game/items/gear_drop.h"
#include "game/items/hammer.h"
#include "game/items/upgrade_tabs.h"
#include "game/look/icon_visual.h"
#include "game/look/larger_print.h"
#include "game/look/paper.h"
#include "game/look/white_flash.h"
#include "game/rules/account_progression.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_forge.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace upgrade_page {
namespace {

constexpr const char* NEXT_PRESS = "forge_next_press";  // the game remembers it from page to page
constexpr int64_t BETWEEN_PRESSES = 100;                // milliseconds
constexpr Rect ROOM{10, 52, 452, 212};
constexpr Color GAIN_GROUND = rgb(0xdcf3e4);

// What the last press on this page has led to.
struct News {
  Text words = {};
  bool good = false;
  Value blow = {};                               // what the hammer has done, as the rule tells it
};
void show(Game& game, const Look& look, const News& news);

// ---- what the piece is called and can do: written anew in the moment in which it has become better ----

class PieceWords : public Control {
 public:
  PieceWords(Game& game, bool mithril) : game_(game), mithril_(mithril) { place({10, 270, 452, 154}); }
  Handle<Label> chance;

  void tell(const Value& piece, bool better) {
    remove_children();
    if (chance) chance->text = fill(exact("%d%%"), gear_forge::chance(piece, mithril_));
    const int account = account_progression::level(game_.profile->state);
    upgrade_tabs::add_name(game_, *this, piece, {0, 2, size.x, 32});

    Panel& list = named("ForgeStats", slip(*this, {0, 40, size.x, 112}, rgb(0xf8f3e8), 14));
    game_.heading(list, "Common Stats", {14, 4, 300, 22}, 15, lit(rgb(0x6a5326))).aligned(Across::LEFT);
    const std::vector<ItemStat> now = common_stats(piece, account);
    std::vector<ItemStat> next;
    if (gear::cost(piece, gear::config()) > 0) {
      Value higher = piece;
      higher.set("level", piece["level"].whole() + 1);
      next = common_stats(higher, account);
    }
    const int columns = now.size() > 3 ? 2 : 1;  // so all of them can be seen at once
    const float wide = (size.x - 12 - 4 * float(columns - 1)) / float(columns);
    for (int i = 0; i < int(now.size()); i++) {
      const Rect at{6 + (wide + 4) * float(i % columns), 28 + 27 * float(i / columns), wide, 25};
      Panel& row = slip(list, at, better ? GAIN_GROUND : warm_glass::CREAM, 9);
      add_stat(row, now[size_t(i)], next.empty() ? nullptr : &next[size_t(i)], better);
      if (better) white_flash(row, 9, 0.05 * i);
    }
    larger_print::grow(*this);
  }

 private:
  static std::vector<ItemStat> common_stats(const Value& piece, int account) {
    std::vector<ItemStat> found = gear::modifiers(piece, gear::config(), account);
    std::erase_if(found, [](const ItemStat& stat) { return !stat.common; });
    return found;
  }

  void add_stat(Panel& row, const ItemStat& now, const ItemStat* next, bool better) {
    const float wide = row.size.x, high = row.size.y, arrow = wide * (game_.is_small() ? 0.6f : 0.62f);
    game_.label(row, exact(gear_stat_text::stat_name(name_of(now.stat))), {10, 0, wide * 0.25f, high}, 16).aligned(Across::LEFT);
    game_.heading(row, exact(gear_stat_text::amount(now)), {wide * 0.25f, 0, arrow - wide * 0.25f - 6, high}, 16, better ? lit(warm_glass::GOOD_INK) : Game::INK).aligned(Across::RIGHT);
    if (!next) return;
    game_.label(row, exact("→"), {arrow, 0, 20, high}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
    game_.label(row, exact(gear_stat_text::amount(*next)), {arrow + 18, 0, wide - arrow - 28, high}, 15, better ? Game::INK_MUTED : lit(warm_glass::GOOD_INK)).aligned(Across::RIGHT);
  }

  Game& game_;
  const bool mithril_;
};

// ---- the presses ----

void strike(Game& game, const Look& look) {
  PlayerProfile& profile = *game.profile;
  const Value blow = gear_forge::upgrade(profile, look.uid, look.mithril, game.rng);
  if (blow.empty()) {
    if (!game.gone_on && (!profile.online || !profile.online->busy())) show(game, look, {.words = english(profile.error)});
    return;
  }
  active_hero::refresh(game);
  if (!game.gone_on) show(game, look, {.blow = blow});
}

// Each press counts, but for a hand that trembles.
void press(Game& game, const Look& look) {
  if (clocks::running_ms() < game.marks[NEXT_PRESS].whole()) return;
  game.marks.set(NEXT_PRESS, clocks::running_ms() + BETWEEN_PRESSES);
  game.perform([&game, look] { strike(game, look); }, true);
}

void renew_potential(Game& game, const Look& look) {
  if (!gear_forge::repotential(*game.profile, look.uid, game.rng)) return;
  show(game, look, {.words = "Potential restored", .good = true});
  Button& next = *game.modal->find<Button>("RePotential");
  hud_look::settle(next, next.bounds());         // there are only three, and a double click would use up two
  if (game.sfx) game.sfx->play("ui_gear_upgrade");
}

// ---- the piece in the forge ----

// Why the hammer rests, where neither price nor chance says it.
Text hindrance(const Game& game, const Look& look) {
  const PlayerProfile& profile = *game.profile;
  if (profile.loadout_locked) return "Locked during this run.";
  if (profile.state["gear"][look.uid]["potential"].whole() < 1) return both("No potential left", "ศักยภาพหมดแล้ว");
  if (look.mithril && inventory_rules::count(profile.state, "mithril") < 1) return both("You have no Mithril", "คุณไม่มีมิธริล");
  return {};
}

void add_outcome(Game& game, ForgeRoom& room, const Text& words, bool good) {
  constexpr float WIDE = 320, HIGH = 30;
  if (words.empty()) return;
  pill(game, room, {(room.size.x - WIDE) / 2, room.size.y - HIGH - 10, WIDE, HIGH}, words, good ? rgb(0x1e8254) : rgb(0x7c2a34), WHITE, 16).parent()->name = "ForgeOutcome";
}

void add_costs(Game& game, Control& sheet, const Value& price) {
  constexpr float GAP = 8, ROOM_WIDE = 452;
  const Value& state = game.profile->state;
  struct Cost { std::string id; int64_t owned, price; };
  std::vector<Cost> costs;
  for (const char* id : {"coins", "iron"}) costs.push_back({id, state[id].whole(), price[id].whole()});
  for (const auto& [id, amount] : price["materials"].entries()) costs.push_back({id, state["materials"][id].whole(), amount.whole()});
  const float wide = (ROOM_WIDE + GAP) / float(costs.size()) - GAP;
  float x = 10;
  for (const Cost& cost : costs) {
    cost_chip(game, sheet, {x, 452, wide, 38}, cost.id, cost.owned, cost.price);
    x += wide + GAP;
  }
}

void put_above(Button& button, const std::string& icon, float side) {
  button.icon = pictures::load(icon);
  button.icon_side = Button::ABOVE;
  button.icon_width = side;
  button.icon_gap = 3;
  button.icon_shadow = icon_visual::SHADOW;
}

// Answers where the chance stands.
Label& add_buttons(Game& game, Control& sheet, const Look& look, const Value& price) {
  const Value& state = game.profile->state;
  const bool runs = game.profile->loadout_locked;
  const float narrow = game.is_small() ? 106 : 130, from = 10 + narrow + 8;  // the third then has room for larger words
  const int64_t mithril = inventory_rules::count(state, "mithril"), aetherite = inventory_rules::count(state, "aetherite");
  Look other = look;
  other.mithril = !look.mithril;
  Button& more = named("MithrilToggle", game.button(sheet, fill(exact("+20%% (%d)"), mithril), {10, 498, narrow, 78}, [&game, other] { open(game, other); }, 17));
  put_above(more, "assets/items/v081/mithril.png", 34);
  more.tip = english(inventory_rules::catalog()["mithril"]["description"].text());
  if (look.mithril) warm_glass::color_button(more, paper::glowing(16, 9));
  if (!gear_forge::mithril_helps(state["gear"][look.uid])) {
    more.disabled = true;
    more.tip = both("This upgrade can't fail. It needs no Mithril.", "อัปเกรดครั้งนี้ไม่มีทางพลาด ไม่ต้องใช้มิธริล");
  }

  Button& upgrade = named("UpgradeGearConfirm", game.button(sheet, Text(), {from, 498, 206, 78}, {}));
  upgrade.pressed.connect([&game, look] { press(game, look); });
  warm_glass::gold_button(upgrade);
  upgrade.disabled = runs || price["coins"].whole() <= 0 || !expedition_rules::affordable(state, price) || (look.mithril && mithril < 1);
  PictureArea& sign = game.picture(upgrade, "assets/ui/imagegen_v0769/base/upgrade.png", {16, 18, 42, 42});
  icon_visual::shadow(sign);
  if (upgrade.disabled) sign.tint = WHITE.alpha(0.55);
  const Color off = upgrade.ink(::Look::DISABLED);       // the button is dark then where the theme is
  game.heading(upgrade, "Upgrade", {66, 12, 132, 32}, 25, upgrade.disabled ? off : rgb(0x4a3414));
  Label& chance = named("UpgradeChance", game.heading(upgrade, Text(), {66, 44, 132, 22}, 18, upgrade.disabled ? off : rgb(0x14703a))).aligned(Across::LEFT);

  const int64_t resets = state["gear"][look.uid]["potential_resets"].whole();
  Button& again = named("RePotential", game.button(sheet, fill("Re-Potential: %d", std::max<int64_t>(0, gear::MOST_RESETS - resets)),
      {from + 214, 498, 248 - from, 78}, [&game, look] { renew_potential(game, look); }, 15));
  put_above(again, "assets/items/v081/aetherite.png", 32);
  again.disabled = runs || resets >= gear::MOST_RESETS || aetherite < 1;
  count_tip(again, "aetherite", aetherite);
  return chance;
}

PieceWords& add_piece(Game& game, Panel& sheet, const Look& look, const News& news, const std::function<void(const std::string&)>& choose) {
  const Value piece = game.profile->state["gear"][look.uid];
  ForgeRoom& room = named("UpgradeDropTarget", upgrade_tabs::add_piece(game, sheet, ROOM, 172, look.uid));
  gear_drop::take(game, room, choose);
  add_outcome(game, room, news.words.empty() ? hindrance(game, look) : news.words, news.good);
  Control& below = upgrade_tabs::add_below_forge(game, sheet);
  PieceWords& words = below.add<PieceWords>(game, look.mithril);
  const int64_t potential = piece["potential"].whole(), left = std::max<int64_t>(0, gear::MOST_RESETS - piece["potential_resets"].whole());
  Label& rest = game.label(below, fill(exact("%s: %d · %s: %d"), Text("Potential"), potential, Text("Re-Potential"), left), {10, 427, 452, 22}, 15,
      potential > 0 ? Game::INK_MUTED : lit(warm_glass::BAD_INK)).aligned(Across::CENTRE);
  rest.pointer = Pointer::PASS;
  rest.tip = fill(both("Each upgrade takes 1 Potential, each reroll %d. Re-Potential rolls it anew, %d times for each piece.",
      "อัปเกรดครั้งหนึ่งใช้ศักยภาพ 1 รีโรลใช้ %d รีศักยภาพคือสุ่มค่านี้ใหม่ ได้ %d ครั้งต่อชิ้น"), gear_forge::REROLL_POTENTIAL, gear::MOST_RESETS);
  const Value price = expedition_rules::upgrade_cost(piece, gear::config());
  add_costs(game, below, price);
  words.chance = add_buttons(game, below, look, price);
  if (news.good) room.spring();
  if (news.blow.empty()) words.tell(piece, false);
  return words;
}

// ---- the bag ----

void add_filters(Game& game, Panel& page, const Look& look, float x) {
  float y = 84;
  for (std::string_view slot : gear::SLOTS) {
    const bool chosen = look.slot == slot;
    Look next = look;
    next.slot = chosen ? "" : slot;
    Button& tab = named("UpgradeFilter_" + std::string(slot), game.button(page, Text(), {x, y, 48, 48}, [&game, next] {
      GearBag::to_first_page();
      open(game, next);
    }));
    for (::Look state : ALL_LOOKS) {
      BoxStyle style = warm_glass::button_style(state, 14, chosen);
      style.radius = Corners(14, 0, 0, 14);
      tab.set_style(state, style);
    }
    tab.titled(english(text::first_upper(slot)));
    PictureArea& icon = gear_picture(game, tab, dict_of("slot", slot), {9, 9, 30, 30});
    if (!chosen) icon.material = materials::grey(0.7);
    y += 53;
  }
}

void add_bag(Game& game, Panel& page, const Look& look, const std::function<void(const std::string&)>& choose) {
  const upgrade_tabs::Plan& plan = upgrade_tabs::plan(game);
  for (bool materials : {false, true}) {
    Look next = look;
    next.materials = materials;
    upgrade_tabs::add_bag_tab(game, page, materials ? Text("Materials") : Text("Equipment"), materials, look.materials == materials, [&game, next] { open(game, next); });
  }
  upgrade_tabs::add_ground(game, page);
  if (look.materials) return material_tab::build(game, page, plan.bag(), plan.bag_high());
  add_filters(game, page, look, plan.ground.x - 48);
  page.add<GearBag>(game, BagUse{.choose = choose, .chosen = look.uid, .slot = look.slot, .high = plan.bag_high()}).position = plan.bag();
}

// ---- the hammer ----

void tell_tile(const Game& game, const std::string& uid, int64_t level) {
  const Control* tile = game.modal->find<Control>("LoadoutItem_" + uid);
  Label* badge = tile ? tile->child<Label>("EnhancementBadge") : nullptr;
  if (!badge) return;
  badge->text = fill(exact("+%d"), level);
  badge->visible = level > 0;
}

// What it has done is known already. The player learns it when it has come down: until then all is shown as it was.
void swing_hammer(Game& game, PieceWords& words, const std::string& uid, bool success, double dusk) {
  const Value piece = game.profile->state["gear"][uid];
  const int64_t level = piece["level"].whole();
  Value before = piece;
  before.set("level", level - success);
  words.tell(before, false);
  tell_tile(game, uid, level - success);
  hammer::strike(game, *game.modal->find_kind<ForgeRoom>(), {success, level, dusk}, [&game, words = Handle(words), piece, uid, success, level] {
    if (!success || !words) return;
    words->tell(piece, true);
    tell_tile(game, uid, level);
  });
}

void show(Game& game, const Look& wanted, const News& news) {
  Look look = wanted;
  look.mithril = look.mithril && gear_forge::mithril_helps(game.profile->state["gear"][look.uid]);
  Look again = look;                             // who comes back finds the Mithril where it was
  again.mithril = false;
  const double dusk = hammer::dusk(game);
  if (!news.blow.empty()) power_toast::rest(game, hammer::TOLD);
  game.menu_route("gear_upgrade", [&game, again] { open(game, again); });
  Panel& page = upgrade_tabs::open(game, "UPGRADE / EQUIPMENT");
  auto itself = [&game, again] { open(game, again); };
  Panel& sheet = upgrade_tabs::add(game, page, upgrade_tabs::Tab::GEAR, itself, [&game, itself] { enhance_page::open(game, {.gear = itself}); });
  game.heading(sheet, "UPGRADE", {18, 10, 230, 32}, 23);
  power_chip(game, sheet, {262, 8, 200, 38}, game.hero_id);
  const std::function<void(const std::string&)> choose = [&game, slot = look.slot](const std::string& uid) { open(game, {.uid = uid, .slot = slot}); };
  PieceWords* words = nullptr;
  if (game.profile->state["gear"].has(look.uid)) words = &add_piece(game, sheet, look, news, choose);
  else gear_drop::take(game, named("UpgradeDropTarget", upgrade_tabs::add_empty(game, sheet, ROOM.y, "Select equipment to upgrade")), choose);
  add_bag(game, page, look, choose);
  if (words && !news.blow.empty()) swing_hammer(game, *words, look.uid, news.blow["success"].flag(), dusk);
}

}  // namespace

void open(Game& game, const Look& look) { show(game, look, {}); }

places::List places_here() {
  static const places::Place LIST[] = {{"upgrade", [](Game& game, const Value& with) {
    if (!with.has("uid")) GearBag::to_first_page();
    open(game, {.uid = with["uid"].text()});
  }}};
  return LIST;
}

}  // namespace upgrade_page
