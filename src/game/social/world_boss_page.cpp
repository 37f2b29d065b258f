/*
 * Draws the World Boss page and handles its claims. open hands draw to social_frame, and draw
 * turns the status it is given into one WorldBoss, from which the sections are built. Server
 * damage rewards are claimed together through social_frame, the reward for a single attempt
 * through the player's profile. Nothing on the page is patched after a claim or a change of hours:
 * the page is opened anew, so the sections need not keep each other up to date.
 */
#include "game/social/world_boss_page.h"
#include <algorithm>
#include "base/frame.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/by_day.h"
#include "game/look/claim_glow.h"
#include "game/look/help_card.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_theme.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"
#include "game/rules/world_boss_rewards.h"
#include "game/social/gate_night.h"
#include "game/social/social_client.h"
#include "game/social/social_frame.h"
#include "game/social/social_records.h"
#include "game/sound/game_audio.h"

namespace world_boss_page {
namespace {

using social_records::Step;
using social_records::WorldBoss;

constexpr Vec2 SIZE{1080, 650};
// The figure and the bar share this time, so that both arrive together.
constexpr double COUNT_UP = 0.8;

using namespace gate_night;

// Damage figures all pass through here, so that the total, the steps, the pill and the next goal
// are shortened alike.
Text amount(double damage) { return exact(format::compact(damage)); }

// ---- what everybody has dealt ----

void add_race(Game& game, Control& page, const WorldBoss& boss) {
  constexpr Rect TRACK{28, 228, 592, 18};
  Label& name = game.heading(page, "Violetta, Queen of the Dimension Gate", {28, 72, 590, 34}, 27, GOLD).aligned(Across::LEFT);
  thai_wrap::fit(name, 27, 16, 1);
  words(game, page, "Today's World Boss / whole-server damage race", {28, 106, 590, 20}, 15, LILAC);
  words(game, page, "SERVER DAMAGE", {28, 138, 300, 20}, 14, LILAC);
  Label& total = named("ServerDamage", game.heading(page, amount(boss.damage), {28, 152, 330, 70}, 62, CREAM).aligned(Across::LEFT));
  total.outline = rgb(0x5a2fb0, 0.9);
  total.outline_width = 4;

  // The bar runs from the last step reached to the next, not from nothing. With a floor of 100, a
  // goal of 500 and 200 dealt it is (200 - 100) / (500 - 100) = 0.25. A goal of 0 or less stands
  // for no step left and fills the bar; the 1.0 keeps a goal equal to the floor from dividing by
  // zero.
  const double share = boss.goal <= 0 ? 1 : std::clamp((boss.damage - boss.floor) / std::max(1.0, boss.goal - boss.floor), 0.0, 1.0);
  Panel& track = named("ServerDamageProgress", page.add<Panel>(BoxStyle::flat(rgb(0x0e0526, 0.8), 9)));
  track.place(TRACK);
  BoxStyle style = BoxStyle::flat(VIOLET, 7);
  style.sheen = 0.55f;
  style.shadow = VIOLET.alpha(0.8);
  style.shadow_size = 9;
  // Two units of the track show on each side: a quarter share is (592 - 4) * 0.25 = 147 wide.
  const Vec2 full{(TRACK.width - 4) * share, 14};
  Panel& done = track.add<Panel>(style);
  done.place({Vec2(2, 2), full});
  done.visible = share > 0;
  const Text rest = boss.goal <= 0 ? Text("All server rewards reached") : fill("%s more to the %s reward", amount(boss.goal - boss.damage), amount(boss.goal));
  words(game, page, rest, {330, 194, 290, 26}, 16, GOLD, Across::RIGHT);
  // Total and bar already stand at their final values here, so without motion the page is
  // complete. What follows only sets them back and lets them run up again.
  if (!motion::on() || boss.damage <= 0) return;
  tween(total).value(0, boss.damage, COUNT_UP, [&total](double damage) { total.text = amount(damage); }, Ease::QUAD_OUT);
  done.size = {0, full.y};
  tween(done).resize(done, full, COUNT_UP, Ease::QUAD_OUT);
}

// ---- what that gives to those who fought ----

void claim_all(Game& game, const std::vector<Step>& steps) {
  // Each claim names the day of its own step, not the day of the page.
  std::vector<Value> claims;
  for (const Step& step : steps) claims.push_back(dict_of("day", step.day, "threshold", step.damage));
  social_frame::claim_all(game, "/world/claim", claims, open);
}

// How far the track is lit: each step stands `gap` behind the one before, whatever it takes to reach it.
float lit_until(const WorldBoss& boss, float gap, float wide) {
  // With steps at 100 and 500, a gap of 100 and 200 dealt, the first step is passed and a quarter
  // of the second gap is lit: 100 * (1 + 100 / 400) = 125. The steps must come in rising order, or
  // the loop stops too early.
  double before = 0;
  for (size_t i = 0; i < boss.steps.size(); i++) {
    const double goal = boss.steps[i].damage;
    if (boss.damage < goal) return gap * (float(i) + float((boss.damage - before) / std::max(1.0, goal - before)));
    before = goal;
  }
  // Beyond the last step, or with no steps at all, the whole track is lit, including the stretch
  // to the right of the last mark.
  return wide;
}

// x is the middle of the step's column in the card, and all its parts are laid out from there.
// reached goes by the damage dealt, while waiting and claimed come from the step itself.
void add_step(Game& game, Panel& card, const Step& step, float x, bool reached) {
  const bool waits = step.waits();
  // x and waits are captured by value, because the drawing outlives this call.
  card.add<Drawing>([x, waits](Canvas& canvas) {
    if (waits) soft_spot(canvas, {x, 69}, {32, 32}, rgb(0xffc94a, 0.9));
    canvas.disc({x, 69}, 18, waits ? GOLD : rgb(0x8f78cf));
    canvas.disc({x, 69}, 15, rgb(0x2a1650));
  });
  const double seen = reached ? 1 : 0.62;
  const std::string crystal = item_names::icon("crystals");
  if (step.claimed) tick(card, {x, 69}, 14);
  else game.picture(card, crystal, {x - 11, 58, 22, 22}).tint = WHITE.alpha(reached || waits ? 1 : 0.45);
  words(game, card, amount(step.damage), {x - 50, 90, 100, 22}, 17, reached ? GOLD : LILAC, Across::CENTRE);
  game.picture(card, crystal, {x - 30, 113, 24, 24}).tint = WHITE.alpha(seen);
  words(game, card, exact(step.crystals), {x - 4, 113, 50, 24}, 16, rgb(0xe6d8ff, seen));
  constexpr float APART = 46;
  // Centres the row of items under the mark: two items start at x - 46 and end at x + 46, a single
  // one spans x - 23 to x + 23.
  float left = x - APART * float(step.items.size()) / 2;
  for (const auto& item : step.items) {
    PictureArea& picture = game.picture(card, item_names::icon(item.id), {left + 10, 140, 26, 26});
    picture.tint = WHITE.alpha(seen);
    picture.pointer = Pointer::PASS;
    picture.tip = item_names::name(item.id);
    words(game, card, fill(exact("x%d"), item.amount), {left, 164, APART, 18}, 13, rgb(0xfff6e2, seen), Across::CENTRE);
    left += APART;
  }
}

void add_rewards(Game& game, Control& page, const WorldBoss& boss) {
  constexpr float LEFT = 18, WIDE = 572;
  constexpr int NOTCHES = 40;
  Panel& card = named("DamageRewards", slab(page, {20, 262, 608, 240}));
  // This count does not depend on the order of the steps; the lit track and the next step below
  // do.
  const int64_t reached = std::count_if(boss.steps.begin(), boss.steps.end(), [&boss](const Step& step) { return step.damage <= boss.damage; });
  words(game, card, both("Server damage rewards", "รางวัลดาเมจรวม"), {LEFT, 10, 300, 26}, 18);
  words(game, card, fill(exact("%d / %d %s"), reached, boss.steps.size(), both("steps", "ขั้น")), {390, 10, 200, 26}, 16, GOLD, Across::RIGHT);

  // The extra 0.55 leaves room to the right of the last step and keeps the divisor above zero when
  // there are no steps. Four steps give 572 / 4.55, about 125.7 apart, with the last one 69 short
  // of the end.
  const float gap = WIDE / (float(boss.steps.size()) + 0.55f), lit = lit_until(boss, gap, WIDE);
  card.add<Drawing>([lit](Canvas& canvas) {
    for (int n = 0; n < NOTCHES; n++) {
      // A notch lights once its middle is reached. Each is 14.3 wide, so 125.7 lights the nine
      // whose middles lie at 121.55 or before.
      const bool on = (float(n) + 0.5f) / NOTCHES * WIDE <= lit;
      BoxStyle notch = BoxStyle::flat(on ? GOLD : WHITE.alpha(0.14), 3);
      if (on) notch.sheen = 0.5f;
      canvas.box(notch, {LEFT + WIDE * float(n) / NOTCHES + 1.5f, 64, WIDE / NOTCHES - 3, 10});
    }
    soft_spot(canvas, {LEFT + lit, 69}, {24, 18}, rgb(0xffd98a, 0.8));
  });
  // Step i stands at gap * (i + 1), just where lit_until arrives when the damage equals that
  // step's goal. The two formulas have to change together.
  for (size_t i = 0; i < boss.steps.size(); i++) add_step(game, card, boss.steps[i], LEFT + gap * float(i + 1), boss.steps[i].damage <= boss.damage);
  // Centred on the end of the light, 34 to each side, but held between 18 and 522 so that it stays
  // over the track at both ends.
  pill(game, card, {std::clamp(LEFT + lit - 34, LEFT, LEFT + WIDE - 68), 38, 68, 23}, amount(boss.damage), rgb(0xfff3d2), rgb(0x6b4300), 15);

  card.add<Drawing>([](Canvas& canvas) { canvas.line({18, 188}, {590, 188}, 1, LILAC.alpha(0.22)); });
  // The button takes a copy of this list, so a press claims just the steps whose crystals are
  // added up here.
  const std::vector<Step> waiting = boss.waiting();
  int64_t crystals = 0;
  for (const Step& step : waiting) crystals += step.crystals;
  words(game, card, both("Ready to claim", "รอรับตอนนี้"), {LEFT, 194, 98, 36}, 14, LILAC);
  game.picture(card, item_names::icon("crystals"), {118, 198, 28, 28});
  words(game, card, exact(crystals), {150, 194, 66, 36}, 20, crystals ? GOLD : CREAM);
  words(game, card, both("Next step", "ขั้นถัดไป"), {222, 194, 74, 36}, 14, LILAC);
  // The first step above the damage is the next one only because the steps rise; when none is
  // left, a dash is shown.
  const auto next = std::find_if(boss.steps.begin(), boss.steps.end(), [&boss](const Step& step) { return step.damage > boss.damage; });
  words(game, card, next == boss.steps.end() ? exact("-") : amount(next->damage), {300, 194, 100, 36}, 18);
  Button& claim = named("ClaimDamageRewards", as(Means::CLAIM, game.button(card, "Claim", {418, 193, 172, 40}, [&game, waiting] { claim_all(game, waiting); }, 18)));
  claim.disabled = waiting.empty();
  count_badge(claim, [count = int64_t(waiting.size())] { return count; });
}

// ---- one reward for each fight of the day ----

void add_attempt(Game& game, Panel& strip, const std::string& day, int played, int index) {
  const Value& state = game.profile->state;
  const int taken = world_boss_rewards::claimed(state, day);
  // Rewards are taken in order, so the number taken tells which tiles are done. With one taken,
  // tile 0 is done and tile 1 is ready if claimable says so, otherwise next. Later tiles that are
  // neither get the lock.
  const bool done = index < taken, ready = world_boss_rewards::claimable(state, day, played, index), next = index == taken && !ready;
  // Tiles are 188 wide with 8 between them: the third runs from 406 to 594 in a strip of 608,
  // which leaves 14 at either end. The day is captured, so a press claims for the day that was
  // drawn.
  Button& tile = named("AttemptReward_" + std::to_string(index), game.button(strip, Text(), {14 + 196 * index, 38, 188, 68}, [&game, day, index, played] {
    PlayerProfile& profile = *game.profile;
    const bool given = world_boss_rewards::claim(profile, day, index, played);
    // While the online profile is busy the press ends here, without a sound or a new page.
    // Otherwise the page is opened anew, whether the reward was given or not.
    if (profile.online && profile.online->busy()) return;
    if (given && game.sfx) game.sfx->play("ui_item_get");
    open(game);                                        // refused: another day has begun
  }));
  tile.disabled = !ready;
  // The later cases overwrite the earlier ones, so their order counts, for the caption below as
  // well.
  Color fill_color = WHITE.alpha(0.08), rim = WHITE.alpha(0.16), ink = LILAC;
  if (done) fill_color = rgb(0x3d8a57, 0.5), rim = rgb(0x8fe0a8, 0.6), ink = rgb(0xc4f2d0);
  if (next) fill_color = rgb(0xffc94a, 0.12), rim = GOLD.alpha(0.6), ink = GOLD;
  if (ready) ink = ui_theme::SUCCESS_INK;              // on the green of what can be claimed
  BoxStyle style = BoxStyle::flat(fill_color, 14);
  style.border = rim;
  style.border_width = next ? 2 : 1;
  warm_glass::color_button(tile, style, 0.12, 0.05);
  // Tiles that are not ready are disabled. Without this they would take the usual disabled look,
  // and done and next could not be told apart by colour.
  tile.set_style(Look::DISABLED, style);
  if (ready) claim_glow::attach(tile);
  if (done) tick(tile, {26, 34}, 13);
  else if (ready || next) words(game, tile, exact(index + 1), {10, 14, 32, 40}, 30, ink, Across::CENTRE);
  else game.picture(tile, signs::base("lock_grey"), {14, 22, 24, 24});
  Text caption = fill("Challenge %d", index + 1);
  if (done) caption = "Claimed";
  if (ready) caption = "Claim";
  words(game, tile, caption, {50, 6, 130, 24}, 17, ink);
  const double seen = ready || next ? 1 : 0.55;
  float x = 50;
  for (const auto& [item, count] : {std::pair("tickets", world_boss_rewards::TICKETS), std::pair("pick_axes", world_boss_rewards::PICK_AXES)}) {
    game.picture(tile, item_names::icon(item), {x, 32, 28, 28}).tint = WHITE.alpha(seen);
    words(game, tile, fill(exact("x%d"), count), {x + 31, 32, 34, 28}, 15, ready ? ink : CREAM.alpha(seen));
    x += 66;
  }
}

void add_attempts(Game& game, Control& page, const Value& status) {
  // The fights played come from the server's status, the rewards taken from the player's own
  // state; add_attempt brings the two together.
  const int played = world_boss_rewards::played(status);
  Panel& strip = named("AttemptRewards", slab(page, {20, 514, 608, 118}));
  words(game, strip, "ATTEMPT REWARDS", {18, 8, 300, 24}, 16);
  words(game, strip, fill("Played today %d / %d", played, world_boss_rewards::TRIES), {390, 8, 200, 24}, 15, LILAC, Across::RIGHT);
  for (int i = 0; i < world_boss_rewards::TRIES; i++) add_attempt(game, strip, status["day"].text(), played, i);
}

// ---- the way in ----

void add_challenge(Game& game, Control& page, const WorldBoss& boss, const Value& status) {
  const Text caption = boss.open ? fill("Challenge / %d left today", boss.left) : social_records::with_hours(status, "Opens at 18:00");
  Button& go = named("WorldBossChallenge", game.button(page, caption, {664, 526, 388, 76}, [&game] { places::open(game, "raid", dict_of("kind", "world")); }, 27));
  // Both are needed: tries may be left while the gate is shut, and the gate may be open when they
  // are used up.
  go.disabled = !boss.open || boss.left < 1;
  call(go);
  claim_glow::attach(go);
  words(game, page, social_records::with_hours(status, "Daily 18:00 - 23:59 UTC+7 / 60 seconds per attempt"), {664, 608, 388, 22}, 14, rgb(0xe6dcff), Across::CENTRE);
}

void show_help(Game& game, Panel& body, const Value& status) {
  // Tries, prizes and thresholds are written out in these lines, while the page takes them from
  // world_boss_rewards and boss.steps. Whoever changes them there has to change the text too.
  std::vector<Text> lines = {
      "The World Boss opens every day from 18:00 to 23:59 (UTC+7).",
      "Each challenge lasts 60 seconds. The boss cannot be defeated: deal as much damage as you can.",
      "You have 3 challenges per day. They reset every day.",
      "Everyone's damage adds up to the server total. At 100m / 500m / 1b / 10b, everyone who fought that day can claim crystals and items.",
      "Attempt rewards: after each challenge, claim 3 Gacha Tickets + 1 Pick Axe (3 times per day).",
  };
  for (Text& line : lines) line = social_records::with_hours(status, line);
  help_card(game, body, "WorldHelp", "HOW TO PLAY", lines);
}

// Whoever waits before the gate sees it open.
void follow_the_hours(Game& game, Control& page, const WorldBoss& boss) {
  // was_open and day are copies from the moment of drawing, compared with the present status each
  // time. A new day renews the page even if the gate is as it was; a status that does not say
  // whether the gate is open changes nothing.
  every(page, 1, [&game, &body = *page.above<Panel>(), was_open = boss.open, day = boss.day] {
    const Value& now = SocialClient::status(game);
    if (now.has("world_open") && (now["world_open"].flag() != was_open || now["day"].text() != day)) renewal::when_free(body, [&game] { open(game); });
  });
}

}  // namespace

void open(Game& game) { social_frame::open(game, {"world", "WORLD BOSS", SIZE}, open, draw); }

void draw(Game& game, Control& page, const Value& status) {
  Panel& body = *page.above<Panel>();
  add_ground(body);
  const WorldBoss boss = social_records::world_boss(status);
  // The window may be gone by the time of the press, so it is kept as a Handle and looked at
  // first.
  Button& help = named("WorldHelpOpen", game.button(page, "?", {910, 18, 44, 40}, [&game, body = Handle(body), status] { if (body) show_help(game, *body, status); }));
  help.titled("How to play");
  // It lasts until draw returns, so the sections below are built under it. The help button has to
  // be made before it.
  const ByDay same_in_every_theme;                     // but for the buttons above, which stand beside the window's own
  add_race(game, page, boss);
  add_rewards(game, page, boss);
  add_attempts(game, page, status);
  add_challenge(game, page, boss, status);
  follow_the_hours(game, page, boss);
}

places::List places_here() {
  // Static, so that the entry is still there after the call returns. The second function tells
  // from the profile and the status whether something waits here.
  static const places::Place LIST[] = {{"world_boss", [](Game& game, const Value&) { open(game); },
                                        [](const Game& game) { return social_records::world_waits(game.profile->state, SocialClient::status(game)); }}};
  return LIST;
}

}  // namespace world_boss_page
