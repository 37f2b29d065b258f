// What the game's server answers, without sockets: players, days and lost replies can be played in plain functions.
//
//   Service service;
//   Value guest = service.answer({"POST", "/auth/guest"}).body;
//   service.answer({"POST", "/transaction", guest["token"].text(), envelope});
//
// It knows players, their records and who is signed in. What there is to ask stands in one module for each topic, which makes
// its tables and names its paths in join(); service.cpp lists the topics.
//
// A request is one step: what it writes is kept together before the answer leaves, or not at all when it is refused.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include "base/random.h"
#include "base/value.h"
#include "server/database.h"

class Service {
 public:
  struct Request {
    std::string method, path, token;
    Value body = Value::dict();
    std::string query, cookie, came_from;  // what a browser says of itself: the page that it comes from
  };
  struct Reply {
    int status = 200;
    Value body = Value::dict();
    std::string page;                 // HTML for a browser, in place of the body; or a file of another kind
    std::string kind = "text/html; charset=utf-8";
  };
  // `own` is what the player's record does not say: the run that is on, and what was counted today.
  struct Player { std::string id; int64_t revision = 0; Value state, own; };

  explicit Service(const std::string& file = ":memory:");

  Reply answer(const Request& request);

  // ---- for topics ----
  using ForAll = Reply (*)(Service& service, const Request& request);
  using ForPlayers = Reply (*)(Service& service, const Player& asking, const Request& request);
  enum class Whose { ACCOUNT, GAME_ALONE };              // who may ask: a player of this server, or one whose game keeps the record
  void on(const std::string& method_and_path, ForAll route) { for_all_[method_and_path] = route; }
  void on(const std::string& method_and_path, ForPlayers route, Whose whose = Whose::ACCOUNT) { for_players_[method_and_path] = {route, whose}; }
  static Reply refusal(int status, const std::string& reason) { return {status, dict_of("error", reason)}; }

  Database database;
  const Value content;                // the catalogue of game_data
  Random random;                      // what rules roll with
  std::string address;                // where browsers find it
  bool of_one_game = false, ended = false;  // a game without a server has started it, and may end it
  struct Try { int64_t at; std::string name; };
  std::deque<Try> tries;              // with a password, of late
  std::string news;                   // the file in which the staff write what the game tells everybody; none: no news
  std::function<void(const std::string& to, const std::string& words)> send_mail = [](auto&, auto&) {};

  const Player& player(const std::string& id);
  std::string add_player(const Value& state);            // answers its id
  void keep(const Player& player);                       // whoever changes the record raises its revision
  Reply with_record(const Player& player, Value answer = Value::dict());
  Value shared(const std::string& name);                 // what belongs to all, such as the market
  void keep_shared(const std::string& name, const Value& value);

  std::string open_session(const std::string& player, bool stay);  // answers the token

  // ---- for tests: the staff's side ----
  std::string player_of(const std::string& token);       // empty: nobody's, or no longer
  Value record(const std::string& player_id) { return player(player_id).state; }
  int64_t revision(const std::string& player_id) { return player(player_id).revision; }
  void change(const std::string& player, const std::function<void(Value& state)>& how);  // a gift, a sale: the game is not told
  void end_sessions(const std::string& player, const std::string& reason);
  void go_on_after_its_death();                          // as Database::die_after() has left it
  bool anybody_is_strong = false;                        // whatever damage they report: tests have no time to grow
  std::function<void(const Value& envelope, const Value& result)> carried_out = [](auto&, auto&) {};

 private:
  Reply route(const Request& request);
  void forget_touched();

  std::map<std::string, ForAll> for_all_;
  std::map<std::string, std::pair<ForPlayers, Whose>> for_players_;
  std::map<std::string, Player> players_;                // as they stand in the database: reading a record takes milliseconds
  std::set<std::string> touched_;                        // by the request that is being answered
};
