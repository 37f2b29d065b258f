// The colours of the controls below the battlefield. There are twelve sets; the player's settings say which one is on: a fixed one,
// the one of the theme, or the one of the hero on the wall.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "base/color.h"
#include "base/locale.h"

class Game;

struct HudColours {
  Color fill, head_ink;                         // heads of sheets, name plate, key badges
  Color rim, soft, pale;                        // borders; lighter ones; what lies under the pointer
  Color button, button_ink;                     // "Stats"
  Color glass, edge = WHITE, sheet = WHITE.alpha(0.7), card = WHITE, shadow = rgb(0x202628);
  Color text = rgb(0x2e3538), muted = rgb(0x6b7378), ammo = rgb(0x5d666b);
  Color value_ink = rgb(0x33302a), body_ink = rgb(0x394247), body_muted = rgb(0x5d666b);
  Color gain = rgb(0x3f9a5e), pip = rgb(0xe0952f), pip_empty = rgb(0xe3e3df);
  Color sold = rgb(0xc9cecf), sold_rim = rgb(0xaeb6b8);
  bool dark = false;
};

namespace hud_colours {

// The id of the set: of a choice (UserSettings::HUD_COLOURS) and a hero, in the theme that is on.
std::string_view id_for(std::string_view choice, std::string_view hero = {});
std::string_view id(const Game& game);
const HudColours& of(const Game& game);
const HudColours& with_id(std::string_view id);

std::vector<Text> captions();                   // of the choices, in their order

}  // namespace hud_colours
