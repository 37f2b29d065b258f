#include "game/online/server_address.h"
#include <cstdlib>
#include <cstring>
#include "base/edition.h"
#include "base/frame.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/net/http.h"
#include "engine/system/page.h"
#include "game/start/links.h"

namespace {

constexpr double PROBE_SECONDS = 1.5;

bool is_server(const http::Transfer& probe) {
  return probe.reply().ready() && probe.reply().value().result == http::Reply::DONE && json::read_object(probe.reply().value().body)["ok"].flag();
}

// A browser's page may only speak to where it came from. Whoever serves it hands on what is asked there.
std::string beside_page() { return Page::current()->run("location.origin").text() + "/api"; }
bool in_page() { return edition().web && Page::current(); }

std::string public_server() {
  const std::string server = links::server();
  return in_page() && !server.empty() ? beside_page() : server;
}

std::vector<std::string> local_servers() { return in_page() ? std::vector{beside_page()} : links::local_servers(); }

}  // namespace

ServerAddress::ServerAddress() : base(edition().developer ? "" : public_server()) {
  const char* chosen = std::getenv("ZOMBIE_ONLINE_URL");
  if (chosen && *chosen && !edition().web) base = chosen;
  if (text::ends(base, "/")) base.pop_back();
  found = edition().web ? !base.empty() : is_private(base);  // a page has been secured, or not, by whoever serves it
  if (refused()) journal::warn("The server's address has to begin with https://, but for a server on this machine");
}

bool ServerAddress::is_private(const std::string& address) {
  if (text::begins(address, "https://")) return true;
  for (const char* here : {"http://127.0.0.1", "http://localhost"}) {
    if (!text::begins(address, here)) continue;
    const std::string rest = address.substr(std::strlen(here)), port = rest.substr(0, rest.find('/'));
    return port.empty() || (port[0] == ':' && text::is_whole(port.substr(1)) && text::to_whole(port.substr(1)) > 0);  // and no "127.0.0.1:1@elsewhere"
  }
  return false;
}

Text ServerAddress::why_not() const {
  if (refused()) return both("The address of the server is not safe: it has to begin with https://. Only a server on this machine may use http://.",
                             "ที่อยู่เซิร์ฟเวอร์ไม่ปลอดภัย ต้องขึ้นต้นด้วย https:// ยกเว้นเซิร์ฟเวอร์ที่อยู่ในเครื่องนี้");
  return both("Start ./server first, then press again.", "เปิด ./server ก่อน แล้วกดอีกครั้ง");
}

bool ServerAddress::possible() const { return found || (edition().developer && base.empty()); }

TaskOf<bool> ServerAddress::find(Object& /*owner*/, ServerAddress& address) {
  if (!address.possible()) co_return false;
  if (address.found) co_return true;
  const std::vector<std::string> servers = local_servers();
  std::vector<http::Transfer> probes;
  for (const std::string& server : servers) probes.push_back(http::send({.url = server + "/health", .seconds = PROBE_SECONDS}));
  auto under_way = [&probes] { return std::any_of(probes.begin(), probes.end(), [](auto& probe) { return !probe.reply().ready(); }); };
  while (under_way() && !is_server(probes[0])) co_await next_frame();
  auto first = std::find_if(probes.begin(), probes.end(), is_server);
  address.found = first != probes.end();
  if (address.found) address.base = servers[size_t(first - probes.begin())];
  co_return address.found;
}
