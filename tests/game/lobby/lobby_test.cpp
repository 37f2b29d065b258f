#include <set>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/game_locale.h"
#include "base/package.h"
#include "engine/controls/field.h"
#include "engine/controls/scroll.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/items_page.h"
#include "game/lobby/camp.h"
#include "game/lobby/camp_life.h"
#include "game/lobby/mission_page.h"
#include "game/lobby/roster.h"
#include "game/look/day_cycle.h"
#include "game/rules/card_rewards.h"
#include "game/rules/farm_rules.h"
#include "game/rules/local_scores.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/rules/talent_rules.h"
#include "game/social/chat.h"
#include "game/social/chat_panel.h"
#include "stage/stage.h"

namespace {

struct Visit {
  Stage stage;
  Game& game = stage.add<Game>();
  explicit Visit(Vec2 window = {1280, 720}) : stage(window) { camp::open(game); }
  Value& state() { return game.profile->state; }
  void to(const char* place) {
    places::open(game, place);
    stage.run(0.5);
  }
};

}  // namespace

TEST(Camp, moves_only_while_it_is_seen) {
  Visit visit;
  ASSERT_TRUE(visit.stage.wait_for([&] { return visit.game.find<Node>("Host"); }));
  auto moves = [&visit](const char* what) { return visit.game.base_menu->find<Node>(what)->updating; };
  visit.to("missions");
  EXPECT_FALSE(moves("BaseAmbience") || moves("Host"));
  visit.stage.press("ModalClose");
  visit.stage.run(0.1);
  EXPECT_TRUE(moves("BaseAmbience") && moves("Host"));
}

TEST(Camp, an_open_chat_covers_no_face) {
  constexpr Vec2 LEFT_EAR{90, 150};
  constexpr double WALKS = 2;
  Visit visit({844, 390});
  const Control &hero = *visit.game.base_menu->find<Control>("ClearingHero"), &chat = *visit.game.base_menu->find<Control>(chat_panel::NAME);
  auto right_of_chat = [&] { return hero.to_global(LEFT_EAR).x - chat.to_global(chat.size).x; };
  visit.stage.run(WALKS);
  const float before = hero.to_global(LEFT_EAR).x;
  chat::room().expanded = true;
  visit.stage.run(WALKS);
  EXPECT_GE(right_of_chat(), 0);
  chat::room().expanded = false;
  visit.stage.run(WALKS);
  EXPECT_FLOAT_EQ(hero.to_global(LEFT_EAR).x, before);
}

TEST(Camp, a_folded_chat_leaves_play_free_whatever_becomes_of_the_window) {
  Visit visit({780, 360});
  visit.stage.run(0.5);
  for (const Vec2 window : {Vec2(640, 360), Vec2(780, 360), Vec2(568, 320)}) {
    Window::current().set_size(window);
    visit.stage.run(0.2);
    visit.stage.press("Dock_Play");  // which fails where it is covered
    visit.stage.press("ModalClose");
  }
}

TEST(Camp, speaks_of_a_rare_card_until_it_is_claimed_and_of_others_on_their_last_day) {
  Visit visit;
  const auto draw = [&visit](const char* tier) { card_rewards::receive(visit.state(), "rose", tier, "gacha", list_of("rose")); };
  const auto pass = [&visit](double hours) { clocks::advance(hours * 3600), visit.stage.run(1.1); };
  draw("sr");
  pass(47);
  EXPECT_FALSE(visit.stage.has("CardReminder"));
  pass(2);
  EXPECT_TRUE(visit.stage.shows("Your SR card waits. Claim it within 23 hours."));
  visit.state().set("card_receipts", Value::list());
  pass(0);
  EXPECT_FALSE(visit.stage.has("CardReminder"));
  draw("ssr");
  pass(0);
  visit.stage.press("CardReminder");
  visit.stage.run(0.5);
  EXPECT_TRUE(visit.stage.has("ReceiptCountdown"));
}

TEST(Camp, shows_the_experience_that_comes_while_one_stands_there) {
  Visit visit;
  visit.stage.run(0.5);
  visit.state().set("account", "exp", 730);
  visit.stage.run(0.1);
  EXPECT_TRUE(visit.stage.shows("730 / 1,000"));
}

