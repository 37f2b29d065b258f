// A mission on a phone, which has no keys, no second button and nothing that hovers.
#include "engine/system/window.h"
#include "stage/evening.h"
#include "game/run/run_gains.h"

namespace {

struct Phone : Evening {
  RunGains& gains = game.gains;
  Phone() {
    Window::current().set_size({844, 390});
    stage.run(0.1);
  }
  void touch(InputEvent::Kind kind, Vec2 at, int finger = 0) {
    stage.send({.kind = kind, .at = at, .finger = finger});
    stage.run();
  }
  Vec2 middle(const std::string& name) { return stage.get(name).on_screen().middle(); }
  void tap(const std::string& name, int finger = 0) {
    const Vec2 at = middle(name);
    touch(InputEvent::TOUCH_DOWN, at, finger);
    stage.run(0.08);
    touch(InputEvent::TOUCH_UP, at, finger);
  }
  void carry(const char* from, const char* to) {
    const Vec2 begin = middle(from), end = middle(to);
    touch(InputEvent::TOUCH_DOWN, begin);
    for (double way : {0.3, 0.7, 1.0}) touch(InputEvent::TOUCH_MOVE, begin.mix(end, way));
    touch(InputEvent::TOUCH_UP, end);
  }
};

}  // namespace

TEST(Phone, fingers_alone_lead_through_a_whole_mission) {
  Phone phone;
  Game& game = phone.game;
  Fight& fight = game.fight;
  phone.tap("Next");
  phone.tap("Confirm");
  phone.play_until_wave();

  fight.casts_itself = {};
  phone.tap("Skill2");
  EXPECT_GT(fight.weapon.cooldowns[2], 0);
  phone.tap("Skill2");
  EXPECT_TRUE(fight.casts_itself[2]) << "the second of two taps";
  fight.weapon.ammo = 1;
  phone.tap("HudReload");
  EXPECT_GT(fight.weapon.reload_left, 0);

  level_up::reached(game, 2);
  phone.gains.economy.held = {900, 900, 900};
  run_items::add(game, *run_shop::find("red_potion"));
  phone.stage.run(1);
  phone.tap("StatChoice0");
  EXPECT_TRUE(phone.gains.level_up.offers.empty());
  phone.tap("FieldUpgrade");
  EXPECT_EQ(phone.gains.economy.upgrades, 1);
  phone.carry("RunItemSlot_0", "RunItemSlot_4");
  EXPECT_TRUE(phone.gains.items.bag[4].item);
  phone.tap("RunItemSlot_4");
  EXPECT_FALSE(phone.gains.items.bag[4].item) << "it was drunk";
  phone.tap("HudOffer_1");
  EXPECT_LT(phone.gains.economy[Currency::SILVER], 900);
  phone.tap("ChooseCardWithWood");
  phone.stage.run(1);
  phone.tap("CardOffer_" + field_card_data::all().cards[phone.gains.cards.offers[1]].id);
  EXPECT_EQ(phone.gains.cards.slots.size(), 1u);
  phone.tap("Challenge_wood");
  EXPECT_TRUE(fight.challenges.wood_is_on());

  fight.weapon.cooldowns = {};
  fight.casts_itself = {};
  phone.touch(InputEvent::TOUCH_DOWN, {420, 200});     // the other thumb rests on the field
  phone.tap("Skill2", 1);
  phone.touch(InputEvent::TOUCH_UP, {420, 200});
  EXPECT_GT(fight.weapon.cooldowns[2], 0);

  for (const char* page : {"HudStatsButton", "NavLoadout", "HudInventory"}) {
    phone.tap(page);
    EXPECT_TRUE(game.modal) << page;
    phone.tap("ModalClose");
    EXPECT_FALSE(game.modal) << page;
  }
  phone.tap("NavMenu");
  const double paused = game.run.elapsed;
  phone.stage.run(1);
  EXPECT_EQ(game.run.elapsed, paused);
  phone.tap("Resume");
  phone.tap("TestSpeed");
  for (int minutes = 0; minutes < 60 && battle::on(game); minutes++) phone.stage.run(60.0 / 16);
  phone.stage.run(5);
  phone.tap("SummaryContinue");
  EXPECT_EQ(game.phase, Phase::SELECT);
}
