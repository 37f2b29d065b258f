#include "game/guild/guild_boss_track.h"
#include <algorithm>
#include "game/goods/item_names.h"
#include "game/guild/boss_week.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/rules/combat_power.h"
#include "game/rules/guild_rules.h"
#include "game/social/social_frame.h"

namespace guild_boss_track {
namespace {

using guild_kit::AMBER;
using guild_kit::LAVENDER;

constexpr float LEFT = 372, RIGHT = 1036;                // between the first step and the last
constexpr size_t REWARDS = 3;

// ---- one step ----

void add_reward(Game& game, Panel& card, const BossWeek::Tier& tier) {
  game.picture(card, item_names::icon("crystals"), {34, 7, 30, 30});
  const std::string crystals = tier.crystals < 10000 ? format::grouped(tier.crystals) : guild_rules::short_amount(tier.crystals);
  game.heading(card, exact(crystals), {68, 7, 72, 30}, 19, inked(rgb(0x6a3fb5))).align_down = Down::MIDDLE;
  const size_t count = std::min(REWARDS, tier.items.size());
  if (count == 0) return;
  const bool small = game.is_small();                    // there the numbers are as large as print, and need all of the card
  const float edge = small ? 3 : 6, gap = small ? 2 : 4, from = small ? 21 : 25;
  const float wide = (card.size.x - 2 * edge) / float(count);
  for (size_t i = 0; i < count; i++) {
    const std::string id = tier.items.name_at(i);
    const int64_t amount = tier.items.value_at(i).whole();
    Panel& one = slip(card, {edge + wide * float(i), 42, wide - gap, 26}, WHITE, 13);
    game.picture(one, item_names::icon(id), small ? Rect(2, 4, 18, 18) : Rect(4, 3, 20, 20));
    Label& words = game.heading(one, exact(guild_rules::short_amount(amount)), {from, 0, wide - gap - from - 1, 26}, 14, inked(rgb(0x5d5270)));
    words.align_down = Down::MIDDLE;
    thai_wrap::fit(words, 14, 9, 1);
    one.pointer = Pointer::PASS;
    one.tip = ::fill(exact("%s · %s"), item_names::name(id), combat_power::text(amount));
  }
}

enum class State { REACHED, NEXT, AHEAD };

void add_marker(Game& game, Node& area, float x, State state) {
  area.add<Drawing>([x, state](Canvas& canvas) {
    if (state == State::NEXT) soft_spot(canvas, {x, 43}, {28, 28}, rgb(0xffc94a, 0.9));
    canvas.disc({x, 43}, 15, WHITE);
    canvas.disc({x, 43}, 12, state == State::REACHED ? rgb(0x9a7fe6) : state == State::NEXT ? rgb(0xfff3d0) : rgb(0xe6e2ee));
    const Vec2 tick[] = {{x - 5, 43.5f}, {x - 1.2f, 47.2f}, {x + 5.6f, 39.4f}};
    if (state == State::REACHED) canvas.lines(tick, 3, WHITE);
    if (state != State::NEXT) return;
    canvas.ring({x, 43}, 10.5f, 3, rgb(0xf0b93c));
    canvas.disc({x, 43}, 4, rgb(0xf0b93c));
  });
  if (state == State::AHEAD) game.picture(area, signs::base("lock_grey"), {x - 9, 34, 18, 18});
}

void add_tier(Game& game, Panel& area, const BossWeek::Tier& tier, float x, State state, bool fought) {
  const bool reached = state == State::REACHED, next = state == State::NEXT;
  game.heading(area, exact(format::compact(tier.damage)), {x - 60, 6, 120, 20}, 16, reached ? inked(guild_kit::DAMAGE_INK) : next ? inked(AMBER) : Game::INK_MUTED).aligned(Across::CENTRE);
  const bool claims = reached && tier.can_claim;
  const Rect button = game.is_small() ? Rect(8, 70, 132, 45) : Rect(8, 74, 132, 31);
  Panel& card = named("GuildBossTier_" + std::to_string(tier.number),
                      slip(area, {x - 74, 66, 148, claims ? button.bottom() + 7 : 76}, reached ? rgb(0xe9e0ff) : next ? rgb(0xfff3d0) : WHITE.alpha(0.7), 13, next ? guild_kit::NEXT : WHITE, next ? 2 : 1));
  if (state == State::AHEAD) card.tint = WHITE.alpha(0.75);
  add_reward(game, card, tier);
  add_marker(game, area, x, state);
  if (!claims) return;
  Button& claim = named("Claim", game.button(card, tier.claimed ? Text("Claimed") : Text("Claim"), button, [&game, number = tier.number] {
    guild_kit::act(game, "/guild/boss/claim", dict_of("tier", number), "guild_boss");
  }, 16));
  as(tier.claimed ? Means::CLAIMED : Means::CLAIM, claim);
  claim.disabled = tier.claimed || !fought;
  if (!tier.claimed && !fought) claim.tip = both("Challenge the guild boss before claiming", "ต้องตีบอสกิลด์ก่อนจึงรับรางวัลได้");
}

// ---- how far the guild has come ----

void add_damage(Game& game, Panel& area, double damage, const BossWeek::Tier* next) {
  game.label(area, both("Guild damage this week", "ดาเมจรวมกิลด์สัปดาห์นี้"), {20, 10, 270, 22}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.heading(area, exact(format::compact(damage)), {20, 30, 260, 50}, 42, inked(guild_kit::DAMAGE_INK)).align_down = Down::MIDDLE;
  std::string ahead = both("All tiers reached", "ครบทุกขั้นแล้ว").shown();
  if (next) {
    const std::string amber = warm_glass::DARK ? "#f0c05a" : "#8a6414";
    ahead = both("Next tier", "ขั้นถัดไป").shown() + " [b][color=" + amber + "]" + format::compact(next->damage) + "[/color][/b] · " +
            fill(both("%s to go", "อีก %s"), format::compact(next->damage - damage)).shown();
  }
  game.rich_label(area, exact(ahead), {20, 84, 280, 22}, game.print(15));
}

void add_last_week(Game& game, Panel& area, const std::vector<Value>& left) {
  const Text words = fill(both("Claim last week's rewards (%d)", "รับรางวัลสัปดาห์ก่อน (%d)"), int64_t(left.size()));
  Button& take = named("GuildBossLastWeek", game.button(area, words, {16, 110, 268, game.is_small() ? 42 : 36}, [&game, left] {
    social_frame::claim_all(game, "/guild/boss/claim", left, [](Game& again) { guild_kit::go(again, "guild_boss"); });
  }, 15));
  take.shrinks = true;
  warm_glass::gold_button(take);
}

void add_chips(Game& game, Panel& area, float y, const BossWeek& week, const BossWeek::Track& track) {
  float x = 20;
  x += guild_kit::chip(game, area, {x, y}, fill(both("Joined %d/%d", "ร่วมโจมตี %d/%d"), week.joined, week.members), rgb(0xe2d8fb), LAVENDER, 13) + 6;
  x += guild_kit::chip(game, area, {x, y}, guild_kit::reset_text(week.status), WHITE, rgb(0x697277), 13) + 6;
  if (!track.preview) return;
  Label& chip = pill(game, area, {x, y, 74, 25}, both("Preview", "ตัวอย่าง"), rgb(0xfff1cc), AMBER, 13);
  chip.pointer = Pointer::PASS;
  chip.tip = track.scaled ? both("Rewards for the level you picked. They start when you open the boss.", "รางวัลของเลเวลที่เลือก เริ่มนับเมื่อเปิดบอส")
                          : both("Guild boss tier rewards are not on the server yet; the World Boss steps are shown.", "รางวัลขั้นของบอสกิลด์ยังไม่มีบนเซิร์ฟเวอร์ ตอนนี้แสดงขั้นของบอสโลก");
}

void add_bar(Panel& area, double share) {
  area.add<Drawing>([share, rest = warm_glass::DARK ? WHITE.alpha(0.16) : rgb(0x6a58a8, 0.2)](Canvas& canvas) {
    canvas.box(BoxStyle::flat(rest, 5), {LEFT, 38, RIGHT - LEFT, 10});
    if (share <= 0) return;
    BoxStyle full = BoxStyle::flat(guild_kit::DAMAGE, 5);
    full.sheen = 0.5f;
    canvas.box(full, {LEFT, 38, float(share) * (RIGHT - LEFT), 10});
    if (share < 1) soft_spot(canvas, {LEFT + float(share) * (RIGHT - LEFT), 43}, {15, 11}, guild_kit::DAMAGE.alpha(0.8));
  });
}

}  // namespace

void add(Game& game, Panel& sheet, const BossWeek& week, int64_t level) {
  const BossWeek::Track track = week.track(level);
  const auto& tiers = track.tiers;
  const size_t next = size_t(std::find_if(tiers.begin(), tiers.end(), [&week](const BossWeek::Tier& tier) { return tier.damage > week.damage; }) - tiers.begin());
  Panel& area = named("GuildBossTrack", slip(sheet, {12, 12, 1120, 190}, rgb(0xf4eefe), 16, WHITE, 1.5f));
  add_damage(game, area, week.damage, next < tiers.size() ? &tiers[next] : nullptr);
  const bool owed = !week.left_behind.empty();
  if (owed) add_last_week(game, area, week.left_behind);
  const float below = game.is_small() ? 156 : 152;     // that button
  add_chips(game, area, owed ? below : 118, week, track);
  add_bar(area, track.filled(week.damage));
  for (size_t i = 0; i < tiers.size(); i++) {
    const float at = tiers.size() == 1 ? (LEFT + RIGHT) / 2 : LEFT + (RIGHT - LEFT) * float(i) / float(tiers.size() - 1);
    const bool reached = !track.scaled && week.damage >= tiers[i].damage;
    add_tier(game, area, tiers[i], at, reached ? State::REACHED : i == next ? State::NEXT : State::AHEAD, week.guild["boss_fought"].flag());
  }
}

}  // namespace guild_boss_track
