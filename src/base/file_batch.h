// Files that belong together, written as one: when this answers nothing all of them are new, else all are as they were. Each lies
// whole beside its place before the first one takes it, and what stood there is kept as PATH.bak.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace file_batch {

struct Draft { std::string path, bytes; };
struct Failure { std::string words, path; };  // for a developer, and the file that it began with

std::optional<Failure> save(const std::vector<Draft>& drafts);

}  // namespace file_batch
