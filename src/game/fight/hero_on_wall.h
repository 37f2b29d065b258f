// The hero in the nest: which of their clips shows follows from what they are doing (Pose), the weapon and the clock; what
// surrounds them from the skills that run. Nothing in the fight waits for it.
//
// Its place is where the hero's belt is. Layouts move and scale it; recoil and breath only shift what is seen.
#pragma once
#include <array>
#include <string>
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"
#include "game/look/hero_assets.h"

class Game;
struct ShopItem;

class HeroOnWall : public Item {
 public:
  explicit HeroOnWall(Game& game);
  Item& art() const { return *art_; }  // the figure itself, which scenery may hide in parts
  static constexpr float SINKS = 40;   // pixels, when the bunker has fallen

  struct Look { Picture frame; Vec2 size; };
  static std::vector<Look> looks(const Game& game);  // all frames of who is active now, as large as they will be seen

  // ---- the part of the figure that the map lets one see; points count from the seat ----
  Vec2 visual_point(Vec2 of_picture) const { return of_picture * size_ - seat_; }  // from 0 to 1
  bool point_is_visible(Vec2 point) const { return visible_.has(point); }
  Vec2 seat_position() const { return position; }  // on the field: the figure hangs by its seat
  void open_full_reach(const Value& look);  // some reach out of that part, to the right and over its upper edge
  bool clips = false;                  // cuts off what lies outside

 protected:
  void update(double seconds) override;

 private:
  // A light around the hero: a clip of their own that fades in and out.
  struct Aura {
    const char* clip = nullptr;
    float seen = 0;
    Picture frame;
  };
  enum Around : size_t { BEHIND, BEFORE, SHIELD };

  void dress();                 // as the hero who is active now, as large as the map wants them
  HeroAssets::Blend pose();     // what they show now
  void feel();                  // how little is left of the wall is seen on their face
  HeroAssets::Blend firing(double now);
  const char* beam_clip(double now);
  const char* next_with_beam(bool fires, double played);
  const char* play_with_beam();
  void surround(double seconds);
  void heal(double seconds);    // by the green potion
  void set(Around where, const char* clip, double fade_seconds, double seconds);
  bool has(const char* clip) const;

  void draw_glow(Canvas& canvas) const;
  void draw_behind(Canvas& canvas) const;
  void draw_art(Canvas& canvas) const;
  void draw_figure(Canvas& canvas) const;
  void draw_mood(Canvas& canvas) const;
  void draw_before(Canvas& canvas) const;
  void draw_potion(Canvas& canvas) const;
  void draw_bare_lights(Canvas& canvas) const;

  Game& game_;
  std::string hero_;
  Value map_;
  Picture still_;
  HeroAssets::Blend shown_;
  std::optional<HeroAssets::Face> face_;  // of the frame that is shown
  Picture mood_;                // lies over it
  Vec2 size_, seat_;
  Rect visible_, reach_;        // what else is seen below it, of those who reach so far
  std::array<Aura, 3> auras_;
  double beaten_ = 0;           // 1: sunk behind what is left of the wall
  double won_ = -1;             // seconds since the victory that they are glad of
  float rage_ = 0;              // how far they are beside themselves: a red glow around the figure
  Color raging_ = WHITE;        // what it is multiplied with by then
  const ShopItem* const heals_by_;  // the green potion
  float heals_ = 0;             // how much is seen of its light
  std::vector<Later<Picture>> potion_;
  bool guarded_ = false;        // nothing hurts the wall now
  bool aims_ = false;           // a reticle hangs over them
  const char* beam_ = nullptr;  // of those who hold a beam: what they do with it, since when
  double beam_since_ = 0;
  double plays_at_ = 0;         // seconds of holding it after which they play with it for a moment
  int plays_ = 0;               // so often they have
  Item *glow_ = nullptr, *behind_ = nullptr, *art_ = nullptr, *before_ = nullptr;
};
