// What is shipped with the game: documents, pictures, sounds, fonts. Paths are relative with forward slashes
// ("data/gear.json", "assets/fonts/Itim-Regular.ttf"), whichever folder or pack holds them.
// Reading bytes is safe on any thread; documents belong to the main thread.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "base/value.h"

namespace package {

// Opens the game's own folders (and packs) once; `program` is the first word of the command line.
void open(const char* program);

// The folder that a checkout plays from, or a file in it: content, build, the run log. TRELVO_HOME names another.
std::string home(std::string_view name = "");

// A further pack or folder: over the game's files of the same path, or only adding what is missing.
// False, and nothing changed, when it cannot be read.
enum class Where { OVER, UNDER };
bool mount(const std::string& path, Where where);
bool unmount(const std::string& path);

bool owns(std::string_view path);  // by its name: "data/…" or "assets/…"; any other path is somewhere on the disk
bool has(std::string_view path);   // a file, not a folder
bool here(std::string_view path);  // can be read now: a browser still fetches some of the files when the game has begun
std::optional<std::string> read(std::string_view path);
int64_t size(std::string_view path);  // in bytes; -1 when it is missing
std::vector<std::string> list(std::string_view folder);  // names of the files right in it, in text order

// What is on its way: has() counts it in from now on. The sizes of pictures are known before them, as [width, height].
void expect(Value sizes_by_path);
Value on_its_way(std::string_view path);  // its entry, or none

// A JSON document, parsed once and kept: asking again costs a look-up. An empty dictionary when it is missing or damaged.
Value document(std::string_view path);
void read_again();                 // somebody has written files that the game plays from

// Tests put documents of their own in place of the shipped ones.
void pretend(std::string_view path, Value document);

}  // namespace package
