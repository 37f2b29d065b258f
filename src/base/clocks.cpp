#include "base/clocks.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace clocks {
namespace {

struct Driven { bool on = false; double unix_time = 0, running = 0, slept = 0; } driven;

double since_start() {
  using namespace std::chrono;
  static const auto start = steady_clock::now();
  return duration<double>(steady_clock::now() - start).count();
}
const double FIRST_LOOK = since_start();  // the program's start, not the first question

double read(clockid_t clock) {
  timespec time{};
  return clock_gettime(clock, &time) == 0 ? double(time.tv_sec) + double(time.tv_nsec) * 1e-9 : 0;
}

// In whole seconds, since a moment passes between the two looks. A browser has no such clock: there the device's date tells how
// long a page has slept.
double slept() {
  if (driven.on) return driven.slept;
  const double all = read(CLOCK_BOOTTIME);
  return all > 0 ? std::max(0.0, std::floor(all - read(CLOCK_MONOTONIC))) : unix_time() - running();
}

// Days since 1970 of a date in our calendar, and back (H. Hinnant's algorithms).
int64_t days_from(int64_t y, int64_t m, int64_t d) {
  y -= m <= 2;
  int64_t era = (y >= 0 ? y : y - 399) / 400, year = y - era * 400;
  int64_t day = (153 * (m > 2 ? m - 3 : m + 9) + 2) / 5 + d - 1;
  return era * 146097 + year * 365 + year / 4 - year / 100 + day - 719468;
}

int digits(std::string_view s, size_t from, size_t count) {
  int n = 0;
  for (size_t i = from; i < from + count; i++) {
    if (s[i] < '0' || s[i] > '9') return -1;
    n = n * 10 + (s[i] - '0');
  }
  return n;
}

}  // namespace

double unix_time() {
  using namespace std::chrono;
  return driven.on ? driven.unix_time : duration<double>(system_clock::now().time_since_epoch()).count();
}
double worked() { return read(CLOCK_THREAD_CPUTIME_ID); }
double running() { return driven.on ? driven.running : since_start() - FIRST_LOOK; }
double passed() { return running() + slept(); }
int64_t running_ms() { return int64_t(running() * 1e3); }
int64_t running_us() { return int64_t(running() * 1e6); }

Date date(int64_t t) {
  int64_t days = t / DAY, rest = t % DAY;
  if (rest < 0) rest += DAY, days--;
  int64_t z = days + 719468, era = (z >= 0 ? z : z - 146096) / 146097, e = z - era * 146097;
  int64_t year = (e - e / 1460 + e / 36524 - e / 146096) / 365, day = e - (365 * year + year / 4 - year / 100), m = (5 * day + 2) / 153;
  Date d;
  d.day = int(day - (153 * m + 2) / 5 + 1);
  d.month = int(m < 10 ? m + 3 : m - 9);
  d.year = int(year + era * 400 + (d.month <= 2));
  d.hour = int(rest / 3600), d.minute = int(rest / 60 % 60), d.second = int(rest % 60);
  d.weekday = int(((days + 4) % 7 + 7) % 7);
  return d;
}

int64_t unix_time(const Date& d) { return days_from(d.year, d.month, d.day) * DAY + d.hour * 3600 + d.minute * 60 + d.second; }

int64_t unix_time(std::string_view s) {
  if (s.size() < 19) return 0;
  Date d{digits(s, 0, 4), digits(s, 5, 2), digits(s, 8, 2), digits(s, 11, 2), digits(s, 14, 2), digits(s, 17, 2)};
  bool sound = s[4] == '-' && s[7] == '-' && (s[10] == 'T' || s[10] == ' ') && s[13] == ':' && s[16] == ':' && d.year >= 0 && d.month >= 1 &&
               d.month <= 12 && d.day >= 1 && d.day <= 31 && d.hour >= 0 && d.hour < 24 && d.minute >= 0 && d.minute < 60 && d.second >= 0 && d.second <= 60;
  int64_t t = sound ? unix_time(d) : 0;
  return date(t).day == d.day || d.second == 60 ? t : 0;  // there is no 30 February
}

Date local_date(int64_t unix_seconds) {
  time_t moment = time_t(unix_seconds);
  tm t{};
  tzset();  // a traveller's machine may be in another zone by now
  localtime_r(&moment, &t);
  return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday};
}

void drive(double unix_time) { driven = {true, unix_time}; }
void advance(double seconds) { driven.unix_time += seconds, driven.running += seconds; }
void sleep(double seconds) { driven.unix_time += seconds, driven.slept += seconds; }
void release() { driven.on = false; }

}  // namespace clocks
