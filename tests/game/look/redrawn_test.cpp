// Somebody presses whatever there is, in the camp and in a fight, while frames are quick, slow or not seen at all. Of each only what has
// changed is drawn anew, and it looks as if all of it had been. REDRAWN_SEED=… presses other things, REDRAWN_STEPS=… more of them.
#include "stage/redrawn.h"
#include "base/clocks.h"
#include "base/random.h"
#include "engine/canvas/spare_memory.h"
#include "engine/controls/button.h"
#include "engine/system/window.h"
#include "game/lobby/settings_page.h"
#include "game/settings/user_settings.h"
#include "stage/evening.h"
#include "stage/scratch.h"

namespace {

constexpr Vec2 LARGE{640, 360}, SMALL{500, 320};

struct RedrawnGame : testing::Test {
  // Each step does one deed, lets some frames pass and compares what was drawn in parts with the
  // whole. GTEST_SKIP and FAIL return from this function alone, not from the test that called it,
  // so a test calls it last.
  void walk() {
    Redrawn drawn(LARGE);
    if (!drawn.can_draw()) GTEST_SKIP() << "no OpenGL here";
    Window::current().set_size(LARGE);
    std::string story;
    for (uint64_t step = 0, steps = scratch::asked_for("REDRAWN_STEPS", 30); step < steps; step++) {
      // The story grows with the steps, so that a failure tells the whole way that led to it and
      // not just the last deed.
      story += "\n" + act();
      play(drawn);
      const std::string difference = drawn.difference(tree());
      if (difference.empty()) continue;
      // The picture is kept first, because FAIL returns at once.
      drawn.keep("build/redrawn.png");
      FAIL() << difference << "; see build/redrawn.png" << story;
    }
    // Had each frame been drawn whole, there would have been nothing to compare. More than five
    // have to be drawn in parts for the test to mean something.
    EXPECT_GT(drawn.in_parts(), 5);
  }

  void play(Redrawn& drawn) {
    constexpr double SLOW = 0.09;                        // a scene gets fewer pixels
    const double seconds = dice.chance(0.2) ? SLOW : Stage::FRAME;
    // Frames still run while they are not seen, so their changes pile up until something is drawn
    // again.
    const bool seen = !dice.chance(0.1);                 // else the window is minimised
    for (int64_t frames = dice.whole(1, 12); frames > 0; frames--) {
      // The clock goes on by as much as the frame is told, so whatever reads either of them
      // agrees.
      clocks::advance(seconds);
      evening.stage.app.frame(seconds);
      if (seen) drawn.draw(tree());
    }
  }

  std::string act() {
    UserSettings& settings = *evening.game.settings;
    // Numbers from 11 on have no case of their own and press a button, which makes that the
    // commonest deed; 0 and 10 are both Escape.
    switch (dice.whole(0, 19)) {
      case 0: case 10: tree().send({.kind = InputEvent::KEY_DOWN, .key = Key::ESCAPE}); return "Escape";
      case 1: tree().send({.kind = InputEvent::WHEEL, .at = at, .wheel = dice.chance(0.3) ? 1.0f : -2.0f}); return "the wheel";
      case 2: case 3: move({dice.real(0, LARGE.x), dice.real(0, LARGE.y)}); return "the pointer moves";
      case 4: Window::current().set_size(dice.chance(0.7) ? LARGE : SMALL); return "another window";
      case 5: settings_page::set_ui_theme(evening.game, int(dice.whole(0, 9))), evening.game.close_modal(); return "another theme";
      case 6: settings.set_language(settings.language == "th" ? "en" : "th"); return "another language";
      case 7: settings.glow = !settings.glow, settings.save(); return "glow";
      case 8: dice.chance(0.5) ? spare_memory::give_back() : spare_memory::set_aside(4e6); return "other memory";
      case 9: clocks::sleep(4 * 3600); return "four hours later";
      default: return press();
    }
  }

  // Remembers the place for the wheel and for presses. It may lie outside a SMALL window, as act()
  // picks it from all of LARGE.
  void move(Vec2 to) { tree().send({.kind = InputEvent::MOVE, .at = at = to}); }

  std::string press() {
    std::vector<Button*> buttons;
    tree().root().each([&](Node& node) {
      auto* button = dynamic_cast<Button*>(&node);
      // A button counts if it is itself what lies under its middle, so one that a page covers is
      // left out.
      if (button && button->shown() && tree().under(button->to_global(button->size / 2)) == button) buttons.push_back(button);
    });
    if (buttons.empty()) return "nothing to press";
    Button& button = *dice.pick(buttons);
    // Put into words before the press, which may take the button away.
    const std::string deed = "press " + button.name + " \"" + written_on(button) + "\"";
    move(button.to_global(button.size / 2));
    for (auto kind : {InputEvent::PRESS, InputEvent::RELEASE}) tree().send({.kind = kind, .at = at, .button = PointerButton::LEFT});
    return deed;
  }

  Tree& tree() { return evening.stage.tree(); }

  Evening evening;
  // Without a seed from outside it is 1, so that a failure can be met again.
  Random dice{scratch::asked_for("REDRAWN_SEED", 1)};
  Vec2 at;
};

}  // namespace

TEST_F(RedrawnGame, shows_the_camp_and_its_pages_as_if_all_were_drawn_anew) {
  journey::show_base(evening.game);
  evening.stage.run(1);
  walk();
}

TEST_F(RedrawnGame, shows_a_fight_as_if_all_were_drawn_anew) {
  evening.deploy();
  walk();
}
