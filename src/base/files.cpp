#include "base/files.h"
#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <dirent.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#include "base/clocks.h"
#include "base/hashes.h"

namespace files {

void (*before_step)(const char* step) = nullptr;
void (*refused)(const std::string& path) = nullptr;
void (*changed)(const std::string& path) = nullptr;

namespace {

std::string user_folder;

void step(const char* name) { if (before_step) before_step(name); }
void tell(const std::string& path) { if (changed) changed(path); }
int refuse(const std::string& path, int error) {
  if (refused) refused(path);
  return error;
}

struct Open {
  int file;
  Open(const std::string& path, int how, mode_t rights = 0) : file(::open(path.c_str(), how | O_CLOEXEC, rights)) {}
  Open(const Open&) = delete;
  ~Open() { if (file >= 0) ::close(file); }
};

int write_all(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t done = ::write(file, bytes.data(), bytes.size());
    if (done < 0 && errno == EINTR) continue;
    if (done < 0) return errno;
    bytes.remove_prefix(size_t(done));
  }
  return 0;
}

std::string folder_of(const std::string& path) {
  const size_t slash = path.rfind('/');
  return slash == std::string::npos ? "." : path.substr(0, slash + 1);
}

// A file that was moved is only safe when its folder is on the disk too.
void flush_folder_of(const std::string& path) {
  Open folder(folder_of(path), O_RDONLY | O_DIRECTORY);
  if (folder.file >= 0) ::fsync(folder.file);
}

int write_there(const std::string& path, std::string_view bytes, Rights rights) {
  step("open");
  mode_t mode = rights == Rights::OWNER ? 0600 : 0644;
  Open out(path, O_WRONLY | O_CREAT | O_TRUNC, mode);
  if (out.file < 0) return errno;
  if (rights == Rights::OWNER) (void)::fchmod(out.file, mode);  // it may have been there with other rights; some disks know none
  step("write");
  if (int error = write_all(out.file, bytes)) return error;
  step("flush");
  if (::fsync(out.file) != 0) return errno;
  tell(path);
  return 0;
}

// Another disk may have come to the place where this one was.
bool is_at(int file, const std::string& path) {
  struct stat ours, there;
  return ::fstat(file, &ours) == 0 && ::stat(path.c_str(), &there) == 0 && ours.st_dev == there.st_dev && ours.st_ino == there.st_ino;
}

std::string default_folder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/trelvo";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/trelvo";
}

}  // namespace

std::string user(std::string_view name) {
  if (user_folder.empty()) user_folder = default_folder();
  return name.empty() ? user_folder : user_folder + "/" + std::string(name);
}
void set_user_folder(std::string path) { user_folder = std::move(path); }

// A folder that may not be searched, a disk that does not answer, a link to a disk that is not there yet: the file may well
// be there, and nobody may take its place as if it were not.
bool exists(const std::string& path) {
  struct stat s;
  return ::lstat(path.c_str(), &s) == 0 || (errno != ENOENT && errno != ENOTDIR);
}
bool is_folder(const std::string& path) { struct stat s; return ::stat(path.c_str(), &s) == 0 && S_ISDIR(s.st_mode); }
int64_t modified(const std::string& path) { struct stat s; return ::stat(path.c_str(), &s) == 0 ? int64_t(s.st_mtime) : 0; }

std::optional<std::string> read(const std::string& path, size_t most) {
  Open in(path, O_RDONLY);
  struct stat s;
  if (in.file < 0 || ::fstat(in.file, &s) != 0 || !S_ISREG(s.st_mode) || size_t(s.st_size) > most) return std::nullopt;
  std::string bytes(size_t(s.st_size), '\0');
  size_t have = 0;
  while (have < bytes.size()) {
    ssize_t got = ::read(in.file, bytes.data() + have, bytes.size() - have);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) return std::nullopt;
    if (got == 0) break;
    have += size_t(got);
  }
  bytes.resize(have);
  return bytes;
}

std::optional<std::string> read_patiently(const std::string& path) {
  constexpr int TRIES = 5;
  constexpr auto PAUSE = std::chrono::milliseconds(100);
  auto text = read(path);
  for (int tries = 1; !text && tries < TRIES && exists(path); tries++) {
    std::this_thread::sleep_for(PAUSE);
    text = read(path);
  }
  return text;
}

std::vector<std::string> list(const std::string& folder) {
  std::vector<std::string> names;
  DIR* dir = ::opendir(folder.c_str());
  if (!dir) return names;
  while (dirent* entry = ::readdir(dir)) {
    std::string name = entry->d_name;
    if (name != "." && name != ".." && !is_folder(folder + "/" + name)) names.push_back(std::move(name));
  }
  ::closedir(dir);
  std::sort(names.begin(), names.end());
  return names;
}

