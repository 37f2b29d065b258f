// The moment of one precious card: it grows out of the light, its rays open, its name falls into place. The heroes of UR cards
// step out of their frames. Where all is at which time is one table in card_show.cpp.
#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/controls/label.h"
#include "engine/controls/panel.h"

class Game;

struct ShownCard {
  Picture face;
  std::string tier;
  Text name;
  std::string hero = {};                        // who steps out of a UR card; empty: nobody
  std::string sky = {};                         // the picture behind it: the last one of what played before
};

// What was there before decides how much light may come at once.
struct CardEntrance {
  double from = 0, white = 0;                   // the age at which it comes up; how white the screen was
  bool hurried = false;                         // right after another card
};

class CardShow : public Control {
 public:
  static constexpr double AGAIN = 0.55;         // where the second and later ones of a row begin: with the card in its place
  static constexpr double RIPE = 1.4;           // the moment is complete

  CardShow(Game& game, const ShownCard& card, CardEntrance entrance = {});
  double age() const { return age_; }
  static void warm_up(const std::string& hero);  // reads the pictures of a UR card that comes apart

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  struct Letter { Label *rim, *face; Vec2 place; };
  struct Parts;                                 // of a card whose hero steps out

  void add_light();
  void add_dust();
  void add_halo();
  void add_card();
  void add_parts();
  void add_words();
  std::vector<Letter> add_word(const Text& word, float x, int size, const Shades& shades, bool by_letters);
  void add_stars();

  void pose_light();
  void pose_card();
  void pose_parts();
  void pose_words();
  void draw_sparks(Canvas& canvas) const;
  double share(double at, double seconds) const;

  Game& game_;
  const ShownCard card_;
  const bool ssr_, ur_;
  const CardEntrance entrance_;
  const double began_;                          // at which age it came up
  double age_;
  Item* cover_ = nullptr;                       // of the page
  Control* night_ = nullptr;
  Control *stage_ = nullptr, *frame_ = nullptr;  // all of it, and the card with what belongs to it
  std::vector<Item*> rays_, faint_, twinkling_;
  Item *ring_ = nullptr, *flash_ = nullptr, *dust_ = nullptr, *halo_ = nullptr;
  Drawing* sparks_ = nullptr;
  std::shared_ptr<Parts> parts_;
  std::vector<Letter> tier_, letters_;
};
