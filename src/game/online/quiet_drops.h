// What drops in an endless run never stops the player: a card or loot that the server could not be told of is sent again by itself, and
// whatever drops meanwhile waits behind it. Only after minutes is the player asked.
#pragma once
#include <string>
#include <vector>
#include "base/object.h"
#include "game/online/press.h"

class CanvasLayer;
class OnlineClient;
class Transactions;

class QuietDrops : public Object {
 public:
  static constexpr const char *CARD = "monster_cards.grant", *LOOT = "endless_bag.claim_loot";
  static bool is_one(const std::string& operation) { return operation == CARD || operation == LOOT; }

  QuietDrops(Transactions& presses, OnlineClient& client, Game& game) : presses_(presses), client_(client), game_(game) {}
  bool none() const { return !parked_ && behind_.empty(); }
  bool rests(const std::string& operation);       // this one is not to be sent now
  bool settle(const PressPtr& press, const Value& reply);  // after a failure. True: the player need not be asked
  void answered(const PressPtr& press);
  void end_series();                              // the line is there again, or nobody is: whoever waited for it has his turn

 private:
  bool loot_is_out() const;
  void give_up(const PressPtr& press, const std::string& reason, bool too_fast);
  void park(const PressPtr& press);
  void send_parked();
  void note(const std::string& words, double seconds = 0);

  Transactions& presses_;
  OnlineClient& client_;
  Game& game_;
  PressPtr parked_;                               // to be sent again
  std::vector<PressPtr> behind_;                  // what has dropped and waits for it
  int tries_ = 0;
  double since_ = 0, loot_rests_until_ = 0;
  Handle<CanvasLayer> note_;
};
