// Who looks after a page: a hero at the foot of its column of tabs. They breathe and blink, and cheer for a while after
// something was received.
#pragma once
#include <string>
#include "game/look/pages.h"

class Host : public Control {
 public:
  Host(Pages& game, std::string hero);
  void cheer();

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  Task blink();
  void look(const Picture& pose);

  Pages& game_;
  const std::string hero_;
  Picture calm_, closed_, glad_;
  PictureArea* figure_ = nullptr;
  double age_ = 0, glad_for_ = 0;
};

Host& host(Pages& game, Node& parent, Rect at, const std::string& hero);
