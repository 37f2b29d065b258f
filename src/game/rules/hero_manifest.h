// A hero's animation manifest without its pictures: which clips there are, which files they are made of, and which frame
// shows when. The pictures themselves are loaded and cut by whoever draws the hero.
#pragma once
#include <string>
#include <utility>
#include <vector>
#include "base/value.h"

namespace hero_manifest {

std::vector<std::string> clips(const std::string& channel);           // required ones first; channels: "portrait", "field"
int required_clips(const std::string& channel);                       // how many of them

bool saver();                                                         // smaller copies are wanted
std::vector<std::string> clip_sources(const std::string& channel, const Value& clip);
bool is_saver_copy(const std::string& path);

struct Findings { std::vector<std::string> warnings, errors; };
Value read(const std::string& path);                                  // none when it is no manifest
Findings check(const Value& manifest);                                // everything that can be said without opening a picture

// Places of frames; -1 stands for the caller's still picture.
constexpr int STILL = -1;
int frame(const Value& clip, int frames, double elapsed);
int fitted_frame(int frames, double progress);
int posed_frame(const Value& clip, int frames, double progress);
struct Blend { int first, second; double weight; bool blends; };
Blend reload_sample(const Value& clip, int frames, double progress);

}  // namespace hero_manifest
