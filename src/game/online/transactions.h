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
#include "base/geometry.h"
#include "base/object.h"
#include "base/task.h"
#include "base/value.h"

class CanvasLayer;
class Game;
class OnlineClient;
class PleaseWait;
struct InputEvent;

class Transactions : public Object {
 public:
  Transactions(OnlineClient& client, Game& game);
  ~Transactions() override;

  // Mark of an open page that shows by itself that it waits: nothing is laid over it.
  static constexpr const char* PAGE_WAITS = "gacha_pending";

  // By a hand that waits for the answer; by a quick one, each of whose presses has its turn; by the game, when something drops.
  enum Made : uint8_t { ONCE, IN_A_ROW, BY_ITSELF };
  void perform(Action action, Made made);
  Value transact(const std::string& operation, const Value& arguments);

  bool under_way() const { return bool(now_); }   // a press has not come to its end
  bool busy() const;                              // it waits for the server
  bool looks_back() const;                        // it sees the record as it was when it began
  bool in_run() const;                            // the running code belongs to it
  bool serves_quick_hand() const;                 // what was pressed in a row is still being asked for
  std::string asked() const;                      // for which operation
  bool at_rest() const { return !now_ && !parked_ && queue_.empty() && behind_.empty(); }
  // Sends one question {op, args, request_id} and answers the reply. A record that others have changed meanwhile is renewed
  // once, unseen. Under the same request id it is carried out once, however often it is asked.
  TaskOf<Value> ask(Value question);
  void next();                                    // whoever waits for his turn, if it is free
  void forget();                                  // nobody is signed in any more
  void see_presses();                             // from now on, also those that have to wait

 private:
  struct Press;
  using PressPtr = std::shared_ptr<Press>;

  void perform_within(Action action);
  Task begin_early(PressPtr press);
  bool player_waits() const;
  Task serve(PressPtr press);
  TaskOf<bool> run(PressPtr press);
  Task act_in_a_row(const Press& press);
  bool gone_on(const Press& press) const;
  void show_wait(const PressPtr& press);
  void keep_answer(const PressPtr& press, const Value& reply);
  void fail(const PressPtr& press, const Value& reply);
  void leave();
  void show_what_is_left();
  void note_press(const InputEvent& event);
  std::string button_at(Vec2 at) const;
  void mean(const std::string& button);
  void do_what_was_meant();

  void show_problem(const PressPtr& press, const Value& reply);
  void close_problem(const PressPtr& press);
  Task refresh(PressPtr press);
  void send_again(const PressPtr& press);
  void tell_in_vain(const Value& reply);

  // Quiet operations: what drops in an endless run. They never stop the player.
  bool rests(const std::string& operation);
  bool loot_is_out() const;
  bool settle_quietly(const PressPtr& press, const Value& reply);
  void give_up(const PressPtr& press, const std::string& reason, bool too_fast);
  void park(const PressPtr& press);
  void send_parked();
  void end_series();
  void note(const std::string& words, double seconds = 0);

  OnlineClient& client_;
  Game& game_;
  PressPtr now_;
  std::deque<PressPtr> queue_;
  std::vector<PressPtr> early_;                   // in their first run, while now_ waits for its answer
  int64_t outdated_ = -1;                         // how far the player had gone when the page there had missed an answer
  PressPtr troubled_;                             // for which "Connection problem" asks the player
  Value unheard_;                                 // its question: pressed again before the record has changed, it is the same one
  std::unique_ptr<PleaseWait> wait_;
  struct Meant { std::string button, page; };
  std::deque<Meant> meant_;                       // pressed while the player had to wait, and on which page
  std::string pressed_, down_;                    // the button that was pressed last; the one that is held down meanwhile, and where
  Vec2 down_at_;

  PressPtr parked_;                               // to be sent again
  std::vector<PressPtr> behind_;                  // what has dropped and waits for it
  int tries_ = 0;
  double since_ = 0, loot_rests_until_ = 0;
  Handle<CanvasLayer> note_;
};
