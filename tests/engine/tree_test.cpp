// Nodes live and die with their parents, are found by name while they live, and every frame runs in one order.
#include <gtest/gtest.h>
#include <ctime>
#include "engine/controls/button.h"
#include "engine/tree/tween.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

struct Family : testing::Test {
  Stage stage;
  std::string log;
  Item& root() { return stage.tree().root(); }
  std::string said() { return std::exchange(log, {}); }
  std::string order(const Node& parent) {
    std::string names;
    for (auto& child : parent.children()) names += child->name;
    return names;
  }
};

TEST_F(Family, names_are_found_everywhere_below_but_never_on_their_way_out) {
  Item& page = named("Page", root().add<Item>());
  Item& old = named("Row:ดาบ+1", page.add<Item>().add<Item>());
  Handle<Item> handle(old);
  EXPECT_EQ(root().find("Row:ดาบ+1"), &old);
  EXPECT_EQ(page.child("Row:ดาบ+1"), nullptr);
  EXPECT_EQ(root().find<Button>("Row:ดาบ+1"), nullptr);
  page.remove();
  EXPECT_FALSE(handle);
  EXPECT_EQ(root().find("Row:ดาบ+1"), nullptr);
  Item& fresh = named("Page", root().add<Item>());
  EXPECT_EQ(root().find("Page"), &fresh);
  stage.run();
  EXPECT_EQ(root().children().size(), 1u);
}

TEST_F(Family, children_keep_the_order_they_are_given) {
  for (const char* name : {"a", "b", "c", "d"}) named(name, root().add<Item>());
  auto node = [&](const char* name) -> Node& { return *root().find(name); };
  node("d").put_at(0);
  EXPECT_EQ(order(root()), "dabc");
  node("d").put_after(node("b"));
  EXPECT_EQ(order(root()), "abdc");
  node("c").put_after(node("a"));
  EXPECT_EQ(order(root()), "acbd");
  EXPECT_EQ(node("b").place(), 2);
  node("a").move_to(node("b"));
  EXPECT_EQ(order(root()) + order(node("b")), "cbda");
  Own<Node> kept = node("a").release();
  EXPECT_FALSE(kept->in_tree());
  root().adopt(std::move(kept), 1);
  EXPECT_EQ(order(root()), "cabd");
}

TEST_F(Family, coming_and_going_is_told_parents_first_and_children_first) {
  auto watch = [this](Node& n) -> Node& {
    n.entered.connect([this, &n] { log += "+" + n.name; });
    n.left.connect([this, &n] { log += "-" + n.name; });
    return n;
  };
  auto page = make<Item>();
  watch(named("p", *page));
  Node& child = watch(named("c", page->add<Item>()));
  stage.tree().node_entered.connect(root(), [this](Node& n) { log += "(" + n.name + ")"; });
  Node& added = root().adopt(Own<Node>(page.release()));
  EXPECT_EQ(said(), "+p(p)+c(c)");
  child.left.connect([&] { log += added.in_tree() ? "!" : "?"; });
  added.remove();
  EXPECT_EQ(said(), "") << "it leaves at the end of the frame";
  stage.run();
  EXPECT_EQ(said(), "-c!-p");
}

TEST_F(Family, an_update_may_move_its_own_node_among_its_brothers) {
  struct Sinking : Item {
    int updates = 0;
    void update(double) override {
      updates++;
      put_at(0);
      if (parent()->children().size() < 6) parent()->add<Item>();
    }
  };
  std::vector<Sinking*> all;
  for (int i = 0; i < 3; i++) all.push_back(&root().add<Sinking>());
  stage.run();
  stage.run();
  for (Sinking* one : all) EXPECT_EQ(one->updates, 2);
}

TEST_F(Family, guards_of_a_branch_run_while_all_of_it_is_still_there) {
  Item& page = named("page", root().add<Item>());
  Item& row = named("row", page.add<Item>());
  row.left.connect([this] { log += "left "; });
  [](Item& row, std::string& log) -> Task {
    Guard undo([&] { log += row.parent()->name + (row.in_tree() ? " there " : " gone "); });
    co_await next_frame();
  }(row, log);
  page.remove_now();
  EXPECT_EQ(said(), "page there left ");
}

