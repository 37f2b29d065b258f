// Words and an icon that rise and fade: what came in, where it came in. For pages and displays; the fight has numbers of
// its own, since it shows them by the hundred.
#pragma once
#include <string>
#include "engine/controls/label.h"

// From that point of `over`, which they neither cover for the pointer nor outlive. The label may be given another ink.
Label& rise(Node& over, Vec2 from, Text words, const std::string& icon = {}, double seconds = 1.2);
