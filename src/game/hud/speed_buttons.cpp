#include "game/hud/speed_buttons.h"
#include "game/hub/game.h"
#include "game/hud/edge_look.h"
#include "game/hud/hud_room.h"
#include "game/look/warm_glass.h"
#include "game/run/pace.h"

namespace speed_buttons {
namespace {

constexpr const char* SIGN = "assets/ui/imagegen_v0769/speed.png";
constexpr hud_room::Two<Rect> SIGN_AT{{14, 11, 22, 22}, {22, 10, 34, 34}}, SPEED{{38, 5, 62, 34}, {4, 42, 70, 32}};

// Keeps a button as the speed is, and hides it where it may not be used.
class ShowsSpeed : public Behaviour {
 public:
  ShowsSpeed(Game& game, bool (*allowed)(const Game&), Text (*words)(double speed), Label& caption) : game_(game), allowed_(allowed), words_(words), caption_(caption) {}

 protected:
  void attached() override { update(0); }
  void update(double) override {
    control().visible = allowed_(game_);
    if (std::exchange(speed_, game_.run.speed) != game_.run.speed) caption_.text = words_(speed_);
  }

 private:
  Game& game_;
  bool (*allowed_)(const Game&);
  Text (*words_)(double speed);
  Label& caption_;
  double speed_ = 0;
};

Text double_words(double speed) { return exact(speed == 2 ? "x2" : "x1"); }
Text test_words(double speed) { return fill("Speed x%d", int64_t(speed)); }
Text short_words(double speed) { return fill(exact("x%d"), int64_t(speed)); }

}  // namespace

Button& add_double(Game& game, Node& parent, Rect at) {
  Button& button = named("PlayerSpeed", game.button(parent, Text(), at, [&game] { pace::toggle_double(game); }, 15));
  edge_look::dress(button);
  game.picture(button, SIGN, SIGN_AT[game]);
  Label& caption = game.heading(button, Text(), SPEED[game], game.hud.room.small ? 23 : 20, edge_look::tones().text).aligned(Across::CENTRE);
  button.attach<ShowsSpeed>(game, pace::double_allowed, double_words, caption);
  return button;
}

// A tool beside the game's own buttons: dark in every theme, with a tag that says so.
Button& add_test(Game& game, Node& parent, Rect at) {
  constexpr Color INK = rgb(0xf3ecff);
  Button& button = named("TestSpeed", game.button(parent, Text(), at, [&game] { pace::toggle_test(game); }, 15));
  BoxStyle tool = edge_look::slip(16);
  tool.fill = rgb(0x4b3f72, 0.94);
  tool.border = rgb(0x9d8bd0);
  warm_glass::color_button(button, tool);
  button.tip = "Test speed: x1 / x16 (F4)";
  const bool small = game.hud.room.small;
  if (!small) game.picture(button, SIGN, {10, 11, 22, 22});
  Label& caption = game.label(button, Text(), small ? SPEED.small : Rect(37, 7, 108, 30), small ? 23 : 15, INK).aligned(small ? Across::CENTRE : Across::LEFT);
  Panel& tag = button.add<Panel>(BoxStyle::flat(rgb(0xffd36b), 8));
  const Rect tagged = small ? Rect(8, 10, 62, 28) : Rect(at.width - 50, -8, 42, 17);
  tag.place(tagged);
  game.heading(tag, exact("TEST"), {Vec2(), tagged.size()}, small ? 20 : 11, rgb(0x3d2f10)).aligned(Across::CENTRE);
  button.attach<ShowsSpeed>(game, pace::test_allowed, small ? short_words : test_words, caption);
  return button;
}

}  // namespace speed_buttons
