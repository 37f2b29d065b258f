#include "game/gacha/skip_button.h"
#include "game/hub/game.h"
#include "game/look/own_keys.h"
#include "game/settings/user_settings.h"

namespace skip_button {
namespace {

constexpr Vec2 SIZE{150, 54}, TICK{38, 54};

// The box stands on the button's right end, without a frame of its own.
CheckBox& add_tick(Game& game, Button& skip) {
  CheckBox& tick = named(ALWAYS, skip.parent()->add<CheckBox>(Text(), game.settings->auto_skip));
  tick.place({skip.position + Vec2(SIZE.x - TICK.x - 4, 0), TICK});
  tick.titled("Skip automatically");
  tick.focusable = false;                       // Enter goes on with what comes next, and does not take the tick back
  for (Look look : ALL_LOOKS) {
    tick.set_style(look, BoxStyle::none());
    BoxStyle style = skip.style(look);
    style.margin = {0, TICK.x, 0, 8};
    skip.set_style(look, style);
  }
  return tick;
}

}  // namespace

void attach(Game& game, Node& page, Vec2 at, Tween opening, std::function<void()> finish) {
  Button& skip = named(NAME, game.button(page, "Skip", {at, SIZE}, {}, 19));
  CheckBox& tick = add_tick(game, skip);
  auto running = std::make_shared<Tween>(std::move(opening));
  running->finished().connect(skip, [&skip] { skip.disabled = true; });
  skip.pressed.connect([&skip, running, finish = std::move(finish)] {
    skip.disabled = true;
    running->stop();
    finish();
  });
  skip.take_focus();
  settle_keys(skip);                            // the second half of a double press would open the pack unseen
  tick.toggled.connect([&game, &skip](bool always) {
    game.settings->auto_skip = always;
    game.settings->save();
    if (always) skip.press();
  });
  if (game.settings->auto_skip) at_frame_end(skip, [&skip] { skip.press(); });
}

}  // namespace skip_button
