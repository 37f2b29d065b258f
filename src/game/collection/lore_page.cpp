/*
 * Shows the lore page, with a picture on the left and a sheet of scrolling chapters on the right,
 * either for a hero or for the world. open() picks the entry from data/lore.json, and both the
 * picture and the text follow that choice. The two tabs call open() again with the other choice,
 * and places_here() lets other pages get here by name.
 */
#include "game/collection/lore_page.h"
#include "base/package.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/collection/hero_portrait.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/day_cycle.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/ui_fonts.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"

namespace lore_page {
namespace {

// The key of the entry that is shown on the world tab, and also for a hero who has no entry; the
// data must contain it.
constexpr const char* WORLD = "world";
constexpr Rect PICTURE{24, 122, 286, 498}, SHEET{324, 122, 702, 430};

void add_chapters(Panel& sheet, const Value& chapters) {
  constexpr float EDGE = 26, TOP = 92;
  // Narrower than the list on purpose: on a sheet 702 wide the text gets 638 and the list 668,
  // which leaves 30 free at the right.
  const float wide = sheet.size.x - 2 * EDGE - 12;
  Scroll& list = named("LoreScroll", sheet.add<Scroll>());
  list.place({EDGE, TOP, sheet.size.x - EDGE - 8, sheet.size.y - TOP - 10});
  Column& rows = named("LoreText", list.content().add<Column>(8));
  // Captures by reference and is used only within this call. The number in each name is the
  // chapter's index, so the first one is LoreHeading_0 with LoreParagraph_0.
  auto add = [&](std::string name, const Value& words, int size, Color ink, bool heading) {
    Label& label = named(std::move(name), rows.add<Label>(english(words.text()), size, ink));
    label.wrap = true;
    label.least = {wide, 0};
    label.size = {wide, 0};
    if (heading) label.set_font(ui_fonts::bold());
    else label.line_gap = 6;
  };
  for (size_t i = 0; i < chapters.size(); i++) {
    add("LoreHeading_" + std::to_string(i), chapters[i]["title"], 22, inked(rgb(0x9a6412)), true);
    add("LoreParagraph_" + std::to_string(i), chapters[i]["text"], 19, Game::INK, false);
  }
}

}  // namespace

void open(Game& game, const std::string& hero, bool world) {
  // Held for the whole of open(), because `entry` refers into it.
  const Value entries = package::document("data/lore.json")["entries"];
  const bool told = !world && entries.has(hero);
  const Value& entry = entries[told ? hero : WORLD];
  // Keeps hero and tab, so that coming back by this route shows the same view.
  game.menu_route("lore", [&game, hero, world] { open(game, hero, world); });
  Panel& body = named("LoreModal", game.open_modal("LORE", 644, 1050));
  game.sign(body, menu_icons::path("Collection"));
  const Text name = names::hero(game, hero);
  game.folder_tab(body, name, {SHEET.x + 10, 76, 180, 46}, [&game, hero] { open(game, hero); }, !world);
  // The world tab carries the hero along, so that the first tab can still lead back to them.
  game.folder_tab(body, "World", {SHEET.x + 196, 76, 180, 46}, [&game, hero] { open(game, hero, true); }, world);

  // The hero appears with the tier of the card that the player has now; otherwise the window shows
  // the present phase of the day.
  if (told) hero_portrait::add(game, body, PICTURE, hero, game.profile->current_card_tier(hero));
  else painted_window(body, PICTURE, day_cycle::picture_of(day_cycle::phase_at(game_clock::now())), {0.3, 0.5}, {.radius = 18});
  Panel& page = sheet(body, SHEET, 18);
  game.heading(page, english(entry["title"].text()), {26, 14, SHEET.width - 52, 40}, 27).aligned(Across::LEFT);
  game.label(page, english(entry["subtitle"].text()), {26, 52, SHEET.width - 52, 28}, 18, Game::INK_MUTED).aligned(Across::LEFT);
  add_chapters(page, entry["sections"]);
  named("LoreBack", as(Means::BACK, game.button(body, "Back", {SHEET.x, 566, 220, 54}, [&game] { game.menu_back(); }, 20)));
}

places::List places_here() {
  static const places::Place LIST[] = {{"lore", [](Game& game, const Value& with) {
    // Without a "hero" the player's current one is taken, and without "world" the hero's own tab
    // is opened.
    const std::string hero = with["hero"].text(game.hero_id);
    open(game, hero, with["world"].flag());
  }}};
  return LIST;
}

}  // namespace lore_page
