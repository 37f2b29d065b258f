// Files on the player's disk. What matters is never written over: save() writes beside the old file, makes sure that
// it is on the disk, and only then lets it take the old one's place. Whenever the machine stops, the old or the new
// file is there, whole.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace files {

// The folder of this player's files: save, settings, caches, patches, maps.
std::string user(std::string_view name = "");
void set_user_folder(std::string path);

enum class Rights { EVERYONE, OWNER };  // who else on this machine may read it; files with a token are the owner's

bool exists(const std::string& path);  // false only when it is certain that nothing has this name
bool is_folder(const std::string& path);
std::optional<std::string> read(const std::string& path, size_t most = size_t(-1));  // nothing when larger or unreadable
// For what nobody may take for lost: a disk in the network, or one that has just woken up, may fail once, so it is asked again.
std::optional<std::string> read_patiently(const std::string& path);
std::vector<std::string> list(const std::string& folder);  // names of its files, in text order
int64_t modified(const std::string& path);                 // Unix seconds, 0 when absent

// All of these answer 0, or the system's number for what went wrong (it is shown to the player).
// The first two make the folder too.
int save(const std::string& path, std::string_view bytes, Rights rights = Rights::EVERYONE);
int write_flushed(const std::string& path, std::string_view bytes, Rights rights = Rights::EVERYONE);  // in place; on the disk when it answers
int move(const std::string& from, const std::string& to);  // over an existing file; on the disk when it answers
// What this program neither read nor wrote there may be all that is left of something: it also gets a name of its own, for good.
int spare_stranger(const std::string& path, std::string_view known, Rights rights = Rights::EVERYONE);
int set_aside(const std::string& path);  // what cannot be read may be all that is left of something: it gets a name of its own
int copy(const std::string& from, const std::string& to, Rights rights = Rights::EVERYONE);
// Keeps a file under a second name too, before another takes its place: nothing is copied where the disk can do without.
// Not flushed; whatever is moved next to it flushes the folder.
int keep(const std::string& path, const std::string& name, Rights rights = Rights::EVERYONE);
int jot(const std::string& path, std::string_view bytes, Rights rights = Rights::EVERYONE);  // not flushed, so it costs no time; a power cut may take it
int write_over(const std::string& path, size_t at, std::string_view bytes);  // in the middle of a file: a full disk takes it, too
int append(const std::string& path, std::string_view bytes);
int remove(const std::string& path);       // 0 also when it was not there
int make_folder(const std::string& path);  // with its parents

// Holds a file until the program ends, however it ends. False while another program holds it. Ask again now and then: where nothing
// could be written at first, or another disk has come, there is a file to hold only now.
bool hold(const std::string& path);

// A name from outside made safe as one file name: no separators, no signs that a system refuses.
std::string safe_name(std::string_view name);

// Tests are told before each step that changes the disk, and may end the program there.
extern void (*before_step)(const char* step);

// Told of every file that the disk has refused to keep.
extern void (*refused)(const std::string& path);

// Told of every file that has another content now, or is gone. A browser has no disk: there the page takes the file from here.
extern void (*changed)(const std::string& path);

}  // namespace files
