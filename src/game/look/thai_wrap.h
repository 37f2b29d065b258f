// Texts that must fit a box in both languages: broken at words (Thai by dictionary), and written smaller until they fit.
#pragma once
#include <string>
#include "engine/controls/label.h"

namespace thai_wrap {

// The text with line feeds, in lines no wider than the width; the last allowed line takes the rest.
std::string lines(const Text& text, const Font& font, int size, float width, int most_lines = 3);

// May a line end before this character? Next to blanks and Thai letters, but not between a letter and its marks, nor within a word
// or a number of another alphabet.
bool can_break(std::string_view text, size_t character);

// The largest size from `largest` down at which the label's text fits its box in so many lines.
void fit(Label& label, int largest, int smallest = 10, int most_lines = 3, Vec2 box = {});

// Breaks a centred text into lines of about one length, so that no word is left alone below the others.
void balance(Label& label);

}  // namespace thai_wrap
