// A hero who stands somewhere: at the foot of a page's column of tabs, or in the camp. They breathe and blink, and cheer for a
// while after something was received.
#pragma once
#include <string>
#include "engine/canvas/beat.h"
#include "game/look/pages.h"

class Host : public Control {
 public:
  Host(Pages& game, std::string hero);
  void stand_outside(std::string_view phase);    // of day_cycle: in the light of that hour

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  Task blink();
  void look(const Picture& pose);
  Rect figure_rect() const;

  Pages& game_;
  const std::string hero_;
  Picture calm_, closed_, glad_;
  PictureArea* figure_ = nullptr;
  Beat beat_{15};
  Drawing* shadow_ = nullptr;
  bool outside_ = false;
  double age_ = 0, glad_for_ = 0;
};

Host& host(Pages& game, Node& parent, Rect at, const std::string& hero);
