// One reason for a defeat, the one that helps most to know. The beaten hero says it on the summary.
#pragma once
#include <optional>
#include "base/locale.h"

class Game;

namespace why_lost { std::optional<Text> reason(const Game& game); }
