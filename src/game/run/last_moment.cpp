#include "game/run/last_moment.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"
#include "game/sound/game_audio.h"

namespace last_moment {
namespace {

constexpr double VICTORY = 1.7, DEFEAT = 2.2;       // seconds
constexpr double UNASKED = 0.4;                     // presses that were still meant for the fight
constexpr double MUSIC_RESTS = 2.2;
constexpr int ABOVE_HUD = 96;
constexpr const char* NAME = "LastMoment";

double length(const Game& game) {
  const Spectacle* seen = game.fight.spectacle;
  if (!seen) return 0;
  if (bunker::fallen(game)) return DEFEAT;
  return game.phase == Phase::WON && std::any_of(seen->fallen.begin(), seen->fallen.end(), [](const Fallen& one) { return one.boss; }) ? VICTORY : 0;
}

// Whoever gives up hears nothing of it.
void sound(Game& game) {
  const bool fallen = bunker::fallen(game);
  if (!game.sfx || !game.fight.spectacle || (game.phase == Phase::LOST && !fallen)) return;
  game.sfx->soften_music(MUSIC_RESTS);
  game.sfx->play(fallen ? "ui_stage_lost" : "ui_stage_clear");
}

// Nothing beneath can be pressed meanwhile.
class Moment : public Control {
 public:
  explicit Moment(double seconds) : left_(seconds) {
    name = NAME;
    size = Game::CANVAS;
    z = ABOVE_HUD;
    pointer = Pointer::STOP;
  }

 protected:
  void update(double seconds) override {
    passed_ += seconds;
    if (passed_ >= left_) remove();
  }
  bool input(const InputEvent& event) override {
    if (event.kind == InputEvent::PRESS && passed_ >= UNASKED) left_ = 0;
    return true;
  }

 private:
  double left_, passed_ = 0;
};

}  // namespace

void begin(Game& game) {
  sound(game);
  const double seconds = length(game);
  if (seconds <= 0) return;
  game.close_modal();
  game.add<Moment>(seconds);
}

bool passes(const Game& game) { return game.child(NAME); }

}  // namespace last_moment
