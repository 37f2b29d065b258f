#include "engine/net/socket.h"
#include <atomic>
#include <deque>
#include <libwebsockets.h>
#include <netdb.h>
#include <mutex>
#include <thread>
#include "base/journal.h"
#include "base/module_state.h"
#include "base/text.h"

namespace {

struct Address { bool secure = false; std::string host, path = "/"; int port = 0; };

std::optional<Address> read_address(std::string_view url) {
  Address address;
  address.secure = text::begins(url, "wss://");
  if (!address.secure && !text::begins(url, "ws://")) return std::nullopt;
  url.remove_prefix(address.secure ? 6 : 5);
  size_t slash = url.find('/'), colon = url.substr(0, slash).rfind(':');
  std::string_view host = url.substr(0, slash);
  if (slash != std::string_view::npos) address.path = url.substr(slash);
  address.port = address.secure ? 443 : 80;
  if (colon != std::string_view::npos && host.back() != ']') {
    address.port = int(text::to_whole(host.substr(colon + 1), 0));
    host = host.substr(0, colon);
  }
  if (host.size() > 2 && host.front() == '[' && host.back() == ']') host = host.substr(1, host.size() - 2);
  address.host = host;
  if (host.empty() || address.port < 1 || address.port > 65535) return std::nullopt;
  return address;
}

}  // namespace

struct Socket::Inside {
  Address address;
  std::shared_ptr<Preparation> preparation;
  State state = CONNECTING;
  lws* line = nullptr;
  size_t most_waiting = 0, waiting = 0;
  std::string arriving;                 // a text that comes in parts
  std::deque<std::string> received, to_send;

  void connect();
  void take(const char* bytes, size_t count, bool last);
  bool write();
  void end() { state = CLOSED, line = nullptr; }
};

namespace {

int on_event(lws* line, lws_callback_reasons reason, void* user, void* bytes, size_t count) {
  auto* socket = static_cast<Socket::Inside*>(user);
  if (!socket) return 0;
  switch (reason) {
    case LWS_CALLBACK_CLIENT_ESTABLISHED:
      if (socket->state == Socket::CONNECTING) socket->state = Socket::OPEN;
      if (socket->state == Socket::CLOSING || !socket->to_send.empty()) lws_callback_on_writable(line);
      return 0;
    case LWS_CALLBACK_CLIENT_RECEIVE:
      socket->take(static_cast<const char*>(bytes), count, lws_is_final_fragment(line) && !lws_remaining_packet_payload(line));
      return socket->state == Socket::CLOSED ? -1 : 0;
    case LWS_CALLBACK_CLIENT_WRITEABLE:
      if (!socket->write()) return -1;
      if (!socket->to_send.empty()) return lws_callback_on_writable(line), 0;
      return socket->state == Socket::CLOSING ? -1 : 0;
    case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
      journal::say("The push channel did not open: " + std::string(bytes ? static_cast<const char*>(bytes) : "no reason given"));
      socket->end();
      return 0;
    case LWS_CALLBACK_CLIENT_CLOSED:
    case LWS_CALLBACK_WSI_DESTROY:
      socket->end();
      return 0;
    default: return 0;
  }
}

// What all sockets share.
struct Service {
  lws_context* context = nullptr;
  Service() {
    static const lws_protocols PROTOCOLS[] = {{"", on_event, 0, 65536, 0, nullptr, 0}, {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
    lws_set_log_level(0, nullptr);
    lws_context_creation_info info{};
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.protocols = PROTOCOLS;
    info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;  // certificates are checked against the system's
    context = lws_create_context(&info);
  }
  ~Service() { if (context) lws_context_destroy(context); }
  Service(const Service&) = delete;
};
ModuleState<std::unique_ptr<Service>> service;

// The program may end while certificates are still being read. That is waited for, or no longer begun, since what it needs goes
// with the program: OpenSSL takes its part down in an exit handler, which therefore has to stand before this one.
struct Ending {
  Ending() { OPENSSL_init_crypto(0, nullptr); }
  ~Ending() {
    const std::lock_guard turn(gate());
    begun = true;
  }
  static std::mutex& gate() {
    static std::mutex& one = *new std::mutex;  // outlives every thread
    return one;
  }
  static inline bool begun = false;
};

}  // namespace

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
// What OpenSSL had begun on another thread when the program ended goes with the program. SDL forgets some of its questions to PulseAudio.
extern "C" const char* __lsan_default_suppressions() { return "leak:libcrypto.so\nleak:libpulse.so"; }
#endif
#endif

// What takes long before a connection can begin: finding the address of a name, and reading the system's certificates
// for the first one. It has a thread of its own that owns nothing of the game's; who loses interest simply lets go.
struct Socket::Preparation {
  std::string name, address;
  std::unique_ptr<Service> service;
  std::atomic<bool> done = false;

