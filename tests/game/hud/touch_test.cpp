// A mission on a phone, which has no keys, no second button and nothing that hovers.
#include "base/edition.h"
#include "base/game_locale.h"
#include "engine/controls/scroll.h"
#include "engine/system/window.h"
#include "game/farm/garden.h"
#include "game/fight/gains/run_gains.h"
#include "game/guild/guild_page.h"
#include "game/guild/guild_status.h"
#include "game/hub/pause_menu.h"
#include "game/hub/places.h"
#include "game/hud/hud_room.h"
#include "game/items/enhance_page.h"
#include "game/items/items_page.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "game/rules/progression_rules.h"
#include "game/social/chat.h"
#include "game/social/player_card.h"
#include "game/start/status_chip.h"
#include "server/sample_mails.h"
#include "stage/evening.h"
#include "stage/scripted_page.h"
#include "stage/stash.h"

namespace {

// An evening played in a window of a phone's size, with touches in place of keys and mouse. The
// window is resized after the evening was built, so a short run follows to let the layout catch up
// before a test measures or touches anything.
struct Phone : Evening {
  RunGains& gains = game.gains;
  explicit Phone(Vec2 window = {844, 390}) {
    Window::current().set_size(window);
    stage.run(0.1);
  }
  // The stage runs after each event, so the game has dealt with one touch before the next arrives.
  // Different finger numbers let two touches overlap.
  void touch(InputEvent::Kind kind, Vec2 at, int finger = 0) {
    stage.send({.kind = kind, .at = at, .finger = finger});
    stage.run();
  }
  Vec2 middle(const std::string& name) { return stage.get(name).on_screen().middle(); }
  void go_home() {
    game.close_modal();
    journey::show_base(game);
    stage.run(1);
  }
  // The place is looked up once, before the finger goes down. It is lifted at that same place even
  // if the press has moved or removed the control by then.
  void tap(const std::string& name, int finger = 0) {
    const Vec2 at = middle(name);
    touch(InputEvent::TOUCH_DOWN, at, finger);
    stage.run(0.08);
    touch(InputEvent::TOUCH_UP, at, finger);
  }
  // Both ends are measured before the touch, since things may shift while something is carried.
  // The last move lies on the target already, so the finger is lifted without a jump.
  void carry(const char* from, const char* to) {
    const Vec2 begin = middle(from), end = middle(to);
    touch(InputEvent::TOUCH_DOWN, begin);
    for (double way : {0.3, 0.7, 1.0}) touch(InputEvent::TOUCH_MOVE, begin.mix(end, way));
    touch(InputEvent::TOUCH_UP, end);
  }
};

constexpr float FINGERTIP = 39.9f, PRINT = 9.8f;       // points of the screen

// The text size alone says little, as pages are scaled: size 14 at a scale of 0.7 is 9.8 high on
// the screen, just enough for PRINT.
float print_of(const Item& item, int text_size) { return float(text_size) * item.global().scale().y; }

// Everything that can be seen below it.
template <class T> std::vector<T*> seen(Node& below) {
  std::vector<T*> all;
  below.each([&](Node& node) {
    T* found = dynamic_cast<T*>(&node);
    // What is shown but has faded to an alpha of 0 counts as unseen, so it is neither measured nor
    // held against its neighbours. Only the node's own tint is looked at here.
    if (found && found->shown() && found->tint.a > 0) all.push_back(found);
  });
  return all;
}

// What is read is as high as print, what is pressed as high as a fingertip. A finger means what it has just missed: the
// surroundings of a button belong to it.
void expect_large(Node& page) {
  // This margin is counted on both sides of a button. At a height of 375 it is 7.5, so a button 25
  // high comes to 40 and passes.
  const float around = page.tree().size().y / 50;
  auto expect_print = [](const Item& item, const Text& words, int size) { if (!words.empty()) EXPECT_GE(print_of(item, size), PRINT) << words.shown(); };
  for (Label* label : seen<Label>(page)) expect_print(*label, label->text, label->text_size);
  for (Button* button : seen<Button>(page)) {
    if (button->disabled && button->text->empty()) continue;  // what one has of something: there is nothing to press
    expect_print(*button, button->text, button->text_size);
    const Rect at = button->on_screen();
    // The smaller side decides. Buttons that take no pointer, and the StatRow_ ones, are spared
    // this measure, but their words were checked above all the same.
    if (button->pointer != Pointer::IGNORE && !button->name.starts_with("StatRow_")) EXPECT_GE(std::min(at.width, at.height) + 2 * around, FINGERTIP) << button->name << " " << button->text->shown();
  }
}

}  // namespace

