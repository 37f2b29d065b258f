/*
 * Draws the gem page: a shelf for each gem type with a tile for each tier, and beside them the
 * chosen gem with the button that trades fragments for it. Tiles, dots and the button take their
 * state from standing_of(), so they agree on what is owned or can be had. A trade changes the
 * profile through gem_rules, then refreshes the active hero and opens the page again, which shows
 * the new balance and standings.
 */
#include "game/collection/gem_book.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "game/collection/book_frame.h"
#include "game/collection/book_marks.h"
#include "game/fight/active_hero.h"
#include "game/goods/amounts.h"
#include "game/goods/gem_card.h"
#include "game/goods/new_marks.h"
#include "game/look/by_day.h"
#include "game/look/claim_glow.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/thai_wrap.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/sound/game_audio.h"

namespace gem_book {
namespace {

using book_frame::Standing;

constexpr float SHELF = 180;
constexpr Rect PICTURE{77, 8, 181, 271};

// Ownership is asked first, so a gem in the book is never READY, whatever the fragments. While the
// loadout is locked, a gem that could be exchanged counts as MISSING, which also disables its
// button.
Standing standing_of(const PlayerProfile& profile, const std::string& gem) {
  if (profile.state["gems"].lists(gem)) return Standing::IN_BOOK;
  return !profile.loadout_locked && gem_rules::can_exchange(profile.state, gem) ? Standing::READY : Standing::MISSING;
}

void exchange(Game& game, const std::string& gem) {
  // When the rules refuse, nothing else happens: no refresh, no new page and no sound.
  if (!gem_rules::exchange(*game.profile, gem)) return;
  active_hero::refresh(game);
  open(game, gem);
  if (game.sfx) game.sfx->play("upgrade");
}

void add_gem(Game& game, Control& row, const std::string& id, int column, bool chosen) {
  const Value gem = gem_rules::definition(id);
  const Standing standing = standing_of(*game.profile, id);
  // The colon of the id is replaced in the control's name: "ruby:common" becomes
  // "GemSlot_ruby_common".
  Button& tile = named("GemSlot_" + text::replace(id, ":", "_"), book_frame::add_tile(game, row, column, standing, chosen, [&game, id] { open(game, id); }));
  tile.tip = exact(gem_card::description(gem));
  gem_card::add(game, tile, gem, book_frame::CARD, standing == Standing::IN_BOOK);
  if (standing == Standing::IN_BOOK) tick(tile, {94, 147}, 9);
  // Whether the gem is fresh is asked once, when the tile is built. The function given to the dot
  // asks for the standing again, because fragments or the lock can change while the page is open.
  if (standing == Standing::READY && book_marks::fresh(id)) notification_dot(tile, [&game, id] { return standing_of(*game.profile, id) == Standing::READY; });
}

void add_exchange(Game& game, Panel& leaf, const Value& gem, Standing standing) {
  const std::string& id = gem["id"].text();
  const Rect at{24, 400, leaf.size.x - 48, 62};
  // `id` is a reference into `gem`, but the capture copies the string, so the press doesn't depend
  // on the Value that was passed in.
  const Action press = [&game, id] { exchange(game, id); };
  const bool owned = standing == Standing::IN_BOOK;
  Button& button = named("GemExchange", owned ? game.button(leaf, "Collected", at, press, 22)
                                              : price_button(game, leaf, at, "gem_fragments", gem["price"].whole(), game.profile->state["gem_fragments"].whole(), press, 24));
  // Covers both the gem that is owned already and the one that can't be had now; only READY leaves
  // the button live.
  button.disabled = standing != Standing::READY;
  if (!owned) claim_glow::attach(button);
  Label& note = game.label(leaf, "One bonus per gem type and tier", {16, 470, leaf.size.x - 32, 28}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
  thai_wrap::fit(note, 14, 10, 1);
}

void add_chosen(Game& game, Panel& leaf, const Value& gem) {
  const std::string& id = gem["id"].text();
  // Read once and handed on, so that card, ink and button show the same standing.
  const Standing standing = standing_of(*game.profile, id);
  book_frame::add_light(leaf, PICTURE, gem["tier"].text());
  gem_card::add(game, leaf, gem, PICTURE, standing == Standing::IN_BOOK);
  Label& words = named("GemDescription", game.heading(leaf, exact(gem_card::description(gem)), {16, 292, leaf.size.x - 32, 98}, 20,
      standing == Standing::IN_BOOK ? lit(warm_glass::GOOD_INK) : Game::INK)).aligned(Across::CENTRE);
  words.wrap = true;
  thai_wrap::fit(words, 20, 12, 4);
  add_exchange(game, leaf, gem, standing);
}

}  // namespace

void open(Game& game, const std::string& gem) {
  game.menu_route("gem_collection", [&game, gem] { open(game, gem); });
  book_marks::visit(game, "GEM");
  Panel& body = book_frame::open(game, "GEM", "COLLECTION / GEM");
  new_marks::visit(game, "gems");
  named("GemFragmentBalance", amount_chip(game, body, {612, 18, 146, 42}, "gem_fragments", game.profile->state["gem_fragments"].whole()));
  const auto [list, leaf] = book_frame::add_leaves(game, body);
  list.name = "GemCollectionScroll";
  // A tile's id follows from its place: the shelf gives the type and the column the tier. A longer
  // list of types adds shelves, a longer list of tiers adds columns.
  list.show(int(gem_rules::TYPES.size()), [](int) { return SHELF; }, [&game, gem](Control& row, int which) {
    for (size_t i = 0; i < tiers::ALL.size(); i++) {
      const std::string id = gem_rules::id_of(gem_rules::TYPES[size_t(which)], tiers::ALL[i]);
      add_gem(game, row, id, int(i), id == gem);
    }
  });
  const Value chosen = gem_rules::definition(gem);
  // If the rules have no definition for the id, the shelves are still shown and the leaf gets no
  // gem.
  if (!chosen.empty()) add_chosen(game, leaf, chosen);
}

}  // namespace gem_book
