#include "game/fight/first_showing.h"
#include <algorithm>
#include <tuple>
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/spare_memory.h"
#include "game/fight/breeds.h"
#include "game/fight/crafts.h"
#include "game/fight/effect_clip.h"
#include "game/fight/entrance.h"
#include "game/fight/fight.h"
#include "game/fight/hero_on_wall.h"
#include "game/fight/hit_numbers.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/rules/hero_manifest.h"

namespace {

constexpr double MOST_UNPACKED = 4e6;             // pixels that wait for their turn: some monsters, which keeps all readers busy
constexpr double LONGEST_WAIT = 3;                // seconds, for a picture whose file was replaced meanwhile

bool lacks(const std::string& file) { return !file.empty() && !pictures::in_memory(file); }

// Of the file that it lies in.
double pixels(const Picture& picture) {
  const Vec2 whole = pictures::load(picture.path()).size();
  return double(whole.x) * whole.y;
}

auto lies_at(const Picture& picture) { return std::tuple(std::string_view(picture.path()), picture.region().y, picture.region().x); }

}  // namespace

FirstShowing::FirstShowing(Game& game, Cast cast) : game_(game), cast_(cast) {
  if (cast == MONSTERS) add_monsters();
  else add_hero();
  std::stable_sort(all_.begin(), all_.end(), [](const Sight& a, const Sight& b) { return lies_at(a.picture) < lies_at(b.picture); });
  all_.erase(std::unique(all_.begin(), all_.end()), all_.end());
}

// Kept are copies that are larger than they are seen, though never twice, and of those what is not empty.
double FirstShowing::room() const {
  constexpr double HALVED = 0.51;
  const double used = cast_ == MONSTERS ? 1.1 : 0.65;
  double sum = 0;
  for (const Sight& one : all_) {
    double scale = one.size.x / std::max(1.0f, one.picture.size().x), area = double(one.picture.region().width) * one.picture.region().height;
    for (; scale > 0 && scale <= HALVED; scale *= 2) area /= 4;
    sum += area * used;
  }
  return sum;
}

void FirstShowing::add_monsters() {
  const MonsterCast& cast = breeds::cast_of(game_.kind.stage_id);
  const Breed& boss = game_.kind.boss_mode ? cast.hunted : cast.boss;
  const Raid& raid = game_.fight.raid;
  if (raid.on()) add_sheet(raid.sheet, raid::BOSS_HEIGHT);
  else add_sheet(boss.sheet, boss.size.y);
  if (!game_.kind.boss_mode) for (const Breed& breed : cast.regular) add_sheet(breed.sheet, breed.size.y);
  for (const Picture& picture : sparks::pictures()) all_.push_back({picture, picture.size() / 2, true});
  for (const Picture& picture : hit_numbers::pictures()) for (float size : {1.0f, 0.5f, 0.25f}) all_.push_back({picture, picture.size() * size, true});  // they swell and shrink
}

void FirstShowing::add_hero() {
  for (const EffectClip* clip : crafts::of_hero(game_.hero_id).clips) {
    while (clip->instead && clip->unread().frames.empty()) clip = clip->instead;
    for (const Picture& frame : clip->unread().frames) all_.push_back({frame, frame.size() * clip->scale});
  }
  for (const auto& [picture, size] : HeroOnWall::looks(game_)) all_.push_back({picture, size});
}

// At the size at which it will be seen.
void FirstShowing::add_sheet(const std::string& sheet, float high) {
  const Value entry = enemy_frames::info(sheet);
  const float scale = high / std::max(1.0f, float(entry["body"][1].real()));
  for (const auto& [name, clip] : enemy_frames::frames(sheet)->clips) {
    const bool shadow = name.ends_with("shadow");
    for (const Picture& frame : clip.frames) all_.push_back({frame, frame.size() * scale * (shadow ? float(entry["shadow"]["grain"].real(1)) : 1)});
  }
}

bool FirstShowing::ends_file(size_t place) const { return place + 1 == all_.size() || all_[place + 1].picture.path() != all_[place].picture.path(); }

bool FirstShowing::reads() const {
  return std::any_of(all_.begin(), all_.end(), [](const Sight& one) { return lacks(one.picture.path()); });
}

// Of those whose turn it is, some are being read once more.
bool FirstShowing::missing() const {
  const auto lacks = [](const Sight& one) { return !one.picture.at_hand() && pictures::here(one.picture.path()); };
  return std::any_of(all_.begin() + long(next_), all_.begin() + long(next_ + due_), lacks);
}

void FirstShowing::read_ahead() {
  for (; asked_ < all_.size() && (asked_ == next_ || unpacked_ < MOST_UNPACKED); asked_++) {
    const Picture& picture = all_[asked_].picture;
    if (asked_ > 0 && !ends_file(asked_ - 1)) continue;
    unpacked_ += pixels(picture);
    if (lacks(picture.path())) pictures::request(picture.path());
  }
}

// What has had its turn is kept as it was drawn.
void FirstShowing::go_on() {
  for (size_t end = next_ + due_; next_ < end; next_++) {
    if (!ends_file(next_)) continue;
    unpacked_ -= pixels(all_[next_].picture);
    if (!all_[next_].often) spare_memory::drawn(all_[next_].picture);
  }
}

void FirstShowing::update(double seconds) {
  waited_ = due_ && missing() ? waited_ + seconds : 0;
  if (due_ && (waited_ == 0 || waited_ > LONGEST_WAIT)) {
    if (due_ == pace_.count()) pace_.frame_took(seconds);  // else there was nothing more to do
    go_on();
  }
  read_ahead();
  for (due_ = 0; due_ < pace_.count() && next_ + due_ < asked_; due_++) {
    const size_t place = next_ + due_;
    const bool first = due_ == 0 || ends_file(place - 1);
    if (first && pictures::state(all_[place].picture.path()) == pictures::State::LOADING) break;
  }
  redraw();
}

void FirstShowing::draw(Canvas& canvas) {
  if (next_ == 0 && cast_ == MONSTERS) {
    hit_numbers::draw_letters(canvas);
    entrance::draw_letters(canvas, game_);
  }
  for (size_t i = next_; i < next_ + due_; i++) canvas.picture(all_[i].picture, {Vec2(), all_[i].size}, CLEAR);
}