// A list of thousands of rows, each of which waits for something, is cleared without a pause.
TEST_F(Family, thousands_that_wait_are_removed_at_once) {
  Item& list = root().add<Item>();
  Item& last = list.add<Item>();
  auto wait = [](Item&) -> Task {
    co_await next_frame();
    co_await seconds(1000);
  };
  for (int i = 0; i < 20'000; i++) wait(list.add<Item>());
  stage.run();
  const std::clock_t began = std::clock();
  for (auto& row : list.children()) if (row.get() != &last) row->remove();
  stage.run();
  EXPECT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, 0.25 * scratch::slowdown());
  ASSERT_EQ(list.children().size(), 1u);
  EXPECT_EQ(list.children()[0].get(), &last);
}

TEST_F(Family, what_is_removed_while_others_leave_goes_with_them) {
  Item& list = root().add<Item>();
  Item *a = &list.add<Item>(), *b = &list.add<Item>(), *c = &list.add<Item>();
  Own<Node> kept;
  a->left.connect([&] { log += "a ", b->remove(), kept = c->release(); });
  b->left.connect([&] { log += "b "; });
  c->left.connect([&] { log += "c "; });
  a->remove();
  c->remove();
  stage.run();
  EXPECT_EQ(said(), "a c b ");
  EXPECT_TRUE(list.children().empty());
  kept.reset();
}

TEST_F(Family, a_frame_has_one_order) {
  struct Part : Control {
    std::string* log;
    explicit Part(std::string* log) : log(log) {}
    void update(double) override { *log += "update "; }
    void lay_out_children() override { *log += "layout "; }
  };
  Part& part = root().add<Part>(&log);
  part.add<Control>();
  stage.run();
  said();
  after(part, 0.001, [this] { log += "timer "; });
  tween(part).value(0, 1, 0.001, [this](double) { log += "tween "; });
  at_frame_end(part, [this, &part] { log += "end ", part.add<Node>().left.connect([this] { log += "gone "; }), part.children().back()->remove(); });
  [](Part& part) -> Task { co_await next_frame(); *part.log += "task "; }(part);
  stage.run();
  EXPECT_EQ(said(), "task timer tween update end gone layout ");
}

TEST_F(Family, the_old_scene_has_gone_before_the_new_one_is_built) {
  auto scene = [this](std::string name) {
    return [this, name]() -> Own<Item> {
      log += "build " + name + (root().find("old") ? " beside the old one" : "") + " ";
      auto made = make<Item>();
      made->name = name;
      made->left.connect([this, name] { log += name + " left "; });
      return made;
    };
  };
  Layer& above = named("above", root().add<Layer>(120));
  stage.tree().change_scene(scene("old"));
  stage.run();
  stage.tree().change_scene(scene("new"));
  EXPECT_EQ(stage.tree().scene()->name, "old");
  stage.run();
  EXPECT_EQ(said(), "build old old left build new ");
  EXPECT_EQ(order(root()), "newabove") << "what outlives scenes stays, and lies above";
  EXPECT_TRUE(above.in_tree());
}

// ---- behaviours: what finished controls can do besides ----

struct Glow : Behaviour {
  std::string* log;
  explicit Glow(std::string* log) : log(log) {}
  ~Glow() override { *log += "freed "; }
  void entered() override { *log += "entered "; }
  void left() override { *log += "left "; }
  void update(double) override { updates++; }
  bool input(const InputEvent& e) override { return e.kind == InputEvent::PRESS && e.button == PointerButton::RIGHT && (*log += "right ", true); }
  std::optional<std::string> tip_text(Vec2) const override { return "Glows"; }
  Value drag_data(Vec2) override { return "light"; }
  int updates = 0;
};

TEST_F(Family, a_finished_control_learns_to_do_more) {
  Button& button = named("Lamp", root().add<Button>("Lamp"));
  button.place({100, 100, 100, 50});
  button.tip = "A lamp";
  EXPECT_EQ(button.tip_text({}), "A lamp");
  Glow& glow = button.attach<Glow>(&log);
  EXPECT_EQ(button.behaviour<Glow>(), &glow);
  EXPECT_EQ(button.tip_text({}), "Glows");
  stage.run(0.1);
  EXPECT_EQ(glow.updates, 6);
  stage.press("Lamp", {PointerButton::RIGHT});
  stage.tree().drag_ended.connect([this] { log += "dropped "; });
  stage.drag("Lamp", Vec2(600, 600));
  button.remove();
  stage.run();
  EXPECT_EQ(said(), "entered right dropped left freed ");
}

}  // namespace
