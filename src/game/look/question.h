// "Are you sure?" As a page of its own, or as a card over a page that stays open. An answer counts once, however fast it
// is pressed; signed in, it runs again with what the server says, as every press does.
#pragma once
#include "game/look/pages.h"

// The golden answer is the one that Enter gives. `warns`: "yes" ends something that does not come back, so that is "no".
struct Question { Text title, words, yes = "Confirm", no = "Cancel"; bool warns = false; };

// Whichever answer opens no page of its own leads back to the page before, which is built anew.
void ask(Pages& game, Question question, Action yes, Action no = {});
// The card goes with the answer; Escape and a press beside it say no.
Control& ask_over(Pages& game, Panel& page, Question question, Action yes);
// Something that the player only has to know. Mostly it is bad news, and sounds like it.
void notice(Pages& game, Text title, Text words, Action back = {}, const char* sound = "ui_refused", Text close = "OK");
