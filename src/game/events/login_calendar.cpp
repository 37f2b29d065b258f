/*
 * Shows the login calendars of the event pages, claims a day's reward and opens the page by itself
 * when one is due. What the server told is kept in `known` for the current player: refresh() and
 * claim() renew it, and draw() builds a page from it without waiting. When the news matter they
 * emit changed(), and whoever listens can draw again. A claim's reward or its trouble is stored
 * there too, and the next draw() takes it out, so each is shown once.
 */
#include "game/events/login_calendar.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tree.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/countdown.h"
#include "game/look/icon_visual.h"
#include "game/look/motion.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/online/online_client.h"
#include "game/online/published.h"
#include "game/online/server_pictures.h"
#include "game/online/server_words.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace login_calendar {
namespace {

// NEVER lies so far back that the first request passes the 60 seconds even when the running clock
// stands at 0: 0 + 1000 is more than 60.
constexpr double BETWEEN_REQUESTS = 60, NEVER = -1000;
constexpr int ACROSS = 7;
// The number of days comes from the server; this bounds how many cells are built for it.
constexpr int64_t MOST_DAYS = 400;
constexpr float GAP = 10, FOOT = 46, APART = 12;
constexpr Color RED = rgb(0xde5b5b), VIOLET = rgb(0x6a58a8);
constexpr const char* CLAIM = "LoginCalendarClaim";

// Read it through calendars(), which starts it anew for another player. `asked` counts on the
// running clock and not on the game's, `requests` is the number of the newest request, and
// `claiming` holds back a second claim while one is on its way.
struct Calendars {
  std::string player;                    // whose they are
  Value events = Value::dict();          // by id, as the server describes them
  std::string day;                       // as the server calls it
  double next_day = 0;                   // when it ends, by the game's clock; 0: nobody knows
  double asked = NEVER;
  int requests = 0;
  bool answered = false, claiming = false;
  Value got;                             // by the last claim, and what went wrong with it: until they have been shown
  std::string trouble;
};
ModuleState<Calendars> known;
ModuleState<Signal<>> told;

// Of whoever plays now.
Calendars& calendars(const Game& game) {
  // Who plays offline has the empty name, and so a set of their own with nothing in it.
  const std::string player = game.profile->online ? game.online_client->player_id : "";
  // A change of player drops everything, also rewards and trouble not yet shown. The reference
  // returned is to the same object before and after, so it may speak of another player once a
  // coroutine has waited.
  if (known->player != player) {
    *known = Calendars();
    known->player = player;
  }
  return *known;
}

Value event_of(const Game& game, const Value& page) {
  // A page without a `login_event` has no calendar and gives none.
  const std::string id = page["login_event"].id();
  return id.empty() ? Value() : Value(calendars(game).events[id]);
}

// ---- the server ----

void take(Calendars& mine, const Value& reply) {
  // Set for a failed answer too: draw() then stops saying that it is loading. The events known
  // before stay in that case.
  mine.answered = true;
  if (reply.has("error") || !reply["events"].is_list()) return;
  Value events = Value::dict();
  for (const Value& event : reply["events"].items()) if (event.is_dict()) events.set(event["id"].id(), event);
  mine.events = events;
  mine.day = reply["day"].id();
  const double next = reply["next_reset"].real();
  // A reset that is not later than the server's own time is of no use for a countdown, so it
  // becomes 0. Without a server time the game's clock stands in.
  mine.next_day = next > reply["server_time"].real(game_clock::now()) ? next : 0;
}

// Only the newest request counts: an older one may tell of the time before a claim.
TaskOf<bool> renew(OnlineClient& client, Game& game) {
  // Noted before the wait, so calls of refresh() in the meantime are held off, and a failed
  // request is not repeated at once.
  calendars(game).asked = clocks::running();
  const int number = ++calendars(game).requests;
  const std::string account = client.token;
  Value reply = co_await client.get("/login-events");
  // If request 4 is on its way when a claim sends 5, the answer to 4 is dropped whenever it comes.
  // An answer for an account that has since been left is dropped as well.
  if (client.token != account || number != calendars(game).requests) co_return false;
  // A copy, because take() writes over the original and the two are compared below.
  const Calendars before = calendars(game);
  take(calendars(game), reply);
  const Calendars& now = calendars(game);
  // True for the first answer even if it brings nothing, as the page has to stop loading.
  co_return !before.answered || !(now.events == before.events) || now.next_day != before.next_day;
}

void note_claimed(Value& event, const Value& result) {
  // The server's step counts; without one it is the day after the last: 3 claimed become 4, and
  // the next step is 5. The rest is set as after any claim, until renew() brings the server's own
  // account of it.
  const int64_t claimed = result["step"].whole(event["claimed"].whole() + 1);
  event.set("claimed", claimed);
  event.set("next_step", claimed + 1);
  event.set("can_claim", false);
  event.set("claimed_today", true);
  event.set("finished", result["finished"].flag());
  event.set("broke", false);
}

void take_claim(Game& game, const std::string& id, const Value& reply) {
  game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // the page says itself what came in
  game.online_client->take(reply);
  Calendars& mine = calendars(game);
  // Changed as a copy and then put back under its id.
  Value event = mine.events[id];
  note_claimed(event, reply["result"]);
  mine.events.set(id, event);
  mine.got = reply["result"]["rewards"];
  if (game.sfx) game.sfx->play("reward");
}

// It had arrived, and only the answer was lost: the calendar says so.
void find_claim(Game& game, const std::string& id, int64_t claimed_before) {
  Calendars& mine = calendars(game);
  const Value& event = mine.events[id];
  // Compared with the count from before the claim: if 3 has become 4, the reward is the one at
  // index 3, the fourth day. If the count has not risen, the claim did not arrive and the trouble
  // stays to be told.
  const int64_t claimed = event["claimed"].whole();
  if (claimed <= claimed_before) return;
  mine.got = event["rewards"][claimed - 1];
  mine.trouble.clear();
  if (game.sfx) game.sfx->play("reward");
}

// `id` is taken by value, since the coroutine goes on after its caller has returned.
Task claim(OnlineClient& client, Game& game, std::string id) {
  if (calendars(game).claiming || !calendars(game).events[id]["can_claim"].flag()) co_return;
  calendars(game).claiming = true;
  // Covers the early ways out below. It goes to `known` directly, so it works whoever plays by
  // then.
  Guard over([] { known->claiming = false; });
  if (Button* button = game.find<Button>(CLAIM)) button->disabled = true;  // until the page is built anew
  const std::string account = client.token;
  // Read before the request, for find_claim() to compare with.
  const int64_t claimed = calendars(game).events[id]["claimed"].whole();
  Value reply = co_await client.post("/login-events/claim", dict_of("event_id", id));
  if (client.token != account) co_return;
  if (!reply.has("error")) {
    take_claim(game, id, reply);
  } else {
    calendars(game).trouble = server_words::friendly(reply["error"].text());
    // Fetches the whole record, so that goods which did arrive show up even though the answer was
    // an error.
    Value record = co_await client.record();  // the server may have heard it all the same
    if (client.token != account) co_return;
    game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());
    client.take(record);
  }
  // Its result is not needed: the page is drawn again in any case. It has to come before
  // find_claim(), which reads the new count.
  co_await renew(client, game);
  if (server_words::is_lost(reply) && client.token == account) find_claim(game, id, claimed);
  // The guard would clear this only when the coroutine ends, but pages drawn by the signal in the
  // next line read it and would get a disabled button.
  known->claiming = false;
  told->emit();
}

