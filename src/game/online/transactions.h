// How a press changes a record that the server owns.
//
// A rule is a plain function: where it would change the record it asks the server, and a plain function cannot wait. So a
// press runs more than once. Its first run asks, and goes on with a value that means "nothing yet". When the answer is in,
// the action runs again from the record it began with, and this time the rule returns what the server said. An action with
// two questions runs three times.
//
// What keeps that honest:
// - A press does what it meant when it was made: its first run begins at once. Most ask the server nothing, and are over with it:
//   they turn a page, choose, lead out. Who asks while others wait for their answers has his turn after them.
// - One question at a time, and one object holds all of its press: the action, the record it began with, the answers, the question
//   that is open. Who tries again later (a dialog, a timer) keeps that object, so the question keeps its request id.
// - Every run starts from the same record, so it goes the same way up to the newest answer.
// - Only the run itself may ask: not a timer, nor what is left of a run before.
// - However a press ends, the record shown is the newest that the server has sent. What was pressed before the player
//   could see that the game waits follows it, and so does a way out.
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>
#include "base/object.h"
#include "game/online/press.h"

class ImpatientHand;
class LineTrouble;
class OnlineClient;
class PleaseWait;
class QuietDrops;

class Transactions : public Object {
 public:
  Transactions(OnlineClient& client, Game& game);
  ~Transactions() override;

  // Mark of an open page that shows by itself that it waits: nothing is laid over it.
  static constexpr const char* PAGE_WAITS = "gacha_pending";

  void perform(Action action, Press::Made made);
  Value transact(const std::string& operation, const Value& arguments);

  bool under_way() const { return bool(now_); }   // a press has not come to its end
  bool busy() const;                              // it waits for the server
  bool looks_back() const;                        // it sees the record as it was when it began
  bool in_run() const;                            // the running code belongs to it
  bool serves_quick_hand() const;                 // what was pressed in a row is still being asked for
  std::string asked() const;                      // for which operation
  bool at_rest() const;
  // Sends one question {op, args, request_id} and answers the reply. A record that others have changed meanwhile is renewed
  // once, unseen. Under the same request id it is carried out once, however often it is asked.
  TaskOf<Value> ask(Value question);
  void next();                                    // whoever waits for his turn, if it is free
  void forget();                                  // nobody is signed in any more

  // ---- for the rooms beside it: what is pressed meanwhile, and what becomes of a press that has failed ----
  const PressPtr& now() const { return now_; }
  std::deque<PressPtr>& queue() { return queue_; }
  const PleaseWait* wait() const { return wait_.get(); }
  Task serve(PressPtr press);                     // now, and not in its turn
  ImpatientHand& hand() { return *hand_; }
  LineTrouble& trouble() { return *trouble_; }

 private:
  void perform_within(Action action);
  Task begin_early(PressPtr press);
  bool player_waits() const;
  TaskOf<bool> run(PressPtr press);
  Task act_in_a_row(const Press& press);
  void show_wait(const PressPtr& press);
  void keep_answer(const PressPtr& press, const Value& reply);
  void fail(const PressPtr& press, const Value& reply);
  void leave();
  void show_what_is_left();

  OnlineClient& client_;
  Game& game_;
  PressPtr now_;
  std::deque<PressPtr> queue_;
  std::vector<PressPtr> early_;                   // in their first run, while now_ waits for its answer
  int64_t outdated_ = -1;                         // how far the player had gone when the page there had missed an answer
  std::unique_ptr<PleaseWait> wait_;
  Own<ImpatientHand> hand_;
  Own<LineTrouble> trouble_;
  Own<QuietDrops> drops_;
};
