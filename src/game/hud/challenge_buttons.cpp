#include "game/hud/challenge_buttons.h"
#include "base/text.h"
#include "game/fight/fight.h"
#include "game/fight/gains/levels.h"
#include "game/hud/cooldown_pie.h"
#include "game/hud/edge_look.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"
#include "game/hud/stat_glyph.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace {

constexpr float SIDE = 62, STEP = 72;
constexpr Vec2 PILL{118, 24};
constexpr hud_room::Two<Rect> CANCEL{{124, -1, 90, 26}, {-96, -3, 90, 49}};  // beside the level, where no boss's health is
constexpr Rect CANCEL_BELOW{14, 30, 90, 49};           // on a small window that is too narrow for it there
constexpr float ROOM_BESIDE = 1400;
constexpr double RESTING = 0.55;                       // how much is seen of what can't be called now
constexpr const char* WOOD = "wood";
constexpr hud_room::Two<Rect> INVITATION{{0, 68, 188, 44}, {0, 106, 206, 48}};  // on a small window below the wood's level
constexpr double QUIET_AFTER = 150;                    // seconds
constexpr double QUIET_AGAIN = 240, REMINDS = 25;      // after a call: so long nothing is said, and then for so long
constexpr double WHOLE = 0.9, HURT = 0.7;              // shares of the wall: there an invitation comes, and goes

std::string icon_of(const std::string& id) { return id == "exp" ? "assets/items/materials/exp_tome.png" : menu_icons::path(id); }

bool opens_later(const Challenges& all, const Challenge& one) { return one.id != WOOD && all.seconds < Challenges::OPEN_AFTER; }

bool can_call(const Game& game, const Challenge& one) {
  const Challenges& all = game.fight.challenges;
  if (!challenges::enabled(game)) return false;
  if (one.id == WOOD) return !all.wood_is_on() && !all.wood_is_done();
  return !opens_later(all, one) && one.charges > 0;
}

// The share of the time until it opens, or until the next charge, that is still to pass.
double waits(const Challenges& all, const Challenge& one) {
  if (one.id == WOOD) return 0;
  if (opens_later(all, one)) return 1 - all.seconds / Challenges::OPEN_AFTER;
  return one.charges < all.most_charges ? 1 - one.clock / all.recharge_seconds : 0;
}

Text level_words(const Challenges& all) {
  return all.wood_is_done() ? Text("Wood MAX") : fill("Wood Lv. %d / %d", all.wood_level, all.wood_levels);
}

bool calls_boss(const Challenges& all) { return !all.wood_is_done() && all.wood_level % std::max(1, all.boss_every) == 0; }

bool in_vain(const Game& game, const Challenge& one) { return one.id == "exp" && levels::all_reached(game); }

// What a press does and brings.
Text promise(const Game& game, const Challenge& one) {
  const Challenges& all = game.fight.challenges;
  if (in_vain(game, one)) return fill(both("Calls %d tougher monsters, but at the highest level there is no more EXP to gain.",
      "เรียกมอนสเตอร์ที่แกร่งกว่า %d ตัว แต่เลเวลสูงสุดแล้วจึงไม่ได้ EXP"), all.pack);
  if (one.id != WOOD) {
    const bool learns = one.id == "exp";
    const Text reward = learns ? Text("EXP") : english(text::first_upper(one.id));
    const Text words = both("Calls %d tougher monsters. Defeat them all for %d %s.\nA charge comes back every %d seconds.",
        "เรียกมอนสเตอร์ที่แกร่งกว่า %d ตัว ล้มครบได้ %d %s\nเรียกได้อีกครั้งทุก %d วินาที");
    const Text promised = fill(words, all.pack, learns ? levels::counted(one.reward) : one.reward, reward, int(all.recharge_seconds));
    if (!opens_later(all, one)) return promised;
    return fill(exact("%s\n%s"), promised, fill(both("Opens %d seconds into the mission.", "เปิดเมื่อเริ่มภารกิจได้ %d วินาที"), int(Challenges::OPEN_AFTER)));
  }
  if (all.wood_is_done()) return both("You have cleared every level.", "ผ่านครบทุกระดับแล้ว");
  if (calls_boss(all)) return fill(both("Calls a boss. Defeat it for %d Wood and the next level.", "เรียกบอส ล้มได้แล้วรับไม้ %d และเปิดระดับถัดไป"), one.reward);
  return fill(both("Calls %d tougher monsters. Defeat them all for %d Wood and the next level.", "เรียกมอนสเตอร์ที่แกร่งกว่า %d ตัว ล้มครบได้ไม้ %d และเปิดระดับถัดไป"), all.pack, one.reward);
}

}  // namespace

// ---- the buttons ----

ChallengeButtons::ChallengeButtons(Game& game) : game_(game) {
  name = "MissionChallenges";
  visible = false;
  add_invitation();
}

