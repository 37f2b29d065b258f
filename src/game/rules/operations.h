// Every rule that changes the player's record, by the name under which it travels to the server ("gear_forge.upgrade").
// The stand-in server applies requests with it, and tests walk through it at random. Each module lists its own
// operations in its .cpp; operations.cpp names the modules.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/player_profile.h"

namespace operations {

// What a server knows beyond the record of the player who asks. Rules change it only once their work is done, so it is kept
// together with the record.
struct ServerSide {
  std::string player;    // who asks
  std::string day;       // the game's day
  int world_fights = 0;  // theirs against the world boss on that day
  std::string day_before = {};
  int fights_before = 0; // and those of the day before
  int monster_cards = 0; // that dropped for them on that day
  Value run;             // the run that they started and did not report: {run_id, stage, floor, boss}; empty when there is none
  Value market;          // everybody's listings and trades, see market_rules
  std::string refusal;   // set by a rule that refuses: the request is answered with this error
};

// One request: whose record, and with what.
struct Call {
  PlayerProfile& profile;
  const Value& content;          // the catalogue of game_data
  Random& random;
  const Value& arguments;        // as they came over the wire: any type may stand anywhere
  ServerSide* server = nullptr;  // null in a game of one's own: what needs it is refused there

  const Value& operator[](int place) const { return arguments[place]; }
  const std::string& text(int place) const { return arguments[place].text(); }
  int64_t whole(int place) const { return arguments[place].whole(); }
  int count(int place) const;  // a whole number held within 32 bits
  bool flag(int place) const { return arguments[place].flag(); }
};

struct Operation {
  const char* name;
  // What each argument is, in words: "gear flag". Tests make arguments from it. Words in use: hero tier gear slot count
  // level flag item exchange mail quest step points stage floor index receipt mode quote places set gem monster entry
  // category talent achievement box command crop_or_food dig offer name background kills day played report price hours
  // material produce boss_part listing
  const char* arguments;
  Value (*run)(const Call& call);
};
using List = std::span<const Operation>;

const std::vector<Operation>& all();
const Operation* find(std::string_view name);
// What an operation answers when it refuses, and has changed nothing: false, 0, nothing, or an empty text, list or dictionary.
bool refuses(const Value& reply);
// Applies one request. An unknown name answers none.
Value run(PlayerProfile& profile, const Value& content, Random& random, std::string_view name, const Value& arguments,
          ServerSide* server = nullptr);

}  // namespace operations
