/*
 * Builds the window that the daily, event and mail pages share, from one fixed table of groups and
 * tabs. A press on a tab goes to places::open() with its place; the module there calls frame(),
 * which finds the group by that place, lays the tabs and returns the panel to fill. open() gets to
 * a place by its caption instead, and shows a page with no tab marked when no caption fits. The
 * table is built once and stays, so callbacks may keep references into it.
 */
#include "game/events/event_centre.h"
#include <algorithm>
#include "base/must.h"
#include "base/text.h"
#include "game/events/coupon.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/notification_dot.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/rules/progression_rules.h"

namespace event_centre {
namespace {

constexpr float WIDTH = 1120, HEIGHT = 654;
// Both leave 20 free at the outer edges: the column ends at 258, the content begins 12 further at
// 270 and ends at 1100 of 1120, and both end at 634 of 654.
constexpr Rect COLUMN{20, 76, 238, 558}, CONTENT{270, 76, 830, 558};

struct Tab {
  Text caption;
  std::string place, icon = {};                      // without an icon: the one that belongs to its caption
  bool by_day = true;                                // what it shows ends with the day
};
struct Group {
  std::string name;
  Text title;
  std::string host;
  std::vector<Tab> tabs;
  size_t first = 0;                                  // where the group opens
  bool coupons = false;
};

const std::vector<Group>& groups() {
  static const std::vector<Group> ALL = {
      {"Daily", "DAILY", "joy", {{"Daily Quest", "daily"}, {"Weekly Quest", "weekly"}, {"Progress", "weekly_progress", "assets/ui/imagegen_v0769/guild/stash.png"}}},
      {"Event", "EVENT", "rose",
       {{"Pass", "pass", "assets/ui/shop/premium_pass.png"}, {"Event", "events", "", false}, {"Redeem Code", "gift_code", item_names::icon("tickets"), false}}, 1, true},
      {"Mail", "MAIL", "", {{"Mail", "mail", "", false}}},
  };
  return ALL;
}

// The name has to be one from the table: "Daily", "Event" or "Mail".
const Group& group_of(const std::string& name) {
  return *std::find_if(groups().begin(), groups().end(), [&name](const Group& one) { return one.name == name; });
}

struct Spot { const Group& group; int tab; };
Spot find(const std::string& place) {
  for (const Group& group : groups())
    for (size_t i = 0; i < group.tabs.size(); i++) if (group.tabs[i].place == place) return {group, int(i)};
  must(false, "only a tab of the event centre opens its frame");
  return {groups().front(), 0};
}

void add_tabs(Game& game, Panel& body, const Group& group, int open) {
  constexpr float BESIDE = 12, FIGURE = 330;
  game.panel(body, COLUMN, Game::GLASS_CLEAR);
  std::vector<PageTab> shown;
  // Whether something waits is asked through the reference each time, so the answer is never older
  // than the question.
  for (const Tab& tab : group.tabs) shown.push_back({tab.caption, tab.icon, [&game, &tab] { return places::waits(game, tab.place); }});
  const std::vector<Button*> buttons = side_tabs(game, body, {COLUMN.x + BESIDE, COLUMN.y + BESIDE, COLUMN.width - 2 * BESIDE, 0}, shown, open,
                                                 [&game, &group](int which) { places::open(game, group.tabs[size_t(which)].place); });
  for (size_t i = 0; i < buttons.size(); i++) {
    buttons[i]->name = "EventTab_" + text::replace(group.tabs[i].caption.words(), " ", "");
    // Only now, since dress() reads the size and the disabled state that side_tabs() has given the
    // button.
    if (group.coupons) coupon::dress(*buttons[i], int(i) == open);
  }
  host(game, body, {COLUMN.x + 14, COLUMN.bottom() - FIGURE - 4, COLUMN.width - 28, FIGURE}, group.host);
}

// `open`: which of its tabs; none is marked where that is NO_TAB.
constexpr int NO_TAB = -1;
Panel& add_frame(Game& game, const Group& group, int open, const Text& caption, const std::function<void()>& again) {
  game.menu_route("events:" + group.name, again);
  Panel& body = named("EventCentre", game.open_modal(group.title, HEIGHT, WIDTH));
  // A group of one tab, as "Mail" is, gets the whole body: no column, no host, and no heading
  // named HEADING either.
  if (group.tabs.size() == 1) return body;
  add_tabs(game, body, group, open);
  Panel& page = game.panel(body, CONTENT, Game::GLASS_CLEAR);
  named(HEADING, game.heading(page, capitals(caption), {20, 10, 330, 44}, 27)).aligned(Across::LEFT);
  return page;
}

}  // namespace

void open(Game& game, const std::string& caption) {
  if (caption == "Email") return open(game, "Mail");
  for (const Group& group : groups())
    for (const Tab& tab : group.tabs) if (tab.caption.words() == caption) return places::open(game, tab.place);
  Panel& page = add_frame(game, group_of("Event"), NO_TAB, english(caption), [&game, caption] { open(game, caption); });
  game.heading(page, both("COMING SOON", "เร็ว ๆ นี้"), {20, 240, CONTENT.width - 40, 60}, 30, Game::INK_MUTED).aligned(Across::CENTRE);
}

Panel& frame(Game& game, const std::string& place) {
  const auto [group, open] = find(place);
  const Tab& tab = group.tabs[size_t(open)];
  auto again = [&game, place] { places::open(game, place); };
  Panel& page = add_frame(game, group, open, tab.caption, again);
  if (group.tabs.size() > 1 && tab.by_day)
    every(page, 1, [&page, again, day = progression_rules::day()] { if (progression_rules::day() != day) renewal::when_free(page, again); });
  return page;
}

Button& button(Game& game, Node& parent, const std::string& name, Rect at, int size) {
  const Group& group = group_of(name);
  // A press opens the tab at `first`: "events" for the group "Event", where it is 1, and "daily"
  // for "Daily".
  Button& made = game.button(parent, english(name), at, [&game, place = group.tabs[group.first].place] { places::open(game, place); }, size);
  notification_dot(made, [&game, &group] {
    return std::any_of(group.tabs.begin(), group.tabs.end(), [&game](const Tab& tab) { return places::waits(game, tab.place); });
  });
  return made;
}

}  // namespace event_centre