void ChallengeButtons::build() {
  for (One& one : all_) one.button->remove();
  all_.clear();
  for (const Challenge& one : game_.fight.challenges.all) {
    Button& button = named("Challenge_" + one.id, hud_look::button(game_, *this, Text(), {STEP * float(all_.size()), 0, SIDE, SIDE}, [this, id = one.id] { challenges::summon(game_, id); }));
    edge_look::dress(button, SIDE / 2);
    PictureArea& icon = game_.picture(button, icon_of(one.id), {14, 9, 34, 34});
    CooldownPie& wait = named("Clock", button.add<CooldownPie>());
    wait.tint = WHITE.alpha(RESTING);                  // what it waits for can still be seen
    Label& count = named("Charges", game_.label(button, Text(), {0, 42, SIDE, 18}, 15).aligned(Across::CENTRE));
    ui_fonts::item_count(count);
    Drawing& crown = named("CallsBoss", button.add<Drawing>([](Canvas& canvas) { stat_glyph::badge(canvas, name_of(Stat::BOSS_DAMAGE), {SIDE - 11, 11}, 11); }));
    crown.visible = false;
    all_.push_back({&button, &icon, &wait, &count, &crown});
  }
  size = {STEP * float(all_.size()) - (STEP - SIDE), SIDE};
}

// Whoever is never in danger learns where to find some, until they call for it. Should it then be quiet for minutes again, they are
// reminded now and then.
void ChallengeButtons::add_invitation() {
  const Rect at = INVITATION[game_];
  Panel& slip = named("Invitation", add<Panel>(edge_look::slip(12)));
  slip.place(at);
  slip.visible = false;
  const Text words = both("Too quiet? Call tougher\nmonsters for a reward.", "เงียบไปไหม? เรียกมอนสเตอร์\nที่แกร่งกว่ามาแลกรางวัล");
  game_.heading(slip, words, {0, 3, at.width, at.height - 6}, game_.hud.room.small ? 16 : 14, edge_look::tones().text).aligned(Across::CENTRE);
  invitation_ = &slip;
}

bool ChallengeButtons::is_quiet() {
  const Challenges& all = game_.fight.challenges;
  const double health = game_.run.hp / game_.stats[Stat::MAX_HP];
  if (hurt_at_ > all.seconds) hurt_at_ = 0;            // a new run
  if (health < HURT) hurt_at_ = all.seconds;
  if (game_.phase == Phase::BOSS || all.wood_is_on() || health < (invitation_->visible ? HURT : WHOLE)) return false;
  const double quiet = all.seconds - std::max(hurt_at_, all.called_at);
  return all.called_at > 0 ? std::fmod(quiet, QUIET_AGAIN + REMINDS) >= QUIET_AGAIN : quiet >= QUIET_AFTER;
}

void ChallengeButtons::update(double) {
  visible = challenges::enabled(game_) && !game_.run.endless;
  if (!visible) return;
  if (all_.size() != game_.fight.challenges.all.size()) build();
  for (size_t i = 0; i < all_.size(); i++) show(i);
  invitation_->visible = is_quiet();
}

void ChallengeButtons::show(size_t which) {
  const Challenges& all = game_.fight.challenges;
  const Challenge& one = all.all[which];
  One& mine = all_[which];
  const bool ready = can_call(game_, one), wood = one.id == WOOD;
  const One::Facts now{wood ? all.wood_level : one.charges, opens_later(all, one), in_vain(game_, one)};
  mine.button->disabled = !ready;
  mine.icon->tint = WHITE.alpha(ready && !now.in_vain ? 1 : RESTING);
  mine.wait->show(waits(all, one));
  if (std::exchange(mine.shown, now) == now) return;
  const Text level = all.wood_is_done() ? Text("MAX") : exact(all.wood_level), charges = fill(exact("%d/%d"), one.charges, all.most_charges);
  mine.count->text = wood ? level : charges;
  mine.crown->visible = wood && calls_boss(all);
  const Text title = wood ? level_words(all) : fill(exact("%s %s"), english(text::upper(one.id)), charges);
  mine.button->tip = fill(exact("%s\n%s"), title, promise(game_, one));
}

// ---- the ladder ----

WoodStatus::WoodStatus(Game& game) : game_(game) {
  name = "WoodChallengeStatus";
  size = PILL;
  visible = false;
  BoxStyle slip = edge_look::slip(PILL.y / 2);
  pill_ = &named("WoodLevel", add<Panel>(slip));
  pill_->place({Vec2(), PILL});
  level_ = &game.heading(*pill_, Text(), {4, 0, PILL.x - 8, PILL.y}, 13, edge_look::tones().text).aligned(Across::CENTRE);
  const bool below = game.hud.room.small && game.hud.room.size.x < ROOM_BESIDE;
  cancel_ = &named("CancelWoodChallenge", hud_look::button(game, *this, "Cancel", below ? CANCEL_BELOW : CANCEL[game], [&game] { challenges::cancel_wood(game); }, 13));
  edge_look::dress(sounds_as(Means::CANCEL, *cancel_), 14);
}

void WoodStatus::update(double) {
  const Challenges& all = game_.fight.challenges;
  visible = challenges::enabled(game_) && (all.wood_is_on() || !all.wood_is_done());
  if (!visible) return;
  cancel_->visible = all.wood_is_on();
  if (std::exchange(shown_, all.wood_level) != all.wood_level) level_->text = level_words(all);
}