  static std::shared_ptr<Preparation> begin(std::string name) {
    auto all = std::make_shared<Preparation>();
    all->name = std::move(name);
    static const Ending ending;
    std::thread([all, first = !*::service]() mutable {
      addrinfo wish{}, *found = nullptr;
      wish.ai_socktype = SOCK_STREAM;
      char text[NI_MAXHOST] = "";
      if (getaddrinfo(all->name.c_str(), nullptr, &wish, &found) == 0 && found) getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
      if (found) freeaddrinfo(found);
      all->address = text;
      const std::lock_guard turn(Ending::gate());
      if (first && !Ending::begun) all->service = std::make_unique<Service>();
      all->done = true;
      all.reset();  // what nobody waits for any more goes here, while the program still stands
    }).detach();
    return all;
  }
};

void Socket::Inside::connect() {
  auto ready = std::exchange(preparation, nullptr);
  if (!*service) *service = std::move(ready->service);
  if (ready->address.empty() || !*service) return end();
  std::string host = address.host + ((address.secure ? 443 : 80) == address.port ? "" : ":" + std::to_string(address.port));
  lws_client_connect_info info{};
  info.context = (*service)->context;
  info.address = ready->address.c_str();
  info.port = address.port;
  info.path = address.path.c_str();
  info.host = info.origin = host.c_str();  // by this name the certificate is checked
  info.ssl_connection = address.secure ? LCCSCF_USE_SSL : 0;
  info.userdata = this;
  info.pwsi = &line;
  if (!info.context || !lws_client_connect_via_info(&info)) end();
}

void Socket::Inside::take(const char* bytes, size_t count, bool last) {
  if (waiting + arriving.size() + count > most_waiting) {
    journal::warn("The push channel sent more than it may");
    state = CLOSED;
    return;
  }
  arriving.append(bytes, count);
  if (!last) return;
  waiting += arriving.size();
  received.push_back(text::valid(std::exchange(arriving, {})));
}

bool Socket::Inside::write() {
  if (to_send.empty()) return true;
  std::string frame(LWS_PRE, '\0');
  frame += to_send.front();
  size_t size = to_send.front().size();
  to_send.pop_front();
  return lws_write(line, reinterpret_cast<unsigned char*>(frame.data()) + LWS_PRE, size, LWS_WRITE_TEXT) >= int(size);
}

Socket::Socket(const std::string& url, size_t most_waiting) : inside_(std::make_unique<Inside>()) {
  inside_->most_waiting = most_waiting;
  auto address = read_address(url);
  if (address) {
    inside_->address = *address;
    inside_->preparation = Preparation::begin(address->host);
  } else {
    inside_->end();
  }
}

Socket::~Socket() {
  if (!inside_->line || !*service) return;
  lws_set_wsi_user(inside_->line, nullptr);  // it ends by itself, and tells nobody
  lws_set_timeout(inside_->line, PENDING_TIMEOUT_USER_OK, LWS_TO_KILL_ASYNC);
}

Socket::State Socket::state() const { return inside_->state; }

void Socket::poll() {
  if (inside_->state == CLOSED) return;
  if (inside_->preparation) {
    if (!inside_->preparation->done) return;
    inside_->connect();
  }
  if (*service && (*service)->context) lws_service((*service)->context, -1);
}

bool Socket::send(const std::string& text) {
  if (inside_->state != OPEN || !inside_->line) return false;
  inside_->to_send.push_back(text);
  lws_callback_on_writable(inside_->line);
  return true;
}

std::optional<std::string> Socket::receive() {
  if (inside_->received.empty()) return std::nullopt;
  std::string text = std::move(inside_->received.front());
  inside_->received.pop_front();
  inside_->waiting -= std::min(inside_->waiting, text.size());
  return text;
}

void Socket::close() {
  if (inside_->state == CLOSED) return;
  if (!inside_->line) return inside_->preparation.reset(), inside_->end();
  inside_->state = CLOSING;
  lws_callback_on_writable(inside_->line);
}
