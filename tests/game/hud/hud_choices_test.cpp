// Who plays fast presses twice, and on what has only just come up. Nothing is ever chosen, paid or lost unseen.
#include <numeric>
#include "base/package.h"
#include "stage/evening.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/waves.h"
#include "game/hud/hud_look.h"
#include "game/look/ornaments.h"
#include "game/settings/user_settings.h"

namespace {

struct Wall : Evening {
  RunGains& gains = game.gains;
  Wall() {
    deploy();
    gains.economy.held = {900, 900, 900};
    stage.run(1);
  }
  void press_twice(Vec2 at) {
    stage.press(at);
    stage.run(0.12);
    stage.press(at, {.twice = true});
    stage.run(0.5);
  }
  void press_twice(const char* name) { press_twice(stage.get(name).on_screen().middle()); }
  void equip(std::initializer_list<const char*> ids) {
    for (const char* id : ids) {
      gains.cards.open = gains.cards.paid = true;
      gains.cards.offers = {field_card_data::find(id)->place};
      field_cards::choose(game, gains.cards.offers[0]);
    }
  }
};

}  // namespace

TEST(HudChoices, a_double_click_for_a_draw_takes_pays_and_cancels_nothing_more) {
  Wall wall;
  const Rect at = wall.stage.get("ChooseCardWithWood").on_screen();
  for (float x : {0.1f, 0.5f, 0.9f}) for (float y : {0.1f, 0.9f}) {
    field_cards::reset(wall.game);
    wall.gains.economy.held = {0, 0, 900};
    wall.stage.run(1);
    wall.press_twice(at.place() + at.size() * Vec2(x, y));
    EXPECT_TRUE(wall.gains.cards.open && wall.gains.cards.slots.empty()) << x << " " << y;
    EXPECT_EQ(wall.gains.cards.refreshes, 3) << x << " " << y;
  }
  // Its buttons give way to the call for the next one.
  wall.press_twice("CancelDraw");
  EXPECT_FALSE(wall.gains.cards.open);
  EXPECT_GT(wall.gains.economy[Currency::WOOD], 690);
}

TEST(HudChoices, each_new_level_is_seen_before_it_is_chosen) {
  Wall wall;
  level_up::reached(wall.game, 2);
  level_up::reached(wall.game, 3);
  wall.stage.run(1);
  EXPECT_TRUE(wall.stage.shows("+1 more"));
  wall.press_twice("StatChoice0");
  EXPECT_EQ(wall.gains.level_up.offers.size(), 3u);
  EXPECT_EQ(wall.gains.level_up.level, 3);
  EXPECT_FALSE(wall.stage.shows("+1 more"));
  wall.stage.press("StatChoice1");
  EXPECT_TRUE(wall.gains.level_up.offers.empty());
}

// A press on a level gives more than the upgrade, which asks for attention only when none waits.
TEST(HudChoices, nothing_outshines_the_levels_that_wait) {
  Wall wall;
  const auto upgrade_shines = [&wall] {
    wall.stage.run(0.1);
    for (const auto& child : wall.stage.get("FieldUpgrade").children()) if (const auto* pulse = dynamic_cast<const UpgradePulse*>(child.get())) return pulse->enabled();
    return false;
  };
  EXPECT_TRUE(upgrade_shines());
  for (int level : {2, 3}) level_up::reached(wall.game, level);
  EXPECT_FALSE(upgrade_shines());
  ASSERT_TRUE(level_up::choose(wall.game, 0));
  EXPECT_TRUE(upgrade_shines());
}

TEST(HudChoices, beneath_a_perk_waits_the_draw_and_takes_no_press_that_was_meant_for_the_perk) {
  Wall wall;
  field_cards::open_draw(wall.game);
  wall.gains.perks.kills = perks::kills_needed();
  wall.stage.run(1);
  wall.stage.press("PerkCall");                        // the words below the number
  wall.stage.run(1);
  EXPECT_FALSE(wall.stage.has("CardDraw"));
  wall.gains.perks.offer[1] = &perks::all().back();    // it stores a card, and there is none
  wall.stage.press("PerkCard1");
  EXPECT_TRUE(wall.gains.perks.open);
  wall.press_twice("PerkCard2");
  EXPECT_FALSE(wall.gains.perks.open);
  EXPECT_TRUE(wall.stage.has("CardDraw"));
  EXPECT_TRUE(wall.gains.cards.slots.empty());
}

