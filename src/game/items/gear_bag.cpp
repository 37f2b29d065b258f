/*
 * Shows one page of the player's gear as tiles, with page tabs, a filter and two ways of ordering
 * below. Nearly all control runs through show, which throws away the children and builds them
 * again from the player's record, so tabs and buttons only change a setting and call it. The page
 * and the order by power are shared by all bags, while slot, marked piece and callbacks belong to
 * each one. Ordering by power can take several frames: show begins it, update goes on with it and
 * calls show again when it is done.
 */
#include "game/items/gear_bag.h"
#include <unordered_set>
#include "base/module_state.h"
#include "engine/controls/scroll.h"
#include "game/goods/gear_tile.h"
#include "game/items/gear_drop.h"
#include "game/items/gear_filter.h"
#include "game/items/gear_page.h"
#include "game/items/power_order.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/rules/gear_order.h"
#include "game/rules/gear_presets.h"
#include "game/rules/player_profile.h"
#include "game/rules/stash_rules.h"

namespace {

constexpr int COLUMNS = 8, ON_A_PAGE = stash_rules::ON_A_PAGE;
constexpr double ORDERING = 0.004;                     // seconds of each frame, while the order by power is worked out

constexpr float FINGERTIP = 55, GLOWS = 4;             // how far a tile's rim shines

struct Kept { int page = 0; bool by_power = false; };
ModuleState<Kept> kept;

// Places run row by row: place 10 is column 2, row 1, at 129 and 64.5.
Rect cell(int place) { return {GearBag::PITCH * float(place % COLUMNS), GearBag::PITCH * float(place / COLUMNS), GearBag::CELL, GearBag::CELL}; }

}  // namespace

// The row below the tiles is measured from the bottom: normally 563 - 42 = 521, with a height of
// 400 it is 400 - 55 = 345. These members use each other, so their order of declaration matters.
GearBag::GearBag(Game& game, BagUse use)
    : game_(game), use_(std::move(use)), foot_(use_.high > 0 ? FINGERTIP : FOOT), foot_top_((use_.high > 0 ? use_.high : SIZE.y) - foot_) {
  size = {SIZE.x, foot_top_ + foot_};
}
// Changes only the shared page number; a bag already on screen shows it at its next show.
void GearBag::to_first_page() { kept->page = 0; }
void GearBag::enter() { show(); }

// Works on all listed pieces, which include those that the filter lets through, and spends a
// limited time per frame.
void GearBag::update(double) {
  if (!waits_for_power_) return;
  waits_for_power_ = !power_order::work_out(game_, listed(), ORDERING);
  if (!waits_for_power_) show();
}

// The limit on the number of pieces is applied first, to the whole stash, and only then are other
// slots and held pieces taken out.
std::vector<std::string> GearBag::listed() const {
  const Value& state = game_.profile->state;
  std::vector<std::string> uids = stash_rules::ordered_ids(state);
  if (uids.size() > size_t(stash_rules::MAX_ITEMS)) uids.resize(size_t(stash_rules::MAX_ITEMS));
  if (!use_.slot.empty()) std::erase_if(uids, [&](const std::string& uid) { return state["gear"][uid]["slot"].text() != use_.slot; });
  if (!use_.hides_held) return uids;
  const std::vector<std::string> held = gear_presets::held(state);
  const std::unordered_set<std::string> hidden(held.begin(), held.end());
  std::erase_if(uids, [&](const std::string& uid) { return hidden.count(uid) > 0; });
  return uids;
}

