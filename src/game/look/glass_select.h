// A button that opens a short list to choose from, drawn as glass. Long lists, which scroll, are a DropDown.
#pragma once
#include <vector>
#include "engine/controls/panel.h"
#include "game/look/pages.h"

class GlassSelect : public Button {
 public:
  explicit GlassSelect(Pages& game) : game_(game) {}

  float row_height = 42;
  bool open_upward = false;

  void add_item(Text caption);
  void clear();
  void select(int place);                 // tells nobody
  int selected() const { return selected_; }
  const std::vector<Text>& choices() const { return choices_; }
  Signal<int> item_selected;              // by the player, also the same again

  void choose(int place);                 // as if the player had: tells it, and the list closes
  void toggle_popup();
  void close_popup();
  bool open() const { return bool(popup_); }

 protected:
  void enter() override;

 private:
  void add_option(Panel& list, int place);
  Pages& game_;
  Handle<Panel> popup_;
  std::vector<Text> choices_;
  int selected_ = 0;
};
