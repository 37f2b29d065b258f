#include "game/start/unsaved_note.h"
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/system/page.h"
#include "game/look/game_canvas.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/start/startup_loading.h"
#include "game/start/window_sheet.h"

namespace unsaved_note {
namespace {

constexpr const char *NAME = "UnsavedNote", *OBJECT = "TrelvoSaves";
constexpr const char *UNREADABLE = "unreadable", *TRIAL = "trial";  // nothing will change these
constexpr const char* DISK = "disk";
constexpr double READ = 15;                     // seconds of sight: by then the player knows, and wants to see what lies beneath
constexpr double BETWEEN_TRIES = 5;             // also seconds
constexpr size_t ROOM = 2'000'000;              // bytes: a save and its backup fit into it
constexpr int LAYER = 110;
// On a small window it stands between a page's title and the way back: in two lines, and once they have been read, in two words.
struct Print { int words; float line, top; int lines; };
constexpr Print LARGE{25, 54, 20, 1}, SMALL{29, 36, 8, 2};
constexpr float MARGIN = 30, SHORT = 400;
constexpr Color FILL = rgb(0xfff4e2), INK = rgb(0x9a4a16), EDGE = rgb(0xe9a25c);

Text words(const std::string& trouble) {
  if (trouble == TRIAL) return both("This is a trial of the game. You can play, but nothing will be kept.", "นี่คือเกมรุ่นทดลอง เล่นได้ แต่จะไม่มีอะไรถูกเก็บไว้");
  if (trouble == UNREADABLE) return both("Your browser does not let the game save. You can play, but nothing will be kept.", "เบราว์เซอร์ไม่ให้เกมบันทึก เล่นต่อได้ แต่จะไม่มีอะไรถูกเก็บไว้");
  if (trouble == DISK) return both("Not saved: your disk is full or write-protected. Please free some space.", "ยังไม่ได้บันทึก: ดิสก์เต็มหรือเขียนไม่ได้ โปรดเพิ่มพื้นที่ว่าง");
  if (trouble == "full")
    return both("Not saved yet: your browser has no room left. Please free some space; the game will try again.",
        "ยังไม่ได้บันทึก: เบราว์เซอร์ไม่มีที่ว่างแล้ว โปรดลบบางอย่างออก เกมกำลังลองใหม่");
  return both("Not saved yet. Please leave this page open; the game will try again.", "ยังไม่ได้บันทึก โปรดเปิดหน้านี้ไว้ เกมกำลังลองใหม่");
}

class Note;
ModuleState<Handle<Note>> listening;            // to the disk

class Note : public WindowSheet {
 public:
  Note() : WindowSheet(LAYER), box_(named("UnsavedWords", page().add<Panel>())), label_(box_.add<Label>(Text(), LARGE.words, INK)) {
    BoxStyle style = BoxStyle::flat(FILL, LARGE.line / 2);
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
    locale::changed().connect(*this, [this] { if (box_.visible) show(std::exchange(trouble_, "")); });  // told anew, as its lines are cut by hand
    Page* page = Page::current();
    if (!page) return listen_to_disk();
    page->set_callback(OBJECT, "told", [self = Handle(*this)](const Value& arguments) { if (self) self->show(arguments[0].text()); });
    show(edition().test_mode ? TRIAL : page->run("TrelvoSaves.trouble").text());
  }

 private:
  void listen_to_disk() {
    *listening = Handle(*this);
    files::refused = [](const std::string& path) { if (*listening) (*listening)->refused(path); };
    every(*this, BETWEEN_TRIES, [this] { if (box_.visible && (clocks::running() > refused_at_ + READ || takes_files())) show(""); });
  }
  void refused(const std::string& path) {
    refused_ = path;
    refused_at_ = clocks::running();
    show(DISK);
  }
  bool takes_files() const {
    const std::string beside = refused_ + ".room";
    const int error = files::jot(beside, std::string(ROOM, ' '));
    files::remove(beside);
    return error == 0;
  }

  void show(const std::string& trouble) {
    box_.visible = !trouble.empty();
    if (std::exchange(trouble_, trouble) == trouble) return;
    told_++;
    if (trouble.empty()) return;
    write(words(trouble));
    read(told_);
  }
  void write(const Text& words) {
    const Print& print = game_canvas::is_small(tree()) ? SMALL : LARGE;
    const Font& font = ui_fonts::regular();
    const float all = text_width(words, font, print.words);
    const std::string lines = print.lines == 1 || all < SHORT ? words.shown() : thai_wrap::lines(words, font, print.words, all * 0.56f, print.lines);
    label_.text = exact(lines);
    label_.text_size = print.words;
    const float width = text_width(exact(lines), font, print.words) + 2 * MARGIN;
    const float high = print.line * float(1 + std::count(lines.begin(), lines.end(), '\n')) + (print.lines > 1 ? 10 : 0);
    box_.hold_point({0.5, 0}, {-width / 2, print.top, width, high});
  }
  // By then nothing more than a reminder is needed, and of what nobody can change not even that.
  Task read(int telling) {
    if (auto* screen = tree().root().child<StartupLoading>(StartupLoading::START)) {  // it lies over everything
      const Later<bool> over = screen->over;
      co_await over;
    }
    co_await seconds(READ);
    if (telling != told_) co_return;
    if (trouble_ == UNREADABLE || trouble_ == TRIAL) box_.visible = false;
    else if (game_canvas::is_small(tree())) write(both("Not saved", "ยังไม่ได้บันทึก"));
  }

  Panel& box_;
  Label& label_;
  std::string trouble_;
  int told_ = 0;                                // how often it has changed
  std::string refused_;                         // what the disk did not take
  double refused_at_ = 0;
};

}  // namespace

void ensure(Tree& tree) {
  Page* page = Page::current();
  if ((!page || page->has_object(OBJECT)) && !tree.root().child(NAME)) named(NAME, tree.root().add<Note>());
}

}  // namespace unsaved_note
