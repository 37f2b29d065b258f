/*
 * Keeps the results of the last endless run in a file, together with the loot that the player's
 * record does not hold yet, and shows them later in the hub. write() notes the run as it stands
 * and close() does so for the last time. show_last() reads the file, gives the owed loot back to
 * endless_gains, leaves the rest to keep_rest() and opens the page if cards were won. The purse
 * must be filled from the note before the file is written again, or the debt would be lost.
 */
#include "game/run/endless_receipt.h"
#include <algorithm>
#include "base/duration.h"
#include "base/files.h"
#include "base/json.h"
#include "base/maths.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/monster_card.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/paper.h"
#include "game/look/warm_glass.h"
#include "game/online/growing_pause.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/run/endless_gains.h"
#include "game/run/player_file.h"
#include "game/settings/user_settings.h"

namespace endless_receipt {
namespace {

constexpr const char *OWED = "owed", *NAME = "endless_last_run";
constexpr double BETWEEN_LOOKS = 0.5;            // seconds

std::string file(const Game& game) { return player_file(game, NAME); }

// The note is taken from the purse at each writing, so callers pass only the facts of the run, or
// an empty dict to keep the debt alone.
void keep(const Game& game, Value receipt) {
  receipt.set(OWED, endless_loot::note(game.purse, *game.profile));
  files::jot(file(game), json::write(receipt));
}

// A server may take its time. What it has not answered stays in the file, so that the next start knows of it; the next endless
// run writes there itself.
Task keep_rest(Game& game) {
  // Taken now, since the last line needs it after many waits. The handle tells whether the profile
  // is still there.
  const std::string path = file(game);
  const Handle<PlayerProfile> player(*game.profile);
  // Replaces the results with the bare debt, so the page does not open again at the next start. If
  // nothing is owed, the loop is passed over and the file is removed at once.
  if (owes(game)) keep(game, Value::dict());
  GrowingPause pause;
  double passed = 0, until = pause.next();
  while (player && !game.run.endless && owes(game)) {
    co_await seconds(BETWEEN_LOOKS);
    // Much may change during the wait, so player and run are tested again before the purse is
    // touched. Looks come each half second, claims only when the pause is over: a pause of 2
    // seconds means the fourth look.
    if ((passed += BETWEEN_LOOKS) < until || !player || game.run.endless) continue;
    endless_gains::claim(game);
    passed = 0;
    until = pause.next();
  }
  // Not when a new endless run has begun, as the file is then that run's.
  if (player && !game.run.endless) files::remove(path);
}

// ---- the page ----

constexpr Vec2 PAGE{800, 500};
constexpr float EDGE = 28, INSIDE = PAGE.x - 2 * EDGE;

void add_fact(Game& game, Panel& page, int place, Text caption, std::string value) {
  // Four tiles with three gaps of 12: (744 - 36) / 4 = 177. The last starts at 28 + 3 * 189 = 595
  // and ends at 772, the page's right edge.
  const float wide = (INSIDE - 36) / 4;
  Panel& tile = sheet(page, {EDGE + (wide + 12) * float(place), 116, wide, 72}, 14);
  game.label(tile, std::move(caption), {4, 8, wide - 8, 18}, 13, Game::INK_MUTED).aligned(Across::CENTRE);
  game.heading(tile, exact(std::move(value)), {4, 28, wide - 8, 36}, 25).aligned(Across::CENTRE);
}

// All is saved, or soon will be: a server may take a moment for the last kills.
class Saved : public Label {
 public:
  // Called here so that the label has its words before the first frame; later updates change them
  // once keep_rest() has settled the debt.
  explicit Saved(Game& game) : Label(Text(), 17, Game::INK_MUTED), game_(game) { update(0); }

 protected:
  void update(double) override {
    text = owes(game_) ? both("Saving what your last kills gave…", "กำลังบันทึกของจากการล้มมอนสเตอร์ล่าสุด…")
                       : Text("Everything you got is already saved.");
  }

