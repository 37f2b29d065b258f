// A button that hands out a reward: green, with a breathing golden halo and three sparkles that run around it, while it
// can be pressed. Buttons captioned "Claim", "Claim All", "Collect" and "Collect All" have it by themselves.
#pragma once
#include <array>
#include <optional>
#include "engine/canvas/beat.h"
#include "engine/controls/button.h"

class ClaimGlow : public Control {  // a child of its button, by this name; removing it gives the plain button back
 public:
  static constexpr const char* NAME = "ClaimGlow";

 protected:
  void enter() override;
  void update(double seconds) override;
  void draw(Canvas& canvas) override;
  void leave() override;

 private:
  void dress(bool on);
  Handle<Button> button_;
  double age_ = 0;
  Beat beat_{15};
  std::optional<bool> last_enabled_;
  std::array<std::optional<BoxStyle>, LOOKS> originals_;
  std::array<Color, LOOKS> inks_;
};

namespace claim_glow {
void attach(Button& button);
}