TEST(HudChoices, goods_that_change_under_the_pointer_are_not_bought) {
  Wall wall;
  wall.press_twice("HudReroll");                       // the first is free, the next is not
  EXPECT_EQ(wall.gains.economy[Currency::SILVER], 900);
  wall.stage.run(1);

  Button& offer = wall.stage.get<Button>("HudOffer_1");
  for (double held : {0.0, 1.0}) {                     // a quick hand, and one that hesitates
    InputEvent event;
    event.kind = InputEvent::PRESS;
    event.at = offer.on_screen().middle();
    event.button = PointerButton::LEFT;
    wall.stage.send(event);
    ASSERT_TRUE(offer.held());
    wall.gains.economy.offers[1] = {run_shop::find(wall.gains.economy.offers[1].item->id == "gold_book" ? "red_book" : "gold_book")};
    wall.stage.run(held);
    event.kind = InputEvent::RELEASE;
    wall.stage.send(event);
    EXPECT_GE(wall.gains.economy[Currency::SILVER], 900) << held;  // whoever falls meanwhile may leave some
    wall.stage.run(1);
  }
  wall.gains.economy.offers[1] = {run_shop::find("lucky_bag")};
  wall.stage.run(0.6);
  EXPECT_TRUE(offer.disabled) << "a hand may still be on its way to the old ones";
  wall.stage.run(1);
  wall.stage.press("HudOffer_1");
  EXPECT_LT(wall.gains.economy[Currency::SILVER], 900);
}

TEST(HudChoices, the_shop_says_why_it_sells_no_more_sweets_or_exp_and_when_its_goods_change) {
  Wall wall;
  Stage& stage = wall.stage;
  wall.gains.items.sweets_eaten = run_items::most_sweets();
  wall.game.run.level = int(wall.game.data["max_level"].whole());
  wall.gains.economy.offers[0] = {run_shop::find("exp_book")};
  wall.gains.economy.offers[1] = {run_shop::find("tri_candy")};
  stage.run(1);
  for (const auto& [offer, why] : {std::pair("HudOffer_0", "MAX LEVEL"), std::pair("HudOffer_1", "Run limit reached (3)")}) {
    stage.hover(stage.get(offer).on_screen().middle());
    stage.run(1);
    EXPECT_TRUE(stage.shows(why)) << offer;
  }
  stage.hover("HudReroll");
  EXPECT_TRUE(stage.shows("MAX") && stage.shows("Max 3/3")) << "where the prices stood: nobody has to ask";
  stage.run(0.6);
  const int left = int(std::ceil(wall.gains.economy.refreshes_in));
  EXPECT_TRUE(stage.shows("Reroll: 0 Silver / auto refresh " + std::to_string(left) + "s"));
  for (int frame = 0; frame < 90; frame++) {           // it counts on under the reader's eyes
    stage.run();
    ASSERT_TRUE(stage.has("CanvasTooltip")) << frame;
  }
  EXPECT_FALSE(stage.shows("auto refresh " + std::to_string(left) + "s"));
}

TEST(HudChoices, the_shop_tells_what_its_goods_do_in_the_numbers_of_the_data) {
  Value data = package::document("data/run_economy.json");
  data.set("shop", "red_potion", "modifiers", 0, "value", 0.45);
  data.set("shop", "green_potion", "regen_value", 0.4);  // within 20 seconds
  data.set("shop", "wood_bundle", "wood_max", 300);
  package::pretend("data/run_economy.json", data);
  Wall wall;
  const std::pair<const char*, const char*> goods[] = {{"red_potion", "Damage +45%"}, {"green_potion", "then 2% per second"}, {"wood_bundle", "50–300 Wood right away"}};
  for (size_t i = 0; i < 3; i++) wall.gains.economy.offers[i] = {run_shop::find(goods[i].first)};
  wall.stage.run(1);
  for (size_t i = 0; i < 3; i++) {
    wall.stage.hover("HudOffer_" + std::to_string(i));
    wall.stage.run(1);
    EXPECT_TRUE(wall.stage.shows(goods[i].second)) << goods[i].first;
  }
  const double before = wall.game.stats[Stat::DAMAGE_INCREASE];
  run_items::add(wall.game, *run_shop::find("red_potion"));
  ASSERT_TRUE(run_items::use(wall.game, 0));
  EXPECT_NEAR(wall.game.stats[Stat::DAMAGE_INCREASE], before + 0.45, 1e-9);
}

