#include "base/frame.h"
#include <algorithm>
#include <cmath>
#include "base/module_state.h"
#include "base/must.h"

namespace {

struct Timer {
  double at;
  int number;
  double period;  // 0: once
  AnyHandle owner;
  Action action;
  bool operator>(const Timer& other) const { return at != other.at ? at > other.at : number > other.number; }
};

struct Deferred { AnyHandle owner; Action action; };

struct State {
  uint64_t number = 0;
  double time = 0;
  int last_timer = 0;
  std::vector<Timer> timers;  // a heap, the next one due in front
  std::vector<int> stopped;   // while their timer is running
  int running_timer = 0;
  std::vector<Deferred> deferred;
  frame::Line next, drawn;
};
ModuleState<State> state;

bool owner_gone(const AnyHandle& owner) { return owner.was_set() && !owner.object(); }

void add_timer(Timer timer) {
  state->timers.push_back(std::move(timer));
  std::push_heap(state->timers.begin(), state->timers.end(), std::greater<>());
}

Timer take_timer() {
  std::pop_heap(state->timers.begin(), state->timers.end(), std::greater<>());
  Timer timer = std::move(state->timers.back());
  state->timers.pop_back();
  return timer;
}

int start_timer(const Object& owner, double seconds, double period, Action action) {
  int number = ++state->last_timer;
  add_timer({state->time + seconds, number, period, AnyHandle(owner), std::move(action)});
  return number;
}

void run_due_timers() {
  while (!state->timers.empty() && state->timers.front().at <= state->time) {
    Timer timer = take_timer();
    if (owner_gone(timer.owner)) continue;
    state->running_timer = timer.number;
    timer.action();
    state->running_timer = 0;
    bool stopped = std::erase(state->stopped, timer.number) > 0;
    if (timer.period <= 0 || stopped) continue;
    // At most once a frame, however long the frame was.
    timer.at = std::max(timer.at + timer.period, std::nextafter(state->time, INFINITY));
    add_timer(std::move(timer));
  }
}

}  // namespace

void at_frame_end(Action action) { state->deferred.push_back({{}, std::move(action)}); }
void at_frame_end(const Object& owner, Action action) { state->deferred.push_back({AnyHandle(owner), std::move(action)}); }

int after(const Object& owner, double seconds, Action action) {
  if (seconds > 0) return start_timer(owner, seconds, 0, std::move(action));
  at_frame_end(owner, std::move(action));
  return 0;
}

int every(const Object& owner, double seconds, Action action) { return start_timer(owner, seconds, std::max(seconds, 1e-6), std::move(action)); }

void stop_timer(int number) {
  if (!number) return;
  if (number == state->running_timer) {
    state->stopped.push_back(number);
    return;
  }
  auto& timers = state->timers;
  auto it = std::find_if(timers.begin(), timers.end(), [&](const Timer& t) { return t.number == number; });
  if (it == timers.end()) return;
  timers.erase(it);
  std::make_heap(timers.begin(), timers.end(), std::greater<>());
}

void seconds::wait(TaskBase* task) {
  timer_ = ++state->last_timer;
  add_timer({state->time + time_, timer_, 0, {}, [this, task] { timer_ = 0; task->resume(); }});
}

namespace frame {

uint64_t number() { return state->number; }
double time() { return state->time; }
Line& next_line() { return state->next; }
Line& drawn_line() { return state->drawn; }

void Line::resume_all() {
  now.swap(tasks);
  while (!now.empty()) {  // resuming one may end others, which leave the line
    TaskBase* task = now.front();
    now.erase(now.begin());
    task->resume();
  }
}

void begin(double seconds) {
  state->number++;
  state->time += seconds;
  state->next.resume_all();
  run_due_timers();
}

void finish() {
  constexpr size_t TOO_MANY = 100'000;
  for (size_t i = 0; i < state->deferred.size(); i++) {
    if (!must(i < TOO_MANY, "a call for the end of the frame does not ask for itself again: it waits with next_frame()")) break;
    Deferred now = std::move(state->deferred[i]);
    if (!owner_gone(now.owner)) now.action();
  }
  state->deferred.clear();
}

void drawn() { state->drawn.resume_all(); }

}  // namespace frame
