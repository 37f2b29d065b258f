// What appears for a moment or in battle: rewards, news, tooltips, rings; and the pages that belong to this floor.
#include "base/options.h"
#include "engine/tree/tree.h"
#include "game/hub/game.h"
#include "game/goods/material_tab.h"
#include "game/goods/announce_popup.h"
#include "game/goods/hero_card.h"
#include "game/goods/item_names.h"
#include "game/look/by_day.h"
#include "game/look/ornaments.h"
#include "game/goods/reward_popup.h"
#include "game/look/ui_backdrop.h"
#include "game/fight/visual_polish.h"
#include "game/look/warm_glass.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/start/profile_slots_page.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

void rewards(Item& page, std::string_view theme, int count) {
  struct Gain { const char* id; int64_t amount; };
  std::vector<RewardEntry> all;
  for (auto [id, amount] : {Gain{"coins", 12'500}, {"crystals", 320}, {"tickets", 10}, {"iron", 1'250}, {"card_box_rare_sr", 2}, {"gem_fragments", 45}, {"mithril", 3}, {"set_stone", 1}})
    all.push_back({item_names::name(id).words(), item_names::icon(id), amount, item_names::tone(id)});
  // Keeps the first count entries. count should not exceed the eight above, as resize would fill
  // up with empty ones.
  all.resize(size_t(count));
  reward_popup::show(over_clearing(page, theme), all);
}

// The pointer rests on something that has a tip.
void rest(Item& page, Vec2 at) {
  // at is given for a page of 1280 by 720 and scaled to the size the tree really has: (640, 330)
  // becomes (1280, 660) at 2560 by 1440. The short wait lets the page be built before the pointer
  // arrives.
  after(page, 0.05, [&page, at] {
    InputEvent event;
    event.at = at / Vec2(1280, 720) * page.tree().size();
    page.tree().send(event);
  });
}

void tooltip(Item& page, std::string_view theme) {
  Game& game = over_clearing(page, theme);
  Button& button = game.button(game, "Upgrade", {560, 300, 200, 56}, {});
  button.tip = both("Raises the level of this piece.\nEach level adds to all of its common stats, and every third one is harder to reach than the one before.",
                    "เพิ่มเลเวลของชิ้นนี้\nแต่ละเลเวลเพิ่มค่าสถานะทั่วไปทุกค่า และทุกเลเวลที่สามจะตียากกว่าเลเวลก่อนหน้า");
  // Inside the button, which covers 560 to 760 across and 300 to 356 down; move both together.
  rest(page, {640, 330});
}

}  // namespace

SNAP_PAGE("rewards-one") { rewards(page, ui_theme::DEFAULT, 1); }
SNAP_PAGE("rewards") { rewards(page, ui_theme::DEFAULT, 8); }
SNAP_PAGE("rewards-dark") { rewards(page, "lavender_dark", 4); }
SNAP_PAGE("tooltip") { tooltip(page, ui_theme::DEFAULT); }
SNAP_PAGE("tooltip-dark") { tooltip(page, "sky_dark"); }

SNAP_PAGE("receipt") {
  Game& game = over_clearing(page);
  std::vector<RewardEntry> all;
  for (const char* hero : {"jane", "rose", "lin"}) all.push_back({.name = game.content["heroes"][hero]["display_name"].text() + " / SSR", .path = hero_card::path(game, hero, "ssr"), .card_tier = "ssr"});
  reward_receipt::open(game, all, {}, "[color=#" + lit(warm_glass::GOOD_INK).hex() + "]Max HP +1% · Reload Speed +1%[/color]");
}

static void news(Item& page, std::string_view theme) {
  Game& game = over_clearing(page, theme);
  using announce_popup::Kind;
  // Six pieces of news are sent in one go, once the page stands; the press at 0.6 seconds needs
  // the first to be on the screen by then.
  after(page, 0, [&game] {
    for (const char* hero : {"jane", "saki", "rose", "emily"}) announce_popup::remote_rare(game, "Mali", dict_of("tier", "ur", "hero_id", hero, "source", "pack", "count", 10), "");
    announce_popup::announce(game, Kind::GUILD, "Boss raid tonight at eight, bring your best soup and everyone you know", "— Nok");
    announce_popup::achievement(game, 3);
  });
  after(page, 0.6, [&game] {  // the first one is opened
    InputEvent press;
    // The place is given in the game's own units and to_global turns it into the tree's, the job
    // that the scaling does in rest.
    press.kind = InputEvent::PRESS, press.button = PointerButton::LEFT, press.at = game.to_global({640, 124});
    game.tree().send(press);
  });
}
SNAP_PAGE("news") { news(page, ui_theme::DEFAULT); }
SNAP_PAGE("news-dark") { news(page, "honey_dark"); }
SNAP_PAGE("staff") {
  Game& game = over_clearing(page);
  after(page, 0, [&game] {
    announce_popup::announce(game, announce_popup::Kind::STAFF, "The harvest festival is here", "Pumpkins grow twice as fast until Sunday. Thank you for playing with us!", "Trelvo");
  });
}