TEST(HudChoices, what_works_on_the_hero_is_read_at_once) {
  Wall wall;
  wall.stage.hover(*wall.stage.get("RunBuffBar").children()[0]->as_control());
  wall.stage.run(0.05);
  EXPECT_TRUE(wall.stage.has("BuffTooltip"));
}

TEST(HudChoices, a_perk_that_works_for_a_while_stands_there_until_it_ends) {
  Wall wall;
  const size_t before = wall.stage.get("RunBuffBar").children().size();
  for (const char* id : {"battle_trance", "warm_meal"}) {
    wall.gains.perks.kills = perks::kills_needed();
    for (const Perk& perk : perks::all()) if (perk.id == id) wall.gains.perks.offer = {&perk};
    ASSERT_TRUE(perks::choose(wall.game, 0));
  }
  wall.stage.run(0.1);
  const auto& icons = wall.stage.get("RunBuffBar").children();
  ASSERT_EQ(icons.size(), before + 2);
  wall.stage.hover(*icons[before]->as_control());
  wall.stage.run(0.1);
  EXPECT_TRUE(wall.stage.shows("Battle Trance") && wall.stage.shows("ATK +40% for 45 seconds."));
  wall.stage.run(12);
  EXPECT_EQ(icons.size(), before + 1) << "the meal is eaten";
}

TEST(HudChoices, more_slots_than_have_room_are_scrolled_to) {
  Wall wall;
  field_cards::add_slots(wall.game, 7);
  wall.stage.run(0.1);
  EXPECT_EQ(wall.stage.get("FieldCardStrip").size.x, 511);
  wall.equip({"yard_dumbbell", "dawn_lantern", "hunter_trophy", "choir_horn", "eagle_scope", "camp_handcart", "market_scales", "oath_vial", "circle_whetstone", "rampart_brick"});
  wall.stage.run(0.1);
  const Rect strip = wall.stage.get("FieldCardStrip").on_screen(), last = wall.stage.get("FieldCardSlot_9").on_screen();
  EXPECT_TRUE(last.x >= strip.x && last.right() <= strip.right()) << "the new card is seen";
  EXPECT_LT(wall.stage.get("FieldCardSlot_0").on_screen().x, strip.x);
}

TEST(HudChoices, a_level_of_wood_can_be_called_off_whatever_else_there_is_to_choose) {
  Wall wall;
  challenges::summon(wall.game, "wood");
  field_cards::open_draw(wall.game);
  wall.stage.run(1);
  wall.stage.press("CancelWoodChallenge");
  EXPECT_FALSE(wall.game.fight.challenges.wood_is_on());
  EXPECT_TRUE(wall.gains.cards.open);
  challenges::summon(wall.game, "wood");
  wall.gains.perks.kills = perks::kills_needed();
  perks::open(wall.game);
  wall.stage.run(1);
  wall.stage.press("CancelWoodChallenge");
  EXPECT_FALSE(wall.game.fight.challenges.wood_is_on());
}

TEST(HudChoices, refreshes_are_counted_down_also_when_the_same_cards_come_again) {
  Wall wall;
  std::vector<size_t> all(field_card_data::all().cards.size());
  std::iota(all.begin(), all.end(), 0);
  const size_t left = field_card_data::find("dawn_lantern")->place;
  std::erase(all, left);
  wall.gains.cards.kept = all;                         // there is only one more
  field_cards::open_draw(wall.game);
  for (const char* words : {"REFRESH: 3", "REFRESH: 2", "REFRESH: 1"}) {
    wall.stage.run(1);
    ASSERT_TRUE(wall.stage.shows(words)) << words;
    wall.stage.press("RefreshDraw");
  }
  wall.stage.run(1);
  EXPECT_TRUE(wall.stage.get<Button>("RefreshDraw").disabled);
}

