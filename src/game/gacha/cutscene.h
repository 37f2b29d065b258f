// What plays before a precious card is shown: an orb, for gems a lotus, that gathers light as far as the card's rarity goes,
// and ends in white. Its frames are read while it plays, a few ahead; a slow one holds it, and "Skip" ends it at once. It comes
// out of the night, never out of white: who skips through many would else make the whole screen flash.
#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>
#include "engine/controls/panel.h"

class Game;

class Cutscene : public Control {
 public:
  static constexpr const char *ORB = "orb", *LOTUS = "lotus";
  // What a window shows of the canvas and around it, and a little more, so that the screen can tremble.
  static Rect window(const Tree& tree);
  // The film's picture fills it, also in a wide one. In one that is held upright the night goes on above and below.
  static void show_sky(PictureArea& picture, const Tree& tree);
  static bool fills(const Control& night);       // all of the window: what lies beneath it need not be drawn

  Cutscene(Game& game, std::string clip);

  bool available() const;
  void play(const std::string& tier, std::function<void()> finished);  // told exactly once, at once when there is nothing to play
  // When it has ended: how far it had turned white, and for how long it was there.
  double white() const { return white_; }
  double played() const { return up_; }
  void get_ready();                             // reads how it begins, so that it can start at once
  static std::string last_frame(const std::string& clip, const std::string& tier);  // stays behind the card that comes

 protected:
  void update(double seconds) override;

 private:
  struct Part { std::string tier; size_t first; };
  void ask_ahead(size_t frame);
  void play_cues(size_t frame, double left);
  void sound(const std::string& cue);
  void finish();

  Game& game_;
  const std::string clip_;
  PictureArea* picture_;
  Drawing* spark_;                               // shines in the night until the film is there
  ColorArea *night_, *flash_;
  Item* cover_;                                  // of the page, once the night is whole
  std::vector<std::string> files_;
  std::vector<Part> parts_;
  std::deque<Later<Picture>> ahead_;             // from `shown_` on
  std::vector<Later<Picture>> beginning_;
  size_t shown_ = 0, cued_ = 0;
  bool end_cued_ = false;
  double white_ = 0;
  double age_ = 0, up_ = 0;                      // of the clip, and since it covers the page: the clip may have to wait
  std::function<void()> finished_;
};
