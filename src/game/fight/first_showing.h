// Shows once all that a stage can show, unseen beneath a loading screen: the first time that a picture is drawn costs far more
// than every other time, and no fight should stumble over it. Some pictures take their turn in each frame, more where it has time for them.
#pragma once
#include <span>
#include <vector>
#include "base/pace.h"
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

class Game;
struct EffectClip;

class FirstShowing : public Item {
 public:
  explicit FirstShowing(Game& game);             // with the monsters of the stage that is open
  explicit FirstShowing(std::span<const EffectClip* const> clips);  // a hero's skills
  double progress() const { return all_.empty() ? 1 : double(next_) / double(all_.size()); }

  static std::vector<std::string> files();       // of effects, which must be in memory first

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  struct Sight { Picture picture; Vec2 size; };
  void add_sheet(const std::string& sheet, float high);
  const Game* game_ = nullptr;                   // when monsters are shown, whose boss has a name
  std::vector<Sight> all_;
  size_t next_ = 0;
  Pace pace_{24};                                // pictures
  bool begun_ = false, missing_ = false;         // of those whose turn it is, some are still being read
};
