// How much the hero has dealt in this run, in all and each second, and with what: the five strongest of shots and skills. It hangs
// beneath the bunker's health; a press folds the list away.
//
// The fight only adds up (game.fight.dealt). This looks four times a second, and writes anew when something came in.
#pragma once
#include "engine/controls/label.h"

class Game;

class DamageMeter : public Control {
 public:
  static constexpr Vec2 SMALL_PLACE{8, 8};             // on a small window, where it is drawn larger
  static constexpr float SMALL_SCALE = 1.6f;
  explicit DamageMeter(Game& game);
  Control* health;                                     // the bunker's, at its head

  static std::string percent(double amount, double total);
  static std::string brief(double amount);             // "9,876", "12.3k", "1.23m"

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;
  bool input(const InputEvent& event) override;

 private:
  static constexpr size_t ROWS = 5;
  struct Row { Label *name, *amount, *share; double part = 0; Color color; };
  struct Dealt { Text name; double physical, magical; double all() const { return physical + magical; } };

  std::vector<Dealt> dealt() const;                    // the strongest first
  void refresh();
  void write_split(Label& label, const Text& caption, double amount);
  void fold();

  Game& game_;
  Label *title_, *rate_, *physical_, *magical_;
  std::array<Row, ROWS> rows_;
  Control* tab_;
  double total_ = 0, magical_part_ = 0;
  double wait_ = 0;                                    // seconds until it may look again
};
