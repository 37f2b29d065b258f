// Documents that developers write while the game runs: maps and layouts. A path of the package ("data/mission_layout.json") is
// read as the game reads it and written into the checkout that it plays from; every other path is one on the disk.
#pragma once
#include "base/file_batch.h"
#include "base/value.h"

namespace document_files {

constexpr size_t LARGEST = 2'000'000;                // bytes; what is longer is none of ours

std::string below(const std::string& folder, const std::string& name);
std::vector<std::string> list(const std::string& folder);  // the names of its documents, in text order
bool has(const std::string& path);
Value read(const std::string& path);                 // an empty dictionary when it is missing, too long or no JSON object

std::optional<file_batch::Failure> write(const Value& documents_by_path);  // all of them, or none
std::optional<file_batch::Failure> write(std::vector<file_batch::Draft> drafts);  // the same with files of any kind
file_batch::Draft draft(const std::string& path, const Value& document);

}  // namespace document_files
