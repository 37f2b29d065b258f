// The stand-in server on the loopback address, which also does wrong whatever a server and its lines can do wrong:
//   server.fault({.path = "/transaction", .kind = Fault::LOSE_REPLY});
#pragma once
#include <vector>
#include "server/service.h"
#include "stage/loopback_server.h"

struct Fault {
  enum Kind {
    LOSE_REQUEST, LOSE_REPLY,  // the connection closes without a byte: before or after the change
    CUT, SLOW, SILENT, HOLD,   // half a body; late by `seconds`; never; after the next one
    REFUSE,                    // `status` and `text`
    PAGE, EMPTY,               // HTML, or {}, with `status`
    CHANGED,                   // somebody else changes the record just before
    LARGE, BADLY_PACKED, NO_TIME,
    SIGN_OUT, SIGN_OUT_AFTER,  // with `text`: before the change, or between it and the reply
  };
  std::string path, op = {};   // empty: any
  Kind kind = LOSE_REPLY;
  int times = 1;
  double seconds = 1;
  int status = 500;
  std::string text = "Storage unavailable";
};

class StandIn {
 public:
  explicit StandIn(const std::string& file = ":memory:");

  Service service;
  LoopbackServer wire;
  void fault(Fault fault) { faults_.push_back(std::move(fault)); }
  void heal() { faults_.clear(); }

 private:
  using Answer = LoopbackServer::Answer;
  Answer answer(const LoopbackServer::Call& call);
  std::vector<Fault> faults_;
};
