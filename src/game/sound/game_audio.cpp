/*
 * Shares a fixed set of voices among the short sounds and keeps one more for the held sound and
 * one for music. A cue goes from play, perhaps after a delay, to play_now, which thins it out,
 * silences what it replaces and finds it a voice. Presses are settled at the end of the frame, by
 * when answered_ tells whether something else was heard. Music is asked for in play_music, read
 * beside the game by read_music, and changed over in update, which has to run every frame for
 * fades and for the held sound.
 */
#include "game/sound/game_audio.h"
#include <chrono>
#include <future>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/frame.h"
#include "base/maths.h"
#include "base/package.h"
#include "engine/controls/button.h"
#include "engine/tree/tree.h"
#include "game/sound/sound_cues.h"

namespace {
constexpr int PLAYERS = 12, MOST_MONSTERS = 3;      // hits, and deaths, of monsters heard at once
// The pitch of a monster varies between 0.94 and 1.06.
constexpr double MUSIC_VOLUME = -8, MONSTER_PITCH = 0.06;
constexpr int64_t HIT_GAP = 70, MOVE_GAP = 40;      // milliseconds
constexpr double YOUNG = 0.1;                       // seconds into a sound
constexpr int64_t AT_ONCE = 50;                     // milliseconds
constexpr const char* REFUSED = "ui_refused";
constexpr const char* FIRST_TRACK = "assets/audio/v0748/menu_piano.ogg";  // to listen to before any other has played

bool on_its_way(const std::string& path) { return package::has(path) && !package::here(path); }  // a browser still fetches it
// "stage3" becomes assets/audio/v0753/stage3.ogg.
std::string track_file(const std::string& track) { return sound_cues::FOLDER + ("v0753/" + track + ".ogg"); }
}  // namespace

void GameAudio::ensure_buses() {
  // Only buses that do not exist yet are made, so calling this again leaves set levels alone. The
  // groups all send to SFX, whose level and limiter therefore work on their sum.
  if (!Bus::exists("SFX")) {
    Bus& effects = Bus::named("SFX");
    effects.set_level(-3);
    effects.set_limiter(-1);
  }
  for (std::string_view group : sound_cues::GROUP_BUSES) if (!Bus::exists(group)) Bus::named(group).send_to("SFX");
}

GameAudio::GameAudio(bool muted) : muted(muted), music_("Music") {
  name = "GameAudio";
  ensure_buses();
  for (int i = 0; i < PLAYERS; i++) players_.push_back({Voice("SFX"), ""});
  // The clips start out empty: load fills them, from load_clips or at first use.
  for (auto& [name, cue] : sound_cues::read()) cues_[name] = {std::move(cue), {}};
  music_.set_level(MUSIC_VOLUME);
  music_.set_loop(true);
  held_.set_loop(true);
}

void GameAudio::enter() {
  if (muted) return;
  load_clips();
  tree().button_pressed.connect(*this, [this](const Button& button) { click(button); });
}

// One cue a frame, so that neither the start nor the first shot has to wait for the disk.
Task GameAudio::load_clips() {
  // The loop lives across frames, so no cue may be erased meanwhile; adding one does a std::map no
  // harm.
  for (auto& [name, cue] : cues_) {
    load(cue);
    co_await next_frame();
  }
}

void GameAudio::load(Cue& cue) {
  if (!cue.clips.empty()) return;
  for (const std::string& file : cue.files) if (Clip clip = Clip::load(file)) cue.clips.push_back(std::move(clip));
  // With files still on their way to the browser the list is kept, and the next call tries again.
  const bool all_here = std::all_of(cue.files.begin(), cue.files.end(), package::here);
  if (cue.clips.empty() && all_here) cue.files.clear();  // damaged: it is not tried again
}

bool GameAudio::has(std::string_view cue) const { return cues_.find(cue) != cues_.end(); }

// ---- short sounds ----

void GameAudio::play(std::string_view cue) {
  auto found = cues_.find(cue);
  if (muted || found == cues_.end()) return;
  // The name is copied, because the caller's text may be gone when the delay is over.
  if (found->second.delay > 0) after(*this, found->second.delay, [this, cue = std::string(cue)] { play_now(cue); });
  else play_now(cue);
}

void GameAudio::play_now(std::string_view name) {
  auto found = cues_.find(name);
  if (muted || found == cues_.end() || found->second.files.empty()) return;
  Cue& cue = found->second;
  int64_t now = clocks::running_ms();
  if (now - cue.last_played < cue.gap) return;
  // Noted before a voice is found: a cue that gets none still has to wait for its gap. With a gap
  // of 28, a call 20 ms later is dropped.
  cue.last_played = now;
  // Comes before the search for a voice, so that one stopped here can be used again.
  give_way(found->first, cue);
  Player* player = idle_player();
  if (!player && cue.priority) player = player_to_take_over();
  load(cue);
  if (!player || cue.clips.empty()) return;
  player->priority = cue.priority;
  start(*player, random_.pick(cue.clips), found->first, cue.bus, cue.volume, cue.pitch_range);
}

