#include "engine/net/http.h"
#include <chrono>
#include <csignal>
#include <cstdio>
#include <curl/curl.h>
#include "base/edition.h"
#include "base/files.h"
#include "base/hashes.h"
#include "base/module_state.h"
#include "base/text.h"

namespace http {

struct Transfer::Inside {
  Request request;
  Reply reply;
  Later<Reply> later;
  CURL* curl = nullptr;
  curl_slist* lines = nullptr;
  std::FILE* file = nullptr;
  int64_t received = 0, announced = -1;
  size_t sent = 0;                           // of the request's own body
  bool too_large = false, disk_failed = false;

  Inside() = default;
  Inside(const Inside&) = delete;
  ~Inside() { close(); }

  bool start(CURLM* all);
  void close();
  void finish(CURLcode code);
  void finish_file();
  bool take(const char* bytes, size_t count);
  size_t give(char* room, size_t most);
  void head(std::string_view line);
};

namespace {

constexpr long IDLE_CONNECTIONS = 3, IDLE_SECONDS = 20, REDIRECTS = 8;
constexpr long PIECE = 262'144;              // bytes read at once
constexpr double WORK_IN_FRAME = 0.002;      // seconds; a large download takes more frames, not longer ones

using Running = std::shared_ptr<Transfer::Inside>;

// All connections and what runs over them.
class Client {
 public:
  Client() {
    static const bool ready = [] {
#ifdef SIGPIPE
      std::signal(SIGPIPE, SIG_IGN);  // a connection that breaks is an answer, not the end of the game
#endif
      return curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    }();
    multi_ = ready ? curl_multi_init() : nullptr;
    curl_multi_setopt(multi_, CURLMOPT_MAXCONNECTS, IDLE_CONNECTIONS);
  }
  ~Client() {
    for (Running& one : running_) curl_multi_remove_handle(multi_, one->curl), one->close();
    curl_multi_cleanup(multi_);
  }
  Client(const Client&) = delete;

  bool start(const Running& one) {
    if (!multi_ || !one->start(multi_)) return false;
    running_.push_back(one);
    return true;
  }

  void stop(const Running& one) {
    if (std::erase(running_, one)) curl_multi_remove_handle(multi_, one->curl);
  }

  void poll() {
    if (running_.empty()) return;
    double until = now() + WORK_IN_FRAME;
    int busy = 0, ready = 1;
    while (ready > 0) {
      curl_multi_perform(multi_, &busy);
      if (busy == 0 || now() > until) break;
      curl_multi_poll(multi_, nullptr, 0, 0, &ready);
    }
    // Whoever gets a reply may send again or cancel others, so all that have ended are taken out first.
    std::vector<std::pair<Running, CURLcode>> ended;
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      CURLcode code = message->data.result;
      auto it = std::find_if(running_.begin(), running_.end(), [&](const Running& r) { return r->curl == message->easy_handle; });
      if (it == running_.end()) continue;
      ended.emplace_back(*it, code);
      stop(Running(*it));
    }
    for (auto& [one, code] : ended) one->finish(code);
  }

  bool resting() const { return running_.empty(); }

 private:
  // The device's own clock: tests drive the game's, but not the network.
  static double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
  CURLM* multi_;
  std::vector<Running> running_;
};

ModuleState<std::unique_ptr<Client>> client;

bool begins(std::string_view url, std::string_view scheme) { return text::begins(text::lower(url.substr(0, scheme.size())), scheme); }

// Most systems keep the authorities that vouch for servers twice: all in one file, and each under its number in a folder.
// Reading the file takes longer than a frame; from the folder only the one that is needed is read.
bool authorities_in_folder() {
  static const bool numbered = [] {
    const char* folder = curl_version_info(CURLVERSION_NOW)->capath;
    for (const std::string& name : files::list(folder ? folder : "")) if (text::ends(name, ".0")) return true;
    return false;
  }();
  return numbered;
}

// The machine's proxy is not asked for the machine itself.
bool is_local(std::string_view url) {
  std::string_view host = url.substr(url.find("//") + 2);
  return text::begins(host, "127.0.0.1") || text::begins(host, "localhost") || text::begins(host, "[::1]");
}

}  // namespace

// ---- one request ----

