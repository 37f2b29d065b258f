#include "game/gacha/cutscene.h"
#include <algorithm>
#include "base/format.h"
#include "engine/canvas/surface.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/mirrored_sides.h"
#include "game/look/on_art.h"
#include "game/sound/game_audio.h"

namespace {

constexpr double RATE = 24, FADES = 0.4, COMES = 0.15, DAWNS = 0.5, GATHERS = 1.2;  // frames a second; seconds of white at its end, until the night covers the page, of its first light and its spark
constexpr size_t AHEAD = 20;
constexpr Vec2 HEART{640, 333};                  // of the orb
constexpr Color NIGHT = rgb(0x0b0716);
constexpr const char* PARTS[] = {"sr", "ssr", "ur"};

std::string file_of(const std::string& clip, const std::string& tier, int frame) {
  return "assets/vfx/gacha/cutscene/" + clip + "/" + tier + format::fill("/f%02d.jpg", frame);
}

void draw_spark(Canvas& canvas) {
  constexpr Color LILAC = rgb(0xb07cff);
  canvas.glow({}, 190, LILAC.alpha(0.3), LILAC.alpha(0));
  canvas.glow({}, 70, LILAC.lighter(0.5).alpha(0.8), LILAC.alpha(0));
  star(canvas, {}, 34, WHITE);
}

}  // namespace

Cutscene::Cutscene(Game& game, std::string clip) : game_(game), clip_(std::move(clip)) {
  name = "GachaCutscene";
  place({Vec2(), Game::CANVAS});
  pointer = Pointer::STOP;
  visible = false;
  cover_ = &add<Cover>();
  night_ = &add<ColorArea>(NIGHT);
  spark_ = &add<Drawing>(draw_spark);
  spark_->position = HEART;
  picture_ = &add<PictureArea>(Picture(), Canvas::STRETCH);
  flash_ = &add<ColorArea>(WHITE);
  add<SceneEnd>();
  Button& skip = named("CutsceneSkip", game.button(*this, "Skip", {565, 648, 150, 48}, {}, 19));
  on_art::dark_button(skip);
  skip.pressed.connect([this] { finish(); });
}

Rect Cutscene::window(const Tree& tree) {
  constexpr float TREMBLES = 1.1f, WIDEST = Game::CANVAS.x + 2 * MirroredSides::WIDE;
  const Vec2 seen = tree.size() / game_canvas::unit(tree), size = Vec2(std::min(seen.x, WIDEST), seen.y) * TREMBLES;
  return {(Game::CANVAS - size) / 2, size};
}

void Cutscene::show_sky(PictureArea& picture, const Tree& tree) {
  constexpr float SOFT = 0.3f, LARGEST = 1.8f;   // of its height, at both ends; larger still, it would be blurred
  const Rect all = window(tree);
  const Vec2 filled = all.size() / Game::CANVAS, size = Game::CANVAS * std::max(filled.x, std::min(filled.y, LARGEST));
  picture.place({all.middle() - size / 2, size});
  picture.material = {};
  if (all.height <= size.y + 1) return;
  picture.material = Material::of("film_sky", "float soft = 0.3", "return vec4(color.rgb, color.a * smoothstep(0.0, soft, min(uv.y, 1.0 - uv.y)));").set("soft", SOFT);
}

bool Cutscene::fills(const Control& night) {
  const Rect there = night.on_screen();
  const Vec2 window = night.tree().size();
  return there.x <= 0 && there.y <= 0 && there.right() >= window.x && there.bottom() >= window.y;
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
  age_ = up_ = white_ = 0;
  picture_->picture = Picture();
  picture_->tint = flash_->tint = CLEAR;
  visible = true;
  for (ColorArea* area : {night_, flash_}) area->place(window(tree()));
  show_sky(*picture_, tree());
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
  tint = WHITE.alpha(std::min(1.0, up_ / COMES));
  cover_->visible = tint.a >= 1 && fills(*night_);
  const double dawn = eased(Ease::QUAD_OUT, std::min(1.0, age_ / DAWNS)), grows = eased(Ease::CUBIC_OUT, std::min(1.0, up_ / GATHERS));
  picture_->tint = WHITE.alpha(dawn);
  spark_->visible = dawn < 1;
  spark_->scale = Vec2(grows, grows);
  spark_->rotation = 0.5 * up_;
  white_ = std::clamp(1 - left / FADES, 0.0, 1.0);
  flash_->tint = WHITE.alpha(white_);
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
