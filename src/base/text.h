// Work on texts, counted in characters (code points), never in bytes: Thai names are cut and measured with these.
// All texts are UTF-8; a broken byte counts as one character and never stops the game.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace text {

size_t length(std::string_view s);
std::string left(std::string_view s, size_t characters);
std::string from(std::string_view s, size_t character);     // the rest, beginning at a character
uint32_t next(std::string_view s, size_t& byte);            // the character at a byte place, which moves behind it
void append(std::string& s, uint32_t character);
std::u32string characters(std::string_view s);
std::string valid(std::string_view s);                      // broken bytes replaced by U+FFFD, for texts from outside

std::string trim(std::string_view s);                       // white space at both ends
std::string lower(std::string_view s);
std::string upper(std::string_view s);
std::string first_upper(std::string_view s);                // the first character in capitals
std::string words_from_id(std::string_view id);             // "set_stone" -> "Set Stone"

std::vector<std::string> split(std::string_view s, std::string_view by);
std::string join(const std::vector<std::string>& parts, std::string_view by);
std::string replace(std::string_view s, std::string_view what, std::string_view by);
bool contains(std::string_view s, std::string_view what);
bool begins(std::string_view s, std::string_view with);
bool ends(std::string_view s, std::string_view with);
std::string base_name(std::string_view path);               // "assets/ui/coin.png" -> "coin"
std::string without_tags(std::string_view s);               // "[b]Bold[/b]" -> "Bold"

bool is_whole(std::string_view s);                          // an optional sign and digits, nothing else
bool is_number(std::string_view s);                         // sign, digits, at most one point, exponent
bool is_identifier(std::string_view s);                     // letters, digits, underscores, no digit first
bool has_thai(std::string_view s);

// The number that a player typed: signs and letters are skipped, reading ends at a decimal point ("2.5" is 2, "abc" 0).
int64_t typed_whole(std::string_view s);
int64_t to_whole(std::string_view s, int64_t otherwise = 0);   // strict: all of it, or `otherwise`; held within 64 bits
double to_real(std::string_view s, double otherwise = 0);      // strict, never by the system's locale
int64_t first_number(std::string_view s);                      // "stage_03" -> 3, none -> 0

// Orders names as people do: without regard to case, and file2 before file10.
bool natural_less(std::string_view a, std::string_view b);

std::string url_encoded(std::string_view s);
std::string url_decoded(std::string_view s);

// A number for a text that is the same in every run on every machine (never for secrets).
uint32_t hash(std::string_view s);

}  // namespace text
