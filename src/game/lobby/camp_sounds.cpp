#include "game/lobby/camp_sounds.h"
#include "base/format.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/lobby/camp_life.h"
#include "game/sound/game_audio.h"

namespace {

constexpr const char* FOLDER = "assets/audio/sfx_v1010/";
constexpr double SILENT = -50, BED = -16, ANIMAL = -15;  // decibels
constexpr double RISES = 2.5, FALLS = 3.5, LONGEST = 14;  // seconds

bool is_night(std::string_view phase) { return phase == "predawn" || phase == "dusk" || phase == "night"; }

}  // namespace

void CampSounds::update(double seconds) {
  if (!game_.sfx || game_.sfx->muted || life_.phase().empty()) return;
  const bool night = is_night(life_.phase());
  if (kind_ != int(night)) change(night);
  if (loop_) play_bed(seconds);
  play_animal(seconds);
}

void CampSounds::change(bool night) {
  kind_ = night;
  bed_.stop();
  loop_ = Clip::load(std::string(FOLDER) + (night ? "amb_night.ogg" : "amb_day.ogg"));
  animals_.clear();
  bag_.clear();
  for (int i = 1; i <= 5; i++) animals_.push_back(Clip::load(format::fill("%s%s_%02d.ogg", FOLDER, night ? "crickets" : "birds", i)));
  std::erase_if(animals_, [](const Clip& clip) { return !clip; });
  rests_ = random_.real(2, 5);
}

// It comes up, stays for a while, and leaves room for silence.
void CampSounds::play_bed(double seconds) {
  if (!bed_.playing()) {
    if ((rests_ -= seconds) > 0) return;
    heard_ = 0;
    holds_ = random_.real(5, 9);
    bed_.set_loop(true);
    bed_.set_level(SILENT);
    bed_.play(loop_, random_.real(0, std::max(0.0, loop_.seconds() - LONGEST)));
  }
  heard_ += seconds;
  const double falling = heard_ - RISES - holds_;
  if (falling >= FALLS) {
    bed_.stop();
    rests_ = random_.real(15, 35);
  } else if (falling > 0) {
    bed_.set_level(BED + (SILENT - BED) * eased(Ease::SINE_IN, falling / FALLS));
  } else {
    bed_.set_level(SILENT + (BED - SILENT) * eased(Ease::SINE_OUT, std::min(1.0, heard_ / RISES)));
  }
}

void CampSounds::play_animal(double seconds) {
  if (animal_.playing() || animals_.empty() || (next_animal_ -= seconds) > 0) return;
  if (bag_.empty()) bag_ = animals_;
  const size_t next = size_t(random_.whole(0, int64_t(bag_.size()) - 1));
  animal_.set_level(ANIMAL);
  animal_.play(bag_[next]);
  bag_.erase(bag_.begin() + long(next));
  next_animal_ = random_.real(6, 16);
}
