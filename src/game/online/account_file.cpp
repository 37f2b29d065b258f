#include "game/online/account_file.h"
#include "base/edition.h"
#include "base/hashes.h"
#include "base/journal.h"
#include "base/module_state.h"
#include "base/settings_file.h"

namespace account_file {
namespace {

constexpr const char *SESSION = "online_session.cfg", *SECTION = "online", *KEY = "guest_key";
constexpr size_t DEVICE_BYTES = 16;

ModuleState<Value> unwritten;       // changes that the disk has refused

void change(SettingsFile& file, const Value& changes) {
  for (const auto& [name, value] : changes.entries()) {
    if (value.is_none()) file.erase(SECTION, name);
    else file.set(SECTION, name, value);
  }
}

}  // namespace

Value read() {
  SettingsFile file;
  if (!edition().test_mode) file.load(files::user(SESSION));
  change(file, *unwritten);
  const Value& all = file.section(SECTION);
  return all.kind() == Value::DICT ? all : Value::dict();
}

bool keep(const Value& changes) {
  if (edition().test_mode) return true;
  for (const auto& [name, value] : changes.entries()) unwritten->set(name, value);
  const std::string path = files::user(SESSION);
  SettingsFile file;
  file.load(path);
  // Nobody else has the key of a guest. One that goes stays beside it: on a disk that came late it is another guest's, and a server
  // that does not know it today may know it again tomorrow.
  const Value there = file.get(SECTION, KEY);
  if (there.is_text() && unwritten->has(KEY) && !(there == (*unwritten)[KEY])) files::spare_stranger(path, "", files::Rights::OWNER);
  change(file, *unwritten);
  const bool written = file.save(path, files::Rights::OWNER);
  if (written) *unwritten = Value::dict();
  else journal::warn("Who is signed in could not be written down");
  return written;
}

void keep_rest() { if (!unwritten->empty()) keep(Value::dict()); }

std::string device() {
  std::string known = read()["device"].text();
  if (known.size() == 2 * DEVICE_BYTES) return known;
  known = hashes::secret_hex(DEVICE_BYTES);
  keep(dict_of("device", known));
  return known;
}

}  // namespace account_file
