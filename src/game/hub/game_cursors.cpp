#include "game/hub/game_cursors.h"
#include "engine/system/window.h"
#include "engine/tree/tree.h"
#include "game/rules/player_profile.h"

namespace {

constexpr Vec2 TIP{4, 4}, MIDDLE{16, 16};  // which pixel of the picture points

void set(std::initializer_list<Cursor> shapes, const std::string& id) {
  Picture picture = pictures::load("assets/ui/v0842/cursor_" + id + ".png");
  for (Cursor shape : shapes) if (picture) Window::current().set_cursor_picture(shape, picture, id == "normal" ? TIP : MIDDLE);
}

}  // namespace

void GameCursors::enter() { set({Cursor::WAIT, Cursor::BUSY}, "busy"); }

void GameCursors::update(double) {
  std::string id = wanted();
  if (id == current_) return;
  current_ = id;
  set({Cursor::ARROW, Cursor::HAND}, id);
}

std::string GameCursors::wanted() const {
  if (game_.profile->online && game_.profile->online->busy()) return "busy";
  for (Control* control = tree().hovered(); control; control = control->above<Control>()) {
    const std::string& plot = control->marks[PLOT_HOVER].text();
    if (plot == "ready") return "harvest";
    if (plot == "water") return "water";
    if (control->marks.has(PLOT_HOVER)) return "normal";
    if (control->marks[BUSY_CURSOR].flag()) return "busy";
  }
  return "normal";
}
