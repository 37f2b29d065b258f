/*
 * Builds a small HTML form from a BrowserPage and reads single values out of a query string. The
 * page's facts travel as JSON inside the script of LAYOUT, which fills the form from them. When
 * the form is sent, the script posts `fixed` together with the typed text to the path the page
 * came from, then follows `next`, shows `error`, or puts `done` in place of the form.
 */
#include "server/browser_page.h"
#include "base/json.h"
#include "base/text.h"

namespace {

constexpr const char* LAYOUT = R"(<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Trelvo</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #dcecc9; color: #3d4a4f; font: 18px/1.5 sans-serif }
  form { width: 340px; padding: 32px; border-radius: 18px; background: #fffdf6; box-shadow: 0 8px 30px #0002 }
  h1 { margin: 0 0 8px; font-size: 24px }
  b { font-size: 26px; letter-spacing: 4px; color: #a8730c }
  input, button { box-sizing: border-box; width: 100%; margin-top: 14px; padding: 12px; border: 1px solid #d9cfae; border-radius: 10px; font: inherit }
  button { background: #f6c04a; border: 0; font-weight: bold; cursor: pointer }
</style>
<form><h1></h1><div id="words"></div><input name="typed" required autofocus><button></button></form>
<script>
  const page = PAGE, form = document.forms[0], at = name => form.querySelector(name);
  at('h1').textContent = page.title;
  at('#words').innerHTML = page.words;
  at('input').placeholder = page.field;
  at('input').type = page.kind;
  at('button').textContent = page.button;
  form.onsubmit = async event => {
    event.preventDefault();
    const body = JSON.stringify({...page.fixed, typed: at('input').value});
    const reply = await (await fetch(location.pathname, {method: 'POST', headers: {'Content-Type': 'application/json'}, body})).json();
    if (reply.next) location = reply.next;
    else if (reply.error) at('#words').textContent = reply.error;
    else form.textContent = page.done;
  };
</script></html>)";

}  // namespace

Service::Reply show(const BrowserPage& page) {
  const Value facts = dict_of("title", page.title, "words", page.words, "field", page.field, "kind", page.kind, "button", page.button,
                              "done", page.done, "fixed", page.fixed);
  // The facts are encoded twice: first as JSON, then as a quoted string that JSON.parse reads in
  // the browser. PAGE must stand in LAYOUT just where the data belongs.
  return {.page = text::replace(LAYOUT, "PAGE", json::quoted(json::write(facts)).insert(0, "JSON.parse(") + ")")};
}

std::string parameter(const std::string& query, const std::string& name) {
  // The `=` belongs to the comparison, so `uid` does not match `uid2=7`. The first match wins; a
  // missing name gives the same empty text as an empty value.
  for (const std::string& part : text::split(query, "&")) if (text::begins(part, name + "=")) return text::url_decoded(part.substr(name.size() + 1));
  return {};
}
