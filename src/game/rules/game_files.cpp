#include "game/rules/game_files.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"

namespace game_files {
namespace {

constexpr const char* DOCUMENTS = "data/documents.json";  // the names of all
constexpr const char* PICTURES = "data/pictures.json";    // their sizes; a browser has none, for it gets its files whole

bool sound(const std::string& path) {
  const Value document = package::document(path);
  return document.is_list() || !document.empty();
}

// Where a developer has published a map anew, its picture lies in their checkout and goes over the listed one.
bool drawn_anew(const std::string& path) { return files::exists(package::home("content/" + path)); }

}  // namespace

std::vector<std::string> faults() {
  std::vector<std::string> faults;
  if (!sound(DOCUMENTS)) faults.push_back(std::string("Missing data file: ") + DOCUMENTS);
  for (const Value& name : package::document(DOCUMENTS).items()) {
    const std::string path = "data/" + name.text();
    if (!package::has(path)) faults.push_back("Missing data file: " + path);
    else if (!sound(path)) faults.push_back("Invalid JSON object: " + path);
  }
  if (edition().web) return faults;
  const auto list = package::read(PICTURES);
  if (!list) {
    faults.push_back(std::string("Missing data file: ") + PICTURES);
    return faults;
  }
  const Value pictures = json::read_object(*list);
  if (pictures.empty()) faults.push_back(std::string("Invalid JSON object: ") + PICTURES);
  for (const auto& [path, bytes] : pictures.entries()) if (package::size(path) != bytes.whole() && !drawn_anew(path)) faults.push_back("Missing or damaged picture: " + path);
  return faults;
}

}  // namespace game_files
