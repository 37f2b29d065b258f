#include "base/package.h"
#include <cstdlib>
#include <map>
#include <set>
#include <physfs.h>
#include "base/files.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/module_state.h"
#include "base/must.h"
#include "base/text.h"

namespace package {
namespace {

struct Documents {
  std::map<std::string, Value, std::less<>> kept, pretended;
  std::set<std::string, std::less<>> found;  // files that are here: pages ask for the same ones all the time
  Value expected = Value::dict();
};
ModuleState<Documents> documents;

void forget_files() {
  documents->kept.clear();
  documents->found.clear();
}

// What was looked for in vain may have come; the rest is as it was.
void look_again() { std::erase_if(documents->kept, [](const auto& entry) { return entry.second.empty(); }); }

void ready() { if (!PHYSFS_isInit()) open(nullptr); }

}  // namespace

std::string home(std::string_view name) {
  const char* chosen = std::getenv("TRELVO_HOME");
  std::string folder = chosen && *chosen ? chosen : TRELVO_HOME;
  return name.empty() ? folder : folder + "/" + std::string(name);
}

void open(const char* program) {
  if (PHYSFS_isInit()) return;
  if (!must(PHYSFS_init(program) != 0, "the package reader starts")) return;
  PHYSFS_permitSymbolicLinks(1);  // to refuse them it would look at each folder on the way to a file, every time
  // An installed game carries one pack beside the program. In a checkout, what a build wrote goes over what it is written from.
  std::string beside = PHYSFS_getBaseDir(), pack = beside + "trelvo.pack", shown = beside + "shown.pack";
  if (files::exists(pack) && mount(pack, Where::UNDER)) {
    if (files::exists(shown)) mount(shown, Where::UNDER);  // pictures that a browser's page has shown already
    return;
  }
  mount(home("build/documents"), Where::UNDER);
  mount(home("content"), Where::UNDER);
  mount(home("build/package"), Where::UNDER);
}

bool mount(const std::string& path, Where where) {
  ready();
  if (!PHYSFS_mount(path.c_str(), nullptr, where == Where::UNDER)) {
    journal::warn("Cannot mount " + path + ": " + PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode()));
    return false;
  }
  where == Where::UNDER ? look_again() : forget_files();
  return true;
}

bool unmount(const std::string& path) {
  ready();
  forget_files();
  return PHYSFS_unmount(path.c_str()) != 0;
}

bool owns(std::string_view path) { return text::begins(path, "data/") || text::begins(path, "assets/"); }

bool has(std::string_view path) { return here(path) || documents->expected.has(path); }

bool here(std::string_view path) {
  ready();
  if (documents->pretended.count(path) || documents->found.count(path)) return true;
  std::string name(path);
  PHYSFS_Stat stat;  // a folder is none of the game's files, and the empty path is one
  if (!PHYSFS_stat(name.c_str(), &stat) || stat.filetype == PHYSFS_FILETYPE_DIRECTORY) return false;
  documents->found.insert(std::move(name));
  return true;
}

void expect(Value sizes_by_path) { documents->expected = std::move(sizes_by_path); }
Value on_its_way(std::string_view path) { return documents->expected[path]; }

std::optional<std::string> read(std::string_view path) {
  ready();
  PHYSFS_File* file = PHYSFS_openRead(std::string(path).c_str());
  if (!file) return std::nullopt;
  std::string bytes(size_t(std::max<PHYSFS_sint64>(PHYSFS_fileLength(file), 0)), '\0');
  PHYSFS_sint64 got = PHYSFS_readBytes(file, bytes.data(), bytes.size());
  PHYSFS_close(file);
  if (got != PHYSFS_sint64(bytes.size())) return std::nullopt;
  return bytes;
}

int64_t size(std::string_view path) {
  ready();
  PHYSFS_Stat stat;
  return PHYSFS_stat(std::string(path).c_str(), &stat) ? int64_t(stat.filesize) : -1;
}

std::vector<std::string> list(std::string_view folder) {
  ready();
  std::string below(folder);
  if (!text::ends(below, "/")) below += '/';
  std::set<std::string> names;
  char** all = PHYSFS_enumerateFiles(below.c_str());
  for (char** name = all; name && *name; name++) if (here(below + *name)) names.insert(*name);
  PHYSFS_freeList(all);
  for (const auto& [path, document] : documents->pretended) if (text::begins(path, below) && path.find('/', below.size()) == std::string::npos) names.insert(path.substr(below.size()));
  return {names.begin(), names.end()};
}

void read_again() { forget_files(); }

Value document(std::string_view path) {
  if (auto it = documents->pretended.find(path); it != documents->pretended.end()) return it->second;
  if (auto it = documents->kept.find(path); it != documents->kept.end()) return it->second;
  auto text = read(path);
  auto value = text ? json::read(*text) : std::nullopt;
  if (text && !value) journal::warn("Not valid JSON: " + std::string(path));
  return documents->kept[std::string(path)] = value.value_or(Value::dict());
}

void pretend(std::string_view path, Value document) { documents->pretended[std::string(path)] = std::move(document); }

}  // namespace package
