// Clips of light: frames on black that are added onto what lies beneath, with a soft round edge. All who play a clip share
// its frames; they are read in the background as soon as somebody asks for them.
#pragma once
#include <string>
#include <vector>
#include "engine/controls/panel.h"

class Flipbook : public PictureArea {
 public:
  enum Mode { ONCE, LOOP, BACK_AND_FORTH };     // ONCE hides at its end
  Flipbook(std::string clip, Mode mode);

  void play();                                  // from the first frame
  void stop();                                  // and hides
  bool playing() const { return playing_; }
  void dye(Color ink);                          // its light becomes that colour; where it is brightest it stays white

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  void show(size_t frame);
  const std::string clip_;
  const Mode mode_;
  double age_ = 0;
  bool playing_ = false, its_turn_;
};

namespace flipbook {

inline constexpr const char *BURST = "burst", *FLICKER = "flicker", *HALO = "loop";

const std::vector<Picture>& frames(const std::string& clip);
void warm_up();                                 // asks for all of them: for pages from which one comes to a draw
void tidy();                                    // 80 MB of light go when nobody has played or awaited it for a while

}  // namespace flipbook
