/*
 * Lets the player try on a portrait, frame and background and then take them together. The look on
 * trial is a Dress that is not stored in the profile: it travels from one open() to the next
 * inside the presses of tiles and tabs, and each press builds the page anew. The left side
 * compares that look with what the profile wears, the right side lists the choices of one tab.
 * Only apply() writes to the profile, and it sends just the parts that differ.
 */
#include "game/lobby/profile_page.h"
#include <map>
#include "base/module_state.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/portrait.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/card_textures.h"
#include "game/look/menu_icons.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/ui_backdrop.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace profile_page {
namespace {

using profile_card::Dress;

// The tab press finds the list again by this name to note how far it was scrolled.
constexpr const char* LIST = "ProfileGridScroll";
constexpr const char *PORTRAIT = "portrait", *FRAME = "frame", *BACKGROUND = "background";

struct Tab { const char* id; Text caption; };
// The order matters: open() takes index 0 for portraits, 1 for frames and the rest for
// backgrounds, and the tab buttons are matched to these rows by index.
const Tab TABS[] = {{PORTRAIT, "Portrait"}, {FRAME, "Profile Frame"}, {BACKGROUND, "Background"}};

// How far the lists of the other tabs were scrolled, while the page is open.
ModuleState<std::map<std::string, Vec2>> left_at;

// Only hero and tier count. Anything else that a stored portrait may hold does not make it a
// different one.
bool same(const Value& a, const Value& b) { return a["hero"].text() == b["hero"].text() && a["tier"].text() == b["tier"].text(); }

// What is worn, and what would be with the picks.
Dress worn(const Game& game) {
  // All three parts are read from the profile at each call, so a comparison made after a change
  // sees the new state.
  const Value& state = game.profile->state;
  return {player_look::background_of(state).id, state["player_portrait"], player_look::frame(state)};
}
// Fills the gaps in the picks with what is worn. An empty field can therefore never mean "take
// this off"; it means "leave as it is".
Dress look_of(const Game& game, const Dress& picks) {
  Dress look = worn(game);
  if (!picks.background.empty()) look.background = picks.background;
  if (!picks.portrait.empty()) look.portrait = picks.portrait;
  if (!picks.frame.empty()) look.frame = picks.frame;
  return look;
}
bool changed(const Game& game, const Dress& look, std::string_view tab) {
  const Dress now = worn(game);
  if (tab == PORTRAIT) return !same(look.portrait, now.portrait);
  // Whatever is neither portrait nor frame is taken as the background.
  return tab == FRAME ? look.frame != now.frame : look.background != now.background;
}

Text letters(const std::string& tier) {
  const int place = tiers::place(tier);
  // A negative place means that the tier is not known. It has to be caught before it is turned
  // into an index, where it would become a huge number.
  return place < 0 ? exact("-") : exact(std::string(tiers::LETTERS[size_t(place)]));
}
std::string art_of(const std::string& background) {
  const std::string picture = player_look::background(background).picture;
  // A background without a picture of its own is shown as the lobby art, so its tile and thumbnail
  // are not blank.
  return picture.empty() ? player_look::LOBBY_ART : picture;
}

// What a tab wears: the look as it would be. Nobody's face lies in a file.
std::string picture_of(const Dress& look, std::string_view tab) {
  // This icon only holds the place: open() puts the real face on the portrait tab once the buttons
  // exist.
  if (tab == PORTRAIT) return menu_icons::path("Character");
  return tab == FRAME ? player_look::frame_picture(look.frame) : art_of(look.background);
}

Text value_of(const Game& game, const Dress& look, std::string_view tab) {
  if (tab == FRAME) return letters(look.frame);
  if (tab == BACKGROUND) return english(player_look::background(look.background).caption);
  const Value& hero = game.content["heroes"][look.portrait["hero"].text()];
  // A hero that the content does not have is shown as a dash, without a tier.
  return hero.is_none() ? exact("-") : fill(exact("%s  %s"), english(hero["display_name"].text()), letters(look.portrait["tier"].text()));
}

void add_thumbnail(Game& game, Node& parent, Rect at, const Dress& look, std::string_view tab) {
  if (tab == BACKGROUND) {
    ui_backdrop::add(parent, at, art_of(look.background), 10);
    return;
  }
  // For the frame tab the face shrinks by 14 percent of the width on each side to leave room for
  // the frame. At 44 wide that is about 6 a side, so the face is about 32 wide.
  const Rect face = tab == FRAME ? at.grown(-at.width * 0.14f) : at;
  // portrait::add draws the worn face, so the picture is set again to the one on trial.
  portrait::add(game, parent, face, game.profile->state, 10).picture = portrait::face(game, game.profile->state, look.portrait);
  if (tab == FRAME) portrait::add_frame(game, parent, at, look.frame);
}

// ---- the left side: the card as it would be ----

// Each change is a step of its own; signed in, the press runs again for each until all are answered.
void apply(Game& game, const std::string& tab, const Dress& look) {
  PlayerProfile& profile = *game.profile;
  bool all = true;
  // Each step is a statement of its own and not joined by &&, so one refusal does not keep the
  // others from being tried. changed() asks the profile again before each step, which is how a
  // repeated run passes over what is already worn.
  if (changed(game, look, PORTRAIT)) all &= player_look::set_portrait(profile, look.portrait["hero"].text(), look.portrait["tier"].text());
  if (changed(game, look, FRAME)) all &= player_look::set_frame(profile, look.frame);
  if (changed(game, look, BACKGROUND)) all &= player_look::set_background(profile, look.background);
  // While an answer is still awaited the page stays as it is. Refreshing now would show a look
  // that is only half taken.
  if (profile.online && profile.online->busy()) return;
  profile_card::refresh(game);
  // When all went well the picks are dropped and the page shows what is worn. After a refusal the
  // look stays on trial, so the choice is not lost.
  open(game, tab, all ? Dress() : look);
}

void add_preview(Game& game, Panel& page, const std::string& tab, const Dress& look) {
  game.label(page, "Preview", {28, 78, 200, 22}, 15, Game::INK_MUTED);
  Control& stage = named("PreviewStage", page.add<Control>());
  stage.place({28, 104, 400, 190});
  ui_backdrop::add(stage, {0, 0, 400, 190}, player_look::LOBBY_ART, 18);
  // The card is drawn at nine tenths and centred by its shrunken size: 0.9 times 372 is 334.8,
  // which leaves 32.6 on the left and right of the 400 wide stage.
  profile_card::preview(game, stage, {(400 - 0.9f * profile_card::SIZE.x) / 2, (190 - 0.9f * profile_card::SIZE.y) / 2}, look).scale = {0.9, 0.9};
  float y = 308;
  bool any = false;
  for (const Tab& one : TABS) {
    const bool fresh = changed(game, look, one.id);
    // One changed part is enough to enable Apply. The rows themselves are marked one by one.
    any |= fresh;
    Panel& row = named("ProfileSummary_" + std::string(one.id), fresh ? slip(page, {28, y, 400, 62}, rgb(0xfff3d6), 14, rgb(0xf0d69a), 2) : sheet(page, {28, y, 400, 62}, 14));
    add_thumbnail(game, row, {10, 9, 44, 44}, look, one.id);
    game.label(row, one.caption, {68, game.is_small() ? 4.0f : 8.0f, 250, 20}, game.print(13), Game::INK_MUTED);
    game.heading(row, value_of(game, look, one.id), {68, 27, 250, 28}, 19).ellipsis = true;
    if (fresh) pill(game, row, {336, 19, 52, 24}, "New", rgb(0xffe3a0), warm_glass::BROWN, 13);
    y += 72;
  }
  // Tab and look are copied into the press, since the references given to this function do not
  // last until then.
  Button& button = named("ProfileApply", game.button(page, "Apply", {28, 576, 400, 64}, [&game, tab, look] { apply(game, tab, look); }, 23));
  button.disabled = !any;
  if (any) warm_glass::gold_button(button);
}

// ---- the right side: what there is to choose from ----

struct Choice { Dress picks; bool picked, used; };

// The press opens the page with the tile's picks, which hold the whole look and not just this
// tile's part. picked means on trial and used means worn in the profile; a tile can be both, and
// then shows both marks.
Button& add_tile(Game& game, Grid& grid, const std::string& tab, std::string name, Vec2 size, const Choice& choice) {
  Button& tile = named(std::move(name), game.button(grid, Text(), {Vec2(), size}, [&game, tab, picks = choice.picks] { open(game, tab, picks); }));
  // The grid lays out its children itself, so the size is also given as the least one.
  tile.least = size;
  if (choice.picked) warm_glass::select_button(tile, 16);
  return tile;
}

void add_marks(Game& game, Button& tile, Vec2 size, const Choice& choice) {
  if (choice.used) pill(game, tile, {size.x - 70, size.y - 30, 62, 22}, "In use", rgb(0xd8f0da), rgb(0x23703a), 13);
  if (choice.picked) named("Picked", chosen_tick(tile, {size.x - 14, 14}));
}

void add_portraits(Game& game, Grid& grid, const Dress& look) {
  constexpr Vec2 SIZE{120, 182};
  const Dress now = worn(game);
  for (const auto& [hero, row] : game.content["heroes"].entries()) {
    for (std::string_view tier : tiers::ALL) {
      // Only cards that the profile makes available are listed, so the grid can stay empty.
      if (!player_look::available(game.profile->state, hero, std::string(tier))) continue;
      Choice choice{look, false, false};
      // The choice began as a copy of the look, so frame and background on trial survive a change
      // of portrait.
      choice.picks.portrait = dict_of("hero", hero, "tier", std::string(tier));
      choice.picked = same(choice.picks.portrait, look.portrait);
      choice.used = same(choice.picks.portrait, now.portrait);
      Button& tile = add_tile(game, grid, PORTRAIT, "Portrait_" + hero + "_" + std::string(tier), SIZE, choice);
      PictureArea& card = tile.add<PictureArea>(card_textures::small(row["assets"]["cards"][tier].text()));
      card.place({5, 5, SIZE.x - 10, SIZE.y - 10});
      add_marks(game, tile, SIZE, choice);
    }
  }
}

void add_frames(Game& game, Grid& grid, const Dress& look) {
  constexpr Vec2 SIZE{210, 196};
  for (std::string_view one : tiers::ALL) {
    const std::string tier(one);
    // Every tier is offered here without asking whether it is available, unlike the portraits.
    Choice choice{look, look.frame == tier, worn(game).frame == tier};
    choice.picks.frame = tier;
    Button& tile = add_tile(game, grid, FRAME, "Frame_" + tier, SIZE, choice);
    // Drawn from the tile's own picks: the face on trial inside the frame that this tile stands
    // for.
    add_thumbnail(game, tile, {37, 14, 136, 136}, choice.picks, FRAME);
    game.heading(tile, letters(tier), {0, 156, SIZE.x, 28}, 18).aligned(Across::CENTRE);
    add_marks(game, tile, SIZE, choice);
  }
}

void add_backgrounds(Game& game, Grid& grid, const Dress& look) {
  constexpr Vec2 SIZE{210, 140};
  for (const player_look::Background& one : player_look::BACKGROUNDS) {
    Choice choice{look, look.background == one.id, worn(game).background == one.id};
    choice.picks.background = one.id;
    Button& tile = add_tile(game, grid, BACKGROUND, "Background_" + std::string(one.id), SIZE, choice);
    // The picture is 204 wide in a tile of 210 and ends at 99, which leaves the rest of the height
    // to the caption and the marks.
    ui_backdrop::add(tile, {3, 3, 204, 96}, art_of(one.id), 13);
    game.heading(tile, english(one.caption), {10, 104, SIZE.x - 20, 28}, 16).ellipsis = true;
    add_marks(game, tile, SIZE, choice);
  }
}

}  // namespace

