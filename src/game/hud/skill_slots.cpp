/*
 * Draws the hero's skill slots and turns presses into casts. The constructor adds a button for
 * each skill that order() gives, using the place for its position and the index for everything in
 * the fight. Each update() first counts how long a skill has found nobody, then sums the slot up
 * in Facts and calls show() only when they changed; move() runs every time, for the sinking and
 * swelling. A press goes through press() first, and leads to skill_slots::use() only if that lets
 * it pass.
 */
#include "game/hud/skill_slots.h"
#include "base/maths.h"
#include "game/fight/casting.h"
#include "game/fight/fight.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/goods/skill_card.h"
#include "game/hub/game.h"
#include "game/hud/cooldown_pie.h"
#include "game/hud/hud_room.h"
#include "game/look/motion.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/warm_glass.h"

namespace {

// On a small window only what it waits for is written: a finger that rests on it reads its name.
constexpr hud_room::Two<Rect> FIRST{{380, 584, 84, 84}, {8, 552, 112, 112}}, SIGN{{23, 8, 38, 38}, {27, 27, 58, 58}}, SECONDS{{7, 22, 70, 40}, {6, 32, 100, 48}};
constexpr hud_room::Two<float> STEP{92, 116};
constexpr hud_room::Two<int> SECONDS_SIZE{24, 38};
constexpr double TWICE = 0.35;                         // seconds between two presses that belong together
constexpr double ALONE_AFTER = 0.6;                    // seconds: between two who come one after the other nothing blinks
constexpr double RESTS = 0.45;                         // how much is seen of a skill that would hit nobody
constexpr double SINKS = 0.12, SWELLS = 0.25;
constexpr const char* KEYS[] = {"Q", "W", "E"};

bool is_active(const Value& skill) { return skill["kind"].text() == "active"; }

Text shots_left(int shots) { return fill(shots == 1 ? both("%d SHOT", "%d นัด") : Text("%d SHOTS"), shots); }

}  // namespace

namespace skill_slots {

std::vector<size_t> order(const Game& game) {
  const Value& skills = game.active_loadout["skills"];
  std::vector<size_t> all;
  // Active skills come first, each kind in loadout order, from the first three of the loadout:
  // passive, active, active gives 1, 2, 0. The results are indexes into the loadout, not places on
  // the screen.
  for (bool active : {true, false}) for (size_t i = 0; i < std::min<size_t>(3, skills.size()); i++) if (is_active(skills[i]) == active) all.push_back(i);
  return all;
}

void use(Game& game, size_t index) {
  // Asked before casting::use(), since a cast may itself change the cooldown. The slot shows a
  // refusal only for a skill that was ready; one still cooling down, or pressed under a modal,
  // stays quiet.
  const bool ready = casting::can_cast_itself(game, index) && game.fight.weapon.cooldowns[index] <= 0 && !game.modal && !game.base_menu;
  if (casting::use(game, index) || !ready) return;
  if (Control* slot = game.find<Control>("Skill" + std::to_string(index))) hud_look::refuse(game, *slot);  // there is nobody to cast it at
}

}  // namespace skill_slots

SkillSlots::SkillSlots(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "SkillSlots";
  size = Game::CANVAS;
  const std::vector<size_t> order = skill_slots::order(game);
  for (size_t place = 0; place < order.size(); place++) add(place, order[place]);
}

void SkillSlots::add(size_t place, size_t index) {
  const Value& skill = game_.active_loadout["skills"][index];
  const bool active = is_active(skill);
  Button& button = Control::add<Button>();
  button.name = "Skill" + std::to_string(index);
  button.place(FIRST[game_].moved({STEP[game_] * float(place), 0}));
  for (Look look : ALL_LOOKS) button.set_style(look, BoxStyle::none());
  button.pressed.connect([&game = game_, index] { skill_slots::use(game, index); });
  button.on_input([this, index](const InputEvent& event) { return press(index, event); });
  skill_card::attach(game_, button, index, [this, index] { return how(index); });

  Slot slot{index, &button};
  slot.ring = &named("HudRing", button.add<hud_look::SkillRing>(colours_, active));
  slot.icon = &game_.picture(button, skill_card::icon(skill, index), SIGN[game_]);
  slot.pie = &button.add<CooldownPie>();
  slot.title = &named("SkillTitle", game_.heading(button, english(skill["display_name"].text()), {3, 46, 78, 16}, 11, colours_.body_ink)).aligned(Across::CENTRE);
  hud_look::fit(*slot.title, 11, 7);
  slot.status = &game_.heading(button, Text(), {12, 61, 60, 13}, 10, colours_.body_muted).aligned(Across::CENTRE);
  slot.seconds = &game_.heading(button, Text(), SECONDS[game_], SECONDS_SIZE[game_], WHITE).aligned(Across::CENTRE);  // large, over the icon: now they matter
  on_art::ink(*slot.seconds);
  slot.border = &button.add<AutoSkillBorder>();
  // The badge goes by place, not by index: the first active skill gets Q wherever it stands in the
  // loadout.
  if (active && !game_.hud.room.small) hud_look::key_badge(game_, button, {60, 60, 24, 24}, KEYS[place], colours_, true);
  runtime_layout::register_layout(game_, "skill_" + std::to_string(index), skill["display_name"].text(), button);
  slots_.push_back(slot);
  show(slots_.back(), slots_.back().shown = facts(slots_.back()));
}

