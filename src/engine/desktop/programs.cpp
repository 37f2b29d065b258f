#include "base/journal.h"
#ifndef _WIN32
#include <spawn.h>
#include <sys/wait.h>
extern char** environ;
#endif

namespace machine {

#ifdef _WIN32
int64_t start(const std::vector<std::string>& program_and_arguments) {
  if (!program_and_arguments.empty()) journal::warn("Cannot start " + program_and_arguments[0] + " on this system");
  return 0;
}
#else
int64_t start(const std::vector<std::string>& program_and_arguments) {
  static std::vector<pid_t> started;
  if (program_and_arguments.empty()) return 0;
  std::erase_if(started, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });  // those that have ended
  std::vector<char*> words;
  for (const std::string& word : program_and_arguments) words.push_back(const_cast<char*>(word.c_str()));
  words.push_back(nullptr);
  posix_spawnattr_t how;
  posix_spawnattr_init(&how);
#ifdef POSIX_SPAWN_SETSID
  posix_spawnattr_setflags(&how, POSIX_SPAWN_SETSID);  // it stays when the game ends
#endif
  pid_t id = 0;
  const int error = posix_spawnp(&id, words[0], nullptr, &how, words.data(), environ);
  posix_spawnattr_destroy(&how);
  if (error) return 0;
  started.push_back(id);
  return id;
}
#endif

}  // namespace machine
