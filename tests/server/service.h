// What the game's server answers, without sockets: players, days and lost replies can be played in plain functions.
//
//   Service service;
//   Value guest = service.answer({"POST", "/auth/guest"}).body;
//   service.answer({"POST", "/transaction", guest["token"].text(), envelope});
#pragma once
#include <functional>
#include <map>
#include <string>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/player_profile.h"
#include "server/database.h"

class Service {
 public:
  struct Request { std::string method, path, token; Value body = Value::dict(); };
  struct Reply { int status = 200; Value body = Value::dict(); };

  explicit Service(const std::string& file = ":memory:");

  Reply answer(const Request& request);

  // ---- for tests: the staff's side ----
  std::string player_of(const std::string& token);   // empty: nobody's, or no longer
  Value record(const std::string& player);
  int64_t revision(const std::string& player);
  void change(const std::string& player, const std::function<void(Value& state)>& how);  // a gift, a sale: the game is not told
  void end_sessions(const std::string& player, const std::string& reason);
  Random random;                                     // what rules roll with
  std::function<void(const Value& envelope, const Value& result)> carried_out;

 private:
  struct Player { std::string id; int64_t revision = 0; Value state; };

  Reply guest(const Value& body);
  Reply profile(Player& player);
  Reply transaction(Player& player, const Value& envelope);
  Reply with_record(const Player& player, Value answer = Value::dict());

  Player* player(const std::string& id);
  void keep(const Player& player);
  std::string open_session(const std::string& player);

  Database database_;
  Value content_;
  std::map<std::string, Player> players_;            // as they stand in the database: reading a record takes milliseconds
};