TEST(HudChoices, enter_and_space_buy_nothing_again) {
  Wall wall;
  run_items::add(wall.game, *run_shop::find("red_potion"));
  run_items::add(wall.game, *run_shop::find("red_potion"));
  Challenges& challenges = wall.game.fight.challenges;
  challenges.seconds = Challenges::OPEN_AFTER;
  for (Challenge& one : challenges.all) one.charges = 2;
  wall.stage.run();
  for (const char* pressed : {"HudReroll", "RunItemSlot_0", "FieldUpgrade", "Challenge_exp"}) {
    wall.stage.press(pressed);
    wall.stage.run(0.5);
    wall.stage.key(Key::ENTER);
    wall.stage.key(Key::SPACE);
  }
  EXPECT_EQ(wall.gains.economy.rerolls, 1);
  EXPECT_EQ(wall.gains.items.bag[0].count, 1);
  EXPECT_EQ(wall.gains.economy.upgrades, 1);
  for (const Challenge& one : challenges.all) EXPECT_EQ(one.charges, one.id == "exp" ? 1 : 2) << one.id;
}

TEST(HudChoices, whoever_is_never_in_danger_is_invited_to_call_for_monsters_and_reminded_when_it_stays_quiet) {
  Wall wall;
  Challenges& challenges = wall.game.fight.challenges;
  const double whole = wall.game.stats[Stat::MAX_HP];
  struct Case { double seconds, health; bool invited; };
  for (const Case& one : {Case{60, 1, false}, {200, 0.8, false}, {200, 1, true}, {200, 0.8, true}, {200, 0.5, false}, {200, 0.8, false}, {340, 1, false}, {360, 1, true}}) {
    challenges.seconds = one.seconds;
    wall.game.run.hp = one.health * whole;
    wall.stage.run();
    EXPECT_EQ(wall.stage.has("Invitation"), one.invited) << one.seconds << " seconds, " << one.health;
  }
  wall.stage.press("Challenge_exp");
  const double called = challenges.called_at;
  for (const Case& one : {Case{1, 1, false}, {200, 1, false}, {245, 1, true}, {275, 1, false}, {400, 0.5, false}, {600, 1, false}, {645, 1, true}}) {
    challenges.seconds = called + one.seconds;
    wall.game.run.hp = one.health * whole;
    wall.stage.run();
    EXPECT_EQ(wall.stage.has("Invitation"), one.invited) << one.seconds << " seconds after a call";
  }
  wall.game.run.hp = whole;
  challenges::reset(wall.game);
  challenges.seconds = 200;
  wall.stage.run();
  EXPECT_TRUE(wall.stage.has("Invitation"));
  wall.game.run.wave_time = 0;
  wall.stage.run();
  EXPECT_FALSE(wall.stage.has("Invitation")) << "a boss is coming";
}

TEST(HudChoices, whoever_has_full_slots_sees_what_goes_and_can_still_turn_back) {
  Wall wall;
  wall.equip({"yard_dumbbell", "dawn_lantern", "hunter_trophy", "choir_horn", "eagle_scope"});
  wall.gains.cards.open = wall.gains.cards.paid = true;
  wall.gains.cards.offers = {field_card_data::find("choir_chime")->place};
  wall.stage.run(1);
  wall.stage.press("CardOffer_choir_chime");
  EXPECT_TRUE(wall.stage.get<Button>("SwapConfirm").disabled);
  wall.stage.run(1);
  wall.stage.key(Key::ENTER);
  EXPECT_TRUE(wall.game.modal) << "nothing is chosen yet, and nothing happens";
  wall.stage.key(Key::ESCAPE);
  EXPECT_FALSE(wall.game.modal);
  EXPECT_TRUE(wall.gains.cards.open);
  wall.stage.run(1);
  wall.stage.press("CardOffer_choir_chime");
  wall.stage.press("Replace_dawn_lantern");
  wall.stage.hover("Replace_choir_horn");
  Button& confirm = wall.stage.get<Button>("SwapConfirm");
  EXPECT_EQ(confirm.text->shown(), "Replace Storm Horn") << "as the box above it says what would be lost";
  confirm.press();
  EXPECT_TRUE(wall.game.modal) << "the pointer only rests on that one";
  wall.stage.press("Replace_dawn_lantern");
  wall.stage.press("SwapConfirm");
  EXPECT_FALSE(wall.game.modal);
  EXPECT_FALSE(field_cards::holds(wall.game, field_card_data::find("dawn_lantern")->place));
  EXPECT_EQ(wall.gains.cards.slots.back(), field_card_data::find("choir_chime")->place);
}

