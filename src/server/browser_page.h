// The pages that the server shows in a browser: one form, sent as JSON to where the page came from.
#pragma once
#include <string>
#include "server/service.h"

struct BrowserPage {
  std::string title, words, field, kind = "text";  // what is asked for, in a field of this kind
  std::string button, done;                        // what the page says when all went well
  Value fixed = Value::dict();                     // sent along with what was typed
};

// Where the reply names a page to go on to (`next`), the browser goes there.
Service::Reply show(const BrowserPage& page);
std::string parameter(const std::string& query, const std::string& name);  // of an address
