#include "base/edition.h"
#include "base/package.h"
#include "engine/app.h"
#include "engine/system/machine.h"
#include "engine/system/plain_box.h"
#include "game/look/ui_fonts.h"
#include "game/start/entry_scene.h"
#include "game/start/first_words.h"
#include "game/start/preview.h"
#include "game/start/runs_already.h"

namespace {

// Who started the game by a click sees no log.
int cannot_play(const char* english, const char* thai) {
  first_words::choose_language();
  const bool letters = ui_fonts::regular().has('A'), own_box = edition().system == "Linux";  // boxes of X11 have no Thai letters
  const std::string words = letters || !own_box ? both(english, thai).shown() : english;
  machine::tell("Trelvo", words, letters && own_box ? plain_box::draw(words, both("OK", "ตกลง").shown(), ui_fonts::regular()) : Image());
  return 1;
}

}  // namespace

int main(int count, char** words) {
  edition().read_arguments(count, words);
  App app;
  package::open(count > 0 ? words[0] : nullptr);
  if (!ui_fonts::regular().has('A')) return cannot_play("Some of the game's files are missing. Please install it again.", "ไฟล์บางส่วนของเกมหายไป กรุณาติดตั้งเกมใหม่");
  EntryScene::read_ahead();
  const bool seen = app.open("Trelvo");
  const bool saves = !edition().test_mode && !edition().has("--preview"), second = saves && RunsAlready::elsewhere();
  if (!seen && second) return cannot_play("Trelvo is already running.", "Trelvo เปิดอยู่แล้ว");
  if (!seen && !edition().test_mode) {
    return cannot_play("Trelvo cannot draw here: it needs a screen and a graphics driver with OpenGL ES 3.\nInstalling the newest driver often helps.",
                       "Trelvo แสดงภาพบนเครื่องนี้ไม่ได้: ต้องมีจอภาพและไดรเวอร์การ์ดจอที่รองรับ OpenGL ES 3\nการติดตั้งไดรเวอร์รุ่นล่าสุดมักช่วยได้");
  }
  return app.run([second]() -> Own<Item> {
    if (second) return make<RunsAlready>();
    if (edition().has("--preview")) return make<Preview>();
    return make<EntryScene>();
  });
}
