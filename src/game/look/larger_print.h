// Pages are laid out for a desktop. On a small window, as on a phone, their words grow to the height of print where there is room for it:
// within their own box, and without touching what stands beside them. What looked alike still does.
#pragma once

class Item;

namespace larger_print {

void grow(Item& page);        // complete, and in its window; nothing on a larger one

}  // namespace larger_print
