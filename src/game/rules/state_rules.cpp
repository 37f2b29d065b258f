#include "game/rules/state_rules.h"
#include <algorithm>
#include "base/maths.h"
#include "game/rules/account_progression.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/card_rewards.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/mail_rules.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/stash_rules.h"
#include "game/rules/weekly_rules.h"

namespace state_rules {
namespace {

// Heroes once wore gear of their own. What is shared already stays, Jane's comes next, and each other hero's fills the
// slots that are still free.
void share_loadout(Value& state) {
  if (state["shared_loadout"].flag()) return;
  const Value worn = state["gear_equipped"];
  Value shared = Value::dict();
  auto fill_free = [&](const Value& slots) { for (const auto& [slot, uid] : slots.entries()) if (!shared.has(slot)) shared.set(slot, uid); };
  fill_free(worn["shared"]);
  fill_free(worn["jane"]);
  for (const auto& [hero, slots] : worn.entries()) fill_free(slots);
  state.set("gear_equipped", dict_of("shared", shared));
  state.set("shared_loadout", true);
}

void rename_old_stats(Value& state, const char* key) {
  if (!state.has(key)) return;
  Value records = state[key];
  attribute_rules::migrate_stat_entries(records);
  if (!records.same_as(state[key])) state.set(key, std::move(records));
}

}  // namespace

void add_missing(Value& state, const std::string& key, const Value& otherwise) {
  if (!state.has(key)) state.set(key, otherwise);
}

void initialize(Value& state) {
  add_missing(state, "crystals", 0);
  add_missing(state, "enhancement", Value::dict());
  add_missing(state, "daily", Value::dict());
  add_missing(state, "event_receipts", Value::list());
  add_missing(state, "stash_pages", 1);
  pass_rules::initialize(state);
  progression_rules::daily(state);
  weekly_rules::initialize(state);
  add_missing(state, "iron", 0);
  add_missing(state, "materials", Value::dict());
  add_missing(state, "boss_wins", Value::dict());
  stash_rules::enforce(state);
  add_missing(state, "collections", Value::list());
  add_missing(state, "fusion_pity", Value::dict());
  share_loadout(state);
  card_rewards::initialize(state);
  inventory_rules::initialize(state);
  gem_rules::initialize(state);
  mail_rules::initialize(state);
  rename_old_stats(state, "gear");
  rename_old_stats(state, "fusion_pending");
  account_progression::initialize(state);
  gear::migrate_state(state);
  farm_rules::initialize(state);
  if (state["schema_version"].whole() != PlayerProfile::SCHEMA_VERSION) state.set("schema_version", PlayerProfile::SCHEMA_VERSION);
}

int64_t sum(int64_t held, int64_t amount) {
  const int64_t limit = std::max(held, MOST);  // an old save may hold more; nothing is taken from it
  return amount > limit - held ? limit : std::max<int64_t>(0, held + amount);
}

void gain(Value& state, const std::string& key, int64_t amount) {
  const double held = state[key].real();
  if (held == std::floor(held)) state.set(key, sum(state[key].whole(), amount));
  else state.set(key, maths::clamp(held + double(amount), 0.0, std::max(held, double(MOST))));  // half a coin, from an old save
}

}  // namespace state_rules
