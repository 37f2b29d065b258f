// A disk that refuses: these take the place of the system's own calls in a test program, so they belong into one source of it.
//   bad_disk::refuse(3, EIO);  // the third of the calls to come fails; 0: none
#pragma once
#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace bad_disk {

inline int calls = 0, refused = 0, reason = 0;

inline void refuse(int call, int error) {
  calls = 0;
  refused = call;
  reason = error;
}

inline int call(long number, auto... arguments) {
  if (++calls != refused) return int(::syscall(number, arguments...));
  errno = reason;
  return -1;
}

}  // namespace bad_disk

extern "C" {
int fchmod(int file, mode_t rights) noexcept { return bad_disk::call(SYS_fchmod, file, rights); }
ssize_t write(int file, const void* bytes, size_t count) { return bad_disk::call(SYS_write, file, bytes, count); }
int fsync(int file) { return bad_disk::call(SYS_fsync, file); }
int link(const char* from, const char* to) noexcept { return bad_disk::call(SYS_linkat, AT_FDCWD, from, AT_FDCWD, to, 0); }
int rename(const char* from, const char* to) noexcept { return bad_disk::call(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0); }
}