TEST(Phone, what_is_pressed_in_a_fight_is_as_high_as_a_fingertip_and_what_is_read_as_high_as_print) {
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375), Vec2(780, 360), Vec2(844, 340)}) {
    Phone phone(window);
    Game& game = phone.game;
    phone.deploy();
    // Two levels are reached with no choice made, so the tags for waiting levels are there to be
    // measured further down.
    level_up::reached(game, 2);
    level_up::reached(game, 3);
    // From here on the HUD is made as full as it gets in this test: long sums of money, things in
    // the bag, damage in the meter and a challenge that is running. An empty HUD would hide
    // buttons that are too small or too close.
    phone.gains.economy.held = {12900, 900, 900};
    for (const ShopItem& item : run_shop::items()) if (item.in_bag()) run_items::add(game, item);
    game.fight.dealt = {48200, 61000, 900, 0, 0, 2100};
    // The challenges count as open from this second on, without which the tap on Challenge_wood
    // below would start nothing.
    game.fight.challenges.seconds = Challenges::OPEN_AFTER;
    phone.stage.run(1);
    phone.tap("Challenge_wood");
    phone.stage.run(0.5);
    Control& hud = phone.stage.get("FieldHud");
    const std::vector<Button*> buttons = seen<Button>(hud);
    // The checks below loop over what was found, so they would all pass on an empty list. This
    // stops the test if the HUD wasn't filled.
    ASSERT_GT(buttons.size(), 25u);
    for (Button* button : buttons) {
      const Rect at = button->on_screen();
      EXPECT_GE(std::min(at.width, at.height), FINGERTIP) << button->name << " at " << window.x << " x " << window.y;
      // Two opposite corners are enough to know that the whole button is inside. Half a point of
      // tolerance keeps rounding from failing it.
      EXPECT_TRUE(Rect(Vec2(), window).grown(0.5f).has(at.place()) && Rect(Vec2(), window).grown(0.5f).has(at.place() + at.size())) << button->name << " leaves the window";
      // The button is shrunk by half a point first, so two buttons that merely share an edge don't
      // count as lying on each other.
      for (Button* other : buttons) EXPECT_TRUE(other == button || !at.grown(-0.5f).meets(other->on_screen())) << button->name << " lies on " << other->name;
    }
    for (Label* label : seen<Label>(hud)) {
      if (!label->text->empty()) EXPECT_GE(print_of(*label, label->text_size), PRINT) << label->text->shown() << " at " << window.x << " x " << window.y;
    }
    const Rect cancel = phone.stage.get("CancelWoodChallenge").on_screen(), level = phone.stage.get("WoodLevel").on_screen();
    // This is asked only of windows more than twice as wide as high: 844 x 390, 780 x 360 and 844
    // x 340, but not 667 x 375. Smaller y is further up, so the button has to begin above the
    // lower edge of the level.
    if (window.x > 2 * window.y) EXPECT_LT(cancel.y, level.bottom()) << "a boss walks below the level";
    const Rect meter = phone.stage.get("DamageMeter").on_screen(), tag = phone.stage.get("LevelsWaiting").on_screen();
    EXPECT_LE(meter.y + meter.height, tag.y + 0.5f) << "the meter lies on the level's tags at " << window.x << " x " << window.y;
  }
}

