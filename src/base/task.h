// Waiting without blocking: a function that returns a Task may co_await frames, timers, signals, replies and loads
// while the game goes on.
//
// - A task starts at once, in the call that makes it, and belongs to an object: the one it is a member of, or its
//   first argument. It ends before that object does; guards in it run however it ends.
// - Waiting for what is already there goes on in the same call.
// - co_await stands alone: `co_await f(named);` or `auto v = co_await f(named);`.
// - A waiting lambda captures nothing: its captures would die with the lambda. Pass arguments.
#pragma once
#include <concepts>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>
#include "base/coroutine.h"
#include "base/object.h"

// On whose behalf the running code works. A task goes on with the errand it was started on, however long it waited; timers
// and signals know none.
class Errand {
 public:
  explicit Errand(std::shared_ptr<void> errand) : before_(std::exchange(now_, std::move(errand))) {}
  ~Errand() { now_ = std::move(before_); }
  Errand(const Errand&) = delete;
  static const std::shared_ptr<void>& now() { return now_; }

 private:
  static inline std::shared_ptr<void> now_;
  std::shared_ptr<void> before_;
};

// What a Task and its frame have in common; outlives both.
struct TaskShared {
  int refs = 2;
  bool done = false, cut = false, over = false;  // came to its end; was told to stop; has stopped
  TaskBase* waiter = nullptr;
  TaskBase* first_run = nullptr;  // until the call that made the task has returned, or it waits
  virtual ~TaskShared() = default;
  void release() { if (--refs == 0) delete this; }
};

// The part of a running task that the others know: who waits, who is resumed, who ends it.
struct TaskBase {
  std::coroutine_handle<> frame;
  Object* owner = nullptr;
  TaskBase *older = nullptr, *younger = nullptr;  // among its owner's tasks
  TaskShared* shared = nullptr;
  std::shared_ptr<void> errand = Errand::now();
  int running = 1;  // it starts inside the call that makes it

  void begin(Object& object);
  void resume() {
    running++;
    {
      Errand own(errand);
      frame.resume();
    }
    settle();
  }
  // Whoever keeps a task to resume it later takes it by this: nobody is inside its frame now.
  TaskBase* parked() {
    if (shared->first_run && !shared->cut) shared->first_run = nullptr, running--;
    return this;
  }
  void settle();  // after each run, when nobody is inside the frame
  void end();     // its object goes: who waits for a task that was cut ends as well

 private:
  void leave();
  void finish();
};

// Tasks that wait for one thing, in the order in which they came. Each holds its own place, so coming and going cost the
// same however long the line is, and nobody asks for memory.
class TaskLine {
 public:
  class Place {
   public:
    Place() = default;
    Place(const Place&) = delete;
    ~Place() { leave(); }
    void join(TaskLine& line, TaskBase* task);
    void leave();

   private:
    friend class TaskLine;
    Place *before_ = this, *behind_ = this;  // a ring, closed by the line's own place
    TaskBase* task_ = nullptr;
  };

  TaskLine() = default;
  TaskLine& operator=(TaskLine&& other);  // whoever waited here is never told, and may still leave
  ~TaskLine() { forget_all(); }
  void resume_all();                      // those that wait now, not those who join meanwhile

 private:
  void forget_all();
  Place ends_;
};

template <class T> struct TaskResult : TaskShared { std::optional<T> value; };
template <> struct TaskResult<void> : TaskShared {};
template <class T, class Promise> struct TaskReturn {
  void return_value(T v) { static_cast<TaskResult<T>*>(static_cast<Promise*>(this)->shared)->value = std::move(v); }
};
template <class Promise> struct TaskReturn<void, Promise> { void return_void() {} };

