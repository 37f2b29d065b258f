// The table of sound cues: which recordings each has, how loud it is heard, how it varies, and through which bus it goes.
// Callers ask for cues by name (game_audio.h); a recording that is not in the package leaves its cue silent or to another.
#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sound_cues {

inline constexpr const char* FOLDER = "assets/audio/";
inline constexpr std::array<std::string_view, 5> GROUP_BUSES = {"Ambient", "Gun", "Skill", "Monster", "UI"};

using Table = std::map<std::string, std::vector<std::string>, std::less<>>;  // cue -> its recordings, as package paths
Table read();

double volume(std::string_view cue);      // decibels
double pitch_range(std::string_view cue); // 0.04: between 0.96 and 1.04
double delay(std::string_view cue);       // seconds between the call and the sound
int64_t gap(std::string_view cue);        // milliseconds before it may start again
bool is_click(std::string_view cue);       // says only that something was pressed
bool has_priority(std::string_view cue);  // may take the place of one that has none
std::string_view bus(std::string_view cue);

}  // namespace sound_cues
