// The way back through the pages: which ones led to the open page, and how each is built again. The game asks it for
// every page that it opens; moving about inside one page (the same key again) does not lengthen the way.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "base/geometry.h"
#include "base/task.h"

class Node;

class MenuHistory {
 public:
  static constexpr size_t MOST = 32;
  struct Entry { std::string key; Action rebuild; std::vector<Vec2> lists = {}; bool home = false; };  // lists: how far they were scrolled

  void route(std::string key, Action rebuild);  // what the next page to open is
  bool commit(const std::string& title);        // a page opens: another than before? One without a route is a dialog that is never rebuilt
  void note_lists(std::vector<Vec2> offsets);   // of the open page, before another takes its place; it finds them again
  void put_lists(Node& page) const;             // of the open page, as they come: where they were. One that has moved already stays
  Action back();                                // leaves the newest page; how to build the one before, or nothing
  bool restores() const { return restoring_; }  // that one has not come yet
  void begin_here();                            // no way leads back beyond the open page
  void make_home();                             // nothing lies beneath the open page: what opens over it closes to it
  bool fall_home();                             // such a page is before the open one: the next way back leads there
  void clear();
  const std::vector<Entry>& entries() const { return entries_; }  // the newest is the open page

 private:
  std::vector<Entry> entries_;
  std::optional<Entry> pending_;
  bool restoring_ = false;                      // a page before is being rebuilt: it takes its own place
};
