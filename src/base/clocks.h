// Every clock of the game. Tests take them over and move them by hand.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace clocks {

double unix_time();       // the device's clock: seconds since 1970, with fraction
double running();         // seconds since the program started; stands still while the machine sleeps
int64_t running_ms();
int64_t running_us();
double passed();          // the same, but it goes on while the machine sleeps; from any beginning
double worked();          // seconds that this thread itself has worked, whatever else the machine does

// A moment as a calendar shows it. Everything is UTC; the game's own day is UTC+7, see GAME_ZONE.
struct Date {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int weekday = 4;  // 0 is Sunday
};
constexpr int64_t DAY = 86400, GAME_ZONE = 7 * 3600;
Date date(int64_t unix_seconds);
int64_t unix_time(const Date& date);       // the weekday is not read
int64_t unix_time(std::string_view iso);   // "2026-12-31T18:00:00…", the first 19 characters as UTC; 0 when it is no date
Date local_date(int64_t unix_seconds);     // as the device's owner sees it

// For tests: from now on time moves only through advance().
void drive(double unix_time);
void advance(double seconds);
void sleep(double seconds);  // as a machine whose lid is closed
void release();

}  // namespace clocks
