// Small files of settings: sections with named values that keep their type.
//
//   [display]
//   fullscreen=false
//   resolution=[1920, 1080]
//   "a name with = or blanks"="quoted text"
//
// Any text may be a section or a name, also one that a server sent: what could break the file is quoted.
// A file that load() could not read is not written over: save() sets it aside first.
#pragma once
#include <string>
#include <string_view>
#include "base/files.h"
#include "base/value.h"

class SettingsFile {
 public:
  // False when it cannot be read; then it is empty. Lines that make no sense are left out, the others count.
  bool load(const std::string& path);
  bool save(const std::string& path, files::Rights rights = files::Rights::EVERYONE);  // false: the old file is still there

  void read(std::string_view text);
  std::string written() const;

  // What stands there; nothing when it is absent. Ask for the type you need: get("display", "resolution")[0].whole(1920).
  const Value& get(std::string_view section, std::string_view name) const { return sections_[section][name]; }
  void set(std::string_view section, std::string_view name, Value value) { sections_.set(section, name, std::move(value)); }
  void erase(std::string_view section, std::string_view name) { sections_.erase(section, name); }
  bool has(std::string_view section, std::string_view name) const { return sections_[section].has(name); }
  const Value& section(std::string_view name) const { return sections_[name]; }

 private:
  Value sections_ = Value::dict();
  std::string unread_;  // the file that is there and could not be read; empty when there is none
};
