// The camp with all that lies on it, and the ways from there into a fight.
#include <cstdlib>
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/items_page.h"
#include "game/lobby/camp.h"
#include "game/lobby/more_drawer.h"
#include "game/lobby/play_drawer.h"
#include "game/lobby/profile_page.h"
#include "game/look/quantity_input.h"
#include "game/look/ui_theme.h"
#include "game/rules/card_rewards.h"
#include "game/rules/farm_rules.h"
#include "game/rules/local_scores.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/social/chat.h"
#include "stage/snap.h"

namespace {

Game& camp_of(Item& page) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Game& game = page.add<Game>();
  Value& state = game.profile->state;
  state.set("display_name", "Mali");
  state.set("coins", 128450);
  state.set("crystals", 3260);
  state.set("account", "exp", 950);
  state.set("cleared", dict_of("stage_01", 5, "stage_02", 2));
  state.set("cards", "jane", dict_of("ssr", 1));
  camp::open(game);
  return game;
}

}  // namespace

SNAP_PAGE("camp") { camp_of(page); }
SNAP_PAGE("camp_card") {
  Game& game = camp_of(page);
  card_rewards::receive(game.profile->state, "rose", "ssr", "gacha", list_of("rose"));
}
SNAP_PAGE("chat") {
  camp_of(page);
  chat::room().expanded = true;
  chat::post("All", "Beam", "สวัสดีตอนเที่ยงครับทุกคน");
  chat::post("Guild", "Mint", "Soup is ready, come and eat before the raid!");
  chat::post("System", "", "Mali: [Jane · SSR]");
  chat::post("All", "[b]Nok[/b]", "Who goes to the boss at six? [Saki · UR] [url=1]x[/url] " + std::string(90, 'w'));
  chat::post("Whisper", "Mali", "See you there 👍🏽😄❤️", "Beam");
}
SNAP_PAGE("play_drawer") { play_drawer::open(camp_of(page)); }
SNAP_PAGE("more_drawer") { more_drawer::open(camp_of(page)); }
SNAP_PAGE("missions") { places::open(camp_of(page), "missions"); }
SNAP_PAGE("drop_odds") {
  Game& game = camp_of(page);
  places::open(game, "missions");
  after(page, 0.1, [&game] { game.tree().send({.at = game.modal->find<Panel>("Drop_vest")->on_screen().middle()}); });
}
SNAP_PAGE("talents") {
  Game& game = camp_of(page);
  Value& state = game.profile->state;
  state.set("account", "level", 12);
  state.set("account", "talent_points", 24);
  state.set("account", "talents", dict_of("str_0", 5, "dex_0", 3));
  places::open(game, "talents");
}
SNAP_PAGE("leaderboard") {
  Game& game = camp_of(page);
  const char* heroes[] = {"max", "saki", "rose", "jane", "john", "kenny", "emily"};
  for (int i = 0; i < 14; i++) local_scores::record_stage(*game.profile, "stage_01", i == 8 ? "Mali" : "Player " + std::to_string(i + 1), heroes[i % 7], 1.3e6 - 8.7e4 * i);
  places::open(game, "leaderboard");
}
SNAP_PAGE("profile") { places::open(camp_of(page), "profile"); }
SNAP_PAGE("profile_background") { profile_page::open(camp_of(page), "background", {.background = "dusk_lane", .portrait = {}, .frame = {}}); }
SNAP_PAGE("shop") { places::open(camp_of(page), "shop"); }
SNAP_PAGE("shop_cash") {
  Game& game = camp_of(page);
  game.profile->state.set("diamonds", 2400);
  places::open(game, "shop", "cash");
}

