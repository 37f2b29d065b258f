// Painted backdrops on pages: stages, bosses, portraits, the hall of the card draws. Round corners, a thin white rim, and
// a white wash where text stands on them.
#pragma once
#include <string>
#include <string_view>
#include "engine/controls/panel.h"

namespace ui_backdrop {

inline constexpr const char *DIR = "assets/ui_bg/", *STAGE_DIR = "assets/ui_bg/stages/", *NAME = "UiBackdrop";

PictureArea* add(Node& parent, Rect at, const std::string& path, float radius = 18, float wash = 0);  // none when there is no such picture; its material also has the input "foot"
std::string gacha_path();
std::string portrait_path();                                                       // by the hour
std::string stage_path(std::string_view stage, int variant = 0, bool small = false);  // variant 0: any of the three
std::string boss_path(std::string_view stage, bool small = false);

}  // namespace ui_backdrop
