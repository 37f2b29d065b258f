#include "game/look/menu_history.h"
#include <algorithm>
#include "engine/controls/scroll.h"

void MenuHistory::route(std::string key, Action rebuild) { pending_ = Entry{std::move(key), std::move(rebuild)}; }

bool MenuHistory::commit(const std::string& title) {
  Entry entry = pending_ ? std::move(*pending_) : Entry{"dialog:" + title, {}};
  pending_.reset();
  if (restoring_) {
    restoring_ = false;
    if (entries_.empty()) return true;
    entry.lists = std::move(entries_.back().lists);
    entries_.back() = std::move(entry);
    return false;
  }
  const bool another = entries_.empty() || entries_.back().key != entry.key;
  auto same = std::find_if(entries_.rbegin(), entries_.rend(), [&](const Entry& e) { return e.key == entry.key; });
  if (same != entries_.rend()) {
    entry.lists = std::move(same->lists);
    entries_.erase(same.base() - 1, entries_.end());
  }
  entries_.push_back(std::move(entry));
  if (entries_.size() > MOST) entries_.erase(entries_.begin());
  return another;
}

void MenuHistory::note_lists(std::vector<Vec2> offsets) {
  if (!entries_.empty() && !restoring_) entries_.back().lists = std::move(offsets);  // else the open page has been left already
}

void MenuHistory::put_lists(Node& page) const {
  if (entries_.empty()) return;
  size_t which = 0;
  page.each([this, &which](Node& node) {
    const std::vector<Vec2>& lists = entries_.back().lists;
    auto* list = dynamic_cast<Scroll*>(&node);
    if (!list || which >= lists.size()) return;
    if (list->offset() == Vec2()) list->set_offset(lists[which]);  // else the page has chosen where it begins
    which++;
  });
}

Action MenuHistory::back() {
  pending_.reset();
  if (!entries_.empty()) entries_.pop_back();
  while (!entries_.empty() && !entries_.back().rebuild) entries_.pop_back();
  if (entries_.empty()) return {};
  restoring_ = true;
  return entries_.back().rebuild;
}

void MenuHistory::begin_here() {
  if (entries_.size() > 1) entries_.erase(entries_.begin(), entries_.end() - 1);
}

void MenuHistory::make_home() {
  if (!entries_.empty()) entries_.back().home = true;
}

bool MenuHistory::fall_home() {
  if (entries_.empty()) return false;
  const auto home = std::find_if(entries_.rbegin() + 1, entries_.rend(), [](const Entry& entry) { return entry.home; });
  if (home == entries_.rend()) return false;
  entries_.erase(home.base(), entries_.end() - 1);
  return true;
}

void MenuHistory::clear() {
  entries_.clear();
  pending_.reset();
  restoring_ = false;
}