bool Transfer::Inside::start(CURLM* all) {
  curl = curl_easy_init();
  if (!curl) return false;
  auto set = [this](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
  bool secure = begins(request.url, "https://");
  set(CURLOPT_URL, request.url.c_str());
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // giving up does not wait for a name that is still being looked up
  set(CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
  if (request.seconds <= 0) {
    set(CURLOPT_CONNECTTIMEOUT, request.silent_seconds);
    set(CURLOPT_LOW_SPEED_TIME, request.silent_seconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
  }
  set(CURLOPT_MAXAGE_CONN, IDLE_SECONDS);
  set(CURLOPT_BUFFERSIZE, PIECE);
  set(CURLOPT_USERAGENT, ("Trelvo/" + edition().version).c_str());
  set(CURLOPT_SSL_VERIFYPEER, 1L);
  set(CURLOPT_SSL_VERIFYHOST, 2L);
  set(authorities_in_folder() ? CURLOPT_CAINFO : CURLOPT_CAPATH, nullptr);
  if (is_local(request.url)) set(CURLOPT_PROXY, "");

  // Only what asks may be sent elsewhere, and never out of a secured connection into an open one.
  bool asks = request.method == "GET";
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
  set(CURLOPT_FOLLOWLOCATION, asks ? 1L : 0L);
  set(CURLOPT_MAXREDIRS, REDIRECTS);
  if (!asks) {
    // libcurl sends again by itself when a kept connection breaks before the answer, and the server may have acted on the
    // first. A body that can be read only once keeps it from that; where there is none, a connection of its own does.
    set(CURLOPT_POST, 1L);
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    set(CURLOPT_READDATA, this);
    set(CURLOPT_READFUNCTION, +[](char* room, size_t size, size_t count, void* self) { return static_cast<Inside*>(self)->give(room, size * count); });
    if (request.body.empty()) set(CURLOPT_FRESH_CONNECT, 1L);
    set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }

  for (auto& [name, value] : request.headers) lines = curl_slist_append(lines, (value.empty() ? name + ";" : name + ": " + value).c_str());
  if (request.unpack && request.to_file.empty()) lines = curl_slist_append(lines, "Accept-Encoding: gzip");
  if (!asks) lines = curl_slist_append(lines, "Expect:");
  set(CURLOPT_HTTPHEADER, lines);

  set(CURLOPT_HEADERDATA, this);
  set(CURLOPT_HEADERFUNCTION, +[](char* line, size_t size, size_t count, void* self) {
    static_cast<Inside*>(self)->head({line, size * count});
    return size * count;
  });
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t size, size_t count, void* self) {
    return static_cast<Inside*>(self)->take(bytes, size * count) ? size * count : size_t(0);
  });
  return curl_multi_add_handle(all, curl) == CURLM_OK;
}

void Transfer::Inside::head(std::string_view line) {
  while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
  if (text::begins(line, "HTTP/")) {  // a new answer: one that sent us on may have come before
    reply.headers.clear();
    announced = -1;
    return;
  }
  size_t colon = line.find(':');
  if (colon == std::string_view::npos) return;
  reply.headers.emplace_back(line.substr(0, colon), text::trim(line.substr(colon + 1)));
  if (text::lower(reply.headers.back().first) == "content-length") announced = text::to_whole(reply.headers.back().second, -1);
}

size_t Transfer::Inside::give(char* room, size_t most) {
  size_t count = request.body.copy(room, most, sent);
  sent += count;
  return count;
}

bool Transfer::Inside::take(const char* bytes, size_t count) {
  received += int64_t(count);
  too_large = received > int64_t(request.most_bytes) || announced > int64_t(request.most_bytes);
  if (too_large) return false;
  if (request.to_file.empty()) return reply.body.append(bytes, count), true;
  if (!file) file = std::fopen(request.to_file.c_str(), "wb");
  disk_failed = !file || std::fwrite(bytes, 1, count, file) != count;
  return !disk_failed;
}

void Transfer::Inside::close() {
  if (curl) curl_easy_cleanup(std::exchange(curl, nullptr));
  curl_slist_free_all(std::exchange(lines, nullptr));
  if (file) std::fclose(std::exchange(file, nullptr));
}

// The file is there only when the whole answer is, and it was a good one.
void Transfer::Inside::finish_file() {
  if (!file && reply.ok()) file = std::fopen(request.to_file.c_str(), "wb");  // an empty one
  if (reply.ok() && (!file || std::fflush(file) != 0)) reply.result = Reply::FAILED, reply.problem = "the file could not be written";
  if (file) std::fclose(std::exchange(file, nullptr));
  if (!reply.ok()) files::remove(request.to_file);
}

void Transfer::Inside::finish(CURLcode code) {
  long status = 0;
  curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
  reply.status = int(status);
  reply.result = code == CURLE_OK ? Reply::DONE : too_large ? Reply::TOO_LARGE : code == CURLE_OPERATION_TIMEDOUT ? Reply::TIMED_OUT : Reply::FAILED;
  if (code != CURLE_OK) reply.problem = disk_failed ? "the file could not be written" : curl_easy_strerror(code);
  if (reply.result == Reply::DONE && !request.to_file.empty()) finish_file();
  else if (!request.to_file.empty()) close(), files::remove(request.to_file);
  if (reply.result == Reply::DONE && request.unpack && !reply.body.empty() && text::contains(text::lower(reply.header("content-encoding")), "gzip")) {
    auto plain = hashes::gunzip(reply.body);
    if (plain) reply.body = std::move(*plain);
    else reply.result = Reply::FAILED, reply.problem = "the reply could not be unpacked";
  }
  if (reply.result != Reply::DONE) reply.body.clear();
  close();
  later.resolve(std::move(reply));
}

// ---- what callers see ----

int64_t Transfer::received() const { return inside_ ? inside_->received : 0; }
int64_t Transfer::announced() const { return inside_ ? inside_->announced : -1; }

void Transfer::cancel() {
  if (!inside_ || reply_.ready()) return;
  if (*client) (*client)->stop(inside_);
  inside_->close();
  if (!inside_->request.to_file.empty()) files::remove(inside_->request.to_file);
  Reply reply;
  reply.result = Reply::CANCELLED;
  reply_.resolve(std::move(reply));
}

Transfer send(Request request) {
  Transfer transfer;
  transfer.inside_ = std::make_shared<Transfer::Inside>();
  transfer.inside_->request = std::move(request);
  transfer.inside_->later = transfer.reply_;
  const std::string& url = transfer.inside_->request.url;
  if (!*client) *client = std::make_unique<Client>();
  if ((begins(url, "http://") || begins(url, "https://")) && (*client)->start(transfer.inside_)) return transfer;
  Reply reply;
  reply.result = Reply::NOT_STARTED;
  transfer.reply_.resolve(std::move(reply));
  return transfer;
}

void poll() { if (*client) (*client)->poll(); }
bool waits() { return *client && !(*client)->resting(); }

void close_idle() { if (*client && (*client)->resting()) client->reset(); }

}  // namespace http
