// A server on the loopback address, which answers with functions. It has no thread of its own: whoever has one polls it, ./server
// in its loop and tests once a frame. So routes may use the game's own rules, and delays follow the test's clock.
//
//   LoopbackServer server;
//   server.on("/health", [](auto&) { return LoopbackServer::Answer{.body = R"({"ok":true})"}; });
//   Transfer reply = http::get(server.url("/health"));
//   stage.run(0.1);
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/net/http.h"

class LoopbackServer {
 public:
  struct Call {
    std::string method, path, query, body;
    http::Headers headers;
    std::string header(std::string_view name) const;
  };
  struct Answer {
    int status = 200;
    std::string body;
    http::Headers headers;
    double delay = 0;              // seconds before anything is sent
    size_t per_frame = 0;          // a slow body: so many bytes a frame; 0: all at once
    size_t cut_after = size_t(-1); // the connection breaks after so many bytes of the body
    bool gzip = false;
    bool close = false;            // the connection is not used again
    bool silent = false;           // never answers
    bool hang_up = false;          // the connection closes without a byte
    bool twice = false;            // the same once more behind it
    bool hold = false;             // waits until a later call has been answered: replies overtake each other
  };
  using Route = std::function<Answer(const Call&)>;

  explicit LoopbackServer(int port = 0);                    // 0: any that is free
  ~LoopbackServer();
  LoopbackServer(const LoopbackServer&) = delete;

  std::string url(std::string_view path = "") const;       // "http://127.0.0.1:41234/health"
  std::string push_url(std::string_view path = "") const;  // the same as a WebSocket
  void on(std::string path, Route route) { routes_[std::move(path)] = std::move(route); }  // "" for all others, else 404
  void stop_listening();                                    // who connects now is refused
  bool listens() const { return listener_ >= 0; }           // not when somebody else has the port

  std::vector<Call> calls;         // all so far
  int connections = 0;             // opened so far
  int open() const;                // open now

  // WebSockets: every path takes them.
  void push(std::string_view text);
  std::vector<std::string> heard;  // texts from the game
  int listeners() const;
  void hang_up();                  // breaks all connections
  // Asked for each of them again and again: what it is to hear now; empty: nothing new.
  struct Listener {
    std::string said;              // its latest text
    bool leave = false;            // to be set when the connection is to end
    int64_t heard = 0;             // the rest is for whoever answers
    size_t hidden = 0;
    double next = 0, spoke = 0;
  };
  std::function<std::string(Listener&)> feed;

  void poll();                     // the stage's side, once a frame
  void wait(double seconds);       // for a program of its own: until somebody calls, and no longer
  static void poll_all();

 private:
  struct Line;
  void read(Line& line);
  void read_frames(Line& line);
  void answer(Line& line, const Call& call);
  void refuse(Line& line, int status, const std::string& reason);
  void send(Line& line, Answer answer);
  void upgrade(Line& line, const Call& call);
  void write(Line& line);

  std::map<std::string, Route> routes_;
  std::vector<std::unique_ptr<Line>> lines_;
  int listener_ = -1, port_ = 0;
  bool overtaken_ = false;         // a later call has been answered: what was held may go
};
