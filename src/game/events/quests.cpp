#include "game/events/quests.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/duration.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/tree/tween.h"
#include "game/events/event_centre.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/claim_glow.h"
#include "game/look/countdown.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/daily_status.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"

namespace quests {
namespace {

constexpr const char* CHEST = "assets/ui/imagegen_v0769/guild/stash.png";
constexpr float LEFT = 16, WIDE = 798;
using warm_glass::BROWN, warm_glass::GOLD, warm_glass::LEAF;
constexpr double FADED = 0.55;                         // what is done

// Builds one of the three tabs; `trouble`: why the claim just pressed has failed.
using Open = void (*)(Game& game, const std::string& trouble);

// Signed in, the first run of a press only asks the server: the page stays as it is until the answer has run it again.
void show_claimed(Game& game, bool done, Open tab) {
  const PlayerProfile& profile = *game.profile;
  if (profile.online && profile.online->busy()) return;
  tab(game, done ? "" : profile.error);
}

// ---- when it begins anew ----

int64_t seconds_left(bool weekly) {
  const int since_monday = (clocks::date(int64_t(game_clock::dating()) + clocks::GAME_ZONE).weekday + 6) % 7;
  return daily_status::seconds_left() + (weekly ? (6 - since_monday) * clocks::DAY : 0);
}

// `brief`: where there is no room for the hour of the day.
Text reset_words(bool weekly, bool brief) {
  const int64_t left = seconds_left(weekly);
  std::string clock = duration::hours(left % clocks::DAY);
  if (left >= clocks::DAY) clock = fill("%d d", left / clocks::DAY).shown() + " " + clock;
  if (brief) return ::fill(exact("%s [b]%s[/b]"), Text("Resets in"), clock);
  const Text when = weekly ? Text("Monday 00:00 UTC+7") : Text("00:00 UTC+7");
  return fill(exact("%s [b]%s[/b]  [color=#%s]· %s[/color]"), Text("Resets in"), clock, Game::INK_MUTED.hex(), when);
}

void add_reset(Game& game, Panel& page, bool weekly, float right) {
  constexpr float HIGH = 32, BESIDE = 24, AT_END = 14;
  constexpr double BETWEEN_LOOKS = 0.25;               // looked at once a second, it would now and then skip one
  const Label& title = *page.child<Label>(event_centre::HEADING);
  const float left = title.position.x + text_width(title.text, title.font(), title.text_size) + BESIDE;
  const bool brief = game.is_small();
  const Text words = reset_words(weekly, brief);
  int size = game.print(15);
  auto width = [&] { return clock_pill_margin(HIGH) + text_width(exact(text::without_tags(words.shown())), ui_fonts::bold(), size) + AT_END; };
  while (size > 10 && left + width() > right) size--;
  Panel& pill = named("QuestResetChip", clock_pill_ground(page, {left, 16, width(), HIGH}));
  RichLabel& label = game.rich_label(pill, words, {clock_pill_margin(HIGH), 0, width() - clock_pill_margin(HIGH), HIGH}, size);
  label.align_down = Down::MIDDLE;
  every(label, BETWEEN_LOOKS, [&label, weekly, brief] { label.text = reset_words(weekly, brief); });
}

// ---- a quest ----

struct Quest {
  std::string id;
  Text label;
  int64_t count;
  int target;
  const char* item;
  int amount, pass_exp, points;
  bool claimed;