TEST(Phone, cards_to_choose_from_cover_no_clock_and_no_button_and_each_can_be_read_whole) {
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375), Vec2(1000, 500)}) {
    for (const char* language : {"en", "th"}) {
      Phone phone(window);
      // The language is set before deploy(), so the HUD of the fight is built with its words. The
      // names and texts of cards differ in length between the two.
      game_locale::apply(language);
      phone.deploy();
      phone.gains.economy.held = {900, 900, 900};
      phone.stage.run(1);
      phone.tap("ChooseCardWithWood");
      phone.stage.run(1);
      Control& draw = phone.stage.get("CardDraw");
      for (Button* button : seen<Button>(draw)) {
        for (const char* other : {"WaveRing", "NavMenu", "NavLoadout", "FieldCardStrip"}) {
          EXPECT_FALSE(button->on_screen().grown(-0.5f).meets(phone.stage.get(other).on_screen())) << button->name << " lies on " << other << " at " << window.x;
        }
      }
      const size_t all = field_card_data::all().cards.size();
      for (size_t first = 0; first + 3 <= all; first += 3) {
        // The offers are overwritten in place while the draw stays open, which shows many cards
        // without paying for each draw. The short run lets the labels take the new words.
        phone.gains.cards.offers = {first, first + 1, first + 2};
        phone.stage.run(0.1);
        for (Label* label : seen<Label>(draw)) {
          if (label->text->empty()) continue;
          EXPECT_GE(print_of(*label, label->text_size), PRINT - 1) << label->text->shown();  // a long name is a little smaller
          // The height the text needs is its lines times its size times 1.25 for the spacing:
          // three lines of size 16 need 60, and a label 50 high would cut them off.
          EXPECT_LE(float(label->lines() * label->text_size) * 1.25f, label->size.y) << label->text->shown();
        }
      }
    }
  }
}

TEST(Phone, the_choice_of_a_perk_covers_no_clock_and_no_button_above_it_and_each_can_be_read_whole) {
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375), Vec2(1000, 500)}) {
    Phone phone(window);
    phone.deploy();
    // The kills for a perk are there before the board is opened, as opening it needs a perk to be
    // due.
    phone.gains.perks.kills = perks::kills_needed();
    perks::open(phone.game);
    phone.stage.run(1);
    const Control& board = phone.stage.get("PerkPick");
    ASSERT_TRUE(board.shown());
    for (const char* other : {"WaveRing", "NavMenu", "NavLoadout"}) EXPECT_FALSE(board.on_screen().meets(phone.stage.get(other).on_screen())) << other << " at " << window.x;
    for (const Perk& perk : perks::all()) {
      // The board is closed before the offer is changed and then opened again, so it is filled
      // from the new offer. That is also why it is looked up by name again below.
      perks::close(phone.game);
      phone.stage.run(0.1);
      phone.gains.perks.offer = {&perk};
      perks::open(phone.game);
      phone.stage.run(0.1);
      for (Label* label : seen<Label>(phone.stage.get("PerkPick"))) EXPECT_LE(float(label->lines() * label->text_size) * 1.2f, label->size.y) << label->text->shown();
    }
  }
}

TEST(Phone, nothing_of_the_hud_lies_behind_the_camera) {
  constexpr float HIDDEN = 47;
  // The page has its answer ready before the phone is set up. The inset counts on both sides, so
  // in a window 844 wide the buttons have to stay between 47 and 797.
  ScriptedPage::open().when("safe-area-inset", [] { return Value(HIDDEN); });
  Phone phone;
  phone.deploy();
  for (Button* button : seen<Button>(phone.stage.get("FieldHud"))) {
    EXPECT_GE(button->on_screen().x, HIDDEN) << button->name;
    EXPECT_LE(button->on_screen().right(), 844 - HIDDEN) << button->name;
  }
}

