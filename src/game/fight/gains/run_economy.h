// The three currencies of a run and what they buy: silver the shop's goods, blood stronger attributes, wood field cards. They begin
// anew with each run. What was earned and spent is written down for the run's report.
#pragma once
#include <array>
#include <optional>
#include <string_view>
#include "base/value.h"
#include "game/fight/gains/run_shop.h"

class Game;
class Random;

enum class Currency : uint8_t { SILVER, BLOOD, WOOD };
constexpr size_t CURRENCIES = 3;
enum class Income : uint8_t { PASSIVE, CARDS, KILLS, SHOP, CHALLENGE };
constexpr size_t INCOMES = 5;

struct RunEconomy {
  struct Offer { const ShopItem* item = nullptr; bool sold = false; };

  std::array<double, CURRENCIES> held{};        // silver and blood in whole pieces
  std::array<double, CURRENCIES> card_rates{};  // a second, from cards and stats
  std::array<Offer, 3> offers;
  int upgrades = 0, rerolls = 0;
  int64_t learned = 0;                          // experience that was bought
  double refreshes_in = 0;
  bool has_wood = true;                         // not in a hunt

  double clock = 0;
  std::array<double, 2> kill_rest{}, card_rest{};  // parts of a piece of silver or blood, kept for the next
  std::array<std::array<std::optional<double>, CURRENCIES>, INCOMES> earned{};  // none: nothing has come that way, not even a part
  Value journal = Value::list();

  double operator[](Currency currency) const { return held[size_t(currency)]; }
  double at_once(Currency currency) const;      // earned in this run, but for what trickles in all the time
};

namespace run_economy {

constexpr double REFRESH_SECONDS = 60;
const std::string& name_of(Currency currency);

void reset(Game& game);                         // with what a run starts with, and three offers
void advance(Game& game, double seconds);       // income, and the shop's clock
void reward_kill(Game& game);
void gain(Game& game, Currency currency, double amount, Income from);
void note(Game& game, const char* reason, Value change = Value::dict(), Value details = Value::dict());

// ---- the shop; each answers whether it was done ----
bool is_used_up(const Game& game, const ShopItem& item);  // this run takes no more of it: sweets past their limit, EXP at the last level
bool can_buy_offer(const Game& game, size_t offer);
bool buy_offer(Game& game, size_t offer);       // one of the three, with all that it brings
int reroll_cost(const Game& game);
bool can_reroll(const Game& game);
bool reroll(Game& game);

// Its goods by their ids, whatever is on offer: it can be paid; it is paid, and the wood in it is there. Experience, bag and books are
// up to whoever buys.
struct Purchase { int xp = 0, wood = 0; };
bool can_buy(const Game& game, std::string_view item);
std::optional<Purchase> buy(Game& game, std::string_view item);

// ---- stronger attributes for blood ----
struct Upgrade { double attribute, defense; };
Upgrade next_upgrade(const Game& game);
int upgrade_cost(const Game& game);
bool is_fully_upgraded(const Game& game);
bool can_upgrade(const Game& game);
bool upgrade(Game& game);

}  // namespace run_economy
