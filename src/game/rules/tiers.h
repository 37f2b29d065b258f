// The six rarities, lowest first. Hero cards, gear and its options, gems and monster cards all share them, and many
// tables are read by a tier's place, 0 to 5.
#pragma once
#include <array>
#include <string_view>

namespace tiers {

inline constexpr std::array<std::string_view, 6> ALL = {"common", "uncommon", "rare", "sr", "ssr", "ur"};

inline constexpr std::array<std::string_view, 6> LETTERS = {"C", "U", "R", "SR", "SSR", "UR"};  // as they stand on cards and frames

// Its place in the order; -1 for a text that is no tier.
constexpr int place(std::string_view tier) {
  for (size_t i = 0; i < ALL.size(); i++) if (ALL[i] == tier) return int(i);
  return -1;
}
constexpr bool known(std::string_view tier) { return place(tier) >= 0; }

}  // namespace tiers
