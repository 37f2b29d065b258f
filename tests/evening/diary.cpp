#include "evening/diary.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include "base/clocks.h"
#include "base/format.h"
#include "base/text.h"
#include "engine/system/window.h"
#include "evening/device.h"

namespace {

constexpr size_t LATEST = 25, MOST_PICTURES = 30;

std::string time_now() {
  const clocks::Date now = clocks::date(int64_t(clocks::unix_time()) + clocks::GAME_ZONE);
  return format::fill("%02d.%02d. %02d:%02d:%02d", now.day, now.month, now.hour, now.minute, now.second);
}

}  // namespace

void Diary::note(const std::string& line) {
  lines_.push_back(time_now() + "  " + (chapter.empty() ? "" : chapter + ": ") + line);
  if (std::getenv("EVENING_TELL")) {
    std::printf("%s\n", lines_.back().c_str());
    std::fflush(stdout);                    // the game may die of what comes next
  }
  if (lines_.size() > LATEST) lines_.pop_front();
}

void Diary::complain(const std::string& fault) {
  std::string kind;                         // "Level 1" and "Level 2" are one fault
  for (char c : fault) if (c < '0' || c > '9') kind += c;
  if (!told_.insert(kind).second) return;
  std::string story;
  for (const std::string& line : lines_) story += "\n  " + line;
  ADD_FAILURE() << fault << "\n" << picture() << story;
  std::fflush(stdout);                      // also when the game is killed right after
}

// A copy of this program draws it: in this one nobody ever draws, and the evening goes on as if there had been no picture.
std::string Diary::picture() {
  if (!device_.on() || told_.size() > MOST_PICTURES) return "";
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  const std::string name = std::string(test.test_suite_name()) + "." + test.name() + "." + std::to_string(told_.size()) + ".png";
  const std::filesystem::path folder = "build/evening", file = folder / text::replace(name, "/", ".");
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  const pid_t copy = ::fork();
  if (copy == 0) {
    const Image image = device_.stage().app.capture(Window::current().size());
    ::_exit(image.empty() || !image.save_png(file.string()));
  }
  int result = 1;
  ::waitpid(copy, &result, 0);
  return result == 0 ? file.string() : "no picture: this machine cannot draw";
}
