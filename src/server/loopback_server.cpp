/*
 * Serves HTTP and WebSocket clients on the loopback address from inside poll(), with no threads or
 * locks of its own. A pass accepts new lines, then reads, feeds and writes each one, and removes
 * the broken ones last. A request travels from Line::in through read() to a route or to upgrade(),
 * and the reply waits in Line::out until write() lets it go. An Answer's settings can delay, hold,
 * repeat, cut or portion that reply, or end the line. Open servers also stand in one shared list,
 * through which poll_all() reaches them.
 */
#include "server/loopback_server.h"
#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <fcntl.h>
#include <libwebsockets.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <zlib.h>
#include "base/clocks.h"
#include "base/must.h"
#include "base/text.h"

// One client's connection, with the bytes received but not yet used and those not yet sent. It
// owns the socket, so removing a Line from lines_ closes it and drops whatever was still unsent.
struct LoopbackServer::Line {
  int socket;
  std::string in, out;
  size_t due = 0;              // there is nothing to read before so many bytes have come
  double not_before = 0;       // nothing is sent before that
  // Most bytes that one call of write() sends; 0 sets no limit.
  size_t per_frame = 0;
  // `broken` marks the line for removal at the end of the pass, `push` means it speaks WebSocket
  // frames now, and `held` keeps its output back until another answer overtakes it.
  bool close_when_sent = false, broken = false, push = false, held = false;
  LoopbackServer::Listener listener;
  bool listens() const { return out.size() <= 1'000'000; }  // who does not is not heard either, until they do
  explicit Line(int socket) : socket(socket) {}
  ~Line() { ::close(socket); }
};

