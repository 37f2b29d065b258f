// Takes down what a player hears: the game's own mixer gives it what the speakers would get, as fast as this machine plays. Each kind
// of moment has a file of its own, so that one can listen to it, or measure it (tools/loudness.js).
#pragma once
#include <cstdio>
#include <map>
#include <string>

class Recorder {
 public:
  explicit Recorder(std::string folder) : folder_(std::move(folder)) {}
  ~Recorder();

  void listen();                            // since the game was started
  std::string moment;                       // what is heard now; nothing is kept while it is empty

 private:
  struct File { std::FILE* file; uint32_t bytes; };
  void take_down(const float* sound, size_t frames);
  const std::string folder_;
  std::map<std::string, File> files_;
};
