#include "game/guild/guild_quests.h"
#include <algorithm>
#include "engine/controls/scroll.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/camp_corner.h"
#include "game/look/means.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/guild_rules.h"

namespace guild_quests {
namespace {

constexpr const char* GIFT = "assets/ui/glass_ink_v085/actions/gift.png";
constexpr Color DONE = rgb(0x6cb486), GOING = rgb(0x9dbde3);

bool ready(const Value& quest) { return quest["complete"].flag() && !quest["claimed"].flag(); }
bool daily(const Value& quest) { return quest["period"].text() == "daily"; }

double share(const Value& quest) { return std::clamp(quest["count"].real() / std::max(1.0, quest["target"].real()), 0.0, 1.0); }
Text count(const Value& quest) {
  const double target = quest["target"].real();
  return fill(exact("%s / %s"), format::compact(std::min(quest["count"].real(), target)), format::compact(target));
}
float counts_wide(const Game& game) { return game.is_small() ? 140 : 110; }
Text name(const Value& quest) { return exact(guild_rules::quest_name(quest)); }

void claim(Game& game, const Value& quest, const std::string& page) { guild_kit::act(game, "/guild/quest/claim", dict_of("quest", quest["id"]), page); }

// ---- for the guild's first page ----

void add_mark(Node& sheet, const Value& quest, Vec2 middle) {
  if (quest["claimed"].flag()) {
    tick(sheet, middle, 13);
    return;
  }
  sheet.add<Drawing>([middle, ink = ready(quest) ? HONEY : GOING](Canvas& canvas) {
    canvas.disc(middle, 13, dyed(WHITE));
    canvas.ring(middle, 11, 4, ink);
  });
}

void add_step(Game& game, Node& sheet, const Value& quest, Rect at) {
  const bool tight = at.height < 84, takes = ready(quest);
  const float right = at.x + at.width, bar = tight ? 30.0f : 32.0f;
  add_mark(sheet, quest, {at.x + 14, at.y + bar + 4});
  const float counts = counts_wide(game);
  Label& caption = game.heading(sheet, name(quest), {at.x + 40, at.y, (tight ? 290.0f : 340.0f) - counts, 26}, 17);
  caption.align_down = Down::MIDDLE;
  thai_wrap::fit(caption, 17, 11, 1);
  game.label(sheet, count(quest), {right - 140 - counts, at.y, counts, 26}, game.print(14), Game::INK_MUTED).aligned(Across::RIGHT);
  progress_bar(sheet, {at.x + 40, at.y + bar, at.width - 180, tight ? 8.0f : 10.0f}, share(quest), DONE);
  const Vec2 gift = tight ? Vec2(at.x + 40, at.y + 42) : Vec2(at.x + 40, at.y + 47);
  game.picture(sheet, GIFT, {gift, {18, 18}});
  game.label(sheet, fill(both("%d Guild EXP", "%d EXP กิลด์"), quest["xp"].whole()), {gift.x + 24, gift.y, 200, 18}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  const Rect corner = game.pressable({right - 126, at.y + 12, 126, 38}, 46);
  if (takes) {
    Button& take = named("GuildQuestClaim_" + quest["id"].id(), game.button(sheet, both("Claim reward", "รับรางวัล"), corner, [&game, quest] { claim(game, quest, "guild"); }, 16));
    warm_glass::gold_button(take);
    return;
  }
  const bool taken = quest["claimed"].flag();
  pill(game, sheet, {corner.x + 10, at.y + 16, 106, 30}, taken ? both("Claimed", "รับแล้ว") : both("Not yet", "ยังไม่ครบ"),
       taken ? rgb(0xe4f3e6) : rgb(0xeef0f2), taken ? rgb(0x2d6b3c) : rgb(0x8a9398), 14);
}

// ---- the page ----

void add_row(Game& game, Panel& sheet, const Value& quest, Rect at) {
  const bool takes = ready(quest), taken = quest["claimed"].flag();
  Panel& row = named("GuildQuest_" + quest["id"].id(), slip(sheet, at, takes ? rgb(0xfdf6df) : WHITE.alpha(0.62), 14, takes ? guild_kit::NEXT : WHITE.alpha(0.9), takes ? 2 : 1));
  game.picture(row, GIFT, {12, 14, 40, 40});
  const float counts = counts_wide(game);
  Label& caption = game.heading(row, name(quest), {62, 6, 330 - counts, 26}, 17);
  caption.align_down = Down::MIDDLE;
  thai_wrap::fit(caption, 17, 11, 1);
  game.label(row, count(quest), {394 - counts, 6, counts, 26}, game.print(14), Game::INK_MUTED).aligned(Across::RIGHT);
  progress_bar(row, {62, 34, 332, 9}, share(quest), DONE);
  game.label(row, fill(both("Reward: %d Guild EXP", "รางวัล: %d EXP กิลด์"), quest["xp"].whole()), {62, 46, 332, 18}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  const Rect corner = game.pressable({at.width - 144, 13, 132, 42}, 50);
  Button& take = named("Claim", game.button(row, taken ? Text("Claimed") : Text("Claim"), corner, [&game, quest] { claim(game, quest, "guild_quests"); }, 17));
  as(taken ? Means::CLAIMED : Means::CLAIM, take);
  take.disabled = !takes;
}

}  // namespace

bool waits(const Value& guild) {
  const Value::Items quests = guild["quests"].items();
  return std::any_of(quests.begin(), quests.end(), ready);
}

void add_weekly(Game& game, Panel& sheet, const Value& status, Rect at) {
  constexpr float HEAD = 40, ROW = 84, LEAST = 66, BESIDE = 16;  // the last for the bar of a long list
  game.heading(sheet, both("Weekly guild quests", "เควสกิลด์รายสัปดาห์"), {at.x, at.y, 320, 28}, 18).align_down = Down::MIDDLE;
  game.label(sheet, guild_kit::reset_text(status), {at.x + at.width - 180, at.y, 180, 28}, 14, Game::INK_MUTED).aligned(Across::RIGHT);
  std::vector<Value> weekly;
  for (const Value& quest : status["guild"]["quests"].items()) if (quest["period"].text("weekly") == "weekly") weekly.push_back(quest);
  const float count = float(weekly.size()), room = at.height - HEAD, high = weekly.size() <= 3 ? ROW : std::max(LEAST, std::floor(room / count));
  const float wide = high * count > room ? at.width - BESIDE : at.width;
  Scroll& list = named("GuildWeeklyQuests", sheet.add<Scroll>());
  list.place({at.x, at.y + HEAD, at.width, room});
  list.content().size = {wide, high * count};
  if (weekly.size() > 1) {
    const float top = 36, foot = top + high * (count - 1);
    list.content().add<Drawing>([top, foot](Canvas& canvas) { canvas.line({14, top}, {14, foot}, 2, Game::TRACK); });
  }
  for (size_t i = 0; i < weekly.size(); i++) add_step(game, list.content(), weekly[i], {0, high * float(i), wide, high});
}

void build(Game& game, Panel& sheet, const Value& status) {
  constexpr float STEP = 76, WIDE = 554;
  constexpr float LEFT[] = {12, 578};
  game.heading(sheet, both("Daily", "รายวัน"), {LEFT[0] + 4, 12, 300, 30}, 20).align_down = Down::MIDDLE;
  game.heading(sheet, both("Weekly", "รายสัปดาห์"), {LEFT[1] + 4, 12, 300, 30}, 20).align_down = Down::MIDDLE;
  game.label(sheet, guild_kit::reset_text(status), {930, 12, 198, 30}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
  float below[] = {52, 52};
  for (const Value& quest : status["guild"]["quests"].items()) {
    const int column = daily(quest) ? 0 : 1;
    add_row(game, sheet, quest, {LEFT[column], below[column], WIDE, STEP - 8});
    below[column] += STEP;
  }
  const float low = std::max(below[0], below[1]) + 20;
  camp_corner(game, sheet, {16, low, 1112, 486 - low}, "friends");
  game.label(sheet, both("Every member's play this week counts. Claimed quests give the guild EXP.", "การเล่นของสมาชิกทุกคนในสัปดาห์นี้นับรวมกัน เควสที่รับแล้วให้ EXP กิลด์"),
             {20, 494, 1104, 32}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
}

}  // namespace guild_quests
