// One bed of the garden. What grows there and what it needs is read from the plants first, then from the board before them.
#pragma once
#include <string>
#include <vector>
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "game/farm/living.h"

class Game;

class GardenBed : public Button {
 public:
  static constexpr Vec2 SIZE{146, 95}, HEART{73, 33};  // hands work about its heart
  static constexpr Vec2 FEET[] = {{38, 57}, {73, 64}, {108, 57}};  // where its plants stand: a crop, not an icon
  static constexpr float RIPE = 50;                    // how large a fruit is
  static Rect place_of(int plot) { return {{float(337 + plot % 4 * 153), float(223 + plot / 4 * 95)}, SIZE}; }

  GardenBed(Game& game, int plot);
  void refresh();                                      // a few times a second
  bool answer();                                       // a touch is felt at once, whatever comes of it; false: it belongs to the one before
  void sprout(double later);                           // the plants come out of the earth, one after another
  void drink() { drinks_ = 0; }                        // and nod when they were watered

 protected:
  void update(double seconds) override;

 private:
  enum Need { READY, THIRSTY, GROWING, EMPTY, FOR_SALE, LOCKED };
  struct Facts {                                       // a change of these draws it anew
    Need need = LOCKED;
    std::string crop;
    int growth = 0;                                    // twentieths, as its board shows it
    int stage = 0;                                     // sprout, leaves, green fruit, ripe
    bool wet = false;                                  // its soil
    bool dear = false;                                 // it costs more than the player has
    bool operator==(const Facts&) const = default;
  };
  Facts look(Text& words) const;
  void draw_plants(const Facts& now);
  void draw_soil();
  void add_board(const Facts& now);
  void show(const Facts& now);
  void follow(const Facts& before);                    // what has changed is seen to change
  void spring_up();
  void sway();
  Game& game_;
  const int plot_;
  Facts shown_;
  Label* words_ = nullptr;
  std::vector<Item*> plants_;                          // each turns about its foot
  Item *soil_ = nullptr, *shade_ = nullptr, *sign_ = nullptr;  // dark where it is wet; under the plants; the plus of an empty one
  Control* bubble_ = nullptr;
  Item* spark_ = nullptr;                              // runs along the board of one that asks for the player
  double clock_ = 0, drinks_ = 10, answered_ = -1;     // seconds: its own, since the water came, when it was touched
  uint64_t answer_seen_in_ = 0;                        // the frame that shows what came of that
  bool anew_ = true;                                   // the last press saw what came of the one before
  Beat beat_;
  bool lit_ = false;
};
