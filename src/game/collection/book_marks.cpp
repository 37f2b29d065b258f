#include "game/collection/book_marks.h"
#include <algorithm>
#include <array>
#include <unordered_set>
#include "base/module_state.h"
#include "base/remembered.h"
#include "base/settings_file.h"
#include "game/hub/game.h"
#include "game/look/notification_dot.h"
#include "game/online/online_client.h"
#include "game/rules/collection_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace book_marks {
namespace {

constexpr const char *FILE = "collection_seen.cfg", *SECTION = "seen", *OFFLINE = "offline";
constexpr std::array<const char*, 2> TABS = {"Cards", "GEM"};

using Ids = std::unordered_set<std::string>;
struct Memory {
  std::string file, player;
  Ids seen, before;                                  // `before`: as it was when the latest visit began
  Remembered<std::vector<std::string>> cards, gems;  // that can be added
};
ModuleState<Memory> memory;

std::string player_of(const Game& game) {
  const bool signed_in = game.profile->online && game.online_client;
  return signed_in && !game.online_client->player_id.empty() ? game.online_client->player_id : OFFLINE;
}

// Whoever plays now has their own list.
void recall(const Game& game) {
  const std::string file = files::user(FILE), player = player_of(game);
  if (memory->file == file && memory->player == player) return;
  memory->file = file;
  memory->player = player;
  memory->seen.clear();
  SettingsFile notes;
  notes.load(file);
  for (const Value& id : notes.get(SECTION, player).items()) memory->seen.insert(id.text());
  memory->before = memory->seen;
}

// Boss materials are no part of the book, but what they add counts for its first page.
std::vector<std::string> cards_to_add(const PlayerProfile& profile) {
  std::vector<std::string> ids;
  for (const Value& entry : collection_rules::entries().items())
    if (entry["category"].text() != "Monsters" && collection_rules::can_register(profile, entry)) ids.push_back(entry["id"].text());
  return ids;
}

std::vector<std::string> gems_to_add(const PlayerProfile& profile) {
  std::vector<std::string> ids;
  for (std::string_view kind : gem_rules::TYPES)
    for (std::string_view tier : tiers::ALL)
      if (const std::string id = gem_rules::id_of(kind, tier); !profile.loadout_locked && gem_rules::can_exchange(profile.state, id)) ids.push_back(id);
  return ids;
}

const std::vector<std::string>& to_add(const Game& game, std::string_view tab) {
  const PlayerProfile& profile = *game.profile;
  static const std::vector<std::string> nothing;
  if (tab == "Cards") return memory->cards.from({profile.state, profile.loadout_locked}, [&] { return cards_to_add(profile); });
  return tab == "GEM" ? memory->gems.from({profile.state, profile.loadout_locked}, [&] { return gems_to_add(profile); }) : nothing;
}

// In place and without waiting for the disk: a lost line only brings a dot back.
void write_down() {
  SettingsFile notes;
  notes.load(memory->file);                          // other players' lists stay
  Value ids = Value::list();
  for (const std::string& id : memory->seen) ids.push(id);
  notes.set(SECTION, memory->player, ids);
  files::jot(memory->file, notes.written());
}

}  // namespace

bool waits(const Game& game, std::string_view tab) {
  recall(game);
  const std::vector<std::string>& ids = to_add(game, tab);
  return std::any_of(ids.begin(), ids.end(), [](const std::string& id) { return !memory->seen.count(id); });
}
bool waits(const Game& game) {
  return std::any_of(TABS.begin(), TABS.end(), [&game](const char* tab) { return waits(game, tab); });
}

void visit(const Game& game, std::string_view tab) {
  recall(game);
  memory->before = memory->seen;
  bool more = false;
  for (const std::string& id : to_add(game, tab)) more = memory->seen.insert(id).second || more;
  if (more) write_down();
}

bool fresh(const std::string& id) { return !memory->before.count(id); }

void dot(const Game& game, Control& tab_button, std::string tab) {
  if (std::find(TABS.begin(), TABS.end(), tab) == TABS.end()) return;
  notification_dot(tab_button, [&game, tab = std::move(tab)] { return waits(game, tab); });
}

}  // namespace book_marks