namespace {

constexpr size_t MOST_HEAD = 32'000, MOST_BODY = 1'000'000;  // bytes of one request
constexpr size_t MOST_LINES = 500;                           // of a crowd, whoever came first has to go

// Plain pointers, entered by the constructor and removed by the destructor, so a server has to
// stay at its address while it lives.
std::vector<LoopbackServer*> all;

std::string zipped(const std::string& plain) {
  z_stream stream{};
  // 15 + 16 asks zlib for its largest window and a gzip wrapper, which is what "Content-Encoding:
  // gzip" promises. deflateBound() gives room for the worst case, so a single deflate() call can
  // finish.
  deflateInit2(&stream, 6, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
  std::string packed(deflateBound(&stream, uLong(plain.size())) + 32, '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(plain.data())), stream.avail_in = uInt(plain.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data()), stream.avail_out = uInt(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

// A name that leads here could be anybody's: his page would then speak to this server as if it were its own.
bool is_of_this_machine(const std::string& host) {
  // Cuts off the port: "localhost:8080" becomes "localhost". A missing Host header arrives here
  // empty and is refused.
  const std::string name = host.substr(0, host.rfind(':'));
  return name == "127.0.0.1" || name == "localhost";
}

// One whole, unmasked WebSocket frame. Sizes below 126 fit into the second byte; 126 or 127 there
// announces 2 or 8 further bytes, highest first. So 300 is written as 126, 1, 44.
std::string frame(int kind, std::string_view text) {
  std::string frame(1, char(0x80 | kind));
  size_t size = text.size();
  int bytes = size < 126 ? 0 : size < 65536 ? 2 : 8;
  frame += char(bytes == 0 ? size : bytes == 2 ? 126 : 127);
  for (int i = bytes - 1; i >= 0; i--) frame += char(size >> (8 * i) & 255);
  return frame.append(text);
}

}  // namespace

std::string LoopbackServer::Call::header(std::string_view name) const {
  // HTTP header names do not depend on case. Of repeated headers the first one counts.
  for (auto& [one, value] : headers) if (text::lower(one) == text::lower(name)) return value;
  return {};
}

LoopbackServer::LoopbackServer(int port) {
  listener_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int on = 1;
  ::setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(uint16_t(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  bool ready = ::bind(listener_, reinterpret_cast<sockaddr*>(&address), size) == 0 && ::listen(listener_, 64) == 0;
  // Port 0 lets the system choose a free one, and failing then is an error. A given port may be
  // taken already: the server then stays without a listener, and port_ keeps the number asked for,
  // since getsockname() changes nothing on a closed descriptor.
  must(ready || port, "a test can open a server on the loopback address");
  if (!ready) stop_listening();
  ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
  port_ = ntohs(address.sin_port);
  ::fcntl(listener_, F_SETFL, O_NONBLOCK);
  all.push_back(this);
}

LoopbackServer::~LoopbackServer() {
  stop_listening();
  std::erase(all, this);
}

// Lines already open live on. The -1 left behind makes a second call do nothing and keeps poll()
// from accepting.
void LoopbackServer::stop_listening() { if (listener_ >= 0) ::close(std::exchange(listener_, -1)); }
std::string LoopbackServer::url(std::string_view path) const { return "http://127.0.0.1:" + std::to_string(port_) + std::string(path); }
std::string LoopbackServer::push_url(std::string_view path) const { return "ws://127.0.0.1:" + std::to_string(port_) + std::string(path); }
int LoopbackServer::open() const { return int(lines_.size()); }
int LoopbackServer::listeners() const { return int(std::count_if(lines_.begin(), lines_.end(), [](auto& line) { return line->push; })); }
// Not to be called from a route or feed, because poll() is still using the lines then.
void LoopbackServer::hang_up() { lines_.clear(); }
void LoopbackServer::push(std::string_view text) { for (auto& line : lines_) if (line->push) line->out += frame(1, text); }
// A route or feed must not create or destroy a server, since that would change the list being
// walked here.
void LoopbackServer::poll_all() { for (LoopbackServer* server : all) server->poll(); }

void LoopbackServer::poll() {
  // The listener does not block, so accept4() returns -1 once nobody is waiting, and that ends the
  // loop.
  for (int socket; listener_ >= 0 && (socket = ::accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
    ::fcntl(socket, F_SETFL, O_NONBLOCK);
    int on = 1;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    lines_.push_back(std::make_unique<Line>(socket));
    connections++;
    if (lines_.size() > MOST_LINES) lines_.erase(lines_.begin());
  }
  for (auto& line : lines_) {
    const bool listens = line->listens();
    if (listens) read(*line);
    // Comes after read(), so the feed already sees what the listener said in this pass, and its
    // news can go out with the write() below. `leave` ends the line before that write.
    if (listens && line->push && feed) {
      const std::string news = feed(line->listener);
      if (!news.empty()) line->out += frame(1, news);
      line->broken |= line->listener.leave;
    }
    write(*line);
  }
  // Released only after the loop, so the overtaking answer had its turn to be written first; the
  // held ones follow in a later pass.
  if (std::exchange(overtaken_, false)) for (auto& line : lines_) line->held = false;
  std::erase_if(lines_, [](auto& line) { return line->broken; });
}

void LoopbackServer::wait(double seconds) {
  std::vector<pollfd> all = {{listener_, POLLIN, 0}};
  // Asks about writing only where output may go out, because an idle socket is nearly always
  // writable and would end the wait at once. A listener of -1 is ignored by poll().
  for (auto& line : lines_) all.push_back({line->socket, short((line->listens() ? POLLIN : 0) | (line->out.empty() || line->held ? 0 : POLLOUT)), 0});
  ::poll(all.data(), all.size(), int(seconds * 1000));
}

void LoopbackServer::read(Line& line) {
  char bytes[65536];
  // Reads until nothing more is there (-1) or the buffer could hold the largest request. 0 means
  // that the other side has closed, and the line goes without an answer.
  for (ssize_t got; line.in.size() < MOST_HEAD + 4 + MOST_BODY && (got = ::recv(line.socket, bytes, sizeof bytes, 0)) != -1;) {
    line.broken = got == 0;
    if (line.broken) return;
    line.in.append(bytes, size_t(got));
  }
  if (line.push) return read_frames(line);
  if (line.in.size() < line.due) return;
  size_t end = line.in.find("\r\n\r\n");
  // Without an end of the head `end` is the largest size_t, so the bytes so far are measured
  // instead: a head that never ends breaks the line once it passes MOST_HEAD.
  line.broken = std::min(end, line.in.size()) > MOST_HEAD;
  if (line.broken || end == std::string::npos) return;
  Call call;
  auto rows = text::split(std::string_view(line.in).substr(0, end), "\r\n");
  auto words = text::split(rows[0], " ");
  if (words.size() < 2) { line.broken = true; return; }
  size_t question = words[1].find('?');
  call.method = words[0], call.path = words[1].substr(0, question);
  if (question != std::string::npos) call.query = words[1].substr(question + 1);
  for (size_t i = 1; i < rows.size(); i++) if (size_t colon = rows[i].find(':'); colon != std::string::npos) call.headers.emplace_back(rows[i].substr(0, colon), text::trim(rows[i].substr(colon + 1)));
  const size_t length = size_t(text::to_whole(call.header("content-length")));
  if (length > MOST_BODY) return refuse(line, 413, "Request too large");
  if (!is_of_this_machine(call.header("host"))) return refuse(line, 403, "Invalid request");
  // With a blank line at 100 and a body of 50 bytes, 154 are due. Until they have come, the check
  // above returns early and the head is not parsed again.
  line.due = end + 4 + length;
  if (line.in.size() < line.due) return;
  call.body = line.in.substr(end + 4, length);
  // Takes out just this request and resets `due`. Bytes of a following one stay for the next
  // read().
  line.in.erase(0, std::exchange(line.due, 0));
  calls.push_back(call);
  if (text::lower(call.header("upgrade")) == "websocket") upgrade(line, call); else answer(line, call);
}

void LoopbackServer::answer(Line& line, const Call& call) {
  auto route = routes_.find(call.path);
  // The route with the empty path answers for every path that has none of its own.
  if (route == routes_.end()) route = routes_.find("");
  send(line, route != routes_.end() ? route->second(call) : Answer{.status = 404, .body = "{}"});
}

// Whatever else it has to say is not heard.
void LoopbackServer::refuse(Line& line, int status, const std::string& reason) {
  line.in.clear();
  // No buffer reaches this size, so read() stops at its check of `due` until the line is closed.
  line.due = size_t(-1);
  send(line, {.status = status, .body = "{\"error\": \"" + reason + "\"}", .headers = {{"Content-Type", "application/json"}}, .close = true});
}

void LoopbackServer::send(Line& line, Answer answer) {
  line.broken = answer.hang_up;
  // A silent answer leaves the line open with nothing queued, and does not count as overtaking a
  // held one.
  if (answer.silent || answer.hang_up) return;
  line.held = answer.hold;
  overtaken_ |= !answer.hold;
  // Has to come before the head is built, as Content-Length counts the packed bytes.
  if (answer.gzip) answer.body = zipped(answer.body), answer.headers.emplace_back("Content-Encoding", "gzip");
  if (answer.close) answer.headers.emplace_back("Connection", "close");
  std::string out = "HTTP/1.1 " + std::to_string(answer.status) + " Answer\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\n";
  for (auto& [name, value] : answer.headers) out += name + ": " + value + "\r\n";
  // Content-Length still names the full body when cut_after shortens it, so the client misses
  // bytes, and the line closes after what was sent.
  for (int times = answer.twice ? 2 : 1; times > 0; times--) line.out += out + "\r\n" + answer.body.substr(0, answer.cut_after);
  line.not_before = clocks::running() + answer.delay;
  line.per_frame = answer.per_frame;
  line.close_when_sent = answer.close || answer.cut_after < answer.body.size();
}

void LoopbackServer::write(Line& line) {
  if (line.broken || line.held || clocks::running() < line.not_before) return;
  while (!line.out.empty()) {
    size_t most = line.per_frame ? std::min(line.per_frame, line.out.size()) : line.out.size();
    // MSG_NOSIGNAL turns writing to a closed connection into an error; otherwise SIGPIPE could end
    // the whole process.
    ssize_t sent = ::send(line.socket, line.out.data(), most, MSG_NOSIGNAL);
    line.broken = sent < 0 && errno != EAGAIN && errno != EINTR;
    if (sent <= 0) return;
    line.out.erase(0, size_t(sent));
    // One portion per pass: 1000 bytes at 100 per frame need at least ten calls.
    if (line.per_frame) break;
  }
  line.broken |= line.out.empty() && line.close_when_sent;
}

// ---- WebSockets ----

void LoopbackServer::upgrade(Line& line, const Call& call) {
  // The handshake of the WebSocket standard: the client's key and this fixed text, hashed with
  // SHA-1 and sent back in Base64, prove that the server understood the request.
  std::string key = call.header("sec-websocket-key") + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
  unsigned char digest[20];
  lws_SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), digest);
  char accept[64] = "";
  lws_b64_encode_string(reinterpret_cast<const char*>(digest), 20, accept, sizeof accept);
  line.out += "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: " + std::string(accept) + "\r\n\r\n";
  // From now on read() takes the line's bytes as frames, and push() and the feed reach it.
  line.push = true;
}

void LoopbackServer::read_frames(Line& line) {
  for (;;) {
    const auto* b = reinterpret_cast<const unsigned char*>(line.in.data());
    // The shortest client frame has 2 bytes of head and 4 of mask. This also covers the two size
    // bytes read below.
    if (line.in.size() < 6) return;
    size_t size = b[1] & 127, at = 2;
    // A size of 126 means that the real one follows in two bytes: 1 and 0 give 256, and the mask
    // then starts at byte 4.
    if (size == 126) size = size_t(b[2]) << 8 | b[3], at = 4;
    if (line.in.size() < at + 4 + size) return;
    std::string text = line.in.substr(at + 4, size);
    // Clients mask their text; XOR with the same four bytes in turn restores it.
    for (size_t i = 0; i < size; i++) text[i] = char(static_cast<unsigned char>(text[i]) ^ b[at + i % 4]);
    int kind = b[0] & 15;
    line.in.erase(0, at + 4 + size);
    // Text (1) is kept, a ping (9) gets a pong (10) with the same content, and a close (8) is
    // echoed before the line ends.
    if (kind == 1) heard.push_back(line.listener.said = text);
    if (kind == 9) line.out += frame(10, text);
    if (kind == 8) line.out += frame(8, text), line.close_when_sent = true;
  }
}
