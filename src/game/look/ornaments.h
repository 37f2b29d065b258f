// Small things that are drawn, not painted: rings, a spinner, pulses and the shadow under an item.
#pragma once
#include "engine/controls/control.h"

class ItemShadow : public Control {
 public:
  static ItemShadow& attach(Node& parent, Rect at);

 protected:
  void draw(Canvas& canvas) override;
};

Drawing& tick(Node& parent, Vec2 middle, float radius);  // a green disc with a white tick: done, taken
Drawing& chosen_tick(Node& parent, Vec2 middle);         // a golden one: chosen among several

class LevelRing : public Control {
 public:
  LevelRing();
  Shown<Color> ground{*this, WHITE};             // the theme's at first
  Shown<double> progress{*this, 0.0};            // 0 to 1
  Shown<bool> show_tip{*this, false};
  Shown<Color> progress_color{*this, rgb(0x6bcf61)};

 protected:
  void draw(Canvas& canvas) override;
};

class LoadSpinner : public Control {
 public:
  static constexpr const char* NAME = "LoadSpinner";
  static LoadSpinner& add(Control& parent, float radius = 30, Color tint = WHITE);  // in its middle

 protected:
  void enter() override;
  void draw(Canvas& canvas) override;

 private:
  float radius_ = 30;
  Color tint_ = WHITE;
};

class PortalRing : public Control {              // the wave and its time
 public:
  static constexpr Color LAVENDER = rgb(0xc6b4f2);
  Shown<double> progress{*this, 0.0};
  Shown<int> gem_count{*this, 0}, gem_lit{*this, 0};  // the last gem is the boss

 protected:
  void draw(Canvas& canvas) override;
};

class ShopRing : public Control {                // until the run's shop changes its goods
 public:
  ShopRing();
  Shown<Color> ground{*this, WHITE};             // the theme's at first
  double progress() const { return progress_; }
  void set_progress(double progress);            // steps too small to be seen draw nothing

 protected:
  void draw(Canvas& canvas) override;

 private:
  double progress_ = 1;
};

class UpgradePulse : public Control {            // an upgrade can be paid
 public:
  UpgradePulse();
  bool enabled() const { return updating; }
  void set_enabled(bool enabled);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  double clock_ = 0;
};

class AutoSkillBorder : public Control {         // a skill that casts itself
 public:
  AutoSkillBorder();
  bool active() const { return updating; }
  void set_active(bool active);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  double clock_ = 0;
};
