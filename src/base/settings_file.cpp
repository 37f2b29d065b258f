#include "base/settings_file.h"
#include "base/json.h"
#include "base/text.h"

namespace {

// Names that need no quotes hold nothing that the format uses itself.
bool plain(std::string_view name) {
  if (name.empty()) return false;
  for (char c : name) {
    bool letter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
    if (!letter && c != '_' && c != '-' && c != '.' && c != '/') return false;
  }
  return true;
}

std::string name_written(std::string_view name) { return plain(name) ? std::string(name) : json::write(Value(name)); }

// A name at the start of a line, quoted or not, and where it ends.
std::string name_read(std::string_view line, char end_sign, size_t& end) {
  if (line.empty() || line[0] != '"') {
    end = line.find(end_sign);
    return end == std::string_view::npos ? "" : text::trim(line.substr(0, end));
  }
  size_t quote = 1;
  while (quote < line.size() && line[quote] != '"') quote += line[quote] == '\\' ? 2 : 1;
  end = quote < line.size() ? line.find(end_sign, quote) : std::string_view::npos;
  auto name = end == std::string_view::npos ? std::nullopt : json::read(line.substr(0, quote + 1));
  if (!name) end = std::string_view::npos;
  return name ? name->text() : "";
}

}  // namespace

void SettingsFile::read(std::string_view text) {
  sections_ = Value::dict();
  std::string section;
  bool in_section = false;
  while (!text.empty()) {
    size_t length = std::min(text.find('\n'), text.size()), end = 0;
    std::string_view line = text.substr(0, length);
    text.remove_prefix(std::min(length + 1, text.size()));
    while (!line.empty() && (line.back() == '\r' || line.back() == ' ')) line.remove_suffix(1);
    if (line.empty() || line[0] == '#' || line[0] == ';') continue;
    if (line[0] == '[') {
      section = name_read(line.substr(1), ']', end);
      in_section = end != std::string_view::npos;
      continue;
    }
    std::string name = name_read(line, '=', end);
    if (!in_section || end == std::string_view::npos) continue;
    if (auto value = json::read(line.substr(end + 1))) sections_.set(section, name, std::move(*value));
  }
}

std::string SettingsFile::written() const {
  std::string out;
  for (auto [section, values] : sections_.entries()) {
    if (values.empty()) continue;
    out += (out.empty() ? "[" : "\n[") + name_written(section) + "]\n";
    for (auto [name, value] : values.entries()) out += name_written(name) + "=" + json::write(value) + "\n";
  }
  return out;
}

bool SettingsFile::load(const std::string& path) {
  sections_ = Value::dict();
  auto text = files::read_patiently(path);
  if (text) read(*text);
  unread_ = !text && files::exists(path) ? path : "";
  return text.has_value();
}

bool SettingsFile::save(const std::string& path, files::Rights rights) {
  if (path == unread_) {
    if (files::set_aside(path) != 0) return false;
    unread_.clear();
  }
  return files::save(path, written(), rights) == 0;
}
