// Pictures that move: clips of frames, and sets of clips under names, shared by all who show them. Whoever draws asks a clip for
// its frame: canvas.sprite(bolt.at(age), place).
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/canvas/picture.h"

struct FrameClip {
  std::vector<Picture> frames;
  double per_second = 10;
  bool loop = true;

  // From files numbered in a row, "assets/vfx/bolt_%02d.png". When one is missing there are no frames, or, with `gaps`, the others.
  static FrameClip load(std::string_view pattern, int first, int last, double per_second = 24, bool loop = true, bool gaps = false);
  // From a sheet of equal cells, row after row.
  static FrameClip cut(const Picture& sheet, int columns, int rows, double per_second = 24, bool loop = true);

  void read_ahead() const;                 // of files that are numbered: each is there before its turn comes
  double seconds() const { return double(frames.size()) / (per_second > 1 ? per_second : 1); }
  int frame(double age) const;             // which one shows so many seconds after the start: round and round, or the last
  const Picture& at(double age) const;     // that one; an empty picture when there is none
};

struct FrameSet {
  std::map<std::string, FrameClip, std::less<>> clips;
  const FrameClip* clip(std::string_view name) const;
};
using FrameSetPtr = std::shared_ptr<const FrameSet>;
