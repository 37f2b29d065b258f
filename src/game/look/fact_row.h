// One line of a list or a card: words at the left, their value at the right.
#pragma once
#include "engine/controls/label.h"

class Column;

// Answers the value's label.
Label& fact_row(Column& rows, Text words, Text value, int size, Color ink);
