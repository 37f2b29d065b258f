// What stands around the garden's beds: who tends it, the purse, what asks for the player, the seed that is planted next, and the
// ways to the garden's pages. Each panel is built anew only when it says something else, so that no press on another is lost.
#pragma once
#include <string>
#include <vector>
#include "game/look/pages.h"

class Game;
class Scroll;

class GardenFrame : public Control {
 public:
  struct Needs { int64_t water = 0, harvest = 0; };
  static Needs needs(const Game& game);                // open beds that ask for the player

  GardenFrame(Game& game, std::string seed);
  void refresh();                                      // a few times a second
  void plant_next(const std::string& crop);
  const std::string& seed() const { return seed_; }
  Button& storage() const { return *storage_; }        // where the harvest goes

 private:
  struct Purse { int64_t cash = -1, coins = -1; bool operator==(const Purse&) const = default; };
  void add_profile(const std::string& player, int64_t xp);
  void add_purse();
  void add_menu();
  void add_notices();
  void add_dock();
  void add_tray();
  void add_chip(Node& strip, const std::string& crop, float x);
  void count_seeds();
  void show_needs();

  Game& game_;
  Control *left_ = nullptr, *right_ = nullptr;         // what keeps to the window's edges
  std::string seed_, player_;
  int64_t xp_ = -1;
  Purse purse_;
  Value seeds_;                                        // that the tray shows
  struct Count { std::string crop; Label* words; };
  std::vector<Count> counts_;
  Scroll* strip_ = nullptr;
  Button* storage_ = nullptr;
  struct Notice { Control* panel; Label* words; };
  Notice notices_[2];                                  // water, harvest
};
