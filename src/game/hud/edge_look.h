// What lies along the upper edge of the battlefield: bright slips by day, slate by night, so that it can be read before any sky.
#pragma once
#include "engine/controls/button.h"

namespace edge_look {

struct Tones { Color card, rim, text, muted; };
const Tones& tones();                                  // of the theme that is on

BoxStyle slip(float radius);
void dress(Button& button, float radius = 16);

}  // namespace edge_look
