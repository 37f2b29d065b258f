#include "game/rules/card_art.h"
#include <algorithm>
#include <string_view>
#include <unordered_map>
#include "base/module_state.h"
#include "base/package.h"
#include "base/remembered.h"
#include "base/text.h"
#include "game/rules/attribute_rules.h"

namespace card_art {
namespace {

constexpr const char* SOURCE = "/soft_glass_v1/";
constexpr int THUMBNAIL = 176, DISPLAY = 512;
constexpr const char* COPIES[] = {"/sharp_v082/", "/sharp_thumbs_v082/", "/display_v082/", "/thumbnails_v082/"};

std::string copy_in(const std::string& path, const std::string& folder) { return text::replace(path, SOURCE, folder); }

// "/fit_v082/w208/" within a path; empty when there is none.
std::string fitted_folder(const std::string& path) {
  constexpr std::string_view BEGIN = "/fit_v082/w";
  const size_t at = path.find(BEGIN);
  if (at == std::string::npos) return "";
  const size_t end = path.find_first_not_of("0123456789", at + BEGIN.size());
  return end == std::string::npos || end == at + BEGIN.size() || path[end] != '/' ? "" : path.substr(at, end + 1 - at);
}

using Categories = std::unordered_map<std::string, std::string>;  // by path
ModuleState<Remembered<Categories>> known;

}  // namespace

int fit_width(double logical_width, double window_width, double window_height) {
  const double wanted = logical_width * std::max(1.0, std::min(window_width / 1280, window_height / 720));
  const auto it = std::find_if(FIT_WIDTHS.begin(), FIT_WIDTHS.end(), [&](int width) { return width >= wanted; });
  return it == FIT_WIDTHS.end() ? FIT_WIDTHS.back() : *it;
}

std::string fit_path(const std::string& path, int width) {
  std::string folder = "/fit_v082/w" + std::to_string(width) + "/";
  if (width == THUMBNAIL) folder = "/thumbnails_v082/";  // copies of these two widths are there for other reasons
  if (width == DISPLAY) folder = "/display_v082/";
  const std::string copy = copy_in(path, folder);
  return package::has(copy) ? copy : "";
}

std::string small_path(const std::string& path) {
  if (!package::has(copy_in(path, "/display_v082/"))) return "";
  const std::string sharp = copy_in(path, "/sharp_thumbs_v082/");
  return package::has(sharp) ? sharp : copy_in(path, "/thumbnails_v082/");
}

std::string full_path(const std::string& path) {
  for (const char* folder : {"/sharp_v082/", "/display_v082/"}) if (package::has(copy_in(path, folder))) return copy_in(path, folder);
  return "";
}

std::string source_path(const std::string& copy) {
  const std::string fitted = fitted_folder(copy);
  if (!fitted.empty()) return text::replace(copy, fitted, SOURCE);
  for (const char* folder : COPIES) if (text::contains(copy, folder)) return text::replace(copy, folder, SOURCE);
  return "";
}

std::string category(const std::string& path) {
  const Value document = package::document("data/core/heroes.json");
  const Categories& all = known->from({document}, [&] {
    Categories found;
    for (const auto& hero : document["heroes"].items())
      for (const auto& [tier, art] : hero["assets"]["cards"].entries()) found[art.text()] = attribute_rules::primary(hero);
    return found;
  });
  const auto it = all.find(path);
  return it == all.end() ? "" : it->second;
}

}  // namespace card_art
