// A WebSocket to the server: texts in both directions, read when it suits the caller.
#pragma once
#include <memory>
#include <optional>
#include <string>

class Socket {
 public:
  enum State { CONNECTING, OPEN, CLOSING, CLOSED };
  explicit Socket(const std::string& url, size_t most_waiting = 1'048'576);  // ws or wss; may be CLOSED at once
  ~Socket();
  Socket(const Socket&) = delete;

  State state() const;
  void poll();                          // moves everything along; never waits
  bool send(const std::string& text);   // false when it was not taken
  std::optional<std::string> receive(); // the next text, in order
  void close();

  struct Inside;
  struct Preparation;

 private:
  std::unique_ptr<Inside> inside_;
};
