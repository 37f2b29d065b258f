// The page around the game, as the browser shows it. What scripts answer comes back as JSON.
#include <SDL.h>
#include <emscripten.h>
#include <cstdlib>
#include <vector>
#include "base/json.h"
#include "engine/web/browser_page.h"

// clang-format off
EM_JS(char*, page_run, (const char* script), {
  var answer = null;
  try { answer = (0, eval)(UTF8ToString(script)); } catch (problem) { console.error('A script of the game failed: ' + problem); }
  var words = JSON.stringify(['string', 'number', 'boolean'].includes(typeof answer) ? answer : null);
  var size = lengthBytesUTF8(words) + 1, text = _malloc(size);
  stringToUTF8(words, text, size);
  return text;
});
EM_JS(void, page_connect, (const char* object, const char* member, int number), {
  window[UTF8ToString(object)][UTF8ToString(member)] = function () {
    var words = JSON.stringify(Array.from(arguments)), size = lengthBytesUTF8(words) + 1, text = _malloc(size);
    stringToUTF8(words, text, size);
    _page_called(number, text);
    _free(text);
  };
});
EM_JS(void, page_listen, (), {
  document.addEventListener("paste", function (event) {
    var words = event.clipboardData.getData("text/plain"), size = lengthBytesUTF8(words) + 1, text = _malloc(size);
    stringToUTF8(words, text, size);
    _page_pasted(text);
    _free(text);
  });
});
// clang-format on

namespace {

std::vector<std::function<void(const Value&)>> callbacks;

class BrowserPage : public Page {
 public:
  Value run(const std::string& script) override {
    std::unique_ptr<char, decltype(&std::free)> answer(page_run(script.c_str()), std::free);
    return json::read(answer.get()).value_or(Value());
  }
  bool has_object(const std::string& name) override { return run("typeof window[" + json::quoted(name) + "] === 'object'").flag(); }
  void set_callback(const std::string& object, const std::string& member, std::function<void(const Value& arguments)> call) override {
    callbacks.push_back(std::move(call));
    page_connect(object.c_str(), member.c_str(), int(callbacks.size()) - 1);
  }
};

}  // namespace

extern "C" EMSCRIPTEN_KEEPALIVE void page_called(int number, const char* arguments) {
  if (auto read = json::read(arguments)) callbacks[size_t(number)](*read);
}

// What the player pastes arrives as an event of its own, just before the field asks for it.
extern "C" EMSCRIPTEN_KEEPALIVE void page_pasted(const char* text) { SDL_SetClipboardText(text); }

std::unique_ptr<Page> browser_page() {
  page_listen();
  return std::make_unique<BrowserPage>();
}
