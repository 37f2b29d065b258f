#include "base/task.h"
#include <gtest/gtest.h>
#include <ctime>
#include "base/frame.h"
#include "base/journal.h"
#include "stage/scratch.h"

namespace {

using Log = std::vector<std::string>;

struct Page : Object {
  Log* log;
  Signal<int> pressed;
  explicit Page(Log& to) : log(&to) {}
  Task wait_frames(int count) {
    Guard undo([this] { log->push_back("undone"); });
    for (int i = 0; i < count; i++) co_await next_frame();
    log->push_back("done");
  }
};

TaskOf<int> answer_after(Object&, double time, int answer) {
  co_await seconds(time);
  co_return answer;
}

Task add_up(Object& owner, Log& log) {
  Guard undo([&log] { log.push_back("undone"); });
  int a = co_await answer_after(owner, 0, 1);
  int b = co_await answer_after(owner, 0, 2);
  log.push_back(std::to_string(a + b));
}

Task wait_for(Object&, Object& other, Log& log) {
  Guard undo([&log] { log.push_back("waiter undone"); });
  int n = co_await answer_after(other, 1, 5);
  log.push_back(std::to_string(n));
}

Task end_myself(Object& owner, Log& log) {
  Guard undo([&log] { log.push_back("undone"); });
  owner.end_tasks();
  log.push_back("still here");
  co_await next_frame();
  log.push_back("never");
}

Task wait_for_reply(Object&, Later<int> reply, Log& log) {
  int n = co_await reply;
  log.push_back("got " + std::to_string(n));
}

Task wait_for_press(Object&, Signal<int>& pressed, Log& log) {
  co_await next(pressed);
  log.push_back("pressed");
}

void frames(int count, double each = 0.1) {
  for (int i = 0; i < count; i++) frame::begin(each), frame::finish(), frame::drawn();
}

}  // namespace

TEST(Task, goes_on_in_the_same_call_when_all_is_there) {
  Log log;
  Object owner;
  add_up(owner, log);
  wait_for_reply(owner, Later<int>(7), log);
  EXPECT_EQ(log, (Log{"3", "undone", "got 7"}));
}

TEST(Task, waits_for_frames) {
  Log log;
  auto page = make<Page>(log);
  Task task = page->wait_frames(2);
  frames(1);
  EXPECT_FALSE(task.done());
  frames(1);
  EXPECT_TRUE(task.done());
  EXPECT_EQ(log, (Log{"done", "undone"}));
}

TEST(Task, ends_before_its_object) {
  Log log;
  auto page = make<Page>(log);
  Task kept = page->wait_frames(5);  // whoever keeps the Task keeps nothing of the page
  page->wait_frames(5);
  page.reset();
  EXPECT_EQ(log, (Log{"undone", "undone"}));
  EXPECT_TRUE(kept.done());
  frames(6);
  EXPECT_EQ(log.size(), 2u);
}

TEST(Task, its_guards_still_find_their_object_whole) {
  struct Room : Object {
    Log* log;
    std::string name = "room";
    explicit Room(Log* log) : log(log) {}
    ~Room() override { log->push_back("gone"); }
    Task wait() {
      Guard undo([this] { log->push_back("undone in the " + name); });
      co_await next_frame();
    }
  };
  Log log;
  auto room = make<Room>(&log);
  room->wait();
  room.reset();
  EXPECT_EQ(log, (Log{"undone in the room", "gone"}));
}

namespace {
Task wait_for_all(Object&, Later<int> reply) {
  co_await next_frame();
  co_await seconds(1000);
  co_await reply;
}
}  // namespace

