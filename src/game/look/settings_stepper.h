// One of several choices, with an arrow at each side. Steps run on from the last to the first.
#pragma once
#include <vector>
#include "game/look/pages.h"

class SettingsStepper : public Control {
 public:
  SettingsStepper(Pages& game, std::vector<Text> choices, int selected = 0);

  int selected() const { return selected_; }
  void select(int place);                 // tells nobody
  void step_by(int direction);
  Signal<int> item_selected;

 protected:
  void enter() override;                  // its rectangle is known by then

 private:
  Pages& game_;
  std::vector<Text> choices_;
  int selected_;
  Label* caption_ = nullptr;
};
