#include "game/rules/profile_slots.h"
#include "base/clocks.h"
#include "base/files.h"
#include "base/format.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "game/rules/game_data.h"
#include "game/rules/player_profile.h"

namespace {

constexpr int64_t START_BALANCE = 50'000;
constexpr size_t LONGEST_NAME = 24;

// Ids become file names, so nothing else from the index may be one.
bool is_slot_id(const std::string& id) { return id == "main" || (text::begins(id, "test_") && text::is_identifier(id)); }

}  // namespace

ProfileSlots::ProfileSlots() : index_path(files::user("profile_slots.cfg")), test_root(files::user("profiles")) {}

void ProfileSlots::load_index() {
  SettingsFile index;
  if (!index.load(index_path)) return;
  const Value stored = index.get("profiles", "slots");
  for (const auto& [id, name] : stored.entries()) if (is_slot_id(id)) slots.set(id, format::shown(name));
  active = index.get("profiles", "active").text("main");
  if (!slots.has(active)) active = "main";
}

bool ProfileSlots::save_index() const {
  SettingsFile index;
  index.set("profiles", "slots", slots);
  index.set("profiles", "active", active);
  return index.save(index_path);
}

std::string ProfileSlots::save_path(const std::string& id) const {
  return id == "main" ? files::user("player_profile_v1.json") : test_root + "/" + id + ".json";
}
std::string ProfileSlots::settings_path(const std::string& id) const {
  return id == "main" ? files::user("settings.cfg") : test_root + "/" + id + ".cfg";
}

std::string ProfileSlots::create_slot(const std::string& name, bool persistent) {
  const std::string id = format::fill("test_%d_%d", int64_t(clocks::unix_time()), clocks::running_us());
  auto profile = make<PlayerProfile>();
  profile->path = save_path(id);
  profile->persistent = persistent;
  profile->state.set("coins", START_BALANCE);
  profile->state.set("tickets", START_BALANCE);
  profile->state.set("starter_tickets_claimed", true);
  if (persistent && files::make_folder(test_root) != 0) return "";
  if (!profile->ensure_gear(game_data::read_all())) return "";
  const Value saved = profile->state;
  if (!profile->commit(saved)) return "";

  const Value before = slots;
  const std::string shown = text::left(text::trim(name), LONGEST_NAME);
  slots.set(id, shown.empty() ? format::fill("Test %d", slots.size()) : shown);
  if (!persistent || save_index()) return id;
  slots = before;
  return "";
}

bool ProfileSlots::activate(const std::string& id, bool persistent) {
  if (!slots.has(id)) return false;
  const std::string before = active;
  active = id;
  if (!persistent || save_index()) return true;
  active = before;
  return false;
}
