// All tooltips: a card of glass that follows the pointer after a short rest, in the size that the player chose. Controls
// say what it shows with their tip. One that has more to say gets a card, or builds one itself (Control::build_tip): it is
// laid out in the units of a page and drawn as large as the screen allows.
#pragma once
#include <functional>
#include "base/locale.h"

class Column;
class Control;
class Pages;

namespace glass_tooltips {

inline constexpr const char* NAME = "CanvasTips";
inline constexpr const char* AT_ONCE = "tip_at_once";  // a control's mark: nobody has to rest on it first
inline constexpr const char *ABOVE_POINTER = "tip_above", *ON_CONTROL = "tip_on_control";  // marks of a tip that does not stand below the pointer
void install(Pages& game);   // the game's styles, and the layer above its pages

// A card of rows, filled each time it is shown. `name` says what it is about.
void card(Control& control, Text name, std::function<void(Column& rows)> fill);

}  // namespace glass_tooltips
