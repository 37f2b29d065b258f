#include "game/fight/first_showing.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "game/fight/breeds.h"
#include "game/fight/effect_clip.h"
#include "game/fight/entrance.h"
#include "game/fight/fight.h"
#include "game/fight/hit_numbers.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"

std::vector<std::string> FirstShowing::files() {
  std::vector<std::string> all = sparks::files();
  for (const std::string& file : hit_numbers::files()) all.push_back(file);
  return all;
}

FirstShowing::FirstShowing(Game& game) : game_(&game) {
  const MonsterCast& cast = breeds::cast_of(game.kind.stage_id);
  const Breed& boss = game.kind.boss_mode ? cast.hunted : cast.boss;
  const Raid& raid = game.fight.raid;
  if (raid.on()) add_sheet(raid.sheet, raid::BOSS_HEIGHT);
  else add_sheet(boss.sheet, boss.size.y);
  if (!game.kind.boss_mode) for (const Breed& breed : cast.regular) add_sheet(breed.sheet, breed.size.y);
  for (const Picture& picture : sparks::pictures()) all_.push_back({picture, picture.size() / 2});
  for (const Picture& picture : hit_numbers::pictures()) for (float size : {1.0f, 0.5f, 0.25f}) all_.push_back({picture, picture.size() * size});  // they swell and shrink
}

FirstShowing::FirstShowing(std::span<const EffectClip* const> clips) {
  for (const EffectClip* clip : clips) for (const Picture& frame : clip->frames().frames) all_.push_back({frame, frame.size() * clip->scale});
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

void FirstShowing::update(double seconds) {
  if (begun_ && !missing_) {
    next_ = std::min(all_.size(), next_ + pace_.count());
    pace_.frame_took(seconds);
  }
  begun_ = true;
  redraw();
}

void FirstShowing::draw(Canvas& canvas) {
  if (next_ == 0) hit_numbers::draw_letters(canvas);
  if (next_ == 0 && game_) entrance::draw_letters(canvas, *game_);
  const size_t last = std::min(all_.size(), next_ + pace_.count());
  missing_ = false;
  for (size_t i = next_; i < last; i++) {
    const Picture& picture = all_[i].picture;
    missing_ |= !picture.at_hand() && pictures::here(picture.path());
    canvas.picture(picture, {Vec2(), all_[i].size}, CLEAR);
  }
}
