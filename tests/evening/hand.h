// A player's eyes and fingers. They know the game only by what it shows: its words in whichever language, the tips of signs that
// have none, and where things stand.
//
//   hand.write(both("Username", "ชื่อผู้ใช้"), "mali27");
//   hand.press("Play");                    // false: nothing there says so, or it cannot be pressed
//   hand.wait(0.5);
//
// Time passes only while the hand waits, in frames as long as it likes, and a server answers within the frame that asked it. So an
// evening takes seconds, and the same evening can be played again.
#pragma once
#include <functional>
#include <string>
#include <vector>
#include "engine/controls/control.h"

class Stage;

class Hand {
 public:
  void sit_before(Stage& stage) { stage_ = &stage; }

  // ---- eyes ----
  // Something that a press would reach, at once or after scrolling there.
  struct Thing {
    Handle<Control> control;
    std::string sign;                       // by which it is known when nothing is written on it
    std::vector<std::string> words;         // all that stands on it
    std::string tip;
    std::string called() const;             // for the diary
  };
  std::vector<Thing> things() const;
  std::vector<Thing> things(std::string_view sign) const;   // whose sign begins so: "StatChoice"
  bool sees(const Text& words) const;       // does any of them say so?
  bool reads(const Text& words) const;      // do these words stand anywhere, alone or among others?
  std::vector<std::string> all_words(std::string_view part = "") const;  // that can be read, on that part of the page

  // ---- fingers ----
  bool press(const Text& words);
  bool press(const Thing& thing);
  bool press_sign(std::string_view sign);   // the first whose sign begins so
  bool press_near(const Text& heading, const Text& words);  // of many that say the same, the one that belongs to this
  void tap();                               // anywhere, as one does to make something go away
  bool write(const Text& field, std::string_view words);  // into the field that asks for it
  void press_key(Key key);
  void hover(const Thing& thing);
  bool drag(const Thing& from, const Thing& to);

  // ---- patience ----
  void wait(double seconds, double frame = 1.0 / 60);
  bool wait_until(const std::function<bool()>& come_about, double most = 30);

  std::function<void(const std::string& deed)> begins = [](auto&) {};  // before each press
  std::function<void()> done = [] {};                                   // and after it

 private:
  bool reach(const Handle<Control>& control);  // scrolls there; false when something lies over it, or it is gone
  void finish();
  Stage* stage_ = nullptr;
};

// What a player reads on a control itself.
std::string words_on(const Control& control);
