// One press that may change a record of the server's, from its first run to its last: what it does, the record it began with, what the
// server has answered and what it is still asked. Who tries again later (a dialog, a timer) keeps all of it, so the question keeps its
// request id.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include "base/task.h"
#include "base/value.h"

class Game;
struct Press;
using PressPtr = std::shared_ptr<Press>;

struct Press {
  // By a hand that waits for the answer; by a quick one, each of whose presses has its turn; by the game, when something drops.
  enum Made : uint8_t { ONCE, IN_A_ROW, BY_ITSELF };
  struct Answer { std::string operation; Value arguments, reply; int uses = 0; };

  Action action;
  Made made = ONCE;
  Value before = {};                  // the record it began with
  std::vector<Answer> answers = {};
  Value question = {};                // the request that waits for its answer, as it is sent
  std::shared_ptr<void> errand = {};  // of the run that may ask
  PressPtr outer = {};                // within whose run it was made, while that waits for it
  std::vector<PressPtr> behind = {};  // pressed before anybody knew that this one had failed
  int64_t steps = 0;                  // how far the player had gone when it was made
  bool too_early = false;             // it has asked before its turn
  bool in_vain = false;               // what it asked for could be had when its page was built, and no longer

  bool asks() const { return !question.empty(); }
  std::string operation() const { return question["op"].text(); }
  Answer* answer(const std::string& operation, const Value& arguments);  // to this question, if there is one
  bool gone_on(const Game& game) const;  // a quick hand is somewhere else by now
};

// What a rule answers while the server has not: nothing, in the shape that its callers expect.
Value nothing_yet(const std::string& operation);
