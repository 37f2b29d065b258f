// Requests that never hold up a frame. Replies arrive on the main thread, once a frame.
// Connections are kept and used again; certificates are always checked.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include "base/task.h"

namespace http {

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
  std::string url;
  std::string method = "GET";
  Headers headers;
  std::string body;
  double seconds = 15;                   // for all of it; 0: as long as something still arrives
  long silent_seconds = 30;              // without such a limit: so long nothing may arrive before it is given up
  size_t most_bytes = 4'000'000;         // of the body as it comes over the wire
  bool unpack = true;                    // a gzip body, to at most 64 MB
  std::string to_file;                   // the body goes there instead, in pieces
};

struct Reply {
  enum Result { DONE, NOT_STARTED, FAILED, TOO_LARGE, TIMED_OUT, CANCELLED };
  Result result = FAILED;
  int status = 0;
  Headers headers;
  std::string body;
  std::string problem;                   // for the log
  bool ok() const { return result == DONE && status >= 200 && status < 300; }
  std::string_view header(std::string_view name) const;  // whatever its capitals
};

class Transfer {  // a request under way; letting go of it does not stop it
 public:
  const Later<Reply>& reply() const { return reply_; }
  Later<Reply>::Wait operator co_await() const { return reply_.operator co_await(); }
  int64_t received() const;              // bytes so far
  int64_t announced() const;             // as the server said, -1 when it did not
  void cancel();

  struct Inside;

 private:
  friend Transfer send(Request request);
  std::shared_ptr<Inside> inside_;
  Later<Reply> reply_;
};

Transfer send(Request request);
inline Transfer get(std::string url) {
  Request request;
  request.url = std::move(url);
  return send(std::move(request));
}

void poll();            // the engine's loop, once a frame
bool waits();           // for any reply
void close_idle();      // connections that nobody uses

}  // namespace http