TEST(Camp, developers_turn_its_hours_but_not_while_they_write) {
  edition().developer = chat::room().expanded = true;
  Visit visit;
  CampLife& life = *visit.game.base_menu->find_kind<CampLife>();
  const std::string_view now = life.phase();
  std::set<std::string_view> seen;
  for (size_t i = 0; i < day_cycle::IDS.size(); i++) {
    visit.stage.key(Key::T);
    visit.stage.run(1.5);
    seen.insert(life.phase());
  }
  EXPECT_EQ(seen.size(), day_cycle::IDS.size());
  EXPECT_EQ(life.phase(), now) << "once round";
  visit.stage.press("ChatInput");
  visit.stage.key(Key::T);
  EXPECT_EQ(life.phase(), now);
}

TEST(Missions, open_where_the_player_goes_on) {
  struct Case { const char* why; Value cleared; const char* chosen; const char* button; };
  const Case cases[] = {{"a new player", Value::dict(), "MissionSector_stage_01", "MissionDifficulty_1"},
                        {"a sector that is done opens the next", dict_of("stage_01", 5), "MissionSector_stage_02", "MissionDifficulty_1"},
                        {"the floor after the last one", dict_of("stage_01", 5, "stage_02", 3), "MissionSector_stage_02", "MissionDifficulty_4"}};
  for (const Case& one : cases) {
    Visit visit;
    visit.state().set("cleared", one.cleared);
    visit.to("missions");
    EXPECT_EQ(visit.stage.get(one.chosen).size.y, 116) << one.why;  // it stands out
    EXPECT_FALSE(visit.stage.get<Button>(one.button).disabled) << one.why;
    const std::string next = "MissionDifficulty_" + std::to_string(one.button[18] - '0' + 1);
    EXPECT_TRUE(visit.stage.get<Button>(next).disabled) << one.why;
  }
}

TEST(Talents, are_learned_with_points_and_given_back) {
  Visit visit;
  visit.state().set("account", "level", 2);
  visit.state().set("account", "talent_points", 5);
  visit.to("talents");
  for (int i = 0; i < 5; i++) visit.stage.press("TalentLearn");
  EXPECT_EQ(talent_rules::rank(visit.state(), "str_0"), 5);
  EXPECT_TRUE(visit.stage.get<Button>("TalentLearn").disabled);
  visit.stage.press("TalentReset");
  visit.stage.run(0.3);
  EXPECT_EQ(talent_rules::rank(visit.state(), "str_0"), 5) << "it is asked first";
  visit.stage.press("QuestionYes");
  EXPECT_EQ(talent_rules::rank(visit.state(), "str_0"), 0);
  EXPECT_EQ(visit.state()["account"]["talent_points"].whole(), 5);
}

TEST(Talents, say_what_they_do_in_numbers_with_their_unit) {
  struct Case { const char *id, *says; };
  Visit visit;
  visit.state().set("account", "talents", dict_of("int_3", 3));
  visit.to("talents");
  for (const auto& [id, says] : {Case{"int_3", "Every kill takes 0.06 s off all your skill cooldowns."},
                                 {"int_6", "Casting a skill gives you a shield worth 1% of your max HP. Holds up to 3 casts."}}) {
    visit.stage.press("Talent_" + std::string(id));
    visit.stage.run(0.3);
    EXPECT_TRUE(visit.stage.shows(says));
  }
}

TEST(Leaderboard, shows_everybody_once_with_their_best_on_any_stage) {
  Visit visit;
  auto score = [&](const char* stage, const char* name, double damage) { local_scores::record_stage(*visit.game.profile, stage, name, "jane", damage); };
  score("stage_01", "Ann", 500);
  score("stage_02", "ANN", 900);
  score("stage_01", "Bob", 700);
  visit.to("leaderboard");
  EXPECT_TRUE(visit.stage.shows("900"));
  EXPECT_TRUE(visit.stage.shows("700"));
  EXPECT_FALSE(visit.stage.shows("500"));
}

