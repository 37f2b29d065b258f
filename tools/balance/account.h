// Somebody who plays the game day by day, by its own rules: fights through rehearsals, claims what waits, and spends by a plain
// taste. The balance report looks at how far they come and at what they hold, and so at what a player has to look forward to.
//
// They never pay with money, trade with nobody and belong to no guild.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <unordered_set>
#include "base/random.h"
#include "base/value.h"
#include "balance/rehearsal.h"

class Game;
class PlayerProfile;

class Account {
 public:
  struct Habits {
    double minutes = 40;                                   // of play, every evening
    rehearsal::Run fights{.taste = run_choices::Taste::ANY};  // how they play them
    bool online = false;                                   // fights the world boss, too
    bool keeps_time = false;                               // what an evening took too long is missing the next day
    std::string uses;                                      // of all pages these alone: gems, book, heroes, talents, forge, packs; empty: every one
    uint64_t seed = 1;
    std::string keeps;                                     // folder for their record, as it was before the first win of each difficulty
  };

  Account(Game& game, const Habits& habits);
  Value day();                                             // plays an evening, and tells of it

 private:
  using Books = std::map<std::string, std::map<std::string, int64_t>>;  // amounts by currency, by what they came from or went to
  struct Place { int sector = 0, floor = 0; };

  // ---- fights: time passes ----
  void fight();
  bool mission(Place place);
  void keep(const std::string& place, Value record) const;
  bool hunt(int sector);
  rehearsal::Outcome play(const std::string& place, rehearsal::Run run);
  void fight_world_boss();
  void pass(double seconds);

  // ---- between them ----
  void manage();
  bool uses(std::string_view page) const;
  void claim();
  void draw_cards();
  void dig_gems();
  void combine(const std::string& mode);
  Value to_combine(const std::string& mode, const std::string& tier) const;
  void wear();
  void forge();
  void learn();
  void tend_garden();
  void cook();
  void buy_packs();
  void make_room();

  const Value& state() const;
  int64_t held(const std::string& currency) const;
  int64_t power() const;
  int64_t won(int sector) const;                           // so many of its difficulties
  Place next() const;                                      // the first that was never won; sector 0: there is none
  Place latest() const;                                    // that was won
  std::string wanted_seed() const;
  void book(const char* what, const std::function<void()>& act);
  Value told() const;

  Game& game_;
  PlayerProfile& profile_;
  const Habits habits_;
  Random dice_;
  std::string hero_ = "jane";
  int day_ = 0, runs_ = 0, hunts_ = 0;
  int beaten_ = 0;                                         // the highest sector whose boss they can beat
  double dares_at_ = 0;                                    // power from which the next difficulty is tried again
  double left_ = 0;                                        // seconds of this evening
  std::unordered_set<std::string> tried_on_;               // gear, by this hero
  Value fights_ = Value::list();
  Books came_, went_;
};
