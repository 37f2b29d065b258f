#include "game/events/server_events.h"
#include <cmath>
#include "base/clocks.h"
#include "base/files.h"
#include "base/module_state.h"
#include "base/settings_file.h"
#include "engine/controls/scroll.h"
#include "game/events/event_centre.h"
#include "game/events/go_to.h"
#include "game/events/login_calendar.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/look/nothing_yet.h"
#include "game/look/notification_dot.h"
#include "game/look/on_art.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/look/thai_wrap.h"
#include "game/online/live_feed.h"
#include "game/online/online_client.h"
#include "game/online/published.h"
#include "game/online/server_pictures.h"

namespace server_events {
namespace {

constexpr Rect LIST{20, 68, 200, 470}, DETAIL{236, 68, 564, 470};
constexpr float STEP = 62;
constexpr size_t WITHOUT_SCROLLING = 7;
constexpr double STAYS_NEW = 90;               // seconds after it was first seen
constexpr Color RED = rgb(0xde5b5b);
constexpr const char *SEEN_FILE = "event_pages_seen.cfg", *SEEN = "seen";

// ---- what the player has looked at ----

struct Looked {
  std::string open;                            // the page shown last
  float scrolled = 0;                          // how far, of a long list
  SettingsFile seen;                           // by id: which state of a page has been seen
  bool read = false;
  std::string fresh;                           // seen just now: it may still be called new
  double fresh_until = 0;
};
ModuleState<Looked> looked;

SettingsFile& seen() {
  if (!std::exchange(looked->read, true)) looked->seen.load(files::user(SEEN_FILE));
  return looked->seen;
}

bool is_new(const Value& page) { return std::abs(seen().get(SEEN, page["id"].id()).real(-1) - page["updated"].real()) >= 0.5; }

void mark_seen(const Value& page) {
  const std::string id = page["id"].id();
  if (id.empty() || !is_new(page)) return;
  seen().set(SEEN, id, page["updated"].real());
  seen().save(files::user(SEEN_FILE));
  looked->fresh = id;
  looked->fresh_until = clocks::running() + STAYS_NEW;
}

bool called_new(const Value& page) { return is_new(page) || (page["id"].id() == looked->fresh && clocks::running() < looked->fresh_until); }

// ---- the pages ----

struct Event { std::string id; Value page; };  // one without an id is known by its place

std::vector<Event> events() {
  const Value pages = live_feed::newest()["event_pages"];
  std::vector<Event> found;
  for (const Value& page : pages.items()) {
    if (!page.is_dict()) continue;
    const std::string id = page["id"].id();
    found.push_back({id.empty() ? "#" + std::to_string(found.size()) : id, page});
  }
  return found;
}

bool calls(const Game& game, const Value& page) { return is_new(page) || login_calendar::claimable(game, page); }

bool waits(const Game& game) {
  for (const Event& event : events()) if (calls(game, event.page)) return true;
  return false;
}

size_t open_one(const std::vector<Event>& all) {
  size_t found = 0;
  for (size_t i = 0; i < all.size(); i++) if (all[i].id == looked->open) found = i;
  return found;
}

Text title_of(const Value& page) {
  const std::string title = published::words(page, "title");
  return title.empty() ? Text("Event") : exact(title);
}

// ---- the list ----

Button& add_row(Game& game, Node& list, const Event& event, Vec2 at, bool open_now) {
  Button& row = named("EventPage_" + event.id, game.button(list, Text(), {at, Vec2(LIST.width, 54)}, [&game, id = event.id] {
    game.turn_page();
    open(game, id);
  }));
  if (open_now) warm_glass::select_button(row, 16);
  const Text left = published::time_left(published::moment(event.page["ends"]));
  const float top = game.is_small() ? 2 : 6;           // there the words are larger
  Label& title = game.heading(row, title_of(event.page), {14, left.empty() ? 15 : top, 176, 24}, 16).aligned(Across::LEFT);
  thai_wrap::fit(title, game.print(16), 12, 1);
  title.ellipsis = true;
  game.label(row, left, {14, 29, 172, 18}, game.print(13), Game::INK_MUTED).aligned(Across::LEFT);
  if (!open_now) notification_dot(row, [&game, page = event.page] { return calls(game, page); });
  return row;
}

// Opened anew by each press, a long list stays where the player had it.
void add_list(Game& game, Panel& page, const std::vector<Event>& all, size_t open) {
  if (all.size() <= WITHOUT_SCROLLING) {
    for (size_t i = 0; i < all.size(); i++) add_row(game, page, all[i], LIST.place() + Vec2(0, STEP * float(i)), i == open);
    return;
  }
  Scroll& scroll = named("EventPageList", page.add<Scroll>());
  scroll.place({LIST.x, LIST.y, LIST.width + 12, LIST.height});
  scroll.content().size = {LIST.width, STEP * float(all.size())};
  for (size_t i = 0; i < all.size(); i++) {
    Button& row = add_row(game, scroll.content(), all[i], {0, STEP * float(i)}, i == open);
    if (i == open) at_frame_end(row, [&row, &scroll] { scroll.show(row); });
  }
  scroll.set_offset({0, looked->scrolled});
  scroll.scrolled.connect([&scroll] { looked->scrolled = scroll.offset().y; });
}

// ---- one page ----

void add_tags(Game& game, Panel& banner, const Value& page) {
  constexpr float HIGH = 26, ROOM = 24;
  const ByDay day;                             // pictures are as bright by night
  float x = 12;
  auto add = [&](const Text& words, Color fill, Color ink) {
    Label& label = pill(game, banner, {x, 12, 200, HIGH}, words, fill, ink, 13);
    const float wide = text_width(words, label.font(), 13) + ROOM;
    static_cast<Control*>(label.parent())->size.x = wide;
    label.place({0, 0, wide, HIGH});
    x += wide + 8;
  };
  const Text left = published::time_left(published::moment(page["ends"]));
  if (!left.empty()) add(left, RED, WHITE);
  if (called_new(page)) add(both("NEW", "ใหม่"), WHITE, RED);
}

void add_banner(Game& game, Panel& page, const Value& event, Rect at) {
  Panel& banner = named("EventPageBanner", server_pictures::window(game, page, at, event["image"].text(), {.radius = 12, .foot = 0.88f}));
  if (!event["hide_title"].flag()) {
    Label& title = named("EventPageTitle", on_art::words(game, banner, title_of(event), {18, at.height - 66, at.width - 36, 34}, 26));
    title.ellipsis = true;
    thai_wrap::fit(title, 26, 18, 1);
  }
  on_art::words(game, banner, published::dates(event), {19, at.height - 34, at.width - 38, 22}, 15).ink = on_art::SOFT;
  add_tags(game, banner, event);
}

// Leaves the events for where the page leads. A link opens beside the game.
void follow(Game& game, const Value& event) {
  if (event["target"].text() != "url") {
    if (!game.base_menu) return;
    game.close_modal();
  }
  go_to::open(game, event);
}

void add_detail(Game& game, Panel& page, const Value& event) {
  constexpr float BANNER = 188, APART = 12;
  constexpr Vec2 BUTTON{220, 50};
  const std::string button = published::words(event, "button"), &target = event["target"].text(), about = published::words(event, "desc");
  const bool leads = !button.empty() && !target.empty() && target != "none";
  add_banner(game, page, event, {DETAIL.place(), Vec2(DETAIL.width, BANNER)});
  const float top = DETAIL.y + BANNER + APART, foot = DETAIL.bottom() - (leads ? BUTTON.y + APART : 0);
  if (!about.empty()) {
    Panel& paper = sheet(page, {DETAIL.x, top, DETAIL.width, foot - top}, 16);
    Label& words = named("EventPageText", game.label(paper, exact(about), {20, 14, DETAIL.width - 40, foot - top - 28}, 18));
    words.wrap = words.ellipsis = true;
    words.most_lines = 7;
    thai_wrap::fit(words, 18, 14, 7);
  }
  if (!leads) return;
  Button& go = named("EventPageGo", game.button(page, exact(button), {Vec2(DETAIL.middle().x - BUTTON.x / 2, DETAIL.bottom() - BUTTON.y), BUTTON}, [&game, event] { follow(game, event); }, 20));
  go.disabled = !go_to::leads(event);
  if (!go.disabled) warm_glass::gold_button(go);
}

// ---- calendars ----

Task look_at_calendars(Control& /*camp*/, Game& game) {
  const Value pages = live_feed::newest()["event_pages"];
  bool any = false;
  for (const Value& page : pages.items()) any = any || !page["login_event"].id().empty();
  if (!any || !game.online_client) co_return;
  OnlineClient& client = *game.online_client;
  co_await login_calendar::refresh(client, game);
  login_calendar::greet(game, pages);
}

}  // namespace

void open(Game& game, const std::string& event) {
  if (!event.empty()) looked->open = event;
  Panel& page = event_centre::frame(game, "events");
  const Value shown = list_of(live_feed::newest()["event_pages"], live_feed::awaited(game));
  auto again = [&game, &page] {
    renewal::when_free(page, [&game] {
      game.turn_page();
      open(game);
    });
  };
  live_feed::heard().connect(page, [&game, again, shown] {
    if (!(shown == list_of(live_feed::newest()["event_pages"], live_feed::awaited(game)))) again();
  });
  login_calendar::changed().connect(page, again);

  const std::vector<Event> all = events();
  if (all.empty()) {
    const Text words = live_feed::awaited(game) ? both("Loading events…", "กำลังโหลดกิจกรรม…") : both("No events right now", "ยังไม่มีกิจกรรมตอนนี้");
    nothing_yet(game, page, {0, 60, page.size.x, 400}, menu_icons::path("Event"), words);
    return;
  }
  const size_t which = open_one(all);
  const Value& chosen = all[which].page;
  looked->open = all[which].id;
  add_list(game, page, all, which);
  if (chosen["login_event"].id().empty()) add_detail(game, page, chosen);
  else login_calendar::draw(game, page, chosen, DETAIL);
  mark_seen(chosen);
}

void watch(Game& game, Control& camp) {
  auto look = [&game, &camp] { look_at_calendars(camp, game); };
  live_feed::heard().connect(camp, look);
  at_frame_end(camp, look);                    // what is known from before
}

places::List places_here() {
  static const places::Place LIST[] = {{"events", [](Game& game, const Value& with) { open(game, with.id()); }, waits}};
  return LIST;
}

}  // namespace server_events
