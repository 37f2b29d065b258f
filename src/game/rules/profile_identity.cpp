#include "game/rules/profile_identity.h"
#include "base/text.h"
#include "game/rules/tiers.h"

namespace profile_identity {

bool available(const Value& state, const std::string& hero, const std::string& tier) {
  return tiers::known(tier) && (state["cards"][hero][tier].whole() > 0 || state["collections"].lists(hero + "_" + tier));
}

bool valid(const Value& state) {
  if (state.has("player_frame") && !tiers::known(state["player_frame"].text())) return false;
  if (state.has("player_background") && (!state["player_background"].is_text() || text::length(state["player_background"].text()) > 32)) return false;
  if (state.has("display_name")) {
    const auto& name = state["display_name"].text();
    if (name.empty() || text::length(name) > 20 || name.find_first_of("\r\n") != std::string::npos) return false;
  }
  if (state.has("player_portrait")) {
    const auto& hero = state["player_portrait"]["hero"];
    const auto& tier = state["player_portrait"]["tier"];
    if (!hero.is_text() || !tiers::known(tier.text())) return false;
    if (!state["cards"].has(hero.text()) && !available(state, hero.text(), tier.text())) return false;
  }
  return true;
}

}  // namespace profile_identity
