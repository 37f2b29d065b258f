// A list of rows that scrolls up and down: what most pages with a list begin with.
#pragma once
#include "engine/controls/boxes.h"

Column& scrolling_rows(Node& parent, Rect at, float gap = 12);  // rows are added to the answer; each says how high it is
