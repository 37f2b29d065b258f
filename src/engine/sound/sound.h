// Everything heard: clips, the buses they run through, and voices that play them. Without a sound device the same
// calls work and the same states can be read; only nothing is heard.
#pragma once
#include <memory>
#include <string>
#include <string_view>

// A sound, loaded once and kept while somebody holds it. Long ones are read while they play.
class Clip {
 public:
  static Clip load(std::string_view path);   // packaged WAV or OGG; an empty one when it is missing or damaged
  static Clip load(std::string_view path, std::string bytes);  // the same, of a file that was read already
  explicit operator bool() const { return bool(source_); }
  double seconds() const;

  struct Source;

 private:
  friend class Voice;
  std::shared_ptr<Source> source_;
};

// A named way to the speakers. Buses are made on first use, each sending into "Master" until told otherwise.
class Bus {
 public:
  static Bus& named(std::string_view name);
  static bool exists(std::string_view name);
  const std::string& name() const;
  void send_to(std::string_view bus);
  const std::string& sends_to() const;
  void set_level(double decibels);
  double level() const;
  void set_muted(bool muted);
  bool muted() const;
  void set_limiter(double ceiling_decibels);  // nothing louder leaves this bus

  struct Inside;

 private:
  friend class Voice;
  std::shared_ptr<Inside> inside_;
};

class Voice {
 public:
  explicit Voice(std::string_view bus = "Master");
  ~Voice();
  Voice(Voice&&) noexcept;

  void play(const Clip& clip, double from_second = 0);  // from the start, also when it is playing
  void stop();
  bool playing() const;
  double at() const;                 // seconds into the clip
  void set_bus(std::string_view bus);  // for what it plays from now on
  void set_loop(bool loop);
  void set_level(double decibels);   // also while it plays
  void set_pitch(double factor);
  const Clip& clip() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

namespace sound {
void open(bool silent);      // silent: no device is opened at all
void update(double seconds); // once a frame: keeps long clips fed; moves silent voices along
void close();
double from_share(double share);  // 0…1 as decibels: 20 log10, at least -80
}  // namespace sound
