#include "base/edition.h"
#include "base/files.h"
#include "base/must.h"
#include "base/package.h"
#include "engine/app.h"
#include "engine/system/page.h"
#include "game/start/entry_scene.h"
#include "game/start/preview.h"

int main(int count, char** words) {
  edition().read_arguments(count, words);
#ifdef __EMSCRIPTEN__
  Page::set_current(browser_page());
#endif
  package::open(count > 0 ? words[0] : nullptr);
  // Two games over one save would each write only what happened in their own.
  if (!edition().test_mode && !edition().has("--preview") && !files::hold(files::user("running"))) {
    journal::warn("Trelvo is running already.");
    return 1;
  }
  if (edition().display) EntryScene::read_ahead();
  App app;
  return app.run("Trelvo", []() -> Own<Item> {
    if (edition().has("--preview")) return make<Preview>();
    return make<EntryScene>();
  });
}
