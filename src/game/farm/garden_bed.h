// One bed of the garden. What grows there and what it needs is read from the plants first, then from the board before them.
#pragma once
#include <string>
#include <vector>
#include "engine/controls/button.h"
#include "engine/controls/label.h"

class Game;

class GardenBed : public Button {
 public:
  static constexpr Vec2 SIZE{146, 95};
  static Rect place_of(int plot) { return {{float(337 + plot % 4 * 153), float(223 + plot / 4 * 95)}, SIZE}; }

  GardenBed(Game& game, int plot);
  void refresh();                                      // a few times a second
  void answer();                                       // a touch is felt at once, whatever comes of it
  void sprout(double later);                           // the plants come out of the earth, one after another
  void drink();                                        // and nod when they were watered

 protected:
  void update(double seconds) override;

 private:
  enum Need { READY, THIRSTY, GROWING, EMPTY, FOR_SALE, LOCKED };
  struct Facts {                                       // a change of these draws it anew
    Need need = LOCKED;
    std::string crop;
    int growth = 0;                                    // twentieths
    bool operator==(const Facts&) const = default;
  };
  Facts look(Text& words) const;
  void draw_plants(const Facts& now);
  void show(const Facts& now);
  Game& game_;
  const int plot_;
  Facts shown_;
  Label* words_ = nullptr;
  std::vector<Item*> plants_;                          // each turns about its foot
  Control* bubble_ = nullptr;
  Item* spark_ = nullptr;                              // runs along the board of one that asks for the player
  double clock_ = 0;
  bool lit_ = false;
};
