// The pack from which drawn cards come, and the light behind it: gold when something rare is inside, else green. The page
// that opens it drives both, by how far the pack is torn and how strong the light is.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/controls/panel.h"

class CardPack : public Control {
 public:
  CardPack(Rect at, bool rare);
  Shown<double> tear{*this, 0.0};               // 0: closed, 1: its upper part has flown off
  Shown<double> rise{*this, 0.0};               // how far its cards look out, 0 to 1

 protected:
  void draw(Canvas& canvas) override;

 private:
  void draw_cards(Canvas& canvas) const;
  const Picture picture_, back_;                // of the cards that look out of it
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
