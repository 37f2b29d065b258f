// A preview of the battle screen's layout: art, bars and buttons without any game behind them. It is a scene of its own,
// started with --preview; "--smoke-test" then checks it, "--capture-preview" saves a picture of it.
#pragma once
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"

class Preview : public Control {
 public:
  Preview() { name = "Preview"; }
  void selection();            // of the one hero that there is
  void deploy();
  void reset();
  void menu();
  void inventory();

 protected:
  void enter() override;

 private:
  PictureArea& picture(Node& parent, const char* file, Rect at, bool stretch = false);
  Label& label(Node& parent, Text text, Rect at, int size = 20);
  Panel& panel(Node& parent, Rect at);
  Button& button(Node& parent, Text text, Rect at, Action action);
  Panel& open_modal(Text title);
  void close_modal();

  void build_field();
  void build_top();
  void build_hero_bar();
  Task smoke_test();
  Task capture();

  PictureArea *hero_ = nullptr, *portrait_ = nullptr;
  Button* plus_ = nullptr;
  Label* hero_title_ = nullptr;
  Handle<Control> modal_;
};
