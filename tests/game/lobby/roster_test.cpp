// The player's heroes and cards, as they see them in the camp.
#include "game/collection/hero_portrait.h"
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/lobby/roster.h"
#include "game/look/glass_tooltips.h"
#include "game/look/scene_art.h"
#include "game/look/seen_rows.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/player_profile.h"
#include "stage/stage.h"

namespace {

using roster::Order;

// A game on a stage whose player begins with no heroes and no cards, whatever a new profile holds.
// The members are built in the order stage, game, state, and each needs the one before it.
struct Camp {
  Camp() {
    state.set("owned_heroes", Value::list());
    state.set("cards", Value::dict());
  }
  // Two cards of each tier, which the cards page shows as "x2".
  void own(const char* hero, std::initializer_list<const char*> tiers) {
    state.push("owned_heroes", hero);
    for (const char* tier : tiers) state.set("cards", hero, tier, 2);
  }
  // The last hero is not in the game's content, so the tests expect four heroes out of these five.
  // The others are added in no sorted order, which makes each sorting do some work.
  void own_some() {
    own("rose", {"common"});
    own("joy", {"ssr"});
    own("kenny", {"common", "ur"});
    own("jane", {"common", "ssr"});
    own("somebody_of_an_older_game", {"ur"});
  }
  std::string heroes(Order order) const {
    std::string all;
    for (const std::string& hero : roster::sorted_heroes(game, order)) all += hero + " ";
    return all;
  }
  std::string cards(Order order) const {
    std::string all;
    for (const roster::Card& card : roster::sorted_owned_cards(game, order)) all += card.hero + "_" + card.tier + " ";
    return all;
  }
  std::string says(const std::string& name) { return stage.get<Button>(name).text->shown(); }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

}  // namespace

TEST(Roster, is_in_the_order_that_the_player_chose) {
  Camp t;
  t.own_some();
  // A hero ranks by the best card they hold: Kenny has a ur, Jane and Joy both have an ssr and so
  // go by name, and Rose has a common.
  EXPECT_EQ(t.heroes(Order::RARITY), "kenny jane joy rose ");
  EXPECT_EQ(t.heroes(Order::NAME), "jane joy kenny rose ");
  // Cards rank one by one here, so Jane and Kenny appear twice, and cards of one tier go by name.
  EXPECT_EQ(t.cards(Order::RARITY), "kenny_ur jane_ssr joy_ssr jane_common kenny_common rose_common ");
  EXPECT_EQ(t.cards(Order::NAME), "jane_ssr jane_common joy_ssr kenny_ur kenny_common rose_common ");
  for (Order order : {Order::STR, Order::DEX, Order::INT}) {
    double before = 1e9;
    for (const roster::Card& card : roster::sorted_owned_cards(t.game, order)) {
      // The key is found by the distance from STR, so STR, DEX and INT must follow one another in
      // Order just as their keys do in KEYS.
      const double now = t.game.profile->card_only_stats(t.game.content, card.hero, card.tier)[attribute_rules::KEYS[size_t(order) - size_t(Order::STR)]];
      EXPECT_LE(now, before + 0.01) << card.hero;
      before = now;
    }
  }
}

TEST(HeroesPage, shows_who_was_chosen_and_a_place_for_everybody_else) {
  Camp t;
  // Installed by hand for the skill's tooltip that is expected further down.
  glass_tooltips::install(t.game);
  places::open(t.game, "heroes");
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.shows("No operatives owned yet.") && t.stage.has("CrewLockedSlot_0"));
  t.own_some();
  places::open(t.game, "heroes");
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.shows("Kenny +0") && t.stage.shows("4 / " + std::to_string(t.game.content["heroes"].size())));
  // Locked slots are numbered on from the heroes owned: with none the first is 0, with four it is
  // 4.
  EXPECT_TRUE(t.stage.has("CrewLockedSlot_4") && !t.stage.has("CrewLockedSlot_3"));
  t.stage.press("CrewCard_joy");
  EXPECT_TRUE(t.stage.shows("Joy +0"));
  t.stage.hover("Stats");
  t.stage.hover("CrewSkill_1");
  t.stage.run(1);
  EXPECT_TRUE(t.stage.has("SkillTooltip"));
  t.stage.press("CharacterSort");
  EXPECT_TRUE(t.stage.shows("Joy +0")) << "another order is no other choice";
  t.stage.press("Cards");
  EXPECT_EQ(t.says("CharacterSort"), "Sort: Name") << "both pages have one order";
  // Joy, who was chosen, is taken away while the cards page is open. Back on the heroes page the
  // choice falls to the first in order, which is Jane.
  t.state.set("owned_heroes", list_of("rose", "jane"));
  t.stage.press("Heroes");
  EXPECT_TRUE(t.stage.shows("Jane +0")) << "who has gone makes room for the first";
}

