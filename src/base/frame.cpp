#include "base/frame.h"
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include "base/module_state.h"
#include "base/must.h"

namespace {

struct Timer {
  double period;  // 0: once
  AnyHandle owner;
  Action action;
};

// When a timer's turn comes. Those that were stopped meanwhile stay in the heap until then, or until they are the most.
struct Turn {
  double at;
  int number;
  bool operator>(const Turn& other) const { return at != other.at ? at > other.at : number > other.number; }
};

struct Deferred { AnyHandle owner; Action action; };

struct State {
  uint64_t number = 0;
  double time = 0, behind = 0;
  int last_timer = 0;
  std::unordered_map<int, Timer> timers;
  std::vector<Turn> turns;  // a heap, the next one in front
  int running_timer = 0;
  std::vector<Deferred> deferred;
  TaskLine next, drawn;
};
ModuleState<State> state;

bool owner_gone(const AnyHandle& owner) { return owner.was_set() && !owner.object(); }

void add_turn(double at, int number) {
  state->turns.push_back({at, number});
  std::push_heap(state->turns.begin(), state->turns.end(), std::greater<>());
}

int start_timer(double seconds, Timer timer) {
  int number = ++state->last_timer;
  state->timers.emplace(number, std::move(timer));
  add_turn(state->time + state->behind + seconds, number);
  return number;
}

void run_due_timers() {
  auto& turns = state->turns;
  while (!turns.empty() && turns.front().at <= state->time) {
    std::pop_heap(turns.begin(), turns.end(), std::greater<>());
    const Turn turn = turns.back();
    turns.pop_back();
    auto entry = state->timers.extract(turn.number);  // its action may stop it, and must not lose itself by that
    if (!entry || owner_gone(entry.mapped().owner)) continue;
    state->running_timer = turn.number;
    entry.mapped().action();
    const bool stopped = std::exchange(state->running_timer, 0) == 0;
    const double period = entry.mapped().period;
    if (period <= 0 || stopped) continue;
    state->timers.insert(std::move(entry));
    add_turn(std::max(turn.at + period, std::nextafter(state->time, INFINITY)), turn.number);  // at most once a frame, however long it was
  }
}

void drop_stopped_turns() {
  auto& turns = state->turns;
  std::erase_if(turns, [](const Turn& turn) { return !state->timers.contains(turn.number); });
  std::make_heap(turns.begin(), turns.end(), std::greater<>());
}

}  // namespace

void at_frame_end(Action action) { state->deferred.push_back({{}, std::move(action)}); }
void at_frame_end(const Object& owner, Action action) { state->deferred.push_back({AnyHandle(owner), std::move(action)}); }

int after(const Object& owner, double seconds, Action action) {
  if (seconds > 0) return start_timer(seconds, {0, AnyHandle(owner), std::move(action)});
  at_frame_end(owner, std::move(action));
  return 0;
}

int every(const Object& owner, double seconds, Action action) { return start_timer(seconds, {std::max(seconds, 1e-6), AnyHandle(owner), std::move(action)}); }

void stop_timer(int number) {
  if (number == state->running_timer) state->running_timer = 0;
  if (state->timers.erase(number) && state->turns.size() > state->timers.size() * 2 + 100) drop_stopped_turns();
}

void seconds::wait(TaskBase* task) {
  timer_ = start_timer(time_, {0, {}, [this, task] { timer_ = 0; task->resume(); }});
}

namespace frame {

uint64_t number() { return state->number; }
double time() { return state->time; }
double behind() { return state->behind; }
bool seen(uint64_t number) { return state->behind <= 0 || number < state->number; }
TaskLine& next_line() { return state->next; }
TaskLine& drawn_line() { return state->drawn; }

void passed(double seconds) { state->behind = seconds; }

void begin(double seconds) {
  state->number++;
  state->time += seconds;
  state->behind = 0;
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
