// The pack from which drawn cards come, and the light behind it: gold when something rare is inside, else green. The page
// that opens it drives both, by how far the pack is torn and how strong the light is.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/controls/panel.h"

class CardPack : public Control {
 public:
  explicit CardPack(Rect at);
  Shown<double> tear{*this, 0.0};               // 0: closed, 1: its upper part flies off

 protected:
  void draw(Canvas& canvas) override;

 private:
  const Picture picture_;
};

class MachineLight : public Control {
 public:
  MachineLight(Vec2 room, bool rare);           // in the middle of so much room
  double strength = 0;                          // 1: it burns; more while the rare thing comes out

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  const bool rare_;
  ColorArea* rays_;
  double age_ = 0;
};
