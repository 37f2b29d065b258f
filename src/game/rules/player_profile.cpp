#include "game/rules/player_profile.h"
#include <cerrno>
#include "base/clocks.h"
#include "base/files.h"
#include "base/format.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/maths.h"
#include "game/rules/card_rewards.h"
#include "game/rules/farm_collection.h"
#include "game/rules/game_data.h"
#include "game/rules/stash_rules.h"
#include "game/rules/state_check.h"
#include "game/rules/state_rules.h"

using files::Rights;  // a save holds the token of the social service: it is its owner's alone

PlayerProfile::PlayerProfile() : state(fresh()), path(files::user("player_profile_v1.json")) {}

// As version 7 began it. What later ones keep is added by state_rules::initialize(), before anything is saved.
Value PlayerProfile::fresh() {
  const Value none = Value::dict(), empty = Value::list();
  return dict_of(
    "schema_version", 7,
    "iron", 0,
    "materials", none,
    "boss_wins", none,
    "crystals", 0,
    "enhancement", none,
    "daily", none,
    "event_receipts", empty,
    "stash_pages", 1,
    "gear", none,
    "gear_equipped", none,
    "gear_migrated", false,
    "coins", 0,
    "tickets", 0,
    "starter_tickets_claimed", false,
    "owned_heroes", list_of("jane"),
    "cards", dict_of("jane", dict_of("uncommon", 1)),
    "items", none,
    "equipped", none,
    "cleared", none,
    "claimed_runs", empty);
}

std::optional<Value> PlayerProfile::parse_file(const std::string& path) {
  auto text = files::read(path);
  return text ? json::read(*text) : std::nullopt;
}

bool PlayerProfile::valid(const Value& record) { return state_check::valid(record); }

Value PlayerProfile::migrate(const Value& old) {
  Value record = old;
  if (record["schema_version"].whole() == 1) {
    Value cards = Value::dict();
    for (const auto& hero : old["owned_heroes"].items()) cards.set(hero.id(), "uncommon", 1);
    record.set("cards", cards);
    record.set("schema_version", 2);
  }
  if (record["schema_version"].whole() == 2) {
    record.set("tickets", 0);
    record.set("schema_version", 3);
  }
  if (record["schema_version"].whole() == 3) {
    record.set("starter_tickets_claimed", false);
    record.set("schema_version", 4);
  }
  if (record["schema_version"].whole() == 4) {
    record.set("gear", Value::dict());
    record.set("gear_equipped", Value::dict());
    record.set("gear_migrated", false);
    record.set("schema_version", 5);
  }
  state_rules::initialize(record);
  return record;
}

// ---- loading ----

bool PlayerProfile::load_profile() {
  const std::string candidates[] = {path, path + ".bak"};
  bool any = false;
  for (const auto& file : candidates) {
    if (!files::exists(file)) continue;
    any = true;
    auto text = files::read_patiently(file);
    auto record = text ? json::read(*text) : std::nullopt;
    if (!record || !valid(*record)) continue;
    const Value now = migrate(*record);
    if (valid(now)) return load_from(file, *text, *record, now);
    journal::warn("A save of an older game cannot be brought up to date: " + file);
  }
  if (any) {
    error = UNREADABLE;
    persistent = false;
    return false;
  }
  return ensure_gear(game_data::read_all()) && grant_starter_tickets() && apply_pending_ticket_grant() && apply_pending_gold_grant();
}

bool PlayerProfile::load_from(const std::string& file, const std::string& text, const Value& record, const Value& now) {
  const bool too_full = stash_rules::exceeds_limit(record), old = record["schema_version"].whole() < SCHEMA_VERSION;
  if (persistent && too_full && !archive(file, text, ".pre-stash-cap-v0755.bak", ".pre-stash-cap-v0755-%s.bak")) {
    error = "Cannot back up save before stash limit.";
    persistent = false;
    return false;
  }
  if (persistent && old && !archive(file, text, ".pre-v081.bak", ".pre-v081.bak.%s")) {
    error = "Cannot back up save before profile migration.";
    persistent = false;
    return false;
  }
  if (file == path) known_ = text;
  state = now;
  if ((too_full || old || !(state == record)) && !save_profile()) return false;
  if (!ensure_gear(game_data::read_all()) || !grant_starter_tickets() || !apply_pending_ticket_grant() || !apply_pending_gold_grant()) return false;
  error = file == path ? "" : RESTORED;
  return true;
}

// Keeps a copy of the file as it was read. One with the same contents is enough; another one is never written over.
bool PlayerProfile::archive(const std::string& file, const std::string& text, const std::string& name, const std::string& again) {
  std::string copy = file + name;
  for (int64_t number = clocks::running_us(); files::exists(copy); number++) {
    if (files::read(copy) == text) return true;
    copy = file + format::fill(again, number);
  }
  return files::save(copy, text, Rights::OWNER) == 0;
}

