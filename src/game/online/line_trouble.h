// "Connection problem": a press has failed, and the player says what becomes of it. "Retry" sends the same question again; "Refresh"
// looks first how things stand.
#pragma once
#include "base/object.h"
#include "game/online/press.h"

class OnlineClient;
class Transactions;

class LineTrouble : public Object {
 public:
  LineTrouble(Transactions& presses, OnlineClient& client, Game& game) : presses_(presses), client_(client), game_(game) {}
  bool open() const;                              // the player is being asked
  bool asks_for(const std::string& operation) const { return troubled_ && troubled_->operation() == operation && open(); }
  void tell(const PressPtr& press, const Value& reply);
  void answered(const PressPtr& press);           // it has come through after all
  // Pressed again before the record has changed, it is the same question, and has the same request id; else none.
  Value known_id(const std::string& operation, const Value& arguments) const;
  void forget();

 private:
  void close(const PressPtr& press);
  Task refresh(PressPtr press);
  void send_again(const PressPtr& press);
  void tell_in_vain(const Value& reply);

  Transactions& presses_;
  OnlineClient& client_;
  Game& game_;
  PressPtr troubled_;                             // for which the player is asked
  Value unheard_;                                 // its question
};
