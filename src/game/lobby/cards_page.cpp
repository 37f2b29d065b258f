#include "game/lobby/cards_page.h"
#include "game/goods/hero_card.h"
#include "game/goods/new_marks.h"
#include "game/hub/places.h"
#include "game/lobby/roster.h"
#include "game/look/camp_corner.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"

namespace cards_page {
namespace {

constexpr int IN_ROW = 6;
constexpr Vec2 TILE{132, 194}, PITCH{138, 202};
constexpr Color DUSK = rgb(0x2a2238, 0.86);

// A press leads to where several of a kind become a better one.
void add_card(Game& game, Control& row, const roster::Card& card, Vec2 at) {
  Button& tile = named("OwnedCard_" + card.hero + "_" + card.tier, game.button(row, Text(), {at, TILE}, [&game, card] {
    roster::show_hero(game, card.hero);
    places::open(game, "combine", dict_of("mode", "cards", "tier", card.tier));
  }));
  warm_glass::color_button(tile, BoxStyle::flat(WHITE.alpha(0), 14));
  PictureArea& face = game.picture(tile, "", {1, 0, TILE.x - 2, TILE.y});
  face.picture = hero_card::picture(game, card.hero, card.tier, TILE.x);
  hero_card::write_name(game, face, card.hero);
  const std::string count = "x" + format::grouped(game.profile->card_count(card.hero, card.tier));
  const float wide = 14 + 9 * float(count.size());
  named("CardCount", pill(game, tile, {TILE.x - wide - 3, 8, wide, 24}, exact(count), DUSK, WHITE, 15, CLEAR));
  new_marks::rim(game, tile, "card:" + card.hero + ":" + card.tier);
}

}  // namespace

void open(Game& game) {
  const roster::Order order = roster::order(game);
  const std::vector<roster::Card> cards = roster::sorted_owned_cards(game, order);
  game.menu_route("owned_cards", [&game] { open(game); });
  Panel& page = roster::open_page(game, roster::Tab::CARDS, roster::shown_hero(game, roster::sorted_heroes(game, order)));
  new_marks::visit(game, "heroes");                    // they are new until the player leaves

  constexpr Rect AT = roster::SHEETS;
  Panel& ground = sheet(page, AT, 18);
  if (cards.size() <= IN_ROW) {
    const Text words = both("There is room here for every card that you draw.", "การ์ดทุกใบที่คุณเปิดได้มีที่ว่างรออยู่ตรงนี้");
    camp_corner(game, ground, {10, PITCH.y + 20, AT.width - 20, AT.height - PITCH.y - 34}, "picnic", words);
  }
  SeenRows& list = named("OwnedCardsScroll", ground.add<SeenRows>());
  list.place({4, 4, AT.width - 8, AT.height - 8});
  list.clip_radius = 14;
  list.content().name = "OwnedCardsGrid";
  list.show((int(cards.size()) + IN_ROW - 1) / IN_ROW, [](int) { return PITCH.y; }, [&game, cards](Control& row, int which) {
    for (int i = 0; i < IN_ROW; i++) {
      const size_t place = size_t(which * IN_ROW + i);
      if (place < cards.size()) add_card(game, row, cards[place], {6 + PITCH.x * float(i), 6});
    }
  });
}

places::List places_here() {
  static const places::Place LIST[] = {{"owned_cards", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace cards_page
