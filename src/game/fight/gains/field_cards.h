// Cards that wood buys within a run. Those in the slots work at once, but for those that first have to see so many kills; a set that is
// complete leaves its slots, works on, and adds a bonus of its own.
#pragma once
#include <array>
#include "game/fight/gains/field_card_data.h"

struct FieldCards {
  std::vector<size_t> slots, kept;              // cards in the slots; those that have left them and still work
  size_t in_sets = 0;                           // so many of those kept, from the first on, belong to sets that are complete
  std::vector<size_t> offers;                   // of the draw that is on, also while it is hidden
  int capacity = 0, refreshes = 0, free_draws = 0;
  bool open = false, paid = false;
  int price = 0;                                // in Wood, of the draw that was paid last

  std::vector<uint8_t> complete;                // by set
  std::vector<int> seen;                        // kills, by card
  std::vector<Modifiers> frozen, frozen_sets;   // what was a share of a stat when it began
  std::array<double, STAT_COUNT> grown{};
  std::vector<double> clocks, earned;           // by effect
  int haste = 0;
  double haste_left = 0, clock = 0;
};

namespace field_cards {

constexpr size_t NONE = size_t(-1);

void reset(Game& game);
void add_slots(Game& game, int count);          // for the rest of the run
void advance(Game& game, double seconds);
void killed(Game& game, bool boss);

// ---- a draw: three cards, one of which is taken ----
bool can_draw(const Game& game);                // it can be paid, and there is a card
bool open_draw(Game& game);                     // pays, unless it was paid already
bool refresh_draw(Game& game);
void cancel_draw(Game& game);                   // its price is lost
void hide_draw(Game& game);                     // the same cards are there again later
bool is_full(const Game& game);                 // one has to go for a new one
bool choose(Game& game, size_t card, size_t in_place_of = NONE);

bool give_free_draw(Game& game);
bool store_any(Game& game);                     // one leaves its slot, and works on

// ---- what a card is doing ----
bool holds(const Game& game, size_t card);      // in a slot, or kept
bool works(const Game& game, size_t card);
int held_of(const Game& game, size_t set);

}  // namespace field_cards
