// Another program's hand on a file, such as that of a second game on the save.
#pragma once
#include <fcntl.h>
#include <string>
#include <sys/file.h>
#include <unistd.h>

namespace another {

struct Hand {
  const int file;
  const bool holds;                         // false: somebody else does
  explicit Hand(const std::string& path) : file(::open(path.c_str(), O_RDWR | O_CREAT, 0644)), holds(::flock(file, LOCK_EX | LOCK_NB) == 0) {}
  Hand(const Hand&) = delete;
  ~Hand() { ::close(file); }
};

}  // namespace another
