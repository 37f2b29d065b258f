#include "game/run/raid_hero_page.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/fight/active_hero.h"
#include "game/fight/fight.h"
#include "game/goods/hero_card.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"
#include "game/run/defender_page.h"
#include "game/run/raid_journey.h"

namespace raid_hero_page {
namespace {

constexpr Vec2 PAGE{1000, 620};
constexpr Rect LIST{28, 76, PAGE.x - 56, 450}, SHORT_LIST = LIST.moved({0, 40});
constexpr int IN_A_ROW = 6;
constexpr float GAP = 10;
constexpr Vec2 TILE{146, 212}, LARGE{226, 328};        // whoever has few heroes sees them large
constexpr size_t FEW = 4;

void add_hero(Game& game, Control& grid, const std::string& kind, const std::string& hero, bool chosen, Vec2 size) {
  Button& tile = named("RaidHero_" + hero, game.button(grid, Text(), {Vec2(), size}, [&game, kind, hero] { open(game, kind, hero); }));
  tile.least = size;
  if (chosen) warm_glass::select_button(tile);
  hero_card::add(game, tile, hero, game.profile->current_card_tier(hero), {8, 8, size.x - 16, size.y - 16});
}

// Where the next ones would stand.
void add_free_chairs(Game& game, Panel& body, size_t heroes) {
  if (heroes == FEW || heroes > size_t(IN_A_ROW)) return;
  const float left = SHORT_LIST.x + (LARGE.x + GAP) * float(heroes), below = LIST.y + TILE.y + 24;
  const Rect free = heroes < FEW ? Rect(left, SHORT_LIST.y, SHORT_LIST.right() - left, LARGE.y) : Rect(LIST.x, below, LIST.width, LIST.bottom() - below);
  const Text words = both("The next hero that you draw sits here.", "ฮีโร่ตัวต่อไปที่คุณเปิดได้จะนั่งตรงนี้");
  camp_corner(game, body, free, heroes + 1 == FEW ? "chair" : "chairs", words);
}

void open_own(Game& game, const std::string& kind, const std::string& hero) {
  game.menu_route("raid_selection", [&game, kind, hero] { open(game, kind, hero); });
  Panel& body = game.open_modal(fill("Choose card / %s", kind == "guild" ? Text("GUILD BOSS") : Text("WORLD BOSS")), PAGE.y, PAGE.x);
  const PlayerProfile& profile = *game.profile;
  std::vector<std::string> heroes;
  for (const Value& one : profile.state["owned_heroes"].items()) if (game.content["heroes"].has(one.text())) heroes.push_back(one.text());
  const bool few = heroes.size() <= FEW;
  add_free_chairs(game, body, heroes.size());
  Scroll& scroll = body.add<Scroll>(true, false);
  scroll.place(few ? SHORT_LIST : LIST);
  Grid& grid = scroll.content().add<Grid>(IN_A_ROW, GAP, GAP);
  for (const std::string& one : heroes) add_hero(game, grid, kind, one, one == hero, few ? LARGE : TILE);

  Button& confirm = named("RaidConfirm", game.button(body, "Confirm and fight", {PAGE.x - 328, 542, 300, 56}, [&game, kind, hero] {
    if (!active_hero::choose(game, hero)) return;      // or the server has not answered yet
    raid::choose(game, kind);
    raid_journey::start(game);
  }, 22));
  confirm.disabled = profile.loadout_locked || !profile.state["owned_heroes"].lists(hero);
  warm_glass::gold_button(confirm);
  Label& note = game.label(body, "Uses the card tier you have on · Pick a hero first", {28, 542, PAGE.x - 376, 56}, 17, Game::INK_MUTED).aligned(Across::LEFT);
  thai_wrap::fit(note, 17, 12, 2);
}

}  // namespace

void open(Game& game, const std::string& kind, const std::string& hero) {
  const bool at_home = game.phase == Phase::SELECT && !game.kind.reward_eligible;
  if (!hero.empty() || !at_home) return open_own(game, kind, hero.empty() ? game.hero_id : hero);
  raid::choose(game, kind);
  defender_page::open(game);
}

places::List places_here() {
  static const places::Place LIST[] = {{"raid", [](Game& game, const Value& with) { open(game, with["kind"].text("world")); }}};
  return LIST;
}

}  // namespace raid_hero_page
