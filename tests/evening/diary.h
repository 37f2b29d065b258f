// The story of an evening. What a player did is kept line by line, and told when something was wrong, with a picture of the moment.
#pragma once
#include <deque>
#include <set>
#include <string>

class Device;

class Diary {
 public:
  explicit Diary(Device& device) : device_(device) {}

  void note(const std::string& line);
  std::string latest() const { return lines_.empty() ? "" : lines_.back(); }
  // Fails the test and tells how it came about. The same fault is told once, however often it is met.
  void complain(const std::string& fault);
  size_t complaints() const { return told_.size(); }
  std::string chapter;                      // what the player is after; stands before each line

 private:
  std::string picture();
  Device& device_;
  std::deque<std::string> lines_;           // the latest
  std::set<std::string> told_;
};
