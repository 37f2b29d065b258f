#include "game/run/run_summary.h"
#include "base/clocks.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/endless_run.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/hud/hud_look.h"
#include "game/look/light.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/online/growing_pause.h"
#include "game/rules/account_progression.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/run/journey.h"
#include "game/run/last_moment.h"
#include "game/run/run_modes_page.h"
#include "game/run/run_rewards.h"
#include "game/run/save_errors.h"
#include "game/run/settlement.h"
#include "game/run/stage_ranking.h"
#include "game/run/summary_art.h"
#include "game/run/summary_hints.h"
#include "game/sound/game_audio.h"

namespace run_summary {
namespace {

constexpr double BETWEEN_TRIES = 3;                    // seconds, while this device could not save what was won
constexpr Vec2 PAGE{1010, 614};
constexpr float LEFT = SUMMARY_ART_WIDTH + 22, INSIDE = PAGE.x - LEFT - 22;
constexpr double COUNT_SECONDS = 0.5, SEEN = 1, HAND_RESTS = 0.5;
constexpr Rect WAYS{LEFT, 528, INSIDE, 62};
constexpr float HINTS = 440;                           // above them, at the highest

// ---- what was done ----

// Large numbers run up to what they are.
void add_figure(Game& game, Panel& page, int place, Text caption, double amount, std::function<std::string(double)> words) {
  const float wide = (INSIDE - 24) / 3;
  Panel& tile = sheet(page, {LEFT + (wide + 12) * float(place), 24, wide, 78}, 14);
  game.label(tile, std::move(caption), {4, 8, wide - 8, 20}, game.hud.room.small ? 16 : 13, Game::INK_MUTED).aligned(Across::CENTRE);
  Label& value = game.heading(tile, exact(words(amount)), {4, 28, wide - 8, 44}, 30).aligned(Across::CENTRE);
  tween(value).value(0, amount, COUNT_SECONDS, [&value, words = std::move(words)](double now) { value.text = exact(words(now)); }, Ease::QUAD_OUT);
}

// The share of the boss's health. A server says what it believes.
double hunted(const Game& game) {
  const Value& said = game.run.reward_result["hunt_share"];
  if (!said.is_none()) return maths::clamp(said.real(), 0.0, 1.0);
  return expedition_rules::hunt_share(game.kind.stage_id, game.run.hunt_damage, game.phase == Phase::WON);
}

void add_figures(Game& game, Panel& page) {
  const RunState& run = game.run;
  auto whole = [](double n) { return format::grouped(maths::round(n)); };
  add_figure(game, page, 0, "DAMAGE DEALT", run.damage_dealt, [](double n) { return format::compact(std::round(n)); });
  if (game.kind.boss_mode) add_figure(game, page, 1, both("BOSS HP TAKEN", "ลดเลือดบอสได้"), std::floor(100 * hunted(game)), [whole](double n) { return whole(n) + "%"; });
  else add_figure(game, page, 1, "ZOMBIES / BOSSES", double(run.kills - run.boss_kills), [whole, bosses = run.boss_kills](double n) { return whole(n) + " / " + format::grouped(bosses); });
  add_figure(game, page, 2, "EQUIPMENT", run.reward_result["item_count"].real(), whole);
  const Text counts = fill(exact("%s %d   /   %s %s   /   %s %s"), Text("Level"), run.level, both("Headshots", "เฮดช็อต"),
      format::grouped(run.headshot_hits), both("Critical hits", "คริติคอล"), format::grouped(run.crit_hits));
  game.label(page, counts, {LEFT, 108, INSIDE, 24}, game.hud.room.small ? 16 : 15, Game::INK_MUTED).aligned(Across::CENTRE);
}

// ---- what it gave ----

// Whoever has lost stands beside the little that it gave. Answers how much room that takes.
float add_beaten(Game& game, Panel& page, float foot) {
  constexpr Vec2 SIZE{271, 350};
  constexpr float HEAD = 116, EDGE = 16;
  const Vec2 size = SIZE * std::min(1.0f, (foot - HEAD) / SIZE.y);
  const Rect at{PAGE.x - EDGE - size.x, std::min(foot, HEAD + 14 + SIZE.y) - size.y, size.x, size.y};
  const std::string figure = "assets/heroes/" + game.hero_definition["id"].text() + "/beaten.png";
  if (!pictures::has(figure)) return 0;
  page.add<Drawing>([at](Canvas& canvas) { soft_spot(canvas, {at.x + 0.47f * at.width, at.bottom() - 8}, {84, 13}, rgb(0x3a2a4a, 0.34)); });
  named("SummaryBeaten", game.picture(page, figure, at, true)).tint = Color(0.9, 0.87, 0.93);
  return at.width;
}

// Above the ways on there is a line for what went wrong, or for a new level. Without either, the rewards have its room.
float room_left(const Value& result) { return result.has("error") || result["account_levels"].whole() > 0 ? 0 : 36; }

void add_rewards(Game& game, Panel& page, bool won) {
  float top = 144;
  if (stage_ranking::has_score(game)) {
    stage_ranking::add_bar(game, page, {LEFT, 138, INSIDE, 60});
    top = 206;
  }
  game.heading(page, "ITEMS RECEIVED", {LEFT, top, 400, 30}, 18).aligned(Across::LEFT);
  const float line = 484 + room_left(game.run.reward_result), foot = line - summary_hints::add(game, page, {LEFT, line, INSIDE, 0}) - 6;
  const float beside = won ? 0 : add_beaten(game, page, foot);
  run_rewards(game, page, {LEFT, top + 34, INSIDE - beside, foot - top - 34}, won);
}

// ---- where to go from here ----

void go_on(Game& game) {
  if (endless_run::offered(game)) run_modes_page::open(game);
  else journey::show_base(game);
}

// Whoever was busy with what stood there before does not press it away: UPGRADE lay there. What could not be saved is there to stay.
void open_to_be_seen(Game& game) {
  open(game);
  if (!game.run.reward_result.has("error")) hud_look::settle(*game.find<Panel>("RunSummary"), {WAYS.x, HINTS, WAYS.width, WAYS.bottom() - HINTS}, SEEN, HAND_RESTS);
}

// As long as the page is open.
Task try_again(Panel& page, Game& game) {
  GrowingPause pause;
  for (bool settled = false; !settled;) {
    const double rest = game.profile->online ? pause.next(game.run.reward_result) : BETWEEN_TRIES;
    co_await seconds(rest);
    settled = co_await settlement::settle(game, settlement::Wait::UNSEEN);
  }
  renewal::when_free(page, [&game] { open_to_be_seen(game); });
}

void add_ways(Game& game, Panel& page) {
  const Value& result = game.run.reward_result;
  const Rect line{LEFT, 488, INSIDE, 30}, small{LEFT, WAYS.y, 190, WAYS.height}, large{LEFT + 202, WAYS.y, INSIDE - 202, WAYS.height};
  if (result.has("error")) {  // the only way on: nothing that was won is left behind
    const Text why = fill(both("Not saved: %s", "ยังไม่ได้บันทึก: %s"), save_errors::words(result["error"].text()));
    game.heading(page, why, line, 15, inked(warm_glass::BAD_INK)).aligned(Across::LEFT);
    if (result["final"].flag()) {
      named("SummaryMainMenu", game.button(page, "Exit", large, [&game] { journey::show_base(game); }, 24));
      return;
    }
    warm_glass::gold_button(game.button(page, "Retry saving", large, [&game] { open_when_settled(game); }, 24));
    try_again(page, game);
    return;
  }
  if (result["account_levels"].whole() > 0) {
    if (game.sfx) game.sfx->play("levelup_account");
    const Text words = both("Profile Lv.%d · Talent Points +%d", "โปรไฟล์ Lv.%d · แต้มพรสวรรค์ +%d");
    game.heading(page, fill(words, account_progression::level(game.profile->state), result["talent_points"].whole()), line, 15, inked(warm_glass::GOOD_INK)).aligned(Across::LEFT);
  }
  named("SummaryMainMenu", game.button(page, "Exit", small, [&game] { journey::show_base(game); }, 21));
  const bool goes_on = game.phase == Phase::WON && !game.kind.boss_mode;
  Button& on = goes_on ? game.button(page, "Continue", large, [&game] { go_on(game); }, 26)
                       : game.button(page, "Play again", large, [&game] { return journey::play_again(game); }, 26);
  warm_glass::gold_button(named("SummaryContinue", on));
  on.take_focus();
}

}  // namespace

Task open_when_settled(Game& game) {
  const std::string run = game.run.run_id;
  co_await settlement::settle(game);
  while (last_moment::passes(game)) co_await next_frame();
  const bool left = !is_over(game.phase) || game.run.run_id != run;
  if (game.in_tree() && !left) open_to_be_seen(game);
}

void open(Game& game) {
  const bool won = game.phase == Phase::WON;
  Panel& page = named("RunSummary", game.open_modal(Text(), PAGE.y, PAGE.x));
  game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // what came in stands here already
  page.add<Drawing>([](Canvas& canvas) {  // lit from where the hero stands
    canvas.push_clip({SUMMARY_ART_WIDTH, 1, PAGE.x - SUMMARY_ART_WIDTH - 1, PAGE.y - 2});
    soft_spot(canvas, {SUMMARY_ART_WIDTH + 60, 60}, {630, 420}, rgb(0xfff1c8, warm_glass::DARK ? 0.14 : 0.85));
    canvas.pop_clip();
  });
  summary_art(game, page, won);
  add_figures(game, page);
  add_rewards(game, page, won);
  add_ways(game, page);
}

}  // namespace run_summary
