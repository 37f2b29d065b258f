#include "base/document_files.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "base/text.h"

namespace document_files {

std::string below(const std::string& folder, const std::string& name) { return folder.empty() || folder.back() == '/' ? folder + name : folder + "/" + name; }

std::vector<std::string> list(const std::string& folder) {
  std::vector<std::string> names = package::owns(folder) ? package::list(folder) : files::list(folder);
  std::erase_if(names, [](const std::string& name) { return !text::ends(name, ".json"); });
  return names;
}

bool has(const std::string& path) { return package::owns(path) ? package::has(path) : files::exists(path); }

Value read(const std::string& path) {
  if (!package::owns(path)) return json::read_object(files::read(path, LARGEST).value_or(""));
  const Value document = package::size(path) > int64_t(LARGEST) ? Value() : package::document(path);
  return document.is_dict() ? document : Value::dict();
}

file_batch::Draft draft(const std::string& path, const Value& document) {
  return {path, json::write(document, json::Layout::BLANKS, json::Order::SORTED) + "\n"};
}

std::optional<file_batch::Failure> write(std::vector<file_batch::Draft> drafts) {
  for (file_batch::Draft& draft : drafts) if (package::owns(draft.path)) draft.path = package::home("content/" + draft.path);
  auto failure = file_batch::save(drafts);
  package::read_again();
  return failure;
}

std::optional<file_batch::Failure> write(const Value& documents_by_path) {
  std::vector<file_batch::Draft> drafts;
  for (const auto& [path, document] : documents_by_path.entries()) drafts.push_back(draft(path, document));
  return write(std::move(drafts));
}

}  // namespace document_files
