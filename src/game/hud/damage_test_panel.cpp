#include "game/hud/damage_test_panel.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/fight.h"
#include "game/fight/triumph.h"
#include "game/hub/game.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"
#include "game/look/on_art.h"

namespace {

constexpr Rect COUNTDOWN{780, 236, 460, 190}, DEALT{1008, 92, 252, 78};
constexpr double POP = 1.25, POP_SECONDS = 0.25;

void pop(Label& words) {
  words.scale = Vec2(POP, POP);
  tween(words).scale(words, {1, 1}, POP_SECONDS, Ease::QUAD_OUT);
}

}  // namespace

DamageTestPanel::DamageTestPanel(Game& game) : game_(game) {
  name = "DamageTest";
  size = Game::CANVAS;
  countdown_ = &named("TestCountdown", add<Control>());
  countdown_->place(COUNTDOWN);
  title_ = &on_art::words(game, *countdown_, Text(), {0, 0, COUNTDOWN.width, 38}, 27, Across::CENTRE);
  number_ = &on_art::words(game, *countdown_, Text(), {0, 36, COUNTDOWN.width, 104}, 84, Across::CENTRE);
  number_->ink = on_art::GOLD;
  number_->pivot = number_->size / 2;
  note_ = &on_art::words(game, *countdown_, Text(), {0, 142, COUNTDOWN.width, 30}, 20, Across::CENTRE);
  for (Label* label : {title_, number_, note_}) on_art::ink(*label, 3);

  const HudColours& colours = hud_colours::of(game);
  dealt_ = &named("LiveDamagePanel", hud_look::block(*this, DEALT, colours));
  game.label(*dealt_, "TOTAL DAMAGE", {8, 10, DEALT.width - 16, 18}, 13, colours.text).aligned(Across::CENTRE);
  score_ = &named("LiveDamageValue", game.heading(*dealt_, Text(), {8, 28, DEALT.width - 16, 42}, 32, colours.text)).aligned(Across::CENTRE);
  if (game.hud.room.small) {
    constexpr double LARGER = 1.4;
    dealt_->scale = Vec2(LARGER, LARGER);
    dealt_->position = {1068 - DEALT.width * LARGER, 8};
  }
  countdown_->position += hud_room::along_the_top(game, hud_room::MIDDLE);
  dealt_->position += hud_room::along_the_top(game, hud_room::RIGHT);
  update(0);
}

void DamageTestPanel::update(double) {
  const DamageTest& test = game_.fight.test;
  const bool waits = test.stage == DamageTest::REST || test.stage == DamageTest::ARRIVAL;
  visible = test.on();
  countdown_->visible = waits && triumph::since(game_) < 0;  // first it is celebrated
  dealt_->visible = test.on() && !waits;
  if (waits) count_down(test);
  else if (test.on()) score_->text = exact(format::compact(test.score));
}

void DamageTestPanel::count_down(const DamageTest& test) {
  const bool comes = test.stage == DamageTest::ARRIVAL;
  const int64_t left = comes ? 0 : maths::ceil(test.left);
  if (std::exchange(shown_, left) == left) return;
  title_->text = comes ? Text("DAMAGE TEST STARTING!") : Text("DAMAGE TEST BOSS INCOMING");
  number_->text = exact(left);
  note_->text = comes ? fill("Deal as much damage as you can in %d s!", int64_t(damage_test::SECONDS)) : fill("Damage test starts in %d s", left);
  pop(*number_);
}
