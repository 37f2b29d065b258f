#include "game/look/chosen_look.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"

void chosen_look::apply(Pages& game, const UserSettings& settings) {
  ui_fonts::apply(settings.font);
  ui_theme::apply(settings.ui_theme);
  ui_theme::refresh(game);
}
