// The game on a stage without a window: a test plays whole frames and does what a player would do, with real events.
//
//   Stage stage;
//   stage.add<SettingsPage>();
//   stage.press("SettingsApply");                    // a name, or the caption of a button
//   stage.run(0.5);                                  // half a second of frames; every clock moves with them
//   EXPECT_TRUE(stage.shows("Saved"));
//
// What a player could not do ends the test with a sentence: a control that is absent, hidden, covered or disabled.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include "engine/app.h"
#include "engine/controls/control.h"

// With which button and keys held, and for how long, a few frames as by a hand: stage.press("Item", {.shift = true}).
struct With { PointerButton button = PointerButton::LEFT; bool shift = false, ctrl = false, alt = false, twice = false; double seconds = 0.05; };

std::string written_on(const Control& control);  // what it shows, without marks

class Stage {
 public:
  explicit Stage(Vec2 window = {1280, 720});
  ~Stage();

  static constexpr double FRAME = 1.0 / 60;

  App app;
  Tree& tree() { return app.tree(); }
  template <class T, class... A> T& add(A&&... args) { return tree().root().add<T>(std::forward<A>(args)...); }

  void run(double seconds = 0);  // whole frames, at least one
  Image picture(Vec2 pixels);                    // what is seen now, drawn that large; empty where nothing can be drawn
  std::function<void(double seconds)> frame = [this](double seconds) { app.frame(seconds); };  // one of them; who measures it puts that around it
  // Frames until something has come about that takes real time: a loaded picture, a reply. False after a minute: this machine may be busy.
  bool wait_for(const std::function<bool()>& come_about);

  // Where the player points: the middle of a control, or any place on the screen. Of several controls of one name the
  // visible one counts, and a list is scrolled until it can be seen.
  class Spot {
   public:
    Spot(const char* name, const char* file = __builtin_FILE(), int line = __builtin_LINE()) : name_(name), file_(file), line_(line) {}
    Spot(std::string name, const char* file = __builtin_FILE(), int line = __builtin_LINE()) : name_(std::move(name)), file_(file), line_(line) {}
    Spot(Control& control, const char* file = __builtin_FILE(), int line = __builtin_LINE()) : control_(control), file_(file), line_(line) {}
    Spot(Vec2 point) : point_(point) {}

   private:
    friend class Stage;
    std::string name_;
    Handle<Control> control_;
    Vec2 point_;
    const char* file_ = nullptr;
    int line_ = 0;
  };

  // Each ends with a frame, so that what it has set off is done.
  void press(Spot spot, With with = {});
  void hover(Spot spot);
  void drag(Spot from, Spot to);
  void wheel(Spot spot, float steps);            // up is positive
  void key(Key key, With with = {});
  void type(std::string_view text);              // into the field that has the keyboard
  void send(const InputEvent& event) { tree().send(event); }

  // The visible control of that name or caption; ends the test when there is none.
  template <class T = Control> T& get(Spot spot) {
    Control& found = find(spot);
    if (T* right = dynamic_cast<T*>(&found)) return *right;
    fail(spot, "is a control of another kind");
  }
  bool has(std::string_view name);               // is it there to be seen?
  bool shows(std::string_view text);             // does any visible control show these words?

 private:
  Control* visible(std::string_view name);
  Control& find(const Spot& spot);
  Vec2 place(const Spot& spot, bool through_children = false);  // checked: a press there reaches the control
  [[noreturn]] void fail(const Spot& spot, const std::string& why);
  InputEvent pointer(InputEvent::Kind kind, Vec2 at, With with);
};