SNAP_PAGE("shop_question") {
  Game& game = camp_of(page);
  game.profile->state.set("diamonds", 2400);
  places::open(game, "shop", "cash");
  after(page, 0.1, [&game] { game.find<Button>("CashOffer_tickets_10")->press(); });
}
SNAP_PAGE("shop_exchange") {
  Game& game = camp_of(page);
  game.profile->state.set("coins", 7'500);
  places::open(game, "shop");
  after(page, 0.1, [&game] {
    game.find<Button>("Exchange_card_box_rare_sr")->press();
    game.find<TextField>("ShopQuantityInput")->write("12");
  });
}
SNAP_PAGE("shop_tip") {
  Game& game = camp_of(page);
  places::open(game, "shop", "cash");
  after(page, 0.1, [&game] {
    InputEvent move;
    move.at = game.find<Control>("CashOffer_market_license")->on_screen().middle();
    game.tree().send(move);
  });
}

namespace {

void garden_of(Item& page, double hour_of_growth = 0) {
  Game& game = camp_of(page);
  Value& state = game.profile->state;
  farm_rules::initialize(state);
  const double now = farm_rules::clock(*game.profile);
  struct Bed { const char* crop; int watered; double ago; };
  const Bed beds[] = {{"tomato", 3, 0}, {"carrot", 2, 40}, {"corn", 3, 0}, {"lettuce", 0, 20}, {"wheat", 1, 1e5}, {"potato", 1, 100}, {"bean", 2, 900}};
  state.set("farm", "unlocked", 8);
  state.set("farm", "xp", 1340);
  state.set("farm", "seeds", dict_of("carrot", 12, "lettuce", 6, "tomato", 3));
  for (int i = 0; i < int(std::size(beds)); i++) state.set("farm", "plots", i, dict_of("crop", beds[i].crop, "watered", beds[i].watered, "started", now - beds[i].ago - hour_of_growth));
  places::open(game, "garden");
}

}  // namespace

SNAP_PAGE("garden") { garden_of(page); }
SNAP_PAGE("garden_bed_sold") {
  garden_of(page);
  after(page, 0.1, [&page] { page.find<Button>("Plot_8")->press(); });
}
SNAP_PAGE("talents_reset") {
  Game& game = camp_of(page);
  game.profile->state.set("account", "talents", dict_of("str_0", 10, "dex_0", 10));
  places::open(game, "talents");
  after(page, 0.1, [&game] { game.find<Button>("TalentReset")->press(); });
}
SNAP_PAGE("garden_rich") {
  garden_of(page);
  Value& state = page.find_kind<Game>()->profile->state;
  state.set("farm", "xp", 169'485);
  state.set("farm", "seeds", dict_of("carrot", 12'345, "lettuce", 1'234'567, "tomato", 987'654'321));
}
SNAP_PAGE("seed_shop") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  places::open(game, "seeds");
}
SNAP_PAGE("kitchen") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "lettuce", 18, "tomato", 15, "potato", 9, "wheat", 12, "corn", 6, "bean", 8, "mushroom", 5));
  places::open(game, "kitchen", dict_of("food", "wayfarer_stew"));
}
SNAP_PAGE("kitchen_rich") {                          // after years of harvests
  Game& game = camp_of(page);
  places::open(game, "garden");
  for (const auto& [crop, count] : {std::pair("carrot", 24'680), {"potato", 123'456}, {"bean", 98'765'432}}) game.profile->state.set("farm", "produce", crop, count);
  places::open(game, "kitchen", dict_of("food", "wayfarer_stew"));
}
SNAP_PAGE("cook_most") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  for (const auto& [crop, count] : {std::pair("carrot", 24'680), {"potato", 123'456}, {"bean", 98'765'432}}) game.profile->state.set("farm", "produce", crop, count);
  places::open(game, "kitchen", dict_of("food", "wayfarer_stew"));
  after(page, 0.1, [&game] { game.find<Button>("Cook_wayfarer_stew")->press(); });
  after(page, 0.2, [&game] { game.find<QuantityInput>("CookQuantity")->set(1000); });
}
SNAP_PAGE("cook") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "potato", 9, "bean", 8));
  places::open(game, "kitchen", dict_of("food", "wayfarer_stew"));
  after(page, 0.1, [&game] { game.find<Button>("Cook_wayfarer_stew")->press(); });
}
SNAP_PAGE("cooked") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "potato", 9, "bean", 8));
  places::open(game, "kitchen", dict_of("food", "wayfarer_stew"));
  after(page, 0.1, [&game] { game.find<Button>("Cook_wayfarer_stew")->press(); });
  after(page, 0.2, [&game] { game.find<Button>("ConfirmCook")->press(); });
}
SNAP_PAGE("seed_purchase") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  places::open(game, "seeds");
  after(page, 0.1, [&game] { game.find<Button>("BuySeed_carrot")->press(); });
}
SNAP_PAGE("garden_work") {
  garden_of(page);
  after(page, 0.1, [&page] { for (const char* plot : {"Plot_0", "Plot_4", "Plot_7"}) page.find<Button>(plot)->press(); });
}
SNAP_PAGE("storage") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "lettuce", 18, "tomato", 15, "potato", 9));
  places::open(game, "storage", dict_of("tab", "produce"));
}
SNAP_PAGE("storage_sold") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "lettuce", 18));
  places::open(game, "storage", dict_of("tab", "produce"));
  after(page, 0.2, [&page] { page.find<Button>("ConfirmSellProduce")->press(); });
}
SNAP_PAGE("seeds_bought") {
  Game& game = camp_of(page);
  places::open(game, "garden");
  places::open(game, "seeds");
  after(page, 0.1, [&game] { game.find<Button>("BuySeed_carrot")->press(); });
  after(page, 0.3, [&game] { game.find<Button>("SeedConfirm")->press(); });
}
namespace {

void food_slots_of(Item& page) {
  Game& game = camp_of(page);
  farm_rules::initialize(game.profile->state);
  game.profile->state.set("farm", "foods", dict_of("wayfarer_stew", 3, "lettuce_salad", 1));
  farm_rules::action(*game.profile, "equip_food", "wayfarer_stew", 0);
  items_page::open(game, {.tab = items_page::Tab::STATS, .before_run = true});
}

}  // namespace

