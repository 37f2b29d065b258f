/*
 * Makes the button for a free place, which opens the defender page when pressed. An attached
 * behaviour shows it only in the SELECT phase and lets a dragged card be dropped on it, which
 * confirms the defender without the page.
 */
#include "game/hud/plus_button.h"
#include "game/hub/game.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/run/defender_card.h"
#include "game/run/defender_page.h"

namespace {

class TakesDefender : public Behaviour {
 public:
  explicit TakesDefender(Game& game) : game_(game) {}

 protected:
  void update(double) override { control().visible = game_.phase == Phase::SELECT; }
  bool accepts(const Value& data, Vec2) override {
    const std::string& hero = data[DefenderCard::HERO].text();
    // Without the test for an empty id, a drag that carries no hero would match while no defender
    // is selected.
    return game_.phase == Phase::SELECT && !hero.empty() && hero == game_.run.selected_defender_id;
  }
  void drop(const Value&, Vec2) override {
    game_.perform([&game = game_] { defender_page::confirm(game); });
  }

 private:
  Game& game_;
};

}  // namespace

Button& plus_button(Game& game, Node& parent, Rect at) {
  constexpr float SIGN = 24;
  Button& plus = named("DeployPlus", game.button(parent, Text(), at, [&game] { defender_page::open(game); }));
  warm_glass::color_button(plus, paper::glowing(at.width / 2, 16));
  game.picture(plus, "assets/ui/imagegen_v0769/plus.png", Rect(at.size() / 2, Vec2()).grown(SIGN / 2));
  plus.attach<TakesDefender>(game);
  motion::call(plus);
  return plus;
}
