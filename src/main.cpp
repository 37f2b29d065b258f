#include "base/edition.h"
#include "base/files.h"
#include "base/must.h"
#include "base/package.h"
#include "engine/app.h"
#include "engine/system/window.h"
#include "game/look/ui_fonts.h"
#include "game/start/entry_scene.h"
#include "game/start/preview.h"

namespace {

// Who started the game by a click sees no log.
int cannot_play(const char* why) {
  machine::tell("Trelvo", why);
  return 1;
}

}  // namespace

int main(int count, char** words) {
  edition().read_arguments(count, words);
  App app;
  package::open(count > 0 ? words[0] : nullptr);
  if (!ui_fonts::regular().has('A')) return cannot_play("Some of the game's files are missing. Please install it again.");
  // Two games over one save would each write only what happened in their own.
  bool alone = edition().test_mode || edition().has("--preview") || files::hold(files::user("running"));
  if (!alone) return cannot_play("Trelvo is running already.");
  EntryScene::read_ahead();
  bool seen = app.open("Trelvo");
  if (!seen && !edition().test_mode) return cannot_play("Trelvo cannot draw here: it needs a screen and a graphics driver with OpenGL ES 3.\nInstalling the newest driver often helps.");
  return app.run([]() -> Own<Item> {
    if (edition().has("--preview")) return make<Preview>();
    return make<EntryScene>();
  });
}
