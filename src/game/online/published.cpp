#include "game/online/published.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/text.h"
#include "game/rules/game_clock.h"

namespace published {
namespace {

constexpr double LAST = 253'402'300'799;  // the end of the year 9999

std::string day_words(double moment) {
  constexpr const char* ENGLISH[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  constexpr const char* THAI[] = {"ม.ค.", "ก.พ.", "มี.ค.", "เม.ย.", "พ.ค.", "มิ.ย.", "ก.ค.", "ส.ค.", "ก.ย.", "ต.ค.", "พ.ย.", "ธ.ค."};
  const clocks::Date date = clocks::date(int64_t(moment) + clocks::GAME_ZONE);
  return format::fill("%d %s", date.day, (locale::thai() ? THAI : ENGLISH)[date.month - 1]);
}

double date_in_game_zone(const std::string& written) {
  const int64_t there = clocks::unix_time(std::string_view(text::replace(written, " ", "T")));
  return there > 0 ? double(there - clocks::GAME_ZONE) : 0;
}

}  // namespace

std::string words(const Value& record, const std::string& field) {
  constexpr size_t MOST_LETTERS = 1000;
  std::string thai = text::trim(record[field + "_th"].text());
  if (thai.empty()) thai = text::trim(record[field].text());
  const std::string english = text::trim(record[field + "_en"].text());
  const bool in_thai = !thai.empty() && (locale::thai() || english.empty());
  return text::left(in_thai ? thai : english, MOST_LETTERS);
}

double moment(const Value& written) {
  if (written.is_number()) return std::clamp(written.real(), 0.0, LAST);
  const std::string words = text::trim(written.text());
  return std::clamp(text::is_number(words) ? text::to_real(words) : date_in_game_zone(words), 0.0, LAST);
}

Text dates(const Value& record) {
  const double starts = moment(record["starts"]), ends = moment(record["ends"]);
  if (starts > 0 && ends > 0) return fill(exact("%s – %s"), day_words(starts), day_words(ends));
  if (starts > 0) return fill(both("From %s", "ตั้งแต่ %s"), day_words(starts));
  if (ends > 0) return fill(both("Until %s", "ถึง %s"), day_words(ends));
  return {};
}

Text time_left(double ends) {
  constexpr int64_t MINUTE = 60, HOUR = 3600;
  if (ends <= 0) return {};
  const int64_t left = std::max<int64_t>(0, int64_t(ends - game_clock::now()));
  if (left >= clocks::DAY) return fill(both("%d d %d h left", "เหลือ %d วัน %d ชม."), left / clocks::DAY, left % clocks::DAY / HOUR);
  return fill(both("%d h %d m left", "เหลือ %d ชม. %d นาที"), left / HOUR, left % HOUR / MINUTE);
}

}  // namespace published