TEST(HudChoices, whoever_replaces_a_card_reads_what_a_whole_set_brings) {
  Wall wall;
  wall.equip({"tea_kettle", "dawn_lantern", "hunter_trophy", "choir_horn", "eagle_scope"});
  for (const auto& [id, whole] : {std::pair{"choir_chime", false}, {"tea_cup", true}}) {
    wall.gains.cards.open = wall.gains.cards.paid = true;
    wall.gains.cards.offers = {field_card_data::find(id)->place};
    wall.stage.run(1);
    wall.stage.press(std::string("CardOffer_") + id);
    EXPECT_EQ(wall.stage.shows("All 2 cards:"), whole) << id;
    wall.stage.key(Key::ESCAPE);
  }
}

TEST(HudChoices, nothing_that_works_on_the_hero_lies_below_the_buttons_of_a_draw) {
  Wall wall;
  for (const ShopItem& item : run_shop::items()) if (item.use == ShopItem::BOOK) run_items::add_book(wall.game, item);
  for (const char* id : {"red_potion", "green_potion", "purple_potion"}) {
    run_items::add(wall.game, *run_shop::find(id));
    run_items::use(wall.game, 0);
  }
  const auto covered = [&wall] {
    wall.stage.run(1);
    int all = 0;
    for (const auto& icon : wall.stage.get("RunBuffBar").children()) all += icon->as_control()->visible && icon->as_control()->on_screen().meets(wall.stage.get("RefreshDraw").on_screen());
    return all;
  };
  field_cards::open_draw(wall.game);
  EXPECT_EQ(covered(), 0);
}

TEST(HudChoices, the_shop_opens_with_the_fight_where_the_way_back_has_stood) {
  Evening evening;
  evening.game.close_modal();
  evening.stage.run(0.1);
  EXPECT_TRUE(evening.stage.has("SelectBackToMenu"));
  EXPECT_FALSE(evening.stage.has("HudShop"));
  evening.deploy();
  EXPECT_FALSE(evening.stage.has("SelectBackToMenu"));
  EXPECT_TRUE(evening.stage.has("HudShop"));
}

TEST(HudChoices, never_wait_for_the_server) {
  struct Elsewhere : OnlineLink {                      // it is asked for something else
    Value transact(const std::string&, const Value&) override { return {}; }
    void perform(Action, bool) override {}
    double server_now() const override { return 0; }
    bool busy() const override { return true; }
  } server;
  Wall wall;
  level_up::reached(wall.game, 2);
  field_cards::open_draw(wall.game);
  wall.stage.run(1);
  wall.game.profile->online = &server;
  wall.stage.press("StatChoice0");
  EXPECT_TRUE(wall.gains.level_up.offers.empty());
  wall.stage.press("HideDraw");
  EXPECT_FALSE(wall.gains.cards.open);
  wall.stage.press("Challenge_wood");
  EXPECT_TRUE(wall.game.fight.challenges.wood_is_on());
  wall.game.profile->online = nullptr;
}

