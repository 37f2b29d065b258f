#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"

namespace run_gains {

void reset(Game& game) {
  run_economy::reset(game);
  game.gains.level_up = {};
  game.gains.level_up.waiting.reserve(size_t(game.data["max_level"].whole()));
  run_items::reset(game);
  field_cards::reset(game);
  game.gains.perks = {};
}

Value report(const Game& game) {
  constexpr const char* FROM[] = {"passive", "cards", "kills", "shop", "challenge"};
  const RunGains& gains = game.gains;
  const FieldCardData& data = field_card_data::all();
  Value cards = Value::list(), targets = Value::dict(), sets = Value::dict(), income = Value::dict(), held = Value::dict();
  for (const auto* some : {&gains.cards.slots, &gains.cards.kept}) {
    for (size_t one : *some) {
      cards.push(data.cards[one].id);
      if (data.cards[one].kills) targets.set(data.cards[one].id, data.cards[one].kills);
    }
  }
  for (size_t i = 0; i < data.sets.size(); i++) if (gains.cards.complete[i]) sets.set(data.sets[i].id, true);
  for (size_t coin = 0; coin < CURRENCIES; coin++) {
    const std::string& name = run_economy::name_of(Currency(coin));
    const bool whole = Currency(coin) != Currency::WOOD;
    held.set(name, whole ? Value(int64_t(gains.economy.held[coin])) : Value(gains.economy.held[coin]));
    for (size_t from = 0; from < INCOMES; from++) if (const auto sum = gains.economy.earned[from][coin]) income.set(std::string(FROM[from]) + ":" + name, *sum);
  }
  return dict_of("run_cards", cards, "sets", sets, "stack_targets", targets, "blood_upgrade", gains.economy.upgrades, "economy_events", gains.economy.journal,
                 "income_totals", income, "currencies", held, "shop_rerolls", gains.economy.rerolls);
}

}  // namespace run_gains
