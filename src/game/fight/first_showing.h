// Shows once all that a fight can show, unseen beneath a loading screen: the first time that a picture is drawn costs far more than every
// other time, and no fight should stumble over it. Some pictures take their turn in each frame, more where it has time for them.
//
// They are read meanwhile, a few ahead of their turn, and what has been drawn lets go of its pixels. So never much of a fight is there
// twice: all of it at once would take more memory than the fight itself, and a browser's page never gives any back.
#pragma once
#include <string>
#include <vector>
#include "base/pace.h"
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

class Game;

class FirstShowing : public Item {
 public:
  enum Cast { MONSTERS, HERO };                  // those of the stage that is open, with what flies and sparks; who fights there, with their skills
  FirstShowing(Game& game, Cast cast);
  double progress() const { return all_.empty() ? 1 : double(next_) / double(all_.size()); }
  bool reads() const;                            // some of it is not in memory yet
  double room() const;                           // pixels that all of it will take as it is kept for drawing

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  struct Sight {
    Picture picture;
    Vec2 size;
    bool often = false;                          // in many sizes, so its pixels stay
    bool operator==(const Sight& other) const { return picture == other.picture && size == other.size; }
  };
  void add_sheet(const std::string& sheet, float high);
  void add_monsters();
  void add_hero();
  void read_ahead();
  bool missing() const;
  void go_on();
  bool ends_file(size_t place) const;            // the last one of its file

  const Game& game_;
  const Cast cast_;
  std::vector<Sight> all_;                       // file by file
  size_t next_ = 0, due_ = 0, asked_ = 0;        // whose turn it is, how many at once; up to which their files have been asked for
  double unpacked_ = 0;                          // pixels between the two
  double waited_ = 0;                            // seconds, for what is missing
  Pace pace_{24};                                // pictures
};
