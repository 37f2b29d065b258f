// The player's colour theme: five tones, each light and dark. apply() writes the palette; refresh() gives the game's root
// the styles made from it. Controls that were dressed before keep their colours until their page is built again.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "base/locale.h"
#include "game/look/warm_glass.h"
#include "game/settings/user_settings.h"

class Pages;

namespace ui_theme {

inline constexpr auto& IDS = UserSettings::UI_THEMES;
inline constexpr std::string_view DEFAULT = IDS[0];

const std::string& current();
bool is_dark();
std::string_view tone();              // "honey"
std::vector<Text> captions();         // for the list of settings, in the order of IDS
void apply(std::string_view id);      // an unknown one counts as the default
warm_glass::Palette by_day();         // the light theme of the same tone
void refresh(Pages& game);

inline constexpr const Color &PRIMARY = warm_glass::palette.PRIMARY, &PRIMARY_HOVER = warm_glass::palette.PRIMARY_HOVER, &PRIMARY_PRESSED = warm_glass::palette.PRIMARY_PRESSED;
inline constexpr const Color &PRIMARY_RIM = warm_glass::palette.PRIMARY_RIM, &PRIMARY_INK = warm_glass::palette.PRIMARY_INK;              // the main action of a page
inline constexpr const Color &SUCCESS = warm_glass::palette.SUCCESS, &SUCCESS_HOVER = warm_glass::palette.SUCCESS_HOVER, &SUCCESS_PRESSED = warm_glass::palette.SUCCESS_PRESSED;
inline constexpr const Color &SUCCESS_RIM = warm_glass::palette.SUCCESS_RIM, &SUCCESS_LIGHT_RIM = warm_glass::palette.SUCCESS_LIGHT_RIM, &SUCCESS_INK = warm_glass::palette.SUCCESS_INK;
inline constexpr const Color &CLAIM = warm_glass::palette.CLAIM, &CLAIM_HOVER = warm_glass::palette.CLAIM_HOVER;                          // rewards that wait
inline constexpr const Color &GAME_INK = warm_glass::palette.GAME_INK, &GAME_MUTED = warm_glass::palette.GAME_MUTED;
inline constexpr const Color &GLASS_CLEAR = warm_glass::palette.GLASS_CLEAR, &TRACK = warm_glass::palette.TRACK;

}  // namespace ui_theme
