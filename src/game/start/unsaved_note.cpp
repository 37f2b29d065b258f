#include "game/start/unsaved_note.h"
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/system/page.h"
#include "game/look/game_canvas.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/start/pill_note.h"
#include "game/start/startup_loading.h"

namespace unsaved_note {
namespace {

constexpr const char *NAME = "UnsavedNote", *OBJECT = "TrelvoSaves";
constexpr const char *UNREADABLE = "unreadable", *TRIAL = "trial";  // nothing will change these
constexpr const char* DISK = "disk";
constexpr double READ = 15;                     // seconds of sight: by then the player knows, and wants to see what lies beneath
constexpr double BETWEEN_TRIES = 5;             // also seconds
constexpr size_t ROOM = 2'000'000;              // bytes: a save and its backup fit into it
constexpr int LAYER = 110;
constexpr PillNote::Colors COLORS{rgb(0xfff4e2), rgb(0x9a4a16), rgb(0xe9a25c)};
// On a small window it stands between a page's title and the way back: in two lines, and once they have been read, in two words.
constexpr PillNote::Print LARGE{25, 54, 0, {0.5, 0}, 20}, SMALL{29, 36, 5, {0.5, 0}, 8};
constexpr float SHORT = 400;                    // words that need no second line

Text words(const std::string& trouble) {
  if (trouble == TRIAL) return both("This is a trial version of the game. You can play, but nothing will be kept.", "นี่คือเกมรุ่นทดลอง เล่นได้ แต่จะไม่มีการบันทึก");
  if (trouble == UNREADABLE) return both("Your browser does not let the game save. You can play, but nothing will be kept.", "เบราว์เซอร์ไม่ให้เกมบันทึก เล่นต่อได้ แต่ความคืบหน้าจะหายไปเมื่อปิดเกม");
  if (trouble == DISK) return both("Not saved: your disk is full or write-protected. Please free some space.", "ยังไม่ได้บันทึก: ดิสก์เต็มหรือเขียนไม่ได้ กรุณาเพิ่มพื้นที่ว่าง");
  if (trouble == "full")
    return both("Not saved yet: your browser has no room left. Please free some space; the game will try again.",
        "ยังไม่ได้บันทึก: เบราว์เซอร์ไม่มีที่ว่างแล้ว กรุณาลบไฟล์ที่ไม่ใช้เพื่อเพิ่มที่ว่าง เกมจะลองใหม่เอง");
  return both("Not saved yet. Please leave this page open; the game will try again.", "ยังไม่ได้บันทึก กรุณาเปิดหน้านี้ไว้ เกมกำลังลองใหม่");
}

class Note;
ModuleState<Handle<Note>> listening;            // to the disk

class Note : public PillNote {
 public:
  Note() : PillNote(LAYER, "UnsavedWords", COLORS) {}

 protected:
  void enter() override {
    PillNote::enter();
    locale::changed().connect(*this, [this] { if (shows()) show(std::exchange(trouble_, "")); });  // told anew, as its lines are cut by hand
    Page* page = Page::current();
    if (!page) return listen_to_disk();
    page->set_callback(OBJECT, "told", [self = Handle(*this)](const Value& arguments) { if (self) self->show(arguments[0].text()); });
    show(edition().test_mode ? TRIAL : page->run("TrelvoSaves.trouble").text());
  }

 private:
  void listen_to_disk() {
    *listening = Handle(*this);
    files::refused = [](const std::string& path) { if (*listening) (*listening)->refused(path); };
    every(*this, BETWEEN_TRIES, [this] { if (shows() && (clocks::running() > refused_at_ + READ || takes_files())) show(""); });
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
    if (std::exchange(trouble_, trouble) == trouble) return;
    told_++;
    if (trouble.empty()) return hide();
    write(words(trouble));
    read(told_);
  }
  void write(const Text& words) {
    const bool small = game_canvas::is_small(tree());
    const Font& font = ui_fonts::regular();
    const float all = text_width(words, font, SMALL.words);
    if (small && all >= SHORT) say(exact(thai_wrap::lines(words, font, SMALL.words, all * 0.56f, 2)), SMALL);
    else say(words, small ? SMALL : LARGE);
  }
  // By then nothing more than a reminder is needed, and of what nobody can change not even that.
  Task read(int telling) {
    if (auto* screen = tree().root().child<StartupLoading>(StartupLoading::START)) {  // it lies over everything
      const Later<bool> over = screen->over;
      co_await over;
    }
    co_await seconds(READ);
    if (telling != told_) co_return;
    if (trouble_ == UNREADABLE || trouble_ == TRIAL) hide();
    else if (game_canvas::is_small(tree())) write(both("Not saved", "ยังไม่ได้บันทึก"));
  }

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