// A crowd that waits costs what it does one by one. Were it sought in a list each time, this would take many seconds.
TEST(Task, thousands_come_and_go_at_once) {
  constexpr int MANY = 30'000;
  const std::clock_t began = std::clock();
  Later<int> reply;
  Object one;
  std::vector<Own<Object>> crowd;
  for (int i = 0; i < MANY; i++) {
    crowd.push_back(make<Object>());
    wait_for_all(*crowd.back(), reply);
    wait_for_all(one, reply);
  }
  for (int i = 0; i < MANY / 3; i++) crowd[size_t(i)].reset();  // while they wait for the frame
  frames(1);
  for (int i = MANY / 3; i < MANY / 3 * 2; i++) crowd[size_t(i)].reset();  // for the time
  frames(1, 2000);
  for (int i = MANY / 3 * 2; i < MANY; i++) crowd[size_t(i)].reset();  // for the reply
  reply.resolve(1);
  one.end_tasks();
  EXPECT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, 0.5 * scratch::slowdown());
}

TEST(Task, ended_in_its_own_code_it_stops_at_the_next_wait) {
  Log log;
  Object owner;
  Task kept = end_myself(owner, log);
  EXPECT_TRUE(kept.done());
  EXPECT_EQ(log, (Log{"still here", "undone"}));
  frames(2);
  EXPECT_EQ(log.size(), 2u);
}

TEST(Task, who_waits_for_a_cut_task_ends_as_well) {
  Log log;
  auto page = make<Page>(log), other = make<Page>(log);
  Task waiter = wait_for(*page, *other, log);
  other.reset();
  EXPECT_EQ(log, (Log{"waiter undone"}));
  EXPECT_TRUE(waiter.done());
}

TEST(Task, runs_on_when_who_waited_is_gone) {
  Log log;
  auto page = make<Page>(log), other = make<Page>(log);
  wait_for(*page, *other, log);
  page.reset();
  EXPECT_EQ(log, (Log{"waiter undone"}));
  frames(11);  // the inner task comes to its end, and nobody asks
  EXPECT_EQ(log.size(), 1u);
}

namespace {
Task wait_for_given(Object&, Task task, Log& log) {
  Guard undo([&log] { log.push_back("waiter undone"); });
  co_await std::move(task);
  log.push_back("went on");
}
}  // namespace

TEST(Task, can_be_waited_for_after_it_ended) {
  Log log;
  Object owner;
  auto page = make<Page>(log);
  wait_for_given(owner, page->wait_frames(0), log);
  EXPECT_EQ(log, (Log{"done", "undone", "went on", "waiter undone"}));
  log.clear();
  Task cut = page->wait_frames(1);
  page.reset();
  wait_for_given(owner, std::move(cut), log);  // it will never answer
  EXPECT_EQ(log, (Log{"undone", "waiter undone"}));
}

TEST(Task, actions_may_wait_or_not) {
  Log log;
  Object owner;
  Action none, plain = [&log] { log.push_back("plain"); }, waiting = [&] { return add_up(owner, log); };
  EXPECT_FALSE(none);
  none();
  plain();
  EXPECT_TRUE(waiting().done());
  EXPECT_EQ(log, (Log{"plain", "3", "undone"}));
}

TEST(Later, tells_all_in_order_and_only_once) {
  Log log;
  Object owner;
  auto page = make<Page>(log);
  Later<int> reply;
  wait_for_reply(owner, reply, log);
  wait_for_reply(*page, reply, log);
  reply.then([&](int n) { log.push_back("then " + std::to_string(n)); page.reset(); });
  reply.resolve(1);
  reply.resolve(2);
  EXPECT_EQ(log, (Log{"then 1", "got 1"}));
}

TEST(Signal, calls_those_who_were_there_in_order) {
  Log log;
  auto page = make<Page>(log), second = make<Page>(log);
  Signal<int> signal;
  signal.connect([&](int n) {
    log.push_back("first " + std::to_string(n));
    second.reset();
    signal.connect([&](int) { log.push_back("late"); });
  });
  signal.connect(*second, [&](int) { log.push_back("second"); });
  signal.connect(*page, [&](int) { log.push_back("page"); });
  signal.once([&](int) { log.push_back("once"); signal.emit(9); });
  wait_for_press(*page, signal, log);
  signal.emit(1);
  EXPECT_EQ(log, (Log{"first 1", "page", "once", "first 9", "page", "pressed", "late"}));
}

