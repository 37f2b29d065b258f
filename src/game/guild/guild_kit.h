// What the pages of a guild share: who looks at them, the chips, faces and cards of its members, and the way from a press to
// the service. They are drawn from its newest reply and change nothing in it: after each press it is asked again.
#pragma once
#include <string>
#include "game/look/pages.h"

class Game;

namespace guild_kit {

inline constexpr Color LAVENDER = rgb(0x6a58a8), AMBER = rgb(0x8a6414), POWER = rgb(0xa8720c), NEXT = rgb(0xf0c65c), EXPERIENCE = rgb(0xe6b84e);
inline constexpr Color DAMAGE = rgb(0xa58bf0), DAMAGE_INK = rgb(0x5a3fa8);  // its bars, and its figures
inline constexpr Rect TABS{40, 70, 1000, 43}, SHEET{18, 112, 1144, 538};  // where the window has them

// The player, as others see them, too.
struct Viewer {
  std::string id, name, hero, role;
  int64_t power = 0;
  bool leads = false;
};
Viewer viewer(const Game& game, const Value& status);

// The mark of the game for what this player has begun here and not sent yet: it is there again however often a page is built anew.
std::string begun(const std::string& what, const Value& guild, const Viewer& me);

std::string icon(const std::string& id);         // a guild's picture; the wolf's for one that nobody knows
std::string camp();                              // the painted camp as it lies outside at this hour: that picture is there already

void go(Game& game, const std::string& page);
void act(Game& game, const std::string& route, const Value& payload, const std::string& page);  // leads to that page afterwards

// ---- what stands on them ----
float chip(Game& game, Node& parent, Vec2 at, Text words, Color fill, Color ink, int size = 14);  // answers its width
float role_chip(Game& game, Node& parent, Vec2 at, const std::string& role, bool centred = false);
float join_chip(Game& game, Node& parent, Vec2 at, const Value& guild);
void presence(Game& game, Node& parent, Vec2 at, const Value& online, bool centred = false);      // nothing when nobody knows
std::string muted(const std::string& words);                                                      // as markup
std::string power_markup(const std::string& amount);                                              // "CP 48,215"
void member_count(Game& game, Node& parent, Rect at, int64_t count, int64_t limit);

// A card or a row about somebody: a press says who that is. One's own only lies there.
Control& person(Game& game, Node& parent, Rect at, const Value& who, const BoxStyle& style, bool own);

Text reset_text(const Value& status);            // "Resets in 3 days"

}  // namespace guild_kit