// ---- words ----

std::string reward_words(const Value& reward) {
  std::vector<std::string> parts;
  for (const auto& [id, amount] : reward.entries()) parts.push_back(item_names::name(id).shown() + " " + format::grouped(amount.whole()));
  return text::join(parts, " + ");
}

std::string short_amount(int64_t amount) {
  constexpr int64_t MILLION = 1'000'000, TEN_THOUSAND = 10'000;
  // Divided as whole numbers first, so the tenth is cut off and not rounded: 1,299,999 gives ×1.2M
  // and 12,345 gives ×12.3K. So 999,999 stays ×999.9K, and nobody is shown more than there is.
  if (amount >= MILLION) return "×" + format::trimmed(double(amount / 100'000) / 10, 1) + "M";
  if (amount >= TEN_THOUSAND) return "×" + format::trimmed(double(amount / 100) / 10, 1) + "K";
  return "×" + format::grouped(amount);
}

// Days count from 1 and the list from 0. A day without a proper reward gives an empty dict, so
// callers can go through it without asking.
Value reward_of(const Value& event, int64_t day) { return event["rewards"][day - 1].is_dict() ? Value(event["rewards"][day - 1]) : Value::dict(); }
int64_t next_step(const Value& event) { return event["next_step"].whole(event["claimed"].whole() + 1); }

// Where everything stands. On a phone the days are higher, for words that can be read, and the picture above them is lower.
struct Plan {
  float head, grid;                                    // how high the picture is, and the room for the days
  Vec2 cell;
  float icon_at, icon;                                 // its middle, and how large it is
  Rect caption, amount, more, big;                     // the last one where there is no caption, or above it
  int print, amount_print, mark_print;
};
// `grid` is made for three rows: 3 × 98 - 10 + 8 is just 292. The small plan needs 3 × 107 - 10 +
// 8 = 319 of its 320. A larger cell makes a calendar of 21 days scroll.
constexpr Plan LARGE{.head = 104, .grid = 292, .cell = {72, 88}, .icon_at = 44, .icon = 42, .caption = {2, 5, 68, 16}, .amount = {2, 66, 68, 18},
                     .more = {46, 50, 23, 16}, .big = {42, -10, 36, 19}, .print = 13, .amount_print = 14, .mark_print = 12};
constexpr Plan SMALL{.head = 80, .grid = 320, .cell = {72, 97}, .icon_at = 53, .icon = 38, .caption = {2, 12, 68, 20}, .amount = {1, 73, 70, 21},
                     .more = {38, 50, 32, 22}, .big = {34, -11, 44, 23}, .print = 18, .amount_print = 18, .mark_print = 18};
const Plan& plan(const Game& game) { return game.is_small() ? SMALL : LARGE; }

// ---- the head ----

Text progress(const Value& event, const Value& entry) {
  if (event.is_none()) return {};
  std::string words = fill(both("Claimed %d / %d", "รับแล้ว %d / %d"), event["claimed"].whole(), event["days"].whole()).shown();
  // The event's own end goes before that of its page entry, which counts only where the event has
  // none.
  const double ends = event["ends"].real() > 0 ? published::moment(event["ends"]) : published::moment(entry["ends"]);
  const Text left = published::time_left(ends);
  if (!left.empty()) words += "  ·  " + left.shown();
  if (event["mode"].text() == "streak") words += "  ·  " + both("Log in every day", "ต้องเข้าเกมติดต่อกัน").shown();
  return exact(words);
}

void add_head(Game& game, Panel& page, const Value& entry, const Value& event, Rect at) {
  Panel& head = named("LoginCalendarHead", server_pictures::window(game, page, at, entry["image"].text(), {.radius = 12, .foot = 0.2f, .dusk = 0.9f}));
  std::string title = published::words(entry, "title");
  // The page's title comes first and the event's own fills in for it. `hide_title` beats both, but
  // the line of progress below stays.
  if (title.empty()) title = event["title_th"].text();
  if (entry["hide_title"].flag()) title.clear();
  // Title and progress together are 64 high and stand in the middle: 20 from the top in a head of
  // 104, 8 in one of 80.
  const float top = (at.height - 64) / 2;
  Label& name = named("LoginCalendarTitle", on_art::words(game, head, exact(title), {18, top, 440, 36}, 28));
  name.ellipsis = true;
  thai_wrap::fit(name, 28, 18, 1);
  on_art::words(game, head, progress(event, entry), {19, top + 40, at.width - 38, 24}, 16);
}

// ---- the days ----

enum class Day { DONE, TODAY, LATER };

Panel& add_ground(Node& grid, Rect at, Day day, bool big) {
  // `big` makes a difference only for days still to come; today and the days done look the same
  // with or without it.
  if (day == Day::TODAY) return glowing(grid, at, 13, 16);
  if (day == Day::DONE) return slip(grid, at, rgb(0xeef4ec, 0.85), 12, rgb(0xcfe3cd), 1);
  Panel& ground = slip(grid, at, big ? rgb(0xefe6ff) : rgb(0xfffefa), 12, big ? rgb(0xb493ea) : rgb(0xeadfc9), big ? 2 : 1);
  // Taken out, changed and set back as a whole, so what slip() chose for fill and border is kept.
  BoxStyle style = ground.style;
  style.shadow = warm_glass::BROWN.alpha(0.14);
  style.shadow_size = 5;
  style.shadow_offset = {0, 2};
  ground.style = style;
  return ground;
}

Color caption_ink(Day day, bool big) {
  if (day == Day::TODAY) return lit(rgb(0x7a5a10));
  if (day == Day::DONE) return Game::INK_MUTED.alpha(0.6);
  return big ? lit(rgb(0x5f3ba6)) : Game::INK_MUTED;
}

void add_day(Game& game, Node& grid, int64_t number, Vec2 at, const Value& reward, Day day, bool big) {
  const Plan& places = plan(game);
  const bool done = day == Day::DONE, marked = big && !done;
  Panel& cell = named("LoginDay_" + std::to_string(number), add_ground(grid, {at, places.cell}, day, big));
  cell.pointer = Pointer::PASS;
  // The cell has room for the first item only; the tip names them all.
  cell.tip = exact(fill(both("Day %d: ", "วันที่ %d: "), number).shown() + reward_words(reward));
  Rect above = places.caption;
  // On the large plan the mark reaches down to 9 and the caption begins at 5, so the caption moves
  // left. On the small one the mark ends at 12, just where the caption begins, and nothing moves.
  if (marked && places.big.bottom() > above.y) above = {5, above.y, 44, above.height};  // beside its mark
  Label& caption = game.heading(cell, fill(both("Day %d", "วันที่ %d"), number), above, places.print, caption_ink(day, big)).aligned(Across::CENTRE);
  thai_wrap::fit(caption, places.print, 9, 1);
  const Vec2 middle{places.cell.x / 2, places.icon_at};
  if (!reward.empty()) {
    const float side = places.icon + (big ? 4 : 0);
    PictureArea& icon = game.picture(cell, item_names::icon(reward.name_at(0)), {middle - Vec2(side, side) / 2, {side, side}});
    icon_visual::shadow(icon);
    if (done) icon.tint = WHITE.alpha(0.4);
    game.heading(cell, exact(short_amount(reward.value_at(0).whole())), places.amount, places.amount_print, Game::INK.faded(done ? 0.45 : 1)).aligned(Across::CENTRE);
  }
  // Counts what is not shown: a reward of three items has "+2".
  if (reward.size() > 1 && !done) pill(game, cell, places.more, fill(exact("+%d"), int64_t(reward.size()) - 1), VIOLET, WHITE, places.mark_print - 1);
  if (done) tick(cell, middle, 12);
  if (marked) pill(game, cell, places.big, both("Big", "ใหญ่"), RED, WHITE, places.mark_print);
}

void add_grid(Game& game, Panel& page, const Value& event, Rect at) {
  constexpr float MARGIN = 12;                           // for what stands out of the first row, and shines around a cell
  const Vec2 step = plan(game).cell + Vec2(GAP, GAP);
  // Rows are rounded up: 30 days make (30 + 6) / 7 = 5. A missing or negative number of days gives
  // an empty grid.
  const int64_t days = std::clamp<int64_t>(event["days"].whole(), 0, MOST_DAYS), rows = (days + ACROSS - 1) / ACROSS, next = next_step(event);
  const float high = float(rows) * step.y - GAP + 8, wide = float(std::min<int64_t>(days, ACROSS)) * step.x - GAP;
  Node* grid = &page;
  Vec2 from{at.x + (at.width - wide) / 2, at.y + 4};
  if (high > at.height) {
    Scroll& scroll = named("LoginCalendarDays", page.add<Scroll>());
    // The scroll area begins MARGIN earlier and its cells MARGIN later, so they stand at the same
    // height as without scrolling, while marks and glow at the edge are not cut off.
    scroll.place({at.x - MARGIN, at.y - MARGIN + 4, at.width + 2 * MARGIN + 4, at.height + MARGIN});
    scroll.content().size = {at.width + MARGIN, high + MARGIN};
    // Leaves one row above that of the next day: for day 20, in the third row, it scrolls by (19 /
    // 7 - 1) = 1 row. Up to day 14 the first two rows are in view anyway.
    if (next > 2 * ACROSS) scroll.set_offset({0, float((next - 1) / ACROSS - 1) * step.y});
    grid = &scroll.content();
    from = {MARGIN, MARGIN};
  }
  for (int64_t number = 1; number <= days; number++) {
    Day day = number <= event["claimed"].whole() ? Day::DONE : Day::LATER;
    // The next day is TODAY only while it can be claimed; after a claim it looks like any later
    // one.
    if (number == next && event["can_claim"].flag()) day = Day::TODAY;
    // Each seventh day and the last: of 30 days these are 7, 14, 21, 28 and 30. A calendar of a
    // single day has no mark.
    const bool big = days > 1 && (number % ACROSS == 0 || number == days);
    const Vec2 cell(float((number - 1) % ACROSS), float((number - 1) / ACROSS));
    add_day(game, *grid, number, from + cell * step, reward_of(event, number), day, big);
  }
}

// ---- the foot ----

struct Note { std::string words; Color ink; };
// The order is the rank: trouble with a claim hides the news of a broken streak, and that hides
// the reward to come. A finished calendar promises nothing for tomorrow.
Note note_of(const Value& event, const std::string& trouble) {
  const std::string coming = reward_words(reward_of(event, next_step(event)));
  if (!trouble.empty()) return {trouble, lit(rgb(0xc0392b))};
  if (event["broke"].flag()) return {both("You missed a day, so the count started again from day 1", "ขาดไป 1 วัน เริ่มนับวันที่ 1 ใหม่").shown(), lit(rgb(0xb4553a))};
  if (coming.empty()) return {};
  if (event["can_claim"].flag()) return {both("Today: ", "วันนี้ได้: ").shown() + coming, Game::INK};
  if (!event["finished"].flag() && event["claimed_today"].flag()) return {both("Tomorrow: ", "พรุ่งนี้ได้: ").shown() + coming, Game::INK};
  return {};
}

Text claim_words(const Value& event) {
  // What blocks the player goes first, as `can_claim` alone does not decide: add_claim() keeps the
  // button disabled for a blocked guest.
  if (event["guest_blocked"].flag()) return both("Link your account to claim", "ผูกบัญชีก่อนถึงรับได้");
  if (event["finished"].flag()) return both("All claimed", "รับครบแล้ว");
  if (event["can_claim"].flag()) return both("Claim today's reward", "รับรางวัลวันนี้");
  return event["claimed_today"].flag() ? both("Claimed", "รับแล้ว") : both("Not open", "ยังไม่เปิด");
}

// Until the next day begins; then its step can be taken without the player doing anything.
Task count_down(Button& button, Game& game, double until) {
  while (until > game_clock::now()) {
    // Rounded up, so the last part of a second reads as 1 and not as 0.
    button.text = fill(both("Claimed · next in %s", "รับแล้ว · มาใหม่ในอีก %s"), time_left(maths::ceil(until - game_clock::now())));
    co_await seconds(0.5);
  }
  // Without this the request could fall within the 60 seconds after the last one, and refresh()
  // would leave it out.
  known->asked = NEVER;
  refresh(*game.online_client, game);
}

void add_claim(Game& game, Panel& page, const Value& event, Rect at) {
  // A press may run again with the server's answers. What is asked here stands outside of it.
  auto press = [&game, id = event["id"].id()] {
    at_frame_end(*game.online_client, [&game, id] { claim(*game.online_client, game, id); });
  };
  Button& button = named(CLAIM, game.button(page, claim_words(event), at, press, 20));
  button.icon = Picture();
  // `claiming` is among the reasons because the page may be drawn anew while a claim is under way,
  // and the new button must not offer it twice.
  button.disabled = !event["can_claim"].flag() || event["guest_blocked"].flag() || event["finished"].flag() || calendars(game).claiming;
  if (!button.disabled) warm_glass::gold_button(button);
  const bool waits = event["claimed_today"].flag() && !event["can_claim"].flag() && !event["finished"].flag() && !event["guest_blocked"].flag();
  // An unknown end of the day is 0 and so counts as past: the button keeps its plain words and no
  // countdown starts.
  if (!waits || calendars(game).next_day <= game_clock::now()) return;
  button.text_size = 14;
  count_down(button, game, calendars(game).next_day);
}

void add_foot(Game& game, Panel& page, const Value& event, Rect at) {
  constexpr float BUTTON = 236;
  // Takes the trouble out while reading it, so the next drawing shows the usual note again.
  const Note note = note_of(event, std::exchange(calendars(game).trouble, {}));
  Label& label = named("LoginCalendarNote", game.label(page, exact(note.words), {at.x + 4, at.y, at.width - BUTTON - 18, at.height}, 18, note.ink)).aligned(Across::LEFT);
  label.wrap = label.ellipsis = true;
  label.most_lines = 2;
  thai_wrap::fit(label, 18, 12, 2);
  add_claim(game, page, event, {at.right() - BUTTON, at.y, BUTTON, at.height});
}

// ---- what came in ----

void add_got(Game& game, Panel& page, const Value& rewards, Rect at) {
  constexpr Vec2 SIZE{360, 200};
  Panel& card = named("LoginCalendarGot", slip(page, {at.middle() - SIZE / 2, SIZE}, rgb(0xfffaf0), 20, warm_glass::GOLD, 3));
  BoxStyle style = card.style;
  style.shadow = warm_glass::BROWN.alpha(0.4);
  style.shadow_size = 30;
  card.style = style;
  // Above the rest of the page, whatever is added later.
  card.z = 1;
  card.pointer = Pointer::STOP;
  goes_by_any_press(card, [&card] { motion::go(card); });
  game.heading(card, both("You got", "ได้รับแล้ว!"), {0, 14, SIZE.x, 34}, 25, inked(warm_glass::BROWN)).aligned(Across::CENTRE);
  // 104 for each reward, but no more than 320: two take 208 and begin at 76, four would need 416
  // and share 320 from 20 on.
  reward_tiles(game, card, {(SIZE.x - std::min(320.0f, float(rewards.size()) * 104)) / 2, 56, std::min(320.0f, float(rewards.size()) * 104), 96}, rewards);
  game.label(card, both("Tap to close", "แตะเพื่อปิด"), {0, 166, SIZE.x, 22}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
  motion::come(card, card);
}

}  // namespace

Signal<>& changed() { return *told; }

Task refresh(OnlineClient& client, Game& game) {
  // May be called as often as one likes: within a minute of the last request, or without a
  // connection, it ends here. count_down() gets past that by setting `asked` back.
  if (!client.connected() || clocks::running() - calendars(game).asked < BETWEEN_REQUESTS) co_return;
  const bool news = co_await renew(client, game);
  if (news) told->emit();
}

bool claimable(const Game& game, const Value& page) { return event_of(game, page)["can_claim"].flag(); }

void greet(Game& game, const Value& pages) {
  constexpr const char *SECTION = "popup", *DAY = "day";
  const std::string day = calendars(game).day;
  const bool writes = dynamic_cast<const TextField*>(game.tree().focus());  // into the chat
  // Each of these ends the call without noting the day, so a later call can still greet. The day
  // is empty until the server has answered.
  if (day.empty() || game.phase != Phase::SELECT || game.modal || !game.base_menu || writes) return;
  const auto all = pages.items();
  const Value* first = std::find_if(all.begin(), all.end(), [&game](const Value& page) { return claimable(game, page); });
  // Also before the day is noted: with nothing to claim now, today's greeting is not used up.
  if (first == all.end()) return;
  const std::string file = files::user("login_calendar.cfg");
  SettingsFile notes;
  notes.load(file);
  if (notes.get(SECTION, DAY).text() == day) return;
  // Written before the page opens, so a page that is closed at once does not come back the same
  // day.
  notes.set(SECTION, DAY, day);
  notes.save(file);
  places::open(game, "events", (*first)["id"].id());
}

void draw(Game& game, Panel& page, const Value& entry, Rect at) {
  const Value event = event_of(game, entry);
  const Plan& places = plan(game);
  add_head(game, page, entry, event, {at.x, at.y, at.width, places.head});
  const Rect days{at.x, at.y + places.head + APART, at.width, places.grid};
  if (event.is_none()) {
    const Text words = calendars(game).answered ? both("This event is not open right now", "กิจกรรมนี้ยังไม่เปิด หรือจบแล้ว") : both("Loading…", "กำลังโหลด…");
    game.heading(page, words, days, 19, Game::INK_MUTED).aligned(Across::CENTRE);
    return;
  }
  add_grid(game, page, event, days);
  add_foot(game, page, event, {at.x, days.bottom() + APART, at.width, FOOT});
  // Taken only when the event is there to be drawn; until then it waits in `known`. The card comes
  // last, to lie over days and foot.
  const Value got = std::exchange(calendars(game).got, {});
  if (!got.empty()) add_got(game, page, got, at);
}

}  // namespace login_calendar
