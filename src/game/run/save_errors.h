// Why what a run gave is not saved, in the player's words.
#pragma once
#include <string>
#include "base/locale.h"

namespace save_errors {

Text words(const std::string& reason);  // of a server, of the line to it, or of this device

}  // namespace save_errors
