#include "game/items/gear_page.h"
#include <algorithm>
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "game/goods/gear_tile.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/menu_history.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/account_progression.h"
#include "game/rules/gear.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gear_salvage.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"
#include "game/trade/market_page.h"

namespace gear_page {
namespace {

constexpr float WIDTH = 740, HEIGHT = 560;
constexpr Rect PLATE{24, 78, 236, 196}, FACTS{278, 78, 438, 396};

Value piece_of(const Game& game, const std::string& uid) { return game.profile->state["gear"][uid]; }

// As the player had left it; where it was not on the way, in the camp.
void to_items(Game& game) {
  const auto& way = game.menu_history->entries();
  const auto items = std::find_if(way.begin(), way.end(), [](const MenuHistory::Entry& page) { return page.key == "items"; });
  if (items == way.end()) return places::open(game, "items", dict_of("tab", "gear"));
  const Action open_again = items->rebuild;
  open_again();
}

void ask_salvage(Game& game, Panel& page, const std::string& uid) {
  const Value piece = piece_of(game, uid);
  const std::string name = gear::definition(piece, gear::config(), account_progression::level(game.profile->state)).display_name;
  const Text words = fill(both("%s will be gone. You get %d Iron back (20%% of its upgrades).", "%s จะหายไป คุณจะได้เหล็กคืน %d (20%% ของที่ใช้อัปเกรด)"), name, gear_salvage::returns(piece));
  Control& question = ask_over(game, page, {.title = both("Salvage this item?", "ย่อยไอเทมชิ้นนี้?"), .words = words, .yes = both("Salvage", "ย่อย"), .warns = true}, [&game, uid] {
    if (gear_salvage::salvage(*game.profile, uid)) to_items(game);
  });
  question.name = "GearSalvageConfirm";
}

// ---- left: the piece, and what keeps it ----

void add_piece(Game& game, Panel& page, const std::string& uid) {
  const Value piece = piece_of(game, uid);
  Panel& plate = named("GearPicture", page.add<Panel>(rarity_ui::tile(piece["tier"].text(), 18).rimmed(3)));
  plate.place(PLATE);
  plate.add<Drawing>([](Canvas& canvas) {
    canvas.glow(PLATE.size() / 2, 92, WHITE.alpha(warm_glass::DARK ? 0.25 : 0.9), WHITE.alpha(0));
    soft_spot(canvas, {PLATE.width / 2, 168}, {62, 10}, rgb(0x3a2a10, 0.3));
  });
  gear_picture(game, plate, piece, {PLATE.width / 2 - 78, 14, 156, 156});
  if (piece["locked"].flag()) lock_badge(game, plate, {PLATE.width - 44, 10, 34, 34});
}

void add_keeping(Game& game, Panel& page, const std::string& uid) {
  const Value piece = piece_of(game, uid);
  const bool locked = piece["locked"].flag(), runs = game.profile->loadout_locked;
  Button& lock = named("GearLock", game.button(page, locked ? both("Unlock", "ปลดล็อก") : both("Lock", "ล็อก"), {PLATE.x, 286, PLATE.width, 48}, [&game, uid, locked] {
    if (gear_lock::set_locked(*game.profile, uid, !locked)) open(game, uid);
  }));
  lock.icon = pictures::load(locked ? "assets/ui/locks/item_lock.png" : "assets/ui/locks/item_unlock.png");
  lock.icon_width = 26;
  lock.disabled = runs;
  const Text hint = locked ? both("Unlock before selling", "ปลดล็อกก่อนขาย") : both("Stops selling by mistake", "กันขายโดยไม่ตั้งใจ");
  named("LockHint", game.label(page, hint, {PLATE.x, 336, PLATE.width, 22}, 14, Game::INK_MUTED)).aligned(Across::CENTRE);
  if (runs || piece["level"].whole() < 1) return;
  const std::string reason = gear_salvage::reason(game.profile->state, uid);
  Button& salvage = named("GearSalvage", game.button(page, both("Salvage", "ย่อย"), {PLATE.x, 368, PLATE.width, 46}, [&game, page = Handle(page), uid] {
    if (page) ask_salvage(game, *page, uid);
  }));
  salvage.disabled = !reason.empty();
  if (!reason.empty()) salvage.tip = english(reason);
}

// ---- right: what it does, held against what is worn ----

void add_facts(Game& game, Panel& page, const std::string& uid) {
  const Value piece = piece_of(game, uid);
  const std::string &tier = piece["tier"].text(), &slot = piece["slot"].text();
  const bool worn = game.profile->shared_gear()[slot].text() == uid;
  Panel& ground = sheet(page, FACTS, 16);
  const Text kind = exact(locale::translate(text::upper(tier)) + " · " + english(text::first_upper(slot)).shown());
  Label& head = game.heading(ground, kind, {16, 8, FACTS.width - 32, 26}, 17, tier == "ur" ? rarity_ui::ur_tint : lit(rarity_ui::color(tier))).aligned(Across::LEFT);
  if (tier == "ur") rarity_ui::watch_label(head);
  gear_card::add_power(game, ground, {14, 38, FACTS.width - 28, 34}, gear_card::power(game, piece, uid));
  Scroll& list = ground.add<Scroll>();
  list.place({14, 80, FACTS.width - 20, FACTS.height - 90});
  list.bar_width = 5;
  float y = 0;
  if (const std::string about = gear::slot_description(slot); !about.empty()) {
    Label& words = game.label(list.content(), english(about), {2, 0, FACTS.width - 32, 40}, 15, Game::INK_MUTED);
    words.wrap = true;
    words.size = {words.size.x, words.block()->extent.y};
    y = words.size.y + 8;
  }
  Control& facts = list.content().add<Control>();
  const float high = gear_card::add_facts(game, facts, FACTS.width - 28, piece, worn ? Value() : gear_card::worn_in(game, slot));
  facts.place({0, y, FACTS.width - 28, high});
  list.content().size = {FACTS.width - 20, y + high};
}

void add_actions(Game& game, Panel& page, const std::string& uid) {
  const bool runs = game.profile->loadout_locked;
  const bool worn = game.profile->shared_gear()[piece_of(game, uid)["slot"].text()].text() == uid;
  Button& equip = game.button(page, "Equip", {278, 484, 148, 54}, [&game, uid] {
    if (!game.profile->equip_gear(game.hero_id, uid)) return;
    if (game.sfx) game.sfx->play("equip");
    to_items(game);
  }, 22);
  warm_glass::gold_button(equip);
  equip.disabled = runs || worn;
  Button& upgrade = game.button(page, "Upgrade", {434, 484, 136, 54}, [&game, uid] { places::open(game, "upgrade", dict_of("uid", uid)); });
  upgrade.disabled = runs;
  as(Means::CLOSE, game.button(page, "Close", {578, 484, 138, 54}, [&game] { to_items(game); }));

  const std::string reason = runs ? "" : not_for_sale(game, uid);
  Button& sell = named("SellOnMarket", game.button(page, both("Sell on Market", "ขายในตลาด"), {PLATE.x, 484, PLATE.width, 54},
      [&game, uid] { places::open(game, "market", dict_of("sell", uid)); }, 18));
  sell.disabled = runs || !reason.empty();
  if (reason.empty()) return;
  sell.tip = exact(reason);
  Label& hint = named("SellBlockedHint", game.label(page, exact(reason), {PLATE.x, 424, PLATE.width, 56}, 14, Game::INK_MUTED));
  hint.aligned(Across::CENTRE, Down::BOTTOM);
  hint.wrap = true;
  thai_wrap::fit(hint, 14, 11, 3);
}

Panel* build(Game& game, const std::string& uid) {
  const Value piece = piece_of(game, uid);
  if (piece.is_none()) return nullptr;
  game.menu_route("equipment_detail", [&game, uid] { build(game, uid); });
  const std::string name = gear::definition(piece, gear::config(), account_progression::level(game.profile->state)).display_name;
  Panel& page = named("GearPage", game.open_modal(exact(name), HEIGHT, WIDTH));
  add_piece(game, page, uid);
  add_keeping(game, page, uid);
  add_facts(game, page, uid);
  add_actions(game, page, uid);
  return &page;
}

}  // namespace

std::string not_for_sale(const Game& game, const std::string& uid) {
  const std::string reason = gear_lock::reason(game.profile->state, uid);
  if (!reason.empty()) return locale::translate(reason);
  return market_page::closed(game);
}

void open(Game& game, const std::string& uid) { build(game, uid); }

void confirm_salvage(Game& game, const std::string& uid) {
  if (Panel* page = build(game, uid)) ask_salvage(game, *page, uid);
}

}  // namespace gear_page
