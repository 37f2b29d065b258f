#include "game/start/preview.h"
#include <cstdio>
#include "base/edition.h"
#include "base/files.h"
#include "base/journal.h"
#include "engine/canvas/surface.h"
#include "engine/system/machine.h"
#include "engine/tree/tree.h"
#include "game/look/game_canvas.h"

namespace {

constexpr Vec2 CANVAS = game_canvas::SIZE;
constexpr Color INK = rgb(0x394247), FAINT_INK = rgb(0x747c80);

BoxStyle box(Color fill, Color border = WHITE.alpha(0.78)) {
  BoxStyle style = BoxStyle::flat(fill, 12);
  style.border = border;
  style.border_width = 2;
  return style;
}

}  // namespace

// ---- building ----

PictureArea& Preview::picture(Node& parent, const char* file, Rect at, bool stretch) {
  PictureArea& picture = parent.add<PictureArea>(pictures::load(std::string("assets/quillet_v1/") + file), stretch ? Canvas::STRETCH : Canvas::CONTAIN);
  picture.place(at);
  return picture;
}

Label& Preview::label(Node& parent, Text text, Rect at, int size) {
  Label& label = parent.add<Label>(std::move(text), size, INK);
  label.place(at);
  return label;
}

Panel& Preview::panel(Node& parent, Rect at) {
  Panel& panel = parent.add<Panel>(box(WHITE.alpha(0.82)));
  panel.place(at);
  return panel;
}

Button& Preview::button(Node& parent, Text text, Rect at, Action action) {
  Button& button = parent.add<Button>(std::move(text));
  button.place(at);
  button.set_style(Look::NORMAL, box(WHITE.alpha(0.82)));
  button.set_style(Look::HOVER, box(WHITE.alpha(0.92)));
  for (Look look : {Look::PRESSED, Look::HOVER_PRESSED}) button.set_style(look, box({0.92, 0.92, 0.92, 0.86}));
  button.set_style(Look::DISABLED, box(WHITE.alpha(0.56)));
  button.set_style(Look::FOCUS, box(CLEAR, INK));
  for (Look look : ALL_LOOKS) button.set_ink(look, look == Look::DISABLED ? FAINT_INK : INK);
  if (action) button.pressed.connect(*this, [action] { action(); });
  else button.disabled = true;
  return button;
}

void Preview::enter() {
  size = CANVAS;
  tree().watch_keys(*this, [this](const InputEvent& event) {
    if (event.key != Key::ESCAPE || event.repeated) return false;
    if (modal_) close_modal();
    else menu();
    return true;
  });
  game_canvas::keep_fitted(*this, tree());
  build_field();
  build_top();
  build_hero_bar();
  if (edition().has("--smoke-test")) smoke_test();
  else if (edition().has("--capture-preview")) capture();
}

void Preview::build_field() {
  add<ColorArea>(rgb(0xb9856b)).place({0, 600, 1280, 120});  // the ground goes on below the hero's bar
  picture(*this, "background.png", {0, 0, 1280, 600}, true);
  picture(*this, "ground.png", {0, 350, 1280, 240}, true);
  picture(*this, "bunker.png", {-10, 290, 430, 290});
  hero_ = &named("PreviewHero", picture(*this, "hero.png", {148, 247, 184, 168}));
  hero_->visible = false;
  for (int i = 0; i < 4; i++) picture(*this, "zombie.png", {750 + 100 * i, 406 + 26 * (i % 2), 94, 110});
  picture(*this, "boss.png", {1092, 313, 170, 200});
  plus_ = &named("PreviewPlus", button(*this, "+", {210, 306, 64, 64}, [this] { selection(); }));
}

void Preview::build_top() {
  panel(*this, {16, 14, 1248, 64});
  button(*this, "Menu", {28, 24, 104, 44}, [this] { menu(); });
  button(*this, "Inventory", {144, 24, 140, 44}, [this] { inventory(); });
  label(*this, "BUNKER", {310, 30, 100, 32}, 18);
  picture(*this, "ui/bar_health.svg", {414, 34, 340, 20}, true);
  label(*this, exact("100%"), {768, 28, 80, 36});
  label(*this, "WAVE 1 / 4", {920, 28, 164, 36});
  label(*this, exact("05:00"), {1148, 26, 100, 40}, 26);
  panel(*this, {404, 92, 472, 42});
  label(*this, "LAYOUT PREVIEW / Combat not enabled", {425, 98, 450, 30}, 18);
}