void GearBag::show() {
  remove_children();
  // The former scroll went with the children, so this pointer must be set anew before tiles are
  // added.
  tiles_ = this;
  if (use_.high > 0) {
    Scroll& scroll = named("StashScroll", add<Scroll>());
    // The scroll area begins 4 to the left and above, and its content is moved back by 4: tiles
    // stay in place, but their shining rims are not cut off.
    scroll.place({-GLOWS, -GLOWS, SIZE.x + 2 * GLOWS, foot_top_ - 5 + GLOWS});
    scroll.content().size = Vec2(SIZE.x + 2 * GLOWS, 8 * PITCH + 2 * GLOWS);
    Control& tiles = scroll.content().add<Control>();
    tiles.position = {GLOWS, GLOWS};
    tiles_ = &tiles;
  }
  const Value& state = game_.profile->state;
  std::vector<std::string> uids = listed();
  std::vector<Value> pieces;                             // what the filter offers comes from all of them
  for (const std::string& uid : uids) pieces.push_back(state["gear"][uid]);
  std::erase_if(uids, [&](const std::string& uid) { return !gear_filter::matches(state["gear"][uid]); });
  if (kept->by_power) {
    waits_for_power_ = !power_order::work_out(game_, uids, ORDERING);
    uids = power_order::sorted(game_, std::move(uids));
  }

  // With 64 to a page, 2 pages bought and 200 pieces, 4 pages are filled and a fifth tab follows,
  // if the maximum allows. The filtered pieces count here, so a filter can shrink the number of
  // tabs, and the kept page is clamped to fit.
  const int bought = stash_rules::pages(state), filled = int(uids.size() + ON_A_PAGE - 1) / ON_A_PAGE;
  const int pages = std::min(std::max(bought, filled), stash_rules::MAX_PAGES), tabs = std::min(pages + 1, stash_rules::MAX_PAGES);
  kept->page = std::clamp(kept->page, 0, tabs - 1);
  const int first = kept->page * ON_A_PAGE;
  // A page that is not bought still shows its pieces if it has some; the lock appears only when
  // nothing reaches it.
  if (kept->page >= bought && first >= int(uids.size())) {
    const Vec2 middle = Vec2(SIZE.x, 8 * PITCH) / 2;
    game_.picture(*this, "assets/ui/imagegen_v0769/base/lock.png", {middle - Vec2(40, 80), Vec2(80, 80)}).tint = rgb(0xa4abad);
    game_.heading(*this, "Locked Stash / coming soon", {0, middle.y + 14, SIZE.x, 34}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  } else {
    // On a bought page past the last piece, first would lie behind last: with 10 pieces, page 1
    // has first 64 and last 10. Taking the smaller gives an empty range.
    const int last = std::min(first + ON_A_PAGE, int(uids.size()));
    add_tiles({uids.begin() + std::min(first, last), uids.begin() + last});
  }
  add_tabs(tabs, bought, uids.size());
  add_orders(pieces);
}

void GearBag::add_tiles(const std::vector<std::string>& uids) {
  // One drawing paints all free places of the page, from the first one after the pieces to the
  // last.
  named("StashEmpty", tiles_->add<Drawing>([from = int(uids.size()), style = paper::well(10, 0.06)](Canvas& canvas) {
    for (int i = from; i < ON_A_PAGE; i++) canvas.box(style, cell(i));
  }));
  for (size_t i = 0; i < uids.size(); i++) add_tile(uids[i], cell(int(i)));
  if (!uids.empty() || !gear_filter::active()) return;
  Label& none = named("GearFilterEmpty", game_.heading(*this, both("No items match this filter", "ไม่มีไอเทมตรงกับตัวกรอง"), {0, 0, SIZE.x, 8 * PITCH}, 19, Game::INK_MUTED));
  none.aligned(Across::CENTRE);
}

void GearBag::add_tile(const std::string& uid, Rect at) {
  const Value& piece = game_.profile->state["gear"][uid];
  // A piece counts as worn only if the shared gear has this very piece in its slot.
  const bool worn = game_.profile->shared_gear()[piece["slot"].text()].text() == uid;
  const GearMarks marks{.worn = worn, .chosen = uid == use_.chosen, .card = {.uid = uid}};
  Button& tile = named("LoadoutItem_" + uid, gear_tile(game_, *tiles_, piece, at, [choose = use_.choose, uid] { choose(uid); }, marks));
  // Input other than a right press is left to others by returning false. Opening waits for the end
  // of the frame, so this handler has returned before the page changes.
  tile.on_input([&game = game_, uid](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::RIGHT) return false;
    at_frame_end(game, [&game, uid] { gear_page::open(game, uid); });
    return true;
  });
  gear_drop::carry(game_, tile, uid);
  if (!use_.hovered) return;
  tile.pointer_entered.connect([hovered = use_.hovered, uid] { hovered(uid); });
  tile.pointer_left.connect([hovered = use_.hovered] { hovered(""); });
}

// ---- below the tiles ----

void GearBag::turn_to(int page) {
  // Not checked here, as show clamps it.
  kept->page = page;
  show();
  motion::rows_one_by_one(*this, motion::BRISK);
}

void GearBag::add_tabs(int tabs, int bought, size_t pieces) {
  constexpr float OVERFLOW_WIDE = 96, GAP = 4, ROOM = 238;
  const float least = use_.high > 0 ? 44 : 40;
  Scroll& strip = named("StashTabs", add<Scroll>(false, true));
  strip.place({-4, foot_top_ - 4, ROOM + 8, foot_ + 8});
  strip.bar = Scroll::NEVER;
  float x = 4;
  Button* open = nullptr;
  for (int i = 0; i < tabs; i++) {
    // With 2 pages bought and 200 pieces, tabs 2 and 3 begin at pieces 128 and 192 and become
    // "Overflow 1" and "Overflow 2"; tab 4 would begin at 256 and gets "+".
    const bool overflows = i >= bought && size_t(i * ON_A_PAGE) < pieces;
    const Text caption = i < bought ? exact(i + 1) : overflows ? fill("Overflow %d", i - bought + 1) : exact("+");
    const float wide = overflows ? OVERFLOW_WIDE : least;
    Button& tab = named("StashTab_" + std::to_string(i), game_.button(strip.content(), caption, {x, 4, wide, foot_}, [bag = Handle(*this), i] { if (bag) bag->turn_to(i); }, 17));
    if (i == kept->page) {
      warm_glass::select_button(tab, 14);
      open = &tab;
    }
    x += wide + GAP;
  }
  // The content gets its full width before the strip is scrolled to the chosen tab.
  strip.content().size = {x, foot_ + 8};
  if (open) strip.show(*open);
}

void GearBag::add_orders(const std::vector<Value>& pieces) {
  const float y = foot_top_, right = SIZE.x;
  const Handle<GearBag> bag(*this);
  // A new order or filter moves pieces between pages, so the bag starts again at the first. The
  // handle covers a bag that is gone by the time this runs.
  auto from_first = [bag] {
    if (!bag) return;
    kept->page = 0;
    bag->show();
  };
  gear_filter::add(game_, *this, {right - 258, y, 98, foot_}, {-4, -4, SIZE.x + 8, foot_top_ - 1}, pieces, from_first);

  Button& by_power = named("InventoryCPOrder", game_.button(*this, exact("CP"), {right - 154, y, 58, foot_}, [from_first] {
    kept->by_power = !kept->by_power;
    from_first();
  }, 16));
  by_power.titled("Highest CP first");
  if (kept->by_power) warm_glass::select_button(by_power, 14);

  Button& sort = named("InventorySort", game_.button(*this, "Sort", {right - 90, y, 90, foot_}, [&game = game_, from_first] {
    // The order by power would hide the sorted order, so it is turned off first.
    kept->by_power = false;
    if (gear_order::sort(*game.profile)) from_first();
  }, 16));
  sort.icon = pictures::load("assets/ui/glass_ink_v085/actions/sort.png");
  sort.icon_width = 20;
}
