// The fight as it is seen. It owns nothing of it: every frame it reads the same lists that the step walks, so a fight looks the
// same whether it was watched from its beginning or joined in its middle. While one of these is there, the fight tells it what
// else there is to see and hear (show.h).
//
// From back to front: the map's ground, what lies on it, the hero in the nest, monsters by how near they stand, shots and sparks,
// numbers. Each of these planes is one item with one drawing; there is no node for an enemy or a bullet. When game.map_profile
// becomes another one, the field changes with it.
#pragma once
#include <array>
#include <span>
#include <vector>
#include "engine/tree/item.h"
#include "game/fight/figures.h"
#include "game/fight/spectacle.h"
#include "game/fight/stage_light.h"
#include "game/fight/stage_sun.h"
#include "game/fight/victors.h"
#include "game/fight/weather.h"

class ColorArea;
class HeroOnWall;
class SkyAndGround;

class Battlefield : public Item {
 public:
  static constexpr float BESIDE = 200;                // how far it goes on to the left and right of the canvas, for wide windows

  explicit Battlefield(Game& game);

 protected:
  void enter() override;
  void leave() override;
  void update(double seconds) override;

 private:
  void use_map();
  void dissolve();
  void build_wall();
  void follow_health(double seconds);
  void glow_in_danger(double beat);
  void show_harm();
  void fade_harm();
  void fade_with_wall(Item& before, double seconds);
  void draw_scenery(Canvas& canvas, std::span<const Vec2> outline) const;
  Item& plane(int z, void (Battlefield::*draw)(Canvas&), Blend blend = Blend::NORMAL);
  void see_the_end(double seconds);
  void jolt(double seconds);
  bool goes_on() const;                              // no page pauses the fight
  void hum();
  void shine(double seconds);

  Later<Picture> other_view(const char* name) const;  // of the same map
  const Picture& harmed() const { return harmed_[size_t(harm_) - 1].value(); }  // the bunker as it is drawn, unless that is whole
  void look_beside();
  void draw_backdrop(Canvas& canvas);
  void draw_nest(Canvas& canvas);
  void draw_gleams(Canvas& canvas);
  void draw_ground(Canvas& canvas);
  void draw_far_figures(Canvas& canvas);
  void draw_near_figures(Canvas& canvas);
  void draw_signs(Canvas& canvas);
  void draw_weather(Canvas& canvas);
  void draw_thrown(Canvas& canvas);
  void draw_shots(Canvas& canvas);
  void draw_air(Canvas& canvas);
  void draw_numbers(Canvas& canvas);
  void draw_kinds(Canvas& canvas, Depth depth);
  void draw_deployed(Canvas& canvas, Depth depth);
  void draw_sights(Canvas& canvas, Depth depth);

  Game& game_;
  Spectacle spectacle_;
  Figures figures_{game_};
  Victors victors_;
  Value map_;                     // in use
  Value painted_;                 // the outline and the strokes of the wall's mask
  Material mask_;
  std::string backdrop_file_;
  Picture backdrop_;
  std::optional<Later<Picture>> beside_;  // what wide windows show of it to the left and right, in two halves
  std::array<Later<Picture>, 3> harmed_;  // the bunker's part of it, cracked, broken and fallen
  Harm harm_ = Harm::WHOLE;       // as it is drawn
  double fought_ = 0;             // seconds of this run, by which one sees that another has begun
  StageLight light_;
  Weather weather_;
  bool light_on_ = true;          // developers compare with the L key
  StageSun sun_;
  double dusk_ = 0, dimmed_ = 0;
  std::vector<Item*> planes_, lit_;
  SkyAndGround* further_ = nullptr;                   // what windows show that are higher than the canvas
  Item *ground_ = nullptr, *lying_ = nullptr, *nest_ = nullptr, *wall_ = nullptr, *golden_ = nullptr, *rays_ = nullptr, *in_the_air_ = nullptr, *shots_ = nullptr, *numbers_ = nullptr;
  ColorArea* danger_ = nullptr;
  HeroOnWall* hero_ = nullptr;
};
