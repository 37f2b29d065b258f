// What requests are on every platform; who carries them stands in engine/desktop and engine/web.
#include "engine/net/http.h"
#include "base/text.h"

namespace http {

std::string_view Reply::header(std::string_view name) const {
  std::string wanted = text::lower(name);
  for (auto& [one, value] : headers) if (text::lower(one) == wanted) return value;
  return {};
}

}  // namespace http
