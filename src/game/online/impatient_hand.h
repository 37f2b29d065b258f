// Nobody can know that the game waits before they see it: what they press until then is done behind the answer, unless that has opened
// another page. "X", "Back" and Escape are never lost. Only the same button again is the hand of somebody impatient.
#pragma once
#include <deque>
#include <string>
#include "base/geometry.h"
#include "base/object.h"

class Game;
class Transactions;
struct InputEvent;

class ImpatientHand : public Object {
 public:
  ImpatientHand(Transactions& presses, Game& game) : presses_(presses), game_(game) {}
  void watch();                                   // from now on
  void go_on();                                   // the wait is over: the next that was meant is done
  void forget() { meant_.clear(); }

 private:
  void note(const InputEvent& event);
  std::string button_at(Vec2 at) const;
  void mean(const std::string& button);

  Transactions& presses_;
  Game& game_;
  struct Meant { std::string button, page; };
  std::deque<Meant> meant_;                       // pressed while the player had to wait, and on which page
  std::string pressed_, down_;                    // the button that was pressed last; the one that is held down meanwhile, and where
  Vec2 down_at_;
};
