#include "base/typed_text.h"
#include <algorithm>
#include "base/text.h"

namespace typed_text {
namespace {

struct Range { uint32_t from, to; };
constexpr Range UNSEEN[] = {{0xad, 0xad}, {0x34f, 0x34f}, {0x61c, 0x61c}, {0x115f, 0x1160}, {0x17b4, 0x17b5}, {0x180b, 0x180f}, {0x200b, 0x200f}, {0x202a, 0x202e},
                            {0x2060, 0x206f}, {0x3164, 0x3164}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0x1d173, 0x1d17a}, {0xe0000, 0xe0fff}};
// Accents, and the vowels and tones above and below Thai letters.
constexpr Range MARKS[] = {{0x300, 0x36f}, {0xe31, 0xe31}, {0xe34, 0xe3a}, {0xe47, 0xe4e}, {0x1ab0, 0x1aff}, {0x1dc0, 0x1dff}, {0x20d0, 0x20ff}};

template <size_t N> bool is_among(const Range (&ranges)[N], uint32_t sign) {
  return std::any_of(std::begin(ranges), std::end(ranges), [sign](const Range& range) { return sign >= range.from && sign <= range.to; });
}

// They join the pictures of an emoji, or letters: something has to stand before them.
bool joins(uint32_t sign) { return sign == 0x200c || sign == 0x200d || sign == 0xfe0f; }

}  // namespace

bool is_unseen(uint32_t sign) { return is_among(UNSEEN, sign); }

std::string one_line(std::string_view words, size_t most) {
  constexpr int MOST_MARKS = 3;
  std::string all;
  size_t count = 0;
  int marks = 0;
  for (size_t at = 0; at < words.size() && count < most;) {
    const uint32_t sign = text::next(words, at);
    const bool control = sign < 0x20 || (sign >= 0x7f && sign < 0xa0) || sign == 0x2028 || sign == 0x2029;
    if (is_unseen(sign) && !joins(sign)) continue;
    marks = joins(sign) || is_among(MARKS, sign) ? marks + 1 : 0;
    if (marks > MOST_MARKS || (marks > 0 && (all.empty() || all.back() == ' '))) continue;
    text::append(all, control ? ' ' : sign);
    count++;
  }
  return text::trim(all);
}

}  // namespace typed_text
