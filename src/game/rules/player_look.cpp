#include "game/rules/combat_power.h"
#include "game/rules/player_look.h"
#include "base/text.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace player_look {
namespace {

constexpr size_t LONGEST_LATIN = 10, LONGEST_THAI = 16;
constexpr size_t LONGEST_STORED = 20, LONGEST_BACKGROUND = 32;  // older games allowed more

bool is_one_line(const std::string& name) { return name.find_first_of("\r\n") == std::string::npos; }

bool name_valid(const std::string& name) { return !name.empty() && text::length(name) <= LONGEST_STORED && is_one_line(name); }

// The tier's cards may be used up by now: the face stays.
bool portrait_valid(const Value& state) {
  const auto& hero = state["player_portrait"]["hero"];
  const auto& tier = state["player_portrait"]["tier"].text();
  return hero.is_text() && tiers::known(tier) && (state["cards"].has(hero.text()) || available(state, hero.text(), tier));
}

bool put(PlayerProfile& profile, const char* key, const Value& value) {
  const Value previous = profile.state;
  profile.state.set(key, value);
  return profile.commit(previous);
}

// Why nobody gets this name.
struct Refusal { const char *reason, *words; };
constexpr Refusal REFUSALS[] = {
    {"empty", "Enter a name."},
    {"too_short", "Too short (at least 2 letters)."},
    {"too_long", "Too long: Thai 16 / other 10 letters."},
    {"characters", "Letters, numbers, space, _ - . only (no emoji)."},
    {"reserved", "This name is reserved."},
    {"taken", "Someone already has this name."},
};

}  // namespace

bool valid(const Value& state) {
  if (state.has("player_frame") && !tiers::known(state["player_frame"].text())) return false;
  const auto& background = state["player_background"];
  if (state.has("player_background") && (!background.is_text() || text::length(background.text()) > LONGEST_BACKGROUND)) return false;
  if (state.has("display_name") && !name_valid(state["display_name"].text())) return false;
  return !state.has("player_portrait") || portrait_valid(state);
}

// ---- name ----

size_t name_limit(const std::string& name) { return text::has_thai(name) ? LONGEST_THAI : LONGEST_LATIN; }
bool name_fits(const std::string& name) { return text::length(name) <= name_limit(name); }

const char* name_refusal(std::string_view reason) {
  for (const Refusal& one : REFUSALS) if (reason == one.reason) return one.words;
  return nullptr;
}

bool rename(PlayerProfile& profile, const std::string& written) {
  if (auto reply = profile.server("profile_identity.rename", written)) return reply->flag();
  auto& state = profile.state;
  const std::string name = text::trim(written);
  if (profile.loadout_locked || name.empty() || !name_fits(name) || !is_one_line(name) || name == state["display_name"].text()) return false;
  const Value previous = state;
  if (!outpost_shop::spend_cash(state, RENAME_COST)) return false;
  state.set("display_name", name);
  return profile.commit(previous);
}

// ---- portrait ----

bool available(const Value& state, const std::string& hero, const std::string& tier) {
  return tiers::known(tier) && (state["cards"][hero][tier].whole() > 0 || state["collections"].lists(hero + "_" + tier));
}

bool set_portrait(PlayerProfile& profile, const std::string& hero, const std::string& tier) {
  if (auto reply = profile.server("profile_identity.portrait", hero, tier)) return reply->flag();
  if (profile.loadout_locked || !available(profile.state, hero, tier)) return false;
  return put(profile, "player_portrait", dict_of("hero", hero, "tier", tier));
}

std::string portrait_card(const Value& content, const Value& state, const Value& chosen) {
  const Value portrait = chosen.empty() ? state["player_portrait"] : chosen;
  return content["heroes"][portrait["hero"].text()]["assets"]["cards"][portrait["tier"].text()].text();
}

std::string face(const PlayerProfile& profile, const Value& content, const Value& data) {
  const std::string& chosen = profile.state["player_portrait"]["hero"].text();
  return content["heroes"].has(chosen) ? chosen : combat_power::best_hero(profile, content, data);
}

// ---- frame ----

std::string frame(const Value& state) {
  const auto& tier = state["player_frame"].text();
  return tiers::known(tier) ? tier : std::string(tiers::ALL[0]);
}

std::string frame_picture(const std::string& tier) {
  return "assets/ui/v0827/frame_" + (tiers::known(tier) ? tier : std::string(tiers::ALL[0])) + ".png";
}

bool set_frame(PlayerProfile& profile, const std::string& tier) {
  if (auto reply = profile.server("profile_frames.set_frame", tier)) return reply->flag();
  return !profile.loadout_locked && tiers::known(tier) && put(profile, "player_frame", tier);
}

// ---- background ----

const Background& background(const std::string& id) {
  for (const auto& one : BACKGROUNDS) if (id == one.id) return one;
  return BACKGROUNDS[0];
}
bool has_background(const std::string& id) { return id == background(id).id; }
const Background& background_of(const Value& state) { return background(state["player_background"].text()); }

bool set_background(PlayerProfile& profile, const std::string& id) {
  if (auto reply = profile.server("profile_backgrounds.set_background", id)) return reply->flag();
  return !profile.loadout_locked && has_background(id) && put(profile, "player_background", id);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"profile_identity.rename",            "name",       [](const Call& c) -> Value { return rename(c.profile, c.text(0)); }},
    {"profile_identity.portrait",          "hero tier",  [](const Call& c) -> Value { return set_portrait(c.profile, c.text(0), c.text(1)); }},
    {"profile_frames.set_frame",           "tier",       [](const Call& c) -> Value { return set_frame(c.profile, c.text(0)); }},
    {"profile_backgrounds.set_background", "background", [](const Call& c) -> Value { return set_background(c.profile, c.text(0)); }},
  };
  return LIST;
}

}  // namespace player_look