void GameAudio::hold(std::string_view name) {
  auto found = cues_.find(name);
  if (muted || found == cues_.end()) return;
  // Has to be set before the return below: update clears it each frame and stops a sound that was
  // not asked for again.
  asked_ = true;
  if (holds_ == name) return;
  Cue& cue = found->second;
  load(cue);
  if (cue.clips.empty()) return;
  // Set only once there is a clip, so that a cue still being fetched is tried again next frame.
  holds_ = name;
  held_.set_bus(cue.bus);
  held_.set_level(cue.volume);
  held_.play(cue.clips[0]);
}

template <class Meant> void GameAudio::stop_those(Meant meant) {
  for (Player& player : players_) if (player.voice.playing() && meant(player)) player.voice.stop();
}

// At the end of the frame it is known whether the press has set off anything else.
void GameAudio::click(const Button& button) {
  std::string cue = button.disabled ? REFUSED : button.marks["click_sound"].text("click");
  // A mark that names no known cue falls back to the plain click.
  if (!has(cue)) cue = "click";
  // For a press at 1000, something heard at 960 counts as its answer and the click is left out;
  // something heard at 900 does not.
  at_frame_end(*this, [this, cue, pressed = clocks::running_ms()] { if (answered_ < pressed - AT_ONCE) play_now(cue); });
}

// What rings is struck anew: ten cards that turn one after the other are no louder than one. And a click ends when a moment
// later, with a server's answer, there is more to say.
void GameAudio::give_way(const std::string& name, const Cue& cue) {
  // Clicks answer nothing, nor do sounds outside the UI bus without priority: a shot fired in the
  // same moment leaves the click alone.
  if (cue.click || (cue.bus != "UI" && !cue.priority)) return;
  answered_ = clocks::running_ms();
  stop_those([&](const Player& player) { return player.key == name || (player.voice.at() < YOUNG && is_click(player.key)); });
}

bool GameAudio::is_click(std::string_view name) const {
  auto found = cues_.find(name);
  return found != cues_.end() && found->second.click;
}

GameAudio::Player* GameAudio::idle_player() {
  for (Player& player : players_) if (!player.voice.playing()) return &player;
  return nullptr;
}

// Of those that may be cut off, the one that has been heard the longest.
GameAudio::Player* GameAudio::player_to_take_over() {
  // Stays null when every voice has priority; the new sound is then dropped.
  Player* oldest = nullptr;
  for (Player& player : players_) if (!player.priority && (!oldest || player.voice.at() > oldest->voice.at())) oldest = &player;
  return oldest;
}

void GameAudio::start(Player& player, const Clip& clip, std::string key, std::string_view bus, double volume, double pitch_range) {
  player.key = std::move(key);
  player.voice.set_bus(bus);
  player.voice.set_level(volume);
  player.voice.set_pitch(random_.real(1 - pitch_range, 1 + pitch_range));
  player.voice.play(clip);
}

// ---- monsters ----

bool GameAudio::monster(std::string_view id, std::string_view move) {
  if (muted || id.empty()) return false;
  // "bat" and "hit" give the key mon_bat_hit and the file monsters/bat_hit.wav; substr(4) takes
  // off "mon_".
  std::string key = "mon_" + std::string(id) + "_" + std::string(move);
  auto known = monster_clips_.find(key);
  if (known == monster_clips_.end()) {
    std::string path = sound_cues::FOLDER + ("monsters/" + key.substr(4) + ".wav");
    // Nothing is remembered here, so a later call looks again. A recording the package does not
    // have is stored below as an empty clip and not looked for twice.
    if (on_its_way(path)) return false;
    known = monster_clips_.emplace(key, package::has(path) ? Clip::load(path) : Clip()).first;
  }
  if (!known->second) return false;

  bool hit = move == "hit", death = move == "death";
  int64_t now = clocks::running_ms();
  // The first time the key goes in with the present time, and no gap is checked. After that a
  // sound that comes too soon is left out, but the answer is still true: the monster has one.
  auto [played, first] = monster_played_.try_emplace(key, now);
  if (!first && now - played->second < (hit ? HIT_GAP : MOVE_GAP)) return true;
  played->second = now;
  if (move == "spawn") soften_music(known->second.seconds());
  if (death) stop_those([](const Player& player) { return player.key == "death" && player.voice.at() < YOUNG; });  // its own is heard in place of the general one
  // Voices are marked by move, not by monster, so the limit of three holds for all monsters
  // together.
  std::string kind = "mon_" + std::string(move);
  if ((hit || death) && heard(kind) >= MOST_MONSTERS) return true;
  if (Player* player = idle_player()) {
    player->priority = false;
    start(*player, known->second, kind, "Monster", cues_[hit ? "monster_hit" : "monster"].volume, MONSTER_PITCH);
  }
  return true;
}

