#include "base/game_locale.h"
#include "base/locale.h"
#include "base/ui_translation.h"

void game_locale::apply(std::string_view language) {
  static const bool installed = (locale::set_translator(ui_translation::translate), true);
  static_cast<void>(installed);
  locale::set(language == "th" ? "th" : "en");
}
