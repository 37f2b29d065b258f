#include "game/collection/book.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "engine/tree/tween.h"
#include "game/collection/book_details.h"
#include "game/collection/book_frame.h"
#include "game/collection/book_marks.h"
#include "game/collection/boss_parts_page.h"
#include "game/collection/farm_book.h"
#include "game/collection/gem_book.h"
#include "game/fight/active_hero.h"
#include "game/goods/collection_entry.h"
#include "game/goods/new_marks.h"
#include "game/goods/reward_receipt.h"
#include "game/hub/places.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/rising.h"
#include "game/look/thai_wrap.h"
#include "game/look/white_flash.h"
#include "game/rules/collection_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace book {
namespace {

using book_frame::Standing;

constexpr float SHELF = 184, UNDER_LAST = 12;
constexpr const char* LANDED = "collection_landed";    // the game remembers it from page to page: the card just put in

// One hero, or one monster, in all tiers.
struct Shelf {
  std::vector<Value> cards;
  std::vector<int> steps;                              // after how many cards it brings something more
};

const std::string& owner(const Value& card) { return card[card.has("hero_id") ? "hero_id" : "monster_id"].text(); }

std::vector<int> steps_of(const Value& card) {
  const bool hero = card.has("hero_id");
  const Value milestones = hero ? collection_rules::milestones(owner(card)) : monster_cards::config()["collection"]["milestones"];
  std::vector<int> steps;
  for (const Value& step : milestones.items()) steps.push_back(int(step[hero ? "count" : "tiers"].whole()));
  return steps;
}

std::vector<Shelf> shelves_of(const std::string& category) {
  std::vector<Shelf> shelves;
  for (const Value& card : collection_rules::entries().items()) {
    if (card["category"].text() != category) continue;
    if (shelves.empty() || owner(shelves.back().cards.front()) != owner(card)) shelves.push_back({{}, steps_of(card)});
    shelves.back().cards.push_back(card);
  }
  return shelves;
}

Standing standing_of(const PlayerProfile& profile, const Value& card) {
  if (profile.state["collections"].lists(card["id"].text())) return Standing::IN_BOOK;
  if (!collection_rules::discovered(profile, card)) return Standing::MISSING;
  return profile.loadout_locked ? Standing::KNOWN : Standing::READY;
}

bool any(const std::string& category, const std::function<bool(const Value& card)>& holds) {
  for (const Value& card : collection_rules::entries().items()) if (card["category"].text() == category && holds(card)) return true;
  return false;
}

// ---- putting cards in ----

void put_in(Game& game, const Value& card) {
  PlayerProfile& profile = *game.profile;
  if (collection_rules::register_entry(profile, card["id"].text())) {
    active_hero::refresh(game);
    game.marks.set(LANDED, card["id"]);
    game.menu_back();
    if (game.sfx) game.sfx->play("ui_card_stored");
    return;
  }
  if (profile.online && profile.online->busy()) return;  // the answer is on its way, and this runs again
  const Text reason = profile.error.empty() ? both("Could not add it to the collection. Please try again.", "เพิ่มลงสมุดสะสมไม่ได้ กรุณาลองอีกครั้ง") : english(profile.error);
  notice(game, "COLLECTION", reason);
}

void ask_first(Game& game, const Value& card) {
  constexpr float BESIDE = 176, WIDE = 400;
  Panel& body = game.open_modal("COLLECTION", 345, 610);
  collection_entry::picture(game, body, card, {40, 84, 111, 155});
  game.heading(body, exact(collection_entry::title(game, card)), {BESIDE, 96, WIDE, 40}, 23).aligned(Across::LEFT);
  Label& gain = game.heading(body, exact(text::replace(collection_rules::label(card), "  /  ", "\n")), {BESIDE, 140, WIDE, 84}, 26, lit(warm_glass::GOOD_INK)).aligned(Across::LEFT);
  gain.wrap = true;
  thai_wrap::fit(gain, 26, 15, 2);
  as(Means::CANCEL, game.button(body, "Cancel", {40, 264, 190, 56}, [&game] { game.menu_back(); }, 20));
  Button& confirm = named("CollectionConfirm", as(Means::CONFIRM, game.button(body, "Confirm", {242, 264, 328, 56}, [&game, card] { put_in(game, card); }, 22)));
  warm_glass::gold_button(confirm);
}

void put_in_all(Game& game, const Look& look) {
  const Value before = game.profile->state;
  if (!collection_rules::register_all(*game.profile, look.category)) return;
  active_hero::refresh(game);
  reward_receipt::collection(game, before, [&game, look] { open(game, look); });
}

// It comes down onto its place, and says what it has brought.
void land(Control& row, Button& tile, const std::string& gain) {
  rise(row, tile.rect().middle(), exact(gain), "", 1.6).ink = rgb(0xd2ffde);
  if (!motion::on()) return;
  tile.z = 1;
  tile.pivot = tile.size / 2;
  tile.scale = {1.3, 1.3};
  tween(tile).scale(tile, {1, 1}, 0.3, Ease::BACK_OUT);
  white_flash(tile, 12);
}

// ---- the shelves ----

void draw_steps(Canvas& canvas, const Shelf& shelf, int have) {
  constexpr float LEFT = 20, WIDE = 692, LINE = book_frame::TOP + 169.5f;
  const int all = int(shelf.cards.size());
  const bool full = have == all;
  canvas.box(BoxStyle::flat(rgb(0x6b5431, warm_glass::DARK ? 0.5 : 0.13), 3), {LEFT, LINE - 3, WIDE, 6});
  if (have > 0) {
    BoxStyle bar = BoxStyle::flat(full ? rgb(0xf0a92a) : rgb(0x62b277), 3);
    bar.sheen = 0.4f;
    canvas.box(bar, {LEFT, LINE - 3, WIDE * float(have) / float(all), 6});
  }
  for (int step : shelf.steps) {
    const Color reached = full ? rgb(0xffc23a) : warm_glass::LEAF;
    BoxStyle stone = BoxStyle::flat(have >= step ? reached : rgb(0xd9cfbc), 3);
    stone.border = WHITE;
    stone.border_width = 2;
    stone.shadow = warm_glass::BROWN.alpha(0.3);
    stone.shadow_size = 4;
    canvas.push(Transform::of({LEFT + WIDE * float(step) / float(all) - (step == all ? 6.0f : 0.0f), LINE}, maths::TURN / 8));
    canvas.box(stone, {-7.5, -7.5, 15, 15});
    canvas.pop();
  }
}

void add_card(Game& game, Control& row, const Value& card, int column, const Look& look) {
  const std::string& id = card["id"].text();
  const Standing standing = standing_of(*game.profile, card);
  auto choose = [&game, next = Look{look.category, id}] { open(game, next); };
  Button& tile = named("CollectionSlot_" + id, book_frame::add_tile(game, row, column, standing, id == look.card, choose));
  const std::string gain = collection_rules::label(card);
  tile.tip = exact(collection_entry::title(game, card) + "\n" + gain);
  collection_entry::picture(game, tile, card, book_frame::CARD, standing == Standing::MISSING);
  if (standing == Standing::IN_BOOK) tick(tile, {94, 147}, 9);
  if (standing == Standing::READY && book_marks::fresh(id)) notification_dot(tile, [&game, card] { return collection_rules::can_register(*game.profile, card); });
  if (game.marks[LANDED].text() != id) return;
  game.marks.erase(LANDED);
  land(row, tile, gain);
}

void add_shelf(Game& game, Control& row, const Shelf& shelf, const Look& look) {
  const Value& book = game.profile->state["collections"];
  const int have = int(std::count_if(shelf.cards.begin(), shelf.cards.end(), [&book](const Value& card) { return book.lists(card["id"].text()); }));
  if (have == int(shelf.cards.size())) glowing(row, {8, book_frame::TOP - 5, 716, 180}, 18, 8);
  row.add<Drawing>([shelf, have](Canvas& canvas) { draw_steps(canvas, shelf, have); });
  for (size_t i = 0; i < shelf.cards.size(); i++) add_card(game, row, shelf.cards[i], int(i), look);
}

void add_buttons(Game& game, Panel& leaf, const Value& card, const Look& look) {
  const Standing standing = standing_of(*game.profile, card);
  const bool collected = standing == Standing::IN_BOOK;
  const Text caption = collected ? Text("Collected") : Text("Collect");
  Button& one = named("CollectionInsert_" + card["id"].text(), game.button(leaf, caption, {12, 446, 128, 56}, [&game, card] { ask_first(game, card); }, 20));
  as(collected ? Means::CLAIMED : Means::CLAIM, one).disabled = standing != Standing::READY;
  if (standing == Standing::READY) notification_dot(one, [] { return true; });
  Button& all = named("CollectionCollectAll", as(Means::CLAIM, game.button(leaf, "Collect All", {148, 446, 175, 56}, [&game, look] { put_in_all(game, look); }, 22)));
  all.disabled = !any(look.category, [&game](const Value& one) { return collection_rules::can_register(*game.profile, one); });
}

// ---- the page ----

Look settled(Look look) {
  const std::string own = collection_rules::entry(look.card)["category"].text();
  if (!own.empty()) look.category = own;
  if (look.category != "Monsters" && look.category != "Cards") look = {.turn_to = look.turn_to};  // boss materials have no page here
  return look;
}

void show(Game& game, Look look) {
  const std::vector<Shelf> shelves = shelves_of(look.category);
  if (look.card.empty() && !shelves.empty()) look.card = shelves.front().cards.front()["id"].text();
  const Look lasting{look.category, look.card};        // and the list stays where the player scrolls it
  const bool heroes = look.category == "Cards";
  game.menu_route("collection", [&game, lasting] { open(game, lasting); });
  if (look.turn_to) game.turn_page();
  if (heroes) book_marks::visit(game, look.category);
  Panel& body = book_frame::open(game, look.category);
  if (heroes) new_marks::visit(game, "heroes");

  const bool none_yet = !heroes && !any(look.category, [&game](const Value& card) { return collection_rules::discovered(*game.profile, card); });
  const auto [list, leaf] = book_frame::add_leaves(game, body, none_yet ? Text("Monster cards drop in Endless mode. Clear a stage to unlock it.") : Text());
  const int count = int(shelves.size());
  list.show(count, [count](int which) { return which == count - 1 ? SHELF + UNDER_LAST : SHELF; },
            [&game, look, shelves](Control& row, int which) { add_shelf(game, row, shelves[size_t(which)], look); });
  const Value chosen = collection_rules::entry(look.card);
  if (chosen.is_none()) return;
  if (look.turn_to) {
    auto holds = [&chosen](const Shelf& shelf) { return owner(shelf.cards.front()) == owner(chosen); };
    list.go_to(int(std::find_if(shelves.begin(), shelves.end(), holds) - shelves.begin()));
  }
  book_details::add(game, leaf, chosen, standing_of(*game.profile, chosen));
  add_buttons(game, leaf, chosen, lasting);
}

}  // namespace

void open(Game& game, const Look& look) { show(game, settled(look)); }

places::List places_here() {
  static const places::Place LIST[] = {{"collection",
    [](Game& game, const Value& with) {
      const std::string& category = with["category"].text("Cards");
      if (category == "Boss Parts") boss_parts_page::open(game);
      else if (category == "GEM") gem_book::open(game);
      else if (category == "Produce" || category == "Food") farm_book::open(game, category);
      else open(game, {.category = category, .card = with["card"].text(), .turn_to = true});
    },
    [](const Game& game) { return book_marks::waits(game); }}};
  return LIST;
}

}  // namespace book
