#include "game/goods/power_chip.h"
#include "game/goods/power_toast.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"

namespace {

constexpr Color BROWN = rgb(0x6a5326);

// The number of one who is about to fight, by how ready they are.
Color final_tone(const std::string& rating) {
  if (rating == "ready") return warm_glass::DARK ? rgb(0xf7e6b2) : rgb(0x9c7424);
  if (rating == "close") return warm_glass::DARK ? rgb(0xf6c48f) : rgb(0xc0702a);
  return warm_glass::DARK ? rgb(0xf4a9a0) : rgb(0xc94a4a);
}

}  // namespace

PowerChip::PowerChip(Game& game, std::string hero, Of why, int64_t wanted)
    : game_(game), hero_(std::move(hero)), why_(why), wanted_(wanted), power_(hero_.empty() ? 0 : combat_power::hero(*game.profile, game.content, hero_, game.data)) {
  name = "CombatPowerChip";
  pointer = Pointer::PASS;
}

std::string PowerChip::tip_text(Vec2) const {
  if (!explained_.empty()) return explained_;
  if (wanted_ > 0) explained_ = locale::translate("Recommended CP") + " " + combat_power::text(wanted_) + "\n";
  else if (why_ == Of::STRONGEST) explained_ = locale::translate("Combat Power of your strongest hero.") + "\n";
  return explained_ += combat_power::breakdown_text(*game_.profile, game_.content, hero_, game_.data);
}

void PowerChip::preview(const std::string& uid) {
  change_->text = Text();
  if (wish_) wish_->visible = true;
  const Value& piece = game_.profile->state["gear"][uid];
  if (hero_.empty() || piece.is_none() || game_.profile->shared_gear()[piece["slot"].text()].text() == uid) return;
  const int64_t change = combat_power::preview_gear(*game_.profile, game_.content, hero_, uid, game_.data) - power_;
  if (!change) return;
  if (wish_) wish_->visible = false;
  const std::string words = power_toast::signed_text(change);
  change_->text = exact(why_ != Of::FIGHTER ? words : locale::translate("If equipped") + " " + words);
  change_->ink = lit(change > 0 ? warm_glass::GOOD_INK : warm_glass::BAD_INK);
}

PowerChip& power_chip(Game& game, Node& parent, Rect at, const std::string& hero) {
  PowerChip& chip = hero.empty() ? parent.add<PowerChip>(game, combat_power::best_hero(*game.profile, game.content, game.data), PowerChip::Of::STRONGEST)
                                 : parent.add<PowerChip>(game, hero, PowerChip::Of::SHOWN);
  chip.place(at);
  chip.style = paper::glowing(14, 7);
  const float number = at.width * 0.44f;
  game.label(chip, exact("CP"), {14, 0, 30, at.height}, 15, lit(BROWN)).aligned(Across::LEFT);
  Label& value = named("Value", game.heading(chip, exact(combat_power::text(chip.power())), {42, 0, number, at.height}, 23)).aligned(Across::LEFT);
  value.set_font(ui_fonts::bold());
  thai_wrap::fit(value, 25, 14, 1);
  chip.change_ = &named("Preview", game.heading(chip, Text(), {44 + number, 0, at.width - number - 56, at.height}, 18)).aligned(Across::RIGHT);
  power_toast::follow(game, value, chip.hero());
  if (!hero.empty()) power_toast::watch(game, chip, hero);
  power_toast::check(game);
  return chip;
}

PowerChip& final_power_chip(Game& game, Node& parent, Rect at, const std::string& hero, int64_t wanted) {
  PowerChip& chip = parent.add<PowerChip>(game, hero, PowerChip::Of::FIGHTER, wanted);
  chip.place(at);
  chip.style = paper::glowing(15, 7);
  game.label(chip, "Final CP", {14, 14, at.width * 0.4, at.height - 14}, 14, lit(BROWN)).aligned(Across::LEFT);
  const Color tone = final_tone(combat_power::rating(game.data, chip.power(), wanted));
  Label& value = named("Value", game.heading(chip, exact(combat_power::text(chip.power())), {at.width * 0.4, 14, at.width * 0.6 - 14, at.height - 14}, 23, tone)).aligned(Across::RIGHT);
  thai_wrap::fit(value, 26, 14, 1);
  chip.change_ = &named("Preview", game.heading(chip, Text(), {14, 3, at.width - 28, 17}, 13)).aligned(Across::RIGHT);
  if (wanted > 0) {
    const std::string words = locale::translate("Recommended CP") + " " + combat_power::text(wanted);
    chip.wish_ = &game.label(chip, exact(words), {14, 4, at.width - 28, 17}, 13, lit(BROWN)).aligned(Across::LEFT);
    thai_wrap::fit(*chip.wish_, 13, 9, 1);
  }
  power_toast::follow(game, value, hero);
  power_toast::watch(game, chip, hero);
  power_toast::check(game);
  return chip;
}
