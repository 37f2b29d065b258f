#include "game/run/last_moment.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/triumph.h"
#include "game/hub/game.h"
#include "game/look/game_canvas.h"
#include "game/look/whole_window.h"
#include "game/sound/game_audio.h"

namespace last_moment {
namespace {

constexpr double DEFEAT = 2.2;                      // seconds
constexpr double UNASKED = 0.4;                     // presses that were still meant for the fight
constexpr double MUSIC_RESTS = 2.2;
constexpr int ABOVE_HUD = 96;
constexpr double DUSKS = 1.2, DUSK_LIFTS = 0.4;
constexpr Vec2 BUNKER{290, 350};
constexpr float FARTHEST = 1700;                    // and no nearer than the window's corners
constexpr Color NIGHT = rgb(0x140a26);
constexpr const char* NAME = "LastMoment";

// Where a boss is seen to fall, or to leave when a raid's time is over. After all other ends the summary follows at once.
double length(const Game& game) {
  if (!game.fight.spectacle) return 0;
  if (bunker::fallen(game)) return DEFEAT;
  return triumph::since(game) >= 0 || game.fight.raid.stage == Raid::OVER ? triumph::SECONDS : 0;
}

// Of a defeat. A victory is heard with its ribbon, and whoever gives up hears nothing of it.
void sound(Game& game) {
  if (!game.sfx || !game.fight.spectacle || !bunker::fallen(game)) return;
  game.sfx->soften_music(MUSIC_RESTS);
  game.sfx->play("ui_stage_lost");
}

// It grows quiet around the one who has lost: what lies farther off sinks into the dark, and with it all that counted.
void draw_dusk(Canvas& canvas, const Tree& tree) {
  const Vec2 half = tree.size() / game_canvas::unit(tree) / 2, middle = Game::CANVAS / 2;
  const float corner = (Vec2(std::abs(BUNKER.x - middle.x), std::abs(BUNKER.y - middle.y)) + half).length();
  canvas.glow(BUNKER, std::max(FARTHEST, corner), NIGHT.alpha(0), NIGHT);
}

// Nothing beneath can be pressed meanwhile, nor what wide windows show beside the canvas.
class Moment : public Control {
 public:
  Moment(Game& game, double seconds) : left_(seconds) {
    name = NAME;
    size = Game::CANVAS;
    z = ABOVE_HUD;
    pointer = Pointer::STOP;
    Control& shield = add<Control>();
    cover_window(shield);
    shield.pointer = Pointer::PASS;
    if (bunker::fallen(game)) dusk_ = &add<Drawing>([&game](Canvas& canvas) { draw_dusk(canvas, game.tree()); });
    update(0);
  }

 protected:
  void update(double seconds) override {
    passed_ += seconds;
    if (dusk_) dusk_->tint = WHITE.alpha(std::min(1.0, passed_ / DUSKS));
    if (passed_ < left_) return;
    if (dusk_) lift_dusk();
    remove();
  }
  bool input(const InputEvent& event) override {
    if (event.kind == InputEvent::PRESS && passed_ >= UNASKED) left_ = 0;
    return true;
  }

 private:
  // It goes while the summary comes, so that nothing flares up behind it.
  void lift_dusk() {
    dusk_->z = ABOVE_HUD;
    dusk_->move_to(*parent());
    tween(*dusk_).fade(*dusk_, 0, DUSK_LIFTS).call([dusk = dusk_] { dusk->remove(); });
  }

  double left_, passed_ = 0;
  Item* dusk_ = nullptr;
};

}  // namespace

void begin(Game& game) {
  sound(game);
  const double seconds = length(game);
  if (seconds <= 0) return;
  game.close_modal();
  game.add<Moment>(game, seconds);
}

bool passes(const Game& game) { return game.child(NAME); }

}  // namespace last_moment
