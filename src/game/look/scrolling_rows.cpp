#include "game/look/scrolling_rows.h"
#include "engine/controls/scroll.h"

Column& scrolling_rows(Node& parent, Rect at, float gap) {
  Scroll& list = parent.add<Scroll>();
  list.place(at);
  Column& rows = list.content().add<Column>(gap);
  rows.hold({0, 0, 1, 0});
  return rows;
}
