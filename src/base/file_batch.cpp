#include "base/file_batch.h"
#include "base/files.h"

namespace file_batch {
namespace {

std::string beside(const std::string& path) { return path + ".tmp"; }
std::string backup(const std::string& path) { return path + ".bak"; }

std::optional<Failure> prepare(const Draft& draft) {
  const std::string& path = draft.path;
  const auto failed = [&path](const char* why) { return Failure{why + path, path}; };
  const std::string folder = path.substr(0, path.rfind('/') + 1);  // empty: where the program runs
  if (!folder.empty() && files::make_folder(folder)) return failed("Folder is not writable: ");
  // Where a batch was cut off as it put things back, this is a second name of the backup, which must not be written over.
  if (files::remove(beside(path)) || files::append(beside(path), "")) return failed("Cannot stage: ");
  if (files::write_flushed(beside(path), draft.bytes)) return failed("Write failed: ");
  if (files::exists(path) && files::keep(path, backup(path))) return failed("Backup failed: ");
  return std::nullopt;
}

// The backup takes its place by name, so that a full disk is no hindrance.
bool put_back(const std::string& path, bool was_there) {
  if (!was_there) return files::remove(path) == 0;
  return files::keep(backup(path), beside(path)) == 0 && files::move(beside(path), path) == 0;
}

}  // namespace

std::optional<Failure> save(const std::vector<Draft>& drafts) {
  std::vector<bool> was_there;
  for (const Draft& draft : drafts) {
    was_there.push_back(files::exists(draft.path));
    if (auto failure = prepare(draft)) return failure;
  }
  for (size_t i = 0; i < drafts.size(); i++) {
    if (files::move(beside(drafts[i].path), drafts[i].path) == 0) continue;
    bool restored = true;
    for (size_t done = 0; done < i; done++) restored &= put_back(drafts[done].path, was_there[done]);
    return Failure{restored ? "Save failed; previous files restored." : "Save failed; restore affected files from .bak.", drafts[i].path};
  }
  return std::nullopt;
}

}  // namespace file_batch