TEST(HeroesPage, opens_where_the_hero_can_be_seen_and_stays_there_at_a_press) {
  Camp t;
  // With every hero owned the list is longer than its window, so the page has to scroll to show
  // the one asked for.
  for (const auto& [hero, record] : t.game.content["heroes"].entries()) t.own(hero.c_str(), {"common"});
  places::open(t.game, "heroes", dict_of("hero", "steve"));
  t.stage.run(0.3);
  const Rect list = t.stage.get("CrewScroll").on_screen();
  EXPECT_LE(t.stage.get("CrewCard_steve").on_screen().bottom(), list.bottom() + 1);
  const float offset = t.stage.get<SeenRows>("CrewScroll").offset().y;
  // This makes sure that the list did scroll. At an offset of 0 the check after the press would
  // say little.
  EXPECT_GT(offset, 100);
  t.stage.press("CrewCard_saki");
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.shows("Saki +0"));
  EXPECT_EQ(t.stage.get<SeenRows>("CrewScroll").offset().y, offset);
}

TEST(HeroesPage, shows_everybody_whole_with_what_they_hold_and_large) {
  Camp t;
  for (const auto& [hero, record] : t.game.content["heroes"].entries()) {
    // The frames of earlier heroes stay in the game, so the portrait is looked up inside its own
    // frame.
    Panel& frame = hero_portrait::add(t.game, t.game, roster::SHOWCASE, hero, "common");
    const PictureArea& figure = *frame.find<PictureArea>("CrewPortrait");
    const Picture picture = figure.picture;
    const Rect seen = scene_art::used_rect(picture);
    // The used part is measured in the picture's pixels and brought to the frame's units. A
    // picture 1000 wide shown 250 wide has the scale 0.25, so a part that begins at 40 lies 10 in
    // from the figure's left edge.
    const float scale = figure.size.x / picture.size().x, left = figure.position.x + seen.x * scale;
    EXPECT_GT(left, 3) << hero;
    EXPECT_LT(left + seen.width * scale, frame.size.x - 3) << hero;
    EXPECT_GT(seen.height * scale, 0.7f * frame.size.y) << hero;
  }
}

TEST(HeroesPage, begins_anew_with_each_return_to_the_camp) {
  Camp t;
  t.own_some();
  camp::open(t.game);
  places::open(t.game, "heroes", dict_of("hero", "rose"));
  t.stage.run(0.3);
  t.stage.press("CharacterSort");
  // Both the chosen hero and the order have been changed by now. Opening the camp must forget
  // both, so the next visit is by rarity with Kenny in front.
  camp::open(t.game);
  places::open(t.game, "heroes");
  t.stage.run(0.3);
  EXPECT_EQ(t.says("CharacterSort"), "Sort: Rarity");
  EXPECT_TRUE(t.stage.shows("Kenny +0"));
}

TEST(CardsPage, new_cards_are_new_until_the_player_has_left_it) {
  Camp t;
  t.own("jane", {"common"});
  // The first sync makes the common card known. The ssr added after it is then what the second
  // sync finds as new.
  new_marks::sync(t.game);
  t.state.set("cards", "jane", "ssr", 1);
  new_marks::sync(t.game);
  places::open(t.game, "owned_cards");
  t.stage.run(0.3);
  // Opening the page does not use up the mark. It goes when the page is closed, and the camp's
  // "heroes" entry then has nothing waiting.
  EXPECT_TRUE(new_marks::unread(t.game, "card:jane:ssr"));
  EXPECT_TRUE(t.stage.shows("x1") && t.stage.shows("x2"));
  t.stage.press("ModalClose");
  t.stage.run(0.1);
  EXPECT_FALSE(new_marks::waits(t.game, "heroes"));
}
