#include "game/hud/boss_aura_card.h"
#include "engine/tree/tween.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"
#include "game/rules/expedition_rules.h"

namespace boss_aura_card {
namespace {

constexpr double SECONDS = 3, COMES = 0.18, GOES = 0.25;
constexpr hud_room::Two<Rect> AT{{330, 118, 620, 76}, {392, 150, 620, 80}};  // over the sky, not over heads
constexpr hud_room::Two<int> PRINT{13, 19};
constexpr int Z = 90;

// It speaks of a boss who is there, in a fight that goes on.
Task leave_in_time(Panel& card, Game& game) {
  const Ref<Enemy> boss = game.fight.shelter;
  while (battle::on(game) && (boss || !boss.serial())) co_await next_frame();
  card.remove();
}

}  // namespace

void open(Game& game, double share, Text boss) {
  if (Node* before = game.child(NAME)) before->remove();
  const HudColours& colours = hud_colours::of(game);
  const Value record = expedition_rules::boss(game.kind.stage_id);
  const Color accent = Color::from_text(record["color"].text(), rgb(0xd9bf8b));
  if (boss.empty()) boss = english(record["name"].text("Boss"));

  Panel& card = hud_look::panel(game, AT[game], hud_look::box(colours.card.alpha(0.95), colours.dark ? accent : accent.darker(0.15), 2, 16, {colours.shadow.alpha(0.3), 14, 5}));
  card.name = NAME;
  card.z = Z;
  card.pointer = Pointer::STOP;
  card.clips = true;
  card.clip_radius = 16;
  card.on_input([&card](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS) return false;
    card.remove();
    return true;
  });
  hud_look::panel(card, {0, 0, 8, card.size.y}, hud_look::box(accent, CLEAR, 0, 0));
  game.heading(card, both("BOSS HAS APPEARED", "บอสปรากฏตัว"), {24, 8, 380, 22}, PRINT[game] + 1, colours.body_muted).align_down = Down::MIDDLE;
  game.label(card, both("Tap to close", "แตะเพื่อปิด"), {420, 8, 176, 22}, PRINT[game], colours.body_muted).aligned(Across::RIGHT);
  Label& words = game.label(card, fill(both("When %s appears, all monsters take %d%% less damage", "เมื่อ %s ปรากฏตัว มอนสเตอร์ทุกตัวจะลดดาเมจที่ได้รับ %d%%"), boss, std::llround(share * 100)),
                            {24, 31, 572, card.size.y - 46}, PRINT[game] + 6, colours.value_ink);
  words.align_down = Down::MIDDLE;
  hud_look::fit_lines(words, PRINT[game], 1);

  const Rect track{24, card.size.y - 11, 572, 4};
  hud_look::panel(card, track, hud_look::box(colours.body_muted.alpha(0.25), CLEAR, 0, 2));
  Panel& left = hud_look::panel(card, track, hud_look::box(accent, CLEAR, 0, 2));
  tween(left).scale(left, {0, 1}, SECONDS);
  card.tint = WHITE.alpha(0);
  leave_in_time(card, game);
  tween(card).fade(card, 1, COMES).wait(SECONDS - COMES).fade(card, 0, GOES).call([&card] { card.remove(); });
}

}  // namespace boss_aura_card