SNAP_PAGE("food_slots") { food_slots_of(page); }
SNAP_PAGE("food_chooser") {
  food_slots_of(page);
  after(page, 0.1, [&page] { page.find<Button>("FoodSlot_1")->press(); });
}
SNAP_PAGE("food_page") {
  food_slots_of(page);
  places::open(*page.find_kind<Game>(), "food", "wayfarer_stew");
}
SNAP_PAGE("garden_menu") {
  garden_of(page);
  places::open(*page.find_kind<Game>(), "garden_menu");
}
SNAP_PAGE("storage_seeds") {
  garden_of(page);
  places::open(*page.find_kind<Game>(), "storage");
}
SNAP_PAGE("seed_shop_sells") {
  garden_of(page);
  Game& game = *page.find_kind<Game>();
  game.profile->state.set("farm", "produce", dict_of("carrot", 24, "lettuce", 18, "tomato", 15, "potato", 1234));
  places::open(game, "seeds");
  after(page, 0.1, [&page] { page.find<Button>("TabSell")->press(); });
}
// Seeds fall, and a plant grows a stage: snap garden_plants --film 3 --seconds 0
SNAP_PAGE("garden_plants") {
  garden_of(page, 0);
  after(page, 0.1, [&page] { page.find<Button>("Plot_7")->press(); });
  after(page, 1.5, [&page] {
    Value& state = page.find_kind<Game>()->profile->state;
    state.set("farm", "plots", 3, "watered", 2);
  });
}
SNAP_PAGE("food_card") {
  food_slots_of(page);
  after(page, 0.1, [&page] {
    InputEvent move;
    move.at = page.find<Control>("FoodSlot_0")->on_screen().middle();
    page.tree().send(move);
  });
}
SNAP_PAGE("pass") {
  Game& game = camp_of(page);
  pass_rules::initialize(game.profile->state);
  game.profile->state.set("season_pass", "xp", 1140);
  places::open(game, "pass");
}
