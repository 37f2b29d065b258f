// One evening with the game, as a player has it: a real window, real events of mouse and keyboard, real time. They start it,
// find the settings, switch to Thai and a dark theme, turn the music down, quit, and start again.
#include <SDL.h>
#include <chrono>
#include <cstdlib>
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/module_state.h"
#include "base/settings_file.h"
#include "engine/app.h"
#include "engine/controls/button.h"
#include "engine/sound/sound.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/look/ui_theme.h"
#include "game/start/entry_scene.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"
#include "game/settings/user_settings.h"
#include "stage/scratch.h"

namespace {

// How long a player looks for something to press. A machine with other work draws few pictures in a minute: both must have passed.
constexpr double PATIENCE = 60;  // seconds
constexpr uint64_t PICTURES = 1000;

// Somebody at the mouse and the keyboard. What they do goes through the system's own queue of events.
class Player : public Node {
 public:
  using Evening = Task (*)(Player& player);
  explicit Player(Evening evening) : evening_(evening) {}

  double first_picture = 0, main_scene = 0, longest_frame = 0;  // seconds

  Game& game() { return dynamic_cast<Game&>(*tree().scene()); }
  template <class T = Control> T* sees(std::string_view name) {
    T* found = tree().root().find<T>(name);
    return found && found->shown() && tree().under(found->on_screen().middle()) ? found : nullptr;
  }

  // Presses a control, once it is there and nothing lies over it.
  TaskOf<bool> press(std::string name, double across = 0.5) {
    Control* found = nullptr;
    auto reached = [&] {
      found = sees(name);
      Control* top = found ? tree().under(spot(found->on_screen(), across)) : nullptr;
      return top && (top == found || top->is_below(*found));
    };
    const double began = clocks::running();
    const uint64_t picture = frame::number();
    while (!reached()) {
      if (clocks::running() > began + PATIENCE && frame::number() > picture + PICTURES) {
        ADD_FAILURE() << name << " cannot be pressed";
        machine::quit(1);
      }
      co_await next_frame();
    }
    Rect at = found->on_screen();
    point(SDL_MOUSEMOTION, at, across);
    co_await next_frame();
    point(SDL_MOUSEBUTTONDOWN, at, across);
    co_await next_frame();
    point(SDL_MOUSEBUTTONUP, at, across);
    co_await next_frame();
    co_return true;
  }

  void key(SDL_Keycode code) {
    for (uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event event{};
      event.type = type;
      event.key.keysym.sym = code;
      SDL_PushEvent(&event);
    }
  }

 protected:
  void enter() override { watch_frames(), evening_(*this); }
  void update(double) override {
    if (!first_picture && frame::number() > 3) first_picture = clocks::running();
    if (!main_scene && dynamic_cast<Game*>(tree().scene()) && !tree().root().find(StartupLoading::START)) main_scene = clocks::running();
    if (main_scene) return;
    // Until what the frame has put off is done: all the game's own work but the drawing.
    at_frame_end(*this, [this] {
      at_frame_end(*this, [this] { if (first_picture) longest_frame = std::max(longest_frame, clocks::worked() - began_); });
    });
  }

 private:
  Task watch_frames() {
    while (!main_scene) {
      co_await frame_drawn();
      began_ = clocks::worked();
    }
  }
  static Vec2 spot(Rect at, double across) { return {at.x + at.width * float(across), at.middle().y}; }
  void point(uint32_t type, Rect at, double across) {
    Vec2 place = spot(at, across) / tree().size() * Window::current().size();
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) event.motion.x = int(place.x), event.motion.y = int(place.y);
    else event.button.x = int(place.x), event.button.y = int(place.y), event.button.button = SDL_BUTTON_LEFT, event.button.clicks = 1;
    SDL_PushEvent(&event);
  }

  Evening evening_;
  double began_ = 0;
};

struct Outcome { int code; double first_picture, main_scene, longest_frame; };

Outcome play(Player::Evening evening) {
  App app;
  Player& player = app.tree().root().add<Player>(evening);
  app.open("Trelvo");
  int code = app.run([]() -> Own<Item> { return make<EntryScene>(); });
  return {code, player.first_picture, player.main_scene, player.longest_frame};
}

Task first_evening(Player& player) {
  while (!player.main_scene) co_await next_frame();
  EXPECT_TRUE(player.game().sfx->music_playing());
  player.key(SDLK_ESCAPE);
  co_await player.press("MenuSettings");
  co_await player.press("SettingsTab_gameplay");
  co_await player.press("GameplayLanguage", 0.95);     // its right arrow
  EXPECT_EQ(locale::current(), "th");
  co_await player.press("SettingsTab_display");
  co_await player.press("DisplayUiTheme", 0.95);
  EXPECT_TRUE(ui_theme::is_dark());
  co_await player.press("SettingsTab_sound");
  co_await player.press("Volume_Music", 0.25);
  EXPECT_LT(Bus::named("Music").level(), -8);
  co_await player.press("SettingsApply");
  co_await player.press("ModalClose");
  player.key(SDLK_ESCAPE);
  co_await player.press("MenuQuit");
  co_await player.press("ConfirmQuit");
}

Task second_evening(Player& player) {
  while (!player.main_scene) co_await next_frame();
  EXPECT_EQ(locale::current(), "th");
  EXPECT_EQ(ui_theme::current(), "honey_dark");
  EXPECT_NEAR(player.game().settings->music_volume, 0.25, 0.03);
  EXPECT_LT(Bus::named("Music").level(), -8);
  machine::quit();
}

}  // namespace

TEST(Evening, what_the_player_chose_is_there_the_next_time) {
  ::setenv("SDL_VIDEODRIVER", "offscreen", 0);  // SDL_VIDEODRIVER=x11 lets you watch
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  clocks::release();
  double began = clocks::running();
  Outcome first = play(first_evening);
  if (scratch::said("No OpenGL") || scratch::said("No window")) GTEST_SKIP() << "this machine cannot draw";
  EXPECT_EQ(first.code, 0);
  std::printf("first picture %.2f s, main scene %.2f s, longest frame %.0f ms of work\n", first.first_picture - began, first.main_scene - began, first.longest_frame * 1000);
  AnyModuleState::reset_all();
  clocks::release();
  Outcome second = play(second_evening);
  EXPECT_EQ(second.code, 0);
  // Work takes up to twice its time while others use the memory, too. What is slow by itself is so on both evenings.
  EXPECT_LT(std::min(first.longest_frame, second.longest_frame), 0.08 * scratch::slowdown());
}