void open(Game& game, const std::string& tab, const Dress& picks) {
  const Dress look = look_of(game, picks);
  // The route keeps the picks as they were given, so coming back by it restores the trial and
  // fills the gaps from the profile of that moment.
  game.menu_route("profile:menu", [&game, tab, picks] { open(game, tab, picks); });
  Panel& page = named("ProfileMenu", game.open_modal("Customize Profile", 664, 1200));
  game.sign(page, menu_icons::path("Character"));
  add_preview(game, page, tab, look);

  Panel& sheet_ = sheet(page, {452, 126, 720, 514}, 20);
  std::vector<PageTab> names;
  // A tab id that matches no row leaves this at 0, and the portraits are shown.
  int chosen = 0;
  for (size_t i = 0; i < std::size(TABS); i++) {
    names.push_back({TABS[i].caption, picture_of(look, TABS[i].id)});
    if (tab == TABS[i].id) chosen = int(i);
  }
  const std::vector<Button*> buttons = tabs(game, page, {470, 80, 690, 46}, names, chosen, [&game, tab, look](int next) {
    // The offset must be read before open() replaces the page. It is kept under the tab being
    // left, not the one being entered.
    if (const Scroll* list = game.find<Scroll>(LIST)) (*left_at)[tab] = list->offset();
    open(game, TABS[next].id, look);
  });
  for (size_t i = 0; i < buttons.size(); i++) if (TABS[i].id == std::string_view(PORTRAIT)) buttons[i]->icon = portrait::face(game, game.profile->state, look.portrait);
  constexpr float AROUND = 8;                          // for the shadows of the outer tiles
  Scroll& scroll = named(LIST, sheet_.add<Scroll>());
  // The list begins 8 further out and the grid inside it 8 further in, so the tiles still start at
  // 22 and 18. Five portraits take 5 times 120 plus 4 times 12, or 648, of the 680 left to them.
  scroll.place({22 - AROUND, 18 - AROUND, 680 + AROUND, 482 + AROUND});
  Grid& grid = named("ProfileGrid", scroll.content().add<Grid>(chosen == 0 ? 5 : 3, 12, 12));
  grid.position = {AROUND, AROUND};
  if (chosen == 0) add_portraits(game, grid, look);
  else if (chosen == 1) add_frames(game, grid, look);
  else add_backgrounds(game, grid, look);
  // extract takes the entry out of the map, so a kept offset is used once. For a tab with none the
  // handle is empty and the list stays at its start.
  if (const auto there = left_at->extract(tab)) scroll.set_offset(there.mapped());
  if (grid.children().empty()) game.label(sheet_, "No cards yet.", {0, 80, 720, 60}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  const Text words = both("Every card that you draw brings its portrait.", "การ์ดทุกใบที่คุณเปิดได้มาพร้อมรูปโปรไฟล์");
  // The corner picture starts at 230, below the first row of tiles, so it is added only while the
  // portraits fill no more than that one row.
  if (chosen == 0 && grid.children().size() <= size_t(grid.columns)) camp_corner(game, sheet_, {10, 230, 700, 274}, "photos", words);
}

places::List places_here() {
  static const places::Place LIST[] = {{"profile", [](Game& game, const Value&) {
    // Coming in by the place starts afresh: old scroll offsets are forgotten and nothing is on
    // trial.
    left_at->clear();
    open(game);
  }}};
  return LIST;
}

}  // namespace profile_page