// A player reads how long the battery lasts, or sees nothing of it: never crumbs, and never over a button.
TEST(Phone, battery_and_connection_are_as_large_as_print_or_not_there) {
  // The chip is expected in windows at least as wide as from: 0 means in both windows, and NEVER
  // is wider than either of them.
  struct Case { const char* name; std::function<void(Phone&)> open; float from; };  // so wide a window has room for it
  constexpr float NEVER = 10000;
  const Case cases[] = {
      {"fight", [](Phone& phone) { phone.deploy(); }, 0},
      {"choice of a card", [](Phone& phone) { phone.deploy(); phone.gains.economy.held = {900, 900, 900}; phone.stage.run(1); phone.tap("ChooseCardWithWood"); }, NEVER},
      {"camp", [](Phone& phone) { phone.go_home(); }, NEVER},
      {"narrow page", [](Phone& phone) { phone.go_home(); places::open(phone.game, "menu"); }, 0},
      {"wide page", [](Phone& phone) { phone.go_home(); places::open(phone.game, "items"); }, NEVER},
  };
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375)}) {
    for (const Case& one : cases) {
      edition().web = edition().phone = true;
      ScriptedPage::open().when("JSON.stringify", [] { return Value(R"({"level": 0.5, "rtt": 50, "online": true})"); });
      Phone phone(window);
      // The chip is there before the page is opened, so it has to notice by itself what now takes
      // up its room.
      status_chip::ensure(phone.stage.tree(), &phone.game);
      one.open(phone);
      phone.stage.run(1);
      SCOPED_TRACE(std::string(one.name) + " at " + std::to_string(int(window.x)));
      // This reference is used across both turns of the window below, so the chip has to be the
      // same node throughout, hidden or shown but not built again.
      const Control& chip = *phone.stage.tree().root().child(status_chip::NAME)->find_kind<Control>();
      // Width and height change places, as when a phone is turned. Upright the chip is expected in
      // every case, even in those marked NEVER, because it then sits below the canvas.
      Window::current().set_size({window.y, window.x});
      phone.stage.run(0.1);
      EXPECT_TRUE(chip.shown() && chip.on_screen().y > game_canvas::in_window(phone.stage.tree()).bottom()) << "upright there is room below";
      Window::current().set_size(window);
      phone.stage.run(1);
      EXPECT_EQ(chip.shown(), window.x >= one.from);
      if (!chip.shown()) continue;
      // Two thirds of 15 is 10, which is just above the 9.8 of PRINT.
      EXPECT_GE(chip.on_screen().height, 15) << "its words are two thirds of that";
      EXPECT_GT(chip.size.x, 70) << "the battery is there, too";
      // While a page is open its buttons are the ones that can be covered. Otherwise it is those
      // of the whole game.
      for (Control* other : seen<Button>(phone.game.modal ? *phone.game.modal : phone.game)) EXPECT_FALSE(other->on_screen().meets(chip.on_screen())) << other->name;
      // The clock of the wave matters only if it has a place in the layout and no page lies over
      // it, so all three have to be true for this to fail.
      EXPECT_FALSE(phone.game.hud.layout_targets["wave"].node && !phone.game.modal && phone.game.hud.layout_targets["wave"].node->on_screen().meets(chip.on_screen()));
    }
  }
}

TEST(Phone, battery_and_connection_never_lie_on_the_next_page) {
  edition().web = edition().phone = true;
  ScriptedPage::open().when("JSON.stringify", [] { return Value(R"({"level": 0.5, "rtt": 50, "online": true})"); });
  Phone phone;
  status_chip::ensure(phone.stage.tree(), &phone.game);
  phone.go_home();
  places::open(phone.game, "menu");
  phone.stage.run(1);
  const Control& chip = *phone.stage.tree().root().child(status_chip::NAME)->find_kind<Control>();
  EXPECT_TRUE(chip.shown());
  // The chip was shown beside the narrow page and has no room beside this wide one. It gets only
  // 0.05 seconds to go, so it can't linger over the new page while that opens.
  places::open(phone.game, "items");
  phone.stage.run(0.05);
  EXPECT_FALSE(chip.shown());
}

