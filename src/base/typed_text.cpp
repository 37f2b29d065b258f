#include "base/typed_text.h"
#include <unicode/uchar.h>
#include "base/text.h"

namespace typed_text {
namespace {

// Accents, vowels and tones above and below letters. Those that stand beside them build no towers.
bool stacks(uint32_t sign) { return U_GET_GC_MASK(UChar32(sign)) & (U_GC_MN_MASK | U_GC_ME_MASK); }
bool stands_beside(uint32_t sign) { return u_charType(UChar32(sign)) == U_COMBINING_SPACING_MARK; }

// They join the pictures of an emoji, or letters: something has to stand before them.
bool joins(uint32_t sign) { return sign == 0x200c || sign == 0x200d || sign == 0xfe0f; }

}  // namespace

bool is_unseen(uint32_t sign) {
  const bool format = u_charType(UChar32(sign)) == U_FORMAT_CHAR && !u_hasBinaryProperty(UChar32(sign), UCHAR_PREPENDED_CONCATENATION_MARK);
  return format || u_hasBinaryProperty(UChar32(sign), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

std::string one_line(std::string_view words, size_t most) {
  constexpr int MOST_MARKS = 3;
  std::string all;
  size_t count = 0;
  int marks = 0;
  for (size_t at = 0; at < words.size() && count < most;) {
    const uint32_t sign = text::next(words, at);
    const bool control = sign < 0x20 || (sign >= 0x7f && sign < 0xa0) || sign == 0x2028 || sign == 0x2029;
    if (is_unseen(sign) && !joins(sign)) continue;
    const bool mark = joins(sign) || stacks(sign);
    if (mark) marks++;
    else if (!stands_beside(sign)) marks = 0;
    if (mark && (marks > MOST_MARKS || all.empty() || all.back() == ' ')) continue;
    text::append(all, control ? ' ' : sign);
    count++;
  }
  return text::trim(all);
}

}  // namespace typed_text
