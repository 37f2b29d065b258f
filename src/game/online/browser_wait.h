// Signing in goes on in the browser: the game opens the page there and asks the server until it knows how that ended.
#pragma once
#include <string>
#include "base/locale.h"
#include "base/task.h"
#include "base/value.h"

class SignIn;

namespace browser_wait {

// Either the server's reply (a one-time code in `login`, or `linked`), or what went wrong; neither when the player gave up.
struct Outcome { Value reply; Text problem; };
TaskOf<Outcome> ask(SignIn& sign_in, std::string hand_off, std::string address);

Text problem(const std::string& reason);  // in the player's words

}  // namespace browser_wait
