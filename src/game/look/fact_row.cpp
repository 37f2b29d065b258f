#include "game/look/fact_row.h"
#include "engine/controls/boxes.h"

Label& fact_row(Column& rows, Text words, Text value, int size, Color ink) {
  constexpr float GAP = 16;
  Row& row = rows.add<Row>(GAP);
  row.add<Label>(std::move(words), size, ink).expands = true;
  return row.add<Label>(std::move(value), size, ink);
}
