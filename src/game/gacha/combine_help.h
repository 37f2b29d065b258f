// "How fusion works": a card over the Combine page, with the numbers by which it does.
#pragma once
#include <string>
#include "game/look/pages.h"

namespace combine_help { void open(Pages& game, Panel& page, const std::string& mode); }  // nothing while it is open