TEST(HudChoices, go_with_the_run) {
  Wall wall;
  field_cards::open_draw(wall.game);
  level_up::reached(wall.game, 2);
  run_items::add(wall.game, *run_shop::find("tri_candy"));
  run_items::use(wall.game, 0);
  wall.stage.run(1);
  EXPECT_TRUE(wall.stage.has("CardDraw") && wall.stage.has("LevelChoice") && wall.stage.has("TriCandyChoice"));
  run_life::finish(wall.game, true);
  wall.stage.run(0.2);
  EXPECT_FALSE(wall.stage.has("CardDraw") || wall.stage.has("LevelChoice") || wall.stage.has("TriCandyChoice"));
  EXPECT_FALSE(wall.game.gains.cards.open) << "nor do they lie open in the run without end";
}

TEST(HudChoices, once_the_last_boss_has_fallen_no_card_is_replaced_and_the_new_one_waits) {
  Wall wall;
  wall.gains.cards.capacity = 1;
  wall.equip({field_card_data::all().cards[0].id.c_str()});
  wall.stage.press("ChooseCardWithWood");
  wall.stage.run(1);
  wall.stage.press("CardOffer_" + field_card_data::all().cards[wall.gains.cards.offers[1]].id);
  ASSERT_TRUE(wall.stage.has("SwapConfirm"));
  field_cards::hide_draw(wall.game);                   // as the damage test does
  wall.stage.run(0.1);
  EXPECT_FALSE(wall.game.modal);
  EXPECT_TRUE(field_cards::open_draw(wall.game));
}

TEST(HudChoices, what_a_skill_does_is_read_at_once_and_again_after_a_cast) {
  Wall wall;
  auto read = [&wall] {
    wall.stage.hover(Vec2(640, 200));
    wall.stage.run(0.1);
    wall.stage.hover("Skill2");
    wall.stage.run(0.1);
    return wall.stage.has("SkillTooltip");
  };
  EXPECT_TRUE(read());
  wall.stage.press("Skill2");
  wall.stage.run(1);
  EXPECT_FALSE(wall.stage.has("SkillTooltip")) << "who casts looks at the field";
  EXPECT_TRUE(read());
}

TEST(HudChoices, a_resting_finger_reads_what_a_skill_does) {
  Wall wall;
  InputEvent touch;
  touch.kind = InputEvent::TOUCH_DOWN;
  touch.at = wall.stage.get("Skill2").on_screen().middle();
  wall.stage.send(touch);
  wall.stage.run(0.7);
  EXPECT_TRUE(wall.stage.has("SkillTooltip"));
  EXPECT_TRUE(wall.stage.shows("Press twice quickly and it casts by itself."));
  wall.game.fight.casts_itself[2] = true;
  wall.stage.run(0.1);
  EXPECT_TRUE(wall.stage.shows("It casts by itself."));
  wall.game.fight.casts_itself[2] = false;
  touch.kind = InputEvent::TOUCH_UP;
  wall.stage.send(touch);
  EXPECT_FALSE(wall.game.fight.casts_itself[2]);
  EXPECT_EQ(wall.game.fight.weapon.cooldowns[2], 0);
}

// Whatever a hand does that knows nothing of the rules, in new colours, in the next run, beneath a page: all of it holds.
TEST(HudChoices, bear_any_press_at_any_moment) {
  Wall wall;
  Game& game = wall.game;
  Stage& stage = wall.stage;
  Random dice(5);
  for (int i = 0; i < 1200; i++) {
    if (!battle::on(game)) {
      stage.run(4);
      ASSERT_TRUE(run_life::reset(game));
      wall.deploy();
    }
    if (i % 60 == 0) wall.gains.economy.held = {2000, 500, 1500};
    if (i % 150 == 0) wall.gains.perks.kills = perks::kills_needed();
    if (i % 200 == 0) game.settings->hud_colour = i % 400 ? "07" : "hero";
    if (i % 500 == 499) run_life::finish(game, i % 1000 == 499);
    if (stage.has("MenuQuit") || stage.has("QuitGameDialog")) game.close_modal();
    const Vec2 at(dice.real(10, 1270), dice.real(125, 715));
    if (dice.chance(0.15)) stage.key(dice.pick(std::vector<Key>{Key::DIGIT_1, Key::DIGIT_2, Key::DIGIT_3, Key::Q, Key::W, Key::F, Key::ENTER, Key::ESCAPE}));
    else if (dice.chance(0.1)) stage.drag(at, Vec2(dice.real(840, 1020), dice.real(570, 700)));
    else stage.press(at, {.twice = dice.chance(0.2)});
    if (dice.chance(0.3)) stage.run(dice.real(0, 0.5));
    for (double coin : wall.gains.economy.held) ASSERT_GE(coin, 0) << i;
  }
}