TEST(Phone, camp_and_garden_reach_to_the_edges_of_a_wide_window_and_keep_clear_of_the_camera) {
  constexpr float NEAR = 30;                           // units of the canvas
  struct Case { Vec2 window; float hidden; };
  for (const Case& one : {Case{{844, 390}, 0}, Case{{844, 390}, 47}, Case{{2340, 1080}, 0}, Case{{1280, 720}, 0}, Case{{667, 375}, 0}}) {
    // The answer refers to this round's case and would dangle after it, so each round sets its own
    // before its phone is built.
    ScriptedPage::open().when("safe-area-inset", [&one] { return Value(one.hidden); });
    Phone phone(one.window);
    phone.go_home();
    // NEAR is in units of the canvas while the places are in points of the screen, so it is
    // converted for each window.
    const float near = NEAR * game_canvas::unit(phone.stage.tree());
    for (const auto& [left, right] : {std::pair("ProfileCard", "SettingsButton"), {"LobbyChat", "Dock_More"}, {"GardenProfile", "GardenMenuButton"}}) {
      // The garden is opened only when its own pair comes up, because the first two pairs are
      // measured in the camp.
      if (left == std::string_view("GardenProfile")) Garden::open(phone.game);
      phone.stage.run(0.1);
      const Rect first = phone.stage.get(left).on_screen(), last = phone.stage.get(right).on_screen();
      // The same two bounds hold for the gap on the left and the one on the right. With an inset
      // of 47 both must be at least 47, and no more than NEAR beyond it.
      for (float free : {first.x, one.window.x - last.right()}) {
        EXPECT_GE(free, one.hidden) << left << " at " << one.window.x;
        EXPECT_LE(free, one.hidden + near) << left << " at " << one.window.x;
      }
    }
    // The garden is still open from the last pair. The tap goes to where the button is drawn,
    // which fails if drawing and touching disagree about the shift to the edge.
    phone.tap("GardenMenuButton");
    EXPECT_TRUE(phone.game.modal) << "it is pressed where it is seen";
  }
}

TEST(Phone, a_keyboard_that_makes_the_window_smaller_leaves_the_chat_open) {
  Phone phone;
  phone.deploy();
  phone.tap("RunChatButton");
  phone.tap("ChatInput");
  phone.stage.type("wait");
  // The window shrinks to 190 as if a keyboard came up, and then grows back. One character is
  // typed after each change, so both marks arrive only if the input kept its focus through both.
  for (float high : {190.0f, 390.0f}) {
    Window::current().set_size({844, high});
    phone.stage.run(0.1);
    phone.stage.type("!");
  }
  EXPECT_EQ(chat::room().draft, "wait!!");
  phone.tap("ChatFold");
  // The size changes again once the chat is folded. Now nothing holds the layout back, and the HUD
  // must have worked out its room for the new window.
  Window::current().set_size({667, 375});
  phone.stage.run(0.1);
  EXPECT_EQ(phone.game.hud.room, hud_room::of(phone.game)) << "then it has the new room";
}

TEST(Phone, pages_of_a_fight_can_be_read_and_pressed) {
  struct Case { const char* page; std::function<void(Phone&)> open; };
  const Case cases[] = {
      {"menu", [](Phone& phone) { phone.tap("NavMenu"); }},
      {"quit", [](Phone& phone) { pause_menu::confirm_quit(phone.game); }},
      {"stats", [](Phone& phone) { phone.tap("HudStatsButton"); }},
      {"cards", [](Phone& phone) { phone.tap("HudInventory"); }},
      {"chat", [](Phone& phone) { phone.tap("RunChatButton"); }},
      {"victory", [](Phone& phone) { run_life::finish(phone.game, true); }},
      {"defeat", [](Phone& phone) { run_life::finish(phone.game, false); }},
  };
  for (const Case& one : cases) {
    // Each case gets a phone of its own, since victory and defeat end the fight that the other
    // pages need.
    Phone phone;
    phone.deploy();
    phone.game.kind.reward_eligible = true;
    one.open(phone);
    phone.stage.run(6);
    SCOPED_TRACE(one.page);
    // The chat of a fight opens no modal, so its panel is measured instead.
    expect_large(phone.game.modal ? *phone.game.modal : phone.stage.get("RunChat"));
  }
}