bool PlayerProfile::grant_starter_tickets() {
  if (state["starter_tickets_claimed"].flag()) return true;
  const Value previous = state;
  state_rules::gain(state, "tickets", STARTER_TICKETS);
  state.set("starter_tickets_claimed", true);
  return commit(previous);
}

bool PlayerProfile::apply_pending_ticket_grant() { return apply_pending_grant(path + ".ticket_grant.json", "tickets", "local_ticket_grants"); }
bool PlayerProfile::apply_pending_gold_grant() { return apply_pending_grant(path + ".gold_grant.json", "coins", "local_gold_grants"); }

// A gift that somebody placed beside the save. Its id is remembered, so it counts once even if the file stays.
bool PlayerProfile::apply_pending_grant(const std::string& request_path, const char* currency, const char* receipt_key) {
  if (!persistent || !files::exists(request_path)) return true;
  const Value request = parse_file(request_path).value_or(Value());
  const std::string id = request["id"].id();
  const int64_t amount = request["amount"].whole();
  if (id.empty() || !maths::is_whole(request["amount"], 1, state_rules::MOST)) return false;

  if (!state[receipt_key].lists(id)) {
    if (state[currency].whole() > state_rules::MOST - amount) return false;
    const Value previous = state;
    state_rules::gain(state, currency, amount);
    state.push(receipt_key, id);
    if (!commit(previous)) return false;
  }
  files::remove(request_path);
  return true;
}

// ---- saving ----

namespace {

std::string not_written(int code) {
  const bool was_open = code == ENOSPC || code == EDQUOT || code == EFBIG || code == EIO;
  return was_open ? "Save write failed." : format::fill("Cannot write save (%s).", code);
}

}  // namespace

// As much as the save takes, beside it, and gone at once: nothing is flushed, so it costs no time.
bool PlayerProfile::can_save() {
  if (online || !persistent) return true;
  const std::string beside = path + ".tmp";
  const int code = files::jot(beside, known_, Rights::OWNER);
  files::remove(beside);
  if (code) error = not_written(code);
  return code == 0;
}

bool PlayerProfile::save_profile() {
  if (online) return false;
  if (!persistent) return true;
  if (!valid(state)) {  // nobody could load it: the last good save is worth more
    journal::warn("A change would have made the save unreadable.");
    error = "This change would damage the save, so it was taken back.";
    return false;
  }
  const std::string beside = path + ".tmp";
  save_text_.write(state, text_);
  if (const int code = files::write_flushed(beside, text_, Rights::OWNER)) {
    error = not_written(code);
    files::remove(beside);  // half a save takes room on a disk that has none
    return false;
  }
  if (!back_up()) {
    error = "Cannot back up save.";
    return false;
  }
  if (files::move(beside, path) != 0) {
    error = "Cannot replace save; previous save preserved.";
    return false;
  }
  std::swap(known_, text_);  // both keep their room: a save is half a megabyte
  error.clear();
  return true;
}

// The save that is about to be replaced becomes the backup. One that this game neither read nor wrote was restored or synced
// by somebody, lay on a disk that came late, is a newer game's or a damaged one. It may be all that is left of something, and
// backups last for two changes: so it also gets a name of its own, for good.
bool PlayerProfile::back_up() {
  if (!files::exists(path)) return true;
  const auto text = files::read(path);
  if (!text) return files::set_aside(path) == 0;
  if (known_.empty() || *text != known_) {
    if (files::spare_stranger(path, known_, Rights::OWNER) != 0) return false;
    journal::warn("A save that this game did not write is kept under a name of its own");
    const auto record = json::read(*text);
    if (!record || !valid(*record)) return true;
  }
  return files::keep(path, path + ".bak", Rights::OWNER) == 0;
}

bool PlayerProfile::commit(const Value& previous) {
  if (online) {
    state = previous;
    error = "Online changes require a server transaction.";
    return false;
  }
  card_rewards::remember_owned(state);
  if (state.has("farm")) {
    Value farm = state["farm"];
    farm_collection::remember(farm);
    if (!farm.same_as(state["farm"])) state.set("farm", std::move(farm));
  }
  stash_rules::enforce(state, previous);
  if (!save_profile()) {
    state = previous;
    return false;
  }
  inventory_committed.emit();
  return true;
}

bool PlayerProfile::commit(const Value& previous, Random& random, uint64_t dice) {
  if (commit(previous)) return true;
  random.set_state(dice);
  return false;
}
