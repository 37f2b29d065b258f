// The program itself, where it cannot be played: it says why and ends, instead of playing unseen over the player's save.
#include <gtest/gtest.h>
#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include "base/files.h"
#include "base/text.h"

namespace {

struct Outcome { int code; std::string said; };

Outcome start(const std::string& surroundings) {
  std::string program = (std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "trelvo").string();
  std::string nothing_seen = "env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER XDG_DATA_HOME='" + files::user() + "' ";
  std::FILE* output = ::popen((nothing_seen + surroundings + " timeout 20 '" + program + "' 2>&1").c_str(), "r");
  Outcome outcome;
  char piece[512];
  while (size_t count = std::fread(piece, 1, sizeof piece, output)) outcome.said.append(piece, count);
  outcome.code = WEXITSTATUS(::pclose(output));
  return outcome;
}

TEST(Refusal, who_cannot_play_hears_why) {
  struct Case { const char *surroundings, *words; bool running; };
  const Case cases[] = {
      {"TRELVO_HOME=/nowhere", "files are missing", false},
      {"", "cannot draw", false},
      {"LANG=th_TH.UTF-8", "แสดงภาพบนเครื่องนี้ไม่ได้", false},
      {"", "already running", true},
  };
  for (const Case& c : cases) {
    if (c.running) ASSERT_TRUE(files::hold(files::user("trelvo/running")));
    Outcome outcome = start(c.surroundings);
    EXPECT_EQ(outcome.code, 1) << c.words;
    EXPECT_TRUE(text::contains(outcome.said, c.words)) << outcome.said;
  }
}

}  // namespace
