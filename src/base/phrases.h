// Finds many phrases in a text at once and puts others in their place. At each place the longest phrase counts, and
// only where no ASCII letter, digit or underscore touches it on either side. Thousands of phrases cost no more than one.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Phrases {
 public:
  void add(std::string_view phrase, std::string_view by);
  bool empty() const { return answers_.empty(); }
  std::string replace(std::string_view text) const;  // the same text when none is in it

 private:
  struct Node { uint32_t first_child = 0, next = 0, answer = 0; char sign = 0; };
  uint32_t child(uint32_t node, char sign) const;
  std::vector<Node> nodes_{1};
  std::vector<std::string> answers_;
};
