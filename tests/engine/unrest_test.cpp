// Pages that open and close at any moment, with loads, requests, sounds and movements under way: nothing breaks, and
// nothing stays behind. The sanitizers run this too.
#include <gtest/gtest.h>
#include <malloc.h>
#include "base/files.h"
#include "base/random.h"
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "engine/sound/sound.h"
#include "engine/tree/tween.h"
#include "server/loopback_server.h"
#include "stage/sounds.h"
#include "stage/stage.h"

namespace {

constexpr const char* PICTURE = "unrest.png";

// Waits for everything that a page can wait for, and shows what it got.
Task fill_page(Panel& page, std::string url) {
  Label& state = page.add<Label>("Loading");
  co_await seconds(0.05);
  http::Transfer transfer = http::get(url);
  auto reply = co_await transfer;
  state.text = exact(reply.body);
  Later<Picture> load = pictures::request(PICTURE);
  Picture picture = co_await load;
  page.add<PictureArea>(picture).size = {40, 40};
  co_await next_frame();
  state.text = "Ready";
}

struct Unrest : testing::Test {
  Stage stage;
  LoopbackServer server;
  Random random{uint64_t(7 + GTEST_FLAG_GET(random_seed))};  // --gtest_random_seed=5 tries others
  Clip clip = sounds::tone(300, 0.3, 0.2);
  std::vector<http::Transfer> transfers;
  std::vector<Voice> voices;
  bool restless = true;

  Unrest() {
    Image(64, 64, WHITE).save_png(files::user("tones/unrest.png"));  // the folder that sounds::tone has mounted
    server.on("", [this](auto&) {
      LoopbackServer::Answer answer{.body = "Answer", .delay = random.unit() * 0.1};
      answer.silent = restless && random.chance(0.05), answer.close = random.chance(0.2);
      if (restless && random.chance(0.1)) answer.cut_after = 2;
      return answer;
    });
  }
  Item& root() { return stage.tree().root(); }
  Vec2 anywhere() { return {random.real(0, 1280), random.real(0, 720)}; }

  Panel& open_page() {
    Panel& page = named("Page", root().add<Panel>(BoxStyle::flat(WHITE, 12)));
    page.place({random.real(0, 500), random.real(0, 300), 600, 400});
    page.pointer = Pointer::STOP;
    Scroll& list = page.add<Scroll>();
    list.place({0, 60, 300, 300});
    Column& rows = list.content().add<Column>(4);
    for (int i = 0; i < 12; i++) {
      Button& row = rows.add<Button>(fill("Row %d ของ", i));
      row.switches = i % 3 == 0;
      row.pressed.connect([this, page = Handle<Panel>(page), i] {
        if (i % 4 == 1 && page) page->remove();
        if (i % 4 == 2 && page) page->remove_now();
        if (i % 4 == 3) open_page();
      });
      if (i == 5) tween(row).fade(row, 0.3, 0.1).fade(row, 1, 0.1).loop();
    }
    TextField& field = page.add<TextField>("Write");
    field.place({320, 60, 200, 40});
    field.edited.connect([this, &page](const std::string&) { if (random.chance(0.1)) page.remove(); });
    page.add<Slider>(0, 10, 5).place({320, 120, 200, 30});
    page.add<DropDown>(std::vector<DropDown::Entry>{{"One", 1}, {"Two", 2}}).place({320, 170, 200, 40});
    page.pointer_left.connect([this, &page] { if (random.chance(0.1)) page.remove(); });
    tween(page).scale(page, {1, 1}, 0.2, Ease::BACK_OUT);
    fill_page(page, server.url("/page"));
    return page;
  }

  void anything() {
    InputEvent event{.at = anywhere()};
    switch (random.whole(0, 15)) {
      case 0: case 1: open_page(); break;
      case 2: if (auto* page = root().find<Panel>("Page")) page->remove(); break;
      case 3: if (auto* page = root().find<Panel>("Page")) page->remove_now(); break;
      case 4: event.kind = InputEvent::PRESS, event.button = PointerButton::LEFT, stage.send(event); break;
      case 5: event.kind = InputEvent::RELEASE, event.button = PointerButton::LEFT, stage.send(event); break;
      case 6: stage.send(event); break;
      case 7: event.kind = InputEvent::WHEEL, event.wheel = random.chance(0.5) ? 1 : -3, stage.send(event); break;
      case 8: event.kind = InputEvent::TYPED, event.text = random.chance(0.5) ? "ที่" : "a", stage.send(event); break;
      case 9: event.kind = InputEvent::KEY_DOWN, event.key = Key(random.whole(0, int(Key::Z))), event.ctrl = random.chance(0.3), stage.send(event); break;
      case 10: transfers.push_back(http::get(server.url("/loose"))); break;
      case 11: if (!transfers.empty()) transfers[size_t(random.whole(0, int64_t(transfers.size()) - 1))].cancel(); break;
      case 12: if (random.chance(0.3)) transfers.clear(); break;
      case 13: voices.emplace_back("UI"), voices.back().play(clip); break;
      case 14: if (random.chance(0.3)) voices.clear(); break;
      default: if (random.chance(0.05)) server.hang_up(); if (random.chance(0.1)) stage.tree().change_scene([] { return make<Item>(); });
    }
  }
};

TEST_F(Unrest, pages_come_and_go_at_random_moments) {
  for (int step = 0; step < 4000; step++) {
    anything();
    if (random.chance(0.4)) stage.run();
    if (root().children().size() > 12) root().remove_children();
  }
  stage.run();  // a new scene comes with the frame after it was asked for
  root().remove_children();
  for (auto& transfer : transfers) transfer.cancel();
  stage.run(1);
  EXPECT_TRUE(root().children().empty());
  EXPECT_EQ(stage.tree().hovered(), nullptr);
  EXPECT_EQ(stage.tree().focus(), nullptr);
}

TEST_F(Unrest, two_hundred_pages_leave_memory_as_it_was) {
  restless = false;
  auto change = [&](int times) {
    for (int i = 0; i < times; i++) {
      Panel& page = open_page();
      EXPECT_TRUE(stage.wait_for([&] { return stage.shows("Ready"); }));
      page.remove();
      stage.run();
    }
    root().remove_children();
    server.calls.clear();
    stage.run(0.5);
    return int64_t(mallinfo2().uordblks);
  };
  int64_t before = change(60), after = change(200);
  EXPECT_LT(after - before, 100'000) << "bytes more after 200 pages";
}

}  // namespace
