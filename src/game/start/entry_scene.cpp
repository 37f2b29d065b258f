#include "game/start/entry_scene.h"
#include "base/edition.h"
#include "base/game_locale.h"
#include "base/text.h"
#include "engine/controls/panel.h"
#include "engine/system/machine.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/lobby/camp.h"
#include "game/look/signs.h"
#include "game/look/ui_fonts.h"
#include "game/settings/display_mode.h"
#include "game/start/patch_check.h"
#include "game/start/web_extra.h"
#include "game/start/web_keyboard.h"

namespace {
constexpr int LOGO_LAYER = 120;
constexpr double LOGO_HOLD = 1, LOGO_FADE = 0.35;
constexpr double EXTRA_SHARE = 0.6;  // of the loading screen's ring, for content that a browser fetches first

// The logo stands its time, and until the loading screen hides what comes beneath.
Task leave_logo(WindowSheet& cover) {
  co_await seconds(LOGO_HOLD);
  while (true) {
    auto* screen = cover.tree().root().child<StartupLoading>(StartupLoading::START);
    if (!screen || screen->covers()) break;
    co_await next_frame();
  }
  tween(cover).fade(cover, 0, LOGO_FADE).call([&cover] { cover.remove(); });
}

}  // namespace

void EntryScene::read_ahead() { pictures::request(signs::LOGO); }

void EntryScene::enter() {
  has_saved_ = !edition().test_mode && saved_.load(files::user("settings.cfg"));
  if (!edition().web && !edition().phone) DisplayMode::read(saved_).apply();
  if (edition().web) add<ColorArea>(WHITE).cover_parent();  // as the page was until now
  else show_logo();
  start();
}

Task EntryScene::start() {
  Own<PatchCheck> made = make<PatchCheck>();
  made->min_seconds = patch_seconds;
  made->patched.connect(*this, [this] { preload_game(); });
  PatchCheck& check = *made;
  adopt(Own<Node>(made.release()));
  co_await next(check.finished);

  apply_preferences();
  screen_ = tree().root().add<StartupLoading>(StartupLoading::START, 0.0);
  web_keyboard::ensure(tree());
  if (web_extra::begin(tree())) {
    waits_for_content_ = true;
    web_extra::Parts first = {web_extra::PROGRAM, web_extra::BASE};
    for (const std::string& part : web_extra::holding(camp::first_pictures())) first.push_back(part);  // the camp as it looks at this time of the day
    co_await web_extra::wait(*this, first, screen_, 0.0, EXTRA_SHARE);
    waits_for_content_ = false;
  }
  preload_game();
}

void EntryScene::show_logo() {
  WindowSheet& cover = named("StartLogo", tree().root().add<WindowSheet>(LOGO_LAYER));
  cover.page().add<ColorArea>(WHITE).cover_parent();
  cover.page().add<PictureArea>(pictures::load(signs::LOGO)).hold({0.3, 0.25, 0.7, 0.75});
  leave_logo(cover);
}

void EntryScene::apply_preferences() {
  if (std::exchange(preferences_applied_, true)) return;
  std::string language = text::begins(machine::locale(), "th") ? "th" : "en";
  if (has_saved_) {
    ui_fonts::apply(saved_.get("display", "font").text("mitr"));
    language = saved_.get("gameplay", "language").text("en");
  }
  game_locale::apply(language);
  locale::translate("Menu");  // so that the table is read now, while nothing moves yet
}

void EntryScene::preload_game() {
  bool too_early = edition().web && (!screen_ || waits_for_content_);  // what it needs may still be on its way
  if (too_early || !pictures_.empty()) return;
  apply_preferences();
  for (const std::string& path : camp::first_pictures()) pictures_.push_back(pictures::request(path));
}

void EntryScene::update(double) {
  if (!screen_ || pictures_.empty()) return;
  size_t ready = size_t(std::count_if(pictures_.begin(), pictures_.end(), [](const auto& picture) { return picture.ready(); }));
  screen_->progress = double(ready) / double(pictures_.size());
  if (ready < pictures_.size() || !screen_->prepared()) return;  // one after the other, so that no frame has to do both
  updating = false;
  tree().change_scene([] { return Own<Item>(make<Game>().release()); });
}
