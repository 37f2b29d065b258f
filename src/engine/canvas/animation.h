// Pictures that move: clips of frames, sets of clips under names, shared by all who show them, and the item that plays
// one. Effects that draw hundreds of things in one item ask a clip for its frame: canvas.sprite(bolt.at(age), place).
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

struct FrameClip {
  std::vector<Picture> frames;
  double per_second = 10;
  bool loop = true;

  // From files numbered in a row, "assets/vfx/bolt_%02d.png"; missing ones are left out.
  static FrameClip load(std::string_view pattern, int first, int last, double per_second = 24, bool loop = true);
  // From a sheet of equal cells, row after row.
  static FrameClip cut(const Picture& sheet, int columns, int rows, double per_second = 24, bool loop = true);

  double seconds() const { return double(frames.size()) / (per_second > 1 ? per_second : 1); }
  int frame(double age) const;             // which one shows so many seconds after the start: round and round, or the last
  const Picture& at(double age) const;     // that one; an empty picture when there is none
};

struct FrameSet {
  std::map<std::string, FrameClip, std::less<>> clips;
  const FrameClip* clip(std::string_view name) const;
};
using FrameSetPtr = std::shared_ptr<const FrameSet>;

class AnimatedPicture : public Item {
 public:
  explicit AnimatedPicture(FrameSetPtr frames = nullptr) : frames(std::move(frames)) {}

  FrameSetPtr frames;
  bool centred = true;      // else drawn from its upper left corner
  bool mirrored = false;
  double speed = 1;

  void play(std::string_view clip);  // from its start; one without loop stays on its last frame
  void pause();                      // on the frame it shows
  void resume();
  void stop();                       // on the first frame
  void show_frame(int frame);
  const std::string& clip() const { return clip_; }
  int frame() const { return frame_; }
  bool playing() const { return playing_; }
  Signal<> finished;                 // a clip without loop has come to its end

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;

 private:
  const Picture* current() const;
  std::string clip_;
  double age_ = 0;
  int frame_ = 0;
  bool playing_ = false;
};