TEST(Phone, the_loadout_can_be_read_and_pressed) {
  Phone phone({667, 375});
  for (items_page::Tab tab : {items_page::Tab::STATS, items_page::Tab::GEAR, items_page::Tab::THINGS, items_page::Tab::MATERIALS}) {
    // Each tab is opened over the one before without closing it. The last one stays open, and the
    // mission is started from there, which shows that the button for it can be reached by touch.
    items_page::open(phone.game, {.tab = tab, .before_run = true});
    phone.stage.run(1);
    SCOPED_TRACE(int(tab));
    expect_large(*phone.game.modal);
  }
  phone.tap("ConfirmLoadoutDeploy");
  phone.play_until_wave();
}

TEST(Phone, pages_of_every_day_can_be_read_and_pressed) {
  struct Case { const char* page; std::function<void(Game&)> open; };
  const Case cases[] = {
      {"upgrade", [](Game& game) { upgrade_page::open(game, {.uid = stash_uid(0)}); }},
      {"upgrade with nothing", [](Game& game) { upgrade_page::open(game); }},
      {"reroll", [](Game& game) { reroll_page::open(game, {.uid = stash_uid(0)}); }},
      {"enhance", [](Game& game) { enhance_page::open(game); }},
      {"heroes", [](Game& game) { places::open(game, "heroes"); }},
      {"cards", [](Game& game) { places::open(game, "owned_cards"); }},
      {"talents", [](Game& game) { places::open(game, "talents"); }},
      {"kitchen", [](Game& game) { places::open(game, "kitchen"); }},
      {"guild members", [](Game& game) { guild_page::draw(game, game.open_modal("GUILD", 666, 1180), "guild_members", guild_status()); }},
      {"guild skills", [](Game& game) { guild_page::draw(game, game.open_modal("GUILD", 666, 1180), "guild_skills", guild_status()); }},
      {"guild boss", [](Game& game) { guild_page::draw(game, game.open_modal("GUILD", 666, 1180), "guild_boss", guild_status()); }},
      {"guild boss to be chosen", [](Game& game) {
        // A copy of the status is changed so that the boss is neither open nor chosen, which makes
        // the page offer the choice instead of the fight.
        Value status = guild_status();
        status.set("guild", "boss_open", false);
        status.set("guild", "boss", "chosen", false);
        guild_page::draw(game, game.open_modal("GUILD", 666, 1180), "guild_boss", status);
      }},
      {"boss parts", [](Game& game) { places::open(game, "collection", dict_of("category", "Boss Parts")); }},
      {"monster cards", [](Game& game) { places::open(game, "collection", dict_of("category", "Monsters")); }},
      {"shop", [](Game& game) { places::open(game, "shop"); }},
      {"market", [](Game& game) { places::open(game, "market"); }},
      {"mail", [](Game& game) { places::open(game, "mail"); }},
      {"defenders", [](Game& game) { places::open(game, "defenders"); }},
  };
  Phone phone({667, 375});
  phone.go_home();
  // The stash is filled before any page is opened, because the upgrade and reroll cases ask for
  // the first thing in it by its uid. Full lists also give the pages more to fit in.
  fill_stash(phone.game, 640);
  for (const Case& one : cases) {
    one.open(phone.game);
    phone.stage.run(1);
    SCOPED_TRACE(one.page);
    expect_large(*phone.game.modal);
  }
}

TEST(Phone, the_card_of_a_player_is_as_large_as_its_words_need) {
  Phone phone({667, 375});
  phone.go_home();
  // The card itself is measured, by the node that open returns, and not game.modal as for the
  // other pages.
  Node* card = player_card::open(phone.game, "", "Nok");
  phone.stage.run(1);
  expect_large(*card);
}

