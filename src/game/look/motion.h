// How pages move: one opens with a small spring, its rows follow each other, its loud button glints and sinks under a press.
// Pages have all this by themselves. What they move on purpose (a drawer, a card, a grid that was filled anew) they ask for
// here. A page at rest costs nothing.
#pragma once
#include <string>
#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"

namespace motion {

bool on();
void set_on(bool on);                             // off: all stands where it belongs at once

// How long whatever covers the game takes to come and to go, in seconds. Who moves something of their own takes these.
constexpr double COMES = 0.15, GOES = 0.12;

void spring(Control& content);                    // a page opens: from a little smaller to its own size
// A question, a reward, a help card: what lies behind steps back while the card springs up. It fades when it goes, and until then
// it keeps a second press from what it covers; who looks for it finds it no longer.
void come(Item& cover, Control& card);
void go(Item& cover);
void drop_in(Item& note);                         // a notice comes from above; it goes like the others
void arrive(Item& item, Vec2 from, double seconds = 0.25);  // from so far beside its place: a drawer that rises, a frame from the left
// They appear, each a moment after the one before; however many there are, the last comes within that time.
constexpr double UNHURRIED = 0.2, BRISK = 0.08;
void one_by_one(const std::vector<Item*>& items, double within = UNHURRIED);
// Whatever stands on it in rows or cells: three or more things of one size. Where the pressed one stands among them, nothing blinks.
void rows_one_by_one(const Node& page, double within = UNHURRIED, const std::string& pressed = "");

void call(Button& button);                        // the one that shall be pressed: light crosses it now and then

}  // namespace motion
