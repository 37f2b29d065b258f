/*
 * Builds the book's page for foods or for produce: shelves of tiles on one leaf and the chosen
 * item in large on the other. open() gathers what the rules know and what the player has
 * discovered into one Goods, and the tiles and the large view both read from it. A press on a tile
 * calls open() again with that id, so the page is built anew from the player's record instead of
 * being changed in place.
 */
#include "game/collection/farm_book.h"
#include "game/collection/book_frame.h"
#include "game/goods/framed_card.h"
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/farm_collection.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace farm_book {
namespace {

using book_frame::Standing;

constexpr float SHELF = 180;
constexpr Rect PICTURE{72, 34, 190, 190};

// What one of the two pages shows.
struct Goods {
  std::string bucket;                                    // as the player's record calls it
  std::vector<std::string> ids;
  // `known` holds the rules' entries by id, with icon and name; `discovered` is the player's own
  // list, asked by id with lists().
  Value known, discovered;
};
// Every tab but "Food" gives the produce. The plants go by two names: "produce" in the player's
// record and "crops" in the rules, so the bucket must not be used to look into the config.
Goods goods_of(const Game& game, const std::string& tab) {
  const bool food = tab == "Food";
  Goods goods{food ? "foods" : "produce", {}, farm_rules::config()[food ? "foods" : "crops"], {}};
  goods.discovered = game.profile->state["farm"]["discovered"][goods.bucket];
  for (const auto& [id, one] : goods.known.entries()) goods.ids.push_back(id);
  return goods;
}

void add_item(Game& game, Control& row, const std::string& tab, const Goods& goods, const std::string& id, int column, bool chosen) {
  const bool found = goods.discovered.lists(id);
  // Copies the tab and the id, because the press comes when the caller's strings may be gone.
  auto choose = [&game, tab, id] { open(game, tab, id); };
  Button& tile = named("CollectionFarm_" + id, book_frame::add_tile(game, row, column, found ? Standing::IN_BOOK : Standing::MISSING, chosen, choose));
  tile.tip = exact(farm_collection::caption(id, goods.bucket));
  // The chosen tile is left out, so that it keeps the look which add_tile() gave it.
  if (found && !chosen) warm_glass::color_button(tile, paper::slip(warm_glass::CREAM, 12, warm_glass::GILT, 1.5f));
  PictureArea& icon = game.picture(tile, goods.known[id]["icon"].text(), {8, 12, 94, 94});
  if (!found) icon.material = materials::grey(framed_card::PALE);
  Label& name = game.heading(tile, english(goods.known[id]["name"].text()), {6, 109, 98, 44}, 15, found ? Game::INK : Game::INK_MUTED).aligned(Across::CENTRE);
  name.wrap = true;
  name.ellipsis = true;
  thai_wrap::fit(name, 15, 10, 2);
  if (found) tick(tile, {94, 16}, 9);
}

// Fills the leaf for one id. An undiscovered food gets a button that opens the kitchen with that
// food; everything else gets a line that says whether it is collected.
void add_chosen(Game& game, Panel& leaf, const Goods& goods, const std::string& id) {
  const bool found = goods.discovered.lists(id), food = goods.bucket == "foods";
  const float wide = leaf.size.x - 32;
  book_frame::add_light(leaf, {PICTURE.x, PICTURE.y, PICTURE.width, PICTURE.height + 6}, found ? "uncommon" : "common");
  // Goes in before the picture, to lie beneath it: the picture ends at 34 + 190 = 224 and the
  // shadow reaches from 202 to 226.
  if (found) ItemShadow::attach(leaf, {PICTURE.x + 30, PICTURE.bottom() - 22, PICTURE.width - 60, 24});
  PictureArea& icon = game.picture(leaf, goods.known[id]["icon"].text(), PICTURE);
  if (!found) icon.material = materials::grey(framed_card::PALE);
  thai_wrap::fit(game.heading(leaf, english(goods.known[id]["name"].text()), {16, 246, wide, 40}, 26).aligned(Across::CENTRE), 26, 14, 1);
  Label& bonus = game.heading(leaf, exact(farm_collection::caption(id, goods.bucket)), {16, 290, wide, 60}, 19, found ? lit(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  bonus.wrap = true;
  thai_wrap::fit(bonus, 19, 12, 2);
  if (food && !found) {
    Button& cook = named("CollectionGoCook", game.button(leaf, "Go cook", {40, 376, leaf.size.x - 80, 58}, [&game, id] { places::open(game, "kitchen", dict_of("food", id)); }, 22));
    warm_glass::gold_button(cook);
  } else {
    game.heading(leaf, found ? Text("Collected") : Text("Not discovered"), {16, 384, wide, 40}, 20, found ? Game::INK : Game::INK_MUTED).aligned(Across::CENTRE);
  }
  const int have = int(goods.discovered.size()), all = int(goods.ids.size());
  // The max keeps an empty table from dividing by zero. With 3 of 12 found the bar stands at 0.25.
  progress_bar(leaf, {60, 464, leaf.size.x - 120, 10}, double(have) / std::max(1, all), rgb(0x62b277));
  game.heading(leaf, fill(exact("%d / %d"), have, all), {16, 476, wide, 28}, 17, Game::INK_MUTED).aligned(Across::CENTRE);
}

}  // namespace

void open(Game& game, const std::string& tab, const std::string& item) {
  const Goods goods = goods_of(game, tab);
  // An item that this tab doesn't know, or none, gives way to the first id. The test for empty ids
  // comes before front(), which must not be called on an empty list.
  const std::string chosen = goods.known.has(item) || goods.ids.empty() ? item : goods.ids.front();
  game.menu_route("collection:" + goods.bucket, [&game, tab, chosen] { open(game, tab, chosen); });
  Panel& body = book_frame::open(game, tab);
  new_marks::visit(game, tab == "Food" ? "items:food" : "produce");
  const auto [list, leaf] = book_frame::add_leaves(game, body);
  // Rounds up, so that a last shelf that is only partly filled counts too: were IN_ROW 5, 11 ids
  // would make (11 + 4) / 5 = 3 shelves.
  const int shelves = (int(goods.ids.size()) + book_frame::IN_ROW - 1) / book_frame::IN_ROW;
  // Takes its own copy of the goods, which are local to open(), so that shelves can be filled
  // after open() has returned.
  list.show(shelves, [](int) { return SHELF; }, [&game, tab, goods, chosen](Control& row, int which) {
    for (int i = 0; i < book_frame::IN_ROW; i++) {
      const size_t place = size_t(which * book_frame::IN_ROW + i);
      // On the last shelf the places beyond the last id stay empty.
      if (place < goods.ids.size()) add_item(game, row, tab, goods, goods.ids[place], i, goods.ids[place] == chosen);
    }
  });
  if (!chosen.empty()) add_chosen(game, leaf, goods, chosen);
}

}  // namespace farm_book