template <class T = void> class TaskOf {
 public:
  struct promise_type : TaskBase, TaskReturn<T, promise_type> {
    template <class First, class... Rest> explicit promise_type(First&& first, Rest&&... rest) {
      using Kind = std::remove_cvref_t<First>;
      shared = new TaskResult<T>;
      shared->first_run = this;
      frame = std::coroutine_handle<promise_type>::from_promise(*this);
      if constexpr (std::derived_from<Kind, Object>) {
        begin(const_cast<Kind&>(static_cast<const Kind&>(first)));
      } else {
        static_assert(std::is_empty_v<Kind>, "a waiting lambda captures nothing, and a waiting function names the object it belongs to first");
        begin(first_of(rest...));
      }
    }
    template <class O, class... A> static Object& first_of(O& object, A&...) { return const_cast<std::remove_const_t<O>&>(object); }
    TaskOf get_return_object() { return TaskOf(static_cast<TaskResult<T>*>(shared)); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    struct Last {
      bool await_ready() noexcept { return false; }
      void await_suspend(std::coroutine_handle<promise_type> h) noexcept { h.promise().shared->done = true; }
      void await_resume() noexcept {}
    };
    Last final_suspend() noexcept { return {}; }
    void unhandled_exception() { std::terminate(); }
  };

  TaskOf() requires std::is_void_v<T> = default;  // a task that had nothing to wait for
  TaskOf(TaskOf&& other) noexcept : shared_(std::exchange(other.shared_, nullptr)) {}
  TaskOf& operator=(TaskOf&& other) noexcept {
    std::swap(shared_, other.shared_);
    return *this;
  }
  ~TaskOf() {  // letting go of a Task does not stop it
    start();
    if (shared_) shared_->release();
  }

  // Has it ended, of itself or with its object?
  bool done() {
    start();
    return !shared_ || shared_->done || shared_->over;
  }

  class Wait {
   public:
    explicit Wait(TaskResult<T>* shared) : shared_(shared) {}
    Wait(const Wait&) = delete;
    ~Wait() { if (waiting_ && !shared_->done) shared_->waiter = nullptr; }  // who waited is gone; the task runs on
    bool await_ready() { return !shared_ || shared_->done; }
    template <class P> void await_suspend(std::coroutine_handle<P> h) {
      if (shared_->over) { h.promise().shared->cut = true; return; }  // it will never answer: who waits ends as well
      shared_->waiter = h.promise().parked();
      waiting_ = true;
    }
    T await_resume() { if constexpr (!std::is_void_v<T>) return std::move(*shared_->value); }

   private:
    TaskResult<T>* shared_;
    bool waiting_ = false;
  };
  Wait operator co_await() && {
    start();
    return Wait(shared_);
  }

 private:
  explicit TaskOf(TaskResult<T>* shared) : shared_(shared) {}
  void start() {  // the first run is over
    if (shared_ && shared_->first_run) std::exchange(shared_->first_run, nullptr)->settle();
  }

  TaskResult<T>* shared_ = nullptr;
};
using Task = TaskOf<>;

// What a waiting function is given must still be there when it goes on: a `const T&` may stand for a temporary that is gone
// by then. (The first argument is the object that it belongs to.)
template <class P> constexpr bool outlives_the_call =
    !std::is_reference_v<P> || std::derived_from<std::remove_cvref_t<P>, Object> || (std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>);
template <class T, class Owner, class... P> struct std::coroutine_traits<TaskOf<T>, Owner, P...> {
  static_assert((outlives_the_call<P> && ...), "a waiting function takes its arguments by value");
  using promise_type = typename TaskOf<T>::promise_type;
};

// Runs its function when the scope is left, however it is left: undoes busy flags of tasks that are cut.
class Guard {
 public:
  explicit Guard(std::function<void()> undo) : undo_(std::move(undo)) {}
  Guard(const Guard&) = delete;
  ~Guard() { undo_(); }

 private:
  std::function<void()> undo_;
};

// Something that a button or timer does. The function may return a Task; who runs the action can then wait for it.
class Action {
 public:
  Action() = default;
  Action(std::nullptr_t) {}
  template <class F> requires(std::invocable<F&> && !std::same_as<std::remove_cvref_t<F>, Action>) Action(F f) {
    if constexpr (std::same_as<std::invoke_result_t<F&>, Task>) run_ = std::move(f);
    else run_ = [f = std::move(f)]() mutable { f(); return Task(); };
  }
  explicit operator bool() const { return bool(run_); }
  Task operator()() const { return run_ ? run_() : Task(); }

 private:
  std::function<Task()> run_;
};

// A value that arrives later: a reply, a loaded picture. Whoever holds it can ask, be told or wait.
template <class T> class Later {
 public:
  Later() : state_(std::make_shared<State>()) {}
  explicit Later(T already) : Later() { state_->value = std::move(already); }

  bool ready() const { return state_->value.has_value(); }
  const T& value() const { return *state_->value; }

  void resolve(T value) {
    auto held = state_;
    if (held->value) return;
    held->value = std::move(value);
    for (auto& listener : std::exchange(held->listeners, {})) listener(*held->value);
    held->waiters.resume_all();
  }
  // Told at once when it is already there.
  void then(std::function<void(const T&)> listener) const {
    if (ready()) listener(value()); else state_->listeners.push_back(std::move(listener));
  }

 private:
  struct State {
    std::optional<T> value;
    std::vector<std::function<void(const T&)>> listeners;
    TaskLine waiters;
  };

 public:
  class Wait {
   public:
    explicit Wait(std::shared_ptr<State> state) : state_(std::move(state)) {}
    bool await_ready() { return state_->value.has_value(); }
    template <class P> void await_suspend(std::coroutine_handle<P> h) { place_.join(state_->waiters, h.promise().parked()); }
    T await_resume() { return *state_->value; }

   private:
    std::shared_ptr<State> state_;
    TaskLine::Place place_;
  };
  Wait operator co_await() const { return Wait(state_); }

 private:
  std::shared_ptr<State> state_;
};