TEST(Leaderboard, knows_who_never_chose_a_name_in_any_language) {
  game_locale::apply("th");
  Visit visit;
  for (int i = 0; i < 4; i++) local_scores::record_stage(*visit.game.profile, "stage_01", i ? "Bob " + std::to_string(i) : "", "jane", 100 + i);
  visit.to("leaderboard");
  EXPECT_FALSE(visit.stage.shows("Player"));
  EXPECT_TRUE(visit.stage.shows("ผู้เล่น"));
}

TEST(ProfilePage, takes_what_was_tried_on) {
  Visit visit;
  visit.state().set("owned_heroes", list_of("jane", "kenny", "lin"));
  const std::vector<std::string> heroes = {"jane", "kenny", "lin"};
  roster::show_hero(visit.game, "kenny");
  visit.to("profile");
  EXPECT_TRUE(visit.stage.get<Button>("ProfileApply").disabled);
  visit.stage.press("Profile Frame");
  visit.stage.press("Frame_ssr");
  visit.stage.press("Background");
  visit.stage.press("Background_desert");
  EXPECT_EQ(player_look::frame(visit.state()), "common") << "nothing is taken before Apply";
  visit.stage.press("ProfileApply");
  EXPECT_EQ(player_look::frame(visit.state()), "ssr");
  EXPECT_EQ(player_look::background_of(visit.state()).id, std::string("desert"));
  EXPECT_EQ(roster::shown_hero(visit.game, heroes), "kenny") << "the camp remembers";
  camp::rebuild_lobby(visit.game);
  EXPECT_EQ(roster::shown_hero(visit.game, heroes), "kenny") << "in other colours, too";
}

TEST(ProfilePage, leaves_its_list_where_something_was_chosen) {
  Visit visit;
  std::string last;
  for (const auto& [hero, row] : visit.game.content["heroes"].entries()) {
    for (const char* tier : {"common", "sr", "ssr"}) {
      visit.state().set("cards", hero, tier, 1);
      last = "Portrait_" + hero + "_" + tier;
    }
  }
  visit.to("profile");
  visit.stage.press(last);
  EXPECT_TRUE(visit.stage.get(last).find("Picked"));
  EXPECT_GT(visit.stage.get<Scroll>("ProfileGridScroll").offset().y, 0);
}

TEST(RenameDialog, takes_ten_letters_and_more_in_thai) {
  Visit visit;
  visit.state().set("display_name", "");
  visit.to("rename");
  auto write = [&](const char* name) {
    TextField& field = visit.stage.get<TextField>("SetupName");
    field.take_focus();
    field.select_all();
    visit.stage.type(name);
    return field.text();
  };
  EXPECT_EQ(write("Commanders"), "Commanders");
  EXPECT_EQ(write("Commanderess"), "Commandere");
  EXPECT_EQ(write("ผบ. Commanderess"), "ผบ. Commanderess");
}

TEST(Shop, takes_what_it_says_and_nothing_twice) {
  Visit visit;
  visit.state().set("diamonds", 1000);
  visit.state().set("tickets", 0);
  places::open(visit.game, "shop", "cash");
  visit.stage.press("CashOffer_tickets_10");           // 300 each
  visit.stage.press("QuantityInput");
  visit.stage.type("12");
  EXPECT_TRUE(visit.stage.shows("Total: 900")) << "the Cash is enough for three";
  visit.stage.get<TextField>("QuantityInput").write("03");
  EXPECT_EQ(visit.stage.get<TextField>("QuantityInput").text(), "3");
  const Vec2 at = visit.stage.get("ShopConfirmBuy").on_screen().middle();
  visit.stage.press(at);
  visit.stage.press(at, {.twice = true});
  EXPECT_EQ(visit.state()["tickets"].whole(), 30);
  EXPECT_EQ(visit.state()["diamonds"].whole(), 100);
  EXPECT_TRUE(visit.stage.get<Button>("CashOffer_tickets_10").disabled);
}

TEST(Shop, leaves_out_what_is_hidden) {
  package::pretend("data/shop.json", dict_of("hidden_offers", list_of("stash", "gold"), "web_hidden_offers", list_of("iron")));
  Visit visit;
  places::open(visit.game, "shop");
  visit.stage.run();
  EXPECT_FALSE(visit.stage.has("BuyStashPage") || visit.stage.has("Exchange_gold"));
  EXPECT_TRUE(visit.stage.has("Exchange_iron")) << "that is hidden in browsers only";
}

