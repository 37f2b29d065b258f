// The stand-in server as a program, for a developer's game: ./server starts it, and ./play finds it.
#include <chrono>
#include <csignal>
#include <cstdio>
#include <optional>
#include <string>
#include <string_view>
#include <sys/stat.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/package.h"
#include "base/text.h"
#include "server/stand_in.h"

namespace {

constexpr double PATIENCE = 0.25;  // seconds without a call, after which it looks whether it is to end
volatile std::sig_atomic_t ended = 0;

struct Wish {
  std::string port = "8790", database = "build/server.sqlite3";
  std::string idle = "0";          // seconds without a call, after which it ends: a game has started it, and nobody else would
  bool test = false;
};

std::optional<Wish> read_wish(int count, char** words) {
  Wish wish;
  for (int i = 1; i < count; i++) {
    const std::string_view word = words[i];
    std::string* meant = word == "--port" ? &wish.port : word == "--database" ? &wish.database : word == "--idle" ? &wish.idle : nullptr;
    if (word == "--test") wish.test = true;
    else if (meant && i + 1 < count) *meant = words[++i];
    else return std::nullopt;
  }
  return wish;
}

// Nobody looks after the server of a single game. It begins anew, and the damaged file stays beside the new one.
void spare_damaged(const std::string& file) {
  if (!Database(file).damaged()) return;
  for (const char* part : {"", "-wal", "-shm"}) if (files::exists(file + part)) files::set_aside(file + part);
}

}  // namespace

int main(int count, char** words) {
  const std::optional<Wish> wish = read_wish(count, words);
  if (!wish) {
    std::fprintf(stderr, "./server [--port 8790] [--database build/server.sqlite3] [--test]\n");
    return 1;
  }
  for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { ended = 1; });
  ::umask(0077);  // its database is nobody else's to read
  package::open(words[0]);
  const double idle = double(text::to_whole(wish->idle));
  if (idle > 0) spare_damaged(wish->database);
  StandIn server(wish->database, int(text::to_whole(wish->port)));
  const std::string& problem = server.service.database.problem();
  if (!server.wire.listens() || !problem.empty()) {
    if (!server.wire.listens()) std::fprintf(stderr, "Another program has port %s. Is a server running already?\n", wish->port.c_str());
    else std::fprintf(stderr, "The players cannot be kept in %s: %s.\n", wish->database.c_str(), problem.c_str());
    return 1;
  }
  server.service.news = package::home("src/server/news.json");
  server.service.send_mail = [](const std::string& to, const std::string& mail) { std::printf("Mail to %s: %s\n", to.c_str(), mail.c_str()); };
  server.service.of_one_game = idle > 0;
  server.tests_over_the_wire = wish->test;
  std::printf("The server answers at %s\n", server.wire.url().c_str());
  std::fflush(stdout);

  auto called = std::chrono::steady_clock::now();
  for (auto last = called; !ended && !server.service.ended;) {
    server.wire.wait(PATIENCE);
    const auto now = std::chrono::steady_clock::now();
    if (server.speed > 0) clocks::advance(std::chrono::duration<double>(now - last).count() * server.speed);
    last = now;
    server.wire.poll();
    if (!server.wire.calls.empty()) called = now;
    server.wire.calls.clear(), server.wire.heard.clear();  // they hold passwords and tokens
    if (idle > 0 && std::chrono::duration<double>(now - called).count() > idle) break;
  }
}
