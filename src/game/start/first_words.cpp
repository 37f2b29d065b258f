#include "game/start/first_words.h"
#include "base/game_locale.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/system/machine.h"

void first_words::choose_language() {
  SettingsFile settings;
  const bool chosen = settings.load(files::user("settings.cfg"));
  const std::string language = chosen ? settings.get("gameplay", "language").text("en") : machine::locale();
  game_locale::apply(text::begins(language, "th") ? "th" : "en");
}