SkillSlots::Facts SkillSlots::facts(const Slot& slot) const {
  const Fight& fight = game_.fight;
  const size_t index = slot.skill;
  const Skill& skill = fight.hero.skills[index];
  Facts now;
  now.usable = casting::can_cast_itself(game_, index);
  // Tenths of a second, rounded up, so 2.31 left reads 2.4. The small subtraction keeps rounding
  // errors from adding a tenth: 3 * (1 - 0.2) * 10 can come out a hair above 24 and would become
  // 25. Whole tenths also keep show() from running at each frame of a cooldown.
  now.tenths = int(std::ceil(fight.weapon.cooldowns[index] * (1 - game_.stats[Stat::COOLDOWN_REDUCE]) * 10 - 1e-6));
  now.shots = skill.craft && skill.craft->shots_left ? skill.craft->shots_left(game_) : 0;
  now.ready = now.usable && now.tenths <= 0;
  now.alone = now.ready && slot.alone >= ALONE_AFTER;
  now.by_itself = fight.casts_itself[index];
  return now;
}

void SkillSlots::update(double seconds) {
  since_press_ += seconds;
  for (Slot& slot : slots_) {
    const Skill& skill = game_.fight.hero.skills[slot.skill];
    // Neither number has the reduction in it, so the share holds: 5 of 10 gives half a pie, while
    // a reduction of 0.2 makes the seconds read 4.0.
    if (skill.active) slot.pie->show(game_.fight.weapon.cooldowns[slot.skill] / std::max(0.01, skill.cooldown));
    // Before facts(), which reads alone. Finding somebody sets it back to 0 at once, while dimming
    // waits for ALONE_AFTER seconds without anybody.
    slot.alone = casting::finds_somebody(game_, slot.skill) ? 0 : slot.alone + seconds;
    const Facts now = facts(slot);
    // Only the end of a cooldown swells the slot, not a skill that has just become usable. shown
    // must still hold the former state here.
    if (now.ready && slot.shown.usable && !slot.shown.ready) slot.swells = SWELLS;
    if (std::exchange(slot.shown, now) != now) show(slot, now);
    move(slot, seconds);
  }
}

void SkillSlots::move(Slot& slot, double seconds) {
  slot.sinks = slot.button->held() ? SINKS : std::max(0.0, slot.sinks - seconds);
  slot.swells = std::max(0.0, slot.swells - seconds);
  // The swelling follows half a sine: nothing at its start and end, and 8% larger halfway, after
  // 0.125 of 0.25 seconds. Held down, the slot is 6% smaller.
  const double swollen = std::sin(maths::PI * slot.swells / SWELLS), grown = 1 - 0.06 * slot.sinks / SINKS + 0.08 * swollen;
  const double before = std::exchange(slot.grown, motion::on() ? grown : 1);
  if (before == slot.grown) return;
  Button& button = *slot.button;
  // Dividing by the former factor gives back the scale without the animation, so that it doesn't
  // pile up from frame to frame. The shift is half of what the button loses, which keeps its
  // middle in place: 112 wide at 0.94 moves by 56 * 0.06 = 3.36.
  const Vec2 own = button.scale / before;              // as a layout may have set it
  button.scale = own * slot.grown;
  button.shift = button.size / 2 * own * (1 - slot.grown);
  const float light = float(1 + 0.35 * swollen);
  slot.ring->tint = {light, light, light};
}

void SkillSlots::show(Slot& slot, const Facts& now) {
  const bool active = is_active(game_.active_loadout["skills"][slot.skill]), waits = active && now.tenths > 0;
  slot.button->disabled = !now.usable;
  slot.ring->ready = now.ready && !now.alone;
  slot.icon->tint = WHITE.alpha(!active ? 0.85 : now.alone ? RESTS : 1);
  slot.title->visible = slot.status->visible = !waits && !game_.hud.room.small;  // the pie would cover them
  slot.seconds->visible = waits;
  // Shots that are left go before the seconds, even while the cooldown runs.
  if (waits) slot.seconds->text = now.shots ? shots_left(now.shots) : fill(exact("%.1fs"), now.tenths / 10.0);
  hud_look::fit(*slot.seconds, SECONDS_SIZE[game_], SECONDS_SIZE[game_] / 2);
  slot.status->text = !active ? Text("PASSIVE") : now.shots ? shots_left(now.shots) : Text("READY");
  slot.status->ink = (now.ready && !now.alone) || now.shots ? colours_.gain : colours_.body_muted;
  hud_look::fit(*slot.status, 10, 7);
  slot.border->set_active(now.by_itself && active);
}

Text SkillSlots::how(size_t index) const {
  if (!casting::can_cast_itself(game_, index)) return {};
  return game_.fight.casts_itself[index] ? both("It casts by itself. Press twice quickly to stop that.", "สกิลนี้ใช้เองอัตโนมัติ กดเร็วสองครั้งเพื่อปิด")
                                         : both("Press twice quickly and it casts by itself.", "กดเร็วสองครั้งให้ใช้สกิลเองอัตโนมัติ");
}

// True takes the press, so that it doesn't cast. A finger that rests reads what the skill does: it has the second press.
bool SkillSlots::press(size_t index, const InputEvent& event) {
  if (event.kind != InputEvent::PRESS) return false;
  if (event.button == PointerButton::RIGHT) return !event.made_from_touch && casting::toggle(game_, index);
  if (event.button != PointerButton::LEFT) return false;
  const bool again = event.twice || (pressed_ == index && since_press_ <= TWICE);
  // 99 is no skill's index, so a third quick press begins a new pair instead of switching back,
  // unless the event itself says twice.
  pressed_ = again ? 99 : index;
  since_press_ = 0;
  if (again) casting::toggle(game_, index);
  return again;
}
