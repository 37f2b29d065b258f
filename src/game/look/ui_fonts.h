// The fonts that all controls share. The player's choice of family changes them in place, so every text on the screen
// follows at once.
#pragma once
#include <string>
#include <string_view>
#include "engine/controls/label.h"
#include "engine/controls/theme.h"
#include "engine/text/font.h"

namespace ui_fonts {

const Font& regular();
const Font& bold();                    // buttons, headings
const Font& display();                 // headings from size 24
const Font& counter();                 // counts on items: always Itim
const Font& loud();                    // the few words that are shouted: always Lilita

const std::string& current();          // the family in force, "itim" at first
void apply(std::string_view family);   // anything but "mitr" is "itim"

void button_text(Control& label);      // bold when it stands on a button and has no font of its own
void item_count(Label& label, bool keep_color = false);
void rich(RichLabel& label);
void theme_fonts(Theme& theme);

}  // namespace ui_fonts
