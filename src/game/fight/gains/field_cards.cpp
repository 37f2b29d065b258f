#include "game/fight/gains/field_cards.h"
#include <algorithm>
#include <cmath>
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/fight/show.h"
#include "game/hub/game.h"
#include "game/rules/tiers.h"

namespace field_cards {
namespace {

constexpr double NEARLY_WHOLE = 1e-6, RARE_AFTER = 60;
constexpr int SR_WAVES = 1, SSR_WAVES = 2;
constexpr Vec2 ABOVE_SLOTS{940, 440};
constexpr Color COMPLETE = rgb(0xffd66b);

const FieldCardData& data() { return field_card_data::all(); }
const FieldCard& card(size_t place) { return data().cards[place]; }

bool lists(const std::vector<size_t>& cards, size_t one) { return std::find(cards.begin(), cards.end(), one) != cards.end(); }
bool counts(const FieldCards& state, size_t one) { return card(one).kills > 0 && lists(state.slots, one); }  // it still has to see kills

// Everything that works now, cards before sets.
template <class Each> void each_effect(const FieldCards& state, Each each) {
  for (const auto* cards : {&state.slots, &state.kept})
    for (size_t one : *cards) if (!counts(state, one)) for (const CardEffect& effect : card(one).effects) each(effect);
  for (size_t set = 0; set < data().sets.size(); set++) if (state.complete[set]) for (const CardEffect& effect : data().sets[set].effects) each(effect);
}

void refresh(Game& game) {
  const FieldCards& state = game.gains.cards;
  static Modifiers all;         // its room is kept
  all.clear();
  auto add = [](const Modifiers& more) { all.insert(all.end(), more.begin(), more.end()); };
  for (const auto* cards : {&state.slots, &state.kept}) for (size_t one : *cards) if (!counts(state, one)) add(state.frozen[one]);
  for (size_t set = 0; set < data().sets.size(); set++) if (state.complete[set]) add(state.frozen_sets[set]);
  auto& rates = game.gains.economy.card_rates;
  rates = {};
  each_effect(state, [&](const CardEffect& effect) {
    if (effect.kind == CardEffect::PLAIN) all.push_back({effect.stat, effect.operation, effect.value});
    if (effect.kind == CardEffect::INCOME) rates[size_t(effect.currency)] += effect.value;
    if (effect.kind == CardEffect::KILL_HASTE && state.haste > 0) all.push_back({Stat::ATTACK_SPEED, Modifier::PERCENT, effect.value * state.haste});
  });
  for (size_t stat = 0; stat < STAT_COUNT; stat++) if (state.grown[stat] > 0) all.push_back({Stat(stat), Modifier::FLAT, state.grown[stat]});
  game.stat_ledger.set_source("field_cards", all);
  hero_stats::rebuild(game);
}

Modifiers freeze(const std::vector<CardEffect>& effects, const Stats& white) {
  Modifiers frozen;
  for (const CardEffect& effect : effects) if (effect.kind == CardEffect::SNAPSHOT) frozen.push_back({effect.stat, Modifier::FLAT, white[effect.stat] * effect.value});
  return frozen;
}

// Its cards leave their slots, and nobody should think that they are lost.
void tell_of_set(Game& game, const CardSet& set) {
  const int all = int(set.cards.size());
  show::words(game, ABOVE_SLOTS, fill(exact("%s %s  %d/%d"), both("Set", "เซ็ต"), english(set.name), all, all).shown(), COMPLETE, true);
}

// A set that is complete can complete the next: it begins with what the one before has just added.
void complete_sets(Game& game) {
  FieldCards& state = game.gains.cards;
  for (size_t set = 0; set < data().sets.size(); set++) {
    const std::vector<size_t>& needed = data().sets[set].cards;
    if (state.complete[set] || !std::all_of(needed.begin(), needed.end(), [&](size_t one) { return works(game, one); })) continue;
    state.frozen_sets[set] = freeze(data().sets[set].effects, game.stat_ledger.white_values());
    state.complete[set] = true;
    tell_of_set(game, data().sets[set]);
    for (size_t one : needed) {
      std::erase(state.slots, one);
      std::erase(state.kept, one);
      state.kept.insert(state.kept.begin() + long(state.in_sets++), one);
    }
    refresh(game);
  }
}

bool grow(FieldCards& state, const CardEffect& effect, double amount) {
  double& earned = state.earned[effect.source];
  const double gained = std::min(amount, std::max(0.0, effect.limit - earned));
  earned += gained;
  state.grown[size_t(effect.stat)] += gained;
  return gained > 0;
}

bool grow_with_time(FieldCards& state, double seconds) {
  bool grown = false;
  state.clock += seconds;
  each_effect(state, [&](const CardEffect& effect) {
    if (effect.kind != CardEffect::PER_SECOND) return;
    double& clock = state.clocks[effect.source];
    clock += seconds;
    const double whole = std::floor(clock + NEARLY_WHOLE);
    clock -= whole;
    if (whole > 0) grown |= grow(state, effect, whole * effect.value);
  });
  return grown;
}

// ---- what can be drawn ----

bool is_unlocked(const Game& game, const FieldCard& one) {
  const FieldCards& state = game.gains.cards;
  if (one.from_start) return true;
  if (one.tier == "rare") return state.clock >= RARE_AFTER;
  if (one.tier == "sr") return game.run.wave_index >= SR_WAVES;
  if (one.tier == "ssr") return one.kills > 0 || game.run.wave_index >= SSR_WAVES;
  return true;
}

std::vector<size_t> available(const Game& game) {
  std::vector<size_t> all;
  for (const FieldCard& one : data().cards) if (is_unlocked(game, one) && !holds(game, one.place)) all.push_back(one.place);
  return all;
}
bool any_available(const Game& game) {
  return std::any_of(data().cards.begin(), data().cards.end(), [&](const FieldCard& one) { return is_unlocked(game, one) && !holds(game, one.place); });
}

void roll(Game& game) {
  std::vector<size_t>& offers = game.gains.cards.offers;
  offers = available(game);
  game.rng.shuffle(offers);
  if (offers.size() > data().choices) offers.resize(data().choices);
}

bool may_draw(const Game& game) { return battle::on(game) && !game.run.endless; }

void leave_slot(FieldCards& state, size_t one) {
  for (const CardEffect& effect : card(one).effects) state.clocks[effect.source] = 0;
  state.seen[one] = 0;
  state.frozen[one].clear();
  std::erase(state.slots, one);
}

void pay(Game& game) {
  FieldCards& state = game.gains.cards;
  if (state.paid) return;
  const bool free = state.free_draws > 0;
  if (free) state.free_draws--;
  state.price = free ? 0 : data().cost;
  game.gains.economy.held[size_t(Currency::WOOD)] -= state.price;
  state.paid = true;
  run_economy::note(game, "run_card_open", dict_of("wood", -state.price), dict_of("free", free));
}

}  // namespace

void reset(Game& game) {
  FieldCards& state = game.gains.cards = {};
  state.capacity = data().slots;
  state.refreshes = data().refreshes;
  state.complete.assign(data().sets.size(), false);
  state.frozen_sets.resize(data().sets.size());
  state.seen.assign(data().cards.size(), 0);
  state.frozen.resize(data().cards.size());
  state.clocks.assign(data().effects, 0);
  state.earned.assign(data().effects, 0);
}

void add_slots(Game& game, int count) { game.gains.cards.capacity += std::max(0, count); }

// An endless run adds nothing to the cards, but what the last kills have stirred comes to rest there, too.
void advance(Game& game, double seconds) {
  FieldCards& state = game.gains.cards;
  bool changed = false;
  if (state.haste_left > 0) {
    state.haste_left = std::max(0.0, state.haste_left - seconds);
    if (state.haste_left <= 0) {
      state.haste = 0;
      changed = true;
    }
  }
  if (!game.run.endless) changed |= grow_with_time(state, seconds);
  if (changed) refresh(game);
}

void killed(Game& game, bool boss) {
  if (game.run.endless) return;
  FieldCards& state = game.gains.cards;
  bool changed = false, learned = false;
  each_effect(state, [&](const CardEffect& effect) {
    if (effect.kind == CardEffect::PER_KILL) changed |= grow(state, effect, effect.value);
    if (effect.kind != CardEffect::KILL_HASTE) return;
    changed |= state.haste < int(effect.limit);
    state.haste = std::min(int(effect.limit), state.haste + 1);
    state.haste_left = effect.seconds;
  });
  for (size_t i = 0; i < state.slots.size() && !boss;) {
    const size_t one = state.slots[i];
    if (!counts(state, one) || ++state.seen[one] < card(one).kills) {
      i++;
      continue;
    }
    state.slots.erase(state.slots.begin() + long(i));
    state.kept.push_back(one);
    learned = true;
  }
  if (changed || learned) refresh(game);
  if (learned) complete_sets(game);
}

// ---- the draw ----

bool can_draw(const Game& game) {
  const FieldCards& state = game.gains.cards;
  return may_draw(game) && (state.paid || state.free_draws > 0 || game.gains.economy[Currency::WOOD] >= data().cost) && (!state.offers.empty() || any_available(game));
}

bool open_draw(Game& game) {
  if (!battle::in_reach(game) || !can_draw(game)) return false;
  FieldCards& state = game.gains.cards;
  if (state.offers.empty()) roll(game);
  pay(game);
  return state.open = true;
}

bool refresh_draw(Game& game) {
  FieldCards& state = game.gains.cards;
  if (!state.open || state.refreshes <= 0) return false;
  state.refreshes--;
  roll(game);
  return true;
}

void cancel_draw(Game& game) {
  FieldCards& state = game.gains.cards;
  if (!state.open) return;
  state.open = state.paid = false;
  state.offers.clear();
  state.refreshes++;
}

void hide_draw(Game& game) { game.gains.cards.open = false; }
bool is_full(const Game& game) { return int(game.gains.cards.slots.size()) >= game.gains.cards.capacity; }

bool choose(Game& game, size_t chosen, size_t in_place_of) {
  FieldCards& state = game.gains.cards;
  if (!may_draw(game) || !state.open || !state.paid || !lists(state.offers, chosen)) return false;
  const bool replaces = is_full(game);
  if (replaces && !lists(state.slots, in_place_of)) return false;
  if (replaces) leave_slot(state, in_place_of);
  state.frozen[chosen] = freeze(card(chosen).effects, game.stat_ledger.white_values());
  state.slots.push_back(chosen);
  state.seen[chosen] = 0;
  state.offers.clear();
  state.open = state.paid = false;
  refresh(game);
  complete_sets(game);
  show::sound(game, "ui_card_choose");
  run_economy::note(game, "run_card", dict_of("wood", 0), dict_of("id", card(chosen).id, "replace", replaces ? card(in_place_of).id : "", "stack_target", card(chosen).kills));
  return true;
}

bool give_free_draw(Game& game) {
  if (!may_draw(game) || !any_available(game)) return false;
  game.gains.cards.free_draws++;
  open_draw(game);
  return true;
}

bool store_any(Game& game) {
  FieldCards& state = game.gains.cards;
  std::vector<size_t> can;
  for (size_t one : state.slots) if (!counts(state, one)) can.push_back(one);
  if (can.empty()) return false;
  const size_t one = game.rng.pick(can);
  std::erase(state.slots, one);
  state.kept.push_back(one);
  refresh(game);
  return true;
}

bool holds(const Game& game, size_t one) { return lists(game.gains.cards.slots, one) || lists(game.gains.cards.kept, one); }
bool works(const Game& game, size_t one) { return holds(game, one) && !counts(game.gains.cards, one); }

int held_of(const Game& game, size_t set) {
  const std::vector<size_t>& cards = data().sets[set].cards;
  return int(std::count_if(cards.begin(), cards.end(), [&](size_t one) { return holds(game, one); }));
}

}  // namespace field_cards
