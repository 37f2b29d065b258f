// What has to hold after every step of a player, whatever it was:
//   the pages      one at a time, each with a way on, each text whole and in the player's language
//   the record     it would load again; the file on the device and the server's copy say the same
//   what is paid   every request is carried out once, and every reward is had once
#pragma once
#include <map>
#include <set>
#include <string>
#include "base/value.h"
#include "evening/device.h"
#include "evening/diary.h"

class Checks {
 public:
  Checks(Device& device, Diary& diary);

  void look();                              // after a step
  std::string own_name;                     // the player's, which is nobody's language

 private:
  void look_at_pages(Game& game);
  bool stays(const std::string& what, double long_enough);
  void look_for_covered(const Control& page);
  void look_at_texts();
  void look_at_text(const Control& control);
  void look_for_overlaps(const Node& parent);
  void look_at_record(Game& game);
  void look_at_deed(const Value& envelope, const Value& result);

  Device& device_;
  Diary& diary_;
  std::set<size_t> read_;                   // texts that were judged before
  std::set<std::string> carried_out_;
  struct Sight { double first, last; };
  std::map<std::string, Sight> seen_;       // what may only pass by
  Value good_;                              // the record that was looked at last
};
