// Requests of the web build: the browser's own fetch() carries them, checks certificates, keeps connections and unpacks.
// Every request has a number in the page; once a frame it is asked how far it is.
#include "engine/net/http.h"
#include <emscripten.h>
#include "base/files.h"
#include "base/json.h"
#include "base/module_state.h"

// clang-format off
EM_JS(void, fetch_start, (int number, const char* words, const char* body, int size), {
  var ask = JSON.parse(UTF8ToString(words)), breaker = new AbortController(), clock = 0;
  var one = { parts: [], received: 0, announced: -1, status: 0, headers: [], result: "", problem: "" };
  var end = function (result, problem) {
    // The first result stays. Aborting below makes a pending read fail, and that failure comes
    // back here as FAILED and is dropped.
    if (one.result) return;
    one.result = result;
    one.problem = problem || "";
    clearTimeout(clock);
    breaker.abort();
  };
  var wait = function (seconds) { clearTimeout(clock); clock = setTimeout(end, seconds * 1000, "TIMED_OUT"); };
  one.end = end;
  (Module.requests = Module.requests || new Map()).set(number, one);
  wait(ask.seconds > 0 ? ask.seconds : ask.silent);
  var asks = ask.method === "GET";
  fetch(ask.url, { method: ask.method, headers: ask.headers, body: asks ? undefined : HEAPU8.slice(body, body + size),
                   redirect: asks ? "follow" : "error", cache: "no-store", signal: breaker.signal }).then(async function (answer) {
    one.status = answer.status;
    one.headers = Array.from(answer.headers);
    // -1 when the header is missing. It counts bytes as they were sent while the pieces arrive
    // unpacked, so received may grow past it.
    one.announced = Number(answer.headers.get("content-length") || -1);
    var reader = answer.body ? answer.body.getReader() : null;
    while (reader) {
      var piece = await reader.read();
      if (piece.done) break;
      one.parts.push(piece.value);
      one.received += piece.value.length;
      // Exactly ask.most bytes are still accepted. The piece that goes beyond has been counted
      // already.
      if (one.received > ask.most) return end("TOO_LARGE");
      // With a limit for the whole, the first clock runs through. Otherwise each piece winds it
      // again: with 20 seconds of silence allowed, a piece every 15 seconds can go on for as long
      // as it likes.
      if (!(ask.seconds > 0)) wait(ask.silent);
    }
    end("DONE");
  }).catch(function (problem) { end("FAILED", String(problem)); });
});
// Its state as JSON; nothing when the number is not known.
EM_JS(char*, fetch_state, (int number), {
  var one = Module.requests.get(number), size = 0, text = 0;
  var words = JSON.stringify(one.result ? [one.received, one.announced, one.result, one.status, one.headers, one.problem] : [one.received, one.announced]);
  size = lengthBytesUTF8(words) + 1;
  text = _malloc(size);
  stringToUTF8(words, text, size);
  return text;
});
// The caller must have room for all the received bytes, as nothing here checks the length.
EM_JS(void, fetch_take, (int number, char* to), {
  Module.requests.get(number).parts.forEach(function (part) { HEAPU8.set(part, to); to += part.length; });
});
// Ending comes first, so that a request still under way is aborted. For one that has its result,
// end() does nothing and only the entry goes.
EM_JS(void, fetch_forget, (int number), {
  var one = Module.requests.get(number);
  if (one) one.end("CANCELLED");
  Module.requests.delete(number);
});
// clang-format on

namespace http {

struct Transfer::Inside {
  Request request;
  Later<Reply> later;
  int number = 0;
  int64_t received = 0, announced = -1;

  bool look();
  Reply finish(const Value& state);
};

namespace {

using Running = std::shared_ptr<Transfer::Inside>;
struct Client { std::vector<Running> running; int last_number = 0; };
ModuleState<Client> client;

// Every word not named here counts as FAILED.
Reply::Result result_of(std::string_view word) {
  return word == "DONE" ? Reply::DONE : word == "TOO_LARGE" ? Reply::TOO_LARGE : word == "TIMED_OUT" ? Reply::TIMED_OUT : Reply::FAILED;
}

}  // namespace

// Has it ended?
bool Transfer::Inside::look() {
  // The page allocated the text with _malloc, so it is given back with free.
  std::unique_ptr<char, decltype(&std::free)> words(fetch_state(number), std::free);
  const Value state = json::read(words.get()).value_or(Value());
  received = state[0].whole();
  announced = state[1].whole();
  // A running request tells two values, an ended one six.
  if (state.size() < 3) return false;
  Reply reply = finish(state);
  // Only after finish(), which still copies the body out of the page's pieces.
  fetch_forget(number);
  later.resolve(std::move(reply));
  return true;
}

Reply Transfer::Inside::finish(const Value& state) {
  Reply reply;
  reply.result = result_of(state[2].text());
  reply.status = int(state[3].whole());
  for (const Value& header : state[4].items()) reply.headers.emplace_back(header[0].text(), header[1].text());
  reply.problem = state[5].text();
  // A request that did not get through keeps its status, headers and problem, but its partial body
  // is not fetched.
  if (reply.result != Reply::DONE) return reply;
  std::string body(size_t(received), '\0');
  fetch_take(number, body.data());
  // With a file to write to, reply.body stays empty. An answer that is not ok() is not written
  // either, so its text is lost.
  if (request.to_file.empty()) reply.body = std::move(body);
  else if (reply.ok() && files::write_flushed(request.to_file, body) != 0) reply.result = Reply::FAILED, reply.problem = "the file could not be written";
  return reply;
}

int64_t Transfer::received() const { return inside_ ? inside_->received : 0; }
int64_t Transfer::announced() const { return inside_ ? inside_->announced : -1; }

void Transfer::cancel() {
  if (!inside_ || reply_.ready()) return;
  // Must leave the list before the page forgets the number, or poll() would ask for the state of
  // an unknown request.
  std::erase(client->running, inside_);
  fetch_forget(inside_->number);
  Reply reply;
  reply.result = Reply::CANCELLED;
  // Last, when list and page are already cleared, because whoever hears of it may send again.
  reply_.resolve(std::move(reply));
}

Transfer send(Request request) {
  Transfer transfer;
  Running one = transfer.inside_ = std::make_shared<Transfer::Inside>();
  one->request = std::move(request);
  one->later = transfer.reply_;
  one->number = ++client->last_number;
  const Request& r = one->request;
  Value headers = Value::list();
  for (auto& [name, value] : r.headers) headers.push(Value::list({Value(name), Value(value)}));
  Value ask = dict_of("url", r.url, "method", r.method, "headers", headers, "seconds", r.seconds, "silent", int64_t(r.silent_seconds), "most", int64_t(r.most_bytes));
  // The pointers need to hold only during this call: the page parses the words and copies the body
  // before it returns. For a GET the body is left out.
  fetch_start(one->number, json::write(ask).c_str(), r.body.data(), int(r.body.size()));
  client->running.push_back(one);
  return transfer;
}

// Whoever gets a reply may send again or cancel others.
void poll() {
  // Walks a copy, since replies change the list. If the first reply cancels the third request, the
  // search below finds it missing and skips it; a request sent meanwhile is first asked at the
  // next poll.
  const std::vector<Running> now = client->running;
  for (const Running& one : now) {
    bool still = std::find(client->running.begin(), client->running.end(), one) != client->running.end();
    if (still && one->look()) std::erase(client->running, one);
  }
}

bool waits() { return !client->running.empty(); }

// Nothing to close here, as the connections belong to the browser.
void close_idle() {}

}  // namespace http
