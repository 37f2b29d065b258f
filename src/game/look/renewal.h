// Some pages show what happens elsewhere: somebody asks to join the guild, an event begins, a new day comes. They are built anew
// while they are open, but never under the player's hands: not while a text is half written there, a question is open or
// anything is held. Whatever rebuilds a page or a part of it without having been pressed asks here.
#pragma once
#include "base/task.h"
#include "engine/controls/control.h"

namespace renewal {

// Runs `build` as soon as the player is in the middle of nothing on `part`: all that it replaces. A later one takes its place
// while it waits, and it is dropped when `part` goes.
void when_free(Control& part, Action build);
bool in_hand(const Control& part);
bool half_done(const Control& part);             // the same, but for a button or finger that is only just down

// Something half done that no field and no question shows, like a choice that is still to be confirmed: while it stands, the page does.
void keep(Control& half_done);

}  // namespace renewal
