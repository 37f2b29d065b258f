// Tickets with a notch at each side: the tabs of the EVENT group look like them.
#pragma once

class Button;
class Control;

namespace coupon {

void dress(Button& tab, bool open);  // once it is known whether it can be pressed
void lay(Control& card, float tear);  // a large one, perforated at that height: what stands on the card lies on it

}  // namespace coupon
