// A warm line of light under the upper edge of a button while the pointer is over it. Every glass button has one.
#pragma once
#include "engine/controls/button.h"

class WarmGlint : public Behaviour {
 public:
  bool visible = true;                       // off for buttons that only show their ring or their picture
  double amount() const { return amount_; }  // how bright it is, 0 to 1

 protected:
  void attached() override;
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  double amount_ = 0, from_ = 0, to_ = 0, clock_ = 1;
};
