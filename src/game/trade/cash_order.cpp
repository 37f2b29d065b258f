#include "game/trade/cash_order.h"
#include <map>
#include "base/clocks.h"
#include "base/files.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/module_state.h"
#include "game/run/player_file.h"

namespace {

constexpr int64_t KNOWN = 7 * clocks::DAY;            // so long the server remembers an order

// {what: {number, at}}, by the file that holds it. A disk that refuses them forgets them only when the game ends.
ModuleState<std::map<std::string, Value>> unanswered;

Value& orders_in(const std::string& file) {
  auto [place, fresh] = unanswered->try_emplace(file, Value::dict());
  if (fresh) place->second = json::read_object(files::read_patiently(file).value_or(""));
  return place->second;
}

void keep(const std::string& file, const Value& orders) {
  if (orders.empty()) files::remove(file);
  else files::save(file, json::write(orders));
}

}  // namespace

CashOrder::CashOrder(const Game& game, const std::string& offer, int64_t count) : file_(player_file(game, "cash_orders")), what_(std::to_string(count) + "|" + offer) {
  Value& orders = orders_in(file_);
  const Value known = orders[what_];
  const int64_t now = int64_t(clocks::unix_time());
  number = known["number"].text();
  if (!number.empty() && now - known["at"].whole() < KNOWN) return;
  number = "cs" + hashes::secret_hex(12);
  orders.set(what_, dict_of("number", number, "at", now));
  keep(file_, orders);
}

bool CashOrder::waits() const { return orders_in(file_)[what_]["number"].text() == number; }

void CashOrder::answered() const {
  Value& orders = orders_in(file_);
  if (!orders.has(what_)) return;
  orders.erase(what_);
  keep(file_, orders);
}
