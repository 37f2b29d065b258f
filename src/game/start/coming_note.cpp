#include "game/start/coming_note.h"
#include "base/maths.h"
#include "game/hub/game.h"
#include "game/start/pill_note.h"
#include "game/start/web_extra.h"

namespace coming_note {
namespace {

constexpr const char* NAME = "ComingNote";
constexpr int LAYER = 109;
constexpr double LOOKS = 0.2;                   // seconds between two looks
constexpr PillNote::Colors COLORS{rgb(0xfffdf8), rgb(0x4a3b22), rgb(0xe9c98a)};
// Below the page, where that leaves room; on a small window between its title and the way back.
constexpr PillNote::Print LARGE{25, 50, 0, {0.5, 1}, -62}, SMALL{29, 36, 10, {0.5, 0}, 14};

class Note : public PillNote {
 public:
  Note() : PillNote(LAYER, "ComingWords", COLORS) {}

 protected:
  void enter() override {
    PillNote::enter();
    every(*this, LOOKS, [this] { look(); });
  }

 private:
  void look() {
    const auto* game = dynamic_cast<const Game*>(tree().scene());
    const web_extra::Parts parts = game && game->modal ? web_extra::lacking() : web_extra::Parts();
    const int64_t there = maths::round(web_extra::fraction(parts) * 100);
    if (parts.empty() || there == 100) return hide();  // what the browser has kept takes but a moment
    say(fill(both("The pictures are on their way: %d%%", "กำลังโหลดภาพ: %d%%"), there), game_canvas::is_small(tree()) ? SMALL : LARGE);
  }
};

}  // namespace

void ensure(Tree& tree) { if (!tree.root().child(NAME)) named(NAME, tree.root().add<Note>()); }

}  // namespace coming_note
