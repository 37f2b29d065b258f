#include "game/start/links.h"
#include "base/package.h"

namespace links {
namespace {
std::string named(const char* name) { return package::document("data/build.json")["links"][name].text(); }
}  // namespace

std::string site() { return named("site"); }
std::string site_name() {
  std::string name = site();
  if (size_t scheme = name.find("://"); scheme != std::string::npos) name.erase(0, scheme + 3);
  return name.substr(0, name.find('/'));
}
std::string community() { return named("community"); }
std::string social_page() { return named("social_page"); }
std::string newest_patch(bool android) { return named(android ? "android_patch" : "windows_patch"); }
std::string terms() { return named("terms"); }
std::string privacy() { return named("privacy"); }
std::string account_deletion() { return named("account_deletion"); }

std::string server() { return named("server"); }
std::string leaderboard() { return named("leaderboard"); }
std::vector<std::string> local_servers() {
  std::vector<std::string> all;
  for (const Value& address : package::document("data/build.json")["links"]["local_servers"].items()) all.push_back(address.text());
  return all;
}

}  // namespace links
