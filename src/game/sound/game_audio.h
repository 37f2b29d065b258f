// Plays every short sound of the game and its music. Callers name a cue ("rifle", "ui_back"); which recording is heard, how
// loud and through which bus is decided here, and bursts are thinned out: twelve sounds at once, and none piles up on itself.
// Buttons click by themselves, wherever they stand. A press is heard once: what it sets off takes the place of its click.
#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>
#include "base/random.h"
#include "engine/sound/sound.h"
#include "engine/tree/node.h"
#include "game/sound/sound_cues.h"

class Button;

class GameAudio : public Node {  // a child of the game
 public:
  explicit GameAudio(bool muted = false);

  const bool muted;                                 // nothing plays at all
  bool has(std::string_view cue) const;             // a cue without a recording is there too, and silent

  void play(std::string_view cue);                  // some cues wait a moment for what one sees
  void play_now(std::string_view cue);
  void hold(std::string_view cue);                  // heard without end, as long as every frame asks for it
  bool monster(std::string_view id, std::string_view move);  // does it have a sound for this move, heard now or not?
  void load_monster(std::string_view id);           // before a stage, so that nothing has to be read in the fight

  // One piece after the other, softly, each from its beginning.
  void play_music(const std::string& track);        // "lobby", "stage3"; goes on when it is playing already
  void preview_music();                             // stops it, or starts it again
  void stop_music();
  void stop_all();                                  // at once, the music too
  void soften_music(double seconds);                // so long something else has the word; then it comes back
  double music_at() const { return music_.at(); }   // seconds into the piece
  bool music_playing() const { return music_.playing() && (!leaves_ || !next_.empty()); }
  int heard(std::string_view cue = {}) const;       // how many play now; of monsters by their move, "mon_hit"

  static void ensure_buses();

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  struct Cue : sound_cues::Cue {
    std::vector<Clip> clips;                        // of its files, once it has been asked for
    int64_t last_played = -1'000'000;
  };
  struct Player { Voice voice; std::string key; bool priority = false; };

  Task load_clips();
  Task read_music(std::string track, std::string path);
  void begin_music();
  static void load(Cue& cue);
  Player* idle_player();
  Player* player_to_take_over();
  void start(Player& player, const Clip& clip, std::string key, std::string_view bus, double volume, double pitch_range);
  void click(const Button& button);
  bool is_click(std::string_view cue) const;
  void give_way(const std::string& name, const Cue& cue);
  template <class Meant> void stop_those(Meant meant);

  std::map<std::string, Cue, std::less<>> cues_;
  std::vector<Player> players_;
  std::map<std::string, Clip, std::less<>> monster_clips_;
  std::map<std::string, int64_t, std::less<>> monster_played_;
  int64_t answered_ = -1'000'000;                   // when a press, or the game by itself, was last heard to do something

  Voice held_;
  std::string holds_;                               // its cue
  bool asked_ = false;                              // in this frame

  Voice music_;
  std::map<std::string, Clip, std::less<>> tracks_; // what plays, what did before, and what is to come
  std::string track_, next_;                        // what plays, and what comes when that has gone and this is read
  std::string awaited_;                             // a browser still fetches it
  bool leaves_ = false;
  double there_ = 1, soft_ = 0, soft_for_ = 0;      // shares, and seconds
  Random random_;
};
