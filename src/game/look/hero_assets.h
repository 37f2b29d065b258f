// The moving pictures of the hero who is shown: read once from the hero's manifest, trimmed to what can be seen, and asked
// in every frame of a fight which of them shows. The game owns one of these.
//
// Loading screens ask for a hero's pictures ahead, wait until none is on its way any more, and then let the game read the
// manifest; what was asked for and not taken in the end is let go. Nothing here ever waits for the disk.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "base/value.h"
#include "engine/canvas/picture.h"

class HeroAssets {
 public:
  // Takes the place of the hero before. False when something is wrong with the manifest; whatever is right shows all the same.
  bool read(const std::string& manifest_path);

  std::string path;                               // of the manifest that was read last
  bool small = false;                             // its frames were read as the player wanted them then: the small copies
  Value manifest;                                 // the last good one
  std::vector<std::string> warnings, errors;      // what is still to be drawn, and what is wrong

  const std::vector<Picture>& textures(std::string_view channel, std::string_view clip) const;  // its frames; empty when it has none
  const Value& clip(std::string_view channel, std::string_view clip) const { return manifest[channel]["clips"][clip]; }

  // Which frame of a clip shows. `fallback` is the hero's still picture, for clips without frames and poses that are over.
  Picture frame(std::string_view channel, std::string_view clip, double elapsed, const Picture& fallback) const;
  Picture fitted_frame(std::string_view channel, std::string_view clip, double progress, const Picture& fallback) const;  // spread evenly
  Picture posed_frame(std::string_view channel, std::string_view clip, double progress, const Picture& fallback) const;   // by the clip's own timings
  struct Blend { Picture first, second; double weight = 0; };  // of the second, if there is one
  Blend reload_sample(double progress, const Picture& fallback) const;

  // Where a frame on the wall has its face, in shares of the frame, for the clip "mood" to be laid over it. None where a pose has
  // an expression of its own.
  struct Face { Vec2 at; float turn = 0; bool shut = false; };  // radians; they blink
  std::optional<Face> face_in(const Picture& frame) const;

  // For loading screens. What they ask for is read in the background.
  static void prefetch(const std::string& manifest_path, size_t most = SIZE_MAX);  // so many of them at once
  static std::vector<std::string> prefetched();   // asked for and not taken yet
  static bool prefetching();                      // some of it is still being read
  static Picture fetch(const std::string& path);  // takes one of them, also while it is still being read; any other picture is loaded now
  static void drop_unused();                      // lets go of what has come and was not taken

 private:
  void read_clip(const std::string& channel, const std::string& name);
  Picture trimmed(const Picture& picture, const std::string& path, bool saver);
  std::map<std::string, std::map<std::string, std::vector<Picture>, std::less<>>, std::less<>> textures_;  // by channel and clip
  std::vector<std::pair<Picture, Face>> faces_;
};