TEST(Shop, an_exchange_leaves_the_number_as_it_was_written) {
  Visit visit;
  visit.state().set("coins", 7'500);
  places::open(visit.game, "shop");
  visit.stage.press("Exchange_card_box_rare_sr");       // 1,000 each
  for (const char* wrong : {"12", "0", ""}) {
    visit.stage.get<TextField>("ShopQuantityInput").write(wrong);
    EXPECT_EQ(visit.stage.get<TextField>("ShopQuantityInput").text(), wrong);
    EXPECT_TRUE(visit.stage.shows("Enter a quantity within your balance.")) << wrong;
    EXPECT_TRUE(visit.stage.get<Button>("ShopQuantityConfirm").disabled) << wrong;
  }
  visit.stage.get<TextField>("ShopQuantityInput").write("7");
  EXPECT_TRUE(visit.stage.shows("Total: 7,000"));
  EXPECT_TRUE(visit.stage.get<Button>("QuantityMore").disabled);
  visit.stage.press("ShopQuantityConfirm");
  EXPECT_EQ(visit.state()["item_inventory"]["card_box_rare_sr"].whole(), 7);
  EXPECT_EQ(visit.state()["coins"].whole(), 500);
  EXPECT_TRUE(visit.stage.has("ShopPage"));
}

TEST(Garden, grows_what_was_planted_watered_and_harvested) {
  Visit visit;
  visit.to("garden");
  ASSERT_TRUE(visit.stage.has("Plot_0"));
  visit.stage.press("Plot_0");
  EXPECT_EQ(visit.state()["farm"]["seeds"]["carrot"].whole(), 11);
  for (int stage = 0; stage < 3; stage++) {
    clocks::advance(61);
    visit.stage.run(0.5);
    EXPECT_TRUE(visit.stage.shows("Water ready: 1"));
    visit.stage.press("Plot_0");
  }
  EXPECT_TRUE(visit.stage.shows("Harvest ready: 1"));
  visit.stage.run(0.5);
  visit.stage.press("Plot_0");
  visit.stage.press("Plot_0");                         // who clicks twice plants nothing anew
  EXPECT_GE(visit.state()["farm"]["produce"]["carrot"].whole(), 2);
  EXPECT_EQ(visit.state()["farm"]["seeds"]["carrot"].whole(), 11);
  visit.stage.press("GardenAction_home");
  EXPECT_TRUE(visit.stage.has("Dock_Play"));
}

TEST(Kitchen, cooks_what_there_is_and_the_rest_is_sold) {
  Visit visit;
  farm_rules::initialize(visit.state());
  visit.state().set("farm", "produce", dict_of("carrot", 10));
  places::open(visit.game, "kitchen", dict_of("food", "roasted_carrot"));  // of three carrots each
  visit.stage.press("Cook_roasted_carrot");
  visit.stage.press("Max");
  visit.stage.press("ConfirmCook");
  EXPECT_GE(visit.state()["farm"]["foods"]["roasted_carrot"].whole(), 3);
  EXPECT_EQ(visit.state()["farm"]["produce"]["carrot"].whole(), 1);
  visit.stage.run(1);
  EXPECT_TRUE(visit.stage.has("CookReceipt"));
  visit.stage.press("CookReceiptClose");
  const int64_t gold = visit.state()["coins"].whole();
  places::open(visit.game, "storage", dict_of("tab", "produce"));
  visit.stage.run(0.5);
  visit.stage.press("ConfirmSellProduce");
  EXPECT_GT(visit.state()["coins"].whole(), gold);
  EXPECT_TRUE(visit.stage.shows("No produce yet. Harvest your plots first."));
}

TEST(Garden, keeps_what_was_done_when_it_is_left_in_the_middle_of_a_movement) {
  Visit visit;
  visit.state().set("coins", 1000);
  visit.to("garden");
  visit.stage.press("Plot_0");
  visit.stage.press("GardenAction_home");              // the seeds still fall
  visit.stage.run(2);
  EXPECT_EQ(visit.state()["farm"]["plots"][0]["crop"].text(), "carrot");
  visit.to("garden");
  visit.stage.press("GardenAction_kitchen");
  visit.stage.run(0.5);
  EXPECT_FALSE(visit.stage.has("Plot_0")) << "only the greenhouse is seen behind a page";
  visit.stage.press("ModalClose");
  visit.stage.run(0.1);
  EXPECT_TRUE(visit.stage.has("Plot_0"));
}

TEST(Garden, is_where_its_pages_lead_back_to) {
  Visit visit;
  places::open(visit.game, "collection", dict_of("category", "Food"));
  visit.stage.press("CollectionGoCook");
  visit.stage.run(0.5);
  visit.stage.key(Key::ESCAPE);                        // out of the kitchen, to which the book had led
  visit.stage.run(0.1);
  EXPECT_TRUE(visit.stage.has("Plot_0"));
  visit.stage.key(Key::ESCAPE);
  EXPECT_TRUE(visit.stage.has("GardenMenu"));
  camp::rebuild_lobby(visit.game);                     // as after choosing other colours in the settings
  visit.stage.press("Resume");
  visit.stage.run(0.1);
  EXPECT_TRUE(visit.stage.has("Plot_0")) << "one is still there";
  visit.stage.press("GardenAction_market");
  EXPECT_TRUE(visit.stage.has("Market") && !visit.stage.has("Plot_0"));
  visit.stage.press("ModalClose");
  visit.stage.run(0.1);
  EXPECT_TRUE(visit.stage.has("Plot_0"));
  visit.stage.press("GardenMenuButton");
  visit.stage.press("GardenMenuHome");
  EXPECT_TRUE(visit.stage.has("Dock_Play"));
}

TEST(Garden, is_tended_by_finger) {
  Visit visit;
  farm_rules::initialize(visit.state());
  visit.state().set("farm", "xp", 9800);
  for (const auto& crop : farm_rules::config()["crops"].entries()) visit.state().set("farm", "seeds", crop.name, 5);
  visit.to("garden");
  auto touch = [&visit](InputEvent::Kind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.at = at;
    visit.stage.send(event);
    visit.stage.run();
  };
  auto slide = [&](const char* from, Vec2 way) {
    const Vec2 at = visit.stage.get(from).on_screen().middle();
    touch(InputEvent::TOUCH_DOWN, at);
    if (way != Vec2()) for (int step = 1; step <= 4; step++) touch(InputEvent::TOUCH_MOVE, at + way * (step / 4.0));
    touch(InputEvent::TOUCH_UP, at + way);
    visit.stage.run(1);
  };
  slide("Plot_0", {});
  EXPECT_EQ(visit.state()["farm"]["plots"][0]["crop"].text(), "carrot");
  slide("Plot_1", {200, 0});                           // whoever slides off has thought better of it
  EXPECT_TRUE(visit.state()["farm"]["plots"][1].empty() && visit.state()["farm"]["plots"][2].empty());
  slide("SeedChip_lettuce", {-150, 0});
  EXPECT_FALSE(visit.stage.shows("Lettuce")) << "the list moves, and nothing is chosen";
  slide("SeedChip_potato", {});
  slide("Plot_1", {});
  EXPECT_EQ(visit.state()["farm"]["plots"][1]["crop"].text(), "potato");
}

TEST(SeedShop, sells_no_more_than_can_be_paid) {
  Visit visit;
  const int64_t price = farm_rules::config()["crops"]["carrot"]["price"].whole();
  const auto cost = [price](int64_t bags) { return std::to_string(bags * price); };
  visit.state().set("coins", 8 * price + 5);
  visit.to("garden");
  visit.stage.press("GardenAction_seeds");
  visit.stage.run(0.5);
  visit.stage.press("BuySeed_carrot");
  visit.stage.run(0.5);
  visit.stage.press("SeedAdd_5");
  EXPECT_TRUE(visit.stage.shows(cost(6)));
  visit.stage.press("SeedAdd_5");
  EXPECT_TRUE(visit.stage.get<Button>("SeedMax").disabled);
  for (auto [written, way_back, total] : {std::tuple("0", "Enter", cost(1)), std::tuple("9999", "SeedMax", cost(8))}) {
    visit.stage.press("QuantityInput");
    visit.stage.type(written);
    EXPECT_TRUE(visit.stage.get<Button>("SeedConfirm").disabled) << written;
    way_back == std::string("Enter") ? visit.stage.key(Key::ENTER) : visit.stage.press(way_back);
    EXPECT_EQ(visit.stage.get<Label>("SeedTotal").text->shown(), total) << written;
  }
  visit.stage.press("SeedConfirm");
  EXPECT_EQ(visit.state()["farm"]["seeds"]["carrot"].whole(), 20);
  EXPECT_EQ(visit.state()["coins"].whole(), 5);
  EXPECT_TRUE(visit.stage.has("SeedBoughtNote"));
}

TEST(Storage, plants_into_the_bed_that_asked_for_a_seed) {
  Visit visit;
  farm_rules::initialize(visit.state());
  visit.state().set("farm", "xp", 1000);
  visit.state().set("farm", "seeds", dict_of("carrot", 1, "lettuce", 2));
  visit.to("garden");
  visit.stage.press("Plot_0");
  visit.stage.run(0.5);
  visit.stage.press("Plot_2");                         // no carrots are left
  visit.stage.run(0.5);
  visit.stage.press("FarmStored_lettuce");
  visit.stage.run(0.5);
  EXPECT_EQ(visit.state()["farm"]["plots"][2]["crop"].text(), "lettuce");
  EXPECT_TRUE(visit.stage.has("SeedChip_lettuce"));
}

TEST(FoodSlots, take_a_dish_for_the_next_run) {
  Visit visit;
  farm_rules::initialize(visit.state());
  visit.state().set("farm", "foods", dict_of("lettuce_salad", 1));
  items_page::open(visit.game, {.before_run = true});
  visit.stage.press("FoodSlot_1");
  visit.stage.press("Food_lettuce_salad");
  EXPECT_EQ(visit.state()["farm"]["food_slots"][1].text(), "lettuce_salad");
  EXPECT_TRUE(visit.stage.has("ConfirmLoadoutDeploy")) << "one is back before the run";
  visit.stage.press("FoodSlot_0");
  visit.stage.run(0.5);
  visit.stage.press("ModalClose");
  EXPECT_TRUE(visit.stage.has("ConfirmLoadoutDeploy")) << "nothing else lies beneath";
}

TEST(PassPage, gives_what_was_reached_once) {
  Visit visit;
  pass_rules::initialize(visit.state());
  visit.state().set("season_pass", "xp", 300);         // three levels, a ticket each
  const int64_t tickets = visit.state()["tickets"].whole();
  visit.to("pass");
  visit.stage.press("PassClaim_free_2");
  EXPECT_EQ(visit.state()["tickets"].whole(), tickets + 1);
  visit.stage.run(1);
  visit.stage.press("RewardPopup");
  visit.stage.run(1);
  visit.stage.press("PassClaimAll");
  EXPECT_EQ(visit.state()["tickets"].whole(), tickets + 3);
  EXPECT_TRUE(visit.stage.get<Button>("PassClaimAll").disabled);
}

TEST(PassPage, says_why_a_reward_could_not_be_taken) {
  Visit visit;
  pass_rules::initialize(visit.state());
  visit.state().set("season_pass", "xp", 100);
  visit.to("pass");
  const std::string path = std::exchange(visit.game.profile->path, "/proc/nowhere/save.json");
  visit.game.profile->persistent = true;
  visit.stage.press("PassClaim_free_1");
  EXPECT_TRUE(visit.stage.has("PassTrouble"));
  EXPECT_FALSE(pass_rules::claimed(visit.state()["season_pass"], 1, false));
  visit.game.profile->path = path;
  visit.game.profile->persistent = false;
  visit.stage.press("PassClaim_free_1");
  EXPECT_FALSE(visit.stage.has("PassTrouble"));
  EXPECT_TRUE(pass_rules::claimed(visit.state()["season_pass"], 1, false));
}

TEST(PassPage, stays_where_the_player_takes_one_level_after_the_other) {
  Visit visit;
  pass_rules::initialize(visit.state());
  visit.state().set("season_pass", "xp", 3000);
  visit.to("pass");
  visit.stage.press("PassClaim_free_1");
  visit.stage.run(0.1);
  EXPECT_LT(visit.stage.get<Scroll>("PassLevels").offset().x, 200);
}