void GameAudio::load_monster(std::string_view id) {
  if (muted) return;
  for (const char* move : {"spawn", "attack", "hit", "death"}) {
    std::string name = std::string(id) + "_" + move, path = sound_cues::FOLDER + ("monsters/" + name + ".wav");
    if (!monster_clips_.count("mon_" + name) && !on_its_way(path)) monster_clips_["mon_" + name] = package::has(path) ? Clip::load(path) : Clip();
  }
}

// ---- music ----

void GameAudio::play_music(const std::string& track) {
  const std::string path = track_file(track);
  // Each call replaces the earlier wish, so only the track asked for last is awaited.
  awaited_ = on_its_way(path) ? track : "";
  if (muted || track == next_ || !package::here(path)) return;  // whatever plays goes on
  const bool playing = music_.playing(), same = track == track_;
  next_.clear();
  // Asking for the playing track again calls off a change: if lobby is fading out for stage3, it
  // forgets stage3 and lobby comes back up.
  leaves_ = playing && !same;
  if (playing && same) return;
  next_ = track;
  if (!tracks_.count(track)) read_music(track, path);
  else if (!playing) begin_music();
}

// Music is large: to read it within a frame would be felt. A browser has it in memory already.
Task GameAudio::read_music(std::string track, std::string path) {
  // Without a thread the read is deferred: wait_for then does not report a timeout, the loop ends
  // at once, and get does the reading here.
  const auto way = edition().threads && !edition().web ? std::launch::async : std::launch::deferred;
  auto reading = std::async(way, [path] { return package::read(path); });
  while (reading.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) co_await next_frame();
  std::optional<std::string> bytes = reading.get();
  tracks_[track] = bytes ? Clip::load(path, std::move(*bytes)) : Clip();
  // Another track may have been asked for during the read, or the old one may still be fading; in
  // that second case update starts this one.
  if (next_ == track && !music_.playing()) begin_music();
}

void GameAudio::begin_music() {
  // The inner exchange empties next_, the outer one moves it into track_ and gives back the old
  // name: lobby and stage3 become stage3 and nothing, with lobby in before.
  const std::string before = std::exchange(track_, std::exchange(next_, {}));
  leaves_ = false;
  there_ = 0;
  // Starts from silence; update raises it within 0.6 seconds.
  music_.set_level(sound::from_share(0));
  music_.play(tracks_[track_]);
  std::erase_if(tracks_, [&](const auto& track) { return track.first != track_ && track.first != before; });  // some megabytes each
}

void GameAudio::stop_music() {
  awaited_.clear();
  next_.clear();
  leaves_ = true;
}

void GameAudio::stop_all() {
  stop_those([](const Player&) { return true; });
  holds_.clear();
  held_.stop();
  // Also drops the awaited and the next track, which update could otherwise start after the stop.
  stop_music();
  music_.stop();
}

void GameAudio::update(double seconds) {
  constexpr double COMES = 0.6, GOES = 0.8, STEPS_BACK = 0.15, RETURNS = 1.5, SOFTER = 14;  // seconds; decibels
  if (!std::exchange(asked_, false) && !holds_.empty()) {
    holds_.clear();
    held_.stop();
  }
  // The copy is needed: play_music takes a reference and writes awaited_ before it is done with
  // the name.
  if (!awaited_.empty() && !on_its_way(track_file(awaited_))) play_music(std::string(awaited_));
  if (!music_.playing()) return;
  soft_for_ = std::max(0.0, soft_for_ - seconds);
  // Goes down in 0.15 seconds and comes back in 1.5. Fully softened, the music is 14 decibels
  // lower, -22 instead of -8, before the fade is added.
  soft_ = maths::toward(soft_, soft_for_ > 0, seconds / (soft_for_ > 0 ? STEPS_BACK : RETURNS));
  there_ = maths::toward(there_, !leaves_, seconds / (leaves_ ? GOES : COMES));
  music_.set_level(MUSIC_VOLUME - SOFTER * soft_ + sound::from_share(there_));
  if (!leaves_ || there_ > 0) return;
  music_.stop();
  if (!next_.empty() && tracks_.count(next_)) begin_music();  // else it is still being read
}

// The longer time wins, so a short sound does not cut short the quiet a longer one asked for.
void GameAudio::soften_music(double seconds) { soft_for_ = std::max(soft_for_, seconds); }

void GameAudio::preview_music() {
  if (muted) return;
  if (music_playing()) return stop_music();
  Clip& track = tracks_[track_];
  if (!track && track_.empty() && package::here(FIRST_TRACK)) track = Clip::load(FIRST_TRACK);
  // begin_music takes its track from next_, so the present one is put there to start it again.
  next_ = track_;
  begin_music();
}

int GameAudio::heard(std::string_view cue) const {
  // The held sound counts as one; music is not counted.
  const int held = !holds_.empty() && (cue.empty() || cue == holds_);
  return held + int(std::count_if(players_.begin(), players_.end(), [&](const Player& player) { return player.voice.playing() && (cue.empty() || player.key == cue); }));
}
