#include "game/gacha/cutscene.h"
#include <algorithm>
#include "base/format.h"
#include "base/maths.h"
#include "game/hub/game.h"
#include "game/look/mirrored_sides.h"
#include "game/look/on_art.h"
#include "game/sound/game_audio.h"

namespace {

constexpr double RATE = 24, FADES = 0.4, COMES = 0.15;  // frames a second; seconds of white at both ends, and until it covers the page
constexpr size_t AHEAD = 20;
constexpr Color LILAC = rgb(0xb88cff);
constexpr const char* PARTS[] = {"sr", "ssr", "ur"};

std::string file_of(const std::string& clip, const std::string& tier, int frame) {
  return "assets/vfx/gacha/cutscene/" + clip + "/" + tier + format::fill("/f%02d.jpg", frame);
}

}  // namespace

Cutscene::Cutscene(Game& game, std::string clip) : game_(game), clip_(std::move(clip)) {
  name = "GachaCutscene";
  place({Vec2(), Game::CANVAS});
  pointer = Pointer::STOP;
  visible = false;
  sky_ = &add<Control>();
  night_ = &sky_->add<ColorArea>(BLACK);
  night_->cover_parent();
  picture_ = &sky_->add<PictureArea>(Picture(), Canvas::STRETCH);
  picture_->cover_parent();
  flash_ = &sky_->add<ColorArea>(WHITE);
  flash_->cover_parent();
  Button& skip = named("CutsceneSkip", game.button(*this, "Skip", {565, 648, 150, 48}, {}, 19));
  on_art::dark_button(skip);
  skip.pressed.connect([this] { finish(); });
}

Rect Cutscene::sky(const Tree& tree) {
  constexpr Rect CANVAS{-64, -45, 1408, 792};    // a little larger, so that the screen can tremble
  const float wider = maths::clamp(tree.size().x / game_canvas::unit(tree) / Game::CANVAS.x, 1.0f, 1 + 2 * MirroredSides::WIDE / Game::CANVAS.x);
  return {CANVAS.middle() - CANVAS.size() * wider / 2, CANVAS.size() * wider};
}

bool Cutscene::available() const { return pictures::here(file_of(clip_, "sr", 0)); }

void Cutscene::get_ready() {
  constexpr int FRAMES = 10;
  if (beginning_.empty() && available()) for (int i = 0; i < FRAMES; i++) beginning_.push_back(pictures::request(file_of(clip_, "sr", i)));
}

std::string Cutscene::last_frame(const std::string& clip, const std::string& tier) {
  int frames = 0;
  while (pictures::has(file_of(clip, tier, frames))) frames++;
  return frames ? file_of(clip, tier, frames - 1) : "";
}

void Cutscene::play(const std::string& tier, std::function<void()> finished) {
  files_.clear();
  parts_.clear();
  for (const char* part : PARTS) {
    parts_.push_back({part, files_.size()});
    for (int i = 0; pictures::has(file_of(clip_, part, i)); i++) files_.push_back(file_of(clip_, part, i));
    if (part == tier) break;
  }
  if (files_.empty() || parts_.back().tier != tier) return finished();
  finished_ = std::move(finished);
  ahead_.clear();
  shown_ = 0;
  cued_ = 1;
  end_cued_ = false;
  age_ = up_ = 0;
  picture_->picture = Picture();
  flash_->tint = WHITE;
  visible = true;
  sky_->place(sky(tree()));
  tint = WHITE.alpha(0);
  find<Button>("CutsceneSkip")->take_focus();
  ask_ahead(0);
  sound("orb_charge");
}

void Cutscene::sound(const std::string& cue) {
  if (game_.sfx) game_.sfx->play((clip_ == LOTUS ? "gem_" : "gacha_") + cue);
}

void Cutscene::ask_ahead(size_t frame) {
  for (; shown_ < frame; shown_++) if (!ahead_.empty()) ahead_.pop_front();
  while (ahead_.size() <= AHEAD && shown_ + ahead_.size() < files_.size()) ahead_.push_back(pictures::request(files_[shown_ + ahead_.size()]));
}

void Cutscene::update(double seconds) {
  if (!finished_) return;
  up_ += seconds;
  if (ahead_.front().ready()) age_ += seconds;   // else it waits for a slow one
  const size_t due = size_t(age_ * RATE);
  if (due >= files_.size()) return finish();
  ask_ahead(due);
  const Later<Picture>& frame = ahead_.front();
  if (frame.ready() && frame.value()) picture_->picture = pictures::load(files_[due]);  // taken: else all of them would stay in memory for a while
  const double left = double(files_.size()) / RATE - age_;
  play_cues(due, left);
  // The white of the card that was opened fills the page, and turns into the light of the first frame when that is there.
  tint = WHITE.alpha(std::min(1.0, up_ / COMES));
  night_->visible = picture_->visible = up_ >= COMES;
  const double begins = std::clamp(1 - std::min(age_, up_ - COMES) / FADES, 0.0, 1.0), ends = std::clamp(1 - left / FADES, 0.0, 1.0);
  flash_->tint = ends > 0 ? WHITE.alpha(ends) : LILAC.mix(WHITE, begins * begins).alpha(begins * begins);
}

void Cutscene::play_cues(size_t frame, double left) {
  if (cued_ < parts_.size() && frame >= parts_[cued_].first) sound("reveal_" + parts_[cued_++].tier);
  if (parts_.size() == 1 && left <= FADES && !std::exchange(end_cued_, true)) sound("reveal_sr");
}

void Cutscene::finish() {
  if (!finished_) return;
  visible = false;
  ahead_.clear();
  picture_->picture = Picture();
  std::exchange(finished_, nullptr)();
}
