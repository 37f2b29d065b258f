// The stand-in server on the loopback address, which also does wrong whatever a server and its lines can do wrong:
//   server.fault({.path = "/transaction", .kind = Fault::LOSE_REPLY});
//
// Started as a program with --test, the same is done over the wire (POST /test/fault, see stand_in.cpp).
#pragma once
#include <vector>
#include "game/rules/refusals.h"
#include "server/service.h"
#include "server/loopback_server.h"

struct Fault {
  enum Kind {
    LOSE_REQUEST, LOSE_REPLY,  // the connection closes without a byte: before or after the change
    CUT, SLOW, SILENT, HOLD,   // half a body; late by `seconds`; never; after the next one
    TWICE,                     // the whole answer comes again behind itself
    REFUSE,                    // `status` and `text`
    PAGE, EMPTY,               // HTML, or {}, with `status`
    CHANGED,                   // somebody else changes the record just before
    LARGE, BADLY_PACKED, NO_TIME,
    DIE,                       // killed after `commands` to its database, and started again; it needs a file for that
    SIGN_OUT, SIGN_OUT_AFTER,  // with `text`: before the change, or between it and the reply
    LIE,                       // somewhere in the answer stands something else
    NOTHINGS,                  // what the answer has not is named all the same, as null
  };
  std::string path, op = {};   // op: of a transaction, or the `route` of paths that have several; empty: any
  Kind kind = LOSE_REPLY;
  int times = 1;
  double seconds = 1;
  int status = 500, commands = 3;
  std::string text = refusals::NOT_KEPT;
};

class StandIn {
 public:
  explicit StandIn(const std::string& file = ":memory:", int port = 0);

  Service service;
  LoopbackServer wire;
  bool tests_over_the_wire = false;  // the paths below /test/ are open
  double late = 0;                   // seconds by which its clock is behind the game's, when both run in one program
  double speed = 0;                  // at which its clock runs since somebody has set it; 0: it is the machine's

  void fault(Fault fault) { faults_.push_back(std::move(fault)); }
  void heal() { faults_.clear(); }

 private:
  using Answer = LoopbackServer::Answer;
  Answer answer(const LoopbackServer::Call& call);
  std::string push(LoopbackServer::Listener& listener);
  Answer answer_with(const Fault& fault, const Service::Request& request, bool packed);
  Fault next_fault(const Service::Request& request);
  Service::Reply ask_and_die(const Service::Request& request, int commands);
  Service::Reply command(const Service::Request& request);

  std::vector<Fault> faults_;
};
