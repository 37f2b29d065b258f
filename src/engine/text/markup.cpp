#include "engine/text/markup.h"
#include <algorithm>
#include "base/text.h"

namespace markup {
namespace {

// What a tag changes holds until its end tag; then what held before counts again.
struct Open { std::string name; Run before; };

double setting(std::string_view tag, std::string_view name, double otherwise) {
  for (const std::string& word : text::split(tag, " ")) if (text::begins(word, std::string(name) + "=")) return text::to_real(word.substr(name.size() + 1), otherwise);
  return otherwise;
}

bool apply(std::string_view tag, Run& look) {
  size_t equals = tag.find('=');
  std::string_view name = tag.substr(0, std::min({equals, tag.find(' '), tag.size()}));
  std::string value(equals == std::string_view::npos ? "" : tag.substr(equals + 1));
  if (name == "b") look.bold = true;
  else if (name == "i") look.italic = true;
  else if (name == "u") look.underline = true;
  else if (name == "center") look.align = Run::CENTRE;
  else if (name == "right") look.align = Run::RIGHT;
  else if (name == "color") look.color = Color::from_text(value), look.has_color = true;
  else if (name == "bgcolor") look.background = Color::from_text(value), look.has_background = true;
  else if (name == "font_size") look.size = int(std::clamp<int64_t>(text::typed_whole(value), 1, 400));
  else if (name == "url") look.link = value;
  else if (name == "rainbow") look.rainbow = {setting(tag, "freq", 0.3), setting(tag, "sat", 0.8), setting(tag, "val", 0.8)};
  else return false;
  return true;
}

class Reader {
 public:
  std::vector<Run> read(std::string_view text) {
    for (size_t at = 0; at < text.size();) {
      size_t open = text.find_first_of("[\n", at);
      add(text.substr(at, open - at));
      if (open == std::string_view::npos) break;
      at = open + 1;
      if (text[open] == '\n') { end_line(); continue; }
      size_t close = text.find(']', at);
      if (close == std::string_view::npos || !tag(text, text.substr(at, close - at), close)) add("[");
      else at = close + 1;
    }
    return std::move(runs_);
  }

 private:
  bool tag(std::string_view text, std::string_view name, size_t& close) {
    if (name == "lb" || name == "rb") return add(name == "lb" ? "[" : "]"), true;
    if (text::begins(name, "img")) return picture(text, name, close);
    if (text::begins(name, "/")) {
      auto it = std::find_if(open_.rbegin(), open_.rend(), [&](const Open& o) { return o.name == name.substr(1); });
      if (it == open_.rend()) return false;
      look_ = it->before;
      open_.erase(it.base() - 1, open_.end());
      return true;
    }
    Run before = look_;
    if (!apply(name, look_)) return false;
    open_.push_back({std::string(name.substr(0, name.find_first_of("= "))), before});
    return true;
  }

  // [img=32x24]path[/img]; one side alone, or none, keeps the picture's proportions
  bool picture(std::string_view text, std::string_view tag, size_t& close) {
    size_t end = text.find("[/img]", close);
    if (end == std::string_view::npos) return false;
    Run run = look_;
    run.image = text.substr(close + 1, end - close - 1);
    if (tag.size() > 4) {
      auto sides = text::split(tag.substr(4), "x");
      run.image_width = float(text::to_whole(sides[0]));
      run.image_height = sides.size() > 1 ? float(text::to_whole(sides[1])) : 0;
    }
    runs_.push_back(run);
    close = end + 5;
    return true;
  }

  void add(std::string_view text) {
    if (text.empty()) return;
    Run run = look_;
    run.text = text;
    runs_.push_back(std::move(run));
  }
  void end_line() {
    Run run = look_;
    run.break_after = true;
    runs_.push_back(std::move(run));
  }

  std::vector<Run> runs_;
  Run look_;
  std::vector<Open> open_;
};

}  // namespace

std::vector<Run> read(std::string_view text) { return Reader().read(text); }
std::string escape(std::string_view typed) { return text::replace(typed, "[", "[lb]"); }

}  // namespace markup
