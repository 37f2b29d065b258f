#include "game/start/runs_already.h"
#include "base/files.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/system/machine.h"
#include "game/look/signs.h"
#include "game/look/ui_fonts.h"
#include "game/start/entry_scene.h"
#include "game/start/first_words.h"

namespace {

constexpr Color INK = rgb(0x394247), RIM = rgb(0xdfe4e8), SKY = rgb(0x8fbfe6), PALE = rgb(0xf1f7fc);

BoxStyle pill(Color fill, Color rim) {
  BoxStyle style = BoxStyle::flat(fill, 30);
  style.border = rim;
  style.border_width = 2;
  return style;
}

void end() { machine::quit(0); }

}  // namespace

RunsAlready::RunsAlready() : WindowSheet(1) { name = "RunsAlready"; }

bool RunsAlready::elsewhere() { return !files::hold(files::user("running")); }

void RunsAlready::watch(Node& game) {
  constexpr double SECONDS = 3;
  every(game, SECONDS, [&game] { if (elsewhere()) game.tree().change_scene([]() -> Own<Item> { return make<RunsAlready>(); }); });
}

void RunsAlready::enter() {
  WindowSheet::enter();
  constexpr double SECONDS = 1;
  every(*this, SECONDS, [this] { if (!elsewhere()) tree().change_scene([]() -> Own<Item> { return make<EntryScene>(); }); });
  first_words::choose_language();
  Control& page = this->page();
  page.add<ColorArea>(WHITE).cover_parent();
  page.add<PictureArea>(pictures::load(signs::LOGO)).hold_point({0.5, 0.5}, {-210, -375, 420, 390});
  Label& words = page.add<Label>(both("Trelvo is already running. Please continue in its window.", "Trelvo เปิดอยู่แล้ว เล่นต่อได้ในหน้าต่างนั้น"), 32, INK);
  words.set_font(ui_fonts::regular());
  words.aligned(Across::CENTRE);
  words.hold_point({0.5, 0.5}, {-700, 70, 1400, 60});

  Button& ok = named("RunsAlreadyOK", page.add<Button>(both("OK", "ตกลง"), 26));
  ok.hold_point({0.5, 0.5}, {-130, 180, 260, 60});
  ok.set_font(ui_fonts::bold());
  for (Look look : ALL_LOOKS) {
    ok.set_style(look, pill(look == Look::NORMAL ? WHITE : PALE, look == Look::NORMAL ? RIM : SKY));
    ok.set_ink(look, INK);
  }
  ok.pressed.connect(end);
  ok.take_focus();
  tree().watch_keys(*this, [](const InputEvent& event) {
    if (event.key == Key::ESCAPE) end();
    return event.key == Key::ESCAPE;
  });
}
