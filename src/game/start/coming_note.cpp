#include "game/start/coming_note.h"
#include "base/maths.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/hub/game.h"
#include "game/look/ui_fonts.h"
#include "game/start/web_extra.h"
#include "game/start/window_sheet.h"

namespace coming_note {
namespace {

constexpr const char* NAME = "ComingNote";
constexpr int LAYER = 109;
constexpr double LOOKS = 0.2;                   // seconds between two looks
// Below the page, where that leaves room; on a small window between its title and the way back.
struct Print { int words; float high; Vec2 anchor; float top; };
constexpr Print LARGE{25, 50, {0.5, 1}, -62}, SMALL{29, 56, {0.5, 0}, 14};
constexpr float MARGIN = 30;
constexpr Color FILL = rgb(0xfffdf8), INK = rgb(0x4a3b22), EDGE = rgb(0xe9c98a);

class Note : public WindowSheet {
 public:
  Note() : WindowSheet(LAYER), box_(named("ComingWords", page().add<Panel>())), label_(box_.add<Label>(Text(), LARGE.words, INK)) {
    BoxStyle style = BoxStyle::flat(FILL, LARGE.high / 2);
    style.border = EDGE;
    style.border_width = 2;
    style.shadow = BLACK.alpha(0.25);
    style.shadow_size = 8;
    style.shadow_offset = {0, 3};
    box_.style = style;
    label_.aligned(Across::CENTRE).cover_parent();
    box_.visible = false;
  }

 protected:
  void enter() override {
    WindowSheet::enter();
    every(*this, LOOKS, [this] { look(); });
  }

 private:
  void look() {
    const auto* game = dynamic_cast<const Game*>(tree().scene());
    const web_extra::Parts parts = game && game->modal ? web_extra::lacking() : web_extra::Parts();
    box_.visible = !parts.empty();
    if (parts.empty()) return;
    const Print& print = game_canvas::is_small(tree()) ? SMALL : LARGE;
    label_.text = fill(both("The pictures are on their way: %d%%", "กำลังโหลดภาพ: %d%%"), maths::round(web_extra::fraction(parts) * 100));
    label_.text_size = print.words;
    const float width = text_width(label_.text, ui_fonts::regular(), print.words) + 2 * MARGIN;
    box_.hold_point(print.anchor, {-width / 2, print.top, width, print.high});
  }

  Panel& box_;
  Label& label_;
};

}  // namespace

void ensure(Tree& tree) { if (!tree.root().child(NAME)) named(NAME, tree.root().add<Note>()); }

}  // namespace coming_note
