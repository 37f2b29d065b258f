// The push channel of the web build: the browser's own WebSocket.
#include "engine/net/socket.h"
#include <emscripten.h>
#include <cstdlib>

// clang-format off
EM_JS(int, socket_open, (const char* url, int most_waiting), {
  var all = Module.sockets = Module.sockets || [];
  var one = { line: null, received: [], waiting: 0 };
  try { one.line = new WebSocket(UTF8ToString(url)); } catch (problem) { return -1; }
  one.line.onmessage = function (event) {
    if (typeof event.data !== "string") return;
    one.waiting += event.data.length;
    if (one.waiting > most_waiting) return one.line.close();
    one.received.push(event.data);
  };
  return all.push(one) - 1;
});
EM_JS(int, socket_state, (int number), { return Module.sockets[number].line.readyState; });
EM_JS(void, socket_send, (int number, const char* text), { Module.sockets[number].line.send(UTF8ToString(text)); });
EM_JS(void, socket_close, (int number), { Module.sockets[number].line.close(); });
EM_JS(void, socket_forget, (int number), { delete Module.sockets[number]; });
EM_JS(char*, socket_receive, (int number), {
  var one = Module.sockets[number], words = one.received.shift();
  if (words === undefined) return 0;
  one.waiting -= words.length;
  var size = lengthBytesUTF8(words) + 1, text = _malloc(size);
  stringToUTF8(words, text, size);
  return text;
});
// clang-format on

struct Socket::Inside { int number = -1; };

Socket::Socket(const std::string& url, size_t most_waiting) : inside_(std::make_unique<Inside>()) { inside_->number = socket_open(url.c_str(), int(most_waiting)); }
Socket::~Socket() {
  close();
  if (inside_->number >= 0) socket_forget(inside_->number);
}

Socket::State Socket::state() const { return inside_->number < 0 ? CLOSED : State(socket_state(inside_->number)); }
void Socket::poll() {}  // the browser moves it along
bool Socket::send(const std::string& text) { return state() == OPEN && (socket_send(inside_->number, text.c_str()), true); }
void Socket::close() { if (inside_->number >= 0) socket_close(inside_->number); }

std::optional<std::string> Socket::receive() {
  std::unique_ptr<char, decltype(&std::free)> text(inside_->number < 0 ? nullptr : socket_receive(inside_->number), std::free);
  if (!text) return std::nullopt;
  return std::string(text.get());
}
