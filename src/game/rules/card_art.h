// Finds the best packaged copy of a hero card for the size at which it is shown. Loading is the business of look.
#pragma once
#include <array>
#include <string>

namespace card_art {

inline constexpr std::array<int, 10> FIT_WIDTHS = {120, 144, 176, 208, 240, 288, 336, 400, 464, 512};

int fit_width(double logical_width, double window_width, double window_height);
std::string fit_path(const std::string& path, int width);    // empty when not packaged
std::string small_path(const std::string& path);             // empty: the source, with its badge drawn on
std::string full_path(const std::string& path);              // the same
std::string source_path(const std::string& copy);            // of any copy; empty when it is none
std::string category(const std::string& path);               // the hero's attribute, or empty

}  // namespace card_art