  bool ready() const { return !claimed && count >= target; }
};

// What can be taken now glows, what is done sinks into the page.
Panel& add_ground(Panel& page, Rect at, bool ready, bool claimed) {
  if (claimed) return well(page, at, 14, 0.06);
  return ready ? glowing(page, at) : sheet(page, at, 14);
}

void add_progress(Game& game, Panel& row, const Quest& quest, float top) {
  constexpr Color DONE = rgb(0x8fcf9f), ON_ITS_WAY = rgb(0xefcd72), DONE_INK = rgb(0x4f9f63), READY_INK = rgb(0x9a7420);
  Color bar = ON_ITS_WAY, ink = Game::INK_MUTED;
  if (quest.ready()) {
    bar = GOLD;
    ink = lit(READY_INK);
  }
  if (quest.claimed) {
    bar = DONE;
    ink = inked(DONE_INK);
  }
  Label& label = game.heading(row, quest.label, {16, top, 262, 22}, 17, Game::INK.faded(quest.claimed ? FADED : 1)).aligned(Across::LEFT);
  label.ellipsis = true;
  thai_wrap::fit(label, 17, 13, 1);
  const int64_t shown = std::min<int64_t>(quest.count, quest.target);
  const float left = game.is_small() ? 164 : 128;        // behind "10,000 / 10,000"
  game.label(row, fill(exact("%s / %s"), format::grouped(shown), format::grouped(quest.target)), {16, top + 22, left - 16, 16}, game.print(14), ink).aligned(Across::LEFT);
  progress_bar(row, {left, top + 26, 262 - left, 8}, double(shown) / std::max(1, quest.target), bar);
}

void add_rewards(Game& game, Panel& row, const Quest& quest) {
  const float middle = row.size.y / 2, wider = game.is_small() ? 8 : 0;  // for larger words
  Control& rewards = named("QuestRewards", row.add<Control>());
  rewards.place({296, 0, 330, row.size.y});
  rewards.tint = WHITE.alpha(quest.claimed ? FADED : 1);
  game.picture(rewards, item_names::icon(quest.item), {0, middle - 17, 34, 34});
  game.heading(rewards, fill(exact("×%d"), quest.amount), {38, middle - 17, 50, 34}, 18).aligned(Across::LEFT);
  pill(game, rewards, {90, middle - 12.5f, wider + 122, 25}, fill("+%d Pass EXP", quest.pass_exp), rgb(0xdcecfb), rgb(0x2c6db0), game.print(14));
  if (quest.points) pill(game, rewards, {220 + wider, middle - 12.5f, wider + 96, 25}, fill("+%d Points", quest.points), rgb(0xffe9b0), rgb(0x8a5f10), game.print(14));
}

void add_quest(Game& game, Panel& page, const Quest& quest, float y, float high, const char* name, Action claim) {
  Panel& row = named("QuestRow_" + quest.id, add_ground(page, {LEFT, y, WIDE, high}, quest.ready(), quest.claimed));
  add_progress(game, row, quest, high / 2 - 19.5f);
  add_rewards(game, row, quest);
  const Text caption = quest.claimed ? Text("Claimed") : Text("Claim");
  const float press = game.is_small() ? std::min(high - 6, 46.0f) : 35;
  Button& button = named(name + quest.id, game.button(row, caption, {654, (high - press) / 2, 132, press}, std::move(claim), 17));
  as(quest.claimed ? Means::CLAIMED : Means::CLAIM, button).disabled = !quest.ready();
  if (!quest.claimed) return;
  button.icon = Picture();
  tick(button, {22, press / 2}, 9);
}

// ---- all at once ----

int64_t ready_quests(const Value& state, bool weekly) {
  if (weekly) return std::count_if(weekly_rules::QUESTS.begin(), weekly_rules::QUESTS.end(), [&state](const auto& quest) { return weekly_rules::claimable(state, quest); });
  if (state["daily"]["day"].text() < progression_rules::day()) return 0;
  return std::count_if(progression_rules::QUESTS.begin(), progression_rules::QUESTS.end(), [&state](const auto& quest) { return progression_rules::claimable(state, quest); });
}

// The points of the quests count at once: one press also opens the chests that they reach.
bool claim_everything(PlayerProfile& profile, bool weekly) {
  bool done = ready_quests(profile.state, weekly) > 0 && profile_progression::claim_all(profile, weekly);
  if (weekly) return done;
  for (const auto& chest : progression_rules::DAILY_POINT_REWARDS)
    if (progression_rules::daily_point_claimable(profile.state, chest.points)) done = profile_progression::claim_daily_points(profile, chest.points);
  return done;
}

void add_head(Game& game, Panel& page, bool weekly, Open tab) {
  constexpr Rect ALL{644, 10, 170, 44};
  add_reset(game, page, weekly, ALL.x - 12);
  Button& all = named("QuestClaimAll", game.button(page, "Claim All", ALL, [&game, weekly, tab] { show_claimed(game, claim_everything(*game.profile, weekly), tab); }, 20));
  as(Means::CLAIM, all);
  all.disabled = !daily_status::claimable(game.profile->state, weekly ? "Weekly Quest" : "Daily Quest");
  if (!all.disabled) leads_by_key(all);
  count_badge(all, [&game, weekly] { return ready_quests(game.profile->state, weekly); }).name = "ClaimAllCount";
}

void add_trouble(Game& game, Panel& page, const std::string& trouble) {
  if (trouble.empty()) return;
  Label& label = named("QuestTrouble", game.label(page, english(trouble), {LEFT, 540, WIDE, 17}, 14, lit(warm_glass::BAD_INK))).aligned(Across::CENTRE);
  thai_wrap::fit(label, 14, 9, 1);
}

// ---- the day's points and their chests ----

void open_daily(Game& game, const std::string& trouble);

// Light turns behind a chest that can be opened, and it rocks.
void call_for(Button& button, PictureArea& chest) {
  constexpr Vec2 HEART{31, 34};
  constexpr double ONCE_ROUND = 40, AT_REST = 1.9, TILT = 0.07, SWING = 0.12;
  Drawing& light = button.add<Drawing>([](Canvas& canvas) {
    constexpr int RAYS = 10;
    constexpr Color INK = rgb(0xfff2b8);
    constexpr double STEP = maths::TURN / RAYS;
    canvas.glow({}, 46, rgb(0xffc63d, 0.85), rgb(0xffd868, 0));
    for (int i = 0; i < RAYS; i++) {
      const Vec2 ray[] = {{}, Vec2::at_angle(i * STEP, 44), Vec2::at_angle((i + 0.36) * STEP, 44)};
      const Color inks[] = {INK.alpha(0.9), INK.alpha(0), INK.alpha(0)};
      canvas.polygon(ray, inks);
    }
  });
  light.position = HEART;
  light.put_at(0);
  if (!motion::on()) return;
  tween(light).value(0, maths::TURN, ONCE_ROUND, [&light](double angle) { light.rotation = angle; }).loop();
  chest.pivot = {chest.size.x / 2, chest.size.y};
  tween(chest).wait(AT_REST).turn(chest, TILT, SWING).turn(chest, -TILT, SWING).turn(chest, TILT, SWING).turn(chest, -TILT, SWING).turn(chest, 0, SWING).loop();
}

void add_chest(Game& game, Panel& card, const Value& state, const progression_rules::PointReward& reward, float x) {
  const bool reached = progression_rules::daily_points(state) >= reward.points, ready = progression_rules::daily_point_claimable(state, reward.points);
  const bool taken = reached && !ready;
  Button& button = named("DailyPointBox_" + std::to_string(reward.points), game.button(card, Text(), {x - 31, 6, 62, 84}, [&game, points = reward.points] {
    if (progression_rules::daily_point_claimable(game.profile->state, points)) show_claimed(game, profile_progression::claim_daily_points(*game.profile, points), open_daily);
  }));
  button.disabled = !ready;
  warm_glass::color_button(button, BoxStyle::flat(CLEAR));
  const float side = ready ? 52 : 44;
  PictureArea& chest = game.picture(button, CHEST, {31 - side / 2, 34 - side / 2, side, side});
  if (!reached) chest.material = materials::grey(0.5);
  if (taken) {
    chest.tint = WHITE.alpha(0.45);
    tick(button, {31, 38}, 10);
  }
  if (ready) call_for(button, chest);
  Color ground = rgb(0xfffaf0), ink = Game::INK_MUTED;
  if (reached) {
    ground = ready ? rgb(0xf0a92c) : LEAF.darker(0.32);
    ink = ready ? warm_glass::HONEY_INK : WHITE;
  }
  pill(game, button, {11, 60, 40, 20}, exact(reward.points), ground, ink, 14);

  std::vector<std::string> inside;
  for (const auto& [item, amount] : {std::pair("tickets", reward.tickets), std::pair("pick_axes", reward.pick_axes)})
    if (amount > 0) inside.push_back(fill(exact("%s x%d"), item_names::name(item), amount).shown());
  button.tip = exact(text::join(inside, " / "));
}

void add_points(Game& game, Panel& page, const Value& state) {
  constexpr int MOST = progression_rules::DAILY_POINT_REWARDS.back().points;
  constexpr float BAR = 196, A_POINT = 5.2f;
  const int points = progression_rules::daily_points(state);
  Panel& card = named("DailyPoints", sheet(page, {LEFT, event_centre::HEAD, WIDE, 96}, 18));
  thai_wrap::fit(game.heading(card, "Daily Points", {20, 13, 160, 24}, 17, inked(BROWN)).aligned(Across::LEFT), 17, 12, 1);
  Label& number = game.heading(card, exact(points), {20, 36, 90, 46}, 36).aligned(Across::LEFT);
  const float beside = 26 + text_width(number.text, number.font(), number.text_size);
  game.label(card, fill(exact("/ %d"), MOST), {beside, 45, 80, 30}, 17, Game::INK_MUTED).aligned(Across::LEFT);
  progress_bar(card, {BAR, 32, A_POINT * MOST, 16}, double(points) / MOST, rgb(0xffca4f));
  for (const auto& reward : progression_rules::DAILY_POINT_REWARDS) add_chest(game, card, state, reward, BAR + A_POINT * float(reward.points));
}

// ---- the tabs ----

void open_daily(Game& game, const std::string& trouble) {
  constexpr float TOP = event_centre::HEAD + 106, HIGH = 47, STEP = 54;
  Panel& page = event_centre::frame(game, "daily");
  const Value state = progression_rules::today(*game.profile);
  add_head(game, page, false, open_daily);
  add_points(game, page, state);
  float y = TOP;
  for (const auto& one : progression_rules::QUESTS) {
    const bool axes = one.pick_axes > 0;
    const Quest quest{one.id, english(one.label), state["daily"][one.counter].whole(), one.target, axes ? "pick_axes" : "tickets",
                      axes ? one.pick_axes : one.tickets, one.pass_exp, progression_rules::DAILY_POINTS_PER_QUEST, state["daily"]["claimed"].lists(one.id)};
    add_quest(game, page, quest, y, HIGH, "DailyClaim_", [&game, id = quest.id] { show_claimed(game, profile_progression::claim_daily(*game.profile, id), open_daily); });
    y += STEP;
  }
  add_trouble(game, page, trouble);
}

void open_weekly(Game& game, const std::string& trouble) {
  constexpr float TOP = event_centre::HEAD + 8, HIGH = 62, STEP = 78;
  Panel& page = event_centre::frame(game, "weekly");
  const Value state = progression_rules::today(*game.profile);
  add_head(game, page, true, open_weekly);
  float y = TOP;
  for (const auto& one : weekly_rules::QUESTS) {
    const Quest quest{one.id, english(one.label), weekly_rules::count(state, one), one.target, "tickets", one.tickets, weekly_rules::PASS_EXP, 0,
                      state["weekly"]["claimed"].lists(one.id)};
    add_quest(game, page, quest, y, HIGH, "WeeklyClaim_", [&game, id = quest.id] { show_claimed(game, weekly_rules::claim(*game.profile, id), open_weekly); });
    y += STEP;
  }
  add_trouble(game, page, trouble);
}

void open_progress(Game& game, const std::string& trouble);

void add_pillar(Panel& column, double share) {
  constexpr Rect AT{51, 62, 22, 164};
  well(column, AT, AT.width / 2, 0.16);
  if (share <= 0) return;
  const float high = std::max(AT.width, AT.height * float(std::min(1.0, share)));
  slip(column, {AT.x, AT.bottom() - high, AT.width, high}, share >= 1 ? rgb(0x62b277) : rgb(0xffca4f), AT.width / 2);
}

// The column itself calls; its button stays quiet.
void add_step_claim(Game& game, Panel& column, int step, bool ready, bool claimed) {
  Button& button = named("ProgressClaim_" + std::to_string(step), game.button(column, claimed ? Text("Claimed") : Text("Claim"), {8, 408, 108, 42},
    [&game, step] { show_claimed(game, weekly_rules::claim_progress(*game.profile, step), open_progress); }, 16));
  as(claimed ? Means::CLAIMED : Means::CLAIM, button);
  if (Node* glow = button.child(ClaimGlow::NAME)) glow->remove_now();
  button.disabled = !ready;
  if (ready) warm_glass::select_button(button, 14);
  if (claimed) button.set_ink(Look::DISABLED, inked(warm_glass::GOOD_INK));
}

void add_step(Game& game, Panel& page, const Value& state, int step, Rect at) {
  const int64_t count = state["weekly"]["daily_claims"].whole();
  const bool reached = count >= step, claimed = weekly_rules::progress_claimed(state, step), ready = reached && !claimed;
  Panel& column = named("ProgressNode_" + std::to_string(step), add_ground(page, at, ready, claimed));
  game.heading(column, exact(step), {0, 12, at.width, 40}, 32, reached ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  add_pillar(column, double(count) / step);
  PictureArea& chest = game.picture(column, CHEST, {at.width / 2 - 34, 236, 68, 68});
  if (!reached) chest.material = materials::grey(0.5);
  if (claimed) {
    chest.tint = WHITE.alpha(0.45);
    tick(column, {at.width / 2, 274}, 13);
  }
  Control& rewards = column.add<Control>();
  rewards.place({0, 314, at.width, 80});
  rewards.tint = WHITE.alpha(claimed ? FADED : 1);
  float y = 0;
  const int pick_axes = step >= weekly_rules::PICK_AXES_FROM ? weekly_rules::STEP_PICK_AXES : 0;
  for (const auto& [item, amount] : {std::pair("tickets", weekly_rules::STEP_TICKETS), std::pair("pick_axes", pick_axes)}) {
    if (!amount) continue;
    game.picture(rewards, item_names::icon(item), {22, y, 34, 34});
    game.heading(rewards, fill(exact("×%d"), amount), {62, y, 58, 34}, 18).aligned(Across::LEFT);
    y += 40;
  }
  add_step_claim(game, column, step, ready, claimed);
}

void open_progress(Game& game, const std::string& trouble) {
  constexpr float TOP = event_centre::HEAD + 16, COLUMN = 124, STEP = (WIDE - COLUMN) / (weekly_rules::MILESTONES.size() - 1);
  Panel& page = event_centre::frame(game, "weekly_progress");
  const Value state = progression_rules::today(*game.profile);
  add_reset(game, page, true, 600);
  game.heading(page, fill(exact("%d / %d"), state["weekly"]["daily_claims"].whole(), weekly_rules::MILESTONES.back()), {614, 8, 200, 34}, 26, inked(warm_glass::GOOD_INK)).aligned(Across::RIGHT);
  Label& about = game.label(page, both("Daily quests claimed this week", "เควสรายวันที่รับรางวัลแล้วในสัปดาห์นี้"), {514, 42, 300, 20}, 14, Game::INK_MUTED).aligned(Across::RIGHT);
  thai_wrap::fit(about, 14, 11, 1);
  float x = LEFT;
  for (int step : weekly_rules::MILESTONES) {
    add_step(game, page, state, step, {x, TOP, COLUMN, 460});
    x += STEP;
  }
  add_trouble(game, page, trouble);
}

}  // namespace

void open(Game& game) { open_daily(game, ""); }

places::List places_here() {
  static const places::Place LIST[] = {
      {"daily", [](Game& game, const Value&) { open_daily(game, ""); }, [](const Game& game) { return daily_status::claimable(game.profile->state, "Daily Quest"); }},
      {"weekly", [](Game& game, const Value&) { open_weekly(game, ""); }, [](const Game& game) { return daily_status::claimable(game.profile->state, "Weekly Quest"); }},
      {"weekly_progress", [](Game& game, const Value&) { open_progress(game, ""); }, [](const Game& game) { return daily_status::claimable(game.profile->state, "Progress"); }},
  };
  return LIST;
}

}  // namespace quests
