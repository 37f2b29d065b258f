#include "game/rules/gear.h"
#include <algorithm>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "game/rules/account_progression.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/gear_sets.h"

namespace gear {
namespace {

constexpr int MOST_POTENTIAL = 100, LEAST_NEW_POTENTIAL = 70, MOST_ATTEMPTS = 400, MOST_PLAIN_LEVEL = 20;
constexpr int64_t GOLD_PER_ATTEMPT = 100, MOST_LEGACY_COPIES = 640;

// The two looks of a piece, by slot.
struct Look { const char* field; const char* wayfarer; const char* description; };
constexpr Look LOOKS[] = {
  {"Tactical Gloves",    "Wayfarer Wraps",   "Flexible field gloves with reinforced grip."},
  {"Field Goggles",      "Wayfarer Goggles", "Protective eyewear for long watches at the outpost."},
  {"Field Shirt",        "Wayfarer Tunic",   "Light field clothing built for freedom of movement."},
  {"Utility Chest Rig",  "Wayfarer Cloak",   "A lightweight carrying harness with utility pouches. Not body armor."},
  {"Field Cap",          "Wayfarer Hood",    ""},
  {"Trail Boots",        "Wayfarer Boots",   ""},
};

// Old saves call INT "satk".
Stat stat_of_option(std::string_view name) { return name == "satk" ? Stat::INT : stat_of(name); }
bool can_be_carried(std::string_view stat) { return stat_table::of(stat_of_option(stat)).gear; }
bool is_attribute(std::string_view stat) { return attribute_rules::is_one(stat_of(stat)); }
bool is_count(const Value& value, int64_t most) { return maths::is_whole(value, 0, most); }

int slot_place(std::string_view slot) {
  const auto it = std::find(SLOTS.begin(), SLOTS.end(), slot);
  return it == SLOTS.end() ? -1 : int(it - SLOTS.begin());
}

bool common_options_valid(const Value& piece, size_t wanted) {
  const auto& options = piece["common_options"];
  const double cap = config()["common_caps"][piece["tier"].text()].real(1) / 100;
  if (!options.is_list() || options.size() != wanted) return false;
  for (const auto& option : options.items()) {
    const double value = option["value"].real(-1);
    if (!is_attribute(option["stat"].text()) || !(value >= 0.01 - 1e-9 && value <= cap + 1e-9)) return false;
  }
  const auto& attempts = piece["forge_attempts"];
  return is_count(piece["potential"], MOST_POTENTIAL) && is_count(piece["potential_resets"], MOST_RESETS) && is_count(attempts, MOST_ATTEMPTS) &&
         piece["level"].whole() <= MOST_PLAIN_LEVEL + attempts.whole();
}

bool options_valid(const Value& options, size_t wanted) {
  if (!options.is_list() || options.size() != wanted) return false;
  for (size_t i = 0; i < wanted; i++) {
    const auto& option = options[i];
    const auto& stat = option["stat"].text();
    const double value = option["value"].real();
    if (!can_be_carried(stat) || !tiers::known(option["tier"].text("common")) || !(value > 0) || !std::isfinite(value)) return false;
    for (size_t k = 0; k < i; k++) if (options[k]["stat"].text() == stat) return false;
  }
  return true;
}

// An old attachment's bonus as a fixed option. One that could not be an option is replaced by one from the pool.
Value legacy_option(const Value& attachment, const std::string& uid) {
  for (const auto& modifier : attachment["modifiers"].items()) {
    const auto& stat = modifier["stat"].text();
    if (can_be_carried(stat) && modifier["value"].real() > 0 && std::isfinite(modifier["value"].real()))
      return dict_of("stat", stat, "value", modifier["value"]);
  }
  const Value pool = config()["option_pool"];
  return pool.empty() ? Value() : pool[text::hash(uid) % pool.size()];
}

const char* legacy_slot(const std::string& attachment_slot) {
  if (attachment_slot == "optic") return "glasses";
  if (attachment_slot == "magazine") return "vest";
  if (attachment_slot == "muzzle") return "gloves";
  return attachment_slot == "stock" ? "shirt" : nullptr;
}

}  // namespace

bool is_slot(std::string_view slot) { return slot_place(slot) >= 0; }
Value config() { return package::document("data/gear.json"); }
int option_count(std::string_view tier) { return tiers::place(tier) + 1; }

Value generate(const std::string& slot, const std::string& tier, Random& random, const Value& rules) {
  const size_t wanted = size_t(option_count(tier));
  const Value sets = gear_sets::config();
  if (!is_slot(slot) || !wanted || !rules["random_options_enabled"].flag() || rules["option_pool"].size() < wanted || sets.empty())
    return Value::dict();

  Value pool = rules["option_pool"], options = Value::list();
  while (options.size() < wanted) {
    const int64_t place = random.whole(0, int64_t(pool.size()) - 1);
    options.push(pool[place]);
    pool.erase(place);
  }
  const char* appearance = random.chance(0.5) ? "wayfarer" : "field";
  const Value commons = common_options(tier, random);
  const int64_t potential = roll_potential(random);
  const std::string set_id = sets.name_at(size_t(random.whole(0, int64_t(sets.size()) - 1)));
  return dict_of("slot", slot, "tier", tier, "level", 0, "options", options, "common_options", commons, "potential", potential,
                 "potential_resets", 0, "forge_attempts", 0, "appearance", appearance, "set_id", set_id);
}

Value common_options(const std::string& tier, Random& random) {
  const int64_t cap = std::max<int64_t>(1, config()["common_caps"][tier].whole());
  Value options = Value::list();
  for (int i = 0; i < option_count(tier); i++) {
    const auto& stat = name_of(attribute_rules::KEYS[size_t(random.whole(0, 2))]);
    options.push(dict_of("stat", stat, "value", double(random.whole(1, cap)) / 100));
  }
  return options;
}

int64_t roll_potential(Random& random) { return random.whole(LEAST_NEW_POTENTIAL, MOST_POTENTIAL); }

double common_scale_of(const Value& rules) { return rules["common_scale"].real(1); }

double common_base(const std::string& tier, double roll, const Value& rules) {
  const double cap = rules["common_caps"][tier].real(1);
  const auto& range = rules["common_ranges"][tier];
  if (range.is_none() || cap <= 1) return roll;
  return maths::mix(range[0].real(), range[1].real(), maths::clamp((roll * 100 - 1) / (cap - 1), 0.0, 1.0));
}

std::vector<ItemStat> modifiers(const Value& piece, const Value& rules, int account_level) {
  const double grown = 1 + maths::clamp(account_level, 1, 100) / 100.0, scale = common_scale_of(rules);
  const double by_level = double(piece["level"].whole()) * 0.01;
  const bool ranged = rules.has("common_ranges"), grows = rules["common_account_scale"].flag(true);
  const auto& tier = piece["tier"].text();
  auto known_tier = [](std::string_view id) { return tiers::ALL[size_t(std::max(0, tiers::place(id)))]; };

  std::vector<ItemStat> found;
  found.reserve(piece["common_options"].size() + piece["options"].size());
  for (const auto& option : piece["common_options"].items()) {
    const double roll = option["value"].real();
    const double value = ranged ? common_base(tier, roll, rules) * (grows ? grown : 1) + by_level * scale : (roll * grown + by_level) * scale;
    found.push_back({stat_of(option["stat"].text()), value, known_tier(tier), true});
  }
  for (const auto& option : piece["options"].items()) {
    found.push_back({stat_of_option(option["stat"].text()), option["value"].real() * grown, known_tier(option["tier"].text("common")), false});
  }
  return found;
}

std::vector<ItemStat> worn_modifiers(const Value& state) {
  const Value rules = config();
  const int level = account_progression::level(state);
  std::vector<ItemStat> found;
  for (const auto& [slot, uid] : state["gear_equipped"]["shared"].entries()) {
    const auto& piece = state["gear"][uid.text()];
    if (piece.is_none()) continue;
    const auto more = modifiers(piece, rules, level);
    found.insert(found.end(), more.begin(), more.end());
  }
  return found;
}

const char* slot_name(std::string_view slot) { return is_slot(slot) ? LOOKS[slot_place(slot)].field : "Equipment"; }
const char* look_name(const Value& piece) {
  const int place = slot_place(piece["slot"].text());
  return place >= 0 && piece["appearance"].text() == "wayfarer" ? LOOKS[place].wayfarer : slot_name(piece["slot"].text());
}
const char* slot_description(std::string_view slot) { return is_slot(slot) ? LOOKS[slot_place(slot)].description : ""; }

Definition definition(const Value& piece, const Value& rules, int account_level) {
  Definition found;
  found.appearance = piece["appearance"].text("field");
  found.slot_type = piece["slot"].text();
  found.display_name = format::fill("%s +%d", locale::translate(look_name(piece)), piece["level"].whole());
  found.description = slot_description(found.slot_type);
  found.tier = piece["tier"].text();
  found.set_id = piece["set_id"].text();
  found.modifiers = modifiers(piece, rules, account_level);
  if (piece.has("potential")) found.potential = int(piece["potential"].whole());
  found.potential_resets = int(piece["potential_resets"].whole());
  return found;
}

int64_t cost(const Value& piece, const Value& rules) {
  return rules["upgrade_enabled"].flag() && piece["potential"].whole() > 0 ? GOLD_PER_ATTEMPT : 0;
}

bool valid(const Value& piece) {
  const size_t wanted = size_t(option_count(piece["tier"].text()));
  if (!is_slot(piece["slot"].text()) || !wanted) return false;
  if (piece.has("appearance") && piece["appearance"].text() != "field" && piece["appearance"].text() != "wayfarer") return false;
  if (piece.has("locked") && piece["locked"].kind() != Value::FLAG) return false;
  if (piece.has("set_id") && !gear_sets::config().has(piece["set_id"].text())) return false;
  if (!is_count(piece["level"], MOST_PLAIN_LEVEL + MOST_ATTEMPTS)) return false;
  if (piece.has("common_options") ? !common_options_valid(piece, wanted) : piece["level"].whole() > MOST_PLAIN_LEVEL) return false;
  return options_valid(piece["options"], wanted);
}

void migrate_instance(Value& piece, const std::string& uid) {
  migrate_fixed(piece, uid);
  if (piece.has("common_options")) return;
  Random random(text::hash("gear-v081:" + uid));  // the same piece always comes out the same
  piece.set("common_options", common_options(piece["tier"].text(), random));
  piece.set("potential", roll_potential(random));
  piece.set("potential_resets", 0);
  piece.set("forge_attempts", 0);
}

void migrate_fixed(Value& piece, const std::string& uid) {
  const Value options = piece["options"];
  for (size_t i = 0; i < options.size(); i++) {
    const auto& stat = options[i]["stat"].text();
    if (!is_attribute(stat) && stat != "satk") continue;
    std::vector<Value> candidates;
    const Value pool = config()["option_pool"];
    for (const auto& candidate : pool.items()) {
      bool used = candidate["stat"].text() == "regen_flat";
      for (const auto& option : piece["options"].items()) used = used || option["stat"] == candidate["stat"];
      if (!used) candidates.push_back(candidate["stat"]);
    }
    if (candidates.empty()) continue;
    piece.push("legacy_fixed_attributes", options[i]);
    piece.set("options", i, "stat", candidates[text::hash(uid + std::to_string(i)) % candidates.size()]);
  }
}

void migrate_state(Value& state) {
  const Value stash = state["gear"], pending = state["fusion_pending"];
  for (const auto& [uid, piece] : stash.entries()) {
    Value now = piece;
    migrate_instance(now, uid);
    if (!now.same_as(piece)) state.set("gear", uid, std::move(now));
  }
  for (size_t i = 0; i < pending.size(); i++) {
    if (!pending[i].has("item")) continue;
    Value now = pending[i]["item"];
    migrate_instance(now, pending[i]["uid"].text("pending"));
    if (!now.same_as(pending[i]["item"])) state.set("fusion_pending", i, "item", std::move(now));
  }
}

void migrate_legacy(Value& state, const Value& content) {
  if (state["gear_migrated"].flag()) return;
  // Pieces that were won before this ran stay: only what is missing is added.
  for (const char* key : {"gear", "gear_equipped"}) if (!state[key].is_dict()) state.set(key, Value::dict());
  const Value owned = state["items"], worn = state["equipped"];
  for (const auto& [id, count] : owned.entries()) {
    const auto& attachment = content["attachments"][id];
    const char* slot = legacy_slot(attachment["slot_type"].text());
    if (!slot) continue;
    for (int64_t copy = 0; copy < std::min(count.whole(), MOST_LEGACY_COPIES); copy++) {
      const std::string uid = "legacy_" + id + "_" + std::to_string(copy);
      const Value option = legacy_option(attachment, uid);
      if (option.is_none()) continue;
      state.set("gear", uid, dict_of("slot", slot, "tier", "common", "level", 0, "options", list_of(option), "legacy_id", id));
    }
  }
  std::unordered_map<std::string, int64_t> used;
  for (const auto& [hero, slots] : worn.entries()) {
    if (!state["gear_equipped"].has(hero)) state.set("gear_equipped", hero, Value::dict());
    for (const auto& [slot, id] : slots.entries()) {
      const std::string uid = "legacy_" + id.text() + "_" + std::to_string(used[id.text()]);
      const auto& piece = state["gear"][uid];
      if (piece.is_none()) continue;
      state.set("gear_equipped", hero, piece["slot"].text(), uid);
      used[id.text()]++;
    }
  }
  state.set("gear_migrated", true);
  state.set("shared_loadout", false);  // so that what each hero wore is brought together next
  migrate_state(state);
}

}  // namespace gear