int write_flushed(const std::string& path, std::string_view bytes, Rights rights) {
  int error = write_there(path, bytes, rights);
  if (error == ENOENT && make_folder(folder_of(path)) == 0) error = write_there(path, bytes, rights);
  return error ? refuse(path, error) : 0;
}

int move(const std::string& from, const std::string& to) {
  step("move");
  if (::rename(from.c_str(), to.c_str()) != 0) return refuse(to, errno);
  step("flush folder");
  flush_folder_of(to);
  tell(from);
  tell(to);
  return 0;
}

int save(const std::string& path, std::string_view bytes, Rights rights) {
  const std::string beside = path + ".tmp";
  int error = write_flushed(beside, bytes, rights);
  if (!error) error = move(beside, path);
  if (error) remove(beside);
  return error;
}

int spare_stranger(const std::string& path, std::string_view known, Rights rights) {
  const auto text = read(path);
  if (!text) return exists(path) ? set_aside(path) : 0;
  if (!known.empty() && *text == known) return 0;
  const std::string aside = path + ".unread-" + hashes::sha256(*text).substr(0, 16) + ".bak";
  return exists(aside) ? 0 : save(aside, *text, rights);
}

int set_aside(const std::string& path) { return move(path, path + ".unread-" + std::to_string(int64_t(clocks::unix_time())) + ".bak"); }

int copy(const std::string& from, const std::string& to, Rights rights) {
  auto bytes = read(from);
  if (!bytes) return errno ? errno : EIO;
  return save(to, *bytes, rights);
}

int keep(const std::string& path, const std::string& name, Rights rights) {
  const std::string beside = name + ".tmp";
  step("keep");
  ::unlink(beside.c_str());
  if (::link(path.c_str(), beside.c_str()) != 0) return copy(path, name, rights);  // some disks know no second names
  if (rights == Rights::OWNER) ::chmod(beside.c_str(), 0600);
  step("keep over");
  const int error = ::rename(beside.c_str(), name.c_str()) == 0 ? 0 : errno;
  ::unlink(beside.c_str());  // it stays when both names meant the same file already
  tell(name);
  return error;
}

int jot(const std::string& path, std::string_view bytes, Rights rights) {
  make_folder(folder_of(path));
  const std::string beside = path + ".new";
  int error = 0;
  {
    const mode_t mode = rights == Rights::OWNER ? 0600 : 0644;
    Open out(beside, O_WRONLY | O_CREAT | O_TRUNC, mode);
    if (rights == Rights::OWNER && out.file >= 0) (void)::fchmod(out.file, mode);
    error = out.file < 0 ? errno : write_all(out.file, bytes);
  }
  if (!error && ::rename(beside.c_str(), path.c_str()) != 0) error = errno;
  if (error) ::unlink(beside.c_str());
  else tell(path);
  return error;
}

int write_over(const std::string& path, size_t at, std::string_view bytes) {
  Open out(path, O_WRONLY);
  if (out.file < 0 || ::lseek(out.file, off_t(at), SEEK_SET) < 0) return errno;
  int error = write_all(out.file, bytes);
  if (!error && ::fsync(out.file) != 0) error = errno;
  tell(path);
  return error;
}

int append(const std::string& path, std::string_view bytes) {
  Open out(path, O_WRONLY | O_CREAT | O_APPEND, 0644);
  if (out.file < 0) return errno;
  const int error = write_all(out.file, bytes);
  tell(path);
  return error;
}

int remove(const std::string& path) {
  if (::unlink(path.c_str()) != 0) return errno == ENOENT ? 0 : errno;
  tell(path);
  return 0;
}

bool hold(const std::string& path) {
  static std::vector<int> held;  // they stay open: the system lets go of them at the end
  for (int file : held) if (is_at(file, path)) return true;
  make_folder(folder_of(path));
  int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (file < 0) file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);  // on a disk that takes nothing now it may be there all the same
  if (file < 0) return true;
  if (::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) {  // not every disk can do it
    held.push_back(file);
    return true;
  }
  ::close(file);
  return false;
}

int make_folder(const std::string& path) {
  for (size_t slash = path.find('/', 1); ; slash = path.find('/', slash + 1)) {
    std::string part = path.substr(0, slash);
    if (::mkdir(part.c_str(), 0755) != 0 && errno != EEXIST) return errno;
    if (slash == std::string::npos) return is_folder(path) ? 0 : ENOTDIR;
  }
}

std::string safe_name(std::string_view name) {
  std::string safe(name);
  for (char& c : safe) if (std::string_view(":/\\?*\"|%<>").find(c) != std::string_view::npos || static_cast<unsigned char>(c) < 32) c = '_';
  if (safe.empty() || safe == "." || safe == "..") safe = "_";
  return safe;
}

}  // namespace files
