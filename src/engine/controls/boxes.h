// Containers that place their children: used inside lists, grids and tooltips. Gaps may be negative.
#pragma once
#include "engine/canvas/box_style.h"
#include "engine/controls/control.h"

class Row : public Control {
 public:
  explicit Row(float gap = 4) { this->gap = gap; }
  Shown<float> gap{*this};
  Shown<bool> centred{*this, false};   // its children together in the middle

  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

class Column : public Control {
 public:
  explicit Column(float gap = 4) { this->gap = gap; }
  Shown<float> gap{*this};
  Shown<bool> centred{*this, false};

  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

class Grid : public Control {
 public:
  explicit Grid(int columns, float gap_across = 4, float gap_down = 4) : columns(columns), gap_across(gap_across), gap_down(gap_down) {}
  const int columns;
  const float gap_across, gap_down;

  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

// Its child in the middle, at its minimum size.
class Centre : public Control {
 public:
  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

// Its child with room around it.
class Padding : public Control {
 public:
  explicit Padding(Sides sides) : sides(sides) {}
  const Sides sides;

  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

// A thin line between two rows.
class Separator : public Control {
 protected:
  void draw(Canvas& canvas) override;
  Vec2 content_size() const override { return {4, 4}; }
};
