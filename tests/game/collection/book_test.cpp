// The collection book: what it promises, what it shows, and what it never lets happen.
#include "base/module_state.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "game/collection/bonus_page.h"
#include "game/collection/book.h"
#include "game/collection/book_marks.h"
#include "game/collection/card_guide_page.h"
#include "game/collection/collected.h"
#include "game/fight/active_hero.h"
#include "game/hub/places.h"
#include "game/look/notification_dot.h"
#include "game/look/seen_rows.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/monster_cards.h"
#include "stage/stage.h"

namespace {

struct Collector {
  bool holds(const std::string& id) const { return state["collections"].lists(id); }
  bool disabled(const std::string& name) { return stage.get<Button>(name).disabled; }
  bool dotted(const std::string& name) {
    const Control* dot = stage.get(name).child<Control>(NOTIFICATION_DOT);
    return dot && dot->visible;
  }
  void had(const std::string& id) { state.push(text::begins(id, "monster_") ? "monster_card_history" : "card_history", id); }
  void put_in(const std::string& id) {
    stage.press("CollectionInsert_" + id);
    stage.press("CollectionConfirm");
    stage.run(0.5);
  }
  // The rows of the right leaf: 'v' holds already, '+' would come with the chosen card, '.' is still to come.
  std::string bonuses() {
    std::string marks;
    stage.get("CollectionDetailScroll").each([&marks](Node& node) {
      if (!text::begins(node.name, "CollectionBonus_")) return;
      const BoxStyle& look = static_cast<Panel&>(node).style;
      marks += look.border_width.top > 0 ? '+' : look.fill.g > look.fill.r ? 'v' : '.';
    });
    return marks;
  }
  std::vector<std::string> words_in(const std::string& name) {
    std::vector<std::string> words;
    stage.get(name).each([&](Node& node) {
      if (const auto* label = dynamic_cast<Label*>(&node)) words.push_back(text::replace(label->text->shown(), "\u00a0", " "));
    });
    return words;
  }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

}  // namespace

TEST(CollectionBook, a_card_that_was_once_held_is_put_in_for_good_and_strengthens_the_hero) {
  Collector t;
  for (const char* key : {"collections", "card_history"}) t.state.set(key, Value::list());
  t.state.set("cards", Value::dict());
  active_hero::refresh(t.game);
  t.had("jane_common");
  const double life = t.game.stats[Stat::MAX_HP];
  book::open(t.game);
  t.stage.run();
  EXPECT_TRUE(t.dotted("CollectionSlot_jane_common"));
  t.stage.press("CollectionInsert_jane_common");
  EXPECT_FALSE(t.holds("jane_common")) << "the player is asked first";
  t.stage.press("Cancel");
  EXPECT_FALSE(t.dotted("CollectionSlot_jane_common")) << "it was seen";
  t.put_in("jane_common");
  EXPECT_TRUE(t.holds("jane_common"));
  EXPECT_GT(t.game.stats[Stat::MAX_HP], life);
  EXPECT_EQ(t.stage.get<Button>("CollectionInsert_jane_common").text->shown(), "Collected");
  EXPECT_TRUE(t.disabled("CollectionInsert_jane_common"));
  EXPECT_TRUE(t.disabled("CollectionCollectAll"));
}

// Whatever is golden before a card is put in holds afterwards, and nothing else has changed.
TEST(CollectionBook, golden_rows_are_what_the_card_brings) {
  Collector t;
  fill_collection(t.game, 0.8, 0.5);
  int cards = 0, golden = 0;
  for (const Value& card : collection_rules::entries().items()) {
    if (card.has("material") || !collection_rules::can_register(*t.game.profile, card) || ++cards % 3) continue;
    const std::string id = card["id"].text();
    book::open(t.game, {.card = id, .turn_to = true});
    t.stage.run();
    const std::string promised = text::replace(t.bonuses(), "+", "v");
    golden += promised != t.bonuses();
    t.put_in(id);
    ASSERT_EQ(t.bonuses(), promised) << id;
  }
  EXPECT_GT(golden, 10);
}

TEST(CollectionBook, all_cards_of_a_tab_come_in_with_one_press_and_a_run_holds_all_as_it_is) {
  Collector t;
  fill_collection(t.game, 1, 0);
  t.game.profile->loadout_locked = true;
  book::open(t.game, {.category = "Monsters"});
  t.stage.run();
  EXPECT_TRUE(t.disabled("CollectionCollectAll"));
  EXPECT_TRUE(t.disabled("CollectionInsert_monster_mantis_common"));
  EXPECT_FALSE(book_marks::waits(t.game));
  t.game.profile->loadout_locked = false;
  book::open(t.game, {.category = "Monsters"});
  t.stage.run();
  t.stage.press("CollectionCollectAll");
  EXPECT_EQ(t.state["collections"].size(), monster_cards::catalog().size() * 6);
  EXPECT_FALSE(t.holds("jane_common"));
  t.stage.press("RewardReceiptClose");
  EXPECT_TRUE(t.disabled("CollectionCollectAll"));
  EXPECT_EQ(t.words_in("CollectionBonus_1")[1], "4/4");
}

TEST(CollectionBook, others_open_it_at_a_card_wherever_that_stands) {
  struct Case { Value with; const char *tab, *chosen; };
  const std::string boss_material = "material_" + expedition_rules::bosses()[0]["material"].text();
  const Case cases[] = {
    {dict_of("category", "Monsters", "card", "monster_zhead_ur"), "Monsters", "monster_zhead_ur"},  // the last one of all
    {dict_of("card", "noah_ssr"),                                 "Cards",    "noah_ssr"},
    {dict_of("card", boss_material),                              "Cards",    "jane_common"},       // has no page here
    {dict_of("category", "Materials"),                            "Cards",    "jane_common"},
    {Value(),                                                     "Cards",    "jane_common"},
  };
  Collector t;
  for (const Case& c : cases) {
    places::open(t.game, "collection", c.with);
    t.stage.run(0.3);
    const Control &card = t.stage.get(std::string("CollectionSlot_") + c.chosen), &list = t.stage.get("CollectionScroll");
    EXPECT_GE(card.on_screen().y, list.on_screen().y) << c.chosen;
    EXPECT_LE(card.on_screen().bottom(), list.on_screen().bottom() + 1) << c.chosen;
    EXPECT_TRUE(t.stage.has(std::string("CollectionInsert_") + c.chosen));
  }
  places::open(t.game, "collection", dict_of("card", "nobody_ur"));
  t.stage.run();
  EXPECT_FALSE(t.stage.has("CollectionCollectAll")) << "an unknown card has no details";
}

TEST(CollectionBook, a_press_on_a_card_leaves_the_list_where_it_is) {
  Collector t;
  book::open(t.game);
  t.stage.run(0.3);
  t.stage.wheel("CollectionScroll", -9);
  t.stage.run(0.5);
  const float offset = t.stage.get<SeenRows>("CollectionScroll").offset().y;
  ASSERT_GT(offset, 100);
  const int shelf = int(offset / 184) + 1;
  t.stage.press("CollectionSlot_" + collection_rules::entries()[size_t(shelf) * 6 + 2]["id"].text());
  t.stage.run(0.3);
  EXPECT_EQ(t.stage.get<SeenRows>("CollectionScroll").offset().y, offset);
}

TEST(CollectionBook, a_monsters_leaf_adds_up_its_stage) {
  Collector t;
  const std::string all = std::to_string(monster_cards::stage_monsters("stage_01").size());
  book::open(t.game, {.card = "monster_mantis_sr"});
  t.stage.run();
  EXPECT_TRUE(text::begins(t.words_in("CollectionBonus_1").back(), all + " x SR\n"));
  double sum = 0;
  for (const char* id : {"monster_mantis_common", "monster_mantis_sr", "monster_scorpion_rare"}) t.state.push("collections", id);
  for (const auto& [monster, tier] : {std::pair("mantis", "sr"), {"scorpion", "rare"}})
    for (const Modifier& one : monster_cards::card_attributes(monster)) if (one.stat == Stat::STR) sum += one.value * monster_cards::slot_value(monster, tier);
  book::open(t.game, {.card = "monster_scorpion_rare"});
  t.stage.run();
  EXPECT_TRUE(text::contains(t.words_in("CollectionBonus_0").back(), "All Stats +")) << "a boss raises all three alike";
  EXPECT_EQ(t.words_in("CollectionBonus_1")[1], "2/" + all);
  EXPECT_TRUE(text::begins(t.words_in("CollectionBonus_1").back(), "STR +" + monster_cards::number_text(sum))) << t.words_in("CollectionBonus_1").back();
}

TEST(CollectionMarks, are_gone_once_seen_for_each_player_apart) {
  Collector t;
  t.state.set("collections", Value::list());
  t.state.set("card_history", Value::list());
  t.state.set("cards", Value::dict());
  EXPECT_FALSE(book_marks::waits(t.game));
  t.state.set("materials", expedition_rules::bosses()[0]["material"].text(), 1);
  EXPECT_TRUE(book_marks::waits(t.game, "Cards")) << "boss materials count for the first tab";
  book::open(t.game);
  EXPECT_FALSE(book_marks::waits(t.game));
  t.state.set("gem_fragments", 10);
  EXPECT_TRUE(book_marks::waits(t.game, "GEM"));
  EXPECT_FALSE(book_marks::waits(t.game, "Cards"));

  const std::string file = files::user("collection_seen.cfg");
  SettingsFile notes;
  ASSERT_TRUE(notes.load(file));
  EXPECT_EQ(notes.get("seen", "offline").size(), 1u);
  notes.set("seen", "somebody", list_of("ruby:common"));
  notes.save(file);
  book_marks::visit(t.game, "GEM");
  AnyModuleState::reset_all();                         // the game starts again
  EXPECT_FALSE(book_marks::waits(t.game));
  ASSERT_TRUE(notes.load(file));
  EXPECT_EQ(notes.get("seen", "somebody").size(), 1u) << "another player's list stays";
  files::save(file, "\x01 no settings at all");
  AnyModuleState::reset_all();
  EXPECT_TRUE(book_marks::waits(t.game)) << "a damaged list only brings the dots back";
}

TEST(GemBook, fragments_buy_what_is_missing) {
  Collector t;
  t.state.set("gems", list_of("ruby:common"));
  t.state.set("gem_fragments", 30);
  places::open(t.game, "collection", dict_of("category", "GEM"));
  t.stage.run();
  EXPECT_TRUE(t.disabled("GemExchange"));
  t.stage.press("GemSlot_ruby_sr");                    // 50 are too many
  EXPECT_TRUE(t.disabled("GemExchange"));
  t.stage.press("GemSlot_ruby_uncommon");
  t.stage.press("GemExchange");
  EXPECT_TRUE(t.state["gems"].lists("ruby:uncommon"));
  EXPECT_EQ(t.state["gem_fragments"].whole(), 10);
  EXPECT_EQ(t.stage.get<Button>("GemExchange").text->shown(), "Collected");
}

TEST(TotalStats, sums_flat_and_shares_apart_and_growth_for_gems_alone) {
  Collector t;
  t.state.set("collections", Value::list());
  t.state.set("gems", list_of("diamonds:ur", "ruby:ur"));
  auto shown = [&t] {
    t.stage.run();
    return text::join(t.words_in("BonusStats"), " ");
  };
  bonus_page::open(t.game, true);
  EXPECT_EQ(shown(), "STR +200.0 STR % +25.0% DEX +100.0 DEX % +25.0% INT +100.0 INT % +25.0% STR / sec +2.0 DEX / sec +1.0 INT / sec +1.0");
  t.state.push("collections", "kenny_uncommon");       // headshot damage, a share in itself
  bonus_page::open(t.game);
  EXPECT_EQ(shown(), "STR +200.0 STR % +25.0% DEX +100.0 DEX % +25.0% INT +100.0 INT % +25.0% HS Damage % +2.0%");
  t.state.set("gems", Value::list());
  t.state.set("collections", Value::list());
  bonus_page::open(t.game);
  EXPECT_EQ(shown(), "");
}

TEST(BossParts, count_as_they_come_and_sets_light_up) {
  Collector t;
  boss_parts::add(t.state, "ratking", "eye", 3);
  boss_parts::add(t.state, "ratking", "heart", 1);
  for (const Value& part : boss_parts::parts().items()) boss_parts::add(t.state, "kraken", part.text(), 1);
  places::open(t.game, "collection", dict_of("category", "Boss Parts"));
  t.stage.run();
  const std::string rat = text::join(t.words_in("BossPartsRow_ratking"), "|"), kraken = text::join(t.words_in("BossPartsRow_kraken"), "|");
  EXPECT_TRUE(text::contains(rat, "2 / 6") && text::contains(rat, "×3") && !text::contains(rat, "×1")) << rat;
  EXPECT_TRUE(text::contains(kraken, "6 / 6") && !text::contains(kraken, "?")) << kraken;
  EXPECT_TRUE(text::ends(t.stage.get("BossPart_ratking_seal").tip.shown(), "Not found yet"));
}

TEST(FarmBook, what_was_once_held_is_known_for_good) {
  Collector t;
  t.state.set("farm", "discovered", dict_of("produce", list_of("corn"), "foods", list_of("berry_tart")));
  places::open(t.game, "collection", dict_of("category", "Produce"));
  t.stage.run();
  EXPECT_TRUE(t.stage.shows("Not discovered") && t.stage.shows("1 / 12"));
  t.stage.press("CollectionFarm_corn");
  EXPECT_TRUE(t.stage.shows("Collected") && !t.stage.has("CollectionGoCook"));
  t.stage.press("CollectionTab_Food");
  EXPECT_TRUE(t.stage.has("CollectionGoCook") && t.stage.shows("1 / 20"));
  t.stage.press("CollectionFarm_berry_tart");
  EXPECT_FALSE(t.stage.has("CollectionGoCook"));
}

// Each difference is that between the two cards; a faster reload is good news although its number falls.
TEST(CardGuide, compares_a_tier_with_the_players_own_card) {
  Collector t;
  t.state.set("cards", "jane", dict_of("rare", 1));
  auto last = [&t](const char* stat) { return t.words_in(std::string("CardStat_") + stat); };
  card_guide_page::open(t.game, "jane", "rare");
  t.stage.run();
  for (const char* stat : {"max_hp", "atk", "dex", "crit"}) for (const std::string& words : last(stat)) EXPECT_FALSE(text::contains(words, "(")) << stat << words;
  t.stage.press("CardTier_ur");
  const PlayerProfile& profile = *t.game.profile;
  const Stats own = profile.card_only_stats(t.game.content, "jane", "rare"), shown = profile.card_only_stats(t.game.content, "jane", "ur");
  const double share = profile.hero_loadout(t.game.content, "jane")["weapon"]["damage_coefficient"].real(1);
  ASSERT_GT(shown[Stat::ATK], own[Stat::ATK]);
  EXPECT_EQ(last("max_hp").front(), fill(exact("(%+.2f)"), shown[Stat::MAX_HP] - own[Stat::MAX_HP]).shown());
  EXPECT_EQ(last("atk").front(), fill(exact("(%+.2f)"), (shown[Stat::ATK] - own[Stat::ATK]) * share).shown());
  t.stage.press("CardTier_common");
  EXPECT_TRUE(text::begins(last("max_hp").front(), "(-"));
}
