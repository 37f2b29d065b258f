// The table of sound cues, from data/sounds.json: which recordings each has, how loud it is heard, how it varies, and through
// which bus it goes. Callers ask for cues by name (game_audio.h). The baker reads the same table and makes each recording as
// much louder as it is played softer here.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sound_cues {

inline constexpr const char* FOLDER = "assets/audio/";
inline constexpr std::array<std::string_view, 5> GROUP_BUSES = {"Ambient", "Gun", "Skill", "Monster", "UI"};

struct Cue {
  std::vector<std::string> files;  // package paths; a cue whose recordings are not there is silent, or borrows those of another
  double volume;                   // decibels
  double pitch_range;              // 0.04: between 0.96 and 1.04
  double delay;                    // seconds between the call and the sound: until what one sees is there to be heard
  int64_t gap;                     // milliseconds before it may start again
  bool priority;                   // may take the place of one that has none
  bool click;                      // says only that something was pressed
  std::string bus;
};

using Table = std::map<std::string, Cue, std::less<>>;
Table read();

}  // namespace sound_cues
