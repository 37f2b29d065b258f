// The way back through the pages: which ones led to the open page, and how each is built again. The game asks it for
// every page that it opens; moving about inside one page (the same key again) does not lengthen the way.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "base/task.h"

class MenuHistory {
 public:
  static constexpr size_t MOST = 32;
  struct Entry { std::string key; Action rebuild; };

  void route(std::string key, Action rebuild);  // what the next page to open is
  void commit(const std::string& title);        // a page opens; one without a route is a dialog that is never rebuilt
  Action back();                                // leaves the newest page; how to build the one before, or nothing
  void clear();
  const std::vector<Entry>& entries() const { return entries_; }  // the newest is the open page

 private:
  std::vector<Entry> entries_;
  std::optional<Entry> pending_;
  bool restoring_ = false;                      // a page before is being rebuilt: it takes its own place
};
