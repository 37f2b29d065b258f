// The lines in the chat's panel: all of a tab in a list while it is open, the newest ones on a button while it is folded. Whoever
// reads older lines keeps their place, whatever comes and however the panel changes, and a button leads them to what is new.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "game/social/chat.h"

class SeenRows;

class ChatLines : public Control {
 public:
  explicit ChatLines(Game& game);

  void open(Rect at);                           // the tab that is chosen now
  void fold(Rect at);                           // a press opens the chat

 protected:
  void update(double seconds) override;

 private:
  struct Reading { int64_t number = 0; float above = 0; };  // the first line in sight, and how much of it is above the edge
  Reading reading();                            // none when the newest are in sight
  bool read_on(const Reading& read);
  bool at_end() const;
  void go_to_end();

  void begin_anew(Rect at, float room);
  void show();
  void show_newest();
  void fill_row(Control& row, const chat::Line& line);
  void look_at(const std::string& uid, int64_t number);
  float height_of(const chat::Line& line);

  Game& game_;
  RichLabel& ruler_;                            // measures lines before they are shown
  Control* area_ = nullptr;
  SeenRows* list_ = nullptr;                    // open
  Button *unread_ = nullptr, *preview_ = nullptr;  // open; folded
  float room_ = 0;                              // for the words, from left to right
  std::string channel_;
  std::vector<chat::Line> lines_;
  std::map<int64_t, float> heights_;            // by the line's number
  int64_t looked_at_ = 0, newest_ = 0;          // numbers of lines
  int seen_ = -1;                               // of the chat's changes
  chat::Reach reach_ = chat::Reach::DEVICE;
};