 private:
  Game& game_;
};

void add_state(Game& game, Panel& page, bool closed) {
  const Rect line{EDGE, 72, INSIDE, 34};
  if (closed) {
    Label& saved = page.add<Saved>(game);
    saved.place(line);
    saved.align_down = Down::MIDDLE;
    return;
  }
  Panel& band = named("EndlessReceiptLost", slip(page, line, rgb(0xffe9a8), 10, rgb(0xe9c46a), 1));
  game.label(band, "Connection lost during Endless. Everything you got before that is saved.", {12, 0, INSIDE - 24, 34}, 16, lit(rgb(0x6b4e12))).align_down = Down::MIDDLE;
}

void open(Game& game, const Value& receipt) {
  if (!game.base_menu) return;
  const std::vector<Entry> cards = entries(receipt["cards"]);
  int64_t count = 0;
  // Copies, not kinds: two of one card and one of another make 3.
  for (const Entry& one : cards) count += one.count;
  const int64_t seconds = maths::floor(receipt["seconds"].real());
  Panel& page = named("EndlessReceipt", game.open_modal("ENDLESS RESULTS", PAGE.y, PAGE.x));
  // A receipt without this entry counts as closed.
  add_state(game, page, receipt["closed"].flag(true));
  add_fact(game, page, 0, "Time", duration::minutes(seconds));
  add_fact(game, page, 1, "Monsters defeated", format::grouped(receipt["kills"].whole()));
  add_fact(game, page, 2, "Bosses", format::grouped(receipt["bosses"].whole()));
  add_fact(game, page, 3, "Monster cards", format::grouped(count));
  game.heading(page, "Monster cards you got", {EDGE, 200, INSIDE, 28}, 18);
  add_row(game, page, {EDGE, 230, INSIDE, 196}, cards);

  // entries() puts the highest tier first, so the collection opens at the best card won. The
  // lambda holds its own copy, as it runs long after this function.
  const std::string first = cards.empty() ? "" : "monster_" + cards[0].monster + "_" + cards[0].tier;
  named("EndlessReceiptCollection", game.button(page, "View in Collection", {EDGE, 434, 260, 48}, [&game, first] {
    game.close_modal();
    places::open(game, "collection", dict_of("category", "Monsters", "card", first));
  }, 18));
  warm_glass::gold_button(named("EndlessReceiptOK", game.button(page, "OK", {PAGE.x - EDGE - 260, 434, 260, 48}, [&game] { game.close_modal(); }, 20)));
}

}  // namespace

bool owes(const Game& game) { return endless_loot::owes(game.purse, *game.profile); }

void write(const Game& game, bool left) {
  const RunState& run = game.run;
  if (!run.endless || !game.settings->persistent) return;
  // Neither cards nor debt: an older file goes too, so that it is not taken for this run.
  if (run.endless_cards.empty() && !owes(game)) return void(files::remove(file(game)));
  // False while the run is still on, and also when an online player leaves without a connection;
  // add_state() then shows the band about the lost connection.
  const bool closed = left && (!game.profile->online || game.online_client->connected());
  keep(game, dict_of("stage", game.kind.stage_id, "seconds", run.elapsed, "kills", run.kills, "bosses", run.boss_kills, "cards", counted(run.endless_cards), "closed", closed));
}

void close(Game& game) {
  if (!game.run.endless) return;
  // Before writing, so that the note holds only what could not be claimed.
  endless_gains::claim(game);
  write(game, true);
}

void show_last(Game& game) {
  const PlayerProfile& profile = *game.profile;
  if (!game.settings->persistent || !(profile.online || profile.persistent)) return;  // it belongs to a save that may be readable again
  spare_unread(file(game));
  const std::optional<std::string> kept = files::read_patiently(file(game));
  if (!kept) return;
  const Value receipt = json::read_object(*kept);
  // Must come before keep_rest(), which asks the purse what is owed and may overwrite or remove
  // the file.
  endless_gains::take_up(game, receipt[OWED]);
  keep_rest(game);
  // The page works on its own copy of the receipt, since the file may be gone by then.
  if (!receipt["cards"].empty()) at_frame_end(game, [&game, receipt] { open(game, receipt); });
}

// Two common cards and one uncommon of a monster "mantis" become {mantis: {common: 2, uncommon:
// 1}}. A pair not met before reads as 0.
Value counted(const std::vector<MonsterCard>& cards) {
  Value all = Value::dict();
  for (const MonsterCard& card : cards) all.set(card.monster, card.tier, all[card.monster][card.tier].whole() + 1);
  return all;
}

// Turns what counted() made into a flat list and leaves out counts of zero or less.
std::vector<Entry> entries(const Value& counted) {
  std::vector<Entry> all;
  for (const auto& [monster, by_tier] : counted.entries())
    for (const auto& [tier, count] : by_tier.entries()) if (count.whole() > 0) all.push_back({monster, tier, count.whole()});
  // A tier that is not known ranks above all known ones. Equal ranks are ordered by the monster's
  // id, so the row looks the same each time.
  auto rank = [](const Entry& one) { return tiers::known(one.tier) ? tiers::place(one.tier) : int(tiers::ALL.size()); };  // news comes first
  std::stable_sort(all.begin(), all.end(), [rank](const Entry& a, const Entry& b) { return rank(a) != rank(b) ? rank(a) > rank(b) : a.monster < b.monster; });
  return all;
}

void add_row(Game& game, Node& page, Rect at, const std::vector<Entry>& cards) {
  Scroll& scroll = named("EndlessCards", page.add<Scroll>(false, true));
  scroll.place(at);
  Row& row = scroll.content().add<Row>(10);
  constexpr float COUNT = 40;                           // beside the letter of its tier
  // In the results page's row, 196 high, a card is 182 high and about 127 wide.
  const float high = at.height - 14, wide = high * 0.7f;
  for (const Entry& one : cards) {
    Control& place = named("Card_" + one.monster + "_" + one.tier, row.add<Control>());
    // The row lays its children out by their least size, so the card drawn inside needs it set.
    place.least = {wide, high};
    monster_card::add(game, place, one.monster, one.tier, {0, 0, wide, high});
    pill(game, place, {wide - COUNT - 4, 5, COUNT, 22}, exact("×" + format::grouped(one.count)), rgb(0x22262c, 0.85), WHITE, 14);
  }
}

}  // namespace endless_receipt
