// How the six rarities look: one colour each, and for the highest a rainbow that runs in step on the whole screen.
// Labels and boxes in the UR tint become rainbows by themselves when the game's builders make them.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "base/locale.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"

class Pages;

namespace rarity_ui {

inline constexpr std::array<Color, 6> COLORS = {rgb(0x808985), rgb(0x299d49), rgb(0x2588c7), rgb(0x9854c9), rgb(0xbe881b), rgb(0xdb6388)};  // by tiers::place
inline constexpr Color ur_tint = COLORS[5];

Color color(std::string_view tier);                         // grey for a text that is no tier
bool is_ur(Color color);                                    // whatever its opacity
void watch_style(BoxStyle& box);                            // its rim and shadow become the rainbow
void watch_label(Label& label);                             // until it is given another ink
void watch_label(Label& label, bool dark);                  // on dark ground, or on bright, whatever the theme

BoxStyle tile(std::string_view tier, float radius = 10);    // under a thing of that rarity: gear, cards, gems
void run_through_hues(PictureArea& card);                   // a UR card's frame; the figure stays as it is
PictureArea& card(Node& parent, const Picture& face, std::string_view tier, Rect at);

std::string text(std::string_view tier, const Text& caption);  // markup of the caption in the tier's colour
RichLabel& label(Pages& game, Node& parent, std::string_view tier, const Text& caption, Rect at, int size = 16);

}  // namespace rarity_ui
