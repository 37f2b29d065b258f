/*
 * Draws the season pass and takes its claims. `show` builds the whole page from the profile's
 * state: a head with level and EXP, then a strip with one column per level and a last one for the
 * endless levels. The claim buttons lead to `claim`, which applies the rule, builds the page again
 * through `show` and then puts the strip back where it was. The page keeps no state of its own, so
 * what is seen is as new as the last `show`.
 */
#include "game/events/pass_page.h"
#include <algorithm>
#include "engine/controls/scroll.h"
#include "game/events/event_centre.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"

namespace pass_page {
namespace {

using pass_rules::ENDLESS_SLOT;
using pass_rules::EXP_PER_LEVEL;
using pass_rules::MAX_LEVEL;

// STEP leaves a gap of 8 between columns. The premium tile begins at 30 and ends at 206, the free
// one begins at 38 + 176 = 214, so the same gap lies between the two.
constexpr float COLUMN = 138, STEP = 146, HIGH = 176;
constexpr Color LEAF = rgb(0x7fb98a);
// `claim` finds the strip by this name after `show` has given it, so both must use the same one.
constexpr const char* LEVELS = "PassLevels";
constexpr const char* LOCK = "assets/ui/imagegen_v0769/base/lock.png";

void show(Game& game, const std::string& trouble);     // why the claim just pressed has failed

// What a level, or everything (0), has brought is shown once the page stands again.
void claim(Game& game, int level, bool premium) {
  PlayerProfile& profile = *game.profile;
  // Has to be taken before the rule runs: the popup shows the difference between this and the
  // state afterwards.
  const Value before = reward_popup::snapshot(game);
  const Scroll* strip = game.find<Scroll>(LEVELS);
  // The offset is copied out because `show` builds a new strip; without a strip the start is used.
  const Vec2 seen = strip ? strip->offset() : Vec2();
  // Emptied first, so that what is shown on failure belongs to this claim and not to an earlier
  // one.
  profile.error.clear();
  const bool done = pass_rules::claim(profile, level, premium);
  if (!done && profile.online && profile.online->busy()) return;  // the answer runs this again
  if (done) game.turn_page();
  show(game, done ? "" : profile.error);
  game.find<Scroll>(LEVELS)->set_offset(seen);         // who takes one after the other is not carried away
  if (done) reward_popup::show(game, reward_receipt::delta(before, profile.state));
}

// Asks only for levels already reached, on both tracks, and then for endless rewards. It does not
// set up the pass as `show` does, so an empty one simply has nothing waiting.
bool waits(const Game& game) {
  const Value& state = game.profile->state;
  if (state["season_pass"].empty()) return false;
  for (int level = 1; level <= pass_rules::level(state); level++)
    for (bool premium : {false, true}) if (pass_rules::available(state, level, premium)) return true;
  return pass_rules::endless_pending(state, false) > 0 || pass_rules::endless_pending(state, true) > 0;
}

// Tickets have an icon under their own id, other rewards under a box: `ssr` gives `card_box_ssr`.
std::string icon_of(const pass_rules::Reward& reward) { return item_names::icon(reward.id == "tickets" ? reward.id : "card_box_" + reward.id); }
Text name_of(const pass_rules::Reward& reward) {
  if (reward.id == "tickets") return "Gacha Ticket";
  return reward.id == "ssr" ? Text("Random SSR hero") : Text("Guaranteed SR hero");
}

// ---- a reward ----

struct Tile { Panel* panel; bool locked; };

// Builds the part that level and endless columns share; the caller adds what is pressed or told
// below. `locked` is true just for a premium tile while the pass is not bought, and `add_endless`
// chooses its words and layout by it.
Tile add_tile(Game& game, Node& column, const std::string& name, bool premium, bool claimed, const pass_rules::Reward& reward) {
  const bool locked = premium && !game.profile->state["season_pass"]["premium"].flag();
  const Color tone = premium ? warm_glass::GOLD : LEAF;
  Panel& tile = named(name, slip(column, {0, premium ? 30.0f : 38 + HIGH, COLUMN, HIGH}, claimed ? rgb(0xeee8da) : tone.lighter(0.78), 14, claimed ? CLEAR : tone, 1.5f));
  game.heading(tile, premium ? Text("PREMIUM") : Text("FREE"), {0, 6, COLUMN, 20}, 13, inked(tone.darker(0.45))).aligned(Across::CENTRE);
  PictureArea& icon = game.picture(tile, icon_of(reward), {36, 30, 66, 66});
  icon.pointer = Pointer::STOP;
  icon.tip = name_of(reward);
  if (locked) {
    icon.material = materials::grey(0.55);
    game.picture(tile, LOCK, {COLUMN / 2 - 15, 48, 30, 30});
  } else {
    icon_visual::shadow(icon);
  }
  ui_fonts::item_count(game.label(tile, fill(exact("x%d"), reward.count), {60, 74, 64, 24}, 18).aligned(Across::RIGHT));
  return {&tile, locked};
}

void add_claim(Game& game, Panel& tile, const std::string& name, Text words, bool open, Action press) {
  Button& button = named(name, game.button(tile, std::move(words), game.pressable({10, HIGH - 48, COLUMN - 20, 38}, 46), std::move(press), 16));
  button.disabled = !open;
  if (open) warm_glass::green_button(button);
}

// Level 1 stands at 0, level 3 at 2 * 146 = 292. The press captures level and track by value,
// since the loop is long over when it runs.
void add_level(Game& game, Node& strip, int level) {
  const Value& state = game.profile->state;
  Control& column = strip.add<Control>();
  column.place({STEP * float(level - 1), 0, COLUMN, 2 * HIGH + 40});
  game.heading(column, fill("LEVEL %d", level), {0, 2, COLUMN, 24}, 16, pass_rules::level(state) >= level ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  for (bool premium : {true, false}) {
    const bool done = pass_rules::claimed(state["season_pass"], level, premium);
    const std::string track = premium ? "premium" : "free", number = std::to_string(level);
    const Tile tile = add_tile(game, column, (premium ? "Premium_" : "Free_") + number, premium, done, pass_rules::reward(level, premium));
    add_claim(game, *tile.panel, "PassClaim_" + track + "_" + number, done ? Text("Claimed") : Text("Claim"),
        pass_rules::available(state, level, premium), [&game, level, premium] { claim(game, level, premium); });
    if (done) tick(*tile.panel, {COLUMN - 16, 16}, 9);
  }
}

void add_endless(Game& game, Node& strip) {
  const Value& state = game.profile->state;
  Control& column = named("PassEndless", strip.add<Control>());
  column.place({STEP * float(MAX_LEVEL), 0, COLUMN, 2 * HIGH + 40});
  game.heading(column, "LEVEL 51+ ∞", {0, 2, COLUMN, 24}, 16, pass_rules::endless_level(state) > 0 ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  int64_t waiting = 0;
  // Premium must come first: the button in the free tile shows `waiting`, which has to hold both
  // tracks by then. With 6 items pending on premium and 4 on free it says 10; the other way round
  // it would say 4.
  for (bool premium : {true, false}) {
    const pass_rules::Reward reward = pass_rules::endless_reward(premium);
    // Pending counts levels, not items, hence the multiplication, widened first so that it cannot
    // overflow an int.
    const int64_t here = int64_t(pass_rules::endless_pending(state, premium)) * reward.count;
    waiting += here;
    const std::string number = std::to_string(ENDLESS_SLOT);
    const Tile tile = add_tile(game, column, (premium ? "Premium_" : "Free_") + number, premium, false, reward);
    if (here > 0) pill(game, *tile.panel, {84, 28, 46, 22}, fill(exact("+%d"), here), rgb(0xe5383b), WHITE, 13);
    // A locked tile tells what the endless levels reached so far would bring: 4 levels at 2 each
    // make 8. Otherwise it tells what was already taken.
    const Text words = tile.locked ? fill(both("Pass pays %d at once", "ซื้อพาสรับทันที %d"), pass_rules::endless_level(state) * reward.count)
        : fill(both("Got %d", "รับแล้ว %d"), pass_rules::endless_items(state, premium));
    Label& told = named("PassEndlessCount_" + std::string(premium ? "premium" : "free"), game.label(*tile.panel, words, {6, 100, COLUMN - 12, 24}, 13, Game::INK_MUTED));
    told.aligned(Across::CENTRE);
    const bool small = game.is_small();
    // On a small screen a locked tile gives its text 176 - 104 = 72 in height and up to three
    // lines; an unlocked one keeps a single line, clear of what stands below.
    if (small) told.place({4, 97, COLUMN - 8, tile.locked ? HIGH - 104 : 20});  // nothing is pressed below a locked one
    thai_wrap::fit(told, game.print(13), 9, small && tile.locked ? 3 : 1);
    if (premium && !tile.locked) game.label(*tile.panel, fill(both("%d per level", "เลเวลละ %d"), reward.count), {6, HIGH - 48, COLUMN - 12, 38}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
    if (!premium)
      add_claim(game, *tile.panel, "PassClaim_endless", waiting > 0 ? fill(both("Claim %d", "รับ %d"), waiting) : Text("Claim"), waiting > 0,
          [&game] { claim(game, ENDLESS_SLOT, false); });
  }
}

// ---- how far one is ----

void add_head(Game& game, Panel& page) {
  const Value &state = game.profile->state, &pass = state["season_pass"];
  const int64_t xp = pass["xp"].whole();
  const int endless = pass_rules::endless_level(state);
  // At the top the remainder would no longer tell the progress: an exact multiple of EXP_PER_LEVEL
  // leaves 0 and would draw an empty bar. So MAX and a full bar are shown instead.
  const bool whole = xp >= pass_rules::max_xp();
  constexpr float TOP = event_centre::HEAD;
  Panel& head = sheet(page, {16, TOP, 798, 84}, 16);
  game.heading(head, endless > 0 ? fill("LEVEL 50 + %d", endless) : fill("LEVEL %d / 50", pass_rules::level(state)), {18, 8, 230, 32}, 22);
  game.label(head, whole ? exact("MAX") : fill("%d / 100 EXP", xp % EXP_PER_LEVEL), {250, 8, 168, 32}, 16, Game::INK_MUTED).aligned(Across::RIGHT);
  // With 100 EXP per level, 230 EXP leave 30 and fill 0.3 of the bar. The cast to double keeps the
  // division from being cut to 0.
  progress_bar(head, {18, 44, 400, 14}, whole ? 1 : double(xp % EXP_PER_LEVEL) / EXP_PER_LEVEL, warm_glass::GOLD);
  game.label(head, fill("Mission %d / 5", pass["matches"].whole()), {18, 60, 400, 20}, 13, Game::INK_MUTED);
  Button& all = named("PassClaimAll", as(Means::CLAIM, game.button(head, "Claim All", {610, 16, 170, 52}, [&game] { claim(game, 0, false); }, 19)));
  // The button and its dot ask the same `waits`, so they agree; the button is fixed when the page
  // is built, while the dot gets a function to ask.
  all.disabled = !waits(game);
  if (!all.disabled) warm_glass::gold_button(all);
  notification_dot(all, [&game] { return waits(game); });
  // What follows is the offer to buy, so anything meant for owners of the pass too must be added
  // above.
  if (pass["premium"].flag()) return;
  Button& buy = named("PassUnlock", game.button(head, both("Buy in Cash shop", "ซื้อในร้านแคช"), {432, 16, 168, 52}, [&game] { places::open(game, "shop", "cash"); }, 16));
  buy.icon = pictures::load(item_names::icon("diamonds"));
  buy.icon_width = 28;
  buy.tip = fill(both("Premium Pass %s Cash", "พรีเมียมพาส %s แคช"), format::grouped(pass_rules::premium_cost()));
}

void show(Game& game, const std::string& trouble) {
  // Comes before anything is drawn, as the head and the columns read the pass from this state.
  pass_rules::initialize(game.profile->state);
  Panel& page = event_centre::frame(game, "pass");
  if (!trouble.empty()) {
    Label& label = named("PassTrouble", game.label(page, english(trouble), {360, 10, 454, 44}, 15, lit(warm_glass::BAD_INK)).aligned(Across::RIGHT));
    label.align_down = Down::MIDDLE;
    thai_wrap::fit(label, 15, 10, 1);
  }
  add_head(game, page);
  Scroll& strip = named(LEVELS, page.add<Scroll>(false, true));
  strip.place({16, event_centre::HEAD + 94, 798, 2 * HIGH + 52});
  for (int level = 1; level <= MAX_LEVEL; level++) add_level(game, strip.content(), level);
  add_endless(game, strip.content());
  // Wide enough for the endless column after the last level: with 50 levels, 50 * 146 + 138 =
  // 7438.
  strip.content().size = {STEP * float(MAX_LEVEL) + COLUMN, 2 * HIGH + 40};
  // Begins one column before the level reached: at level 10 the offset is 8 * 146 = 1168, where
  // level 9 stands. Levels up to 2 begin at 0. `claim` replaces this offset afterwards.
  strip.set_offset({std::max(0.0f, float(pass_rules::level(game.profile->state) - 2) * STEP), 0});
}

}  // namespace

void open(Game& game) { show(game, ""); }

// The place is given the same `waits` as the Claim All button, so both go by one rule.
places::List places_here() {
  static const places::Place LIST[] = {{"pass", [](Game& game, const Value&) { open(game); }, waits}};
  return LIST;
}

}  // namespace pass_page
