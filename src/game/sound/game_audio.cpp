#include "game/sound/game_audio.h"
#include <chrono>
#include <future>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/package.h"
#include "engine/tree/tween.h"
#include "game/sound/sound_cues.h"

namespace {
constexpr int PLAYERS = 12, MOST_MONSTERS = 3;      // hits, and deaths, of monsters heard at once
constexpr double MUSIC_VOLUME = -8, MONSTER_HIT = -8.5, MONSTER = -6, MONSTER_PITCH = 0.06;
constexpr int64_t HIT_GAP = 70, MOVE_GAP = 40;      // milliseconds
constexpr double YOUNG = 0.1;                       // seconds into a sound
constexpr const char* FIRST_TRACK = "assets/audio/v0748/menu_piano.ogg";  // to listen to before any other has played
}  // namespace

void GameAudio::ensure_buses() {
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
  for (auto& [cue, files] : sound_cues::read()) {
    cues_[cue] = {std::move(files), {}, sound_cues::volume(cue), sound_cues::pitch_range(cue), sound_cues::delay(cue), sound_cues::gap(cue), -1'000'000, sound_cues::has_priority(cue), sound_cues::bus(cue)};
  }
  music_.set_level(MUSIC_VOLUME);
  music_.set_loop(true);
}

void GameAudio::enter() { if (!muted) load_clips(); }

// One cue a frame, so that neither the start nor the first shot has to wait for the disk.
Task GameAudio::load_clips() {
  for (auto& [name, cue] : cues_) {
    load(cue);
    co_await next_frame();
  }
}

void GameAudio::load(Cue& cue) {
  if (!cue.clips.empty()) return;
  for (const std::string& file : cue.files) if (Clip clip = Clip::load(file)) cue.clips.push_back(std::move(clip));
  const bool all_here = std::all_of(cue.files.begin(), cue.files.end(), package::here);
  if (cue.clips.empty() && all_here) cue.files.clear();  // damaged: it is not tried again
}

bool GameAudio::has(std::string_view cue) const { return cues_.find(cue) != cues_.end(); }

// ---- short sounds ----

void GameAudio::play(std::string_view cue) {
  auto found = cues_.find(cue);
  if (muted || found == cues_.end()) return;
  if (found->second.delay > 0) after(*this, found->second.delay, [this, cue = std::string(cue)] { play_now(cue); });
  else play_now(cue);
}

void GameAudio::play_now(std::string_view name) {
  auto found = cues_.find(name);
  if (muted || found == cues_.end() || found->second.files.empty()) return;
  Cue& cue = found->second;
  int64_t now = clocks::running_ms();
  if (now - cue.last_played < cue.gap) return;
  cue.last_played = now;
  Player* player = idle_player();
  if (!player && cue.priority) player = player_to_take_over();
  load(cue);
  if (!player || cue.clips.empty()) return;
  player->priority = cue.priority;
  start(*player, random_.pick(cue.clips), found->first, cue.bus, cue.volume, cue.pitch_range);
}

GameAudio::Player* GameAudio::idle_player() {
  for (Player& player : players_) if (!player.voice.playing()) return &player;
  return nullptr;
}

// Of those that may be cut off, the one that has been heard the longest.
GameAudio::Player* GameAudio::player_to_take_over() {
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
  std::string key = "mon_" + std::string(id) + "_" + std::string(move);
  auto known = monster_clips_.find(key);
  if (known == monster_clips_.end()) {
    std::string path = sound_cues::FOLDER + ("monsters/" + key.substr(4) + ".wav");
    if (package::has(path) && !package::here(path)) return false;  // a browser still fetches it
    known = monster_clips_.emplace(key, package::has(path) ? Clip::load(path) : Clip()).first;
  }
  if (!known->second) return false;

  bool hit = move == "hit", death = move == "death";
  int64_t now = clocks::running_ms();
  auto [played, first] = monster_played_.try_emplace(key, now);
  if (!first && now - played->second < (hit ? HIT_GAP : MOVE_GAP)) return true;
  played->second = now;
  if (death) stop_young_deaths();
  std::string kind = "mon_" + std::string(move);
  if ((hit || death) && heard(kind) >= MOST_MONSTERS) return true;
  if (Player* player = idle_player()) {
    player->priority = false;
    start(*player, known->second, kind, "Monster", hit ? MONSTER_HIT : MONSTER, MONSTER_PITCH);
  }
  return true;
}

void GameAudio::load_monster(std::string_view id) {
  if (muted) return;
  for (const char* move : {"attack", "hit", "death"}) {
    std::string name = std::string(id) + "_" + move, path = sound_cues::FOLDER + ("monsters/" + name + ".wav");
    if (!monster_clips_.count("mon_" + name)) monster_clips_["mon_" + name] = package::has(path) ? Clip::load(path) : Clip();
  }
}

// A monster's own death is heard in place of the general one that its end has just set off.
void GameAudio::stop_young_deaths() {
  for (Player& player : players_) if (player.key == "death" && player.voice.playing() && player.voice.at() < YOUNG) player.voice.stop();
}

// ---- music ----

void GameAudio::play_music(const std::string& track) {
  std::string path = sound_cues::FOLDER + ("v0753/" + track + ".ogg");
  if (muted || track == coming_ || !package::here(path)) return;  // whatever plays goes on
  coming_.clear();
  if (track == track_ && music_.playing()) return;
  if (tracks_.count(track)) return begin_music(track);
  coming_ = track;
  read_music(track, path);
}

// Music is large: to read it within a frame would be felt. A browser has it in memory already.
Task GameAudio::read_music(std::string track, std::string path) {
  const auto way = edition().threads && !edition().web ? std::launch::async : std::launch::deferred;
  auto reading = std::async(way, [path] { return package::read(path); });
  while (reading.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) co_await next_frame();
  std::optional<std::string> bytes = reading.get();
  tracks_[track] = bytes ? Clip::load(path, std::move(*bytes)) : Clip();
  if (coming_ == track) begin_music(track);
}

void GameAudio::begin_music(const std::string& track) {
  coming_.clear();
  track_ = track;
  music_.play(tracks_[track]);
}

void GameAudio::stop_music() {
  coming_.clear();
  music_.stop();
}

void GameAudio::soften_music(double seconds) {
  constexpr double SOFT = -24, FALLS = 0.15, RISES = 1.5;
  const auto turn_to = [this](double level) { music_.set_level(level); };
  tween(*this).value(MUSIC_VOLUME, SOFT, FALLS, turn_to).wait(seconds).value(SOFT, MUSIC_VOLUME, RISES, turn_to);
}

void GameAudio::preview_music() {
  if (muted) return;
  if (music_.playing()) return music_.stop();
  if (track_.empty() && !tracks_.count(track_) && package::here(FIRST_TRACK)) tracks_[track_] = Clip::load(FIRST_TRACK);
  music_.play(tracks_[track_]);
}

int GameAudio::heard(std::string_view cue) const {
  return int(std::count_if(players_.begin(), players_.end(), [&](const Player& player) { return player.voice.playing() && (cue.empty() || player.key == cue); }));
}

void GameAudio::stop_all() {
  for (Player& player : players_) player.voice.stop();
  stop_music();
}
