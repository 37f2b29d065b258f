#include "game/lobby/more_drawer.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/look/thai_wrap.h"

namespace more_drawer {
namespace {

constexpr const char* FRIENDS = "assets/ui/imagegen_v0769/base/crew.png";
constexpr int IN_ROW = 3;

struct Way { Text caption, about; const char* place; std::string icon = menu_icons::path(caption.words()); };

const std::vector<Way>& ways() {
  static const std::vector<Way> ALL = {
      {"Upgrade", "Power up your gear", "upgrade"},        {"Combine", "Merge duplicate cards", "combine"},   {"Guild", "Team up with friends", "guild"},
      {"Collection", "Cards and gems", "collection"},      {"Leaderboard", "Player rankings", "leaderboard"}, {"Talent", "Permanent bonuses", "talents"},
      {"Market", "Buy and sell items", "market"},          {"Achievement", "Goals and milestones", "achievements"},
      {"Friends", "Friends and blocked players", "friends", FRIENDS}};
  return ALL;
}

void add_tile(Game& game, Panel& page, const Way& way, Rect at) {
  constexpr float LEFT = 82, WIDE = 134;
  Button& tile = named("Destination_" + std::string(way.caption.words()), places::button(game, page, Text(), at, way.place));
  PictureArea& icon = game.picture(tile, way.icon, {14, 20, 56, 56});
  if (tile.disabled) icon.tint = WHITE.alpha(0.45);
  Label& caption = game.heading(tile, way.caption, {LEFT, 18, WIDE, 32}, 23, tile.disabled ? Game::INK_MUTED : Game::INK);
  caption.align_down = Down::MIDDLE;
  thai_wrap::fit(caption, 23, 11, 1);
  Label& about = game.label(tile, way.about, {LEFT, 50, WIDE, 38}, 15, Game::INK_MUTED);
  thai_wrap::fit(about, 15, 13, 2);
}

}  // namespace

void open(Game& game) {
  game.menu_route("lobby:More", [&game] { open(game); });
  const int count = int(ways().size()), rows = (count + IN_ROW - 1) / IN_ROW;
  Panel& page = named("LobbyMore", game.open_modal("MORE", 108 + 110 * float(rows), 748));
  for (int i = 0; i < count; i++) add_tile(game, page, ways()[size_t(i)], {25 + 236 * float(i % IN_ROW), 88 + 110 * float(i / IN_ROW), 226, 97});
}

// What is ripe to be taken. The guild calls on its own tile: there is always something to do in one.
bool waits(const Game& game) {
  for (const char* place : {"combine", "rewards", "collection", "achievements"}) if (places::waits(game, place)) return true;
  return false;
}

}  // namespace more_drawer