SNAP_PAGE("staff_long") {
  Game& game = over_clearing(page);
  std::string all;
  for (int i = 1; i <= 11; i++) all += "Line " + std::to_string(i) + ": the servers rest for a while, and the garden grows on.\n";
  // all is captured by value, since the announcement is made after this function has returned.
  after(page, 0, [&game, all] { announce_popup::announce(game, announce_popup::Kind::STAFF, "What is new", all, "Trelvo"); });
}

SNAP_PAGE("ornaments") {
  Game& game = over_clearing(page);
  Panel& body = game.panel(game, {60, 60, 1160, 600}, Game::GLASS_SOLID);
  for (int i = 0; i < 5; i++) {
    PortalRing& wave = body.add<PortalRing>();
    wave.place({20 + 220.f * float(i), 20, 130, 130});
    // Dividing by 4.0 keeps the fraction: five steps from 0 over 0.25 to 1. The gems go from 0 to
    // 8, half of them lit, and the shop rings below run the other way, from full to empty.
    wave.progress = i / 4.0, wave.gem_count = i * 2, wave.gem_lit = i;
    LevelRing& level = body.add<LevelRing>();
    level.place({20 + 120.f * float(i), 180, 64, 64});
    level.progress = i / 4.0, level.show_tip = i == 2;
    ShopRing& shop = body.add<ShopRing>();
    shop.place({650 + 90.f * float(i), 190, 44, 44});
    shop.set_progress(1 - i / 4.0);
  }
  LoadSpinner::add(game.panel(body, {20, 280, 160, 160}, BLACK.alpha(0.5)));
  game.button(body, "Upgrade", {220, 300, 180, 60}, {}).add<UpgradePulse>().set_enabled(true);
  Button& skill = game.button(body, exact(""), {450, 290, 84, 84}, {});
  skill.add<AutoSkillBorder>().set_active(true);
  // Attached before the picture so that it lies under it; 330 + 32 = 362 is just above the
  // picture's lower edge at 364.
  ItemShadow::attach(body, {600, 330, 84, 32});
  game.picture(body, "assets/items/v081/mithril.png", {598, 276, 88, 88});
}

SNAP_PAGE("glow") {
  // The option is set before anything is built. The picture, the discs and VisualPolish share
  // world, while the panel goes into game and so stays outside that branch.
  options::set("glow", true);
  Game& game = over_clearing(page);
  Item& world = game.add<Item>();
  game.picture(world, "assets/art_v0827/night.png", {0, 0, 1280, 720}, true);
  world.add<Drawing>([](Canvas& canvas) {
    for (int i = 0; i < 6; i++) canvas.disc({200 + 160.f * float(i), 400}, 6 + 4.f * float(i), i % 2 ? rgb(0xfff6c0) : rgb(0x9ff4ff));
  });
  world.add<VisualPolish>();
  game.panel(game, {40, 40, 300, 90});
}

SNAP_PAGE("backdrops") {
  Game& game = over_clearing(page);
  ui_backdrop::add(game, {40, 40, 560, 300}, ui_backdrop::gacha_path(), 18, 0.65f);
  ui_backdrop::add(game, {640, 40, 300, 640}, ui_backdrop::portrait_path(), 16);
  // add may give back nothing, so the pointer is tested before the material is touched.
  if (PictureArea* play = ui_backdrop::add(game, {40, 380, 260, 300}, "assets/ui_bg/play_01.jpg", 13)) play->material.set("foot", 0.36);
  ui_backdrop::add(game, {330, 380, 270, 130}, "assets/ui_bg/play_02.jpg", 21, 0.2f);
  game.add<DayCycle>(game, game, game);
}

static void material_page(Item& page, std::string_view theme) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  state.set("iron", 1'248'215);
  int count = 3;
  // count += 9 is both the step and the amount: the bosses' materials get 12, 21, 30 and so on,
  // and the three others go on in steps of 111, so these amounts all differ and a mix-up shows.
  for (const Value& boss : expedition_rules::bosses().items()) state.set("materials", boss["material"].text(), count += 9);
  for (const char* id : {"mithril", "aetherite", "set_stone"}) state.set("item_inventory", id, count += 111);
  Panel& body = game.open_modal("ITEMS", 600, 560);
  material_tab::build(game, body, {54, 96});
  // Adds up to (511, 200), counted from the middle of the page at (640, 360). It depends on the
  // size of the modal and the place of the tab, so it must be changed together with them.
  rest(page, {640 - 252 + 9 + 54 + 60, 360 - 270 + 90 + 20});
}
SNAP_PAGE("materials") { material_page(page, ui_theme::DEFAULT); }
SNAP_PAGE("materials-dark") { material_page(page, "mint_dark"); }

SNAP_PAGE("profiles") {
  Game& game = over_clearing(page);
  game.profile_slots = std::make_shared<ProfileSlots>();
  // The key takes the number of slots before this one is added, which gives test_0, test_1 and
  // test_2 when starting from none.
  for (const char* name : {"Late game", "ทดสอบกิลด์", "A name as long as it may b"}) game.profile_slots->slots.set("test_" + std::to_string(game.profile_slots->slots.size()), name);
  profile_slots_page::open(game);
}
