// A list of any length that builds only the rows that can be seen: chat, market, friends, rankings, the bag. A grid is a
// list whose rows hold several tiles.
//
// It knows nothing of what it shows. The page says how high each row is and fills it when it comes into view; once out of
// sight the row is gone, so a row keeps nothing that the page or the player's record does not know.
#pragma once
#include <functional>
#include <vector>
#include "engine/controls/scroll.h"

class SeenRows : public Scroll {
 public:
  using Height = std::function<float(int which)>;
  using Fill = std::function<void(Control& row, int which)>;  // the row has its size; it may be named anew

  // From now on it has so many rows. Called again when some have come or gone: it stays scrolled to where it was, as far
  // as there is still something to show. The heights of all rows are asked for at once.
  void show(int count, Height height, Fill fill);
  using Scroll::show;

  void renew(int which);                // its facts have changed, perhaps its height; what the player looks at stays in place
  void go_to(int which);                // scrolls until it can be seen
  int count() const { return std::max(int(tops_.size()) - 1, 0); }
  Control* row(int which) const;        // none while it is out of sight

 protected:
  void lay_out_children() override;

 private:
  struct Row { int which; Handle<Control> control; };
  void build_seen();
  void let_go(const std::function<bool(const Row&)>& goes);
  bool in_use(const Control& row) const;

  Height height_;
  Fill fill_;
  std::vector<float> tops_;             // where each row begins, and at last where the list ends
  std::vector<Row> rows_;               // those that stand
  float built_width_ = 0;
};
