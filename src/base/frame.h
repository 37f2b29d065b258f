// What happens in the course of frames: calls at the end of the current one, timers on real time, and the waits that
// tasks use. The engine's loop drives it; tests drive it by hand. Everything here belongs to an object and is dropped
// with it.
//
// Order of a frame: input, replies, timers and tasks, tweens, updates, end-of-frame queue, removals, layout, drawing.
#pragma once
#include <cstdint>
#include "base/object.h"
#include "base/signal.h"
#include "base/task.h"

// Runs when this frame's updates are done, in the order asked; dropped when the owner is gone by then.
void at_frame_end(Action action);
void at_frame_end(const Object& owner, Action action);

// Once after so many seconds of real time, never scaled by play speed. 0: at the end of this frame.
// The number stops it again.
int after(const Object& owner, double seconds, Action action);
// Again and again, at most once a frame.
int every(const Object& owner, double seconds, Action action);
void stop_timer(int number);

namespace frame {

uint64_t number();  // of the current frame
double time();      // seconds of all frames so far
double behind();    // by so much time() is too small while input comes, before the frame has begun
bool seen(uint64_t number);  // that frame, by whoever made the input that comes now: it has waited for the end of the last one

// The engine's side, in this order.
void passed(double seconds);  // since the last frame; input and replies come now, and what they start counts from here
void begin(double seconds);  // a new frame: whoever waited for it goes on, then the timers that are due
void finish();               // the end-of-frame queue, with what is added to it meanwhile
void drawn();                // the picture is on the screen

class WaitInLine {
 public:
  explicit WaitInLine(TaskLine& line) : line_(line) {}
  bool await_ready() { return false; }
  template <class P> void await_suspend(std::coroutine_handle<P> h) { place_.join(line_, h.promise().parked()); }
  void await_resume() {}

 private:
  TaskLine& line_;
  TaskLine::Place place_;
};
TaskLine& next_line();
TaskLine& drawn_line();

}  // namespace frame

// co_await next_frame();
inline frame::WaitInLine next_frame() { return frame::WaitInLine(frame::next_line()); }
// co_await frame_drawn();  what was shown until now has reached the screen
inline frame::WaitInLine frame_drawn() { return frame::WaitInLine(frame::drawn_line()); }

// co_await seconds(0.5);
class seconds {
 public:
  explicit seconds(double time) : time_(time) {}
  seconds(const seconds&) = delete;
  ~seconds() { if (timer_) stop_timer(timer_); }
  bool await_ready() { return time_ <= 0; }
  template <class P> void await_suspend(std::coroutine_handle<P> h) { wait(h.promise().parked()); }
  void await_resume() {}

 private:
  void wait(TaskBase* task);
  double time_;
  int timer_ = 0;
};

// co_await next(button.pressed);  goes on within the emission, before the listeners that connected later
template <class... A> class next {
 public:
  explicit next(Signal<A...>& signal) : signal_(signal) {}
  next(const next&) = delete;
  ~next() { *live_ = false; }
  bool await_ready() { return false; }
  template <class P> void await_suspend(std::coroutine_handle<P> h) {
    signal_.once([task = h.promise().parked(), live = live_](A...) { if (std::exchange(*live, false)) task->resume(); });
  }
  void await_resume() {}

 private:
  Signal<A...>& signal_;
  std::shared_ptr<bool> live_ = std::make_shared<bool>(true);
};