TEST(Phone, the_chat_of_the_camp_can_be_read_and_pressed) {
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375)}) {
    Phone phone(window);
    // The message is there before the camp is opened, so even the folded chat has words to
    // measure.
    chat::post("All", "Nok", "Soup is ready, come and eat before the raid!");
    phone.go_home();
    // Each name is the button that ends its round. The first round measures the folded chat and
    // opens it with ChatPreview, the second measures the open one and folds it with ChatFold.
    for (const char* next : {"ChatPreview", "ChatFold"}) {
      Control& panel = phone.stage.get("LobbyChat");
      expect_large(panel);
      // These lines are measured here in addition to what expect_large covers. Those with a text
      // size of 12 or less are left out.
      for (RichLabel* line : seen<RichLabel>(panel)) if (line->text_size > 12) EXPECT_GE(print_of(*line, line->text_size), PRINT);
      for (const char* way : {"DailyButton", "EventButton", "Dock_Play"}) EXPECT_FALSE(phone.stage.get(way).on_screen().meets(panel.on_screen())) << way << " before " << next;
      phone.tap(next);
      phone.stage.run(0.5);
    }
    EXPECT_TRUE(phone.stage.has("ChatPreview"));
  }
}

TEST(Phone, the_garden_can_be_read_and_pressed) {
  for (Vec2 window : {Vec2(844, 390), Vec2(667, 375)}) {
    Phone phone(window);
    phone.go_home();
    Garden::open(phone.game);
    phone.stage.run(1);
    expect_large(*Garden::of(phone.game));
    phone.tap("Plot_0");
    phone.stage.run(1);
    // Only what lies below the plot is measured now, which includes whatever the tap has added to
    // it.
    expect_large(phone.stage.get("Plot_0"));
  }
}

TEST(Phone, words_keep_their_size_when_a_press_builds_their_page_again) {
  Phone phone;
  phone.go_home();
  std::vector<int> sizes[2];
  // The same page is opened twice without being closed in between. If words were enlarged from a
  // size that had been enlarged before, the second list would differ: 20 times 1.2 is 24, and once
  // more is 28.
  for (std::vector<int>& all : sizes) {
    places::open(phone.game, "collection");
    phone.stage.run(1);
    for (Label* label : seen<Label>(*phone.game.modal)) all.push_back(label->text_size);
  }
  EXPECT_EQ(sizes[0], sizes[1]);
}

TEST(Phone, words_have_their_size_when_a_page_was_opened_upright) {
  Phone phone({667, 375});
  phone.go_home();
  // Index 0 is for the wide window and 1 for the upright one, from the comparison of width and
  // height used as a number.
  std::vector<int> sizes[2];
  float chat[2] = {};
  for (Vec2 window : {Vec2(667, 375), Vec2(375, 667)}) {
    Window::current().set_size(window);
    phone.stage.run(0.1);
    // Dividing by the canvas unit takes out how large the window draws everything. What is left is
    // the chat's own enlargement, which must be the same either way round.
    chat[window.x < window.y] = phone.stage.get("ChatPreview").global().scale().y / game_canvas::unit(phone.stage.tree());
    places::open(phone.game, "shop");
    phone.stage.run(1);
    for (Label* label : seen<Label>(*phone.game.modal)) sizes[window.x < window.y].push_back(label->text_size);
    // The page is closed before the window turns, so the second one is opened upright from the
    // start and not merely carried over.
    phone.game.close_modal();
  }
  EXPECT_EQ(sizes[0], sizes[1]);
  EXPECT_FLOAT_EQ(chat[0], chat[1]);
}

TEST(Phone, what_a_press_draws_anew_is_as_large_as_the_rest_of_its_page) {
  Phone phone({667, 375});
  phone.go_home();
  // A fixed seed gives the same choice of mails in each run, so a failure can be repeated.
  Random dice(5);
  phone.game.profile->state.set("mail", sample_mails(dice, int64_t(clocks::unix_time())));
  // The last case keeps a reference to this status, so it has to live as long as the cases do.
  Value status = guild_status();
  status.set("guild", "boss_open", false);
  status.set("guild", "boss", "chosen", false);
  struct Case { const char* press; std::function<void(Game&)> open; };
  const Case cases[] = {
      {"MailTab_General", [](Game& game) { places::open(game, "mail"); }},
      {"DefenderFilter_2", [](Game& game) { places::open(game, "defenders"); }},
      {"GuildBossLevel_2", [&status](Game& game) { guild_page::draw(game, game.open_modal("GUILD", 666, 1180), "guild_boss", status); }},
  };
  for (const Case& one : cases) {
    one.open(phone.game);
    phone.stage.run(1);
    // The tap makes the page draw part of itself again after it was opened. New parts that missed
    // the enlargement would come out smaller than the rest and fail below.
    phone.tap(one.press);
    phone.stage.run(1);
    SCOPED_TRACE(one.press);
    expect_large(*phone.game.modal);
  }
}

