// Words that grow on a small window.
#include "engine/system/window.h"
#include "game/look/larger_print.h"
#include "engine/controls/label.h"
#include "game/look/game_canvas.h"
#include "stage/stage.h"

namespace {

struct Sheet {
  Stage stage;
  Control& page = stage.add<Control>();
  // The order counts: the window gets its size, a frame lets the stage take it in, and only then
  // can fit scale the page to it. Places written afterwards are in canvas units.
  explicit Sheet(Vec2 window) {
    Window::current().set_size(window);
    stage.run();
    game_canvas::fit(page, stage.tree());
    page.size = game_canvas::SIZE;
  }
  Label& write(const char* words, Rect at) {
    Label& label = page.add<Label>(exact(words), 12);
    label.place(at);
    return label;
  }
};

}  // namespace

TEST(LargerPrint, grows_into_free_room_only) {
  Sheet phone({844, 390});
  Label& free = phone.write("Free", {0, 0, 200, 20});
  Label& narrow = phone.write("A narrow box", {0, 100, 0, 20});
  // One unit more than the words need leaves no room to grow. Beside has a box of 300, but its
  // neighbour begins 2 units after its words.
  narrow.size.x = text_width(narrow.text, narrow.font(), 12) + 1;
  Label& left = phone.write("Beside", {0, 200, 300, 20});
  phone.write("another", {text_width(left.text, left.font(), 12) + 2, 200, 100, 20});
  larger_print::grow(phone.page);
  // Text size times global scale is the size on the window itself, which is what the eye gets.
  EXPECT_GE(float(free.text_size) * free.global().scale().y, 9.8f);
  EXPECT_EQ(narrow.text_size, 12);
  EXPECT_EQ(left.text_size, 12) << "its box is wide, but somebody else writes there";
}

TEST(LargerPrint, leaves_rows_alike) {
  Sheet phone({844, 390});
  Label& brief = phone.write("HP", {0, 0, 70, 20});
  // The longer caption reaches the edge of its 70 first and holds HP back at the same size.
  Label& longer = phone.write("Crit Dam.", {0, 40, 70, 20});
  larger_print::grow(phone.page);
  EXPECT_EQ(brief.text_size, longer.text_size);
}

TEST(LargerPrint, changes_nothing_on_a_desktop) {
  Sheet desktop({1280, 720});
  Label& free = desktop.write("Free", {0, 0, 200, 20});
  larger_print::grow(desktop.page);
  EXPECT_EQ(free.text_size, 12);
}
