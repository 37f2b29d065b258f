// The player's record as its file has it: one JSON object, a tab for each level, names sorted. A full stash is most of a
// megabyte and changes by a few words at a time, so the text of everything that stayed the same is kept and used again.
#pragma once
#include <string>
#include <unordered_map>
#include "base/value.h"

class SaveText {
 public:
  void write(const Value& record, std::string& text);  // in place of what stands there

 private:
  struct Part { Value value; std::string text; };  // "name": value, without what stands around it
  using Parts = std::unordered_map<std::string, Part>;
  const std::string& part(Parts& kept, const std::string& name, const Value& value, int depth);
  void many(const std::string& name, const Value& dict, std::string& text);

  Parts entries_, gear_;
};