TEST(Signal, outlives_its_sender) {
  Log log;
  auto page = make<Page>(log);
  page->pressed.connect([&](int) { page.reset(); });
  page->pressed.connect([&](int n) { log.push_back("after " + std::to_string(n)); });
  page->pressed.emit(3);
  EXPECT_EQ(log, Log{"after 3"});
}

TEST(Handle, answers_null_once_the_object_is_on_its_way_out) {
  Log log;
  auto page = make<Page>(log);
  Handle<Page> handle = *page, never;
  Handle<Object> as_object = handle;
  uint64_t id = page->id();
  EXPECT_EQ(handle.get(), page.get());
  page->forget();
  EXPECT_FALSE(handle);
  EXPECT_FALSE(as_object);
  EXPECT_FALSE(Handle<Page>(*page));  // too late for a new one
  EXPECT_TRUE(handle.any().was_set());
  EXPECT_FALSE(never.any().was_set());
  page = make<Page>(log);
  EXPECT_FALSE(handle);
  EXPECT_NE(page->id(), id);
}

TEST(Frame, timers_run_in_time_and_stop_with_their_owner) {
  Log log;
  Object owner;
  auto page = make<Page>(log);
  int ticks = 0, other = 0;
  after(owner, 0.25, [&] { log.push_back("b"); });
  after(owner, 0.15, [&] { log.push_back("a"); });
  after(owner, 0, [&] { log.push_back("now"); });
  after(*page, 0.15, [&] { log.push_back("never"); });
  every(owner, 0.01, [&] { ticks++; });  // at most once a frame
  int timer = every(owner, 0.1, [&] { if (++other == 2) stop_timer(timer); });
  page.reset();
  frames(1);
  EXPECT_EQ(log, Log{"now"});
  frames(9);
  EXPECT_EQ(log, (Log{"now", "a", "b"}));
  EXPECT_EQ(ticks, 10);
  EXPECT_EQ(other, 2);
}

TEST(Frame, a_timer_can_stop_another_that_just_ran) {
  Object owner;
  int ran = 0;
  int first = every(owner, 0.1, [&] { ran++; });
  every(owner, 0.1, [&] { stop_timer(first); });
  frames(5);
  EXPECT_EQ(ran, 1);
}

TEST(Frame, stopped_timers_leave_the_others_in_their_order) {
  Log log;
  Object owner;
  std::vector<int> numbers;
  for (int i = 0; i < 1000; i++) numbers.push_back(after(owner, 0.1 * (i * 7 % 10 + 1), [&log, i] { log.push_back(std::to_string(i)); }));
  for (int i = 0; i < 1000; i++) if (i % 11 != 10 || i > 43) stop_timer(numbers[size_t(i)]);
  frames(12);
  EXPECT_EQ(log, (Log{"10", "43", "32", "21"}));
}

#ifndef NDEBUG
TEST(Frame, what_asks_for_its_end_again_and_again_is_stopped_with_a_sentence) {
  std::function<void()> again = [&] { at_frame_end([&] { again(); }); };
  EXPECT_DEATH((journal::listen(nullptr), again(), frame::finish()), "it waits with next_frame");
}
#endif

TEST(Frame, the_end_of_a_frame_keeps_its_order) {
  Log log;
  auto page = make<Page>(log);
  at_frame_end([&] { log.push_back("a"); at_frame_end([&] { log.push_back("added"); }); page.reset(); });
  at_frame_end(*page, [&] { log.push_back("never"); });
  at_frame_end([&] { log.push_back("b"); });
  frame::begin(0.1);
  EXPECT_EQ(log, Log{});
  frame::finish();
  EXPECT_EQ(log, (Log{"a", "b", "added"}));
}
