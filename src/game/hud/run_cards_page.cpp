/*
 * Opens a window with two scrolling lists, the cards kept in this run on the left and the
 * completed sets with their bonuses on the right. Both are built from game.gains.cards at the
 * moment of opening and don't follow later changes. The page is also listed as the place
 * "run_cards", the name by which the purse's inventory tile opens it.
 */
#include "game/hud/run_cards_page.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/field_card_face.h"
#include "game/hud/hud_look.h"
#include "game/look/paper.h"

namespace run_cards_page {
namespace {

constexpr float SIDE = 84, GAP = 8;
constexpr size_t LEAST = 6;

void add_cards(Game& game, Panel& body) {
  const std::vector<size_t>& kept = game.gains.cards.kept;
  game.heading(body, fill("CARDS  %d", int64_t(kept.size())), {28, 92, 280, 26}, 17);
  Scroll& scroll = body.add<Scroll>();
  scroll.place({28, 122, 290, 226});
  Grid& grid = scroll.content().add<Grid>(3, GAP, GAP);
  // At least six slots are shown, so without cards there are two rows of empty ones. Seven cards
  // make seven slots and begin a third row.
  for (size_t i = 0; i < std::max(LEAST, kept.size()); i++) {
    Panel& slot = named("CompletedSetSlot_" + std::to_string(i), well(grid, {0, 0, SIDE, SIDE}));
    slot.least = {SIDE, SIDE};
    if (i >= kept.size()) continue;
    // kept holds indices into the list of all cards, not the cards themselves, and they have to be
    // valid, as nothing checks them here.
    const FieldCard& card = field_card_data::all().cards[kept[i]];
    field_card_face::add(game, slot, {4, 4, 76, 76}, card);
    field_card_face::attach_tip(game, slot, card);
  }
}

void add_sets(Game& game, Panel& body) {
  game.heading(body, "ACTIVE SET BONUSES", {338, 92, 290, 26}, 17);
  Scroll& scroll = body.add<Scroll>();
  scroll.place({338, 122, 286, 226});
  Column& column = scroll.content().add<Column>(GAP);
  bool any = false;
  for (size_t i = 0; i < field_card_data::all().sets.size(); i++) {
    // complete runs parallel to the list of sets, so the same index must mean the same set in
    // both.
    if (!game.gains.cards.complete[i]) continue;
    any = true;
    const CardSet& set = field_card_data::all().sets[i];
    Panel& tile = sheet(column, {0, 0, 270, 90});
    tile.least = {270, 90};
    const int whole = int(set.cards.size());
    // Only complete sets get this far, so the count is the whole on both sides, such as 3/3.
    game.heading(tile, fill(exact("%s  %d/%d"), english(set.name), whole, whole), {10, 8, 250, 26}, 16, field_card_face::progress_tone(whole, whole, warm_glass::DARK)).aligned(Across::CENTRE);
    Label& bonus = game.label(tile, Text(), {10, 36, 250, 48}, 14).aligned(Across::CENTRE);
    // The lines are made for the label's own font, size 14 and width of 250, so these have to
    // change together with the label above.
    bonus.text = exact(field_card_face::bonus_lines(field_card_data::bonus(set), bonus.font(), 14, 250));
    hud_look::fit_lines(bonus, 10, 2);
  }
  if (!any) game.label(column, "No completed set yet.", {0, 0, 270, 30}, 15, Game::INK_MUTED).least = {270, 30};
}

}  // namespace

void open(Game& game) {
  game.menu_route("run_inventory", [&game] { open(game); });
  Panel& body = game.open_modal("CARD INVENTORY", 400, 650, false);
  game.label(body, "Completed card sets stay active for this run.", {28, 62, 594, 22}, 14, Game::INK_MUTED);
  add_cards(game, body);
  add_sets(game, body);
  game.label(body, "Run cards only / resets at the beginning of a new run.", {28, 362, 594, 22}, 14, Game::INK_MUTED);
}

places::List places_here() {
  // Static, so that the entries outlive the call, whatever the returned list keeps of them.
  static const places::Place LIST[] = {{"run_cards", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace run_cards_page
