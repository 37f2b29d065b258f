// The time of day in the game's zone (UTC+7): names its phase, and shows it in the lobby as a clock and as the light of
// the clearing.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "game/look/pages.h"

namespace day_cycle {
inline constexpr std::array<std::string_view, 7> IDS = {"predawn", "morning", "noon", "afternoon", "evening", "dusk", "night"};
inline constexpr const char* BACKGROUND = "ForestBackground";  // the lobby's picture that changes with the hours
std::string_view phase_at(double unix_time);
bool dark(std::string_view phase);
inline constexpr Color NIGHT_WASH = rgb(0xfff0d6, 0.74);       // of what light glass looks at, so that it stays light and warm
std::string picture_of(std::string_view phase);                // the clearing in its light
}

class DayCycle : public Node {  // a child of the lobby's root
 public:
  DayCycle(Pages& game, Control& lobby, Control& side) : game_(game), lobby_(lobby), side_(side) {}  // its clock stands at the side

 protected:
  void enter() override;

 private:
  void refresh();
  Pages& game_;
  Control &lobby_, &side_;
  Label* time_label_ = nullptr;
  Drawing* sign_ = nullptr;
  std::string_view current_;
  Color day_wash_;
};
