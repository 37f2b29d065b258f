#include "base/phrases.h"

namespace {
bool joins(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; }
}  // namespace

uint32_t Phrases::child(uint32_t node, char sign) const {
  for (uint32_t n = nodes_[node].first_child; n; n = nodes_[n].next) if (nodes_[n].sign == sign) return n;
  return 0;
}

void Phrases::add(std::string_view phrase, std::string_view by) {
  if (phrase.empty()) return;
  uint32_t node = 0;
  for (char sign : phrase) {
    uint32_t next = child(node, sign);
    if (!next) {
      next = uint32_t(nodes_.size());
      nodes_.push_back({0, nodes_[node].first_child, 0, sign});
      nodes_[node].first_child = next;
    }
    node = next;
  }
  answers_.emplace_back(by);
  nodes_[node].answer = uint32_t(answers_.size());
}

std::string Phrases::replace(std::string_view text) const {
  std::string out;
  size_t kept = 0;
  for (size_t at = 0; at < text.size();) {
    size_t length = 0;
    uint32_t answer = 0;
    if (at == 0 || !joins(text[at - 1])) {
      uint32_t node = 0;
      for (size_t end = at; end < text.size() && (node = child(node, text[end]));) {
        end++;
        if (nodes_[node].answer && (end == text.size() || !joins(text[end]))) answer = nodes_[node].answer, length = end - at;
      }
    }
    if (!answer) { at++; continue; }
    out.append(text, kept, at - kept).append(answers_[answer - 1]);
    at = kept = at + length;
  }
  return kept ? out.append(text, kept) : std::string(text);
}