TEST(Phone, the_chat_is_still_at_its_newest_line_when_the_phone_was_turned) {
  Phone phone({667, 375});
  progression_rules::add_daily(phone.game.profile->state, "hunts", 1);  // something waits above the chat, too
  // Twelve lines are meant to be more than the chat can show at once, so there is something to
  // scroll.
  for (int i = 0; i < 12; i++) chat::post("All", "Nok", "Soup is ready!");
  phone.go_home();
  phone.tap("ChatPreview");
  // The first size is the one the window has already. After it the phone is turned upright and
  // back, with time for the chat to settle each time.
  for (Vec2 window : {Vec2(667, 375), Vec2(375, 667), Vec2(667, 375)}) {
    Window::current().set_size(window);
    phone.stage.run(2);
  }
  const Scroll& lines = dynamic_cast<Scroll&>(phone.stage.get("ChatLines"));
  // Without anything to scroll, offset and range would both be 0 and the next check would pass for
  // nothing.
  EXPECT_GT(lines.range().y, 0);
  EXPECT_NEAR(lines.offset().y, lines.range().y, 8);
}

TEST(Phone, fingers_alone_lead_through_a_whole_mission) {
  Phone phone;
  Game& game = phone.game;
  Fight& fight = game.fight;
  phone.tap("Next");
  phone.tap("Confirm");
  phone.play_until_wave();

  // No skill casts by itself at first, so the change checked below can only come from the two
  // taps.
  fight.casts_itself = {};
  phone.tap("Skill2");
  EXPECT_GT(fight.weapon.cooldowns[2], 0);
  phone.tap("Skill2");
  EXPECT_TRUE(fight.casts_itself[2]) << "the second of two taps";
  // With a single round left there is something to reload.
  fight.weapon.ammo = 1;
  phone.tap("HudReload");
  EXPECT_GT(fight.weapon.reload_left, 0);

  level_up::reached(game, 2);
  phone.gains.economy.held = {900, 900, 900};
  // The potion lands in the first slot of the bag, from where it is carried to slot 4 and drunk
  // there.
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
  phone.stage.run(0.2);
  phone.tap("Challenge_wood");
  EXPECT_TRUE(fight.challenges.wood_is_on());

  // The skill was used above. Its cooldown and its casting by itself are both cleared, so a
  // cooldown further down can only come from the second finger's tap.
  fight.weapon.cooldowns = {};
  fight.casts_itself = {};
  // Finger 0 stays down while finger 1 taps the skill, and is lifted only afterwards. A game that
  // followed just one finger would miss the tap.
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
  // The clock of the run must read exactly the same after a second in the menu, because the menu
  // pauses the fight.
  const double paused = game.run.elapsed;
  phone.stage.run(1);
  EXPECT_EQ(game.run.elapsed, paused);
  phone.tap("Resume");
  phone.tap("TestSpeed");
  // Each round runs the stage for 3.75 seconds, and after 60 rounds, which is 225 seconds, the
  // loop gives up. A fight that never ended would fail in the steps below instead of hanging the
  // test.
  for (int minutes = 0; minutes < 60 && battle::on(game); minutes++) phone.stage.run(60.0 / 16);
  phone.stage.run(5);
  // The phase is read before the summary is left, because it decides the way out: after a victory
  // one more page, left by RunModesExit, lies between the summary and the camp.
  const bool won = game.phase == Phase::WON;  // one time in thirty the bunker holds without another press
  phone.tap("SummaryContinue");
  if (won) phone.tap("RunModesExit");
  EXPECT_EQ(game.phase, Phase::SELECT);
}
