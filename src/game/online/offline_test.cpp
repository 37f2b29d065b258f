#include "game/online/offline_test.h"
#include "game/hub/game.h"
#include "game/look/canvas_layer.h"
#include "game/online/sign_in_look.h"
#include "game/run/journey.h"

namespace offline_test {
namespace {

constexpr const char* BANNER = "OfflineTestBanner";
constexpr int ABOVE_ALL = 122;  // also above "please wait"

void add_banner(Game& game) {
  if (game.child(BANNER)) return;
  CanvasLayer& layer = named(BANNER, game.add<CanvasLayer>(ABOVE_ALL));
  Panel& pill = game.panel(layer.canvas(), {370, 3, 540, 24});
  BoxStyle style = BoxStyle::flat({0.78, 0.25, 0.27, 0.92}, 10).rimmed(1);
  style.border = WHITE.alpha(0.9);
  pill.style = style;
  game.label(pill, both("OFFLINE TEST: no server (gold, chat and rankings are not real)",
      "ทดสอบออฟไลน์: ไม่ได้ต่อเซิร์ฟเวอร์ (ทอง แชท อันดับ ไม่ใช่ของจริง)"), {8, 0, 524, 24}, 14, WHITE).aligned(Across::CENTRE);
}

}  // namespace

void add_button(Game& game) {
  Text caption = both("Offline test (developers only)", "ทดสอบออฟไลน์ (เฉพาะนักพัฒนา)");
  const bool small = game.is_small();                  // there the page takes the whole height, and this stands in the other corner
  Button& made = named("LoginOfflineTest", sign_in_look::button(game, *game.modal, caption, small ? Rect(958, 656, 310, 52) : Rect(12, 682, 210, 28), [&game] {
    game.close_modal();
    journey::show_base(game);
    add_banner(game);
  }, small ? 19 : 13));
  made.tint = WHITE.alpha(0.75);
}

void end(Game& game) { if (Node* banner = game.child(BANNER)) banner->remove(); }

}  // namespace offline_test
