// Somebody who plays: with a device, a taste, a diary, and eyes that look after each step whether all is well.
//
//   Player player(&server, {.seed = 7});
//   player.sit_down();                             // starts the game, signs in, stands in the camp
//   player.pursue("a mission");                    // wishes.cpp knows what players want, and how they get it
//
// The next day on the same device: player.leave(); clocks::advance(…); player.sit_down();
#pragma once
#include <functional>
#include <string>
#include "base/random.h"
#include "evening/checks.h"
#include "evening/device.h"
#include "evening/diary.h"

class Player {
 public:
  struct Who { uint64_t seed = 1; std::string language = "en", name = "Mali", friends_name = ""; };
  explicit Player(StandIn* server) : Player(server, Who()) {}
  Player(StandIn* server, Who who);

  Device device;
  Hand& hand = device.hand;
  Diary diary{device};
  Checks checks{device, diary};
  Random taste;
  const Who who;
  double troubled = 0;                      // how likely the line to the server breaks with a press

  bool sit_down();
  bool pursue(const std::string& wish);     // true when it came true; in any case they stand in the camp again
  bool in_camp() const;
  bool go_home();                           // from anywhere, by what leads out of each page
  void leave() { device.quit(); }

  // ---- what all wishes need ----
  bool press(const Text& words, double patience = 0);      // waits so long for it to come
  bool press_sign(std::string_view sign, double patience = 0);
  bool press_one_of(std::string_view sign);                // by taste
  int press_all(std::string_view sign, int most = 20);     // as long as there is one; answers how many
  bool waits_for(std::string_view sign, double patience = 5) const;

 private:
  void break_line();
  void answer_the_door();
  bool has_account_ = false;
};

struct Wish {
  const char* name;
  double daily;                             // how likely one has it on a day
  bool (*pursue)(Player& player);
};
const std::vector<Wish>& all_wishes();
bool fights_on(Player& player);                            // from the wall to the end of the run; false: it never ends
