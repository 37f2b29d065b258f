// Who was signed in on this device, and how they get back in. The file holds a token and the key of the device's guest: only
// its owner can read it, and what it says is shown and logged nowhere.
#pragma once
#include <string>
#include "base/value.h"

namespace account_file {

Value read();                       // by name; empty when nobody has signed in yet
// The rest stays; a name without a value is forgotten. False: the disk refuses, and it holds only until the game ends.
bool keep(const Value& changes);
void keep_rest();                   // what the disk has refused so far, once more
std::string device();               // what the server knows this device by; made when it is first asked for

}  // namespace account_file
