// Tickets with a notch at each side: the tabs of the EVENT group look like them.
#pragma once

class Button;

namespace coupon {

void dress(Button& tab, bool open);  // once it is known whether it can be pressed

}  // namespace coupon