void Preview::build_hero_bar() {
  panel(*this, {16, 570, 1248, 136});
  picture(*this, "ui/slot.svg", {28, 582, 110, 110});
  portrait_ = &named("PreviewPortrait", picture(*this, "portrait.png", {36, 590, 94, 94}));
  portrait_->visible = false;
  hero_title_ = &label(*this, "NO HERO", {154, 582, 224, 34}, 24);
  label(*this, "LV 1 / 30", {154, 620, 200, 28}, 18);
  picture(*this, "ui/bar_health.svg", {154, 656, 214, 14}, true);
  picture(*this, "ui/bar_track.svg", {154, 680, 214, 10}, true);
  label(*this, "STATS / NOT SET", {400, 586, 260, 28}, 18);
  label(*this, "ATK --   DEF --   HP --\nCRIT --   CRIT DMG --", {400, 626, 280, 60}, 18);
  label(*this, "SKILLS / COMING LATER", {706, 581, 360, 24}, 15);
  float x = 704;
  for (const char* key : {"Q", "W", "E", "R"}) {
    button(*this, exact(key), {x, 610, 78, 78}, {});
    x += 94;
  }
  button(*this, "Change hero", {1094, 618, 154, 48}, [this] { selection(); });
}

// ---- its pages ----

Panel& Preview::open_modal(Text title) {
  close_modal();
  Control& frame = named("PreviewModal", add<Control>());
  frame.cover_parent();
  frame.pointer = Pointer::STOP;
  frame.add<ColorArea>(Color(0.04, 0.09, 0.14, 0.8)).cover_parent();
  Panel& body = panel(frame, {410, 146, 460, 404});
  label(body, std::move(title), {24, 16, 350, 38}, 26);
  named("PreviewClose", button(body, "X", {390, 14, 48, 44}, [this] { close_modal(); }));
  modal_ = frame;
  return body;
}

void Preview::close_modal() {
  if (modal_) modal_->remove();
  modal_ = {};
}

void Preview::selection() {
  Panel& body = open_modal("SELECT HERO");
  picture(body, "portrait.png", {142, 70, 176, 176});
  label(body, "RIFLE HERO / LV 1", {120, 260, 280, 30}, 22);
  label(body, "One hero slot - visual preview", {90, 302, 340, 28}, 17);
  named("PreviewDeploy", button(body, "Deploy hero", {114, 348, 232, 44}, [this] { deploy(); })).take_focus();
}

void Preview::deploy() {
  hero_->visible = portrait_->visible = true;
  plus_->visible = false;
  hero_title_->text = "RIFLE HERO";
  close_modal();
}

void Preview::reset() {
  hero_->visible = portrait_->visible = false;
  plus_->visible = true;
  hero_title_->text = "NO HERO";
  close_modal();
}

void Preview::menu() {
  Panel& body = open_modal("MENU");
  label(body, "Quillet - layout preview\nNo combat or progression yet.\nESC closes this window.", {28, 90, 400, 120}, 21);
  button(body, "Reset hero selection", {70, 236, 320, 48}, [this] { reset(); });
  button(body, "Back to preview", {70, 308, 320, 48}, [this] { close_modal(); });
}

void Preview::inventory() {
  Panel& body = open_modal("INVENTORY");
  label(body, "Empty - inventory logic comes later", {28, 84, 410, 30}, 18);
  for (int i = 0; i < 8; i++) picture(body, "ui/slot.svg", {40 + 98 * (i % 4), 142 + 102 * (i / 4), 84, 84});
}

// ---- by itself ----

Task Preview::smoke_test() {
  bool good = true;
  auto check = [&good](bool holds, const char* what) {
    if (holds) return;
    good = false;
    std::printf("SMOKE FAIL: %s\n", what);
  };
  auto empty = [this] { return !hero_->visible && plus_->visible; };
  check(empty(), "no hero stands there at first");
  plus_->press();
  check(bool(modal_), "the plus opens the selection");
  deploy();
  check(hero_->visible && portrait_->visible && !plus_->visible, "the hero is deployed");
  inventory();
  check(bool(modal_), "the inventory opens");
  menu();
  reset();
  check(empty() && !modal_, "all is as at first");
  co_await next_frame();
  if (good) std::printf("SMOKE PASS: selection, deploy, inventory, menu, reset\n");
  machine::quit(good ? 0 : 1);
}

Task Preview::capture() {
  deploy();
  Surface& picture = add<Surface>(CANVAS);
  std::vector<Node*> parts;
  for (const auto& child : children()) if (child.get() != &picture && !child->gone()) parts.push_back(child.get());
  for (Node* part : parts) part->move_to(picture);
  const Later<Image> reading = picture.read();
  const Image image = co_await reading;
  std::string file = files::user("quillet_preview.png");
  bool saved = !image.empty() && image.save_png(file);
  if (saved) std::printf("CAPTURE: %s\n", file.c_str());
  else journal::warn("No picture of the preview could be made");
  machine::quit(saved ? 0 : 1);
}
