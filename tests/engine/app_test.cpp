#include "engine/app.h"
#include <SDL.h>
#include <gtest/gtest.h>
#include <cstdlib>
#include "base/edition.h"
#include "base/frame.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/field.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound.h"
#include "engine/system/machine.h"
#include "engine/system/sdl_window.h"

namespace {

int play(const char* driver, int* drawn) {
  setenv("SDL_VIDEODRIVER", driver, 1);
  edition().display = true;
  App app;
  app.open("Test");
  return app.run([=]() -> Own<Item> {
    Own<Item> scene = make<Drawing>([=](Canvas& canvas) { (*drawn)++, canvas.disc({50, 50}, 20, WHITE); });
    after(*scene, 0.05, [] { machine::quit(7); });
    return scene;
  });
}

SDL_Event key(SDL_EventType type, SDL_Keycode code, SDL_Scancode place, int held = KMOD_NONE) {
  SDL_Event event{};
  event.type = type;
  event.key.keysym = {.scancode = place, .sym = code, .mod = Uint16(held)};
  return event;
}

SDL_Event typed(const char* text) {
  SDL_Event event{};
  event.type = SDL_TEXTINPUT;
  SDL_strlcpy(event.text.text, text, sizeof event.text.text);
  return event;
}

// What a window makes of them. Nothing where none can be opened.
std::optional<std::vector<InputEvent>> hear(std::vector<SDL_Event> events) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  edition().display = true;
  App app;
  if (!app.open("Test")) return std::nullopt;
  std::vector<InputEvent> heard;
  app.run([&]() -> Own<Item> {
    Own<Item> scene = make<Item>();
    app.tree().watch_input(*scene, [&](const InputEvent& event) {
      if (event.kind == InputEvent::KEY_DOWN || event.kind == InputEvent::TYPED) heard.push_back(event);
      return true;
    });
    for (SDL_Event& event : events) SDL_PushEvent(&event);
    after(*scene, 0.05, [] { machine::quit(); });
    return scene;
  });
  return heard;
}

}  // namespace

TEST(App, runs_until_it_is_told_to_quit) {
  int drawn = 0;
  EXPECT_EQ(play("offscreen", &drawn), 7);
  if (drawn) EXPECT_EQ(drawn, 1) << "one that stays as it is draws itself once";
}

TEST(App, runs_without_drawing_where_there_is_no_display) {
  int drawn = 0;
  EXPECT_EQ(play("no-such-thing", &drawn), 7);
  EXPECT_EQ(drawn, 0);
}

TEST(App, a_minimised_window_waits_for_the_player) {
  if (!sdl_window::open(sdl_window::Place::MEMORY, "Test", {16, 16})) GTEST_SKIP() << "nothing can be drawn here";
  SDL_Window* window = SDL_GL_GetCurrentWindow();
  const auto hidden = [window] { return bool(SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN); };
  for (int frame = 0; frame < 3; frame++) sdl_window::show();
  const auto is_heard = [] { return sound::update(0), !mixer::current().silent; };
  EXPECT_FALSE(hidden());
  EXPECT_TRUE(sdl_window::in_sight() && is_heard());
  SDL_HideWindow(window);                         // so X11 tells of one that is minimised
  for (int frame = 0; frame < 3; frame++) sdl_window::show();
  EXPECT_TRUE(hidden());
  EXPECT_FALSE(sdl_window::in_sight() || is_heard()) << "nothing is drawn or played for nobody";
  sdl_window::close();
}

TEST(App, knows_keys_by_what_is_printed_on_them_whatever_the_layout) {
  struct Case { SDL_Keycode code; SDL_Scancode place; Key key; };
  constexpr Case CASES[] = {
      {SDLK_q, SDL_SCANCODE_Q, Key::Q},
      {0xe46, SDL_SCANCODE_Q, Key::Q},       // Thai: ๆ
      {0xe41, SDL_SCANCODE_C, Key::C},
      {'/', SDL_SCANCODE_2, Key::DIGIT_2},
      {SDLK_q, SDL_SCANCODE_A, Key::Q},      // French
      {'&', SDL_SCANCODE_1, Key::DIGIT_1},
      {'\'', SDL_SCANCODE_Q, Key::OTHER},    // Dvorak: its Q is elsewhere
      {0xf6, SDL_SCANCODE_SEMICOLON, Key::OTHER},
      {SDLK_F4, SDL_SCANCODE_F4, Key::F4},
  };
  std::vector<SDL_Event> events;
  for (const Case& one : CASES) events.push_back(key(SDL_KEYDOWN, one.code, one.place));
  const auto heard = hear(events);
  if (!heard) GTEST_SKIP() << "nothing can be drawn here";
  ASSERT_EQ(heard->size(), std::size(CASES));
  for (size_t i = 0; i < heard->size(); i++) EXPECT_EQ((*heard)[i].key, CASES[i].key) << i;
}

TEST(App, a_command_by_keys_types_no_letter) {
  constexpr SDL_Keycode THAI_A = 0xe1f;
  const auto heard = hear({key(SDL_KEYDOWN, THAI_A, SDL_SCANCODE_A, KMOD_LCTRL), typed("ฟ"), key(SDL_KEYUP, THAI_A, SDL_SCANCODE_A, KMOD_LCTRL), typed("by an input method"),
                           key(SDL_KEYDOWN, SDLK_q, SDL_SCANCODE_Q, KMOD_LCTRL | KMOD_RALT), typed("@")});
  if (!heard) GTEST_SKIP() << "nothing can be drawn here";
  std::vector<std::string> texts;
  for (const InputEvent& event : *heard) if (event.kind == InputEvent::TYPED) texts.push_back(event.text);
  EXPECT_EQ(texts, (std::vector<std::string>{"by an input method", "@"}));
}

TEST(App, letters_typed_in_the_frame_of_tab_arrive_in_the_next_field) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  edition().display = true;
  App app;
  if (!app.open("Test")) GTEST_SKIP() << "nothing can be drawn here";
  std::string first, second;
  app.run([&]() -> Own<Item> {
    Own<Item> scene = make<Item>();
    TextField &name = scene->add<TextField>(), &password = scene->add<TextField>();
    after(*scene, 0.02, [&, &scene = *scene] {
      name.take_focus();
      for (SDL_Event event : {typed("Mali"), key(SDL_KEYDOWN, SDLK_TAB, SDL_SCANCODE_TAB), typed("secret")}) SDL_PushEvent(&event);
      after(scene, 0.02, [&] {  // they are heard before the next frame
        first = name.text(), second = password.text();
        machine::quit();
      });
    });
    return scene;
  });
  EXPECT_EQ(first, "Mali");
  EXPECT_EQ(second, "secret");
}

TEST(Machine, opens_only_addresses_of_the_web) {
  machine::pretend().on = true;
  EXPECT_TRUE(machine::open_url("https://example.org/a?b=c"));
  for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "", "-rf", "https://example.org/ --help", "https://a\nb"}) EXPECT_FALSE(machine::open_url(url)) << url;
  EXPECT_EQ(machine::pretend().opened.size(), 1u);
}

TEST(Machine, starts_programs_from_a_list_without_a_shell) {
  EXPECT_GT(machine::start({"true", "; false"}), 0);
  EXPECT_EQ(machine::start({"no-such-program-here"}), 0);
  EXPECT_EQ(machine::start({}), 0);
}