// The goods change by themselves. Who had a finger on the old ones has not chosen the new ones.
TEST(HudChoices, a_press_that_lasts_until_the_shop_has_new_goods_neither_buys_nor_rerolls_them) {
  Wall wall;
  for (const char* held : {"HudReroll", "HudOffer_0", "HudOffer_2"}) {
    wall.gains.economy.held = {900, 900, 900};
    wall.gains.economy.refreshes_in = 0.7;
    wall.stage.run(0.5);
    wall.stage.press(held, {.seconds = 0.8});
    EXPECT_GT(wall.gains.economy.refreshes_in, 50) << held;
    EXPECT_EQ(wall.gains.economy.rerolls, 0) << held;
    for (const RunEconomy::Offer& offer : wall.gains.economy.offers) EXPECT_FALSE(offer.sold) << held;
  }
  wall.stage.press("HudReroll");
  EXPECT_EQ(wall.gains.economy.rerolls, 1);
}

TEST(HudChoices, cards_that_lie_open_stand_aside_while_a_boss_strides_in_and_cost_nothing) {
  Wall wall;
  wall.stage.press("ChooseCardWithWood");
  wall.stage.run(0.5);
  const std::vector<size_t> offers = wall.gains.cards.offers;
  const double wood = wall.gains.economy[Currency::WOOD];
  const std::string first = "CardOffer_" + field_card_data::all().cards[offers[0]].id;
  ASSERT_TRUE(wall.stage.has(first.c_str()));
  Enemy& boss = waves::spawn(wall.game, {.boss = true});
  boss.at.x = 1150;
  wall.stage.run(1.5);
  EXPECT_FALSE(wall.stage.has(first.c_str()));
  wall.stage.run(2);
  EXPECT_EQ(wall.gains.cards.offers, offers);
  EXPECT_GE(wall.gains.economy[Currency::WOOD], wood);
  wall.stage.press(first);
  EXPECT_EQ(wall.gains.cards.slots.size(), 1u);

  // Who calls for cards while the next one comes gets them.
  wall.game.fight.enemies.remove(boss);
  wall.gains.economy.held = {900, 900, 900};
  waves::spawn(wall.game, {.boss = true}).at.x = 1150;
  wall.stage.run(1.2);
  wall.stage.press("ChooseCardWithWood");
  wall.stage.run(0.4);
  EXPECT_TRUE(wall.stage.has("CancelDraw"));
}

TEST(HudChoices, a_card_says_that_this_hero_has_no_use_for_it) {
  Wall wall;
  for (const bool beam : {false, true}) {
    wall.game.fight.weapon.unlimited = beam;             // nobody reloads it
    wall.gains.cards.open = wall.gains.cards.paid = true;
    wall.gains.cards.offers = {field_card_data::find("courier_satchel")->place};
    wall.stage.run(0.3);
    EXPECT_EQ(wall.stage.shows("No effect for Jane"), beam);
    wall.gains.cards.open = false;
    wall.stage.run(0.3);
  }
}

TEST(HudChoices, at_the_highest_level_a_card_says_that_it_teaches_nothing_more) {
  constexpr const char* TOO_LATE = "No effect at the highest level";
  Wall wall;
  for (const bool learned : {false, true}) {
    wall.game.run.level = learned ? wall.game.fight.max_level : 39;
    for (const char* card : {"dawn_journal", "dawn_lantern"}) {
      wall.gains.cards.open = wall.gains.cards.paid = true;
      wall.gains.cards.offers = {field_card_data::find(card)->place};
      wall.stage.run(0.3);
      EXPECT_EQ(wall.stage.shows(TOO_LATE), learned && std::string(card) == "dawn_journal") << card;
    }
  }
}
