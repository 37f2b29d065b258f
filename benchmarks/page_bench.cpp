// What a page costs when it opens, and what measuring its texts costs. Neither needs a window.
#include <benchmark/benchmark.h>
#include "base/package.h"
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tree.h"

namespace {

const char* const ENGLISH[] = {"Hold the wall", "Upgrade", "Rusty Blade", "Sells for", "Opens at level", "The camp is quiet tonight", "Attack speed", "Claim all"};
const char* const THAI[] = {"ป้องกันกำแพง", "อัปเกรด", "ดาบสนิมเก่า", "ขายได้ในราคา", "เปิดเมื่อถึงเลเวล", "คืนนี้ค่ายเงียบสงบ", "ความเร็วโจมตี", "รับทั้งหมด"};

Text words(int i) { return exact(std::string(i % 2 ? THAI[i / 2 % 8] : ENGLISH[i / 2 % 8]) + " " + std::to_string(i)); }

ThemePtr theme() {
  auto theme = std::make_shared<Theme>();
  BoxStyle box = BoxStyle::flat({1, 1, 1, 0.8}, 12);
  box.border = {0.8, 0.7, 0.5, 1}, box.border_width = 1.5, box.margin = 8;
  for (const char* look : {"normal", "hover", "pressed", "disabled"}) theme->set("Button", look, box);
  return theme;
}

// A hundred cards of a panel, a button, a title, a wrapped text and a number: 500 controls. Every round has texts that
// were never seen before, as the numbers on a page are.
void build(Control& page, int round) {
  BoxStyle card_style = BoxStyle::flat({1, 0.98, 0.94, 1}, 14);
  card_style.shadow = {0, 0, 0, 0.2}, card_style.shadow_size = 6;
  for (int i = 0; i < 100; i++) {
    Panel& card = page.add<Panel>(card_style);
    card.place({i % 10 * 128, i / 10 * 72, 120, 68});
    card.add<Label>(words(i), 14).place({6, 4, 108, 20});
    Label& text = card.add<Label>(words(i + 3), 11);
    text.wrap = true, text.most_lines = 2, text.ellipsis = true;
    text.place({6, 22, 108, 28});
    card.add<Label>(exact(std::to_string(round * 1000 + i)), 12).place({6, 50, 40, 16});
    Button& button = card.add<Button>(words(i % 8), 12);
    button.place({50, 46, 64, 20});
    for (Look look : {Look::NORMAL, Look::HOVER, Look::PRESSED}) button.set_style(look, card_style);
  }
}

// Layout and every text as it will be drawn.
void measure(Tree& tree, Control& page) {
  tree.lay_out();
  page.each([](Node& node) {
    if (auto* label = dynamic_cast<Label*>(&node)) benchmark::DoNotOptimize(label->block());
  });
}

// `before` happens ahead of each page and is not measured.
void build_pages(benchmark::State& state, void (*before)()) {
  package::open("");
  Tree tree;
  Control& hub = tree.root().add<Control>();
  hub.theme = theme();
  int round = 0;
  for (auto _ : state) {
    state.PauseTiming();
    before();
    state.ResumeTiming();
    Control& page = hub.add<Control>();
    page.size = {1280, 720};
    build(page, ++round);
    measure(tree, page);
    state.PauseTiming();
    page.remove();
    tree.advance(1.0 / 60);
    state.ResumeTiming();
  }
}

void page_build_500(benchmark::State& state) { build_pages(state, [] {}); }
BENCHMARK(page_build_500)->Unit(benchmark::kMillisecond);

// The same for the first page of a session: nothing is remembered yet.
void page_build_500_first(benchmark::State& state) {
  build_pages(state, [] {
    auto faces = default_font().faces();
    default_font().set_faces({faces[0]});  // forgets every text that was set
    default_font().set_faces(faces);
  });
}
BENCHMARK(page_build_500_first)->Unit(benchmark::kMillisecond);

void text_measure(benchmark::State& state) {
  package::open("");
  int i = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(text_width(words(i % 1000), default_font(), 12 + i % 8));
    i++;
  }
}
BENCHMARK(text_measure)->Unit(benchmark::kMicrosecond);

void text_measure_new(benchmark::State& state) {
  package::open("");
  int i = 0;
  for (auto _ : state) benchmark::DoNotOptimize(text_width(words(i += 2), default_font(), 17));
}
BENCHMARK(text_measure_new)->Unit(benchmark::kMicrosecond);

// Frames of a page that nobody touches.
void page_rest_500(benchmark::State& state) {
  package::open("");
  Tree tree;
  Control& page = tree.root().add<Control>();
  build(page, 0);
  tree.advance(1.0 / 60);
  for (auto _ : state) tree.advance(1.0 / 60);
}
BENCHMARK(page_rest_500)->Unit(benchmark::kMillisecond);

// The same for a long list of rows that place themselves, as chats and rankings are.
void list_rest_100(benchmark::State& state) {
  package::open("");
  Tree tree;
  Scroll& list = tree.root().add<Scroll>();
  list.size = {600, 400};
  Column& rows = list.content().add<Column>(6);
  rows.size.x = 590;
  for (int i = 0; i < 100; i++) {
    FittedPanel& row = rows.add<FittedPanel>(BoxStyle::flat(WHITE, 8));
    Row& parts = row.add<Row>(8);
    parts.add<Label>(words(i), 14);
    Column& middle = parts.add<Column>(2);
    middle.expands = true;
    middle.add<Label>(words(i + 1), 12);
    middle.add<RichLabel>(words(i + 2), 12).fits_content = true;
    parts.add<Button>(words(i + 3), 12);
  }
  tree.advance(1.0 / 60);
  for (auto _ : state) tree.advance(1.0 / 60);
}
BENCHMARK(list_rest_100)->Unit(benchmark::kMillisecond);

}  // namespace
